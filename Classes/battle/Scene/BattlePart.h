// One of the jobs of a battle. The controller owns one object for each; they reach each other, the field and the HUD
// through it.
#pragma once

#include "util/Game.h"

class battleUI_Image;
class fieldImage;
class screenBattle;

class BattlePart : public Object {
public:
	explicit BattlePart(screenBattle& battle) : battle_(battle) {}

protected:
	fieldImage& getField() const;
	battleUI_Image& getHud() const;

	screenBattle& battle_;
};
