// A picture that is being drawn, and the two file forms it ends in.
#pragma once

#include <cairo.h>

#include <memory>
#include <string>
#include <string_view>

namespace content {

class Picture {
public:
	Picture(int width, int height);

	int getWidth() const { return cairo_image_surface_get_width(surface_.get()); }
	int getHeight() const { return cairo_image_surface_get_height(surface_.get()); }
	cairo_surface_t* getSurface() const { return surface_.get(); }
	/// The pen. It lives as long as the picture.
	cairo_t* getPen() const { return pen_.get(); }

	/// A part of it, scaled to a new size with all pixels counted.
	Picture cut(double x, double y, double width, double height, int newWidth, int newHeight) const;

	/// The smallest box that holds all that isn't clear, at least one pixel.
	struct Box {
		int x, y, width, height;
	};
	Box getInside() const;

	/// With all its colours, or with the 256 that suit it best: a third of the size for flat drawings.
	enum class Colors { all, few };
	std::string toPng(Colors colors = Colors::all) const;
	/// On white where it is transparent.
	std::string toJpeg(int quality = 88) const;

	/// From the bytes of a PNG file. Throws a Failure that names `path`.
	static Picture fromPng(std::string_view bytes, const std::string& path);

private:
	std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface_;
	std::unique_ptr<cairo_t, void (*)(cairo_t*)> pen_;
};

} // namespace content
