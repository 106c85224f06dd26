/*
 * Collects the parts of a figure in space and paints them flat, farthest first. Each part is
 * leaned by the current pose, turned to the facing and projected at the moment it is added; what
 * is kept is a depth and a function that paints at fixed places on the screen. A later `pose`
 * therefore moves only what comes after it, and `draw` merely sorts and paints. Callers set the
 * pose before each group of parts.
 */
#include "content/maker/troops/Puppet.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace content {

namespace {

// The field is seen from above at a slant.
const double upright = 0.86, flat = 0.51;
const double line = 1.5;
const Color outline = 0x241a18;

double toRadians(double degrees)
{
	return degrees * std::numbers::pi / 180;
}

} // namespace

Puppet::Puppet(double facing) : sine_(std::sin(toRadians(facing))), cosine_(std::cos(toRadians(facing))) {}

void Puppet::pose(Space pivot, double forward, double side, Space move)
{
	pivot_ = pivot;
	forward_ = toRadians(forward);
	side_ = toRadians(side);
	move_ = move;
}

// Leans forward first, then to the side, both about the pivot, and moves last. With the pivot at y
// 21 and 90 degrees forward, a point at y 31 comes to y 21, z 10.
Space Puppet::place(Space local) const
{
	Space p = local - pivot_;
	const double y = p.y * std::cos(forward_) - p.z * std::sin(forward_),
	             z = p.y * std::sin(forward_) + p.z * std::cos(forward_);
	const double x = p.x * std::cos(side_) + y * std::sin(side_);
	p = {x, -p.x * std::sin(side_) + y * std::cos(side_), z};
	return p + pivot_ + move_;
}

Vec Puppet::project(Space local) const
{
	const Space p = place(local);
	// Facing 0, the figure's right is on the left of the screen, and a point at z 10 has `away`
	// -10: it appears 5.1 lower and is 8.6 nearer.
	const double across = -p.x * cosine_ - p.z * sine_, away = p.x * sine_ - p.z * cosine_;
	return {across, -(p.y * upright + away * flat)};
}

double Puppet::getDepth(Space local) const
{
	const Space p = place(local);
	return (p.x * sine_ - p.z * cosine_) * upright - p.y * flat;
}

double Puppet::getFront() const
{
	return cosine_;
}

double Puppet::getSide() const
{
	return -sine_;
}

void Puppet::ball(Space center, double radius, const Color& color, double nearer)
{
	const Vec at = project(center);
	// `nearer` shifts only the order of painting, not the place: positive brings a part forward,
	// negative pushes it back.
	pieces_.push_back({getDepth(center) - nearer, [=](Brush& brush) {
		                   brush.fill(Shape::circle(at, radius + line * 0.7), outline);
		                   brush.fill(Shape::circle(at, radius - line * 0.3), color.shaded(0.25));
		                   brush.fill(Shape::circle(at + Vec{-radius * 0.12, -radius * 0.16}, radius * 0.82), color);
	                   }});
}

void Puppet::limb(Space from, Space to, double thick, double thin, const Color& color, double nearer)
{
	const Vec a = project(from), b = project(to);
	pieces_.push_back({(getDepth(from) + getDepth(to)) / 2 - nearer, [=](Brush& brush) {
		                   auto draw = [&](double grow, const Color& with, Vec shift) {
			                   const Vec along = b - a;
			                   // A limb that points straight at us has no length on the screen.
			                   // The minimum avoids a division by zero, and the two half circles
			                   // then close to a full one.
			                   const double length = std::max(0.01, getLength(along));
			                   const Vec side = Vec{-along.y, along.x} * (1 / length);
			                   // Keeps the radii positive for thin ends: thick 2.1 and thin 0.5
			                   // would give the lightest layer about -0.41.
			                   const double p = std::max(0.2, thick + grow), q = std::max(0.2, thin + grow);
			                   const Vec s = a + shift, e = b + shift;
			                   cairo_t* pen = brush.getPen();
			                   cairo_new_path(pen);
			                   const double angle = std::atan2(side.y, side.x);
			                   cairo_arc(pen, s.x, s.y, p, angle, angle + std::numbers::pi);
			                   cairo_arc(pen, e.x, e.y, q, angle + std::numbers::pi, angle + 2 * std::numbers::pi);
			                   cairo_close_path(pen);
			                   cairo_set_source_rgba(pen, with.r, with.g, with.b, with.a);
			                   cairo_fill(pen);
		                   };
		                   draw(line * 0.7, outline, {});
		                   draw(-line * 0.3, color.shaded(0.25), {});
		                   draw(-line * 0.3 - thick * 0.22, color, {-thick * 0.14, -thick * 0.14});
	                   }});
}

void Puppet::plate(const std::vector<Space>& corners, const Color& color, double nearer)
{
	std::vector<Vec> points;
	double depth = 0;
	for (const Space& corner : corners) {
		points.push_back(project(corner));
		depth += getDepth(corner) / double(corners.size());
	}
	pieces_.push_back({depth - nearer, [=](Brush& brush) {
		                   const Shape shape = Shape::of(points, true);
		                   brush.fill(shape, color.lit(0.08), color.shaded(0.16));
		                   brush.ink(shape, line, Press::even, outline);
	                   }});
}

void Puppet::skirt(Space top, double topRadius, double height, double bottomRadius, int pieces, double opening,
                   const Color& color, const Color& hem)
{
	for (int i = 0; i < pieces; ++i) {
		// Angle 0 is the front and 90 the figure's right. Nine pieces with an opening of 110 run
		// from 55 to 305 degrees, about 27.8 each.
		const double from = opening / 2 + (360 - opening) * i / pieces,
		             to = opening / 2 + (360 - opening) * (i + 1) / pieces;
		auto at = [&](double angle, double down) {
			const double radius = topRadius + (bottomRadius - topRadius) * down, a = toRadians(angle);
			return top + Space{std::sin(a) * radius, -height * down, std::cos(a) * radius};
		};
		plate({at(from, 0), at(to, 0), at(to, 1), at(from, 1)}, color);
		// The hem covers the lowest fifth and comes slightly nearer, or its plate could hide it.
		plate({at(from, 0.8), at(to, 0.8), at(to, 1), at(from, 1)}, hem, 0.3);
	}
}

void Puppet::add(Space at, std::function<void(Brush&, Vec)> draw, double nearer)
{
	const Vec point = project(at);
	pieces_.push_back({getDepth(at) - nearer, [=](Brush& brush) { draw(brush, point); }});
}

void Puppet::draw(Brush& brush) const
{
	std::vector<const Piece*> order;
	for (const Piece& piece : pieces_)
		order.push_back(&piece);
	// Stable, so parts of equal depth are painted in the order in which they were added.
	std::stable_sort(order.begin(), order.end(), [](const Piece* a, const Piece* b) { return a->depth > b->depth; });
	for (const Piece* piece : order)
		piece->draw(brush);
}

} // namespace content
