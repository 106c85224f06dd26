/*
 * Paints headgear in two passes: drawHelmetBack lays the neck guard or cowl cloth behind the head,
 * drawHelmet everything in front. The "helmet" part picks the kind; band, crown, eboshi, cowl,
 * ninja, straw and hat each end in their own branch, and whatever falls through becomes a bowl
 * helmet with cords, side crests, flaps and visor. Crests are drawn around their own origin and
 * set in place by drawHelmet, whereas side crests use head coordinates. A missing part counts as
 * "ribbed" in hasHelmet and both passes, a default that must stay equal because drawHairFront
 * relies on hasHelmet.
 */
#include "content/maker/warlords/Helmet.h"

#include "content/maker/warlords/Face.h"
#include "content/maker/warlords/Mon.h"

#include <cmath>
#include <numbers>

namespace content {

namespace {

const Vec foot{-20, -74}; // where crests stand, in the middle of the visor

/// Crests grow from (0, 0) upwards; about 200 high and 240 wide.
void drawCrest(Brush& brush, const Person& person, const Outfit& outfit)
{
	// The name selects one branch, and a name that matches none draws nothing. Within a branch
	// later shapes lie on top, so the discs and bosses that hide the feet of blades come after
	// them.
	const std::string crest = person.parts.get("crest");
	auto gilded = [&](const Shape& shape) { drawGilded(brush, shape, outfit, 3); };
	// Shapes are given for the right half only. The mirrored copy goes first, so where both meet
	// in the middle the right one lies on top.
	auto pair = [&](const Shape& shape) {
		gilded(shape.mirrored());
		gilded(shape);
	};
	if (crest == "horns") { // broad blades that spread and turn in at the tips
		pair("M 4 -6 R 30 -14 54 -50 74 -110 98 -170 L 112 -206 L 92 -194 L 84 -208 R 66 -150 48 -90 26 -44 4 -28 Z");
		gilded(Shape::circle({0, -16}, 17));
	} else if (crest == "longhorns") {
		pair("M 4 -4 R 40 -12 70 -60 84 -130 82 -236 R 104 -150 98 -70 66 -18 30 6 4 8 Z");
		gilded("M -22 8 L -26 -24 L 0 -40 L 26 -24 L 22 8 Z");
	} else if (crest == "moon") { // a thin crescent, lying
		gilded("M -126 -112 R -110 -40 -60 0 0 12 60 0 110 -40 126 -112 R 98 -52 52 -24 0 -18 -52 -24 -98 -52 -126 "
		       "-112 Z");
	} else if (crest == "slantmoon") {
		gilded("M -78 -206 R -70 -90 -20 -12 60 8 120 6 160 -20 R 100 -22 40 -40 0 -84 -40 -130 -78 -206 Z");
	} else if (crest == "halfmoon") {
		gilded(Shape("M -76 -66 R -72 -20 -40 8 0 14 40 8 72 -20 76 -66 Z").moved(0, -6));
	} else if (crest == "sun") {
		gilded(Shape::circle({0, -74}, 58));
		brush.fill(Shape::circle({0, -74}, 46), Color(0xd8452c), Color(0xb02c1c));
		brush.ink(Shape::circle({0, -74}, 46), 2, Press::outline);
	} else if (crest == "rays") { // a halo of blades
		for (int i = -6; i <= 6; ++i) {
			// Blades shorten towards the sides: the middle one has length 150, the outermost,
			// turned by 84 degrees, 108. The point adds 14 more.
			const double length = 150 - std::abs(i) * 7;
			gilded(Shape::of({{-8, -30}, {-4, -length}, {0, -length - 14}, {4, -length}, {8, -30}}, true)
			           .turned(i * 14, {0, -16}));
		}
		// With a radius of 28 this disc hides the feet of the blades, which stay within about 24
		// of its centre, and gives the mon its ground.
		gilded(Shape::circle({0, -24}, 28));
		drawMon(brush, person.clan.mon, {0, -24}, 20, outfit.lacquer, outfit.metal);
	} else if (crest == "antlers") {
		pair("M 4 -2 R 40 -20 62 -60 66 -110 L 56 -160 L 70 -130 L 78 -104 R 92 -124 108 -172 R 108 -130 98 -92 86 -66 "
		     "L 130 -96 L 96 -44 R 66 -4 30 12 4 14 Z");
		gilded("M -18 12 L 0 -34 L 18 12 Z");
	} else if (crest == "flame") {
		const Shape flame = "M -40 8 R -70 -30 -62 -70 L -50 -56 R -56 -110 -26 -148 L -24 -116 R -8 -150 10 -196 R 16 "
		                    "-150 34 -132 L 38 -150 R 64 -110 52 -66 L 66 -76 R 72 -30 40 8 Z";
		Brush::Body red{Color(0xd4472b), 8, 4};
		brush.body(flame, red);
		gilded("M -24 8 R -36 -20 -24 -52 -8 -70 -2 -104 R 12 -72 26 -52 34 -20 22 8 Z");
	} else if (crest == "fan") {
		// Nine blades at steps of 14.5 degrees spread to 58 on each side. Each is about 15.4
		// degrees wide near its end, so neighbours overlap a little and leave no gap.
		for (int i = -4; i <= 4; ++i)
			gilded(Shape("M -4 0 L -17 -126 R 0 -134 17 -126 L 4 0 Z").turned(i * 14.5));
		brush.fill(Shape::circle({0, -88}, 27), Color(0xc53a26));
		brush.ink(Shape::circle({0, -88}, 27), 2.4, Press::outline);
		gilded(Shape::circle({0, 0}, 12));
	} else if (crest == "butterfly") {
		pair("M 4 -20 R 30 -80 80 -132 126 -126 124 -84 90 -52 R 120 -40 110 0 70 4 30 -6 4 -12 Z");
		for (int s : {-1, 1}) {
			brush.fill(Shape::circle({s * 88.0, -92}, 17), outfit.second);
			brush.ink(Shape::circle({s * 88.0, -92}, 17), 2, Press::outline);
			brush.ink(Shape::through({{s * 3.0, -30}, {s * 18.0, -100}, {s * 46.0, -150}}, false), 4, Press::lift,
			          outfit.metalDeep);
		}
		gilded("M -9 12 R -13 -20 0 -54 13 -20 9 12 Z");
	} else if (crest == "dragonfly") {
		pair("M 4 -60 R 60 -104 126 -104 L 140 -92 R 80 -70 4 -48 Z");
		pair("M 4 -44 R 60 -56 118 -44 L 126 -32 R 60 -26 4 -32 Z");
		gilded("M -8 -70 R -14 -86 0 -98 14 -86 8 -70 L 9 10 L -9 10 Z");
	} else if (crest == "wings") {
		// Counting down paints the feathers turned by 42, 26, 10 and then -6 degrees, so each lies
		// over the one before.
		for (int i = 3; i >= 0; --i)
			pair(Shape("M 4 0 R 40 -20 70 -70 96 -168 R 104 -90 80 -20 40 12 4 14 Z").turned(i * 16 - 6));
		gilded(Shape::circle({0, -6}, 20));
		drawMon(brush, person.clan.mon, {0, -6}, 14, outfit.lacquer, outfit.metal);
	} else if (crest == "swords") { // three upright blades, the middle one with a handle
		pair("M 6 -4 R 46 -20 58 -70 70 -168 R 86 -90 84 -30 44 8 6 12 Z");
		gilded("M -10 10 L -10 -150 L 0 -182 L 10 -150 L 10 10 Z");
		gilded("M -20 -18 L 20 -18 L 20 -4 L -20 -4 Z");
	} else if (crest == "clanmon") {
		gilded(Shape::circle({0, -62}, 52));
		drawMon(brush, person.clan.mon, {0, -62}, 42, outfit.lacquer, outfit.metal);
	} else if (crest == "maple") {
		gilded(Shape::circle({0, -70}, 10));
		// Scaling comes before turning, so each lobe shrinks along its own length: the middle one
		// is 132 long, the outermost, at 114 degrees, 92.4. The move comes last, so that all lobes
		// turn about the same foot.
		for (int i = -3; i <= 3; ++i)
			gilded(Shape("M -10 0 R -24 -60 0 -132 24 -60 10 0 Z")
			           .scaled(1, 1 - std::abs(i) * 0.1)
			           .turned(i * 38, {0, 0})
			           .moved(0, -20));
	} else if (crest == "waves") {
		pair(
		    "M 0 10 R 60 10 100 -30 98 -80 60 -96 44 -66 64 -50 R 52 -100 84 -128 122 -100 134 -40 90 20 30 30 0 26 Z");
		gilded("M -24 20 R -20 -40 0 -90 20 -40 24 20 Z");
	} else if (crest == "sign") {
		gilded("M -54 10 R -70 -60 -50 -116 0 -128 50 -116 70 -60 54 10 Z");
		// The person's "sign" part supplies the text; without it this character stands there.
		brush.write(person.parts.get("sign", "龍"), {0, -56}, {"Reggae One", 78, Color(0xb02c1c), 0, {}});
	} else if (crest == "spade") {
		gilded("M -16 10 L -12 -60 R -50 -80 -44 -130 0 -184 44 -130 50 -80 12 -60 L 16 10 Z");
	} else if (crest == "ball") {
		drawGilded(brush, "M -30 8 L -22 -16 L 22 -16 L 30 8 Z", outfit);
		brush.body(Shape::circle({0, -44}, 32), {Color(0x3f8f8a), 8, 6});
		brush.fill(Shape::circle({-11, -56}, 8), Color(0xffffff, 0.75));
	}
}

/// Crests at both sides of the bowl, in head places.
void drawSideCrests(Brush& brush, const Person& person, const Outfit& outfit)
{
	const std::string side = person.parts.get("side");
	// The way of painting is passed in because some shapes need a modelled body and others, like
	// the inside of the ears, a flat fill. Mirroring uses -3 since the head is not centred on 0:
	// the visor spans x = -110 to 104.
	auto pair = [&](const Shape& shape, const std::function<void(const Shape&)>& draw) {
		draw(shape.mirrored(-3));
		draw(shape);
	};
	if (side == "bullhorns") {
		pair("M 74 -108 R 130 -112 176 -160 178 -236 R 206 -170 190 -96 136 -62 84 -66 Z", [&](const Shape& shape) {
			brush.body(shape, {Color(0x3a2f2d), 8, 5});
		});
	} else if (side == "ears") {
		pair("M 44 -150 R 56 -230 96 -318 124 -324 134 -300 R 130 -220 110 -150 84 -112 Z", [&](const Shape& shape) {
			brush.body(shape, {outfit.lacquer, 8, 5});
		});
		// The inner ears follow as a second pair, smaller than the outer ones, so that a lacquered
		// edge stays visible around them.
		pair("M 66 -160 R 76 -230 104 -292 114 -290 R 112 -220 92 -150 Z",
		     [&](const Shape& shape) { brush.fill(shape, outfit.second); });
	} else if (side == "feathers") {
		// Four feathers fan out about (84, -92) at -4, 11, 26 and 41 degrees, the outfit's second
		// colour alternating with off-white and starting with the second colour.
		for (int i = 0; i < 4; ++i)
			pair(Shape("M 80 -100 R 120 -150 140 -220 132 -290 R 166 -230 160 -140 96 -84 Z")
			         .turned(i * 15 - 4, {84, -92}),
			     [&](const Shape& shape) {
				     brush.body(shape, {i % 2 ? Color(0xf4eee0) : outfit.second, 7, 3});
			     });
	} else if (side == "antlers") {
		pair("M 80 -112 R 120 -130 140 -180 136 -240 L 152 -200 L 160 -186 R 180 -210 190 -258 R 194 -200 176 -160 L "
		     "214 -178 L 166 -124 R 130 -84 86 -82 Z",
		     [&](const Shape& shape) {
			     brush.body(shape, {Color(0x8d5c2e), 7, 4});
		     });
	} else if (side == "plume") {
		// The plume is a single shape that falls to one side, so it does not go through pair.
		const Shape plume =
		    "M 0 -168 R 40 -230 110 -250 160 -210 190 -140 176 -40 200 40 R 150 20 130 -60 120 -130 80 -160 30 -150 Z";
		brush.body(plume, {Color(0xf4eee0), 10, 0}, [&] {
			for (int i = 0; i < 5; ++i)
				brush.ink(Shape::through({{20.0 + i * 8, -170.0 + i * 2},
				                          {110.0 + i * 9, -220.0 + i * 14},
				                          {160.0 + i * 3, -60},
				                          {186, 20}},
				                         false),
				          2.2, Press::swell, Color(0xb9ad98));
		});
	}
}

void drawCords(Brush& brush, const Person& person)
{
	static const std::pair<std::string_view, Color> colors[] = {
	    {"red", 0xc53a26}, {"white", 0xefe8d8}, {"violet", 0x7d57a0}, {"blue", 0x3c6ea0}, {"gold", 0xd9a63a}};
	const Color cord = choose(colors, person.parts.get("cord", "red"));
	const Shape left = "M -92 -34 R -90 30 -74 84 -38 116 -22 124";
	const Shape right = "M 86 -34 R 82 30 62 84 12 118 -20 124";
	// Each rope is stroked 11 wide and then 6.6 wide in the cord's colour, which leaves an outline
	// of 2.2 on each side. The tails below use the same widths so that they match.
	for (const Shape& rope : {left, right}) {
		brush.ink(rope, 11, Press::even);
		brush.ink(rope, 6.6, Press::even, cord);
	}
	for (int i = 0; i < 2; ++i) {
		// Both tails start at (-22, 124), where the left rope ends, and part from there: one
		// passes x = -34, the other x = -8.
		const Shape tail = Shape::through({{-22, 124}, {-34.0 + i * 26, 146}, {-30.0 + i * 20, 178}}, false);
		brush.ink(tail, 11, Press::even);
		brush.ink(tail, 6.6, Press::even, cord);
	}
	// The knot is painted last because it hides the place where ropes and tails meet.
	brush.body("M -36 114 R -20 108 -6 114 -4 128 -20 136 -36 128 Z", {cord, 4, 2});
}

void drawBowl(Brush& brush, const Person& person, const Outfit& outfit, const std::string& kind)
{
	const Color lacquer = outfit.lacquer;
	Brush::Body look{lacquer, 16, 5};
	// Tall, peach and shell have outlines of their own and return early, so they get neither ribs
	// nor the gilded knob at the end.
	if (kind == "tall") {
		brush.body(
		    "M -100 -50 R -98 -110 -84 -190 -50 -270 10 -318 80 -322 R 60 -280 96 -190 100 -110 98 -50 Z", look, [&] {
			    brush.fill("M -74 -90 R -66 -180 -30 -256 20 -296 R -10 -240 -40 -170 -46 -90 Z", lacquer.lit(0.3));
			    brush.ink("M -100 -96 R 0 -120 100 -96", 9, Press::even, outfit.metal);
		    });
		return;
	}
	if (kind == "peach") {
		brush.body("M -104 -46 R -114 -100 -88 -158 -44 -196 -6 -244 32 -196 80 -158 104 -100 100 -46 Z", look, [&] {
			brush.fill("M -82 -80 R -84 -130 -50 -170 -24 -196 R -44 -150 -52 -110 -52 -76 Z", lacquer.lit(0.34));
			brush.ink("M -22 -60 R -26 -150 -6 -240", 4, Press::swell);
		});
		return;
	}
	if (kind == "shell") {
		brush.body("M -106 -46 R -112 -96 -92 -140 -60 -166 -44 -214 -4 -250 34 -288 R 36 -230 66 -190 92 -140 104 -96 "
		           "100 -46 Z",
		           look, [&] {
			           for (int i = 0; i < 4; ++i)
				           brush.ink(Shape::through({{-120.0 + i * 26, -74.0 - i * 46},
				                                     {-20.0 + i * 10, -104.0 - i * 44},
				                                     {110.0 - i * 20, -92.0 - i * 48}},
				                                    false),
				                     4.6, Press::swell);
			           brush.fill("M -80 -80 R -80 -110 -60 -140 L -40 -130 R -54 -104 -54 -80 Z", lacquer.lit(0.34));
		           });
		return;
	}
	// Every other name lands here. Only "wide" changes the outline, and top has to agree with its
	// highest point, because the ribs run together there and the knob sits on it.
	const Shape bowl = kind == "wide" ? Shape("M -112 -44 R -122 -96 -92 -146 -8 -160 78 -146 112 -96 106 -44 Z")
	                                  : Shape("M -104 -44 R -112 -100 -78 -158 -6 -180 66 -158 104 -100 100 -44 Z");
	const double top = kind == "wide" ? -160 : -180;
	brush.body(bowl, look, [&] {
		if (kind == "smooth") {
			brush.fill("M -84 -76 R -84 -120 -54 -150 -20 -164 R -46 -130 -54 -104 -54 -72 Z", lacquer.lit(0.36));
			// This leaves only the callback: a smooth bowl skips ribs and bands but still gets its
			// knob.
			return;
		}
		// ribs from the rim to the top, as they lie on a ball that is turned a little
		for (int i = -6; i <= 6; ++i) {
			// The sine crowds the ribs towards the sides as on a real ball, and -11.5 degrees
			// turns it. For i = 0 the sine is about -0.2, so the rib starts at x = -25; the next
			// starts near 1.5. The last two start near 89 and 99, only 10 apart.
			const double angle = i * 14.5 - 11.5, x = std::sin(angle * std::numbers::pi / 180);
			const Shape rib =
			    Shape::through({{-4 + x * 106, -46}, {-5 + x * 102, -100}, {-6 + x * 70, -150}, {-10, top}}, false);
			// The light stroke lies 2.5 to the left and goes first, so the dark rib covers its
			// inner edge and leaves a lit rim.
			brush.ink(rib.moved(-2.5, 0), 3.4, Press::even, lacquer.lit(0.4));
			brush.ink(rib, 2.6, Press::even);
		}
		// From rarity 4 on, three ribs are traced again as metal bands. Angle and points repeat
		// the formula above, so a change to the ribs has to be made here too, or the bands leave
		// them.
		if (person.rarity >= 4)
			for (int i : {-3, 0, 3}) {
				const double x = std::sin((i * 14.5 - 11.5) * std::numbers::pi / 180);
				brush.ink(
				    Shape::through({{-4 + x * 106, -46}, {-5 + x * 102, -100}, {-6 + x * 70, -150}, {-10, top}}, false),
				    7, Press::land, outfit.metal);
			}
	});
	drawGilded(brush, Shape::circle({-10, top + 3}, 15, 8), outfit);
}

} // namespace

// Tells whether the headgear hides the hair. Band, crown and eboshi answer false although
// drawHelmet paints them, because the full hair is still drawn with them. A person without a
// "helmet" part counts as covered.
bool hasHelmet(const Person& person)
{
	const std::string kind = person.parts.get("helmet", "ribbed");
	return kind != "none" && kind != "band" && kind != "crown" && kind != "eboshi";
}

void drawHelmetBack(Brush& brush, const Person& person, const Outfit& outfit)
{
	const std::string kind = person.parts.get("helmet", "ribbed");
	// Hat, straw and ninja hood cover the hair but have no neck guard, so they need a test of
	// their own besides hasHelmet.
	if (!hasHelmet(person) || kind == "hat" || kind == "straw" || kind == "ninja")
		return;
	if (kind == "cowl") {
		brush.body("M -96 -60 R -124 20 -126 110 -170 216 -120 250 L 110 250 R 160 216 118 110 116 20 92 -60 Z",
		           {Color(0xf0e9da), 14, 0});
		return;
	}
	// A dark backing without a line closes the space between the two sides of the guard, which are
	// laid over it.
	brush.body("M -100 -60 R -130 20 -150 60 -172 96 L -80 150 L 70 150 L 162 96 R 142 60 122 20 94 -60 Z",
	           {outfit.lacquer.shaded(0.5), 0, 0});
	Outfit guard = outfit;
	// The guard follows the armour, but knows just two patterns: any armour other than "laced"
	// gives "plates".
	const std::string plates = person.parts.get("armour", "laced") == "laced" ? "laced" : "plates";
	drawPlates(brush, {{-108, -64}, {-76, -64}, {-92, 132}, {-206, 92}, 6, 4}, 5, plates, guard);
	drawPlates(brush, {{70, -64}, {102, -64}, {198, 92}, {84, 132}, 6, 4}, 5, plates, guard);
}

void drawHelmet(Brush& brush, const Person& person, const Outfit& outfit)
{
	const Parts& parts = person.parts;
	const std::string kind = parts.get("helmet", "ribbed");
	// Puts the crest's origin on the given point, so a crest stands there whatever its size. At
	// 0.6 a crest 200 high becomes 120, at 1.1 it becomes 220. The small turn goes with the
	// slightly turned head.
	auto crest = [&](Vec at, double size) {
		brush.inside([&] {
			brush.move(at.x, at.y);
			brush.scale(size, size);
			brush.turn(-3);
			drawCrest(brush, person, outfit);
		});
	};
	if (kind == "none")
		return;
	if (kind == "band") {
		// The "band" part gives the colour and is separate from the helmet kind "band"; anything
		// but white or red falls back to the outfit's second colour.
		const Color cloth = parts.is("band", "white") ? Color(0xf2ebdc)
		                    : parts.is("band", "red") ? Color(0xc53a26)
		                                              : outfit.second;
		brush.body("M -86 -66 R -50 -84 -16 -88 40 -84 86 -62 L 86 -38 R 40 -58 -16 -62 -52 -58 -87 -42 Z",
		           {cloth, 5, 3});
		if (parts.has("plate")) {
			drawGilded(brush, "M -58 -88 R -18 -96 24 -88 L 22 -54 R -18 -62 -56 -54 Z", outfit);
			drawMon(brush, person.clan.mon, {-18, -74}, 14, outfit.lacquer, outfit.metal);
		}
		if (parts.has("crest"))
			crest({-18, -86}, 0.6);
		return;
	}
	if (kind == "crown") {
		drawGilded(brush, "M -84 -78 R -50 -94 -18 -98 34 -94 82 -74 L 82 -62 R 36 -80 -18 -84 -52 -80 -84 -66 Z",
		           outfit);
		crest({-18, -94}, 0.62);
		for (int s : {-1, 1})
			for (int i = 0; i < 3; ++i) {
				// Three strings hang on each side, each longer and further out than the last. For
				// s = 1 and i = 2 the string ends at (100, 44), and its bead of radius 5 is
				// centred at (100, 48), so the two touch.
				const Shape string = Shape::through(
				    {{s * 82.0 - 4, -66}, {s * (90.0 + i * 6) - 4, -30}, {s * (86.0 + i * 9) - 4, 20.0 + i * 12}},
				    false);
				brush.ink(string, 2, Press::even, outfit.metalDeep);
				brush.body(Shape::circle({s * (86.0 + i * 9) - 4, 24.0 + i * 12}, 5), {Color(0xc53a26), 2, 1});
			}
		return;
	}
	if (kind == "eboshi") {
		brush.body("M -74 -70 R -80 -130 -70 -200 -30 -250 30 -262 64 -236 R 50 -200 70 -130 72 -66 R 0 -92 -74 -70 Z",
		           {Color(0x2b2527), 14, 6}, [&] {
			           brush.ink("M -40 -240 R -20 -190 10 -160 60 -150", 4, Press::swell, Color(0x5a4f50));
			           brush.ink("M -70 -130 R -20 -150 66 -130", 3, Press::swell, Color(0x5a4f50));
		           });
		// The cord covers the lower edge of the cap; its second, narrower stroke leaves an outline
		// of 1.7 on each side.
		brush.ink("M -82 -64 R -20 -90 84 -60", 8, Press::even);
		brush.ink("M -82 -64 R -20 -90 84 -60", 4.6, Press::even, colors::white);
		return;
	}
	if (kind == "cowl") {
		const Color cloth = 0xf3ecdd;
		// One closed path runs around the outside and back along the inner edge, which leaves the
		// face open without cutting a hole.
		brush.body(
		    "M -98 250 R -130 210 -112 120 -104 20 -112 -60 -88 -130 -6 -158 78 -130 104 -60 100 20 104 120 124 210 92 "
		    "250 R 60 190 72 130 78 40 72 -30 50 -66 -16 -76 -62 -66 -82 -30 -86 40 -78 110 -40 142 -58 190 -98 250 Z",
		    {cloth, 14, 0}, [&] {
			    brush.ink("M -60 -130 R -84 -60 -94 30", 4, Press::swell, cloth.shaded(0.35));
			    brush.ink("M 40 -134 R 82 -60 88 40 88 140", 4, Press::swell, cloth.shaded(0.35));
			    brush.ink("M -10 -150 R -30 -110 -60 -80", 3.4, Press::swell, cloth.shaded(0.35));
		    });
		crest({-18, -84}, 0.6);
		return;
	}
	if (kind == "ninja") {
		const Color cloth = outfit.cloth.shaded(0.45);
		// Hood and mask are two separate bodies, and the gap between them, roughly from y = -50 to
		// 40 in the middle, leaves the eyes free.
		brush.body("M -92 -30 R -104 -90 -74 -142 -4 -156 66 -142 96 -90 90 -30 R 40 -52 -18 -56 -62 -52 -92 -30 Z",
		           {cloth, 12, 5});
		brush.body("M -90 24 R -50 44 -24 46 30 44 88 20 R 92 80 60 130 0 144 -60 130 -88 80 Z", {cloth, 10, 4}, [&] {
			brush.ink("M -80 60 R -20 84 70 50", 3, Press::swell, cloth.shaded(0.4));
			brush.ink("M -70 96 R -10 118 60 84", 3, Press::swell, cloth.shaded(0.4));
		});
		drawGilded(brush, "M -58 -92 R -18 -100 24 -92 L 22 -56 R -18 -64 -56 -56 Z", outfit);
		drawMon(brush, person.clan.mon, {-18, -77}, 14, outfit.lacquer, outfit.metal);
		crest({-18, -92}, 0.55);
		return;
	}
	if (kind == "straw" || kind == "hat") {
		const bool straw = kind == "straw";
		const Color top = straw ? Color(0xc99a55) : outfit.lacquer;
		brush.body(
		    straw
		        ? "M -214 -26 R -120 -110 -50 -172 -6 -186 40 -172 110 -110 206 -26 R 100 -66 -6 -74 -112 -66 -214 -26 "
		          "Z"
		        : "M -176 -40 R -100 -100 -50 -134 -6 -142 40 -134 96 -100 168 -40 R 80 -70 -6 -76 -90 -70 -176 -40 Z",
		    {top, 14, 6}, [&] {
			    // Straw gets 19 stalks that run from the peak at (-6, -186) to points 26 apart; a
			    // lacquered hat carries the mon instead. Metal and lacquer change places compared
			    // with the gilded plates, since the ground here is lacquer.
			    if (straw)
				    for (int i = -9; i <= 9; ++i)
					    brush.ink(Shape::of({{-6, -186}, {-6.0 + i * 26, -20}}, false), 2, Press::land,
					              top.shaded(0.45));
			    else
				    drawMon(brush, person.clan.mon, {-18, -106}, 20, outfit.metal, outfit.lacquer);
		    });
		// Here the cords come after the hat and lie over it, unlike on bowl helmets. Hats return
		// without crest or side crests.
		drawCords(brush, person);
		return;
	}

	drawCords(brush, person);
	// Side crests come before the bowl so that it covers their roots.
	drawSideCrests(brush, person, outfit);
	// Rays and wings spread wide and stand behind the bowl, so they are painted before it and 10
	// higher, at (-20, -84). The same flag holds them back at the end, so a crest is painted only
	// once.
	const bool behind = parts.is("crest", "rays") || parts.is("crest", "wings");
	if (behind)
		crest(foot + Vec{0, -10}, 1.1);
	drawBowl(brush, person, outfit, kind);
	// turned-back ends of the neck guard
	for (const bool right : {false, true}) {
		// The flaps have two outlines instead of a mirrored one, because the turned head shows the
		// left one wider: 72 against 68.
		const Shape flap = right ? Shape("M 92 -74 R 124 -92 160 -86 L 150 -28 R 122 -18 92 -34 Z")
		                         : Shape("M -98 -74 R -132 -92 -170 -86 L -160 -28 R -130 -18 -98 -34 Z");
		brush.body(flap, {outfit.lacquer.lit(0.06), 6, 0});
		// The metal line follows the outline 4 further in, so a lacquered edge remains outside it.
		brush.ink(flap.grown(-4), 3, Press::even, outfit.metal);
		drawMon(brush, person.clan.mon, {right ? 124.0 : -134.0, -56}, 17, outfit.metal, outfit.lacquer.lit(0.06));
	}
	// visor
	const Shape visor = "M -106 -60 R -60 -82 -18 -88 40 -82 100 -60 L 104 -36 R 50 -54 -18 -60 -64 -54 -110 -36 Z";
	// The visor follows bowl and flaps because it overlaps the lower edge of the bowl and the
	// inner ends of the flaps.
	brush.body(visor, {outfit.lacquer.lit(0.08), 0, 5});
	brush.ink("M -108 -40 R -62 -58 -18 -64 48 -58 102 -40", 5, Press::even, outfit.metal);
	brush.ink("M -109 -37 R -63 -55 -18 -61 49 -55 103 -37", 2, Press::even);
	// The foot at y = -74 lies on the visor, which spans about -88 to -60 there, so these crests
	// must follow it or lose their lower ends.
	if (!behind)
		crest(foot, 1.1);
}

} // namespace content
