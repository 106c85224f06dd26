/*
 * Paints what is behind a warlord and the loose things that fly in front. Coordinates are those of
 * a card of 640 by 960, with y growing downwards. drawScene works from back to front: sky, gold
 * squares, the scene, cloud bands, a shade at the foot; drawForeground adds a few larger flakes
 * for four of the scenes. Chance comes from generators seeded with the id of the person, so the
 * same person gets the same picture again. Rolls are taken in a fixed order, and one more or one
 * less shifts those that follow.
 */
#include "content/maker/warlords/Scene.h"

#include "content/maker/drawing/Pattern.h"
#include "content/maker/warlords/Mon.h"

#include <cmath>
#include <numbers>
#include <random>

namespace content {

Ground getGround(int attribute)
{
	switch (attribute) {
	case 1:
		return {0x7d2017, 0xc9553a, 0xf2c79a};
	case 2:
		return {0x7c4a10, 0xd39a35, 0xf5dfa0};
	case 3:
		return {0x22482f, 0x5f9160, 0xd6e0ab};
	case 4:
		return {0x2e2250, 0x74589c, 0xd9c4dd};
	}
	// For any other attribute, such as the 0 that readRoster gives to a row without one.
	return {0x3f3a38, 0x8b8378, 0xe2dacb};
}

namespace {

// The gold squares in drawScene count on this size: 8 by 12 of 80 each fill it exactly.
const double width = 640, height = 960;

Shape box(double left, double top, double right, double bottom)
{
	return Shape::of({{left, top}, {right, top}, {right, bottom}, {left, bottom}}, true);
}

/// The flat bands of cloud of painted screens, with round ends.
void drawCloudBand(Brush& brush, Vec at, double length, double size, const Color& color, const Color& edge)
{
	std::vector<Shape> bands;
	// With a size of 40 and a length of 300, the middle band starts 64 further left at full
	// length, and the last one 48 further right. The outer two are 216 long. Rows are 38.4 apart,
	// a little less than a band is high, so that they overlap.
	for (int i = 0; i < 3; ++i) {
		const double x = at.x + (i == 1   ? -size * 1.6
		                         : i == 2 ? size * 1.2
		                                  : 0),
		             y = at.y + i * size * 0.96, l = length * (i == 1 ? 1 : 0.72);
		std::vector<Vec> points;
		// Two half circles make the outline. The first goes from 90 to 270 degrees around the left
		// end, the second from -90 to 90 around the right end, and the straight edges come from
		// joining them.
		for (double first : {0.5, -0.5})
			for (int k = 0; k <= 10; ++k) {
				const double a = std::numbers::pi * (first + k / 10.0);
				points.push_back({(first > 0 ? x : x + l) + std::cos(a) * size / 2, y + std::sin(a) * size / 2});
			}
		bands.push_back(Shape::of(std::move(points), true));
	}
	// Outlines come first for the whole group. The fills then cover them where the bands overlap,
	// and the three look like one cloud.
	for (const Shape& band : bands)
		brush.ink(band, 6, Press::even, edge);
	for (const Shape& band : bands)
		brush.fill(band, color.lit(0.25), color);
}

void drawSun(Brush& brush, Vec center, double radius, const Color& top, const Color& bottom)
{
	brush.fill(Shape::circle(center, radius), top, bottom);
}

void drawRays(Brush& brush, Vec center, int count, const Color& color)
{
	for (int i = 0; i < count; ++i) {
		// A ray takes a quarter of a step to either side of its middle, so half of the circle
		// stays free: 28 rays are 12.9 degrees apart and 6.4 wide. The length of 1300 takes them
		// beyond the corners of the card.
		const double a = 360.0 / count * i, half = 360.0 / count / 4;
		brush.fill(Shape::of({center, center + turn({0, -1300}, a - half), center + turn({0, -1300}, a + half)}, true),
		           color);
	}
}

void drawMountain(Brush& brush, Vec top, double spread, const Color& color, const Color& snow)
{
	auto at = [&](double x, double y) { return top + Vec{x, y}; };
	const double s = spread;
	// The ridge runs from the left foot over a small uneven top to the right foot. The three
	// curves meet in shared points, (-30, 0) and (30, 2), which don't grow with `spread`; the feet
	// lie 1.15 times the spread below the top.
	std::vector<Vec> ridge =
	    Shape::through({at(-s, s * 1.15), at(-s * 0.62, s * 0.62), at(-s * 0.3, s * 0.26), at(-30, 0)}, false)
	        .getPoints();
	for (const Vec& point : Shape::through({at(-30, 0), at(-12, 8), at(6, -2), at(30, 2)}, false).getPoints())
		ridge.push_back(point);
	for (const Vec& point :
	     Shape::through({at(30, 2), at(s * 0.3, s * 0.26), at(s * 0.62, s * 0.62), at(s, s * 1.15)}, false).getPoints())
		ridge.push_back(point);
	const Shape body = Shape::of(std::move(ridge), true);
	// Fades out downwards, so the mountain has no hard foot.
	brush.fill(body, color, color.withAlpha(0.1));
	brush.inside([&] {
		// The snow is a rough patch wider than the peak; the clip trims it to the slopes, and its
		// jagged lower edge is what shows.
		brush.clip(body);
		brush.fill(Shape::of({at(-s, -20), at(s, -20), at(s, s * 0.2), at(s * 0.2, s * 0.22), at(s * 0.15, s * 0.33),
		                      at(s * 0.09, s * 0.24), at(s * 0.03, s * 0.42), at(-s * 0.03, s * 0.25),
		                      at(-s * 0.1, s * 0.38), at(-s * 0.15, s * 0.24), at(-s * 0.22, s * 0.3), at(-s, s * 0.2)},
		                     true),
		           snow);
	});
	// The same points as an open line, so that the ink follows the ridge and doesn't close along
	// the bottom.
	brush.ink(Shape::of(std::vector<Vec>(body.getPoints()), false), 3, Press::swell, color.shaded(0.4));
}

/// One great wave with claws of foam.
void drawWave(Brush& brush, Vec at, double size, const Color& deep, const Color& light, bool right)
{
	brush.inside([&] {
		brush.move(at.x, at.y);
		// The wave is laid out once, and a negative factor across turns it to the other side. At
		// 1.35 its 580 units are 783 wide, more than the card.
		brush.scale(right ? -size : size, size);
		const Shape wave =
		    "M -260 240 R -200 60 -110 -70 10 -130 110 -120 170 -66 160 -10 L 132 -34 L 128 6 L 100 -22 L 92 22 L 64 "
		    "-8 L 52 36 R 10 20 0 60 20 120 90 180 200 200 L 320 210 L 320 420 L -260 420 Z";
		brush.fill(wave, light, deep);
		// The strokes start 46 apart at the foot and end 12 apart at the crest, so they draw
		// together as the water rises.
		for (int i = 0; i < 5; ++i)
			brush.ink(Shape::through({{-240.0 + i * 46, 260},
			                          {-170.0 + i * 40, 90.0 + i * 16},
			                          {-80.0 + i * 30, -26.0 + i * 22},
			                          {20.0 + i * 12, -76.0 + i * 24}},
			                         false),
			          8, Press::swell, light.lit(0.45));
		const Shape foam = "M -120 -40 R -60 -110 10 -140 100 -134 176 -80 172 4 L 150 -16 L 146 26 L 122 -4 L 112 40 "
		                   "L 86 6 L 70 52 L 56 14 R 90 0 110 -40 80 -76 20 -90 -50 -70 -120 -40 Z";
		brush.fill(foam, Color(0xf8f3e6));
		brush.ink(foam, 3, Press::outline, deep.shaded(0.3));
		for (Vec drop : {Vec{196, -40}, {210, 10}, {186, 44}, {150, 66}, {230, -20}, {120, 84}})
			brush.fill(Shape::circle(drop, 6), Color(0xf8f3e6));
	});
}

void drawPine(Brush& brush, Vec at, double size, bool right, const Color& needles, const Color& trunk)
{
	brush.inside([&] {
		brush.move(at.x, at.y);
		brush.scale(right ? -size : size, size);
		brush.ink("M -60 40 R 40 10 90 -30 170 -36 260 -80", 26, Press::lift, trunk);
		brush.ink("M 90 -30 R 130 20 190 40", 14, Press::lift, trunk);
		// The pads come after trunk and branch and hide parts of them.
		for (Vec pad : {Vec{40, -30}, {130, -78}, {216, -116}, {190, 10}, {280, -70}, {110, 10}}) {
			const Shape cushion =
			    Shape::through({pad + Vec{-74, 14}, pad + Vec{-50, -20}, pad + Vec{-10, -34}, pad + Vec{36, -28},
			                    pad + Vec{70, -2}, pad + Vec{74, 14}, pad + Vec{0, 22}},
			                   true);
			brush.fill(cushion, needles.lit(0.15), needles.shaded(0.3));
			// Eleven needles fan out, 11 apart below and 13 apart at the tips. The outer tips are
			// lower, at -10 against -20 in the middle, to follow the round top of the pad.
			for (int i = -5; i <= 5; ++i)
				brush.ink(Shape::of({pad + Vec{i * 11.0, 12}, pad + Vec{i * 13.0, -20.0 + std::abs(i) * 2}}, false),
				          2.4, Press::lift, needles.shaded(0.55));
		}
	});
}

void drawBamboo(Brush& brush, const Ground& ground, std::mt19937& dice)
{
	// Takes exactly one number from the generator and never quite reaches `to`. The numbers of
	// mt19937 are fixed by the standard, while those of the standard distributions may differ
	// between libraries.
	auto roll = [&](double from, double to) { return from + (to - from) * double(dice() % 1000) / 1000; };
	for (int i = 0; i < 9; ++i) {
		const double x = i * 78 + roll(-16, 16), w = roll(12, 26), lean = roll(-30, 30);
		const Color stem = ground.middle.towards(ground.light, roll(0, 0.7));
		for (int k = 0; k < 9; ++k) {
			// A joint comes each 118, with 114 of stem and a gap of 4. The nine pieces go from -40
			// to 1018, past both edges of the card.
			const double y = k * 118 - 40, next = y + 114;
			// The middle of the stem at a height. `lean` is the shift over the whole card, so 30
			// gives 15 at half height, and neighbouring pieces stay in line.
			auto at = [&](double h) { return x + lean * (h / height); };
			brush.fillAcross(
			    Shape::of({{at(y) - w / 2, y}, {at(y) + w / 2, y}, {at(next) + w / 2, next}, {at(next) - w / 2, next}},
			              true),
			    stem.lit(0.25), stem.shaded(0.25));
			// Lies in the middle of the gap and sticks out by 2 on both sides, as the knot.
			brush.ink(Shape::of({{at(next) - w / 2 - 2, next + 2}, {at(next) + w / 2 + 2, next + 2}}, false), 4,
			          Press::even, stem.shaded(0.45));
		}
	}
	for (int i = 0; i < 46; ++i) {
		// Braces roll x before y. As arguments in parentheses the two could be rolled in either
		// order.
		const Vec at{roll(0, width), roll(0, 620)};
		brush.fill(Shape("M 0 0 R 10 26 4 74 R -8 30 0 0 Z").turned(roll(-70, 70)).moved(at.x, at.y),
		           ground.deep.withAlpha(0.75));
	}
}

/// At places of their own over the whole card; `clear` keeps that far from the face.
void scatter(Brush& brush, std::mt19937& dice, int count, double clear,
             const std::function<void(double size, double angle)>& draw)
{
	auto roll = [&](double from, double to) { return from + (to - from) * double(dice() % 1000) / 1000; };
	for (int i = 0; i < count; ++i) {
		// Place, size and angle are rolled before the test below, so that a thing left out uses up
		// as many numbers as one that is drawn. A change of `clear` therefore doesn't move the
		// others.
		const Vec at{roll(0, width), roll(0, height * 0.9)};
		const double size = roll(0.5, 1.2), angle = roll(0, 360);
		// Measured from the middle of the face on the card. With `clear` at 0 nothing is left out;
		// otherwise fewer than `count` are drawn.
		if (getLength(at - Vec{320, 430}) < clear)
			continue;
		brush.inside([&] {
			brush.move(at.x, at.y);
			draw(size, angle);
		});
	}
}

// Draws around the origin, so the brush has to be moved first, as scatter does. The round flakes
// have no use for the angle. For maple and the petals at the end the size also picks the colour:
// drawForeground passes 0.75 and up, so few there stay below 0.8.
void drawFlake(Brush& brush, const std::string& scene, double size, double angle)
{
	if (scene == "snow")
		brush.fill(Shape::circle({}, 7 * size), Color(0xffffff, 0.92));
	else if (scene == "fire")
		brush.fill(Shape::circle({}, 5 * size), Color(0xffd678));
	else if (scene == "maple")
		for (int i = -2; i <= 2; ++i)
			brush.fill(Shape("M -3 4 R -7 -12 0 -27 7 -12 3 4 Z").scaled(size, size).turned(i * 42 + angle),
			           size > 0.8 ? Color(0xc53a26) : Color(0xd97a2c));
	else
		brush.fill(Shape("M 0 0 R -12 -12 -7 -27 L 0 -21 L 7 -27 R 12 -12 0 0 Z").scaled(size, size).turned(angle),
		           size > 0.8 ? Color(0xf9d9d2) : Color(0xeea79c));
}

void drawCastle(Brush& brush, Vec at, double size, const Color& color)
{
	brush.inside([&] {
		brush.move(at.x, at.y);
		brush.scale(size, size);
		brush.fill("M -130 300 L -100 120 L 100 120 L 130 300 Z", color.shaded(0.25));
		for (int i = 0; i < 4; ++i) {
			// The storeys are 208, 164, 120 and 76 wide and 64 apart. They go from the bottom up
			// because a roof rises 82 above its floor, and the next wall has to cover its peak.
			const double w = 104 - i * 22, y = 120 - i * 64;
			brush.fill(box(-w, y - 44, w, y), color.lit(0.65));
			brush.fill(Shape::through({{-w - 34, y - 40},
			                           {-w - 10, y - 52},
			                           {-w + 14, y - 74},
			                           {0, y - 82},
			                           {w - 14, y - 74},
			                           {w + 10, y - 52},
			                           {w + 34, y - 40},
			                           {0, y - 46}},
			                          true),
			           color);
			// The spacing follows the width of the storey, 37 at the bottom and 14 at the top,
			// where windows of 12 still just stay apart.
			for (int k = -2; k <= 2; ++k)
				brush.fill(box(k * w * 0.36 - 6, y - 34, k * w * 0.36 + 6, y - 12), color);
		}
		brush.fill("M -40 -140 L 0 -186 L 40 -140 Z", color);
	});
}

} // namespace

void drawScene(Brush& brush, const Person& person)
{
	const Ground ground = getGround(person.attribute);
	const int rarity = person.rarity;
	// A scene named in the look comes first. Without one the rarity decides: 4 and up gives rays,
	// 2 and 3 a sun, and less, as for guides, the plain ground.
	const std::string scene = person.parts.get("scene", rarity >= 4 ? "rays" : rarity >= 2 ? "sun" : "plain");
	std::mt19937 dice(unsigned(person.id * 7919 + 17));
	const bool night = scene == "night" || scene == "storm";
	// At night `deep` and `middle` change places and `light` becomes the darkest. Code below that
	// needs the real tones asks `ground` for them.
	const Color light = night ? ground.deep.shaded(0.35) : ground.light, middle = night ? ground.deep : ground.middle,
	            deep = night ? ground.middle : ground.deep;
	const Color gold = 0xe3b446;

	brush.fill(box(0, 0, width, height), light.lit(night ? 0 : 0.25), middle);
	brush.fill(box(0, 0, width, 190), deep.withAlpha(0.85), deep.withAlpha(0));
	// Takes 96 rolls, one for each square, before the scene takes its own. A rarity that rises
	// from 3 to 4 therefore also changes where flakes or flames are.
	if (rarity >= 4)
		brush.inside([&] { // leaves of gold
			for (int j = 0; j < 12; ++j)
				for (int i = 0; i < 8; ++i) {
					const double shine = double(dice() % 100) / 100;
					brush.fill(box(i * 80, j * 80, i * 80 + 80, j * 80 + 80),
					           gold.towards(Color(0xf7e29a), shine * 0.6).withAlpha(night ? 0.16 : 0.5));
					brush.ink(Shape::of({{i * 80.0, j * 80.0}, {i * 80.0 + 80, j * 80.0}}, false), 1.5, Press::even,
					          Color(0xfff3c8, 0.4));
				}
			// The gold has veiled the first shade at the top, so a deeper and longer one goes over
			// it.
			brush.fill(box(0, 0, width, 260), deep.withAlpha(0.9), deep.withAlpha(0));
		});

	// Where the rays start and where the suns behind the head are placed from.
	const Vec head{320, 360};
	if (scene == "plain") {
		brush.inside([&] {
			brush.move(320, 480);
			drawPattern(brush, person.parts.get("cloth", "hemp"), 90, middle.towards(light, 0.55).withAlpha(0.55), 700);
		});
	} else if (scene == "sun") {
		drawSun(brush, head + Vec{0, -40}, 232, Color(0xd0432c), Color(0xe98a54));
		drawCloudBand(brush, {-60, 470}, 300, 40, light.lit(0.4), deep);
		drawCloudBand(brush, {430, 560}, 300, 40, light.lit(0.4), deep);
	} else if (scene == "rays") {
		// Covers the sky and squares painted so far with a ground of its own, on which rays, glow
		// and sun then follow in that order.
		brush.fill(box(0, 0, width, height), deep, middle);
		drawRays(brush, head, 28, gold.withAlpha(0.5));
		brush.glow(head, 420, Color(0xfdf0c0, 0.9));
		drawSun(brush, head, 206, Color(0xfbeec4), Color(0xecc05a));
	} else if (scene == "mountain") {
		drawSun(brush, {500, 190}, 74, Color(0xd0432c), Color(0xe98a54));
		drawMountain(brush, {210, 150}, 460, deep.towards(Color(0x24406b), 0.6), Color(0xf8f3e6));
		drawCloudBand(brush, {-80, 520}, 340, 44, light.lit(0.4), deep);
		drawCloudBand(brush, {400, 440}, 340, 40, light.lit(0.4), deep);
	} else if (scene == "waves") {
		drawSun(brush, {150, 190}, 96, Color(0xd0432c), Color(0xe98a54));
		drawWave(brush, {190, 560}, 1.35, Color(0x1f3f66), Color(0x5f93ad), false);
		drawWave(brush, {500, 420}, 1.15, Color(0x24406b), Color(0x73a5b5), true);
	} else if (scene == "pine") {
		drawSun(brush, {330, 280}, 200, Color(0xf8ecc8), Color(0xf1cf86));
		drawPine(brush, {-10, 330}, 1.15, false, Color(0x3f6b4a), Color(0x4a2f22));
		drawPine(brush, {660, 190}, 1.0, true, Color(0x3f6b4a), Color(0x4a2f22));
	} else if (scene == "bamboo") {
		drawBamboo(brush, ground, dice);
	} else if (scene == "maple" || scene == "cherry" || scene == "snow") {
		const bool maple = scene == "maple", snow = scene == "snow";
		drawSun(brush, head + Vec{0, -20}, 220, snow ? Color(0xdfe8ee) : Color(0xf8ecc8),
		        snow    ? Color(0xa8bccb)
		        : maple ? Color(0xeaa050)
		                : Color(0xf0b0a0));
		// Clears nothing around the face; that is left to drawForeground.
		scatter(brush, dice, snow ? 80 : 44, 0,
		        [&](double size, double angle) { drawFlake(brush, scene, size, angle); });
	} else if (scene == "castle") {
		drawCastle(brush, {140, 420}, 1.35, deep);
		drawCloudBand(brush, {-60, 560}, 300, 46, light.lit(0.4), deep);
		drawCloudBand(brush, {380, 300}, 320, 42, light.lit(0.4), deep);
	} else if (scene == "fire") {
		// Three rows of flames, each 150 lower and brighter than the one behind it. The tips of
		// the first lie between 250 and 409.
		for (int i = 0; i < 3; ++i) {
			std::vector<Vec> tongues{{0, height}};
			for (int k = 0; k <= 12; ++k) {
				// Each tongue is a low point, a tip and a notch, and 13 of them stand 53 apart,
				// from edge to edge. The outline starts and ends in the lower corners, so the fill
				// reaches down to the bottom.
				const double x = k * width / 12, y = 250 + i * 150 + double(dice() % 160);
				tongues.push_back({x - 26, y + 150});
				tongues.push_back({x + 6, y});
				tongues.push_back({x + 18, y + 90});
			}
			tongues.push_back({width, height});
			brush.fill(Shape::through(tongues, true), i == 0   ? Color(0xa8281a)
			                                          : i == 1 ? Color(0xd9502a)
			                                                   : Color(0xf0a03c));
		}
		scatter(brush, dice, 50, 0,
		        [&](double size, double) { brush.fill(Shape::circle({}, 5 * size), Color(0xffd678)); });
	} else if (scene == "storm") {
		for (int s : {0, 1}) {
			Shape bolt = "M 120 -10 L 60 180 L 118 176 L 30 420 L 104 400 L 40 640 L 190 340 L 124 352 L 206 140 L 140 "
			             "150 L 210 -10 Z";
			if (s)
				bolt = bolt.mirrored(330).moved(10, -60);
			// A larger, paler bolt beneath serves as the glow, so it has to come first.
			brush.fill(bolt.grown(9), ground.middle.lit(0.3).withAlpha(0.5));
			brush.fill(bolt, Color(0xfbeeb4));
		}
		// The clouds come after the bolts and hide where these begin. The remainder makes the
		// heights uneven without a roll: 24, 77, 40, 93 and 56.
		for (int i = 0; i < 5; ++i)
			drawCloudBand(brush, {-120.0 + i * 170, 24.0 + (i * 53) % 90}, 180, 44, ground.deep.shaded(0.5),
			              ground.middle.lit(0.2));
	} else if (scene == "night") {
		drawSun(brush, {450, 210}, 130, Color(0xfbf0c8), Color(0xe9cf85));
		drawCloudBand(brush, {330, 250}, 260, 30, ground.deep.shaded(0.2), gold);
		scatter(brush, dice, 40, 0,
		        [&](double size, double) { brush.fill(Shape::circle({}, 2.6 * size), Color(0xfbf0c8)); });
		// Follows the stars, so that none of them shines on the tree.
		drawPine(brush, {-20, 560}, 1.1, false, ground.deep.shaded(0.6), ground.deep.shaded(0.7));
	} else if (scene == "flags") {
		for (int i = 0; i < 7; ++i) {
			// Uneven heights without the dice: 150, 217, 164, 231, 178, 245 and 192.
			const double x = 20 + i * 98, y = 150 + (i * 67) % 120;
			brush.ink(Shape::of({{x, y - 14}, {x, 900}}, false), 7, Press::even, deep.shaded(0.3));
			const Color cloth = i & 1 ? middle : deep;
			brush.fill(Shape::through({{x, y},
			                           {x + 30, y + 5},
			                           {x + 70, y - 3},
			                           {x + 74, y + 110},
			                           {x + 68, y + 250},
			                           {x + 34, y + 262},
			                           {x, y + 250}},
			                          true),
			           cloth.lit(0.15), cloth);
			// The cloth is also the ground of the sign, so that its gaps take the colour of this
			// flag.
			drawMon(brush, person.clan.mon, {x + 36, y + 110}, 26, light, cloth);
		}
	}
	// Lies over whatever the scene has drawn: two bands low down from rarity 3, and one more at
	// the top from 4.
	if (rarity >= 3) {
		drawCloudBand(brush, {-90, 760}, 250, 40, gold, Color(0x94651a));
		drawCloudBand(brush, {500, 700}, 260, 40, gold, Color(0x94651a));
		if (rarity >= 4)
			drawCloudBand(brush, {470, 70}, 260, 34, gold, Color(0x94651a));
	}
	// Comes last and darkens the lower part of each scene. It uses ground.deep because `deep` is
	// the lighter tone at night.
	brush.fill(box(0, 600, width, height), ground.deep.withAlpha(0), ground.deep.shaded(0.4).withAlpha(0.9));
}

void drawForeground(Brush& brush, const Person& person)
{
	// Asks without a default, which is enough: the scenes that drawScene picks by rarity have
	// nothing flying in front.
	const std::string scene = person.parts.get("scene");
	if (scene != "snow" && scene != "fire" && scene != "maple" && scene != "cherry")
		return;
	// A seed of its own, so the flakes don't repeat the places of those behind: for the id 1 it is
	// 104734, against 7936 in drawScene.
	std::mt19937 dice(unsigned(person.id * 104729 + 5));
	// Fewer and half as large again as those in the background, and none starts within 150 of the
	// face.
	scatter(brush, dice, scene == "snow" || scene == "fire" ? 22 : 9, 150,
	        [&](double size, double angle) { drawFlake(brush, scene, size * 1.5, angle); });
}

} // namespace content
