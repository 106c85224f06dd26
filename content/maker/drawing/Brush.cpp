/*
 * Turns shapes into cairo paths and prints them as flat areas, gradients, ink lines, shaded bodies
 * and letters. Shapes pass through the current bend on their way into the path, and cairo's own
 * transformation then applies to the result. Bend and light live in the brush while position, clip
 * and fill rule live in cairo, so a scope has to save both. Painting calls replace the current
 * path and the source colour, so neither carries over from one call to the next.
 */
#include "content/maker/drawing/Brush.h"

#include "content/maker/Plan.h"

#include <cmath>
#include <numbers>
#include <pango/pangocairo.h>

namespace content {

// Cairo's save and restore know nothing of bend and light, so these are kept on the stack here.
// That also lets calls nest.
void Brush::inside(const std::function<void()>& draw)
{
	const auto bend = bend_;
	const Vec light = light_;
	cairo_save(pen_);
	draw();
	cairo_restore(pen_);
	bend_ = bend;
	light_ = light;
}

void Brush::turn(double degrees)
{
	cairo_rotate(pen_, degrees * std::numbers::pi / 180);
}

void Brush::slant(double part)
{
	// The fields are xx, yx, xy, yy, x0, y0, so y grows by part * x: with 0.1 the point (100, 0)
	// goes to (100, 10).
	const cairo_matrix_t matrix{1, part, 0, 1, 0, 0};
	cairo_transform(pen_, &matrix);
}

bool Brush::isMirrored() const
{
	cairo_matrix_t matrix;
	cairo_get_matrix(pen_, &matrix);
	// The determinant is negative after an odd number of flips. Turning and slanting leave its
	// sign alone, and two flips cancel out.
	return matrix.xx * matrix.yy - matrix.xy * matrix.yx < 0;
}

// Leaves the bent shape as the current path for the caller to clip, fill or measure. Open outlines
// are closed here as well.
void Brush::trace(const Shape& shape)
{
	cairo_new_path(pen_);
	for (const Outline& outline : shape.getOutlines()) {
		cairo_new_sub_path(pen_);
		for (const Vec& point : outline.points) {
			const Vec at = getBent(point);
			cairo_line_to(pen_, at.x, at.y);
		}
		cairo_close_path(pen_);
	}
}

void Brush::clip(const Shape& shape)
{
	trace(shape);
	// Cairo can only narrow a clip, so a wider one comes back only by restoring a saved state.
	cairo_clip(pen_);
}

void Brush::fill(const Shape& shape, const Color& color)
{
	use(color);
	trace(shape);
	cairo_fill(pen_);
}

namespace {

void addStops(cairo_pattern_t* pattern, const Color& from, const Color& to)
{
	cairo_pattern_add_color_stop_rgba(pattern, 0, from.r, from.g, from.b, from.a);
	cairo_pattern_add_color_stop_rgba(pattern, 1, to.r, to.g, to.b, to.a);
}

} // namespace

void Brush::fill(const Shape& shape, const Color& top, const Color& bottom)
{
	trace(shape);
	double left, up, right, down;
	// Measured on the bent path, so the gradient spans exactly what gets filled.
	cairo_path_extents(pen_, &left, &up, &right, &down);
	cairo_pattern_t* pattern = cairo_pattern_create_linear(0, up, 0, down);
	addStops(pattern, top, bottom);
	cairo_set_source(pen_, pattern);
	// The pen holds its own reference to the pattern, so this one can go at once.
	cairo_pattern_destroy(pattern);
	cairo_fill(pen_);
}

void Brush::fillAcross(const Shape& shape, const Color& from, const Color& to)
{
	trace(shape);
	double left, up, right, down;
	cairo_path_extents(pen_, &left, &up, &right, &down);
	cairo_pattern_t* pattern = cairo_pattern_create_linear(left, 0, right, 0);
	addStops(pattern, from, to);
	cairo_set_source(pen_, pattern);
	cairo_pattern_destroy(pattern);
	cairo_fill(pen_);
}

void Brush::glow(Vec center, double radius, const Color& color)
{
	cairo_pattern_t* pattern = cairo_pattern_create_radial(center.x, center.y, 0, center.x, center.y, radius);
	addStops(pattern, color, color.withAlpha(0));
	cairo_set_source(pen_, pattern);
	cairo_pattern_destroy(pattern);
	cairo_new_path(pen_);
	cairo_arc(pen_, center.x, center.y, radius, 0, 2 * std::numbers::pi);
	cairo_fill(pen_);
}

void Brush::ink(const Shape& shape, double width, Press press, const Color& color)
{
	// One path of many pieces that all run the same way round, so that they print as one.
	cairo_new_path(pen_);
	// Adds one polygon, reversed if its signed area is negative. Under the winding rule,
	// overlapping pieces of opposite direction would cancel and leave holes.
	auto piece = [&](const Vec* corners, int count) {
		double area = 0;
		for (int i = 0; i < count; ++i) {
			const Vec a = corners[i], b = corners[(i + 1) % count];
			area += a.x * b.y - b.x * a.y;
		}
		cairo_new_sub_path(pen_);
		for (int i = 0; i < count; ++i) {
			const Vec at = corners[area > 0 ? i : count - 1 - i];
			cairo_line_to(pen_, at.x, at.y);
		}
		cairo_close_path(pen_);
	};
	for (const Outline& outline : shape.getOutlines()) {
		std::vector<Vec> points;
		// Points within 0.05 of the last one kept are dropped, as the distance between neighbours
		// is a divisor further down.
		for (const Vec& point : outline.points)
			if (const Vec at = getBent(point); points.empty() || getLength(at - points.back()) > 0.05)
				points.push_back(at);
		if (outline.closed && points.size() > 2)
			points.push_back(points.front());
		if (points.size() < 2)
			continue;
		std::vector<double> ways{0};
		for (std::size_t i = 1; i < points.size(); ++i)
			ways.push_back(ways.back() + getLength(points[i] - points[i - 1]));
		const double whole = ways.back();
		double area = 0; // its sign says on which side the outside lies
		for (std::size_t i = 0; i + 1 < points.size(); ++i)
			area += points[i].x * points[i + 1].y - points[i + 1].x * points[i].y;
		// The full width at point i, from its share t of the way along the line. With width 10,
		// swell gives 1.2 at both ends and 10 in the middle; lift goes from 10 down to 0.8.
		auto getWidth = [&](std::size_t i) {
			const double t = ways[i] / whole;
			switch (press) {
			case Press::even:
				return width;
			case Press::swell:
				return width * (0.12 + 0.88 * std::pow(std::sin(std::numbers::pi * t), 0.6));
			case Press::lift:
				return width * (0.08 + 0.92 * std::pow(1 - t, 0.7));
			case Press::land:
				return width * (0.08 + 0.92 * std::pow(t, 0.7));
			case Press::outline: {
				const Vec along = points[std::min(i + 1, points.size() - 1)] - points[i - (i > 0)];
				const double length = std::max(0.001, getLength(along));
				// The cross product of direction and light, with the sign of the area making it
				// independent of which way the outline runs. Under the default light, a top edge
				// running right gives -0.8 and so 0.444 of the width, the bottom edge 0.8 and
				// 1.116.
				const double away = (along.x * light_.y - along.y * light_.x) / length * (area > 0 ? 1 : -1);
				return width * (0.78 + 0.42 * away);
			}
			}
			return width;
		};
		std::vector<double> widths;
		for (std::size_t i = 0; i < points.size(); ++i)
			widths.push_back(getWidth(i) / 2);
		// An eight-sided dot at each point makes round ends and joints; a four-sided piece joins
		// it to the next dot and takes up the change in width.
		for (std::size_t i = 0; i < points.size(); ++i) {
			Vec corners[8];
			for (int k = 0; k < 8; ++k) {
				const double angle = std::numbers::pi * k / 4;
				corners[k] = points[i] + Vec{std::cos(angle), std::sin(angle)} * widths[i];
			}
			piece(corners, 8);
			if (i + 1 < points.size()) {
				const Vec along = points[i + 1] - points[i];
				const Vec side = Vec{-along.y, along.x} * (1 / getLength(along));
				const Vec quad[4] = {points[i] + side * widths[i], points[i + 1] + side * widths[i + 1],
				                     points[i + 1] - side * widths[i + 1], points[i] - side * widths[i]};
				piece(quad, 4);
			}
		}
	}
	use(color);
	cairo_fill(pen_);
}

void Brush::body(const Shape& shape, const Body& look)
{
	body(shape, look, [] {});
}

// The order matters: colour, pattern and edges stay inside the clip, and the outline comes after
// the restore because half of its width lies outside the shape.
void Brush::body(const Shape& shape, const Body& look, const std::function<void()>& pattern)
{
	fill(shape, look.color);
	cairo_save(pen_);
	clip(shape);
	pattern();
	// What the shape leaves free when it moves towards the light is its edge in the shade.
	auto edge = [&](double way, const Color& color) {
		trace(shape);
		cairo_path_t* moved = cairo_copy_path(pen_);
		cairo_new_path(pen_);
		cairo_rectangle(pen_, -4000, -4000, 8000, 8000);
		// Only the copied path is shifted. At the default light and a way of 9 it moves by (-5.4,
		// -7.2), which bares a strip at the lower right; a negative way bares the opposite side.
		cairo_translate(pen_, light_.x * way, light_.y * way);
		cairo_append_path(pen_, moved);
		cairo_translate(pen_, -light_.x * way, -light_.y * way);
		cairo_path_destroy(moved);
		// Rectangle and moved shape count as two layers, so the inside of the moved shape stays
		// unpainted. The caller's restore brings back the winding rule that ink needs.
		cairo_set_fill_rule(pen_, CAIRO_FILL_RULE_EVEN_ODD);
		use(color);
		cairo_fill(pen_);
	};
	if (look.shade > 0)
		edge(look.shade, look.shadeColor);
	if (look.light > 0)
		edge(-look.light, Color(0xfff3d6, 0.45));
	cairo_restore(pen_);
	if (look.line > 0)
		ink(shape, look.line, Press::outline, look.lineColor);
}

void Brush::write(const std::string& text, Vec center, const Type& type)
{
	PangoLayout* layout = pango_cairo_create_layout(pen_);
	const char* const family = text == "・" ? "Noto Sans CJK JP" : type.font.c_str(); // others have a wedge
	PangoFontDescription* font = pango_font_description_from_string(family);
	pango_font_description_set_absolute_size(font, type.size * PANGO_SCALE);
	pango_layout_set_font_description(layout, font);
	pango_font_description_free(font);
	pango_layout_set_text(layout, text.c_str(), int(text.size()));
	PangoAttrList* const ownLetters = pango_attr_list_new();
	// Without this, pango would quietly borrow a missing letter from another font, and the count
	// below would not show it.
	pango_attr_list_insert(ownLetters, pango_attr_fallback_new(FALSE));
	pango_layout_set_attributes(layout, ownLetters);
	pango_attr_list_unref(ownLetters);
	if (pango_layout_get_unknown_glyphs_count(layout) > 0)
		throw Failure("the font '" + type.font + "' lacks a letter of " + text);
	PangoRectangle drawn;
	pango_layout_get_pixel_extents(layout, &drawn, nullptr);
	cairo_save(pen_);
	cairo_translate(pen_, center.x, center.y);
	// Flips about the centre point, so it has to come after the move there and before the shift
	// that centres the text.
	if (isMirrored())
		cairo_scale(pen_, -1, 1);
	// Centres the inked pixels, not the line box: ink from x = 2 with a width of 40 is shifted by
	// -22.
	cairo_translate(pen_, -drawn.x - drawn.width / 2.0, -drawn.y - drawn.height / 2.0);
	cairo_new_path(pen_);
	pango_cairo_layout_path(pen_, layout);
	if (type.edge > 0) {
		use(type.edgeColor);
		// The stroke lies half inside the letters, where the fill covers it; doubling leaves the
		// full edge visible outside.
		cairo_set_line_width(pen_, type.edge * 2);
		cairo_set_line_join(pen_, CAIRO_LINE_JOIN_ROUND);
		cairo_stroke_preserve(pen_);
	}
	use(type.color);
	cairo_fill(pen_);
	cairo_restore(pen_);
	g_object_unref(layout);
}

} // namespace content
