// A filled rectangle that actions can fade: curtains and the windows behind texts. It lies in its parent's space: its
// own place and scale don't move it. Only opacity 0 hides it.
#pragma once

#include "engine/scene/Sprite.h"
#include "util/Game.h"

class GQSpriteRect : public Sprite {
public:
	static Ref<GQSpriteRect> spriteWithSize(Size size);
	static Ref<GQSpriteRect> spriteWithRect(const Rect& rect);

	bool initWithRectSize(Size size);
	bool initWithRect(const Rect& rect);

	/// From 0 to 1. The alpha becomes the sprite's opacity.
	void setColor4f(float red, float green, float blue, float alpha);

	void visit(Canvas& canvas) override;
	bool isVisitedWhenHidden() const override { return true; }

private:
	float red_ = 1, green_ = 1, blue_ = 1;
	Rect rect_;
};
