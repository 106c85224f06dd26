/*
 * Paints a clan sign out of flat shapes in two colours, `color` for the sign itself and `ground`
 * for what seems cut out of it. Nothing is really cut: a later shape covers an earlier one, so the
 * order of the calls within a sign decides what shows. The small helpers in drawMon scale, move
 * and paint, and the branches below them choose the shapes by name. A new sign needs its name in
 * isMon and a branch in drawMon.
 */
#include "content/maker/warlords/Mon.h"

#include <algorithm>
#include <cmath>

namespace content {

// "stones" stands in the list but has no test of its own in drawMon: it is what the last branch
// there draws, as it does for a name that isn't listed.
bool isMon(std::string_view name)
{
	static constexpr std::string_view names[] = {"sunwave", "feathers", "leaves",  "peaks", "snow",  "wisteria", "wave",
	                                             "maple",   "moon",     "compass", "wheel", "gourd", "stones"};
	return std::ranges::find(names, name) != std::end(names);
}

void drawMon(Brush& brush, const std::string& name, Vec center, double radius, const Color& color, const Color& ground)
{
	// Drawn in a circle of 100 around (0, 0), placed point by point so that it bends with what it stands on.
	const double across = brush.isMirrored() ? -radius / 100 : radius / 100;
	// Scales first and moves afterwards, so that the center stays where the caller put it. A
	// radius of 26 gives a factor of 0.26, and -0.26 across on a mirrored brush, which turns the
	// sign back.
	auto fill = [&](const Shape& shape, const Color& with) {
		brush.fill(shape.scaled(across, radius / 100).moved(center.x, center.y), with);
	};
	auto on = [&](const Shape& shape) { fill(shape, color); };
	// Matches the surroundings only if they have the colour `ground`, as the holes are painted
	// over and not left open.
	auto off = [&](const Shape& shape) { fill(shape, ground); };
	// Copies stand 360 / count degrees apart: 3 with `first` at 60 gives 60, 180 and 300, the gaps
	// between three that start at 0.
	auto around = [&](int count, const Shape& shape, double first = 0) {
		for (int i = 0; i < count; ++i)
			on(shape.turned(first + 360.0 / count * i));
	};
	// Leaves a rim 14 wide. The inner disc wipes out what is there, so this comes before the rest
	// of a sign.
	auto ring = [&] {
		on(Shape::circle({}, 100));
		off(Shape::circle({}, 86));
	};

	if (name == "sunwave") { // a sun behind three waves
		ring();
		on(Shape::circle({0, -14}, 42));
		// The waves lie at 8, 30 and 52 and get narrower, 74, 60 and 46 to each side, to stay
		// within the round of the ring.
		for (int i = 0; i < 3; ++i) {
			const double y = 8 + i * 22, w = 74 - i * 14;
			const Shape wave = Shape::through({{-w, y},
			                                   {-w / 2, y - 12},
			                                   {0, y},
			                                   {w / 2, y + 12},
			                                   {w, y},
			                                   {w * 0.9, y + 12},
			                                   {w / 2, y + 24},
			                                   {0, y + 12},
			                                   {-w / 2, y},
			                                   {-w * 0.9, y + 12}},
			                                  true);
			// The same wave, 5 larger and in the ground colour, keeps a gap to the sun or the wave
			// above.
			off(wave.grown(5));
			on(wave);
		}
	} else if (name == "feathers") { // one feather between two
		ring();
		// The upright feather comes last and so lies over the other two; they share a foot at (0,
		// 50).
		for (double angle : {-38.0, 38.0, 0.0}) {
			const Shape feather =
			    Shape("M 0 62 R -12 30 -20 -10 -14 -48 0 -74 14 -48 20 -10 12 30 Z").turned(angle, {0, 50});
			off(feather.grown(5));
			on(feather);
			off(Shape("M -2 60 L 0 -60 L 2 60 Z").turned(angle, {0, 50}));
			for (double y : {-30.0, -6.0, 18.0})
				off(Shape::of({{0, y}, {22, y - 14}, {22, y - 8}, {0, y + 6}}, true).turned(angle, {0, 50}));
		}
	} else if (name == "leaves") { // three leaves around a berry
		around(3, "M 0 -14 R -34 -40 -30 -72 0 -98 30 -72 34 -40 Z");
		for (int i = 0; i < 3; ++i) {
			off(Shape("M -3 -20 L 0 -88 L 3 -20 Z").turned(120 * i));
			for (double y : {-44.0, -62.0})
				for (double s : {-1.0, 1.0})
					off(Shape::of({{0, y}, {s * 24, y - 14}, {s * 24, y - 9}, {0, y + 6}}, true).turned(120 * i));
		}
		around(3, "M 0 -34 R -10 -50 0 -70 10 -50 Z", 60);
		off(Shape::circle({}, 17));
		on(Shape::circle({}, 12));
	} else if (name == "peaks") { // three peaks with snow
		ring();
		on("M -80 44 L -34 -36 L -6 12 L 0 4 L 6 12 L 34 -36 L 80 44 R 0 60 -80 44 Z");
		// A larger peak in the ground colour parts the front one from the two behind it.
		off("M -58 50 L 0 -70 L 58 50 Z");
		on("M -50 54 L 0 -56 L 50 54 R 0 66 -50 54 Z");
		off("M -17 -18 L 0 -56 L 17 -18 L 8 -24 L 0 -12 L -8 -24 Z");
	} else if (name == "snow") {
		around(6, "M -7 -10 L -7 -52 L -26 -66 L -20 -76 L -7 -66 L -7 -98 L 7 -98 L 7 -66 L 20 -76 L 26 -66 L 7 -52 L "
		          "7 -10 Z");
		on(Shape::circle({}, 20));
		off(Shape::circle({}, 10));
	} else if (name == "wisteria") { // two hanging blossoms that close a ring
		for (int s : {-1, 1}) {
			for (int i = 0; i < 8; ++i) {
				// From 12 to 152 degrees off the top on either side, while the radius falls from
				// 17 to 7.2.
				const double a = 12 + i * 20;
				const Vec p = turn({0, -78}, s * a);
				on(Shape::circle(p, 17 - i * 1.4));
			}
		}
		on("M 0 -40 R -26 -30 -30 0 -14 26 0 40 14 26 30 0 26 -30 Z");
		off("M 0 -30 R -10 0 0 30 10 0 Z");
	} else if (name == "wave") { // one breaking wave
		ring();
		on("M -86 20 R -60 -44 0 -70 52 -40 48 4 16 10 8 -12 24 -22 10 -34 -20 -24 -28 10 0 40 50 44 84 22 60 62 0 88 "
		   "-60 64 Z");
		on(Shape::circle({62, -30}, 8));
		on(Shape::circle({72, -8}, 6));
	} else if (name == "maple") {
		// Seven lobes from -120 to 120 degrees around (0, 16), shorter the further they are from
		// the middle one.
		for (int i = -3; i <= 3; ++i) {
			const double length = i == 0 ? 96 : std::abs(i) == 1 ? 90 : std::abs(i) == 2 ? 74 : 48;
			on(Shape::through({{-9, 18}, {-17, -length * 0.45}, {0, -length}, {17, -length * 0.45}, {9, 18}}, true)
			       .turned(i * 40, {0, 16}));
		}
		on("M -5 14 L 5 14 L 7 84 L -3 84 Z");
	} else if (name == "moon") { // a crescent that holds a star
		on(Shape::circle({}, 94));
		// Its center is about 27 off and 27 + 72 is more than 94, so the cut breaks through the
		// edge and leaves a crescent.
		off(Shape::circle({20, -18}, 72));
		for (int i = 0; i < 4; ++i)
			on(Shape("M -10 0 L 0 -44 L 10 0 Z").turned(90 * i).moved(24, -20));
	} else if (name == "compass") {
		ring();
		around(4, "M 0 -78 L 16 -16 L 0 0 L -16 -16 Z");
		around(4, "M 0 -52 L 9 -14 L 0 0 L -9 -14 Z", 45);
		off(Shape::circle({}, 9));
	} else if (name == "wheel") {
		on(Shape::circle({}, 96));
		off(Shape::circle({}, 74));
		// The spokes reach from 20 to 80, into both the hub of 30 and the rim that starts at 74,
		// so no gap shows at either end.
		around(8, "M -6 -20 L -6 -80 L 6 -80 L 6 -20 Z");
		around(8, Shape::circle({0, -92}, 13), 0);
		on(Shape::circle({}, 30));
		off(Shape::circle({}, 15));
	} else if (name == "gourd") { // a gourd on a leaf
		ring();
		on(Shape::circle({0, 28}, 36));
		on(Shape::circle({0, -22}, 23));
		on("M -6 -40 L 6 -40 L 14 -70 L 2 -66 Z");
		off("M -24 2 R 0 10 24 2 24 8 0 16 -24 8 Z");
		on("M 18 -56 R 44 -70 64 -48 40 -36 Z");
		on("M -18 -52 R -46 -66 -64 -42 -40 -32 Z");
	} else { // four stones
		around(4, "M 0 -92 L 40 -52 L 0 -12 L -40 -52 Z");
		for (int i = 0; i < 4; ++i)
			off(Shape("M 0 -68 L 16 -52 L 0 -36 L -16 -52 Z").turned(90 * i));
	}
}

} // namespace content
