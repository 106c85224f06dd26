// Points, sizes, rectangles, colours and the affine transform. Units are points of the design area, y up.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

struct Point {
	float x = 0, y = 0;

	bool operator==(const Point&) const = default;
	Point operator+(Point o) const { return {x + o.x, y + o.y}; }
	Point operator-(Point o) const { return {x - o.x, y - o.y}; }
	Point operator-() const { return {-x, -y}; }
	Point operator*(float f) const { return {x * f, y * f}; }
	Point& operator+=(Point o) { return *this = *this + o; }
	Point& operator-=(Point o) { return *this = *this - o; }

	float getDistanceSquared(Point o) const { return (x - o.x) * (x - o.x) + (y - o.y) * (y - o.y); }
	float getDistance(Point o) const { return std::sqrt(getDistanceSquared(o)); }
};

struct Size {
	float width = 0, height = 0;

	bool operator==(const Size&) const = default;
	Size operator*(float f) const { return {width * f, height * f}; }
};

struct Rect {
	float x = 0, y = 0, width = 0, height = 0;

	bool operator==(const Rect&) const = default;
	Point getOrigin() const { return {x, y}; }
	Size getSize() const { return {width, height}; }
	Point getCenter() const { return {x + width / 2, y + height / 2}; }
	float getMaxX() const { return x + width; }
	float getMaxY() const { return y + height; }

	/// The edges belong to the rectangle.
	bool contains(Point p) const { return p.x >= x && p.x <= getMaxX() && p.y >= y && p.y <= getMaxY(); }
	bool intersects(const Rect& o) const
	{
		return x <= o.getMaxX() && o.x <= getMaxX() && y <= o.getMaxY() && o.y <= getMaxY();
	}
	Rect getIntersection(const Rect& o) const
	{
		const float left = std::max(x, o.x), low = std::max(y, o.y);
		return {left, low, std::max(0.f, std::min(getMaxX(), o.getMaxX()) - left),
		        std::max(0.f, std::min(getMaxY(), o.getMaxY()) - low)};
	}
};

/// A colour without opacity; nodes keep the two apart.
struct Color {
	std::uint8_t r = 255, g = 255, b = 255;

	bool operator==(const Color&) const = default;
	static constexpr Color fromHex(std::uint32_t rrggbb)
	{
		return {std::uint8_t(rrggbb >> 16), std::uint8_t(rrggbb >> 8), std::uint8_t(rrggbb)};
	}
};

/// A colour for filled shapes, channels 0 to 1.
struct ColorF {
	float r = 0, g = 0, b = 0, a = 1;

	bool operator==(const ColorF&) const = default;
};

/// (x, y) becomes (a x + c y + tx, b x + d y + ty).
struct Transform {
	float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

	bool operator==(const Transform&) const = default;
	Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }

	/// First `inner`, then this one: a node's world transform is its parent's times its own.
	Transform operator*(const Transform& inner) const
	{
		return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
		        b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
	}

	/// The way back; a flat transform (scale 0) gives one that maps everything to (0, 0).
	Transform getInverse() const;

	/// The smallest upright rectangle around the transformed one.
	Rect apply(const Rect& rect) const;
};

} // namespace engine
