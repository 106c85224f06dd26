/*
 * Turns PNG and JPEG bytes into rows of RGBA pixels and back into PNG, and cuts and masks such
 * pictures. Decoding goes through `measure` first, which walks the structure of the file without
 * unpacking it, so that a cut-off or oversized picture is turned away before SDL_image sees it.
 * The pixels are then copied out of SDL's surface, so an `Image` owns its memory. Cutting and
 * masking build new pictures and leave their source as it was.
 */
#include "engine/graphics/Image.h"

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

#include <utility>

#include <SDL_image.h>

namespace engine {

namespace {

struct SurfaceEnd {
	void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceEnd>;

// Highest byte first, as both formats store their numbers: 01 02 gives 258. The caller checks that
// the bytes are there.
unsigned readBig(std::string_view bytes, std::size_t at, int count)
{
	unsigned value = 0;
	for (int i = 0; i < count; ++i)
		value = value << 8 | std::uint8_t(bytes[at + std::size_t(i)]);
	return value;
}

struct Dimensions {
	unsigned width = 0, height = 0;
	// The sides are tested before the product, so that it can't overflow. 8192 x 2048 just passes,
	// 8192 x 2049 doesn't.
	bool isFair() const
	{
		constexpr unsigned most = Image::mostPixelsASide;
		return width > 0 && height > 0 && width <= most && height <= most && width * height <= Image::mostPixels;
	}
};

bool isPng(std::string_view bytes)
{
	return bytes.starts_with("\x89PNG\r\n\x1a\n");
}

/// None unless the file is complete: screens ask for half-written ones every frame, and the decoder complains each
/// time.
Dimensions readPngDimensions(std::string_view bytes)
{
	constexpr std::size_t frame = 12; // length, name and check sum around a chunk's data
	std::size_t at = 8;
	// Hops from chunk to chunk by their stated lengths: one of 13 bytes at 8 leads to 8 + 12 + 13
	// = 33.
	while (at + frame <= bytes.size() && bytes.substr(at + 4, 4) != "IEND")
		at += frame + readBig(bytes, at, 4);
	// The first test also covers the reads below: past an IHDR the walk stands at 20 or later,
	// with 12 more bytes behind it.
	if (at + frame > bytes.size() || bytes.substr(12, 4) != "IHDR")
		return {};
	return {readBig(bytes, 16, 4), readBig(bytes, 20, 4)};
}

/// Walks the whole file: the decoder would fill up the missing part of a cut one with grey. None unless it is complete.
Dimensions readJpegDimensions(std::string_view bytes)
{
	Dimensions found;
	bool hasFrame = false;
	std::size_t at = 2;
	while (at + 4 <= bytes.size()) {
		if (bytes[at] != '\xff')
			return {};
		const unsigned marker = std::uint8_t(bytes[at + 1]);
		if (marker == 0xff) { // filling
			++at;
			continue;
		}
		const std::size_t length = readBig(bytes, at + 2, 2);
		const bool hasLength = marker >= 0xc0 && !(marker >= 0xd0 && marker <= 0xd9);
		if (!hasLength || length < 2) // the decoder would read on at another place than this walk
			return {};
		// The three exceptions lie among the frame headers' numbers, but hold tables or are
		// reserved.
		const bool isFrame = marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
		if (isFrame && std::exchange(hasFrame, true)) // the decoder goes by the first
			return {};
		// Height comes before width in the file.
		if (isFrame && at + 9 <= bytes.size())
			found = {readBig(bytes, at + 7, 2), readBig(bytes, at + 5, 2)};
		// The length counts its own two bytes, but not the marker's.
		at += 2 + length;
		if (marker != 0xda)
			continue;
		// The picture's data go on to the next marker that is neither a plain 0xff nor a restart.
		for (;; ++at) {
			at = bytes.find('\xff', at);
			if (at == std::string_view::npos || at + 1 >= bytes.size())
				return {};
			const unsigned next = std::uint8_t(bytes[at + 1]);
			if (next == 0xd9)
				return found;
			if (next != 0 && next != 0xff && !(next >= 0xd0 && next <= 0xd7))
				break;
		}
	}
	return {};
}

} // namespace

std::optional<Image> Image::load(std::string_view path)
{
	const std::optional<std::string> bytes = files::read(path);
	return bytes ? decode(*bytes) : std::nullopt;
}

std::optional<Size> Image::measure(std::string_view bytes)
{
	const Dimensions dimensions = isPng(bytes)                        ? readPngDimensions(bytes)
	                              : bytes.starts_with("\xff\xd8\xff") ? readJpegDimensions(bytes)
	                                                                  : Dimensions{};
	// Zero dimensions stand for each refusal above, so this one test covers them as well as the
	// limits.
	if (!dimensions.isFair())
		return std::nullopt;
	return Size{float(dimensions.width), float(dimensions.height)};
}

std::optional<Image> Image::decode(std::string_view bytes)
{
	if (!measure(bytes))
		return std::nullopt;

	// A local static is initialised once, while other threads wait for it.
	[[maybe_unused]] static const int ready = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); // several threads may come first
	Surface surface(
	    IMG_LoadTyped_RW(SDL_RWFromConstMem(bytes.data(), int(std::min<std::size_t>(bytes.size(), INT32_MAX))), 1,
	                     isPng(bytes) ? "PNG" : "JPG"));
	// Makes each pixel four bytes in the order of `Pixel`, which the cast below relies on. The
	// conversion is done before `reset` frees the old surface.
	if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
		surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
	if (!surface)
		return std::nullopt;
	Image image;
	image.width_ = surface->w;
	image.height_ = surface->h;
	image.pixels_.reserve(std::size_t(surface->w) * std::size_t(surface->h));
	// Row by row, since SDL may pad a row to more than width * 4 bytes.
	for (int y = 0; y < surface->h; ++y) {
		const auto* const row = reinterpret_cast<const Pixel*>(static_cast<const char*>(surface->pixels) +
		                                                       std::ptrdiff_t(y) * surface->pitch);
		image.pixels_.insert(image.pixels_.end(), row, row + surface->w);
	}
	return image;
}

bool Image::savePng(std::string_view path) const
{
	if (isEmpty())
		return false;
	const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(pixels_.data()), width_, height_, 32,
	                                                         width_ * int(sizeof(Pixel)), SDL_PIXELFORMAT_RGBA32));
	SDL_RWops* writer = SDL_AllocRW();
	if (!surface || !writer)
		return false;
	// Collected in memory, so that a failed encoding leaves the file at `path` untouched.
	std::string bytes;
	*writer = {};
	writer->hidden.unknown.data1 = &bytes;
	writer->write = [](SDL_RWops* self, const void* from, std::size_t size, std::size_t count) {
		static_cast<std::string*>(self->hidden.unknown.data1)->append(static_cast<const char*>(from), size * count);
		return count;
	};
	writer->close = [](SDL_RWops* self) {
		SDL_FreeRW(self);
		return 0;
	};
	return IMG_SavePNG_RW(surface.get(), writer, 1) == 0 && files::write(path, bytes);
}

Image Image::cut(int x, int y, int width, int height) const
{
	// Of a picture 100 wide, x = -10 and width = 30 give columns 0 to 20. The sums take 64 bits so
	// as not to overflow, and a negative size ends up empty.
	const int left = std::clamp(x, 0, width_), top = std::clamp(y, 0, height_);
	const int right = int(std::clamp<std::int64_t>(std::int64_t(x) + width, left, width_));
	const int bottom = int(std::clamp<std::int64_t>(std::int64_t(y) + height, top, height_));
	if (left == right || top == bottom)
		return {};
	Image part(right - left, bottom - top);
	for (int row = 0; row < part.height_; ++row)
		std::copy_n(getRow(top + row) + left, part.width_, part.getRow(row));
	return part;
}

Image Image::masked(const Image& mask, Point offset) const
{
	if (isEmpty() || mask.isEmpty())
		return {};
	Image result(mask.width_, mask.height_);
	// Of this picture's top left corner in the mask; the offset counts upward, rows downward.
	const double left = std::round(double(mask.width_ - width_) / 2 - double(offset.x));
	const double top = std::round(double(mask.height_ - height_) / 2 + double(offset.y));
	// Written as a negation so that NaN fails, too. The bound keeps the conversion to int in
	// range; a picture shifted further leaves the result clear.
	if (!(std::abs(left) <= mostPixelsASide && std::abs(top) <= mostPixelsASide))
		return result;
	const int dx = int(left), dy = int(top);
	for (int y = std::max(0, dy); y < std::min(mask.height_, dy + height_); ++y) {
		const Pixel* from = getRow(y - dy);
		const Pixel* shape = mask.getRow(y);
		Pixel* to = result.getRow(y);
		for (int x = std::max(0, dx); x < std::min(mask.width_, dx + width_); ++x) {
			to[x] = from[x - dx];
			// Rounds to the nearest: alphas of 100 and 129 give 51, where plain division would
			// give 50.
			to[x].a = std::uint8_t((to[x].a * shape[x].a + 127) / 255);
		}
	}
	return result;
}

} // namespace engine
