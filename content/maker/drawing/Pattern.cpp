/*
 * Repeats one figure over a grid around the brush's origin. A shared helper walks the grid and
 * hands each place to the chosen pattern, which draws its figure relative to that place; stripes
 * need no grid and run straight through. Figures go past the reach at the borders, so the caller's
 * clip gives the area its edge. A name that matches no pattern draws nothing.
 */
#include "content/maker/drawing/Pattern.h"

#include <cmath>
#include <numbers>

namespace content {

void drawPattern(Brush& brush, const std::string& name, double size, const Color& color, double reach)
{
	const int many = int(reach / size) + 2;
	// Lines grow with the figure but don't go below 1: size 40 gives 2.5, size 10 gives 1.
	const double line = std::max(1.0, size / 16);
	// Calls draw for each grid place, row by row from the top, with brick shifting odd rows by
	// half a step. The 2 extra columns and rows make up for rounding down and for that shift:
	// reach 700 at step 40 gives 19 columns to each side, up to 760.
	auto each = [&](double stepX, double stepY, bool brick, const std::function<void(Vec, int, int)>& draw) {
		const int columns = int(reach / stepX) + 2, rows = int(reach / stepY) + 2;
		for (int j = -rows; j <= rows; ++j)
			for (int i = -columns; i <= columns; ++i)
				draw({i * stepX + (brick && (j & 1) ? stepX / 2 : 0), j * stepY}, i, j);
	};
	if (name == "waves") { // fans of half circles, each over the one above it
		each(size, size / 4, true, [&](Vec p, int, int) {
			for (double r : {0.47, 0.32, 0.17}) {
				std::vector<Vec> arc;
				for (int k = 0; k <= 10; ++k) {
					// From 0.17 to 0.83 of a half turn, so each arc stops short of a half circle
					// evenly on both sides.
					const double a = std::numbers::pi * (0.17 + 0.66 * k / 10);
					arc.push_back(p + Vec{-std::cos(a) * size * r * 1.06, -std::sin(a) * size * r});
				}
				brush.ink(Shape::of(std::move(arc), false), line, Press::even, color);
			}
		});
	} else if (name == "scales") {
		// The triangles are as high as the row step and as wide as the column step, so each tip
		// meets the joint between two bases in the row above.
		each(size, size * 0.86, true, [&](Vec p, int, int) {
			brush.fill(
			    Shape::of({p + Vec{0, -size * 0.43}, p + Vec{size / 2, size * 0.43}, p + Vec{-size / 2, size * 0.43}},
			              true),
			    color);
		});
	} else if (name == "hemp") {
		const double h = size * 0.866;
		each(size, h, true, [&](Vec p, int, int) {
			// The corners a and b belong to a hexagon of width size, and (a + b) / 3 is the centre
			// of the triangle they form with p. Its three corners are each joined to that centre.
			for (int k = 0; k < 6; ++k) {
				const Vec a = content::turn({0, -size / 2 * 1.155}, 60 * k),
				          b = content::turn({0, -size / 2 * 1.155}, 60 * k + 60);
				brush.ink(Shape::of({p, p + a}, false), line, Press::even, color);
				brush.ink(Shape::of({p + a, p + (a + b) * (1.0 / 3), p + b}, false), line, Press::even, color);
				brush.ink(Shape::of({p, p + (a + b) * (1.0 / 3)}, false), line, Press::even, color);
			}
		});
	} else if (name == "checks") {
		each(size, size, false, [&](Vec p, int i, int j) {
			if ((i + j) & 1)
				brush.fill(Shape::of({p, p + Vec{size, 0}, p + Vec{size, size}, p + Vec{0, size}}, true), color);
		});
	} else if (name == "stripes") {
		// Bars take 0.4 of each step: at size 50 they are 20 wide with 30 free between them.
		for (int i = -many; i <= many; ++i)
			brush.fill(Shape::of({{i * size, -reach},
			                      {i * size + size * 0.4, -reach},
			                      {i * size + size * 0.4, reach},
			                      {i * size, reach}},
			                     true),
			           color);
	} else if (name == "arrows") {
		each(size, size, false, [&](Vec p, int i, int) {
			// Odd columns bend up and even ones down. Both halves start and end at the height of
			// p, so neighbouring columns join into a zigzag.
			const double s = i & 1 ? -1 : 1;
			brush.fill(Shape::of({p, p + Vec{size / 2, s * size / 3}, p + Vec{size / 2, s * size / 3 + size / 2},
			                      p + Vec{0, size / 2}},
			                     true),
			           color);
			brush.fill(Shape::of({p + Vec{size / 2, s * size / 3}, p + Vec{size, 0}, p + Vec{size, size / 2},
			                      p + Vec{size / 2, s * size / 3 + size / 2}},
			                     true),
			           color);
		});
	} else if (name == "clouds") {
		each(size * 1.6, size * 0.8, true, [&](Vec p, int, int) {
			const double s = size / 2;
			brush.ink(Shape::through({p + Vec{-s * 1.2, s * 0.3}, p + Vec{-s * 0.5, s * 0.2},
			                          p + Vec{-s * 0.4, -s * 0.3}, p + Vec{0.1 * s, -s * 0.5},
			                          p + Vec{s * 0.5, -s * 0.2}, p + Vec{s * 0.3, 0.1 * s}, p + Vec{0.1 * s, 0}},
			                         false),
			          line * 1.4, Press::swell, color);
			brush.ink(
			    Shape::through({p + Vec{s * 0.4, -s * 0.1}, p + Vec{s * 0.9, 0}, p + Vec{s * 1.3, s * 0.3}}, false),
			    line * 1.4, Press::swell, color);
		});
	} else if (name == "blossoms") {
		each(size * 1.5, size * 1.3, true, [&](Vec p, int, int) {
			// Petals of radius 0.2 sit 0.26 from the middle, so neighbours overlap while a small
			// spot in the centre stays open.
			for (int k = 0; k < 5; ++k) {
				const Vec petal = p + content::turn({0, -size * 0.26}, 72 * k);
				brush.fill(Shape::circle(petal, size * 0.2), color);
			}
		});
	} else if (name == "tortoise") {
		const double r = size / 2;
		// A hexagon is about 1.73 r wide, so these steps leave a narrow gap: at size 40 it
		// measures 34.6 in a step of 36.
		each(r * 1.8, r * 1.56, true, [&](Vec p, int, int) {
			for (double f : {1.0, 0.55}) {
				std::vector<Vec> corners;
				for (int k = 0; k < 6; ++k)
					corners.push_back(p + content::turn({0, -r * f}, 60 * k));
				brush.ink(Shape::of(std::move(corners), true), line, Press::even, color);
			}
		});
	} else if (name == "diamonds") {
		each(size, size * 0.6, true, [&](Vec p, int, int) {
			brush.fill(Shape::of({p + Vec{0, -size * 0.2}, p + Vec{size * 0.33, 0}, p + Vec{0, size * 0.2},
			                      p + Vec{-size * 0.33, 0}},
			                     true),
			           color);
		});
	}
}

} // namespace content
