/*
 * Shows a share of a picture, counted from the left or, with fromRight_, from the right. The
 * setters only store state, and draw works out the visible part anew each time.
 */
#include "engine/ui/Widgets.h"

namespace engine {

Ref<LoadingBar> LoadingBar::create(std::string_view picture, PictureFrom from)
{
	const Ref<LoadingBar> bar = make<LoadingBar>();
	bar->setPicture(picture, from);
	return bar;
}

LoadingBar::LoadingBar() = default;

void LoadingBar::setPicture(std::string_view name, PictureFrom from)
{
	// An unknown name keeps the picture that is there, while an empty one takes it away.
	Frame frame = Picture::find(name, from).frame;
	if (!frame && !name.empty())
		return;
	picture_.frame = std::move(frame);
	if (picture_.frame && !fixedSize_)
		setSize(picture_.frame.getSize());
}

void LoadingBar::setPercent(float percent)
{
	percent_ = percent > 0 ? std::min(percent, 100.f) : 0; // 0 for what is no number, too
}

void LoadingBar::draw(Canvas& canvas)
{
	if (!picture_.frame || percent_ == 0)
		return;
	const float part = percent_ / 100;
	Rect to = getOwnRect();
	const float gap = to.width * (1 - part);
	to.width *= part;
	if (fromRight_)
		to.x += gap;

	// Cut on a copy, so picture_ stays whole. At 25 percent from the right, a bar 200 wide moves
	// by 150 and keeps 50, and a frame 100 wide gives its last 25. A nine-slice picture keeps its
	// whole frame and is fitted into the narrower rectangle instead.
	Picture shown = picture_;
	if (!shown.nineSlice) {
		Rect& rect = shown.frame.rect;
		if (fromRight_)
			rect.x += rect.width * (1 - part);
		rect.width *= part;
	}
	shown.draw(canvas, to, getShownColor(), getShownOpacity());
}

Ref<Widget> LoadingBar::createSame() const
{
	return make<LoadingBar>();
}

void LoadingBar::copyFrom(const Widget& other)
{
	Widget::copyFrom(other);
	if (const auto* bar = as<const LoadingBar>(&other)) {
		picture_ = bar->picture_;
		percent_ = bar->percent_;
		fromRight_ = bar->fromRight_;
		fixedSize_ = bar->fixedSize_;
	}
}

} // namespace engine
