/*
 * Draws the head of a warlord from named parts: neck, face, mask and beard, each through its own
 * function. Places count from between the eyes with y running down, and what lies on the front is
 * written as if seen straight on, paired parts for the right side and mirrored for the left. A
 * bend through turnHead then turns it all towards the left of the picture, so mirroring has to
 * come before turning. The outline of the head follows a gentler shift of its own. Tables give
 * shapes and colours by name, with defaults chosen by woman, child, young and old.
 */
#include "content/maker/warlords/Face.h"

#include "content/maker/warlords/Helmet.h"

#include <cmath>

namespace content {

namespace {

// Sine and cosine of one turn, about 11.5 degrees, so they must change together. The face is taken
// as an upright cylinder of this radius.
const double angleSine = 0.2, angleCosine = 0.98, radius = 96;

// Heights of the corners and lids around y 0, negative above it, and the radius of the iris. Where
// outer is less than inner, as -7 against 6 for sharp, the eye slants up towards the temple.
struct Eyes {
	double inner, outer, top, bottom, iris;
};

// Wink repeats the numbers of bright for the eye that stays open. Closed and smile need no row,
// since drawEyeAndBrow sends them to drawClosedEye.
const std::pair<std::string_view, Eyes> eyeKinds[] = {
    {"sharp", {6, -7, -10, 7, 9}},      {"fierce", {6, -9, -8, 8, 7.5}},  {"calm", {3, -1, -8, 6, 8}},
    {"bright", {6, -4, -17, 11, 12.5}}, {"wink", {6, -4, -17, 11, 12.5}}, {"wide", {5, -3, -20, 13, 8.5}},
    {"gentle", {4, 1, -13, 8, 10.5}},   {"narrow", {3, -8, -6, 4, 7}},    {"round", {4, -3, -14, 11, 8}},
};

struct Skin {
	Color base, shade, deep, line, lip;
};

const std::pair<std::string_view, Skin> skins[] = {
    {"warm", {0xf3cfa8, 0xd59a70, 0xad6c49, 0x5a2c1c, 0xb0604a}},
    {"fair", {0xfbe6d0, 0xeebc9c, 0xcf8a6c, 0x7a3a2c, 0xc8503f}},
    {"tan", {0xdfa879, 0xb97a50, 0x8f5636, 0x4c2618, 0x97503a}},
    {"pale", {0xefe9e0, 0xc3bccb, 0x9389a3, 0x4a3c52, 0x8e5f78}},
    {"red", {0xe09a72, 0xb8633f, 0x8b3f28, 0x4a1d14, 0x8e3a2a}},
};

/// By the kind of the jaw.
const std::pair<std::string_view, const char*> outlines[] = {
    {"firm", "M -78 -70 R -80 -30 -77 4 -72 40 -56 78 -26 106 0 113 26 106 57 80 74 42 80 4 82 -30 78 -70 0 -110 Z"},
    {"fine", "M -74 -70 R -75 -30 -73 4 -66 38 -44 74 -18 99 0 106 18 99 45 76 67 40 76 4 78 -30 74 -70 0 -110 Z"},
    {"child", "M -80 -70 R -86 -20 -88 20 -82 52 -58 82 -24 97 0 99 24 97 59 82 84 52 90 20 88 -20 80 -70 0 -110 Z"},
    {"slim", "M -76 -70 R -77 -30 -75 4 -68 42 -48 79 -20 105 0 111 20 105 49 80 70 43 78 4 80 -30 76 -70 0 -110 Z"},
    {"broad", "M -80 -70 R -83 -30 -82 8 -80 44 -68 84 -36 111 0 117 36 111 69 86 83 46 86 6 86 -30 80 -70 0 -110 Z"},
    {"gaunt", "M -77 -70 R -79 -30 -78 2 -66 36 -54 76 -25 110 0 118 25 110 54 78 69 38 79 2 80 -30 76 -70 0 -110 Z"},
    {"round", "M -78 -70 R -82 -30 -83 10 -82 46 -68 82 -34 104 0 109 34 104 69 84 84 48 85 10 84 -30 78 -70 0 -110 Z"},
};

/// An inner end, a bow and an outer end.
const std::pair<std::string_view, const char*> browKinds[] = {
    {"thick", "M 9 -19 R 22 -30 44 -38 70 -27 48 -33 26 -23 11 -13 Z"},
    {"thin", "M 13 -26 R 30 -35 48 -38 68 -30 48 -35 30 -31 Z"},
    {"short", "M 22 -34 R 36 -42 56 -36 54 -30 38 -34 24 -27 Z"},
    {"angry", "M 6 -9 R 22 -25 46 -38 74 -36 50 -29 28 -14 9 -2 Z"},
    {"flame", "M 6 -10 R 20 -28 42 -38 L 50 -50 R 52 -40 58 -40 L 72 -52 R 72 -34 60 -29 40 -26 24 -13 10 -3 Z"},
    {"bushy", "M 6 -14 R 18 -30 44 -42 66 -34 L 82 -22 R 70 -22 62 -21 L 66 -14 R 50 -22 30 -20 10 -7 Z"},
    {"round", "M 24 -50 R 34 -57 48 -55 53 -47 42 -42 28 -44 Z"},
    {"sad", "M 10 -30 R 28 -35 50 -30 70 -18 48 -25 28 -29 11 -25 Z"},
};

const std::pair<std::string_view, Color> irises[] = {
    {"brown", 0x5a3322}, {"amber", 0xb8741c}, {"blue", 0x3a6f94}, {"red", 0xa82c20}, {"green", 0x4d7a46}};

// A named skin goes before the default. The reference points into the static table, so it stays
// valid.
const Skin& getTones(const Person& person)
{
	return choose(skins, person.parts.get("skin", person.parts.has("woman") ? "fair" : "warm"));
}

} // namespace

Color getSkin(const Person& person)
{
	return getTones(person).base;
}

// Puts the point on the cylinder, depth further out, and turns it: x becomes 0.98 x - 0.2 z. With
// depth 0 the middle of the face goes from 0 to -19.2 and x 96 to about 94; each unit of depth
// adds 0.2 to the left. Beyond the radius the root would be taken of a negative number, so max
// holds it at 0. Heights stay as they are.
Vec turnHead(Vec p, double depth)
{
	const double z = std::sqrt(std::max(0.0, radius * radius - p.x * p.x)) + depth;
	return {p.x * angleCosine - z * angleSine, p.y};
}

void drawNeck(Brush& brush, const Person& person)
{
	const Skin skin = getTones(person);
	const bool woman = person.parts.has("woman");
	// The neck starts at y 40, well above the chins in outlines, which lie between 99 and 118, so
	// head and neck overlap without a gap. Below the shoulders it narrows to a wedge.
	const Shape neck =
	    woman ? Shape("M -42 40 L -44 110 R -50 146 -66 170 L -20 260 L 8 260 L 56 170 R 42 146 34 110 L 38 40 Z")
	          : Shape("M -56 40 L -58 104 R -62 142 -78 170 L -20 260 L 8 260 L 68 170 R 54 142 48 104 L 52 40 Z");
	Brush::Body flesh{skin.base, 7, 0, skin.shade, 3, Color(0x2c1712)};
	brush.body(neck, flesh, [&] {
		brush.fill(woman ? "M -60 60 L 60 60 L 44 122 R 4 150 -34 136 -52 112 Z"
		                 : "M -70 60 L 70 60 L 62 122 R 10 164 -40 146 -66 118 Z",
		           skin.shade);
		brush.ink("M -34 150 R -22 180 -12 206", 2.2, Press::swell, skin.deep);
		brush.ink("M 24 150 R 12 180 2 206", 2.2, Press::swell, skin.deep);
	});
}

namespace {

/// A face in the making: each part in a function of its own.
class FaceMaker {
public:
	FaceMaker(Brush& brush, const Person& person) : brush_(brush), person_(person) {}

	// Belongs outside the bend, since it maps its shapes itself; drawFace calls the other public
	// drawings within one.
	void drawHead();
	/// What lies on the front: -1 is the left side of the picture, 1 the right.
	void drawEyeAndBrow(int s);
	void drawNose();
	void drawMouth();
	void drawLines();
	void drawScar();
	void drawPaint();

private:
	void drawClosedEye(int s, double bow);
	void drawOpenEye(int s, const Eyes& eyes);
	void drawBrow(int s);

	// Brush and person are kept by reference and must outlive the maker. The fields after them are
	// built from person_ and parts_ in the order of declaration, so that order must stay.
	Brush& brush_;
	const Person& person_;
	const Parts& parts_ = person_.parts;
	const Skin skin_ = getTones(person_);
	const bool woman_ = parts_.has("woman"), young_ = parts_.has("young"), old_ = parts_.has("old"),
	           child_ = parts_.has("child");
};

// Both eyes are equal until the turn makes them differ: between the corners at 15 and 57 the right
// eye grows from 42 to about 45 wide, while the left shrinks to about 38.
Shape onSide(int s, const Shape& shape)
{
	return s < 0 ? shape.mirrored() : shape;
}

void FaceMaker::drawHead()
{
	// The outline turns less than what lies on the front: the far cheek comes out, the near one reaches the ear.
	auto side = [&](Vec p) {
		// Above y -50 only the 3 on the left side applies; from y 110 down the shift is the full
		// 19, close to the 19.2 that turnHead gives the middle of the face. For the firm jaw at y
		// 4, x -77 goes to about -86.4 and 80 to about 73.6.
		const double down = std::clamp((p.y + 50) / 160, 0.0, 1.0);
		return Vec{p.x - 19 * down - (p.x < 0 ? 3 : 0), p.y};
	};
	const std::string jaw = parts_.get("jaw", child_ ? "child" : woman_ ? "fine" : young_ ? "slim" : "firm");
	const Shape face = Shape(choose(outlines, jaw)).map(side);

	Brush::Body flesh{skin_.base};
	flesh.shadeColor = skin_.shade;
	flesh.line = 3.4;
	flesh.lineColor = Color(0x2c1712);

	// near ear
	brush_.body("M 74 -16 R 84 -26 94 -16 92 4 86 24 76 30 Z", flesh);
	brush_.ink("M 79 -8 R 87 -12 87 2 81 16", 1.8, Press::swell, skin_.line);

	// The ear is drawn first so that the face covers its inner edge. The face goes without a line
	// here, because its contour is inked after the patches of shade and blush, which would
	// otherwise paint over it.
	flesh.shade = 0;
	flesh.line = 0;
	brush_.body(face, flesh, [&] {
		// The side away from the light, from temple to jaw, and under the cheekbone.
		brush_.fill(Shape("M 90 -110 L 90 130 L -10 130 R 26 100 48 74 54 44 62 10 56 -30 60 -110 Z").map(side),
		            skin_.shade);
		if (!woman_ && !young_)
			brush_.fill(Shape("M -90 20 R -66 34 -56 60 -46 90 L -90 100 Z").map(side), skin_.shade.withAlpha(0.6));
		if (woman_ || young_ || child_ || parts_.has("blush")) {
			const Color blush(0xe8694c, woman_ || child_ ? 0.17 : 0.09);
			// No bend is set here, so the centres are turned by hand: -47 goes to about -62.8 and
			// 44 to about 26.1. The spots themselves keep their shape.
			brush_.fill(Shape::circle(turnHead({-47, 35}), 17, 11), blush);
			brush_.fill(Shape::circle(turnHead({44, 35}), 18, 11), blush);
		}
		if (hasHelmet(person_) && !parts_.is("helmet", "cowl")) {
			brush_.fill("M -110 -110 L 110 -110 L 110 -20 R 50 -38 -18 -42 -70 -34 -110 -20 Z",
			            skin_.deep.withAlpha(0.55));
			if (!woman_) { // hair at the temples
				brush_.fill(Shape("M -82 -60 L -62 -60 R -66 -20 -72 10 L -82 16 Z").map(side), Color(0x2a2123));
				brush_.fill(Shape("M 62 -60 L 90 -60 L 88 22 R 74 6 70 -20 Z").map(side), Color(0x2a2123));
			}
		}
		if (parts_.has("flushed"))
			brush_.fill(Shape("M -90 8 R -50 2 -12 22 30 2 84 8 R 80 50 36 56 2 50 -40 58 -84 50 Z").map(side),
			            Color(0xd2452c, 0.17));
	});
	brush_.ink(face, 3.6, Press::outline, flesh.lineColor);
}

void FaceMaker::drawEyeAndBrow(int s)
{
	// the hollow between brow and eye
	if (!woman_)
		brush_.fill(
		    onSide(s, Shape::through(
		                  {{10, 12}, {14, -12}, {34, -20}, {58, -18}, {50, -12}, {34, -14}, {20, -4}, {15, 10}}, true)),
		    skin_.shade.withAlpha(0.8));
	// A patch takes the place of eye, wrinkles and brow alike, hence the return. Left and right
	// mean the sides of the picture.
	if ((parts_.is("patch", "left") && s < 0) || (parts_.is("patch", "right") && s > 0)) {
		brush_.ink(onSide(s, "M -30 -54 L 36 -4 L 92 34"), 4, Press::even, Color(0x1d1616));
		brush_.body(onSide(s, "M 12 -12 R 36 -22 62 -12 60 8 38 22 14 8 Z"), {Color(0x2a2022), 5, 3});
		return;
	}
	const std::string kind = parts_.get("eyes", woman_ || child_ ? "bright" : old_ ? "calm" : "sharp");
	// Wink closes the right eye alone. The bow of 7 lets the middle of a closed lid hang down to y
	// 9, while -9 lifts it to -7 for the arch of a smile or wink.
	if (kind == "closed" || kind == "smile" || (kind == "wink" && s > 0))
		drawClosedEye(s, kind == "closed" ? 7 : -9);
	else
		drawOpenEye(s, choose(eyeKinds, kind));
	if (old_) {
		brush_.ink(onSide(s, "M 18 17 R 32 23 48 18"), 2, Press::swell, skin_.deep);
		brush_.ink(onSide(s, "M 64 -2 R 70 0 75 -4"), 1.8, Press::lift, skin_.deep);
		brush_.ink(onSide(s, "M 64 4 R 70 9 74 8"), 1.8, Press::lift, skin_.deep);
	}
	drawBrow(s);
}

void FaceMaker::drawClosedEye(int s, double bow)
{
	brush_.ink(onSide(s, Shape::through({{15, 2}, {36, 2 + bow}, {58, -2}}, false)), 5, Press::swell);
	brush_.ink(onSide(s, Shape::through({{50, 2}, {60, -2}, {65, -8}}, false)), 3, Press::lift);
}

void FaceMaker::drawOpenEye(int s, const Eyes& eyes)
{
	const double gaze = -1.5;
	const Vec inner{15, eyes.inner}, outer{57, eyes.outer};
	// The upper lid from inner to outer corner serves three times: as the top of the eyeball, as
	// the shadow on it and as the lash line. For sharp it passes through (15, 6), (25, -7.2), (39,
	// -10), (51, -8.3) and (57, -7).
	const std::vector<Vec> lid{
	    inner, {25, eyes.top * 0.72}, {39, eyes.top}, {51, eyes.top * 0.62 + eyes.outer * 0.3}, outer};
	std::vector<Vec> ball = lid;
	// The lower points are added from the outer side back to the inner, so that the closed outline
	// goes round without crossing itself.
	ball.push_back({46, eyes.bottom * 0.85});
	ball.push_back({32, eyes.bottom});
	const Shape white = onSide(s, Shape::through(ball, true));
	brush_.fill(white, Color(0xfffaf0));
	brush_.inside([&] {
		brush_.clip(white);
		// The gaze is added after the side is chosen, so both eyes look the same way, with centres
		// at 35.5 and -38.5. The highlight is not mirrored either and sits at the upper left in
		// both.
		const double x = s * 37 + gaze, y = (eyes.top + eyes.bottom) * 0.5 + 0.5;
		const Color iris = choose(irises, parts_.get("iris", "brown"));
		brush_.fill(Shape::circle({x, y}, eyes.iris, eyes.iris * 1.12), Color(0x1b1011));
		brush_.fill(Shape::circle({x, y + 1.2}, eyes.iris - 1.9, eyes.iris * 1.05 - 1.6), Color(0x2a1614), iris);
		brush_.fill(Shape::circle({x, y}, eyes.iris * 0.42), Color(0x100808));
		brush_.fill(Shape::circle({x - eyes.iris * 0.4, y - eyes.iris * 0.42}, eyes.iris * 0.27), Color(0xffffff));
		// the lid's shadow on the ball
		brush_.ink(onSide(s, Shape::through(lid, false)), 9, Press::even, Color(0x3a2030, 0.35));
	});
	brush_.ink(onSide(s, Shape::through(lid, false)), woman_ ? 6.5 : 6, Press::land);
	brush_.ink(onSide(s, Shape::through(
	                         {{48, eyes.top * 0.6 + eyes.outer * 0.3}, {57, eyes.outer}, {66, eyes.outer - 5}}, false)),
	           woman_ ? 5 : 3.6, Press::lift);
	if (woman_) {
		brush_.ink(onSide(s, Shape::through({{52, eyes.outer + 1}, {62, eyes.outer - 1}, {68, eyes.outer + 1}}, false)),
		           3, Press::lift);
	}
	brush_.ink(
	    onSide(s, Shape::through(
	                  {{24, eyes.bottom * 0.8}, {36, eyes.bottom + 0.5}, {52, eyes.bottom * 0.5 + eyes.outer * 0.3}},
	                  false)),
	    1.8, Press::swell, skin_.line);
	brush_.ink(onSide(s, Shape::through({{20, eyes.top - 2}, {38, eyes.top - 6}, {56, eyes.outer - 6}}, false)), 1.5,
	           Press::swell, skin_.line.withAlpha(0.8));
}

void FaceMaker::drawBrow(int s)
{
	const std::string brows = parts_.get("brows", child_ ? "short" : woman_ ? "thin" : "thick");
	Shape brow = choose(browKinds, brows);
	// A woman's brows lose 1.7 along the edge, except thin and round, which stay as they are in
	// the table.
	if (woman_ && brows != "thin" && brows != "round")
		brow = brow.grown(-1.7);
	brush_.fill(onSide(s, brow), old_ ? Color(0xc9c4bb) : Color(0x241a1a));
	if (old_)
		brush_.ink(onSide(s, brow), 1.5, Press::outline, Color(0x5b544e));
}

/// The bridge is a shadow on the far side, the tip a line.
void FaceMaker::drawNose()
{
	const std::string nose = parts_.get("nose", woman_ || child_ ? "small" : "straight");
	// A child's nose ends at 36 whatever its kind; for others the kind decides.
	const Vec tip = {0, child_ ? 36.0 : nose == "small" ? 44.0 : nose == "long" ? 56.0 : 50.0};
	brush_.inside([&] {
		// The nose stands out more the further down it goes: depth rises from 0 at eye level to 12
		// at the tip and stays there below. With the tip at 50, a point at y 25 gets 6 and moves
		// 1.2 further left, the tip itself 2.4.
		brush_.bend([&](Vec p) { return turnHead(p, std::clamp(p.y / tip.y, 0.0, 1.0) * 12); });
		if (nose == "small") {
			brush_.fill(Shape("M 3 -6 R 9 0 5 5 -3 4 Z").moved(0, tip.y), skin_.shade);
			brush_.ink(Shape("M -6 0 R -3 5 4 4").moved(0, tip.y), 2.2, Press::swell, skin_.line);
		} else {
			// The factor reaches only points near the tip: at 1.5 the wing moves from 15 to 22.5,
			// while the bridge keeps its width.
			const double wide = nose == "broad" ? 1.5 : nose == "hook" ? 1.1 : 1;
			Shape shadow = Shape::through({{7, -8},
			                               {6, 14},
			                               {9, tip.y - 14},
			                               {15 * wide, tip.y - 6},
			                               {13 * wide, tip.y + 2},
			                               {0, tip.y + 4},
			                               {3, tip.y - 12},
			                               {2, 10}},
			                              true);
			brush_.fill(shadow, skin_.shade);
			if (nose == "hook")
				brush_.ink(Shape::through(
				               {{-4, -4}, {-9, 14}, {-6, 30}, {-9, tip.y - 4}, {-4, tip.y + 3}, {3, tip.y + 2}}, false),
				           2.8, Press::land, skin_.line);
			else
				brush_.ink(Shape::through({{-4, 12}, {-5, 28}, {-9 * wide, tip.y - 5}, {-5, tip.y + 2}, {3, tip.y + 2}},
				                          false),
				           2.6, Press::land, skin_.line);
			brush_.ink(Shape::through({{10 * wide, tip.y + 1}, {16 * wide, tip.y - 3}, {14 * wide, tip.y - 12}}, false),
			           2.2, Press::swell, skin_.line);
		}
	});
}

void FaceMaker::drawMouth()
{
	const std::string mouth = parts_.get("mouth", woman_ ? "soft" : "firm");
	// The paths are written around 0 and moved to this height. It goes with the default jaws,
	// whose chins lie at 99 for a child, 106 for a woman and 111 or 113 otherwise.
	const double y = child_ ? 64 : woman_ ? 72 : 78;
	auto place = [&](const char* path) { return Shape(path).moved(0, y); };
	if (mouth == "soft") {
		brush_.fill(place("M -17 0 R -8 -5 0 -3 8 -5 17 0 8 7 0 8 -8 7 Z"), skin_.lip);
		brush_.ink(place("M -19 -1 R -8 1 0 0 8 1 19 -2"), 2.4, Press::swell, Color(0x5a1d1a));
		brush_.ink(place("M -6 4 R 0 5 6 4"), 1.6, Press::swell, Color(0xffffff, 0.5));
	} else if (mouth == "smile") {
		if (woman_)
			brush_.fill(place("M -21 -3 R -8 -3 0 -1 8 -3 21 -4 12 7 0 9 -12 7 Z"), skin_.lip);
		else
			brush_.ink(place("M -8 10 R 0 12 8 10"), 2, Press::swell, skin_.deep);
		brush_.ink(place("M -24 -5 R -12 1 0 2 12 1 24 -6"), woman_ ? 2.8 : 3.6, Press::swell, Color(0x4a1a16));
	} else if (mouth == "laugh" || mouth == "shout") {
		const bool shout = mouth == "shout";
		const Shape hole = shout ? place("M -21 -8 R -8 -12 0 -10 8 -12 21 -8 19 12 8 20 0 21 -8 20 -19 12 Z")
		                         : place("M -26 -7 R -10 -5 0 -4 10 -5 26 -8 18 10 0 16 -18 10 Z");
		brush_.fill(hole, Color(0x6b1c1c));
		brush_.inside([&] {
			// Tongue and teeth are larger than the opening and get cut to it. The outline follows
			// outside the clip, so it covers the cut edges at full width.
			brush_.clip(hole);
			brush_.fill(Shape::circle({0, y + (shout ? 19 : 14)}, 15, 8), Color(0xd06a58));
			brush_.fill(
			    place(shout ? "M -30 -16 L 30 -16 L 30 -5 R 0 -2 -30 -5 Z" : "M -30 -14 L 30 -14 L 30 0 R 0 4 -30 0 Z"),
			    Color(0xfff8ea));
		});
		brush_.ink(hole, 2.8, Press::outline, Color(0x3a1412));
	} else if (mouth == "smirk") {
		brush_.ink(place("M -18 3 R -6 3 6 1 24 -8"), 3.6, Press::swell, Color(0x3a1412));
		brush_.ink(place("M 25 -13 R 30 -8 28 -2"), 2, Press::swell, skin_.line);
		brush_.ink(place("M -7 12 R 0 14 8 12"), 2, Press::swell, skin_.deep);
	} else if (mouth == "grit") {
		const Shape teeth = place("M -22 -4 R 0 -8 22 -4 L 20 8 R 0 10 -20 8 Z");
		brush_.fill(teeth, Color(0xfff8ea));
		brush_.ink(place("M -21 2 L 21 2"), 1.6, Press::even, Color(0x3a1412));
		for (double x : {-13.0, -5.0, 3.0, 11.0})
			brush_.ink(Shape::of({{x, y - 6}, {x, y + 8}}, false), 1.2, Press::even, Color(0x3a1412));
		brush_.ink(teeth, 3, Press::outline, Color(0x3a1412));
	} else if (mouth == "frown") {
		brush_.ink(place("M -23 5 R -10 -2 0 -3 10 -2 23 6"), 4, Press::swell, Color(0x3a1412));
		brush_.ink(place("M -8 9 R 0 7 8 9"), 2.2, Press::swell, skin_.deep);
	} else { // firm
		// Any name not met above ends here too.
		brush_.ink(place("M -22 2 R -10 -1 0 1 10 -1 22 3"), 3.6, Press::swell, Color(0x3a1412));
		brush_.ink(place("M -8 9 R 0 11 8 9"), 2, Press::swell, skin_.deep);
	}
}

void FaceMaker::drawLines()
{
	if (old_ || parts_.has("lined")) {
		brush_.ink("M -24 44 R -34 56 -36 72", 2.2, Press::swell, skin_.deep);
		brush_.ink("M 26 44 R 36 56 38 74", 2.2, Press::swell, skin_.deep);
		brush_.ink("M -30 -58 R 0 -64 34 -58", 2, Press::swell, skin_.deep);
	}
	if (parts_.has("knit")) {
		brush_.ink("M -5 -24 R -3 -17 -5 -10", 2.4, Press::swell, skin_.line);
		brush_.ink("M 5 -24 R 3 -17 5 -10", 2.4, Press::swell, skin_.line);
	}
}

void FaceMaker::drawScar()
{
	const std::string scar = parts_.get("scar");
	if (scar == "brow" || scar == "eye") {
		brush_.ink(scar == "eye" ? "M 30 -56 R 38 -20 46 36" : "M 26 -54 R 34 -40 38 -22", 4.5, Press::swell,
		           Color(0xa8473a));
		// The thin light stroke runs inside the dark one and is shorter at both ends, so that the
		// dark shows all around it.
		brush_.ink(scar == "eye" ? "M 32 -52 R 39 -20 45 32" : "M 27 -50 R 34 -40 37 -26", 1.5, Press::swell,
		           Color(0xf4c3a8));
	} else if (scar == "cheek") {
		brush_.ink("M 22 34 R 42 40 62 36", 4, Press::swell, Color(0xa8473a));
		brush_.ink("M 36 30 L 34 46", 2.4, Press::swell, Color(0xa8473a));
		brush_.ink("M 48 31 L 47 46", 2.4, Press::swell, Color(0xa8473a));
	} else if (scar == "cross") {
		brush_.ink("M -62 22 R -46 36 -30 52", 4, Press::swell, Color(0xa8473a));
		brush_.ink("M -32 22 R -46 36 -58 54", 4, Press::swell, Color(0xa8473a));
	}
}

void FaceMaker::drawPaint()
{
	// Any other value, or none, leaves the face bare. The strokes on the cheeks take their side
	// from the sign of s instead of onSide: for -1 the first runs from (-30, 28) to (-64, 22) and
	// the second lies 11 lower.
	const std::string paint = parts_.get("paint");
	if (paint == "eyes")
		for (int s : {-1, 1})
			brush_.fill(onSide(s, "M 50 4 R 64 -4 80 -8 68 8 52 12 Z"), Color(0xc53a26, 0.9));
	else if (paint == "cheeks")
		for (int s : {-1, 1})
			for (int i : {0, 1})
				brush_.ink(Shape::of({{s * 30.0, 28.0 + i * 11}, {s * 64.0, 22.0 + i * 11}}, false), 5, Press::swell,
				           Color(0xc53a26));
}

} // namespace

void drawFace(Brush& brush, const Person& person)
{
	FaceMaker face(brush, person);
	face.drawHead();
	// The head is done before the bend is set, for it has shifted its own outline and would be
	// turned twice. Scar and paint come last, as they lie on top of eye, brow and cheek.
	brush.inside([&] {
		brush.bend([](Vec p) { return turnHead(p); });
		face.drawEyeAndBrow(-1);
		face.drawEyeAndBrow(1);
		face.drawNose();
		face.drawMouth();
		face.drawLines();
		face.drawScar();
		face.drawPaint();
	});
}

void drawMask(Brush& brush, const Person& person, const Color& lacquer, const Color& metal)
{
	const std::string mask = person.parts.get("mask");
	if (mask.empty())
		return;
	auto pair = [&](const Shape& shape, const std::function<void(const Shape&)>& draw) {
		draw(shape.mirrored());
		draw(shape);
	};
	brush.inside([&] {
		// A depth of 6 sets the mask in front of the skin, which moves it 1.2 further left than
		// depth 0 would.
		brush.bend([](Vec p) { return turnHead(p, 6); });
		if (mask == "iron") { // the lower half of a face, snarling
			// A person with black lacquer, or with none named, gets a red mask; any other lacquer
			// gives the mask its own colour.
			const Color iron =
			    person.parts.is("lacquer", "black") || !person.parts.has("lacquer") ? Color(0x8e2a1c) : lacquer;
			brush.body("M -84 14 R -56 20 -30 30 -15 40 L -12 18 R 0 4 12 18 L 15 40 R 32 30 58 20 85 14 R 84 60 66 98 "
			           "34 122 0 130 -34 122 -66 98 -84 60 Z",
			           {iron, 10, 4}, [&] {
				           pair("M 18 48 R 40 40 64 34 76 26",
				                [&](const Shape& line) { brush.ink(line, 4, Press::swell, iron.shaded(0.5)); });
				           pair("M 30 62 R 52 60 66 50",
				                [&](const Shape& line) { brush.ink(line, 4, Press::swell, iron.shaded(0.5)); });
				           pair("M 14 104 R 30 112 46 100",
				                [&](const Shape& line) { brush.ink(line, 4, Press::swell, iron.shaded(0.5)); });
			           });
			const Shape mouth = "M -34 66 R -16 60 0 64 16 60 34 66 R 28 92 12 96 0 94 -12 96 -28 92 -34 66 Z";
			brush.fill(mouth, Color(0x1a0f10));
			brush.inside([&] {
				brush.clip(mouth);
				// Seven teeth to a row, 11 apart, from x -38 to 38. The upper row comes down from
				// y 56 to 73 and the lower goes up from 100 to 84, which leaves a dark gap of 11.
				// The roots lie outside the opening, where the clip hides them.
				for (int i = -3; i <= 3; ++i)
					for (int row : {0, 1})
						brush.body(Shape::of({{i * 11.0 - 5, row ? 100.0 : 56.0},
						                      {i * 11.0 + 5, row ? 100.0 : 56.0},
						                      {i * 11.0 + 4, row ? 84.0 : 73.0},
						                      {i * 11.0 - 4, row ? 84.0 : 73.0}},
						                     true),
						           {metal.lit(0.2), 2, 0, {0x1d1a3a, 0.4}, 1.6});
			});
			brush.ink(mouth, 3, Press::outline);
			const Color hair = person.parts.has("old") ? Color(0xf0ece2) : Color(0x2b1f1e);
			pair("M 0 54 R 20 50 40 58 62 54 80 66 88 88 R 66 74 40 74 18 66 0 62 Z", [&](const Shape& shape) {
				brush.body(shape, {hair, 4, 2, {0x1d1a3a, 0.3}, 2.2});
			});
		} else if (mask == "fox") {
			const Shape face = "M -84 -66 L -92 -128 L -40 -96 R 0 -104 40 -96 L 92 -128 L 84 -66 R 90 -10 66 36 30 72 "
			                   "L 12 104 R 0 112 -12 104 L -30 72 R -66 36 -90 -10 -84 -66 Z";
			brush.body(face, {Color(0xfaf5ea), 10, 0});
			pair("M 56 -88 L 84 -114 L 78 -74 Z", [&](const Shape& shape) { brush.fill(shape, Color(0xc53a26)); });
			pair("M 14 8 R 32 -16 62 -20 L 74 -28 R 62 0 36 10 Z", [&](const Shape& shape) {
				brush.fill(shape, Color(0xc53a26));
				brush.ink(shape, 2, Press::outline);
			});
			pair("M 24 2 R 38 -10 58 -12 44 2 Z", [&](const Shape& shape) { brush.fill(shape, Color(0x140c0c)); });
			pair("M 30 44 L 66 30", [&](const Shape& line) { brush.ink(line, 4, Press::swell, Color(0xc53a26)); });
			pair("M 26 56 L 56 50", [&](const Shape& line) { brush.ink(line, 4, Press::swell, Color(0xc53a26)); });
			brush.fill("M 0 -84 R -12 -62 0 -40 12 -62 Z", Color(0xd9a63a));
			brush.body("M -10 88 R 0 82 10 88 6 100 0 102 -6 100 Z", {Color(0x2a1f1b), 2, 2});
		} else if (mask == "demon") {
			const Color red = 0xa82a1c;
			pair("M 26 -92 R 40 -150 84 -180 R 92 -130 70 -84 Z", [&](const Shape& shape) {
				brush.body(shape, {Color(0xe9d9a6), 7, 4});
			});
			brush.body("M -86 -60 R -50 -104 0 -108 50 -104 86 -60 92 0 78 60 44 108 0 120 -44 108 -78 60 -92 0 Z",
			           {red, 12, 4});
			pair("M 8 -18 R 30 -44 76 -46 L 84 -30 R 50 -30 30 -18 14 -4 Z", [&](const Shape& shape) {
				brush.body(shape, {Color(0xd9a63a), 4, 2});
			});
			pair("M 16 4 R 36 -16 66 -12 46 12 28 12 Z", [&](const Shape& shape) {
				brush.fill(shape, Color(0xf7e9b8));
				brush.ink(shape, 3, Press::outline);
			});
			pair(Shape::circle({40, -1}, 6.5), [&](const Shape& shape) { brush.fill(shape, Color(0x140c0c)); });
			brush.body("M -16 46 R -22 20 0 8 22 20 16 46 0 52 Z", {red.lit(0.1), 5, 2});
			pair("M 26 36 R 50 30 66 44",
			     [&](const Shape& line) { brush.ink(line, 4, Press::swell, red.shaded(0.5)); });
			const Shape mouth = "M -50 66 R -20 58 0 62 20 58 50 66 40 94 0 100 -40 94 Z";
			brush.body(mouth, {Color(0x2a0f0d), 0, 0});
			// Four closed triangles in one path: two hang from the upper lip with their points at
			// y 76 and 86, two stand on the lower with points at 84 and 74. With the mirrored half
			// that makes eight teeth.
			pair("M 12 62 L 22 62 L 18 76 Z M 30 64 L 44 66 L 40 86 Z M 10 98 L 20 96 L 16 84 Z M 26 96 L 38 93 L 34 "
			     "74 Z",
			     [&](const Shape& shape) { brush.fill(shape, Color(0xf7e9b8)); });
		} else if (mask == "noh") {
			brush.body("M -78 -70 R -50 -106 0 -112 50 -106 78 -70 82 0 64 66 30 104 0 110 -30 104 -64 66 -82 0 Z",
			           {Color(0xf6ecd9), 12, 0});
			pair("M 20 -50 R 34 -60 52 -56 40 -46 Z",
			     [&](const Shape& shape) { brush.fill(shape, Color(0x6a5a55, 0.7)); });
			pair("M 16 4 R 34 -6 56 0 38 8 Z", [&](const Shape& shape) { brush.fill(shape, Color(0x1a0f10)); });
			brush.ink("M -4 10 R -8 36 -12 44 0 50 10 46", 2.6, Press::swell, Color(0x8a6a52));
			brush.fill("M -18 70 R -8 64 0 67 8 64 18 70 8 82 -8 82 Z", Color(0xb8402f));
			brush.ink("M -18 71 R 0 76 18 71", 2.2, Press::swell);
		}
	});
}

void drawBeard(Brush& brush, const Person& person)
{
	const Parts& parts = person.parts;
	const std::string beard = parts.get("beard");
	if (beard.empty())
		return;
	// A gray tint lightens the beard just as age does, while drawBrow goes by old alone.
	const bool old = parts.has("old") || parts.is("tint", "gray");
	const Color hair = old ? Color(0xe4e0d6) : Color(0x2b1f1e), line = old ? Color(0x5b544e) : Color(0x120c0c);
	brush.inside([&] {
		brush.bend([](Vec p) { return turnHead(p, 6); });
		Brush::Body body{hair, 5, 3};
		body.line = 2.4;
		body.lineColor = line;
		auto strands = [&](std::initializer_list<const char*> paths) {
			for (const char* path : paths)
				brush.ink(path, 1.8, Press::lift, old ? Color(0x9a938a) : Color(0x5b4a46));
		};
		const bool full = beard == "full" || beard == "long" || beard == "wild";
		// Stubble is a faint tone, not a body of hair, and returns here, before the moustache that
		// the last step would add.
		if (beard == "stubble") {
			brush.fill("M -62 54 R -40 62 -24 60 0 64 24 60 42 62 62 54 50 90 24 112 0 116 -24 112 -50 90 Z",
			           hair.withAlpha(0.22));
			return;
		}
		if (full) {
			const char* shape =
			    beard == "long"   ? "M -76 26 R -64 56 -34 62 0 66 34 62 64 56 77 26 76 80 62 130 44 190 L 30 176 L 18 "
			                        "226 L 4 204 L -12 236 L -22 190 L -40 204 R -56 140 -76 80 Z"
			    : beard == "wild" ? "M -78 20 R -62 56 -34 62 0 66 34 62 64 56 79 20 L 92 60 L 80 66 L 90 100 L 68 102 "
			                        "L 70 130 L 44 124 L 34 152 L 14 134 L 0 158 L -16 134 L -36 150 L -44 124 L -70 "
			                        "128 L -68 102 L -90 98 L -80 66 L -92 58 Z"
			                      : "M -76 26 R -62 54 -34 62 0 66 34 62 63 54 77 26 74 80 50 118 22 134 0 140 -22 134 "
			                        "-50 118 -74 80 Z";
			brush.body(shape, body);
			// the mouth stays free
			brush.fill("M -24 74 R 0 70 24 74 20 86 0 90 -20 86 Z", Color(0x8d4a3a));
			// The hair covers the height at which mouths are drawn, so this closed mouth of fixed
			// shape stands there whichever one the person has.
			brush.ink("M -22 79 R 0 76 22 80", 3, Press::swell, Color(0x2a0f0d));
			strands({"M -44 78 R -40 100 -26 122", "M -14 96 R -12 114 -6 132", "M 14 96 R 14 114 8 132",
			         "M 44 78 R 40 100 26 122"});
			if (beard == "long")
				strands({"M -20 130 R -18 170 -12 220", "M 10 130 R 14 170 16 210", "M -40 130 R -38 160 -32 186"});
		}
		// Noble is the goatee's tuft with a moustache: both share this shape, and the last step
		// leaves out goatee but not noble.
		if (beard == "goatee" || beard == "noble")
			brush.body("M -9 92 R 0 90 9 92 13 108 6 124 0 136 -6 124 -13 108 Z", body);
		if (beard == "chin")
			brush.body("M -20 96 R 0 92 20 96 26 112 10 124 L 8 150 L 0 134 L -8 152 L -11 124 R -26 112 Z", body);
		if (beard == "fork") {
			brush.body("M -22 96 R 0 90 22 96 30 120 34 160 18 140 0 118 -18 140 -34 160 -30 120 Z", body);
		}
		// Chin and goatee leave the lip bare. Full, long, wild and thick share the heavy half,
		// curl and droop have their own, and the rest, such as noble and fork, get the thin one.
		// It is drawn after the beard so that it lies over the upper edge.
		if (beard != "chin" && beard != "goatee")
			for (int s : {-1, 1}) {
				Shape half = full || beard == "thick" ? Shape("M 0 62 R 16 58 30 66 44 82 50 98 34 90 18 78 0 72 Z")
				             : beard == "curl"
				                 ? Shape("M 1 64 R 18 60 34 70 48 72 60 58 64 66 52 82 34 80 18 72 1 71 Z")
				             : beard == "droop" ? Shape("M 1 64 R 18 62 30 72 38 92 40 124 32 100 24 82 12 72 1 70 Z")
				                                : Shape("M 1 65 R 14 61 28 68 44 76 30 75 14 71 1 71 Z");
				brush.body(s < 0 ? half.mirrored() : half, body);
			}
	});
}

} // namespace content
