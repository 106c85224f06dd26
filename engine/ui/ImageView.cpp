/*
 * Draws one picture in the widget's own rectangle; the picture also decides the size, unless that
 * is fixed.
 */
#include "engine/ui/Widgets.h"

namespace engine {

Ref<ImageView> ImageView::create(std::string_view name, PictureFrom from)
{
	const Ref<ImageView> image = make<ImageView>();
	image->setPicture(name, from);
	return image;
}

ImageView::ImageView() = default;

void ImageView::setPicture(std::string_view name, PictureFrom from)
{
	// A name that isn't found leaves the old picture standing. An empty name goes through even
	// without a frame.
	if (Frame frame = Picture::find(name, from).frame; frame || name.empty())
		setPicture(std::move(frame));
}

void ImageView::setPicture(Frame frame)
{
	picture_.frame = std::move(frame);
	// Without a frame the last size stays.
	if (picture_.frame && !fixedSize_)
		setSize(picture_.frame.getSize());
}

void ImageView::draw(Canvas& canvas)
{
	if (picture_.frame)
		picture_.draw(canvas, getOwnRect(), getShownColor(), getShownOpacity(), flipX_, flipY_, blend_);
}

Ref<Widget> ImageView::createSame() const
{
	return make<ImageView>();
}

void ImageView::copyFrom(const Widget& other)
{
	Widget::copyFrom(other);
	if (const auto* image = as<const ImageView>(&other)) {
		// Set directly, since setPicture could change the size.
		picture_ = image->picture_;
		blend_ = image->blend_;
		fixedSize_ = image->fixedSize_;
		flipX_ = image->flipX_;
		flipY_ = image->flipY_;
	}
}

} // namespace engine
