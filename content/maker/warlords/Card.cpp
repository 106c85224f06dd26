/*
 * Draws the layers of a warlord's card into a brush passed in, or the figure alone into a wider
 * picture. The figure has to be finished on a surface before drawPicture runs, which uses it as
 * the mask for a shadow and then paints it over the scene. Name and frame take their metal from
 * the same choice by rarity.
 */
#include "content/maker/warlords/Card.h"

#include "content/maker/warlords/Glory.h"
#include "content/maker/warlords/Mon.h"
#include "content/maker/warlords/Portrait.h"
#include "content/maker/warlords/Scene.h"

#include "engine/base/Utf8.h"

namespace content {

namespace {

Shape box(double left, double top, double right, double bottom)
{
	return Shape::of({{left, top}, {right, top}, {right, bottom}, {left, bottom}}, true);
}

struct Metal {
	Color light, middle, deep;
};

// Rarity 1, like any number not listed, gets the dull metal at the end.
Metal getMetal(int rarity)
{
	switch (rarity) {
	case 2:
		return {0xb9d0d6, 0x5f8f9f, 0x274852};
	case 3:
		return {0xfbfbff, 0xb4bac6, 0x5a6172};
	case 4:
		return {0xfdeeb0, 0xdca93a, 0x7f5212};
	case 5:
		return {0xffd9a0, 0xc23a26, 0x5d130d};
	}
	return {0xc9b79a, 0x8a7457, 0x463524};
}

} // namespace

void drawName(Brush& brush, const Person& person)
{
	std::vector<std::string> letters;
	for (std::size_t at = 0; at < person.name.size();) {
		letters.push_back(person.name.substr(at, engine::utf8::getCharacterLength(person.name, at)));
		at += letters.back().size();
	}
	// Four letters have size 58 and step 60.32, so the strip is 241.28 + 86 = 327.28 long and
	// starts at y 588.72. The 86 is 18 above the letters and 68 below them, where the seal goes.
	const double size = letters.size() <= 4 ? 58 : letters.size() == 5 ? 52 : 44, step = size * 1.04;
	const double length = double(letters.size()) * step + 86, x = person.parts.has("flip") ? 68 : 572,
	             top = cardHeight - 44 - length;
	const Shape strip = box(x - 40, top, x + 40, top + length);
	brush.fill(strip.moved(5, 6), Color(0x120c18, 0.45));
	brush.body(strip, {Color(0xf6edd8), 0, 0, {}, 3}, [&] { brush.fill(strip, Color(0xfbf5e6), Color(0xe7d6b0)); });
	brush.ink(box(x - 33, top + 7, x + 33, top + length - 7), 1.8, Press::even, getMetal(person.rarity).deep);
	for (std::size_t i = 0; i < letters.size(); ++i)
		brush.write(letters[i], {x, top + 18 + step * (double(i) + 0.5)}, {"Reggae One", size, colors::ink, 0, {}});
	brush.fill(box(x - 24, top + length - 64, x + 24, top + length - 16), Color(0xc0341f));
	drawMon(brush, person.clan.mon, {x, top + length - 40}, 18, Color(0xf6edd8), Color(0xc0341f));
}

void drawFigure(Brush& brush, const Person& person)
{
	brush.inside([&] {
		// The move comes before the scaling, so it counts in card units: a point at y 200 lands at
		// 410 + 1.2 * 200 = 650.
		brush.move(320, 410);
		if (person.parts.has("flip")) {
			brush.scale(-1, 1);
			brush.setLight({0.6, -0.8});
		}
		brush.scale(1.2, 1.2);
		drawPortrait(brush, person);
	});
}

Picture drawWideFigure(const Person& person)
{
	Picture wide(figureWidth, cardHeight);
	Brush brush(wide.getPen());
	// The card's left edge lies at x 128 here, which puts the figure's middle at 128 + 320 = 448,
	// half of 896.
	brush.move(figureSide, 0);
	drawFigure(brush, person);
	return wide;
}

void drawFrame(Brush& brush, double width, double height, double line, const Person& person)
{
	const Metal metal = getMetal(person.rarity), gold = getMetal(4);
	// Rank can make up for rarity: rarity 1 with rank 2 gives 3 and so the simpler corners. From 4
	// on they are larger and carry a bead.
	const int richness = std::max(person.rarity, person.rank + 1);
	auto ring = [&](double out, double in, const Color& top, const Color& bottom) {
		const Shape outer = box(out, out, width - out, height - out);
		Shape inner = box(in, in, width - in, height - in);
		inner = inner.mirrored(width / 2); // runs the other way round, so it is a hole
		brush.fill(outer.with(inner), top, bottom);
	};
	ring(0, line, metal.light, metal.middle);
	ring(line * 0.28, line * 0.72, metal.middle, metal.deep);
	brush.ink(box(1, 1, width - 1, height - 1), 2, Press::even, metal.deep.shaded(0.5));
	brush.ink(box(line, line, width - line, height - line), std::max(1.2, line / 7), Press::even,
	          metal.deep.shaded(0.5));
	if (person.rank > 1) {
		// With a line of 20, rank 2 puts the gold ring from 28 to 37, a higher rank from 40 to 49.
		const double in = line * (person.rank == 2 ? 1.4 : 2);
		ring(line, in, metal.deep, metal.deep.shaded(0.4));
		ring(in, in + line * 0.45, gold.light, gold.middle);
		brush.ink(box(in + line * 0.45, in + line * 0.45, width - in - line * 0.45, height - in - line * 0.45),
		          std::max(1.0, line / 9), Press::even, gold.deep.shaded(0.5));
	}
	if (richness < 3 || width < 300)
		return;
	for (int i = 0; i < 4; ++i)
		brush.inside([&] {
			brush.move(i & 1 ? width : 0, i & 2 ? height : 0);
			// Bit 0 of i picks the right side, bit 1 the bottom. Negative scales mirror the one
			// path into each corner; a line of 14 draws it at its own size.
			brush.scale((i & 1 ? -1 : 1) * line / 14, (i & 2 ? -1 : 1) * line / 14);
			const Shape corner = richness == 3
			                         ? Shape("M 0 0 L 74 0 R 70 14 54 16 40 18 34 34 18 40 16 54 14 70 0 74 Z")
			                         : Shape("M 0 0 L 120 0 R 116 16 96 18 80 14 70 24 74 38 62 46 50 40 42 42 "
			                                 "40 50 46 62 38 74 24 70 14 80 18 96 16 116 0 120 Z");
			brush.body(corner, {metal.middle, 5, 4, metal.deep.withAlpha(0.6), 3},
			           [&] { brush.fill(corner, metal.light, metal.middle); });
			if (richness >= 4) {
				brush.body(Shape::circle({28, 28}, 13),
				           {person.rarity == 5 ? Color(0xe3b446) : Color(0xc53a26), 4, 3, {0x1d1a3a, 0.4}, 2.4});
				brush.ink("M 44 12 R 70 4 100 9", 3, Press::swell, metal.deep);
				brush.ink("M 12 44 R 4 70 9 100", 3, Press::swell, metal.deep);
			}
		});
}

void drawPicture(Brush& brush, const Person& person, cairo_surface_t* figure)
{
	cairo_t* pen = brush.getPen();
	drawScene(brush, person);
	drawGlory(brush, person);
	brush.inside([&] { // its shadow on the scene sets it off
		cairo_set_source_rgba(pen, 0.07, 0.05, 0.1, 0.4);
		cairo_mask_surface(pen, figure, person.parts.has("flip") ? -9 : 9, 8);
		drawShine(brush, person, figure);
		// Set only now, since the mask above needs the plain dark colour as its source and
		// drawShine comes in between, under the figure.
		cairo_set_source_surface(pen, figure, 0, 0);
		cairo_paint(pen);
	});
	drawForeground(brush, person);
	brush.fill(box(0, 820, cardWidth, cardHeight), Color(0x120c18, 0), Color(0x120c18, 0.55));
}

} // namespace content
