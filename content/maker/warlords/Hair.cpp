/*
 * Paints hair in two passes, one for the mass behind the body and one for crown, fringe and side
 * locks. Both choose their shapes by the "hair" part and take the colour from getHairColor.
 * Without that part a woman has long hair and anyone else none; this default is written in both
 * passes and has to stay equal. The front pass also asks hasHelmet and leaves through early
 * returns, so the order of its tests decides which hair appears with which headgear.
 */
#include "content/maker/warlords/Hair.h"

#include "content/maker/warlords/Helmet.h"

namespace content {

Color getHairColor(const Person& person)
{
	static const std::pair<std::string_view, Color> tints[] = {
	    {"black", 0x2a2123}, {"white", 0xe6e2da}, {"silver", 0xa9acb8}, {"brown", 0x5b3826},
	    {"red", 0x8a3420},   {"blue", 0x26304e},  {"gold", 0xc99746},   {"gray", 0x6d6866}};
	// A given tint wins over age: "old" only changes the fallback from black to white.
	return choose(tints, person.parts.get("tint", person.parts.has("old") ? "white" : "black"));
}

namespace {

Brush::Body getBody(const Color& hair)
{
	Brush::Body body{hair, 9, 0};
	// Hair brighter than 0.5 takes a grey outline, darker hair a nearly black one.
	body.lineColor = hair.getBrightness() > 0.5 ? Color(0x4f4845) : Color(0x120c0d);
	return body;
}

/// A lock with a shine and strands along it.
void drawLock(Brush& brush, const Shape& shape, const Color& hair, std::initializer_list<Shape> strands)
{
	brush.body(shape, getBody(hair), [&] {
		for (const Shape& strand : strands) {
			// Each strand is a broad light stroke and then a thin dark one moved by (5, 2), which
			// reads as a ridge with its shadow. An empty list leaves the lock plain.
			brush.ink(strand, 5, Press::swell, hair.lit(0.2));
			brush.ink(strand.moved(5, 2), 2.2, Press::swell, hair.shaded(0.5));
		}
	});
}

} // namespace

void drawHairBack(Brush& brush, const Person& person)
{
	const Color hair = getHairColor(person);
	const std::string kind = person.parts.get("hair", person.parts.has("woman") ? "long" : "none");
	// Kinds without a branch here, such as short, bun or topknot, have nothing behind the body and
	// come from drawHairFront alone.
	if (kind == "long" || kind == "princess")
		drawLock(brush,
		         "M -86 -90 R -120 -20 -118 80 -136 180 -160 300 -150 420 -176 520 L 168 520 R 150 420 156 300 128 180 "
		         "112 80 112 -20 78 -90 Z",
		         hair, {"M -104 20 R -112 140 -134 260 -128 420", "M 96 20 R 106 140 128 260 122 420"});
	else if (kind == "wavy")
		drawLock(brush,
		         "M -90 -100 R -140 -40 -122 40 -160 110 -140 190 -190 260 -164 340 -206 420 L -150 440 L 140 440 L "
		         "196 420 R 156 340 182 260 134 190 152 110 114 40 130 -40 80 -100 Z",
		         hair,
		         {"M -116 -20 R -110 60 -146 130 -136 210 -176 300", "M 108 -20 R 102 60 138 130 126 210 166 300"});
	else if (kind == "wild")
		drawLock(brush,
		         "M -80 -120 L -150 -110 L -128 -70 L -186 -40 L -140 -8 L -200 50 L -146 60 L -190 140 L -132 130 L "
		         "-150 220 L -80 180 L 70 180 L 140 220 L 124 130 L 182 140 L 138 60 L 192 50 L 132 -8 L 178 -40 L 120 "
		         "-70 L 142 -110 L 72 -120 Z",
		         hair, {"M -90 -60 R -130 20 -160 110", "M 84 -60 R 124 20 152 110"});
	else if (kind == "ponytail" || kind == "high")
		drawLock(brush,
		         "M 10 -150 R 40 -214 100 -222 150 -180 196 -100 190 10 214 110 196 220 230 300 R 170 260 150 180 150 "
		         "80 130 -20 112 -90 60 -140 Z",
		         hair, {"M 50 -170 R 130 -150 160 -40 170 90 190 220", "M 60 -190 R 140 -180 178 -60 184 60"});
	else if (kind == "twin")
		for (int s : {-1, 1}) {
			const Shape tail = "M 70 -110 R 140 -150 186 -90 172 10 204 110 180 230 R 140 150 136 60 130 -20 76 -80 Z";
			// The strand is mirrored with the same -5 as the tail; otherwise it would not lie on
			// the left lock.
			drawLock(brush, s < 0 ? tail.mirrored(-5) : tail, hair,
			         {s < 0 ? Shape("M 90 -106 R 160 -90 154 20 178 130").mirrored(-5)
			                : Shape("M 90 -106 R 160 -90 154 20 178 130")});
		}
	else if (kind == "bob")
		drawLock(brush, "M -84 -90 R -116 -20 -120 60 -104 140 -40 150 40 150 100 140 R 114 60 108 -20 76 -90 Z", hair,
		         {"M -100 0 R -108 60 -96 130", "M 92 0 R 102 60 90 130"});
}

void drawHairFront(Brush& brush, const Person& person)
{
	const Color hair = getHairColor(person);
	const bool woman = person.parts.has("woman");
	const std::string kind = person.parts.get("hair", woman ? "long" : "none");
	const bool covered = hasHelmet(person);
	if (kind == "none")
		return;
	// Tested before the helmet, so the gleam is painted on a covered head as well.
	if (kind == "bald") {
		brush.fill("M -52 -84 R -40 -104 -14 -108 -20 -98 -40 -86 Z", Color(0xffffff, 0.45));
		return;
	}
	// light that lies across the top of the head
	auto shine = [&] {
		std::vector<Vec> points;
		for (int i = -6; i <= 6; ++i)
			points.push_back({i * 12.0 - 4, -108 + i * i * 0.8});
		// The way back along the lower edge closes the band, and odd steps hang 9 lower to make it
		// jagged. At i = 0 the band runs from y = -108 to -96, at i = 1 from -107.2 to -86.4, and
		// at both ends it narrows to 4.8.
		for (int i = 6; i >= -6; --i)
			points.push_back({i * 12.0 - 4, -96 + i * i * 0.6 + (i & 1 ? 9 : 0)});
		brush.fill(Shape::of(std::move(points), true), hair.lit(0.22));
	};
	// Cowl and ninja hood enclose the sides of the face, so no lock may hang out.
	if (covered && (person.parts.is("helmet", "cowl") || person.parts.is("helmet", "ninja")))
		return;
	if (covered) {
		// Other helmets let locks out only for women and for wavy, wild or long hair; a man with
		// short hair gets nothing here.
		if (woman || kind == "wavy" || kind == "wild" || kind == "long") {
			drawLock(brush, "M -88 -44 R -104 10 -96 60 -104 120 -92 170 R -74 120 -78 60 -68 0 -72 -44 Z", hair,
			         {"M -86 -20 R -92 40 -92 120"});
			drawLock(brush, "M 62 -50 R 70 10 66 60 76 130 84 176 R 104 110 92 50 94 0 84 -50 Z", hair,
			         {"M 78 -20 R 80 40 86 130"});
			drawLock(brush, "M -66 -58 R -58 -36 -40 -20 -34 -8 R -22 -30 -26 -44 -20 -62 Z", hair, {});
			drawLock(brush, "M -14 -62 R -8 -40 10 -26 18 -12 R 30 -36 24 -50 30 -62 Z", hair, {});
		}
		return;
	}
	if (kind == "topknot" || kind == "pate") {
		// hair drawn back to a knot, the pate shaved or not
		drawLock(brush, "M -20 -128 R -34 -160 -20 -190 10 -196 40 -186 46 -160 26 -146 10 -124 Z", hair,
		         {"M -10 -150 R 4 -180 30 -176"});
		// The shaved pate is simply left unpainted between two side locks, while the topknot gets
		// one cap over the whole head.
		if (kind == "pate") {
			drawLock(brush, "M -80 -14 R -92 -60 -74 -104 -50 -112 R -66 -80 -70 -50 -72 -14 Z", hair, {});
			drawLock(brush, "M 82 -10 R 102 -60 76 -116 20 -130 R 50 -100 62 -60 64 -24 Z", hair,
			         {"M 76 -30 R 84 -70 50 -108"});
		} else {
			drawLock(brush,
			         "M -80 -8 R -98 -70 -70 -128 -6 -142 66 -128 98 -70 86 -4 R 78 -40 64 -62 20 -82 -16 -84 -50 -76 "
			         "-68 -52 -74 -30 Z",
			         hair,
			         {"M -76 -50 R -60 -100 -10 -132", "M -30 -84 R -24 -110 0 -134", "M 30 -82 R 30 -108 10 -134",
			          "M 80 -50 R 66 -100 20 -132"});
		}
		return;
	}
	// These kinds are finished here for men and women alike, and so get neither the shine nor side
	// locks nor a flower.
	if (kind == "short" || kind == "wild" || kind == "ponytail") {
		drawLock(brush,
		         "M -82 0 R -108 -60 -88 -126 -6 -152 74 -130 102 -66 88 6 L 78 -20 L 70 -44 L 56 -26 L 46 -60 L 22 "
		         "-34 L 12 -66 L -14 -30 L -24 -64 L -46 -32 L -56 -56 L -70 -26 Z",
		         hair,
		         {"M -80 -50 R -70 -110 -10 -140", "M -36 -60 R -30 -100 0 -140", "M 24 -60 R 30 -100 10 -140",
		          "M 80 -50 R 72 -110 20 -140"});
		return;
	}
	// women: bangs and locks beside the face
	const bool cut = kind == "princess" || kind == "bob";
	// Every kind not handled above arrives here, unknown names included, and "woman" is not asked
	// again. Princess and bob get the straight fringe, the others a parted one.
	if (cut)
		drawLock(brush,
		         "M -80 10 R -108 -60 -88 -126 -6 -150 74 -128 102 -62 86 14 R 76 -10 74 -34 66 -40 L 58 -30 L 30 -34 "
		         "L 4 -36 L -26 -38 L -58 -32 L -66 -38 R -74 -20 -74 0 Z",
		         hair,
		         {"M -84 -40 R -72 -110 -10 -140", "M -40 -50 R -36 -100 -4 -138", "M 0 -48 R 4 -100 2 -138",
		          "M 40 -48 R 40 -100 10 -138", "M 84 -40 R 76 -110 20 -140"});
	else
		drawLock(brush,
		         person.parts.is("helmet", "band") // which hides the parting
		             ? "M -78 14 R -108 -60 -88 -126 -6 -150 74 -128 102 -62 84 18 R 84 -30 50 -56 16 -78 R 2 -66 -40 "
		               "-40 -62 -30 -72 -10 Z"
		             : "M -78 14 R -108 -60 -88 -126 -6 -150 74 -128 102 -62 84 18 R 84 -30 50 -56 16 -100 R 2 -70 -40 "
		               "-40 -62 -30 -72 -10 Z",
		         hair,
		         {"M -84 -30 R -76 -90 0 -136", "M -56 -44 R -20 -80 10 -134", "M 60 -60 R 50 -100 20 -138",
		          "M 88 -30 R 80 -100 24 -142"});
	// The shine follows the fringe, which would otherwise cover it.
	shine();
	// High, twin and bun are worn up, so nothing falls beside the face.
	if (kind != "high" && kind != "twin" && kind != "bun") {
		drawLock(brush,
		         cut ? Shape("M -84 -30 R -98 20 -90 70 -96 132 L -70 132 R -72 70 -66 20 -66 -30 Z")
		             : Shape("M -80 -20 R -98 30 -88 80 -104 150 -98 200 R -78 140 -72 80 -72 30 -66 -20 Z"),
		         hair, {"M -82 0 R -88 60 -86 120"});
		drawLock(brush,
		         cut ? Shape("M 62 -34 R 70 20 64 70 70 134 L 98 134 R 94 70 98 20 86 -34 Z")
		             : Shape("M 66 -30 R 74 30 70 80 80 150 96 206 R 104 140 92 80 98 30 86 -20 Z"),
		         hair, {"M 80 0 R 84 60 86 120"});
	}
	if (kind == "bun") {
		drawLock(brush, "M -50 -136 R -66 -190 -6 -214 54 -190 42 -136 Z", hair, {"M -36 -150 R -20 -190 30 -184"});
		// The pin is drawn twice, 7 and then 4 wide, which leaves an edge of 1.5 on each side.
		brush.ink("M -96 -180 L 90 -160", 7, Press::even);
		brush.ink("M -96 -180 L 90 -160", 4, Press::even, Color(0xd9a63a));
		brush.body(Shape::circle({-98, -180}, 11), {Color(0xc53a26), 3, 2});
	}
	if (person.parts.has("flower"))
		for (int k = 0; k < 5; ++k) {
			// Five petals stand 72 degrees apart and 15 from the centre, the first at (74, -107).
			// Their centres are about 17.6 apart, so circles of radius 12 overlap.
			const Vec petal = Vec{74, -92} + turn({0, -15}, 72 * k);
			brush.body(
			    Shape::circle(petal, 12),
			    {person.parts.is("flower", "white") ? Color(0xfaf0e6) : Color(0xe06a5e), 3, 2, {0x8a2016, 0.4}, 2});
			// The heart waits for the last petal, since an earlier one would be partly covered by
			// the petals after it.
			if (k == 4)
				brush.fill(Shape::circle({74, -92}, 6), Color(0xf0c048));
		}
}

} // namespace content
