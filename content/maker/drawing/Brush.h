// Draws like a woodblock print: flat colours, one cut of shade and one of light, and ink lines that swell and thin out.
#pragma once

#include "content/maker/drawing/Color.h"
#include "content/maker/drawing/Shape.h"

#include <cairo.h>

#include <functional>
#include <string>

namespace content {

/// How an ink line presses.
enum class Press {
	even,    ///< the same all along, round ends
	swell,   ///< thin, thick, thin
	lift,    ///< thick, then thin
	land,    ///< thin, then thick
	outline, ///< around a body: thin towards the light, thick away from it
};

class Brush {
public:
	explicit Brush(cairo_t* pen) : pen_(pen) {}
	cairo_t* getPen() const { return pen_; }

	/// Runs `draw` with a place of its own; whatever it changes ends with it.
	void inside(const std::function<void()>& draw);
	void move(double x, double y) { cairo_translate(pen_, x, y); }
	void scale(double x, double y) { cairo_scale(pen_, x, y); }
	void turn(double degrees);
	/// Lines across sink to the right by this part of their length.
	void slant(double part);
	/// Whether left and right are exchanged; letters and signs are drawn the right way round all the same.
	bool isMirrored() const;
	/// Until the end of `inside`, only what lies in the shape shows.
	void clip(const Shape& shape);

	/// Every point goes through it, so that flat parts bend around a head or a shoulder. Until the end of `inside`.
	void bend(std::function<Vec(Vec)> place) { bend_ = std::move(place); }
	Vec getBent(Vec point) const { return bend_ ? bend_(point) : point; }

	void fill(const Shape& shape, const Color& color);
	/// From one colour at the top to another at the bottom, as a wiped block prints.
	void fill(const Shape& shape, const Color& top, const Color& bottom);
	/// From the left to the right.
	void fillAcross(const Shape& shape, const Color& left, const Color& right);
	/// From the middle outwards.
	void glow(Vec center, double radius, const Color& color);

	void ink(const Shape& shape, double width, Press press = Press::swell, const Color& color = colors::ink);

	struct Body {
		Color color;
		double shade = 9; ///< width of the shaded edge, away from the light
		double light = 0; ///< width of the lit edge
		Color shadeColor{0x1d1a3a, 0.3};
		double line = 3; ///< the ink line around it; 0 for none
		Color lineColor = colors::ink;
	};
	/// A body with light and shade and an outline.
	void body(const Shape& shape, const Body& body);
	/// The same, with more drawn on it before the outline.
	void body(const Shape& shape, const Body& body, const std::function<void()>& pattern);

	struct Type {
		std::string font = "Reggae One";
		double size = 40;
		Color color = colors::ink;
		double edge = 0; ///< a line around the letters
		Color edgeColor = colors::paper;
	};
	/// Centred on the point.
	void write(const std::string& text, Vec center, const Type& type);

	/// Where the light comes from, as a direction; turned about when a figure is drawn mirrored.
	void setLight(Vec light) { light_ = light; }

private:
	void trace(const Shape& shape);
	void use(const Color& color) { cairo_set_source_rgba(pen_, color.r, color.g, color.b, color.a); }

	cairo_t* pen_;
	std::function<Vec(Vec)> bend_;
	Vec light_{-0.6, -0.8};
};

} // namespace content
