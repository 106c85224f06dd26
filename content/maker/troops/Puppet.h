// A little figure of balls, limbs and plates in space, drawn from any side: the soldiers of the battlefield.
//
// Places count from between the feet: x to the figure's right, y up, z to where it looks; a soldier is about 64 high.
#pragma once

#include "content/maker/drawing/Brush.h"

#include <functional>
#include <vector>

namespace content {

struct Space {
	double x = 0, y = 0, z = 0;
	Space operator+(Space o) const { return {x + o.x, y + o.y, z + o.z}; }
	Space operator-(Space o) const { return {x - o.x, y - o.y, z - o.z}; }
	Space operator*(double f) const { return {x * f, y * f, z * f}; }
};

class Puppet {
public:
	/// `facing`: 0 looks down the screen, 90 to the left, 180 up.
	explicit Puppet(double facing);

	/// Leans everything that is added from now on: degrees forward and to the right, about a point; then moves it.
	void pose(Space pivot, double forward, double side = 0, Space move = {});

	void ball(Space center, double radius, const Color& color, double nearer = 0);
	void limb(Space from, Space to, double thick, double thin, const Color& color, double nearer = 0);
	/// A flat piece; seen from behind it shows `back`.
	void plate(const std::vector<Space>& corners, const Color& color, double nearer = 0);
	/// Plates around an upright axis, like a skirt, open towards the front by an angle.
	void skirt(Space top, double topRadius, double height, double bottomRadius, int pieces, double opening,
	           const Color& color, const Color& hem);
	/// Anything else, drawn at its turn; `draw` gets the place on the screen.
	void add(Space at, std::function<void(Brush& brush, Vec at)> draw, double nearer = 0);

	/// Where a place lies on the screen, and how far away (larger is farther).
	Vec project(Space place) const;
	double getDepth(Space place) const;
	/// 1 when it looks at us, -1 when it looks away.
	double getFront() const;
	/// 1 when it looks to the right of the screen, -1 to the left.
	double getSide() const;

	/// Around (0, 0), farthest first.
	void draw(Brush& brush) const;

private:
	Space place(Space local) const;
	struct Piece {
		double depth;
		std::function<void(Brush&)> draw;
	};
	std::vector<Piece> pieces_;
	double sine_, cosine_;
	Space pivot_, move_;
	double forward_ = 0, side_ = 0;
};

} // namespace content
