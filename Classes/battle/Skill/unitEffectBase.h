// The base of the effects that "UnitEffectData" describes.
#pragma once

#include "Classes/battle/Sprite/battleSprite.h"

class unitEffectBase : public battleSprite {
public:
	virtual bool initWithEffectID(int) { return battleSprite::init(); }
};
