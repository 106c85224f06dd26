/*
 * Draws on a cairo surface and turns the result into the bytes of a PNG or JPEG file, or reads a
 * PNG back. Cairo keeps colours multiplied by alpha in 32-bit words, so both writers first go
 * through getPixels(), which undoes that. Surface and pen are owned by the picture, while the
 * encoders live only within one call and collect their output in memory.
 */
#include "content/maker/Picture.h"

#include "content/maker/Palette.h"
#include "content/maker/Plan.h"

#include <cstdint>
#include <cstdio>
#include <cstring>
#include <jpeglib.h>
#include <png.h>

namespace content {

namespace {

// Cairo reports a failed creation through the status of the surface it returns, not through a null
// pointer, so the status has to be asked before anything is drawn.
cairo_surface_t* checked(cairo_surface_t* surface)
{
	if (cairo_surface_status(surface) != CAIRO_STATUS_SUCCESS)
		throw Failure(std::string("no picture: ") + cairo_status_to_string(cairo_surface_status(surface)));
	return surface;
}

/// Cairo's pixels (premultiplied, in the machine's order) as red, green, blue, alpha.
std::vector<Rgba> getPixels(cairo_surface_t* surface)
{
	// Drawing may still be pending; cairo asks for a flush before its pixels are read directly.
	cairo_surface_flush(surface);
	const int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
	std::vector<Rgba> pixels;
	pixels.reserve(std::size_t(width) * std::size_t(height));
	for (int y = 0; y < height; ++y) {
		// Rows lie a stride apart, which may be more than four bytes times the width.
		auto row = reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface) +
		                                                  std::ptrdiff_t(y) * cairo_image_surface_get_stride(surface));
		for (int x = 0; x < width; ++x) {
			const std::uint32_t p = row[x], a = p >> 24;
			// Half of alpha is added to round to the nearest: 64 at alpha 128 gives (64 * 255 +
			// 64) / 128 = 128. The limit of 255 guards the byte against a value larger than its
			// alpha, and alpha 0 skips the division.
			auto plain = [&](int shift) {
				return std::uint8_t(a ? std::min(255u, ((p >> shift & 255) * 255 + a / 2) / a) : 0);
			};
			pixels.push_back({plain(16), plain(8), plain(0), std::uint8_t(a)});
		}
	}
	return pixels;
}

// Called by libpng for each piece of output; the pointer is the string that toPng() registered.
void append(png_structp png, png_bytep bytes, std::size_t count)
{
	static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<const char*>(bytes), count);
}

} // namespace

// The pen is made from surface_, so surface_ must stay declared before pen_ in the class.
Picture::Picture(int width, int height)
    : surface_(checked(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)), cairo_surface_destroy),
      pen_(cairo_create(surface_.get()), cairo_destroy)
{}

Picture Picture::cut(double x, double y, double width, double height, int newWidth, int newHeight) const
{
	Picture part(newWidth, newHeight);
	cairo_t* pen = part.getPen();
	// Scaling first lets the offset below count in pixels of the old picture. Cutting 100 x 50 at
	// (20, 10) down to 50 x 25 scales by 0.5 and brings pixel (20, 10) to the corner. What lies
	// outside the old picture stays clear.
	cairo_scale(pen, newWidth / width, newHeight / height);
	cairo_set_source_surface(pen, surface_.get(), -x, -y);
	// The filter belongs to the current source, so it can only be set once the source is.
	cairo_pattern_set_filter(cairo_get_source(pen), CAIRO_FILTER_BEST);
	cairo_paint(pen);
	return part;
}

Picture::Box Picture::getInside() const
{
	cairo_surface_flush(surface_.get());
	// Starts inside out, so that the first visible pixel sets all four sides. Right and bottom are
	// exclusive; if right is still not beyond left, nothing was visible and a box of one pixel is
	// returned.
	int left = getWidth(), top = getHeight(), right = 0, bottom = 0;
	for (int y = 0; y < getHeight(); ++y) {
		auto row =
		    reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface_.get()) +
		                                           std::ptrdiff_t(y) * cairo_image_surface_get_stride(surface_.get()));
		for (int x = 0; x < getWidth(); ++x)
			if (row[x] >> 24) {
				left = std::min(left, x);
				right = std::max(right, x + 1);
				top = std::min(top, y);
				bottom = std::max(bottom, y + 1);
			}
	}
	return right > left ? Box{left, top, right - left, bottom - top} : Box{0, 0, 1, 1};
}

std::string Picture::toPng(Colors colors) const
{
	const int width = getWidth(), height = getHeight();
	std::vector<Rgba> pixels = getPixels(surface_.get());
	// Without transparency the file can do without alpha, in both forms.
	bool solid = true;
	for (const Rgba& pixel : pixels)
		solid = solid && pixel.a == 255;

	std::string file;
	png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
	png_infop info = png_create_info_struct(png);
	png_set_write_fn(png, &file, append, nullptr);
	png_set_compression_level(png, 8);
	if (colors == Colors::few) {
		const Palette palette(pixels);
		std::vector<png_color> plain;
		std::vector<png_byte> alphas;
		for (const Rgba& color : palette.getColors()) {
			plain.push_back({color.r, color.g, color.b});
			alphas.push_back(color.a);
		}
		png_set_IHDR(png, info, png_uint_32(width), png_uint_32(height), 8, PNG_COLOR_TYPE_PALETTE, PNG_INTERLACE_NONE,
		             PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
		// The alphas go into a chunk of their own, in the same order as the colours.
		png_set_PLTE(png, info, plain.data(), int(plain.size()));
		if (!solid)
			png_set_tRNS(png, info, alphas.data(), int(alphas.size()), nullptr);
		png_write_info(png, info);
		std::vector<png_byte> indices = palette.apply(pixels, width);
		for (int y = 0; y < height; ++y)
			png_write_row(png, indices.data() + std::ptrdiff_t(y) * width);
	} else {
		png_set_IHDR(png, info, png_uint_32(width), png_uint_32(height), 8,
		             solid ? PNG_COLOR_TYPE_RGB : PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
		             PNG_FILTER_TYPE_DEFAULT);
		png_write_info(png, info);
		// The rows still have four bytes a pixel while the file has three; this makes libpng leave
		// out the fourth.
		if (solid)
			png_set_filler(png, 0, PNG_FILLER_AFTER);
		for (int y = 0; y < height; ++y)
			png_write_row(png, reinterpret_cast<png_bytep>(pixels.data() + std::ptrdiff_t(y) * width));
	}
	png_write_end(png, info);
	png_destroy_write_struct(&png, &info);
	return file;
}

std::string Picture::toJpeg(int quality) const
{
	const int width = getWidth(), height = getHeight();
	const std::vector<Rgba> pixels = getPixels(surface_.get());
	jpeg_compress_struct jpeg;
	jpeg_error_mgr errors;
	jpeg.err = jpeg_std_error(&errors);
	jpeg_create_compress(&jpeg);
	unsigned char* bytes = nullptr;
	unsigned long size = 0;
	// With a null buffer the library allocates one itself and leaves it to the caller to free.
	jpeg_mem_dest(&jpeg, &bytes, &size);
	jpeg.image_width = JDIMENSION(width);
	jpeg.image_height = JDIMENSION(height);
	jpeg.input_components = 3;
	jpeg.in_color_space = JCS_RGB;
	// The defaults depend on the colour space set above and would overwrite the quality if they
	// came after it.
	jpeg_set_defaults(&jpeg);
	jpeg_set_quality(&jpeg, quality, TRUE);
	jpeg.optimize_coding = TRUE;
	jpeg_start_compress(&jpeg, TRUE);
	std::vector<JSAMPLE> row(std::size_t(width) * 3);
	for (int y = 0; y < height; ++y) {
		for (int x = 0; x < width; ++x) {
			const Rgba& p = pixels[std::size_t(y) * std::size_t(width) + std::size_t(x)];
			// Black at alpha 128 becomes 255 * 127 / 255 = 127, and a clear pixel becomes 255.
			auto onWhite = [&](int value) { return JSAMPLE((value * p.a + 255 * (255 - p.a)) / 255); };
			row[std::size_t(x) * 3] = onWhite(p.r);
			row[std::size_t(x) * 3 + 1] = onWhite(p.g);
			row[std::size_t(x) * 3 + 2] = onWhite(p.b);
		}
		JSAMPROW line = row.data();
		jpeg_write_scanlines(&jpeg, &line, 1);
	}
	jpeg_finish_compress(&jpeg);
	jpeg_destroy_compress(&jpeg);
	// Buffer and size are final only after jpeg_finish_compress(), which writes out what is left.
	std::string file(reinterpret_cast<char*>(bytes), size);
	free(bytes);
	return file;
}

Picture Picture::fromPng(std::string_view bytes, const std::string& path)
{
	// Cairo asks for the file piece by piece. The view itself is the reading position: each call
	// cuts off what it has handed out, and asking for more than is left ends the loading with an
	// error.
	auto take = [](void* from, unsigned char* to, unsigned count) {
		auto& rest = *static_cast<std::string_view*>(from);
		if (rest.size() < count)
			return CAIRO_STATUS_READ_ERROR;
		std::memcpy(to, rest.data(), count);
		rest.remove_prefix(count);
		return CAIRO_STATUS_SUCCESS;
	};
	cairo_surface_t* loaded = cairo_image_surface_create_from_png_stream(take, &bytes);
	if (cairo_surface_status(loaded) != CAIRO_STATUS_SUCCESS) {
		cairo_surface_destroy(loaded);
		throw Failure(path + ": no PNG picture");
	}
	// Drawn anew because cairo may load an opaque PNG in a format whose alpha byte is undefined,
	// while getPixels() and getInside() rely on that byte.
	Picture picture(cairo_image_surface_get_width(loaded), cairo_image_surface_get_height(loaded));
	cairo_set_source_surface(picture.getPen(), loaded, 0, 0);
	cairo_paint(picture.getPen());
	cairo_surface_destroy(loaded);
	return picture;
}

} // namespace content
