/*
 * Paints what a warlord bears on the back and holds in the hand, chosen by the words in the
 * person's parts. Weapons are written in coordinates of their own: the grip lies at (0, 0), the
 * shaft runs along x = 0 and negative y points up to the tip. drawWeapon moves that origin to the
 * hand, leans it, draws the weapon and at last closes a fist over it with the same lean. Within
 * each piece later shapes cover earlier ones, so the order of calls decides which joints are
 * hidden.
 */
#include "content/maker/warlords/Weapon.h"

#include "content/maker/drawing/Pattern.h"
#include "content/maker/warlords/Face.h"
#include "content/maker/warlords/Mon.h"

#include <cmath>

namespace content {

namespace {

const Color steel = 0xdfe3e6, wood = 0x6b4026;

void drawSteel(Brush& brush, const Shape& shape, const Shape& temper)
{
	Brush::Body body{steel, 4, 2};
	body.line = 2.6;
	brush.body(shape, body, [&] { brush.ink(temper, 4, Press::even, Color(0xa9b2bb)); });
}

/// A shaft along x = 0.
void drawShaft(Brush& brush, double top, double bottom, double width, const Color& color, const Outfit& outfit)
{
	brush.body(Shape::of({{-width / 2, top}, {width / 2, top}, {width / 2, bottom}, {-width / 2, bottom}}, true),
	           {color, 4, 3});
	// The bands hang from the top end and stand out 2 on both sides: a shaft from -470 gets them
	// at -446 and -400.
	for (double y : {top + 24, top + 70})
		drawGilded(
		    brush,
		    Shape::of({{-width / 2 - 2, y}, {width / 2 + 2, y}, {width / 2 + 2, y + 9}, {-width / 2 - 2, y + 9}}, true),
		    outfit, 2);
}

/// A fist around a shaft that runs through (0, 0), with the arm coming from below.
void drawFist(Brush& brush, const Person& person, const Outfit& outfit, double lean)
{
	const bool robe = person.parts.is("armour", "robe");
	const Color skin = getSkin(person);
	Brush::Body flesh{skin, 4, 0};
	flesh.shadeColor = Color(0xb06a48, 0.6);
	flesh.line = 2.6;
	flesh.lineColor = Color(0x2c1712);
	brush.inside([&] {
		// The arm turns together with the hand, so the fingers stay square to a leaning shaft.
		brush.turn(lean);
		if (robe) {
			brush.body("M -26 4 L -70 30 R -130 60 -170 130 -190 230 L -30 240 R -40 160 -20 90 -14 34 Z",
			           {outfit.cloth, 12, 5},
			           [&] { brush.ink("M -40 40 R -80 100 -96 220", 5, Press::swell, outfit.cloth.shaded(0.5)); });
			brush.body("M -24 0 L -72 26 L -62 48 L -12 36 Z", {outfit.second, 4, 2});
		} else {
			brush.body(
			    "M -20 6 L -56 22 R -110 90 -150 200 L -60 240 R -40 130 -10 40 Z", {outfit.cloth.shaded(0.15), 10, 0},
			    [&] {
				    // Strips of armour that spread down the arm: their upper ends are 11 apart,
				    // from -50 to -17, their lower ends 22 apart, from -130 to -64.
				    for (int i = 0; i < 4; ++i)
					    brush.ink(
					        Shape::through(
					            {{-50.0 + i * 11, 26.0 + i * 3}, {-84.0 + i * 14, 110}, {-130.0 + i * 22, 230}}, false),
					        7, Press::even, outfit.lacquer.lit(0.18));
			    });
		}
		// back of the hand
		brush.body("M -8 -30 R -34 -34 -48 -18 -54 8 -44 30 -18 34 -6 28 Z", flesh);
		// The plate lies over the back of the hand but is drawn before the fingers, which
		// therefore stay bare where they close around the grip.
		if (!robe) {
			brush.body("M -14 -28 R -38 -30 -48 -14 -52 10 -42 24 -20 26 R -14 0 -14 -28 Z", {outfit.lacquer, 5, 3});
			brush.ink("M -18 -23 R -36 -24 -42 -10 -46 9 -38 19 -24 21", 2.6, Press::even, outfit.metal);
		}
		// From the lowest finger up, so that each overlaps the one beneath it. They start 15.5
		// apart but are 16 deep, which leaves no gap between them.
		for (int i = 3; i >= 0; --i) {
			// The condition groups as (i == 1 || i == 2), so the two middle fingers reach 24 and
			// the outer ones 21.
			const double y = -31 + i * 15.5, reach = i == 1 || i == 2 ? 24 : 21;
			brush.body(
			    Shape::through(
			        {{-16, y + 1}, {reach - 6, y}, {reach, y + 8}, {reach - 6, y + 16}, {-16, y + 16}, {-20, y + 8}},
			        true),
			    flesh);
		}
	});
}

} // namespace

// Draws the one piece that "back" names; a word without a branch here, or no word, leaves the back
// empty.
void drawBackpack(Brush& brush, const Person& person, const Outfit& outfit)
{
	const std::string back = person.parts.get("back");
	// Moves before it turns, so the piece leans around its own foot at (x, 200) and not around the
	// figure's origin. Positive leans tip the top to the right.
	auto pole = [&](double x, double lean, const std::function<void()>& draw) {
		brush.inside([&] {
			brush.move(x, 200);
			brush.turn(lean);
			draw();
		});
	};
	if (back == "flag" || back == "flags") {
		// The sign s picks the side and mirrors place, lean, cloth and crest together. A single
		// flag stands at x = 96 with a lean of 9; a pair adds its mirror at -96.
		for (int s : back == "flag" ? std::vector<int>{1} : std::vector<int>{-1, 1})
			pole(s * 96, s * 9, [&] {
				brush.body("M -5 -560 L 5 -560 L 5 100 L -5 100 Z", {Color(0x2a2224), 2, 1});
				const Shape cloth = s > 0 ? Shape("M 4 -548 L 118 -548 R 128 -440 114 -330 122 -210 L 4 -200 Z")
				                          : Shape("M -4 -548 L -118 -548 R -128 -440 -114 -330 -122 -210 L -4 -200 Z");
				brush.body(cloth, {outfit.cloth, 12, 5}, [&] {
					// Both bands span -130 to 130, so the same shapes serve the cloth on either
					// side of the pole.
					brush.fill(Shape::of({{-130, -548}, {130, -548}, {130, -510}, {-130, -510}}, true), outfit.second);
					brush.fill(Shape::of({{-130, -250}, {130, -250}, {130, -190}, {-130, -190}}, true), outfit.second);
					drawMon(brush, person.clan.mon, {s * 60.0, -400}, 44, colors::white, outfit.cloth);
				});
				brush.ink(Shape::of({{-4.0 * s, -552}, {120.0 * s, -552}}, false), 9, Press::even);
			});
	} else if (back == "arrows") {
		pole(120, 16, [&] {
			for (int i = 0; i < 6; ++i) {
				// The remainder makes the heights uneven yet the same on every run: the six arrows
				// start at -250, -287, -284, -281, -278 and -275.
				const double x = -30 + i * 13, y = -250 - (i * 37) % 40;
				// Lower ends draw together to 0.6 of the upper spacing, from -18 to 21, which fits
				// them into the quiver. The wide stroke below the narrow one leaves an outline of
				// 1.3 on both sides.
				brush.ink(Shape::of({{x, y}, {x * 0.6, 40}}, false), 5, Press::even);
				brush.ink(Shape::of({{x, y}, {x * 0.6, 40}}, false), 2.4, Press::even, Color(0xc9a468));
				const Shape feather = Shape::of(
				    {{x, y - 8}, {x + 11, y + 4}, {x + 10, y + 56}, {x, y + 68}, {x - 10, y + 56}, {x - 11, y + 4}},
				    true);
				brush.body(feather, {i % 2 ? outfit.second : colors::white, 3, 0, {0x1d1a3a, 0.3}, 2}, [&] {
					brush.fill(
					    Shape::of({{x - 14, y + 22}, {x + 14, y + 22}, {x + 14, y + 34}, {x - 14, y + 34}}, true),
					    Color(0x3a2f2d));
				});
			}
			// Drawn after the arrows, so that it hides their lower ends at y = 40.
			brush.body("M -34 -130 L 40 -130 L 30 90 L -26 90 Z", {outfit.lacquer, 8, 4});
		});
	} else if (back == "blades") {
		for (int s : {-1, 1})
			pole(s * 60, s * 38, [&] {
				brush.body("M -9 -330 L 9 -330 L 9 -190 L -9 -190 Z", {outfit.second, 3, 2}, [&] {
					// Diamonds 18 high in steps of 18 touch tip to tip. The last ends at -186,
					// just past the hilt's end at -190, where the gilded guard covers the joint.
					for (int i = 0; i < 8; ++i)
						brush.fill(Shape::of({{0, -330.0 + i * 18},
						                      {7, -321.0 + i * 18},
						                      {0, -312.0 + i * 18},
						                      {-7, -321.0 + i * 18}},
						                     true),
						           colors::white);
				});
				drawGilded(brush, "M -24 -192 L 24 -192 L 24 -180 L -24 -180 Z", outfit);
				brush.body("M -10 -180 L 10 -180 L 10 60 L -10 60 Z", {outfit.lacquer, 4, 3});
			});
	} else if (back == "drum" || back == "halo") { // a ring of drums, or a ring of light behind a saint
		if (back == "drum")
			for (int i = -3; i <= 3; ++i) {
				// Angles run from -87 to 87 degrees, so the seven drums form an arch above the
				// centre and leave the space below open. Neighbours stand about 145 apart, well
				// clear of each other at a radius of 44.
				const Vec at = Vec{-6, 10} + turn({0, -290}, i * 29);
				brush.body(Shape::circle(at, 44), {Color(0x8e2a1c), 8, 4});
				brush.body(Shape::circle(at, 33), {Color(0xf0e3c4), 5, 0});
				drawMon(brush, person.clan.mon, at, 20, outfit.cloth, Color(0xf0e3c4));
			}
		else {
			// The light has a radius of 226 over a gilded disc of 246, so a rim of 20 remains
			// visible.
			drawGilded(brush, Shape::circle({-6, -40}, 246), outfit, 4);
			brush.fill(Shape::circle({-6, -40}, 226), Color(0xf3dfa6, 0.9));
		}
	} else if (back == "cape") {
		brush.body("M -90 150 R -220 190 -300 330 -330 560 L 320 560 R 290 330 210 190 80 150 Z",
		           {outfit.second, 20, 6}, [&] {
			           brush.ink("M -180 220 R -240 340 -262 540", 7, Press::swell, outfit.second.shaded(0.5));
			           brush.ink("M 170 220 R 230 340 252 540", 7, Press::swell, outfit.second.shaded(0.5));
		           });
	} else if (back == "balloon") { // a horseman's cloak full of wind
		brush.body("M -120 190 R -250 120 -290 -40 -220 -170 -90 -230 60 -236 200 -180 280 -50 250 110 110 190 Z",
		           {outfit.cloth, 22, 8}, [&] {
			           // The pattern gets an inside of its own, so that changes it makes to the
			           // brush do not reach the creases drawn next.
			           brush.inside([&] {
				           drawPattern(brush, person.parts.get("cloth", "stripes"), 60,
				                       outfit.cloth.towards(outfit.second, 0.7), 320);
			           });
			           // The creases bulge with the cloth: the outermost runs from x = 60 at the
			           // bottom through 220 in the middle to 120 at the top.
			           for (int i = -2; i <= 2; ++i)
				           brush.ink(Shape::through({{i * 30.0, 180}, {i * 110.0, -20}, {i * 60.0, -230}}, false), 5,
				                     Press::swell, outfit.cloth.shaded(0.5));
		           });
	}
}

// Draws the sword at the hip first, then the weapon in the hand, then the fist. A weapon word that
// matches no branch still gets a fist, upright and empty.
void drawWeapon(Brush& brush, const Person& person, const Outfit& outfit)
{
	const Parts& parts = person.parts;
	const std::string weapon = parts.get("weapon");
	// the sword at the hip
	if (!parts.is("armour", "robe") && weapon != "none" && !brush.isMirrored()) {
		brush.inside([&] {
			// The origin becomes the point where hilt and scabbard meet: the hilt runs up to about
			// -160, the scabbard down to 200, and the turn of 62 lays both aslant.
			brush.move(126, 470);
			brush.turn(62);
			brush.body("M -11 -160 R 0 -166 11 -160 L 11 0 L -11 0 Z", {Color(0x2a2427), 4, 2}, [&] {
				for (int i = 0; i < 8; ++i)
					brush.fill(
					    Shape::of(
					        {{0, -154.0 + i * 20}, {8, -144.0 + i * 20}, {0, -134.0 + i * 20}, {-8, -144.0 + i * 20}},
					        true),
					    outfit.lacing);
			});
			// The guard reaches from y = -5 to 13 and so bridges the gap between the hilt's end at
			// 0 and the scabbard's start at 12.
			drawGilded(brush, Shape::circle({0, 4}, 30, 9), outfit);
			brush.body("M -12 12 L 12 12 L 12 200 L -12 200 Z", {outfit.lacquer, 4, 3});
		});
	}
	// This comes after the hip sword on purpose of order: an empty word ends here with the sword
	// already drawn, whereas "none" has skipped that as well.
	if (weapon.empty() || weapon == "none")
		return;
	const bool small =
	    weapon == "fan" || weapon == "warfan" || weapon == "baton" || weapon == "scroll" || weapon == "kunai";
	// Short things are held closer to the body and a little lower than long ones.
	const Vec hand = small ? Vec{-150, 366} : Vec{-190, 346};
	double lean = 0;
	// Notes the angle as well as using it, because the fist is drawn after this inside has ended
	// and must lean the same way.
	auto hold = [&](double angle, const std::function<void()>& draw) {
		lean = angle;
		brush.inside([&] {
			brush.move(hand.x, hand.y);
			brush.turn(angle);
			draw();
		});
	};
	if (weapon == "spear" || weapon == "cross" || weapon == "sickle" || weapon == "halberd" || weapon == "trident") {
		hold(-4, [&] {
			drawShaft(brush, -470, 260, 15, parts.has("redshaft") ? Color(0xa8301f) : Color(0x35282a), outfit);
			// The halberd has a blade of its own; the other four share the straight point, and
			// three of them add side blades to it.
			if (weapon == "halberd") {
				drawSteel(brush, "M -8 -470 R -10 -540 -30 -620 -66 -676 R -10 -650 22 -580 12 -470 Z",
				          "M -50 -650 R -6 -590 4 -480");
			} else {
				drawSteel(brush, "M -9 -470 L -13 -560 L 0 -680 L 13 -560 L 9 -470 Z", "M 0 -670 L 0 -480");
				// Written once for the right side and scaled by -1 in x for the left. The temper
				// line is scaled along with its blade, or it would stay on the wrong side.
				if (weapon == "cross")
					for (int s : {-1, 1})
						drawSteel(
						    brush,
						    Shape("M 6 -500 L 40 -516 R 60 -530 72 -566 R 70 -510 44 -486 L 6 -480 Z").scaled(s, 1),
						    Shape("M 10 -492 R 50 -500 66 -540").scaled(s, 1));
				if (weapon == "sickle")
					drawSteel(brush, "M -6 -496 R -60 -520 -90 -480 -96 -430 R -70 -470 -40 -480 -6 -476 Z",
					          "M -14 -488 R -60 -500 -88 -450");
				if (weapon == "trident")
					for (int s : {-1, 1})
						drawSteel(
						    brush,
						    Shape("M 6 -484 R 40 -496 42 -540 L 44 -640 L 58 -540 R 58 -480 6 -468 Z").scaled(s, 1),
						    Shape("M 48 -620 R 52 -500 14 -476").scaled(s, 1));
			}
			// Covers the joint at y = -470 where head and shaft meet, so it has to follow both.
			drawGilded(brush, "M -12 -474 L 12 -474 L 10 -440 L -10 -440 Z", outfit);
			brush.body("M -9 -440 R -26 -410 -22 -370 L -8 -384 L 0 -362 L 8 -384 L 22 -370 R 26 -410 9 -440 Z",
			           {parts.has("redshaft") ? colors::white : Color(0xc53a26), 5, 2});
		});
	} else if (weapon == "katana" || weapon == "great") {
		const bool great = weapon == "great";
		hold(great ? -10 : -16, [&] {
			const double length = great ? 620 : 500, width = great ? 17 : 12;
			// The middle of the blade is shifted to the right, which gives the curve. With a width
			// of 12 the base spans -12 to 10, the middle -9 to 16, and the tip sits at x = 4.
			drawSteel(
			    brush,
			    Shape::of({{-width, -50},
			               {width - 2, -50},
			               {width + 4, -length * 0.5},
			               {width - 8, -length},
			               {-width * 0.2, -length + 34},
			               {-width + 3, -length * 0.5}},
			              true),
			    Shape::through({{width - 8, -60}, {width - 3, -length * 0.5}, {width - 12, -length + 20}}, false));
			// The guard spans y = -57 to -39 and hides the gap between the blade's foot at -50 and
			// the hilt's start at -42.
			drawGilded(brush, Shape::circle({0, -48}, great ? 36 : 30, 9), outfit);
			brush.body("M -12 -42 L 12 -42 L 11 120 R 0 126 -11 120 Z", {Color(0x2a2427), 4, 2}, [&] {
				for (int i = 0; i < 8; ++i)
					brush.fill(
					    Shape::of({{0, -38.0 + i * 20}, {8, -28.0 + i * 20}, {0, -18.0 + i * 20}, {-8, -28.0 + i * 20}},
					              true),
					    outfit.lacing);
			});
		});
	} else if (weapon == "bow") {
		hold(4, [&] {
			const Shape bow = "M 26 -520 R 4 -480 -10 -420 -40 -250 -6 -60 0 0 -20 120 6 230 30 262";
			// The string comes first, so that the bow covers its ends.
			brush.ink("M 28 -516 L 30 258", 3, Press::even, Color(0xd8cdb8));
			brush.ink(bow, 17, Press::even);
			brush.ink(bow, 11.5, Press::even, parts.has("redshaft") ? Color(0xa8301f) : Color(0x3a2a26));
			// No binding lies between -130 and 110, where the fist closes around the bow.
			for (double y : {-430.0, -330.0, -230.0, -130.0, 110.0, 200.0}) { // bindings
				const std::vector<Vec>& line = bow.getPoints();
				// Takes the first point at or below the wanted height, which relies on the path
				// being written from top to bottom. The result is used without a test for the end,
				// so heights must stay above the path's last point at 262; the largest here is
				// 200.
				const auto at = std::find_if(line.begin(), line.end(), [&](const Vec& p) { return p.y >= y; });
				brush.ink(Shape::of({*at + Vec{-9, 1}, *at + Vec{9, -1}}, false), 8, Press::even, outfit.metal);
			}
		});
	} else if (weapon == "gun") {
		hold(-5, [&] {
			brush.body("M -10 -430 L 8 -430 L 12 -60 L -12 -60 Z", {Color(0x4a4a52), 5, 4});
			for (double y : {-420.0, -300.0, -180.0})
				drawGilded(brush, Shape::of({{-14, y}, {13, y}, {13, y + 12}, {-14, y + 12}}, true), outfit, 2);
			// The stock lies over the lower barrel, so it has to come after it.
			brush.body("M -16 -250 L 15 -250 L 20 40 R 30 90 6 120 -26 110 -20 60 Z", {Color(0x7a4626), 7, 4});
			drawGilded(brush, "M 16 -70 L 34 -96 L 40 -88 L 26 -50 L 18 -40 Z", outfit, 2);
		});
	} else if (weapon == "club") {
		hold(-8, [&] {
			brush.body("M -12 -80 L 12 -80 L 34 -440 R 0 -470 -34 -440 Z", {Color(0x3a3638), 9, 5}, [&] {
				for (int j = 0; j < 8; ++j)
					for (int i = -1; i <= 1; ++i) {
						// Studs spread as the club widens: their spacing grows from 10 in the
						// first row to 24 in the eighth. Alternate rows shift by 6 either way, so
						// the first has x = -16, -6 and 4, the last -18, 6 and 30.
						const Vec at{i * (10 + j * 2.0) + (j & 1 ? 6 : -6), -130.0 - j * 40};
						brush.body(Shape::circle(at, 7), {outfit.metal, 3, 2, {0x1d1a3a, 0.5}, 2});
					}
			});
			brush.body("M -11 -84 L 11 -84 L 10 110 L -10 110 Z", {Color(0x7a2d1c), 4, 2});
		});
	} else if (weapon == "fan" || weapon == "warfan") { // a stiff fan of command, or one that folds
		hold(-10, [&] {
			if (weapon == "fan") {
				brush.body("M -7 -60 L 7 -60 L 7 90 L -7 90 Z", {Color(0x5a2c1c), 3, 2});
				brush.body("M -6 -50 R -70 -60 -96 -110 -78 -160 -96 -210 -50 -264 0 -246 50 -264 96 -210 78 -160 96 "
				           "-110 70 -60 6 -50 Z",
				           {outfit.lacquer, 10, 5});
				brush.ink("M -6 -60 R -62 -70 -84 -114 -68 -160 -84 -206 -46 -250 0 -234 46 -250 84 -206 68 -160 84 "
				          "-114 62 -70 6 -60",
				          5, Press::even, outfit.metal);
				drawMon(brush, person.clan.mon, {0, -156}, 46, outfit.metal, outfit.lacquer);
			} else {
				// Eleven slats fan out from -57.5 to 57.5 degrees. At the rim a step of 11.5
				// degrees is about 42 wide and a slat 44, so neighbours just overlap. For negative
				// odd i the remainder is -1, which still counts as true, so the colours alternate
				// across the middle.
				for (int i = -5; i <= 5; ++i)
					brush.body(Shape("M -4 0 L -22 -210 L 22 -210 L 4 0 Z").turned(i * 11.5),
					           {i % 2 ? outfit.second.lit(0.1) : outfit.second, 4, 0, {0x1d1a3a, 0.3}, 2});
				brush.body(Shape::circle({0, -140}, 42), {Color(0xc53a26), 5, 3});
			}
		});
	} else if (weapon == "staff") {
		hold(-3, [&] {
			drawShaft(brush, -440, 260, 14, wood, outfit);
			// The large ring gets its dark stroke of 15 here and its metal stroke of 9 after the
			// loop, which leaves a dark edge of 3 on both sides. The ring of 42 is only a thin
			// bright line within it.
			for (double r : {54.0, 42.0})
				brush.ink(Shape::circle({0, -496}, r, r * 1.15), r == 54 ? 15 : 3, Press::even,
				          r == 54 ? colors::ink : outfit.metal.lit(0.3));
			brush.ink(Shape::circle({0, -496}, 54, 62), 9, Press::even, outfit.metal);
			for (int s : {-1, 1})
				for (double y : {-480.0, -452.0}) {
					// Each small ring is finished, outline and metal, before the next begins. The
					// two on a side are 28 apart with a radius of 17, so the lower one visibly
					// overlaps the upper.
					brush.ink(Shape::circle({s * 56.0, y + 20}, 17), 8, Press::even);
					brush.ink(Shape::circle({s * 56.0, y + 20}, 17), 4, Press::even, outfit.metal);
				}
			drawGilded(brush, "M -9 -440 L -5 -520 L 0 -580 L 5 -520 L 9 -440 Z", outfit);
		});
	} else if (weapon == "baton") { // paper strips on a short rod
		hold(-14, [&] {
			// Thirteen strips start close together at the top and spread below. Outer ones hang
			// shorter by 8 a step: the middle strip ends near y = 0, the outermost near -48.
			for (int i = -6; i <= 6; ++i)
				brush.body(
				    Shape::through({{i * 2.0 - 4, -150},
				                    {i * 9.0 - 12, -110},
				                    {i * 15.0 - 10, 0.0 - std::abs(i) * 8},
				                    {i * 15.0 + 2, 2.0 - std::abs(i) * 8},
				                    {i * 9.0 + 2, -108},
				                    {i * 2.0 + 4, -150}},
				                   true),
				    {parts.has("redshaft") ? Color(0xc53a26) : outfit.metal.lit(0.35), 3, 0, {0x1d1a3a, 0.3}, 2});
			// Rod and knob follow the strips, to cover the place where their upper ends gather.
			brush.body("M -7 -160 L 7 -160 L 7 110 L -7 110 Z", {Color(0x2a2427), 3, 2});
			drawGilded(brush, Shape::circle({0, -162}, 12), outfit);
		});
	} else if (weapon == "kunai") {
		hold(-30, [&] {
			drawSteel(brush, "M -6 -46 L -20 -90 L 0 -220 L 20 -90 L 6 -46 Z", "M 0 -210 L 0 -50");
			brush.body("M -7 -50 L 7 -50 L 7 60 L -7 60 Z", {Color(0x5a2c1c), 3, 2});
			// The ring's upper edge, 74 - 15 = 59, meets the end of the handle at 60.
			brush.ink(Shape::circle({0, 74}, 15), 9, Press::even);
			brush.ink(Shape::circle({0, 74}, 15), 4.5, Press::even, steel);
		});
	} else if (weapon == "axe") {
		hold(-6, [&] {
			drawShaft(brush, -420, 200, 16, wood, outfit);
			const Shape blade =
			    "M 8 -400 L 40 -410 R 80 -440 100 -480 R 140 -380 110 -270 R 80 -310 40 -330 L 8 -336 Z";
			// The blade is written towards positive x and mirrored to the left, its temper line
			// with it; the short spike stays on the right.
			drawSteel(brush, blade.mirrored(), Shape("M 104 -460 R 126 -380 106 -290").mirrored());
			drawSteel(brush, "M 8 -392 L 44 -366 L 8 -344 Z", "M 34 -366 L 10 -366");
		});
	} else if (weapon == "scroll") {
		hold(-12, [&] {
			brush.body("M -16 -150 L 16 -150 L 16 110 L -16 110 Z", {Color(0x2f5a4a), 5, 4},
			           [&] { brush.fill("M -20 -40 L 20 -40 L 20 0 L -20 0 Z", outfit.metal); });
			for (double y : {-164.0, 112.0})
				brush.body(Shape::of({{-11, y}, {11, y}, {11, y + 14}, {-11, y + 14}}, true), {Color(0x5a2c1c), 3, 2});
		});
	}
	// Last of all, so that the fingers close over the grip. The turn made in hold has ended by
	// now, so the brush is only moved here and drawFist applies the lean itself.
	brush.inside([&] {
		brush.move(hand.x, hand.y);
		drawFist(brush, person, outfit, lean);
	});
}

} // namespace content
