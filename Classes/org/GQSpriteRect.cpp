/*
 * Keeps a rectangle and its colour, and paints them on each visit with the sprite's current
 * opacity, which is how fades reach it.
 */
#include "Classes/org/GQSpriteRect.h"

Ref<GQSpriteRect> GQSpriteRect::spriteWithSize(Size size)
{
	return spriteWithRect({0, 0, size.width, size.height});
}

Ref<GQSpriteRect> GQSpriteRect::spriteWithRect(const Rect& rect)
{
	Ref<GQSpriteRect> sprite = make<GQSpriteRect>();
	sprite->initWithRect(rect);
	return sprite;
}

bool GQSpriteRect::initWithRectSize(Size size)
{
	return initWithRect({0, 0, size.width, size.height});
}

bool GQSpriteRect::initWithRect(const Rect& rect)
{
	rect_ = rect;
	return true;
}

void GQSpriteRect::setColor4f(float red, float green, float blue, float alpha)
{
	red_ = red;
	green_ = green;
	blue_ = blue;
	// Only the low byte is kept, so an alpha above 1 wraps: 2 gives 510, stored as 254.
	setOpacity(toInt(alpha * 255) & 0xFF);
}

void GQSpriteRect::visit(Canvas& canvas)
{
	// Children come first and so lie beneath the fill.
	if (isVisible())
		Sprite::visit(canvas);
	canvas.fillRect(rect_, {red_, green_, blue_, float(getShownOpacity()) / 255});
}
