// A widget that is a filled rectangle: underlines, bars, and the invisible areas over text links.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

class WidgetRect : public Widget {
public:
	static Ref<WidgetRect> create() { return make<WidgetRect>(); }
	static Ref<WidgetRect> spriteWithSize(Size size);
	static Ref<WidgetRect> spriteWithRect(const Rect& rect);

	bool initWithRectSize(Size size);
	bool initWithRect(const Rect& rect);

	/// From 0 to 1. The alpha becomes the widget's opacity, so fading the widget fades the rectangle.
	void setColor4f(float red, float green, float blue, float alpha);

	void draw(Canvas& canvas) override;
	std::string getDescription() const override { return "WidgetRect"; }

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	float red_ = 1, green_ = 1, blue_ = 1;
	Rect rect_;
};
