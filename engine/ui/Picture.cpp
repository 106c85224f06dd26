#include "engine/ui/Widgets.h"

#include "engine/storage/Files.h"

namespace engine {

namespace {
/// What black and white become in the grey look: paler than the picture, so that it steps back.
constexpr int greyFrom = 60, greyTo = 190;
} // namespace

Picture Picture::find(std::string_view name, PictureFrom from)
{
	Picture picture;
	if (name.empty())
		return picture;
	if (from == PictureFrom::frame || name.find('/') == std::string_view::npos)
		picture.frame = frames::find(name);
	if (!picture.frame && from == PictureFrom::file)
		picture.frame = Frame::of(textures::load(name));
	return picture;
}

void Picture::draw(Canvas& canvas, const Rect& to, Color color, int opacity, bool flipX, bool flipY, Blend blend) const
{
	if (!frame || opacity <= 0)
		return;
	const Canvas::Paint paint{color, std::uint8_t(opacity), blend, flipX, flipY};
	if (!nineSlice)
		return canvas.drawFrame(frame, to, paint);
	const Size size = frame.getSize();
	const bool middle = inner.width <= 0 || inner.height <= 0;
	canvas.drawNineSlice(frame, middle ? Rect{size.width / 3, size.height / 3, size.width / 3, size.height / 3} : inner,
	                     to, paint);
}

Picture Picture::getGrey() const
{
	struct Grey {
		Weak<Texture> source;
		Ref<Texture> texture;
	};
	static auto* greys = new std::vector<Grey>;

	if (!frame)
		return *this;
	Picture grey = *this;
	for (const Grey& known : *greys)
		if (known.source.get() == frame.texture.get()) {
			if (known.texture)
				grey.frame.texture = known.texture;
			return grey;
		}

	std::erase_if(*greys, [](const Grey& known) { return !known.source; });
	Image image = frame.texture->getImage();
	for (int y = 0; y < image.getHeight(); ++y)
		for (int x = 0; x < image.getWidth(); ++x) {
			Image::Pixel& pixel = image.getRow(y)[x];
			const int light = (pixel.r * 77 + pixel.g * 151 + pixel.b * 28) / 256;
			pixel.r = pixel.g = pixel.b = std::uint8_t(greyFrom + light * (greyTo - greyFrom) / 255);
		}
	const Ref<Texture> texture = Texture::create(std::move(image));
	greys->push_back({frame.texture, texture});
	if (texture)
		grey.frame.texture = texture;
	return grey;
}

} // namespace engine
