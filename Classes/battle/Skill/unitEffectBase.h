// The base of the effects that "UnitEffectData" describes.
#pragma once

#include "Classes/battle/Sprite/battleSprite.h"

class unitEffectBase : public battleSprite {
public:
	virtual bool initWithEffectID(int id)
	{
		effectID_ = id;
		return battleSprite::init();
	}
	int getEffectID() const { return effectID_; }

private:
	int effectID_ = 0;
};
