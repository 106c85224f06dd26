#include "device/PageShapes.h"

#include <numbers>

namespace device {

using engine::ColorF;
using engine::Point;
using engine::Rect;

namespace {

/// Half the width over which an edge fades.
constexpr float soft = 0.5f;

constexpr int stepsACorner = 8;
using Outline = std::array<Point, 4 * (stepsACorner + 1)>;

/// Clockwise from the top left, grown by so much on all sides.
Outline trace(const Rect& rect, const PageShapes::Radii& radii, float grown)
{
	const float left = rect.x - grown, top = rect.y - grown;
	const float right = rect.getMaxX() + grown, bottom = rect.getMaxY() + grown;
	const float most = std::max(0.f, std::min(right - left, bottom - top) / 2);
	const Point corners[] = {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
	const Point inward[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};

	Outline outline;
	for (std::size_t corner = 0; corner < 4; ++corner) {
		const float radius = radii[corner] > 0 ? std::clamp(radii[corner] + grown, 0.f, most) : 0;
		const Point center = corners[corner] + inward[corner] * radius;
		for (int step = 0; step <= stepsACorner; ++step) {
			const float quarter = std::numbers::pi_v<float> / 2;
			const float angle = quarter * (float(corner) + 2 + float(step) / stepsACorner);
			outline[corner * (stepsACorner + 1) + std::size_t(step)] =
			    center + Point{std::cos(angle), std::sin(angle)} * radius;
		}
	}
	return outline;
}

void add(PageShapes::Corners& to, Point at, const ColorF& color)
{
	to.push_back({{at.x, -at.y}, 0, 0, color});
}

/// The ring between two outlines, each with its own colour.
void addBand(PageShapes::Corners& to, const Outline& a, const ColorF& colorA, const Outline& b, const ColorF& colorB)
{
	for (std::size_t i = 0; i < a.size(); ++i) {
		const std::size_t next = (i + 1) % a.size();
		add(to, a[i], colorA), add(to, a[next], colorA), add(to, b[i], colorB);
		add(to, b[i], colorB), add(to, a[next], colorA), add(to, b[next], colorB);
	}
}

ColorF clear(ColorF color)
{
	color.a = 0;
	return color;
}

} // namespace

void PageShapes::addFill(Corners& to, const Rect& rect, const ColorF& color)
{
	const Point a = rect.getOrigin(), b{rect.getMaxX(), rect.y}, c{rect.getMaxX(), rect.getMaxY()}, d{rect.x, c.y};
	for (const Point corner : {a, b, c, a, c, d})
		add(to, corner, color);
}

void PageShapes::addRoundFill(Corners& to, const Rect& rect, const Radii& radii, const ColorF& color)
{
	const Outline inner = trace(rect, radii, -soft);
	for (std::size_t i = 1; i + 1 < inner.size(); ++i)
		add(to, inner[0], color), add(to, inner[i], color), add(to, inner[i + 1], color);
	addBand(to, inner, color, trace(rect, radii, soft), clear(color));
}

void PageShapes::addRoundFrame(Corners& to, const Rect& rect, const Radii& radii, float width, const ColorF& color)
{
	const Outline outside = trace(rect, radii, -soft), inside = trace(rect, radii, soft - width);
	addBand(to, trace(rect, radii, soft), clear(color), outside, color);
	addBand(to, outside, color, inside, color);
	addBand(to, inside, color, trace(rect, radii, -soft - width), clear(color));
}

} // namespace device
