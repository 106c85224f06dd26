/*
 * Draws a person's trunk from neck to waist, in armour or in a robe, by painting layers from back
 * to front. Outfit first settles the colours from the person's parts, clan and rarity, and the
 * drawing functions take it along. drawBody then chooses between the robe and the armour with a
 * coat or shoulder plates, while drawPlates and drawGilded supply the plated and metal pieces.
 * drawCollar is a separate call for fur, scarf and beads, which share the upper chest with the
 * body and so belong on top of it. Shapes use fixed coordinates with the middle of the body near x
 * = -6.
 */
#include "content/maker/warlords/Armour.h"

#include "content/maker/drawing/Pattern.h"
#include "content/maker/warlords/Face.h"
#include "content/maker/warlords/Mon.h"

#include <cmath>

namespace content {

namespace {

Color getLacquer(const Person& person)
{
	static const std::pair<std::string_view, Color> lacquers[] = {
	    {"black", 0x2c2729}, {"red", 0x8e2a1c},   {"gold", 0xb98728},  {"white", 0xd9d3c4},
	    {"blue", 0x22375a},  {"brown", 0x573523}, {"green", 0x2f4a36}, {"violet", 0x43305a}};
	const std::string name = person.parts.get("lacquer", "black");
	// "clan" is answered before the lookup because its colour differs from person to person, while
	// the table is static.
	return name == "clan" ? person.clan.main : choose(lacquers, name);
}

// Calls draw with -1 for the side at negative x, then with 1. Where the two sides overlap, the
// second lies on top.
void mirror(const std::function<void(int)>& draw)
{
	draw(-1);
	draw(1);
}

} // namespace

// Both metals follow the same steps of rarity: 3 and above, 2, and the rest. drawGilded blends one
// into the other, so a new step has to be added to both.
Outfit::Outfit(const Person& person)
    : lacquer(getLacquer(person)), lacing(person.clan.lacing), cloth(person.clan.main), second(person.clan.second),
      metal(person.rarity >= 3   ? 0xe3b446
            : person.rarity == 2 ? 0xc9bfa8
                                 : 0x9a8f80),
      metalDeep(person.rarity >= 3   ? 0x9a6419
                : person.rarity == 2 ? 0x7d7364
                                     : 0x5d5348)
{}

// Paints the rows from top to bottom inside the outline of the patch, whose heights and widths run
// from 0 to 1. A kind other than "laced", "scales" or "plates" gets smooth rows with studs. `rows`
// must be at least 1, as nothing is drawn on the lacquer but the side edges otherwise.
void drawPlates(Brush& brush, const Patch& patch, int rows, const std::string& kind, const Outfit& outfit)
{
	// The length of the top edge sets how many laces or scales fit, so they keep about the same
	// size on a chest and on a shoulder. The trunk of drawCuirass is 254 wide and gets int(254 /
	// 9) = 28 divisions, thus 27 laces.
	const double width = getLength(patch.topRight - patch.topLeft);
	const Shape whole = patch.band(0, 1);
	brush.body(whole, {outfit.lacquer, 12, 0}, [&] {
		for (int i = 0; i < rows; ++i) {
			const double top = double(i) / rows, bottom = double(i + 1) / rows, row = bottom - top;
			const Color lacquer = outfit.lacquer;
			brush.fill(patch.band(top, bottom), lacquer);
			if (kind == "laced") {
				brush.fill(patch.band(top + row * 0.1, bottom - row * 0.2), outfit.lacing, outfit.lacing.shaded(0.12));
				const int laces = std::max(4, int(width / 9));
				for (int k = 1; k < laces; ++k)
					brush.ink(patch.down(double(k) / laces, top + row * 0.1, bottom - row * 0.2), 1.5, Press::even,
					          outfit.lacing.shaded(0.5));
				brush.fill(patch.band(top + row * 0.1, top + row * 0.24), Color(0xfff3d6, 0.28));
			} else if (kind == "scales") {
				const int scales = std::max(4, int(width / 17));
				for (int part : {0, 1}) {
					// Two lines of scales fill a row. The first reaches down to 0.62 of it and the
					// second starts at 0.5, so no gap shows; the second ends at 1.12, and the
					// lacquer of the next row covers what hangs over.
					const double y = top + row * (part ? 0.5 : 0), h = row * 0.62;
					for (int k = -1; k < scales + 1; ++k) {
						// The second line is shifted by half a scale. Starting at k = -1 closes
						// its left end: with 14 scales that one runs from -0.036 to 0.036.
						const double u = (k + (part ? 0.5 : 0.0)) / scales, w = 1.0 / scales;
						const Shape scale =
						    Shape::through({patch.at(u, y), patch.at(u + w, y), patch.at(u + w * 0.94, y + h * 0.6),
						                    patch.at(u + w / 2, y + h), patch.at(u + w * 0.06, y + h * 0.6)},
						                   true);
						brush.fill(scale, lacquer.lit(0.22), lacquer);
						brush.ink(scale, 1.5, Press::outline);
					}
				}
			} else {
				// sparse laces over smooth plates
				brush.fill(patch.band(top + row * 0.06, top + row * 0.34), lacquer.lit(0.3), lacquer);
				if (kind == "plates") {
					const int pairs = std::max(2, int(width / 34));
					for (int k = 0; k < pairs; ++k)
						for (double d : {-0.012, 0.012}) {
							// Dividing by the width keeps the two laces of a pair 0.012 * 160 =
							// 1.92 units either side of their middle, however wide the patch is.
							// On a width of 254 there are seven pairs, the first around 0.5 / 7 =
							// 0.071.
							const double u = (k + 0.5) / pairs + d * 160 / width;
							brush.ink(patch.down(u, top + row * 0.05, bottom - row * 0.1), 4.4, Press::even,
							          outfit.lacing);
						}
				} else {
					for (int k = 0; k < 7; ++k)
						brush.fill(Shape::circle(patch.at((k + 0.5) / 7, bottom - row * 0.3), 2.6), outfit.metal);
				}
			}
			// The lowest row ends in a metal rim, the others in a darker strip of their own
			// lacquer.
			brush.fill(patch.band(bottom - row * 0.13, bottom), i == rows - 1 ? outfit.metal : lacquer.shaded(0.3));
			brush.ink(patch.across(bottom), 2.4, Press::even);
			brush.fill(patch.band(bottom, std::min(1.0, bottom + row * 0.12)), Color(0x120c18, 0.35));
		}
		// Five units as a share of the width, about 0.02 for 254. The cap takes over below a width
		// of about 42, so that the two edges do not swallow a narrow patch.
		const double edge = std::min(0.12, 5 / width);
		brush.fill(patch.band(0, 1, 0, edge), outfit.lacquer.shaded(0.2));
		brush.fill(patch.band(0, 1, 1 - edge, 1), outfit.lacquer.shaded(0.2));
	});
}

void drawGilded(Brush& brush, const Shape& shape, const Outfit& outfit, double line)
{
	Brush::Body body{outfit.metal, 5, 3};
	body.shadeColor = outfit.metalDeep.withAlpha(0.8);
	body.line = line;
	brush.body(shape, body,
	           [&] { brush.fill(shape, outfit.metal.lit(0.45), outfit.metalDeep.towards(outfit.metal, 0.6)); });
}

namespace {

/// Collars that cross on the chest, the wearer's left one on top as it must be, also in a mirrored picture. The first
/// layer lies next to the skin.
void drawRobeCollars(Brush& brush, const std::vector<Color>& layers, double width)
{
	// Builds one strip of collar from its inner line and the same line pushed outwards. The
	// direction (-0.86, 0.5) is almost one unit long, so `out` and `width` are close to true
	// distances.
	auto band = [&](double out, bool top) {
		std::vector<Vec> inner{{-40, 112}, {-52, 146}, {-42, 184}, {-6, 234}, {14, 258}};
		// The upper collar goes on across the chest to (92, 420); the lower one can stop at (14,
		// 258), where the other lies over it.
		if (top)
			inner.insert(inner.end(), {{54, 316}, {92, 420}});
		auto edge = [&](double way) {
			std::vector<Vec> points;
			for (const Vec& p : inner)
				points.push_back(p + Vec{-way * 0.86, way * 0.5});
			return Shape::through(points, false).getPoints();
		};
		std::vector<Vec> all = edge(out), back = edge(out + width);
		// The outer line is added backwards so that the outline runs round the strip instead of
		// crossing itself.
		all.insert(all.end(), back.rbegin(), back.rend());
		return Shape::of(std::move(all), true);
	};
	// The whole lower side is painted before the upper one. Within a side each layer starts 0.55
	// of a width further out and covers the rest of the one before: at width 21 the first shows
	// from 0 to 11.55.
	for (bool top : {false, true})
		for (std::size_t i = 0; i < layers.size(); ++i) {
			const Shape shape = band(double(i) * width * 0.55, top);
			Brush::Body body{layers[i], 4, 0};
			body.line = 2.6;
			// In a plain picture the lower side takes the shape as written and the upper side its
			// reflection about x = -6. In a mirrored picture the two swap, so that after the flip
			// the same collar is on top.
			brush.body(top == brush.isMirrored() ? shape : shape.mirrored(-6), body);
		}
}

void drawArms(Brush& brush, const Outfit& outfit, const Color& sleeve)
{
	mirror([&](int s) {
		const Shape arm =
		    s < 0 ? Shape("M -130 190 R -200 196 -236 240 -262 330 -282 430 -296 560 L -170 560 R -160 440 -140 330 "
		                  "-120 260 Z")
		          : Shape("M 118 190 R 190 196 226 240 252 330 272 430 286 560 L 160 560 R 150 440 130 330 110 260 Z");
		brush.body(arm, {sleeve, 14, 0}, [&] {
			for (int i = 0; i < 5; ++i)
				brush.ink(Shape::of({{s * (190.0 + i * 20), 380}, {s * (196.0 + i * 22), 560}}, false), 9, Press::swell,
				          outfit.lacquer.lit(0.12));
		});
	});
}

void drawCuirass(Brush& brush, const Person& person, const Outfit& outfit, const std::string& kind)
{
	// Used for the plated kinds alone; "smooth" and "western" draw a shell of their own. The shell
	// of the western kind has a ridge and a shaded half where the smooth one carries the mon.
	const Patch trunk{{-132, 214}, {122, 214}, {112, 580}, {-122, 580}, 22, 16};
	if (kind == "smooth" || kind == "western") {
		const Shape shell = Shape(
		    "M -134 214 R -146 300 -134 400 -118 580 L 108 580 R 124 400 136 300 124 214 L 60 200 R 0 236 -70 200 Z");
		brush.body(shell, {outfit.lacquer, 20, 5}, [&] {
			brush.fill(Shape::through({{-100, 240}, {-60, 250}, {-70, 360}, {-96, 420}, {-112, 330}}, true),
			           outfit.lacquer.lit(0.28));
			if (kind == "western") {
				brush.fill("M -10 228 L 4 228 L 60 580 L -10 580 Z", outfit.lacquer.shaded(0.25));
				brush.ink("M -8 226 R -12 400 -8 580", 4, Press::even);
				for (double y : {470.0, 500.0})
					brush.ink(Shape::through({{-130, y - 20}, {-8, y + 16}, {120, y - 20}}, false), 5, Press::even,
					          outfit.metal);
			} else {
				drawMon(brush, person.clan.mon, {-8, 350}, 62, outfit.metal, outfit.lacquer);
			}
		});
	} else {
		drawPlates(brush, trunk, 8, kind, outfit);
	}
	// breast plate and straps
	mirror([&](int s) {
		// The board drawn next covers the lower ends of the straps, so they have to come first.
		const Shape strap =
		    Shape::of({{s * 66.0 - 6, 168}, {s * 104.0 - 6, 176}, {s * 108.0 - 6, 232}, {s * 70.0 - 6, 232}}, true);
		brush.body(strap, {outfit.lacquer, 5, 2});
		drawGilded(brush, Shape::circle({s * 88.0 - 6, 214}, 7), outfit, 2);
	});
	const Shape board = Shape("M -78 206 R -44 228 -6 234 34 228 66 206 L 116 218 R 122 244 114 272 R 56 290 -6 292 "
	                          "-70 290 -126 272 -134 244 -128 218 Z");
	brush.body(board, {outfit.second, 8, 0}, [&] {
		// The move holds inside this block alone, and the lines around the board below are again
		// in the coordinates of the body.
		brush.inside([&] {
			brush.move(-6, 250);
			drawPattern(brush, person.parts.get("cloth", "diamonds"), 22, outfit.second.lit(0.3), 160);
		});
	});
	brush.ink(board, 6, Press::even, outfit.metal);
	// The metal line reaches 3 units to either side of the edge, so dark lines at 3.5 outside and
	// inside frame it.
	brush.ink(board.grown(3.5), 2.4, Press::even);
	brush.ink(board.grown(-3.5), 1.6, Press::even);
}

// Large sode grow outwards by 26 and downwards by 50 and get a seventh row, which keeps the rows
// near their usual height: 182 / 6 = 30 against 232 / 7 = 33 along the outer edge.
void drawShoulders(Brush& brush, const Person& person, const Outfit& outfit, const std::string& kind)
{
	const bool large = person.parts.is("sode", "large");
	const double wide = large ? 26 : 0, deep = large ? 50 : 0;
	const Patch left{{-244 - wide, 226}, {-104, 184}, {-130, 404 + deep}, {-296 - wide, 408 + deep}, -14, 4};
	const Patch right{{94, 184}, {240 + wide, 222}, {296 + wide, 408 + deep}, {120, 404 + deep}, -14, 4};
	for (const Patch& patch : {left, right}) {
		drawPlates(brush, patch, large ? 7 : 6, kind, outfit);
		// Starts a little above the patch, at -0.05, to cap its upper edge, and therefore follows
		// the plates.
		drawGilded(brush, patch.band(-0.05, 0.07), outfit);
		if (person.rarity >= 3)
			drawMon(brush, person.clan.mon, patch.at(0.5, 0.46), 30, outfit.metal, outfit.lacing.shaded(0.35));
	}
}

// Two open fronts that leave the middle of the cuirass in view. The "cloth" part also sets the
// pattern of the breast board; when it is absent, the coat falls back to waves and the board to
// diamonds.
void drawCoat(Brush& brush, const Person& person, const Outfit& outfit)
{
	const std::string pattern = person.parts.get("cloth", "waves");
	mirror([&](int s) {
		// Paths are written for the side at negative x; the other side is their reflection about x
		// = -5.
		auto at = [&](const char* path) { return s < 0 ? Shape(path) : Shape(path).mirrored(-5); };
		const Shape panel = at("M -66 140 R -150 168 -226 196 -262 222 R -258 330 -244 440 -250 580 L -60 580 R -66 "
		                       "420 -74 300 -40 214 Z");
		brush.body(panel, {outfit.cloth, 16, 5}, [&] {
			brush.inside([&] {
				brush.move(-6, 300);
				drawPattern(brush, pattern, 44, outfit.cloth.towards(outfit.second, 0.45), 420);
			});
			// Fades from clear to dark towards the hem, so the pattern stays visible under the
			// shadow.
			brush.fill(at("M -262 440 L -40 440 L -40 600 L -262 600 Z"), outfit.cloth.shaded(0.5).withAlpha(0),
			           outfit.cloth.shaded(0.6).withAlpha(0.8));
			brush.ink(at("M -236 236 R -214 340 -222 560"), 5, Press::swell, outfit.cloth.shaded(0.5));
			brush.ink(at("M -120 300 R -112 420 -122 560"), 4, Press::swell, outfit.cloth.shaded(0.5));
		});
		const Shape lapel = at(
		    "M -60 136 L -104 156 R -116 240 -108 330 -98 440 -92 580 L -56 580 R -62 440 -66 330 -40 236 L -34 214 Z");
		brush.body(lapel, {outfit.second, 7, 3});
		brush.ink(at("M -96 164 R -108 250 -100 340 -90 450 -84 580"), 2.6, Press::even, outfit.metal);
		// A mon is placed by its centre and not by a path, so the reflection is written out: -172
		// about -5 gives 162.
		drawMon(brush, person.clan.mon, {s < 0 ? -172.0 : 162.0, 292}, 36, colors::white, outfit.cloth);
	});
}

// Paints the robe, then neck, collars and belt, each over the lower end of what came before. A
// woman's robe has narrower shoulders and a third collar layer in the colour of the lacing.
void drawRobe(Brush& brush, const Person& person, const Outfit& outfit)
{
	const bool woman = person.parts.has("woman");
	const Shape robe = woman ? Shape("M -50 148 R -120 172 -186 206 -216 280 -250 400 -290 580 L 284 580 R 242 400 206 "
	                                 "280 176 206 110 172 42 148 Z")
	                         : Shape("M -60 148 R -150 166 -232 200 -262 280 -286 400 -310 580 L 300 580 R 276 400 252 "
	                                 "280 222 200 140 166 52 148 Z");
	const std::string pattern = person.parts.get("cloth", "blossoms");
	brush.body(robe, {outfit.cloth, 18, 6}, [&] {
		brush.inside([&] {
			brush.move(-6, 380);
			drawPattern(brush, pattern, 56, outfit.cloth.towards(outfit.second, 0.6), 420);
		});
		brush.fill("M -320 420 L 320 420 L 320 600 L -320 600 Z", outfit.cloth.shaded(0.5).withAlpha(0),
		           outfit.cloth.shaded(0.6).withAlpha(0.8));
		for (int s : {-1, 1}) {
			brush.ink(Shape::through({{s * 168.0, 260}, {s * 150.0, 360}, {s * 172.0, 580}}, false), 6, Press::swell,
			          outfit.cloth.shaded(0.55));
			brush.ink(Shape::through({{s * 214.0, 330}, {s * 222.0, 440}, {s * 216.0, 580}}, false), 5, Press::swell,
			          outfit.cloth.shaded(0.55));
		}
	});
	drawNeck(brush, person);
	drawRobeCollars(brush,
	                woman ? std::vector<Color>{colors::white, outfit.lacing, outfit.second}
	                      : std::vector<Color>{colors::white, outfit.second},
	                21);
	// Has to follow the collars, since it hides the end of the upper one near y = 420.
	const Shape belt = "M -126 396 R -6 420 114 396 L 116 470 R -6 494 -128 470 Z";
	brush.body(belt, {outfit.second, 10, 4}, [&] {
		brush.inside([&] {
			brush.move(0, 430);
			drawPattern(brush, "tortoise", 30, outfit.second.lit(0.35), 200);
		});
	});
	// The wide dark stroke comes first, so 1.7 units of it remain as an outline on each side of
	// the metal cord.
	brush.ink("M -126 434 R -6 458 116 434", 8, Press::even);
	brush.ink("M -126 434 R -6 458 116 434", 4.6, Press::even, outfit.metal);
}

} // namespace

// A robe is complete in itself and returns early, so coat and shoulder plates do not apply to it.
// For armour the order is sleeves, cloth under the neck, neck, collars, cuirass, and last the coat
// or the shoulders, which cover the edges of the chest.
void drawBody(Brush& brush, const Person& person, const Outfit& outfit)
{
	const std::string kind = person.parts.get("armour", "laced");
	if (kind == "robe") {
		drawRobe(brush, person, outfit);
		return;
	}
	drawArms(brush, outfit, outfit.cloth.shaded(0.25));
	brush.body("M -130 196 R -70 150 -6 140 60 150 118 196 L 120 260 L -130 260 Z", {outfit.cloth.shaded(0.3), 8, 0});
	drawNeck(brush, person);
	drawRobeCollars(brush, {colors::white, outfit.second}, 19);
	drawCuirass(brush, person, outfit, kind);
	// The two shell kinds are unknown to drawPlates and would come out studded, so their shoulders
	// use "plates".
	const std::string shoulders = kind == "smooth" || kind == "western" ? "plates" : kind;
	if (person.parts.has("coat"))
		drawCoat(brush, person, outfit);
	else
		drawShoulders(brush, person, outfit, shoulders);
}

// Each piece appears if the person has that part, with the scarf over the fur and the beads over
// both. Values without a colour here still draw: fur turns brown, and a scarf takes the clan's
// second colour.
void drawCollar(Brush& brush, const Person& person, const Outfit& outfit)
{
	const Parts& parts = person.parts;
	if (parts.has("fur")) {
		const Color fur = parts.is("fur", "white") ? 0xece5d6 : parts.is("fur", "tiger") ? 0xd99a3a : 0x5a4334;
		const Shape pelt =
		    "M -70 128 L -96 138 L -108 128 L -132 152 L -156 150 L -168 176 L -190 184 L -182 206 L -192 226 L -164 "
		    "228 L -150 246 L -126 236 L -104 252 L -84 236 L -60 248 L -44 228 R -66 190 -58 140 Z";
		for (int s : {-1, 1})
			brush.body(s < 0 ? pelt : pelt.mirrored(-6), {fur, 9, 4}, [&] {
				for (int i = 0; i < 9; ++i) {
					// Nine strokes step outwards and down, from 74 to 170 units off the middle.
					// For a tiger the same strokes become broad dark stripes.
					const double x = s * (74.0 + i * 12) - 6, y = 160 + i * 4;
					brush.ink(Shape::through({{x, y}, {x + s * 8, y + 22}, {x + s * 6, y + 44}}, false),
					          parts.is("fur", "tiger") ? 6 : 2.4, Press::swell,
					          parts.is("fur", "tiger") ? Color(0x2a1f1b) : fur.shaded(0.45));
				}
			});
	}
	if (parts.has("scarf")) {
		const Color scarf = parts.is("scarf", "red")     ? Color(0xc53a26)
		                    : parts.is("scarf", "white") ? Color(0xf0e9da)
		                                                 : outfit.second;
		brush.body(
		    "M -78 118 R -92 146 -84 176 -40 200 0 206 46 196 78 170 82 140 68 112 R 40 148 0 156 -44 146 -78 118 Z",
		    {scarf, 9, 4}, [&] {
			    brush.ink("M -80 140 R -40 176 10 178 60 158", 3, Press::swell, scarf.shaded(0.5));
			    brush.ink("M -70 166 R -20 194 30 190 70 164", 3, Press::swell, scarf.shaded(0.5));
		    });
	}
	if (parts.has("beads")) {
		for (int i = 0; i <= 16; ++i) {
			// Half a sine wave hangs 17 beads from (-92, 172) to (84, 172). The ninth, at t = 0.5,
			// is the lowest, at (-4, 322), and is the large metal one.
			const double t = i / 16.0, x = -92 + 176 * t, y = 172 + 150 * std::sin(3.14159 * t);
			const bool big = i == 8;
			brush.body(Shape::circle({x, y}, big ? 16 : 12), {big ? outfit.metal : Color(0x7a2d1c), 4, 3});
		}
	}
}

} // namespace content
