/*
 * Holds shapes as lists of points, so that curves exist only while a shape is being built. Path
 * data, circles and smooth curves are all broken into short straight pieces at that time.
 * Everything later, such as moving, growing or measuring, works on the points alone and returns a
 * new shape. The signed area of an outline tells which way it runs, which growing uses to find the
 * outside.
 */
#include "content/maker/drawing/Shape.h"

#include <cctype>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <numbers>
#include <stdexcept>
#include <string>

namespace content {

namespace {

const double step = 5; // points lie about this far apart on curves

int countSteps(double length)
{
	// A length of 100 gives 22 steps; very short curves still get 3, and long ones stop at 60.
	return std::clamp(int(length / step) + 2, 3, 60);
}

void addCubic(std::vector<Vec>& points, Vec a, Vec b, Vec c, Vec d)
{
	// The way over the handles is never shorter than the curve, so the steps don't come out too
	// coarse.
	const int steps = countSteps(getLength(b - a) + getLength(c - b) + getLength(d - c));
	// Starts at 1 because the caller has already put a into the points.
	for (int i = 1; i <= steps; ++i) {
		const double t = double(i) / steps, s = 1 - t;
		points.push_back(a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t));
	}
}

/// Through all points of `knots`; the first one stands in `points` already.
void addSmooth(std::vector<Vec>& points, const std::vector<Vec>& knots, bool closed)
{
	const int count = int(knots.size());
	auto at = [&](int i) {
		// A closed curve wraps round to find its neighbours; an open one repeats its end knots.
		return closed ? knots[std::size_t((i + count) % count)] : knots[std::size_t(std::clamp(i, 0, count - 1))];
	};
	for (int i = 0; i < (closed ? count : count - 1); ++i) {
		const Vec a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
		// Handles no longer than the way allows, so that near points make no loops.
		const double way = getLength(c - b);
		auto handle = [&](Vec v) {
			const double length = getLength(v) / 6;
			// With knots 10 apart and neighbours 60 apart, the handle would be 10 long and is cut
			// to 4.
			return length > way * 0.4 ? v * (way * 0.4 / length / 6) : v * (1.0 / 6);
		};
		addCubic(points, b, b + handle(c - a), c - handle(d - b), c);
	}
	// The last piece came back to the first knot, which is in the list already.
	if (closed)
		points.pop_back();
}

} // namespace

double getLength(Vec v)
{
	return std::hypot(v.x, v.y);
}

// With y pointing down, positive degrees turn clockwise on the screen: (1, 0) by 90 becomes (0,
// 1).
Vec turn(Vec v, double degrees)
{
	const double angle = degrees * std::numbers::pi / 180, c = std::cos(angle), s = std::sin(angle);
	return {v.x * c - v.y * s, v.x * s + v.y * c};
}

// Reads absolute coordinates after the letters M, L, C, Q, R and Z; pairs without a new letter
// repeat the last one. Data has to begin with M, as the other letters continue the latest outline.
// "M0,0 10,0 10,10Z" gives one closed outline of three points.
Shape::Shape(const char* path)
{
	char command = 0;
	std::vector<Vec> knots;
	auto number = [&] {
		char* end;
		const double value = std::strtod(path, &end);
		if (end == path)
			throw std::logic_error(std::string("path data: ") + path);
		path = end;
		while (*path == ',' || std::isspace((unsigned char)*path))
			++path;
		return value;
	};
	auto point = [&] {
		const double x = number();
		return Vec{x, number()};
	};
	// The knots of an R run are only collected at first, since a smooth curve depends on the knots
	// on both sides. The next letter or the end of the text turns them into points.
	auto endSmooth = [&](bool closed) {
		if (!knots.empty())
			addSmooth(outlines_.back().points, knots, closed);
		knots.clear();
	};
	while (true) {
		while (std::isspace((unsigned char)*path))
			++path;
		if (std::isalpha((unsigned char)*path) || !*path) {
			const bool closes = *path == 'Z';
			// The curve runs smoothly through its start only if R made up the whole outline, which
			// shows in M's point still being alone. Otherwise the closing line is straight.
			endSmooth(closes && !knots.empty() && outlines_.back().points.size() == 1);
			if (!*path)
				return;
			command = *path++;
			if (closes)
				outlines_.back().closed = true;
			continue;
		}
		if (command == 'M') {
			outlines_.push_back({{point()}, false});
			// Further pairs after M are line ends, not new outlines.
			command = 'L';
			continue;
		}
		std::vector<Vec>& points = outlines_.back().points;
		const Vec from = points.back();
		if (command == 'L') {
			points.push_back(point());
		} else if (command == 'C') {
			// Read in declarations of their own, because the order in which function arguments are
			// evaluated isn't fixed.
			const Vec b = point(), c = point();
			addCubic(points, from, b, c, point());
		} else if (command == 'Q') {
			const Vec b = point(), c = point();
			// The same curve as a cubic: its handles reach two thirds of the way to the single
			// control point.
			addCubic(points, from, from + (b - from) * (2.0 / 3), c + (b - c) * (2.0 / 3), c);
		} else if (command == 'R') {
			if (knots.empty())
				knots.push_back(from);
			knots.push_back(point());
		} else {
			throw std::logic_error(std::string("path data: unknown letter ") + command);
		}
	}
}

Shape Shape::circle(Vec center, double radius, double radiusY)
{
	if (radiusY == 0)
		radiusY = radius;
	Outline outline{{}, true};
	// A radius of 20 gives 30 points; the limits are 12 and 90.
	const int steps = std::clamp(int(std::max(radius, radiusY) * 1.5), 12, 90);
	for (int i = 0; i < steps; ++i) {
		const double angle = 2 * std::numbers::pi * i / steps;
		outline.points.push_back(center + Vec{std::cos(angle) * radius, std::sin(angle) * radiusY});
	}
	Shape shape;
	shape.outlines_.push_back(std::move(outline));
	return shape;
}

// Needs at least one knot, which becomes the starting point that the smoothing expects to find.
Shape Shape::through(const std::vector<Vec>& knots, bool closed)
{
	Outline outline{{knots.front()}, closed};
	addSmooth(outline.points, knots, closed);
	Shape shape;
	shape.outlines_.push_back(std::move(outline));
	return shape;
}

Shape Shape::of(std::vector<Vec> points, bool closed)
{
	Shape shape;
	shape.outlines_.push_back({std::move(points), closed});
	return shape;
}

Shape Shape::map(const std::function<Vec(Vec)>& place) const
{
	Shape mapped = *this;
	for (Outline& outline : mapped.outlines_)
		for (Vec& point : outline.points)
			point = place(point);
	return mapped;
}

Shape Shape::moved(double x, double y) const
{
	return map([=](Vec p) { return p + Vec{x, y}; });
}

Shape Shape::scaled(double x, double y) const
{
	return map([=](Vec p) { return Vec{p.x * x, p.y * y}; });
}

Shape Shape::turned(double degrees, Vec center) const
{
	return map([=](Vec p) { return center + turn(p - center, degrees); });
}

// With the axis at 100, x = 30 becomes 170. The outline then runs the other way round, which
// growing and inking allow for by the sign of the area.
Shape Shape::mirrored(double axis) const
{
	return map([=](Vec p) { return Vec{2 * axis - p.x, p.y}; });
}

Shape Shape::with(const Shape& other) const
{
	Shape both = *this;
	both.outlines_.insert(both.outlines_.end(), other.outlines_.begin(), other.outlines_.end());
	return both;
}

// Moves each point at right angles to the line between its neighbours, outwards for a positive
// way. Corners move by the way itself, so the sides of a square move less: a way of 2 shifts them
// by about 1.41.
Shape Shape::grown(double way) const
{
	Shape shape = *this;
	for (Outline& outline : shape.outlines_) {
		// Neighbours have to be read at their old places, so the points are copied before the
		// first one moves.
		const std::vector<Vec> old = outline.points;
		const std::size_t count = old.size();
		double area = 0;
		for (std::size_t i = 0; i < count; ++i) {
			const Vec a = old[i], b = old[(i + 1) % count];
			area += a.x * b.y - b.x * a.y;
		}
		for (std::size_t i = 0; i < count; ++i) {
			const Vec along = old[outline.closed ? (i + 1) % count : std::min(i + 1, count - 1)] -
			                  old[outline.closed ? (i + count - 1) % count : i - (i > 0)];
			const double length = getLength(along);
			// A point whose neighbours coincide has no direction and stays where it is.
			if (length > 0)
				outline.points[i] = old[i] + Vec{along.y, -along.x} * ((area > 0 ? way : -way) / length);
		}
	}
	return shape;
}

Shape::Bounds Shape::getBounds() const
{
	const double far = std::numeric_limits<double>::max();
	// Starts inside out so that the first point sets all four sides; without points, left stays
	// greater than right.
	Bounds bounds{far, far, -far, -far};
	for (const Outline& outline : outlines_)
		for (const Vec& p : outline.points) {
			bounds.left = std::min(bounds.left, p.x);
			bounds.right = std::max(bounds.right, p.x);
			bounds.top = std::min(bounds.top, p.y);
			bounds.bottom = std::max(bounds.bottom, p.y);
		}
	return bounds;
}

} // namespace content
