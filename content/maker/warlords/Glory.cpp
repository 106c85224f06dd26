/*
 * Surrounds a figure with gold according to rank: rank 2 gets a ring of flames, higher ranks a
 * rayed sky beneath a larger ring, and both get a border made from the figure's own alpha. Rays
 * and ring share one centre, head.
 */
#include "content/maker/warlords/Glory.h"

#include "content/maker/warlords/Scene.h"

namespace content {

namespace {

const Color gold = 0xe3b446, bright = 0xfdf0b8, deep = 0x7f5212;
const Vec head{320, 372};

void drawSky(Brush& brush, int attribute)
{
	const int rays = 20;
	// A quarter of the 18 degree step to each side makes rays 9 degrees wide, with gaps just as
	// wide.
	const double reach = 1000, half = 360.0 / rays / 4;
	const Color ground = getGround(attribute).deep;
	brush.fill("M 0 0 L 640 0 L 640 960 L 0 960 Z", ground.shaded(0.35).withAlpha(0.92), ground.withAlpha(0.7));
	for (int i = 0; i < rays; ++i) {
		const double angle = 360.0 / rays * i;
		brush.fill(
		    Shape::of({head, head + turn({0, -reach}, angle - half), head + turn({0, -reach}, angle + half)}, true),
		    gold.withAlpha(0.5));
	}
}

void drawHalo(Brush& brush, double radius, int flames, double size)
{
	const Shape flame = Shape("M -20 8 R -24 -22 -6 -44 4 -84 18 -46 26 -20 20 8 Z").scaled(size, size);
	for (int i = 0; i < flames; ++i) {
		// The flame is pushed out by the radius before it turns about the origin, and moved to the
		// head only afterwards.
		const Shape turned = flame.moved(0, -radius).turned(360.0 / flames * i).moved(head.x, head.y);
		brush.fill(turned, bright, gold);
		brush.ink(turned, 3, Press::even, deep);
	}
	const Shape ring = Shape::circle(head, radius);
	brush.ink(ring, 26, Press::even, deep);
	brush.ink(ring, 19, Press::even, gold);
	brush.ink(ring, 6, Press::even, bright);
}

} // namespace

void drawGlory(Brush& brush, const Person& person)
{
	if (person.rank == 2) {
		drawHalo(brush, 232, 16, 0.7);
	} else if (person.rank > 2) {
		drawSky(brush, person.attribute);
		drawHalo(brush, 248, 20, 1);
	}
}

void drawShine(Brush& brush, const Person& person, cairo_surface_t* figure)
{
	if (person.rank < 2)
		return;
	const int sides = 12;
	const double width = person.rank == 2 ? 4 : 7;
	cairo_set_source_rgb(brush.getPen(), bright.r, bright.g, bright.b);
	for (int i = 0; i < sides; ++i) {
		// Twelve copies, shifted by width in steps of 30 degrees, merge into a border. The pen
		// keeps the bright source afterwards.
		const Vec way = turn({0, width}, 360.0 / sides * i);
		cairo_mask_surface(brush.getPen(), figure, way.x, way.y);
	}
}

} // namespace content
