/*
 * Finds pictures by name, draws them whole or in nine slices, and makes their grey look. A picture
 * without a frame is an ordinary value throughout: find returns it when nothing is found, draw
 * skips it and getGrey gives it back as it is.
 */
#include "engine/ui/Widgets.h"

#include "engine/storage/Files.h"

#include <span>

namespace engine {

namespace {

/// What black and white become in the grey look: paler than the picture, so that it steps back.
constexpr int greyFrom = 60, greyTo = 190;

Ref<Texture> makeGrey(const Frame& frame)
{
	const Rect& part = frame.rect;
	Image image = frame.texture->getImage().cut(int(part.x), int(part.y), int(part.width), int(part.height));
	for (int y = 0; y < image.getHeight(); ++y)
		for (Image::Pixel& pixel : std::span(image.getRow(y), std::size_t(image.getWidth()))) {
			// The weights add up to 256, so white stays 255 and black 0. The next line then maps
			// these to 190 and 60, and a light of 128 to 60 + 65 = 125. Alpha isn't touched.
			const int light = (pixel.r * 77 + pixel.g * 151 + pixel.b * 28) / 256;
			pixel.r = pixel.g = pixel.b = std::uint8_t(greyFrom + light * (greyTo - greyFrom) / 255);
		}
	return Texture::create(std::move(image));
}

} // namespace

Picture Picture::find(std::string_view name, PictureFrom from)
{
	Picture picture;
	if (name.empty())
		return picture;
	// A name without a folder is tried among the frames first even when a file is asked for; only
	// then is the file loaded.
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
	// An inner rectangle without area stands for the middle third: a frame of 90 x 60 gets {30,
	// 20, 30, 20}.
	const bool middle = inner.width <= 0 || inner.height <= 0;
	canvas.drawNineSlice(frame, middle ? Rect{size.width / 3, size.height / 3, size.width / 3, size.height / 3} : inner,
	                     to, paint);
}

Picture Picture::getGrey() const
{
	struct Grey {
		Weak<Texture> source;
		Rect part;
		Ref<Texture> texture;
	};
	// Grey textures are shared by all pictures with the same texture and part, so the pixels are
	// worked through once for each frame.
	static auto* greys = new std::vector<Grey>;

	if (!frame)
		return *this;
	// The source is held weakly, so the cache doesn't keep it alive. Entries whose source has gone
	// are dropped at the next call.
	std::erase_if(*greys, [](const Grey& known) { return !known.source; });
	auto known = std::ranges::find_if(*greys, [this](const Grey& each) {
		return each.source.get() == frame.texture.get() && each.part == frame.rect;
	});
	if (known == greys->end())
		known = greys->insert(known, {frame.texture, frame.rect, makeGrey(frame)});
	Picture grey = *this;
	// When no grey texture could be made, the picture keeps its colours. The copy also keeps its
	// nine-slice settings.
	if (known->texture)
		grey.frame = Frame::of(known->texture);
	return grey;
}

} // namespace engine
