// Outlines made of points, written like the path data of an SVG.
#pragma once

#include <functional>
#include <vector>

namespace content {

struct Vec {
	double x = 0, y = 0;
	Vec operator+(Vec o) const { return {x + o.x, y + o.y}; }
	Vec operator-(Vec o) const { return {x - o.x, y - o.y}; }
	Vec operator*(double f) const { return {x * f, y * f}; }
};
double getLength(Vec v);
/// By an angle in degrees, clockwise as y runs down.
Vec turn(Vec v, double degrees);

struct Outline {
	std::vector<Vec> points;
	bool closed = false;
};

class Shape {
public:
	Shape() = default;
	/// M, L, C, Q and Z as in SVG, absolute, and R: a smooth curve through all points that follow, up to the next
	/// letter. "M 0 0 R 10 5 20 0 Z" is closed smoothly all around.
	Shape(const char* path);

	static Shape circle(Vec center, double radius, double radiusY = 0);
	/// A smooth curve through the points.
	static Shape through(const std::vector<Vec>& points, bool closed);
	/// Straight lines between the points.
	static Shape of(std::vector<Vec> points, bool closed);

	const std::vector<Outline>& getOutlines() const { return outlines_; }
	/// The points of the first outline.
	const std::vector<Vec>& getPoints() const& { return outlines_.front().points; }
	std::vector<Vec> getPoints() && { return std::move(outlines_.front().points); }

	Shape map(const std::function<Vec(Vec)>& place) const;
	Shape moved(double x, double y) const;
	Shape scaled(double x, double y) const;
	Shape turned(double degrees, Vec center = {}) const;
	/// Left and right exchanged.
	Shape mirrored(double axis = 0) const;
	/// Both shapes as one.
	Shape with(const Shape& other) const;
	/// Moves each point along its normal; a positive way makes a closed shape larger.
	Shape grown(double way) const;

	struct Bounds {
		double left, top, right, bottom;
	};
	Bounds getBounds() const;

private:
	std::vector<Outline> outlines_;
};

} // namespace content
