/*
 * Maps a unit square onto a hanging four-cornered piece and samples lines and bands from it as
 * straight-edged outlines.
 */
#include "content/maker/drawing/Patch.h"

#include <cmath>
#include <numbers>

namespace content {

Vec Patch::at(double u, double v) const
{
	const Vec top = topLeft + (topRight - topLeft) * u, bottom = bottomLeft + (bottomRight - bottomLeft) * u;
	Vec place = top + (bottom - top) * v;
	place.y += sag * std::sin(std::numbers::pi * u);
	// The last factor runs from -1 at the left to 1 at the right: a bulge of 10 moves the sides 10
	// outwards at half height and leaves the middle column in place.
	place.x += bulge * std::sin(std::numbers::pi * v) * (2 * u - 1);
	return place;
}

Shape Patch::down(double u, double from, double to) const
{
	std::vector<Vec> points;
	const int steps = 8;
	for (int i = 0; i <= steps; ++i)
		points.push_back(at(u, from + (to - from) * i / steps));
	return Shape::of(std::move(points), false);
}

Shape Patch::across(double v, double from, double to) const
{
	std::vector<Vec> points;
	const int steps = 12;
	for (int i = 0; i <= steps; ++i)
		points.push_back(at(from + (to - from) * i / steps, v));
	return Shape::of(std::move(points), false);
}

// Walks round the four sides in one direction. Each side starts where the last one ended, so the
// corners occur twice among the 44 points.
Shape Patch::band(double top, double bottom, double left, double right) const
{
	std::vector<Vec> points = across(top, left, right).getPoints();
	for (const Vec& point : down(right, top, bottom).getPoints())
		points.push_back(point);
	for (const Vec& point : across(bottom, right, left).getPoints())
		points.push_back(point);
	for (const Vec& point : down(left, bottom, top).getPoints())
		points.push_back(point);
	return Shape::of(std::move(points), true);
}

} // namespace content
