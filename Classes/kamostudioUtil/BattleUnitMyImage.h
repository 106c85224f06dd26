// A soldier of the player's.
#pragma once

#include "Classes/kamostudioUtil/BattleUnitImage.h"

class BattleUnitMyImage : public BattleUnitImage {
public:
	static Ref<BattleUnitMyImage> create() { return make<BattleUnitMyImage>(); }
};
