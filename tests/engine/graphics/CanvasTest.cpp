/*
 * Draws small scenes on hidden screens and checks the pixels that come back, the number of draw
 * calls and what the window keeps between frames. The fixture runs its tests on both renderers: it
 * opens a screen, begins a frame, hands the canvas to the test, ends the frame and captures it.
 * The world is 640 by 960 with y pointing up, whatever the window's size, while image rows count
 * from the top. One screen can stand at a time, so a test lets it go before opening the next.
 * Later tests read the window itself through SDL, because a capture has the world's size.
 */
#include "Pictures.h"

#include "engine/base/Log.h"
#include "engine/graphics/Screen.h"

#include <SDL.h>

using namespace engine;

namespace {

/// Each test runs with what the machine has and with the software renderer.
class Drawing : public testing::TestWithParam<bool> {
protected:
	std::unique_ptr<Screen> openScreen(int width = 640, int height = 960)
	{
		Screen::Options options;
		options.hidden = true;
		options.software = GetParam();
		options.width = width;
		options.height = height;
		return Screen::open(options);
	}

	template <class Draw>
	Image draw(Screen& screen, Draw draw)
	{
		Canvas& canvas = screen.begin();
		draw(canvas);
		drawCalls = canvas.getDrawCalls();
		screen.end();
		return screen.capture();
	}

	/// The pixel in which a place of the world lies.
	static Image::Pixel at(const Image& image, float x, float y) { return image.at(int(x), 959 - int(y)); }

	int drawCalls = 0;
};

INSTANTIATE_TEST_SUITE_P(, Drawing, testing::Bool(),
                         [](const auto& info) { return info.param ? "software" : "accelerated"; });

} // namespace

TEST_P(Drawing, PicturesStandUprightAndTurn)
{
	const auto screen = openScreen();
	const Frame frames[] = {Frame::of(Texture::create(makeQuarters(40))),   // on a shared page
	                        Frame::of(Texture::create(makeQuarters(600)))}; // on one of its own
	// Samples lie 10 units off the centre, in the middle of a quarter. The picture has red and
	// green above, blue and white below. A quarter clockwise maps (x, y) to (y, -x), so the lower
	// left, blue, comes to the upper left. A tint multiplies each channel, so {255, 0, 255} leaves
	// red alone and turns green black.
	const struct {
		const char* what;
		Transform transform;
		Canvas::Paint paint;
		Image::Pixel upperLeft, upperRight, lowerLeft;
	} cases[] = {
	    {"plain", {}, {}, red, green, blue},
	    {"larger", {2, 0, 0, 2, 0, 0}, {}, red, green, blue},
	    {"mirrored", {}, {.flipX = true}, green, red, white},
	    {"upside down", {}, {.flipY = true}, blue, white, red},
	    {"mirrored by scale", {-1, 0, 0, 1, 0, 0}, {}, green, red, white},
	    {"a quarter clockwise", {0, -1, 1, 0, 0, 0}, {}, blue, red, white},
	    {"tinted", {}, {.color = {255, 0, 255}}, red, black, blue},
	};
	for (const auto& each : cases)
		for (const Frame& frame : frames) {
			const Image image = draw(*screen, [&](Canvas& canvas) {
				// The case's own transform works first, around the picture's centre, and the
				// result is then moved to (300, 500).
				canvas.setTransform(Transform{1, 0, 0, 1, 300, 500} * each.transform);
				canvas.drawFrame(frame, {-20, -20, 40, 40}, each.paint);
			});
			EXPECT_EQ(at(image, 290, 510), each.upperLeft) << each.what;
			EXPECT_EQ(at(image, 310, 510), each.upperRight) << each.what;
			EXPECT_EQ(at(image, 290, 490), each.lowerLeft) << each.what;
			EXPECT_EQ(at(image, 100, 100), black) << each.what;
		}
}

TEST_P(Drawing, OpacityAndAddedLight)
{
	const auto screen = openScreen();
	const Frame frame = Frame::of(Texture::create(fill(40, 40, {200, 100, 0, 255})));
	const Frame pale = Frame::of(Texture::create(fill(40, 40, {200, 100, 0, 128})));
	const Image image = draw(*screen, [&](Canvas& canvas) {
		// 0.4 of 255 is 102, the blue beneath everything. Half covered by {200, 100, 0} it gives
		// 100, 50 and 51, whether the half comes from the picture's alpha or from the opacity;
		// added light keeps all of the 102 and puts 200 and 100 beside it.
		canvas.fillRect({0, 0, 640, 960}, {0, 0, 0.4f, 1});
		canvas.drawFrame(pale, {300, 0, 40, 40}, {.flipX = true});
		canvas.drawFrame(frame, {0, 0, 40, 40}, {.opacity = 128});
		canvas.drawFrame(frame, {100, 0, 40, 40}, {.blend = Blend::add});
		canvas.drawFrame(frame, {200, 0, 40, 40}, {.opacity = 0});
	});
	const auto expectNear = [](Image::Pixel pixel, int r, int g, int b) {
		EXPECT_NEAR(pixel.r, r, 2);
		EXPECT_NEAR(pixel.g, g, 2);
		EXPECT_NEAR(pixel.b, b, 2);
	};
	expectNear(at(image, 20, 20), 100, 50, 51);
	expectNear(at(image, 120, 20), 200, 100, 102);
	expectNear(at(image, 220, 20), 0, 0, 102);
	expectNear(at(image, 320, 20), 100, 50, 51);
}

TEST_P(Drawing, NineSliceKeepsItsCorners)
{
	const auto screen = openScreen();
	// Red corners, blue edges and a green middle, each 10 pixels wide, so a sample tells which
	// slice it came from.
	Image frame = fill(30, 30, green);
	for (int y = 0; y < 30; ++y)
		for (int x = 0; x < 30; ++x)
			if (x < 10 || x >= 20 || y < 10 || y >= 20)
				frame.getRow(y)[x] = (x < 10 || x >= 20) && (y < 10 || y >= 20) ? red : blue;
	const Frame picture = Frame::of(Texture::create(frame));
	const Image image = draw(*screen, [&](Canvas& canvas) {
		canvas.drawNineSlice(picture, {10, 10, 10, 10}, {100, 100, 400, 200}, {});
		canvas.drawNineSlice(picture, {10, 10, 10, 10}, {100, 500, 10, 200}, {});
	});
	for (const float x : {101.f, 108.f, 491.f, 498.f})
		for (const float y : {101.f, 108.f, 291.f, 298.f})
			EXPECT_EQ(at(image, x, y), red) << x << ' ' << y;
	// Corners keep their 10 units: the left one ends at 110, so 112 is already edge. Stretched as
	// a whole, the picture would have corners 400 / 3 = 133 units wide.
	EXPECT_EQ(at(image, 112, 104), blue);
	EXPECT_EQ(at(image, 488, 296), blue);
	EXPECT_EQ(at(image, 104, 200), blue);
	EXPECT_EQ(at(image, 112, 112), green);
	EXPECT_EQ(at(image, 488, 288), green);
	// Too narrow for two corners: they share what there is.
	EXPECT_EQ(at(image, 102, 502), red);
	// In a width of 10, each corner gets 5: the left ends at 105 and the right at 110. Beyond
	// that, at 111, nothing may be drawn.
	EXPECT_EQ(at(image, 107, 698), red);
	EXPECT_EQ(at(image, 105, 600), blue);
	EXPECT_EQ(at(image, 111, 600), black);
}

TEST_P(Drawing, APieceWithinOnePixelHasItsColour)
{
	const auto screen = openScreen();
	for (const int side : {30, 600}) { // on a shared page, and on one of its own
		const Ref<Texture> texture = Texture::create(fill(side, side, red));
		const Image image = draw(*screen, [&](Canvas& canvas) {
			// 10.2 to 10.7 lies inside pixel 10. Cut to whole pixels, both ends would be 10 and
			// nothing would remain, yet the full 20 by 20 must be filled.
			canvas.drawPart(*texture, {10.2f, 10.2f, 0.5f, 0.5f}, {0, 0, 20, 20}, {});
			canvas.drawPart(*texture, {10.2f, 0, 0.5f, 20}, {100, 0, 20, 20}, {.flipX = true});
			canvas.drawPart(*texture, {0, 10.2f, 20, 0.5f}, {200, 0, 20, 20}, {});
			canvas.drawNineSlice(Frame::of(texture), {10, 10, 1, 1}, {0, 100, 640, 640}, {});
		});
		for (const Point place : {Point{10, 10}, {110, 10}, {210, 10}, {320, 400}, {5, 400}, {320, 105}})
			EXPECT_EQ(at(image, place.x, place.y), red) << side << ' ' << place.x;
	}
}

TEST_P(Drawing, ClipsNestAndFollowTheLetterbox)
{
	// One window as large as the world, and two that are too wide for it and get bars at the
	// sides.
	for (const auto& [width, height] : {std::pair(640, 960), std::pair(900, 480), std::pair(700, 500)}) {
		const auto screen = openScreen(width, height);
		const Image image = draw(*screen, [](Canvas& canvas) {
			canvas.fillRect({-1000, -1000, 3000, 3000}, {1, 0, 0, 1});
			canvas.pushClip({100, 100, 200, 200});
			canvas.pushClip({200, 200, 400, 400});
			// 100 to 300 cut with 200 to 600 leaves 200 to 300 in both directions.
			EXPECT_EQ(canvas.getClip(), (Rect{200, 200, 100, 100}));
			canvas.setTransform({0, 1, -1, 0, 0, 0}); // the clip is the world's, whatever is drawn
			// The turn maps (x, y) to (-y, x), so this rectangle, 0 to 960 by -640 to 0, covers
			// the whole world. Red left inside the inner clip would mean that the clip had turned
			// with it.
			canvas.fillRect({0, -640, 960, 640}, {0, 1, 0, 1});
			canvas.popClip();
			canvas.setTransform({});
			// The outer clip is back after the pop; the inner one would leave nothing of this blue
			// square.
			canvas.fillRect({100, 100, 50, 50}, {0, 0, 1, 1});
			canvas.popClip();
		});
		ASSERT_EQ(image.getWidth(), 640);
		ASSERT_EQ(image.getHeight(), 960);
		EXPECT_EQ(at(image, 0, 0), red);
		EXPECT_EQ(at(image, 639, 959), red);
		EXPECT_EQ(at(image, 250, 250), green);
		EXPECT_EQ(at(image, 190, 250), red);
		EXPECT_EQ(at(image, 310, 250), red);
		EXPECT_EQ(at(image, 120, 120), blue);

		// The whole design area lies in the middle of the window, and places lead there and back.
		const Point corner = screen->toPixel({0, 960}), middle = screen->toPixel({320, 480});
		EXPECT_NEAR(middle.x, float(width) / 2, 1);
		EXPECT_NEAR(middle.y, float(height) / 2, 1);
		EXPECT_GE(corner.x, 0);
		EXPECT_GE(corner.y, 0);
		EXPECT_NEAR(screen->toWorld(corner).x, 0, 1e-3);
		EXPECT_NEAR(screen->toWorld(corner).y, 960, 1e-3);
	}
}

TEST_P(Drawing, NeighboursShareCallsAndTheUnseenCostsNothing)
{
	const auto screen = openScreen();
	const Frame small = Frame::of(Texture::create(fill(20, 20, red)));
	const Frame other = Frame::of(Texture::create(fill(30, 10, blue)));
	const Frame large = Frame::of(Texture::create(fill(800, 800, green)));
	// The comma makes the drawing finish before drawCalls, which it sets, is read.
	const auto countCalls = [&](auto&& what) { return draw(*screen, what), drawCalls; };

	// The two small pictures share a page, so 30,000 drawings that alternate between them still go
	// out together.
	EXPECT_EQ(countCalls([&](Canvas& canvas) {
		          for (int i = 0; i < 30000; ++i)
			          canvas.drawFrame(i % 2 ? small : other, {float(i % 600), 10, 20, 20}, {});
	          }),
	          1);
	// The large picture has a page of its own and the last drawing another blend, so neither can
	// join the call before it.
	EXPECT_EQ(countCalls([&](Canvas& canvas) {
		          canvas.drawFrame(small, {0, 0, 20, 20}, {});
		          canvas.drawFrame(large, {0, 0, 20, 20}, {});
		          canvas.drawFrame(small, {0, 0, 20, 20}, {.blend = Blend::add});
	          }),
	          3);
	EXPECT_EQ(countCalls([&](Canvas& canvas) {
		          // Comparing NaN for less or greater is false either way, so a check for "lies
		          // outside" alone wouldn't stop it.
		          const float nothing = std::numeric_limits<float>::quiet_NaN();
		          canvas.drawFrame(small, {-20, 0, 20, 20}, {});
		          canvas.drawFrame(small, {640, 0, 20, 20}, {});
		          canvas.drawFrame(small, {0, 0, 20, 20}, {.opacity = 0});
		          canvas.drawFrame(small, {0, 0, 0, 20}, {});
		          canvas.drawFrame(small, {nothing, 0, 20, 20}, {});
		          canvas.drawFrame(small, {0, 0, nothing, 20}, {});
		          canvas.drawFrame({}, {0, 0, 20, 20}, {});
		          // Begins at 40 in a picture only 20 wide, so there is nothing to show.
		          canvas.drawFrame({small.texture, {40, 40, 20, 20}}, {0, 0, 20, 20}, {});
		          canvas.fillRect({0, 0, 20, 20}, {1, 1, 1, 0});
		          // The clip covers 600 to 610 and the picture 0 to 20: what is clipped away
		          // entirely must not cost a call either.
		          canvas.pushClip({600, 600, 10, 10});
		          canvas.drawFrame(small, {0, 0, 20, 20}, {});
		          canvas.popClip();
	          }),
	          0);
}

TEST_P(Drawing, AFrameThatSticksOutShowsOnlyWhatIsThere)
{
	const auto screen = openScreen();
	// Covers columns 10 to 30 of a picture with 20. The 10 that exist fill half of the target,
	// unstretched, and the rest stays empty; mirrored, the existing half moves to the right, from
	// 110 to 120.
	const Frame frame{Texture::create(makeQuarters(20)), {10, 0, 20, 20}};
	const Image image = draw(*screen, [&](Canvas& canvas) {
		canvas.drawFrame(frame, {0, 0, 20, 20}, {});
		canvas.drawFrame(frame, {100, 0, 20, 20}, {.flipX = true});
	});
	EXPECT_EQ(at(image, 5, 15), green);
	EXPECT_EQ(at(image, 15, 15), black);
	EXPECT_EQ(at(image, 105, 15), black);
	EXPECT_EQ(at(image, 115, 15), green);
}

TEST_P(Drawing, TrianglesAndPolygons)
{
	const auto screen = openScreen();
	const Ref<Texture> texture = Texture::create(makeQuarters(20));
	const Image image = draw(*screen, [&](Canvas& canvas) {
		std::vector<Point> circle;
		for (int i = 0; i < 360; ++i)
			circle.push_back({300 + 100 * std::cos(float(i) * float(M_PI) / 180),
			                  300 + 100 * std::sin(float(i) * float(M_PI) / 180)});
		canvas.fillPolygon(circle, {0, 1, 0, 1});
		// Every three corners make a triangle; a corner has a place, u and v, and a colour. v runs
		// down the picture, so (10, 10), at u 0.1 and v 0.9, is blue and (10, 80), at v 0.2, is
		// red.
		const Canvas::Corner corners[] = {{{0, 0}, 0, 1, {1, 1, 1, 1}},    {{100, 0}, 1, 1, {1, 1, 1, 1}},
		                                  {{0, 100}, 0, 0, {1, 1, 1, 1}},  {{500, 0}, 7, -3, {1, 1, 1, 1}},
		                                  {{600, 0}, 7, -3, {1, 1, 1, 1}}, {{500, 100}, 7, -3, {1, 1, 1, 1}}};
		canvas.drawTriangles(texture, corners);
	});
	EXPECT_EQ(at(image, 300, 300), green);
	EXPECT_EQ(at(image, 300, 396), green);
	// 65 along both axes is 92 from the centre and so inside the radius of 100; 75 along both is
	// 106 and outside.
	EXPECT_EQ(at(image, 365, 365), green);
	EXPECT_EQ(at(image, 375, 375), black);
	EXPECT_EQ(at(image, 10, 10), blue);
	EXPECT_EQ(at(image, 10, 80), red);
	EXPECT_EQ(at(image, 80, 80), black);
	EXPECT_EQ(at(image, 520, 20), green); // texture corners beyond the edge mean the edge
}

TEST_P(Drawing, AsideThereIsNothingBehind)
{
	const auto screen = openScreen(400, 400);
	const Image before = draw(*screen, [](Canvas& canvas) { canvas.fillRect({0, 0, 640, 960}, {1, 0, 0, 1}); });
	const Image image = screen->drawAside([](Canvas& canvas) {
		canvas.fillRect({0, 0, 100, 100}, {0, 1, 0, 0.5f});
		canvas.fillRect({50, 0, 100, 100}, {0, 1, 0, 0.5f});
	});
	ASSERT_EQ(image.getWidth(), 640);
	ASSERT_EQ(image.getHeight(), 960);
	// The colour must stay full green and only the alpha be lowered; with its colour multiplied by
	// alpha, the picture would show 128 here.
	const auto expectGreen = [](Image::Pixel pixel, int alpha) {
		EXPECT_NEAR(pixel.g, 255, 3);
		EXPECT_EQ(pixel.r, 0);
		EXPECT_NEAR(pixel.a, alpha, 2);
	};
	expectGreen(at(image, 20, 50), 128);
	// Where both rectangles overlap, the second covers half of what the first left open: 0.5 + 0.5
	// * 0.5 = 0.75, or about 192.
	expectGreen(at(image, 70, 50), 192);
	EXPECT_EQ(at(image, 300, 300), clear);
	EXPECT_EQ(at(screen->capture(), 300, 300), at(before, 300, 300)); // the window's picture has stayed
}

TEST_P(Drawing, PicturesOutliveALostContextAndTheScreen)
{
	// Made before a screen is open and used through two screens, so the pictures can't depend on
	// what one renderer holds of them.
	const Frame small = Frame::of(Texture::create(makeQuarters(20)));
	const Frame large = Frame::of(Texture::create(makeQuarters(600)));
	for (int i = 0; i < 2; ++i) {
		const auto screen = openScreen();
		for (int k = 0; k < 2; ++k) {
			const Image image = draw(*screen, [&](Canvas& canvas) {
				canvas.drawFrame(small, {0, 0, 20, 20}, {});
				canvas.drawFrame(large, {20, 0, 600, 600}, {});
			});
			EXPECT_EQ(at(image, 5, 15), red);
			EXPECT_EQ(at(image, 500, 500), green);
			// The second round draws the same frames after this, so their pixels have to reach the
			// renderer anew.
			screen->restore();
		}
	}
}

TEST(Screen, ThereIsOne)
{
	Screen::Options options;
	options.hidden = true;
	EXPECT_EQ(Screen::get(), nullptr);
	auto screen = Screen::open(options);
	ASSERT_TRUE(screen);
	EXPECT_EQ(Screen::get(), screen.get());
	// Begins after the first open, so that only the refused one is counted.
	const LogCatcher log;
	EXPECT_EQ(Screen::open(options), nullptr);
	EXPECT_EQ(log.getLines().size(), 1u);
	screen.reset();
	EXPECT_EQ(Screen::get(), nullptr);
}

TEST_P(Drawing, NeighboursMeetAtAnySize)
{
	// Sizes at which a cell of 64 by 60 doesn't end on whole pixels: 471 / 640 * 64 is about 47.1.
	for (const Size window : {Size{471, 706}, Size{333, 500}, Size{801, 1203}}) {
		const auto screen = openScreen(int(window.width), int(window.height));
		const Frame picture = Frame::of(Texture::create(fill(30, 30, white)));
		Canvas& canvas = screen->begin();
		for (int row = 0; row < 16; ++row)
			for (int column = 0; column < 10; ++column)
				if (const Rect cell{float(column) * 64, float(row) * 60, 64, 60}; row % 2 == 0) {
					canvas.drawNineSlice(picture, {9, 11, 10, 10}, cell, {});
				} else {
					// Corners run anticlockwise from the lower left. Both halves share the
					// diagonal from a to c, one more place where a gap could open.
					const Point a = cell.getOrigin(), b{cell.getMaxX(), a.y}, c{b.x, cell.getMaxY()}, d{a.x, c.y};
					std::vector<Canvas::Corner> halves;
					for (const Point& at : {a, b, c, a, c, d})
						halves.push_back({at, 0, 0, {1, 1, 1, 1}});
					canvas.drawTriangles(nullptr, halves);
				}
		screen->end();

		const Point corner = screen->toPixel({0, 960});
		// Rounded inwards at the start and one pixel short in size, so that edge pixels the world
		// covers only in part aren't taken for cracks.
		const SDL_Rect area{int(std::ceil(corner.x)), int(std::ceil(corner.y)), int(640 * screen->getScale()) - 1,
		                    int(960 * screen->getScale()) - 1};
		Image seen(area.w, area.h);
		ASSERT_EQ(
		    SDL_RenderReadPixels(screen->getRenderer(), &area, SDL_PIXELFORMAT_RGBA32, seen.getRow(0), area.w * 4), 0);
		// Everything is white on a black ground, so a pixel well below white let the ground
		// through.
		const auto isCrack = [](Image::Pixel pixel) { return pixel.r < 200; };
		EXPECT_EQ(std::count_if(seen.getRow(0), seen.getRow(0) + area.w * area.h, isCrack), 0) << window.width;
	}
}

TEST_P(Drawing, LargePicturesAndFillsAreWhole)
{
	const auto screen = openScreen();
	const Frame frames[] = {Frame::of(Texture::create(fill(640, 960, white))),
	                        Frame::of(Texture::create(fill(1300, 1300, {255, 255, 255, 254}))), // not opaque
	                        Frame::of(Texture::create(fill(40, 40, white)))};
	// The turned picture is about 5 degrees round and 1.2 times as large, which still covers the
	// world: the corner 320 right and 480 up from the centre falls on (298, 375) of the picture,
	// within its 320 and 480.
	const struct {
		const char* what;
		Transform transform;
		Canvas::Paint paint;
		int brightness;
	} cases[] = {{"plain", {}, {}, 255},
	             {"pale", {}, {.opacity = 128}, 128},
	             {"tinted", {}, {.color = {100, 100, 100}}, 100},
	             {"added", {}, {.blend = Blend::add}, 255},
	             {"mirrored", {-1, 0, 0, 1, 0, 0}, {}, 255},
	             {"turned", {1.2f, 0.1f, -0.1f, 1.2f, 0, 0}, {}, 255},
	             {"turned and pale", {1.2f, 0.1f, -0.1f, 1.2f, 0, 0}, {.opacity = 128}, 128}};
	const auto expectWhole = [&](const Image& image, int brightness, const std::string& what) {
		// Counts pixels that are too dark or too bright. With opacity 128 a spot drawn twice would
		// have about 192 instead of 128, so overlapping pieces show as well as gaps.
		int holes = 0;
		for (const Image::Pixel* pixel = image.getRow(0); pixel != image.getRow(0) + 640 * 960; ++pixel)
			holes += std::abs(pixel->r - brightness) > 3;
		EXPECT_EQ(holes, 0) << what;
	};
	for (const auto& each : cases) {
		const auto transform = Transform{1, 0, 0, 1, 320, 480} * each.transform;
		for (const Frame& frame : frames)
			expectWhole(draw(*screen,
			                 [&](Canvas& canvas) {
				                 canvas.setTransform(transform);
				                 canvas.drawFrame(frame, {-320, -480, 640, 960}, each.paint);
			                 }),
			            each.brightness, each.what + std::to_string(int(frame.rect.width)));
	}

	// Triangles, with a picture and without.
	const float half = 1000;
	// Two triangles that share a diagonal and form a square of 2000, far beyond the 640 by 960
	// that can be seen.
	const Point at[] = {{-half, -half}, {half, -half}, {half, half}, {-half, -half}, {half, half}, {-half, half}};
	std::vector<Canvas::Corner> corners;
	for (const Point& each : at)
		corners.push_back({each, each.x > 0 ? 1.f : 0.f, each.y > 0 ? 0.f : 1.f, {1, 1, 1, 1}});
	for (const Ref<Texture>& texture : {frames[1].texture, Ref<Texture>()})
		expectWhole(draw(*screen,
		                 [&](Canvas& canvas) {
			                 canvas.setTransform({1, 0, 0, 1, 320, 480});
			                 canvas.drawTriangles(texture, corners);
		                 }),
		            255, texture ? "triangles" : "filled triangles");
}

TEST_P(Drawing, ALargeTurnedPictureStaysWhole)
{
	const auto screen = openScreen();
	const Frame frame = Frame::of(Texture::create(makeQuarters(960)));
	for (const bool isMirrored : {false, true}) {
		const Image image = draw(*screen, [&](Canvas& canvas) {
			// Twice as large and turned by about 3 degrees, the picture reaches far past the
			// world's edges. The sample at (100, 900) comes from 99 left of and 215 above its
			// centre, hence red.
			canvas.setTransform({2, 0.1f, -0.1f, 2, 320, 480});
			canvas.drawFrame(frame, {-480, -480, 960, 960}, {.flipX = isMirrored});
		});
		EXPECT_EQ(at(image, 100, 900), isMirrored ? green : red);
		EXPECT_EQ(at(image, 540, 900), isMirrored ? red : green);
		EXPECT_EQ(at(image, 100, 100), isMirrored ? white : blue);
	}
}

TEST_P(Drawing, ATinyPictureKeepsItsColoursAtAnySize)
{
	const auto screen = openScreen();
	const Frame frame = Frame::of(Texture::create(makeQuarters(10)));
	// At 5000 one of the 10 picture pixels is 500 units wide. Smoothing between the middle two
	// would reach 250 from the centre, and the samples lie 315 and 475 away, so their colours must
	// be pure.
	for (const float side : {1500.f, 2500.f, 5000.f})
		for (const bool isMirrored : {false, true}) {
			const Image image = draw(*screen, [&](Canvas& canvas) {
				canvas.drawFrame(frame, {320 - side / 2, 480 - side / 2, side, side}, {.flipX = isMirrored});
			});
			EXPECT_EQ(at(image, 5, 955), isMirrored ? green : red) << side;
			EXPECT_EQ(at(image, 635, 955), isMirrored ? red : green) << side;
			EXPECT_EQ(at(image, 5, 5), isMirrored ? white : blue) << side;
		}
}

TEST_P(Drawing, AScaledPictureIsClippedInACapture)
{
	const auto screen = openScreen(320, 480);
	const Ref<Texture> texture = Texture::create(fill(200, 200, red));
	const Image image = draw(*screen, [&](Canvas& canvas) {
		// In this window of half the size the clip is 25 pixels wide, but 50 in the 640 by 960
		// capture, where it must still cut the picture at 100 and 150.
		canvas.pushClip({100, 100, 50, 50});
		canvas.drawPart(*texture, {0, 0, 200, 200}, {75, 75, 100, 100}, {});
		canvas.popClip();
	});
	EXPECT_EQ(at(image, 125, 125), red);
	EXPECT_EQ(at(image, 90, 125), black);
	EXPECT_EQ(at(image, 125, 160), black);
}

TEST_P(Drawing, AnEnlargedPictureThatSticksOutStaysInItsPlace)
{
	const auto screen = openScreen();
	const Frame frame = Frame::of(Texture::create(makeQuarters(800)));
	const struct {
		float scaleX;
		Canvas::Paint paint;
		Image::Pixel upperLeft, upperRight, lowerLeft;
	} cases[] = {{3, {}, red, green, blue},
	             {3, {.flipX = true}, green, red, white},
	             {3, {.flipY = true}, blue, white, red},
	             {-3, {}, green, red, white}};
	for (const auto& each : cases) {
		const Image image = draw(*screen, [&](Canvas& canvas) {
			// Three times 800 is 2400, so the picture spans -1100 to 1300 across and -400 to 2000
			// upwards, and only a part of it is on the screen.
			canvas.setTransform({each.scaleX, 0, 0, 3, 100, 800});
			canvas.drawFrame(frame, {-400, -400, 800, 800}, each.paint);
		});
		// The near samples lie 4 units from the centre, little more than one enlarged picture
		// pixel, so even a small shift shows; the far ones are opposite corners of the world.
		for (const auto& [near, far] : {std::pair{Point{96, 804}, Point{104, 796}}, {{0, 959}, {639, 0}}}) {
			EXPECT_EQ(at(image, near.x, near.y), each.upperLeft);
			EXPECT_EQ(at(image, far.x, near.y), each.upperRight);
			EXPECT_EQ(at(image, near.x, far.y), each.lowerLeft);
		}
	}
}

namespace {

/// What the window itself shows, which is more than what was drawn last.
Image readWindow(Screen& screen)
{
	const Size size = screen.getFrameSize();
	Image image(int(size.width), int(size.height));
	SDL_RenderReadPixels(screen.getRenderer(), nullptr, SDL_PIXELFORMAT_RGBA32, image.getRow(0), image.getWidth() * 4);
	return image;
}

/// As if somebody else had drawn over it.
void spoilWindow(Screen& screen)
{
	// Painted behind the screen's back: what it doesn't paint again stays magenta.
	SDL_SetRenderDrawColor(screen.getRenderer(), 255, 0, 255, 255);
	SDL_RenderClear(screen.getRenderer());
	SDL_RenderFlush(screen.getRenderer());
}

// Both images must have the same size, as only that of a is looked at.
int countDifferences(const Image& a, const Image& b)
{
	int count = 0;
	for (int y = 0; y < a.getHeight(); ++y)
		for (int x = 0; x < a.getWidth(); ++x)
			count += a.at(x, y) != b.at(x, y);
	return count;
}

} // namespace

TEST_P(Drawing, ALargeMirroredPictureFillsALargeWindow)
{
	const auto screen = openScreen(880, 1320);
	const Frame frame = Frame::of(Texture::create(makeQuarters(960)));
	draw(*screen, [&](Canvas& canvas) {
		// Mirrors x to 640 - x. The samples below count rows from the top, so the first is the
		// upper left, now green.
		canvas.setTransform({-1, 0, 0, 1, 640, 0});
		canvas.drawFrame(frame, {0, 0, 640, 960}, {});
	});
	const Image image = readWindow(*screen);
	EXPECT_EQ(image.at(20, 20), green);
	EXPECT_EQ(image.at(860, 20), red);
	EXPECT_EQ(image.at(20, 1300), white);
	EXPECT_EQ(image.at(860, 1300), blue);
}

// The software screen repaints only what has changed. Each step is drawn after the one before and
// read, then the window is spoilt, reported as exposed and drawn once more, which forces a full
// repaint; both readings must agree in every pixel.
TEST(SoftwareScreen, ShowsEveryChangeAsIfAllWereDrawnAnew)
{
	Screen::Options options;
	options.hidden = options.software = true;
	for (const Size window : {Size{471, 706}, Size{640, 960}, Size{933, 1400}}) {
		options.width = int(window.width);
		options.height = int(window.height);
		const auto screen = Screen::open(options);
		const Frame large = Frame::of(Texture::create(makeQuarters(700)));
		const Ref<Texture> small = Texture::create(makeQuarters(50));
		Image thin = fill(700, 700, clear);
		for (int y = 0; y < 700; y += 5)
			std::fill_n(thin.getRow(y), 700, white);
		const Ref<Texture> lines = Texture::create(thin);
		struct State {
			float x = 100, turn = 0;
			Canvas::Paint paint = {};
			Rect clip = {0, 0, 640, 960};
			bool isSwapped = false;
		};
		const auto draw = [&](const State& state) {
			Canvas& canvas = screen->begin();
			canvas.drawFrame(large, {0, 0, 640, 960}, {});
			for (int layer = 0; layer < 4; ++layer) // as many as a full page has
				canvas.drawFrame(Frame::of(lines), {20, 20, 600 - float(layer), 920}, {.opacity = 60});
			canvas.pushClip(state.clip);
			// Goes round twice, once for the fill and once for the picture; with isSwapped false
			// the picture comes first and the fill on top.
			for (const bool isFill : {state.isSwapped, !state.isSwapped})
				if (isFill)
					canvas.fillRect({90, 300, 60, 60}, {0, 1, 1, 0.7f});
				else
					canvas.drawFrame(Frame::of(small), {state.x, 310, 80, 70}, state.paint);
			canvas.setTransform(
			    {std::cos(state.turn), std::sin(state.turn), -std::sin(state.turn), std::cos(state.turn), 400, 700});
			canvas.drawFrame(Frame::of(small), {-30, -30, 60, 60}, {});
			canvas.popClip();
			screen->end();
		};
		const struct {
			const char* what;
			State state;
			// Runs before the step is drawn. "other pixels" and "a lost context" keep the state of
			// the step before, so this call is all that sets them apart.
			std::function<void()> before = [] {};
		} steps[] = {{"first", {}},
		             {"moved", {.x = 103.3f}},
		             {"turned", {.turn = 0.4f}},
		             {"paler", {.paint = {.opacity = 90}}},
		             {"added", {.paint = {.blend = Blend::add}}},
		             {"mirrored", {.paint = {.flipX = true}}},
		             {"clipped", {.clip = {110, 320, 300, 400}}},
		             {"the other on top", {.isSwapped = true}},
		             {"other pixels", {.isSwapped = true}, [&] { small->setImage(fill(50, 50, green)); }},
		             {"a lost context", {.isSwapped = true}, [&] { screen->restore(); }},
		             {"a captured frame", {}, [&] { screen->capture(); }}};
		for (const auto& step : steps) {
			step.before();
			draw(step.state);
			const Image changed = readWindow(*screen);
			SDL_Event exposed{};
			exposed.type = SDL_WINDOWEVENT;
			exposed.window.event = SDL_WINDOWEVENT_EXPOSED;
			spoilWindow(*screen);
			// Without this the screen would take the window to be as it left it, and the magenta
			// would remain.
			SDL_PushEvent(&exposed);
			draw(step.state);
			EXPECT_EQ(countDifferences(changed, readWindow(*screen)), 0) << step.what << ' ' << window.width;
		}

		// What stays the same isn't drawn again.
		spoilWindow(*screen);
		const Image spoilt = readWindow(*screen);
		// The same scene as in the last step, and no exposure reported: the whole window has to
		// stay magenta.
		draw({});
		EXPECT_EQ(countDifferences(spoilt, readWindow(*screen)), 0);
		// Drops window events still waiting, so that the repaint checked next comes from the new
		// size and not from a left-over exposure.
		SDL_FlushEvent(SDL_WINDOWEVENT);

		SDL_SetWindowSize(screen->getWindow(), 320, 480);
		// The scene is the same, but the new size calls for all of it. The samples lie 5 pixels
		// from the corners, 10 units in the world, outside the lines that begin at 20.
		draw({});
		EXPECT_EQ(readWindow(*screen).at(5, 5), red);
		EXPECT_EQ(readWindow(*screen).at(315, 475), white);
	}
}
