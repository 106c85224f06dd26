/*
 * Paints the companion named by the person's "friend" part: hawk, crow, owl or cat. Later calls
 * paint over earlier ones, so the order of the calls decides what covers what. Hawk and crow share
 * the outline in drawBird and differ in colours and breast bars, while owl and cat are drawn in
 * place. The figures are laid out around x = 0 with the body's lower edge near y = 30, and
 * drawFriend sets origin and scale once for them all.
 */
#include "content/maker/warlords/Friend.h"

namespace content {

namespace {

void drawBird(Brush& brush, const Color& back, const Color& breast, const Color& beak, bool bars)
{
	// The tail comes first so that the breast, which ends near y = 30, covers its root and the
	// lower part shows.
	brush.body("M 10 20 L 40 86 L 22 92 L 0 40 Z", {back.shaded(0.2), 4, 0});
	brush.body("M -26 8 R -46 -30 -44 -80 -30 -112 R -14 -134 14 -132 26 -110 30 -88 48 -50 44 -6 34 30 8 30 -26 8 Z",
	           {breast, 10, 4}, [&] {
		           if (bars)
			           for (int i = 0; i < 6; ++i)
				           brush.ink(Shape::through(
				                         {{-42, -76.0 + i * 15}, {-24, -70.0 + i * 15}, {-2, -76.0 + i * 15}}, false),
				                     4, Press::swell, back);
	           });
	brush.body("M -6 -96 R 24 -94 44 -54 46 0 50 50 R 30 40 8 10 -2 -30 -6 -96 Z", {back, 8, 3}, [&] {
		for (int i = 0; i < 4; ++i)
			brush.ink(Shape::through({{2.0 + i * 9, -60.0 + i * 8}, {16.0 + i * 8, -20}, {30.0 + i * 5, 30}}, false),
			          2.6, Press::swell, back.lit(0.25));
	});
	// The crown reaches down to about y = -90 and has to follow the wing to cover its upper end at
	// y = -96.
	brush.body("M -34 -106 R -26 -136 10 -138 24 -112 R 20 -94 -6 -92 -28 -90 Z", {back, 6, 3});
	brush.body("M -30 -116 R -50 -114 -54 -96 -50 -86 R -42 -98 -28 -98 Z", {beak, 3, 2});
	brush.fill(Shape::circle({-14, -114}, 7), Color(0xf2c03c));
	brush.fill(Shape::circle({-15, -114}, 4), Color(0x100808));
	brush.ink("M -28 -122 R -14 -126 -2 -120", 4, Press::swell);
	for (double x : {-12.0, 10.0})
		brush.body(Shape::through({{x - 8, 14}, {x + 8, 14}, {x + 12, 28}, {x, 32}, {x - 12, 28}}, true),
		           {beak.lit(0.1), 3, 0});
}

} // namespace

void drawFriend(Brush& brush, const Person& person)
{
	const std::string kind = person.parts.get("friend");
	// Another name passes this test but matches no branch below, so it draws nothing either.
	if (kind.empty())
		return;
	brush.inside([&] {
		brush.move(176, 176);
		brush.scale(1.05, 1.05);
		if (kind == "hawk") {
			drawBird(brush, 0x6b4a2e, 0xf0e3c8, 0xd9a63a, true);
		} else if (kind == "crow") {
			drawBird(brush, 0x262430, 0x34313f, 0x55505c, false);
		} else if (kind == "owl") {
			const Color feathers = 0x9a7448;
			brush.body("M -44 24 R -58 -30 -52 -80 -46 -108 L -50 -134 L -26 -118 R 0 -126 26 -118 L 50 -134 L 46 -108 "
			           "R 52 -80 58 -30 44 24 0 36 -44 24 Z",
			           {feathers, 10, 4}, [&] {
				           // Odd rows shift by 7, half the spacing of 14, so the marks interlock:
				           // for i = 0 the tip lies at x = 0 in row 0 and at x = 7 in row 1.
				           for (int j = 0; j < 5; ++j)
					           for (int i = -3; i <= 3; ++i)
						           brush.ink(Shape::through({{i * 14.0 - 5 + (j & 1) * 7, -50.0 + j * 15},
						                                     {i * 14.0 + (j & 1) * 7, -43.0 + j * 15},
						                                     {i * 14.0 + 5 + (j & 1) * 7, -50.0 + j * 15}},
						                                    false),
						                     2.6, Press::swell, feathers.shaded(0.5));
			           });
			for (int s : {-1, 1}) {
				brush.body(Shape::circle({s * 21.0, -88}, 22), {Color(0xf0e3c8), 4, 0});
				brush.fill(Shape::circle({s * 19.0, -88}, 13), Color(0xf2b02c));
				brush.fill(Shape::circle({s * 19.0, -88}, 7), Color(0x100808));
			}
			brush.body("M -6 -82 R 0 -88 6 -82 L 0 -64 Z", {Color(0x4a3a30), 2, 1});
		} else if (kind == "cat") {
			const Color fur = 0xf2ebdd, patch = 0xd98a3a;
			// Two strokes on nearly the same path, 17 and then 11 wide, leave a rim of about 3 on
			// each side.
			brush.ink("M 40 20 R 74 30 76 70 60 96", 17, Press::lift);
			brush.ink("M 40 20 R 74 30 76 68 61 90", 11, Press::lift, patch);
			const Shape body = "M -36 30 R -46 -10 -30 -50 0 -60 30 -50 46 -10 38 30 Z";
			brush.body(body, {fur, 9, 0}, [&] { brush.fill(Shape::circle({34, -20}, 26), patch); });
			const Shape head =
			    "M -42 -70 L -44 -122 L -18 -102 R 0 -106 18 -102 L 44 -122 L 42 -70 R 30 -42 0 -38 -30 -42 Z";
			brush.body(head, {fur, 7, 0}, [&] { brush.fill(Shape::circle({-34, -104}, 26), patch); });
			for (int s : {-1, 1}) {
				brush.fill(Shape::circle({s * 17.0, -76}, 8, 9), Color(0x8fae3c));
				brush.fill(Shape::circle({s * 17.0, -76}, 3, 8), Color(0x100808));
				brush.ink(Shape::circle({s * 17.0, -76}, 8, 9), 2, Press::outline);
				// The factor 0.6 spreads the whiskers: the one from y = -62 ends at -66, the one
				// from -54 at -53.2.
				for (double y : {-62.0, -54.0})
					brush.ink(Shape::of({{s * 20.0, y}, {s * 52.0, y - 4 + (y + 62) * 0.6}}, false), 1.6, Press::lift);
			}
			brush.fill("M -5 -64 L 5 -64 L 0 -58 Z", Color(0xd0605a));
			brush.ink("M -8 -54 R -4 -50 0 -56 4 -50 8 -54", 2, Press::swell);
		}
	});
}

} // namespace content
