// What the engine adds to the work of SDL's renderer. Each measurement draws the same picture twice, frame by frame in
// turn: as nodes on the stage, and bare, by a loop that hands the same corners to the same renderer. `ratio` is the one
// over the other; `allocations` are those of a frame in which nothing changes.
#include "bench/Allocations.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/Stage.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>

using namespace engine;

namespace {

/// 8 × 8 coloured cells.
Image makeSheet(int cell)
{
	// Eight cells along each side: with a cell of 16, the sheet is 128 × 128 pixels.
	Image image(cell * 8, cell * 8);
	// Red follows the column and green the row, at most 7 * 36 = 252, so both fit a byte. Pixels
	// whose x + y is a multiple of `cell` are fully transparent, which gives blending something to
	// do.
	for (int y = 0; y < image.getHeight(); ++y)
		for (int x = 0; x < image.getWidth(); ++x)
			image.getRow(y)[x] = {std::uint8_t(x / cell * 36), std::uint8_t(y / cell * 36), 128,
			                      std::uint8_t((x + y) % cell ? 255 : 0)};
	return image;
}

/// Draws without nodes, canvas or atlas.
class Bare {
public:
	static constexpr SDL_Color white{255, 255, 255, 255};
	// Both buffers are sized once for this many quads, and add() doesn't check the limit. The
	// pictures here keep to it: 5,000 sprites, or 450 pictures and 150 * 4 letters, 1,050 quads.
	static constexpr int most = 5000;

	// Needs an open stage, whose renderer it borrows, so it has to go before the stage does.
	// Callers declare it after the stage for that reason.
	explicit Bare(const Image& sheet) : renderer_(Stage::get().getScreen().getRenderer()), corners_(most * 4)
	{
		// Two triangles share the diagonal from corner 0 to corner 2. The pattern doesn't depend
		// on positions, so it is built once; quad 1 gets 4, 5, 6, 4, 6, 7.
		for (int i = 0; i < most; ++i)
			for (const int corner : {0, 1, 2, 0, 2, 3})
				indices_.push_back(i * 4 + corner);
		texture_ = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, sheet.getWidth(),
		                             sheet.getHeight());
		// The pitch is in bytes, not pixels. One upload from row 0 takes the rows to lie one after
		// another in memory.
		SDL_UpdateTexture(texture_, nullptr, sheet.getRow(0), sheet.getWidth() * int(sizeof(Image::Pixel)));
		SDL_SetTextureBlendMode(texture_, SDL_BLENDMODE_BLEND);
		SDL_SetTextureScaleMode(texture_, SDL_ScaleModeLinear);
	}
	~Bare() { SDL_DestroyTexture(texture_); }

	void begin()
	{
		SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
		SDL_RenderClear(renderer_);
		// Only the count goes back to zero; the corners stay allocated and are overwritten, so a
		// bare frame doesn't grow a vector.
		count_ = 0;
	}
	// The corners go around the quad, beginning with the one that shows the part's upper left.
	// `part` is in fractions of the texture, 0 to 1, not in pixels.
	void add(const SDL_FPoint (&at)[4], const Rect& part)
	{
		SDL_Vertex* corner = &corners_[std::size_t(count_++) * 4];
		corner[0] = {at[0], white, {part.x, part.y}};
		corner[1] = {at[1], white, {part.getMaxX(), part.y}};
		corner[2] = {at[2], white, {part.getMaxX(), part.getMaxY()}};
		corner[3] = {at[3], white, {part.x, part.getMaxY()}};
	}
	void end()
	{
		// One call draws all quads. The counts limit it to what this frame added, since the
		// vectors are always at full length.
		SDL_RenderGeometry(renderer_, texture_, corners_.data(), count_ * 4, indices_.data(), count_ * 6);
		SDL_RenderPresent(renderer_);
	}

private:
	SDL_Renderer* renderer_;
	SDL_Texture* texture_;
	std::vector<SDL_Vertex> corners_;
	std::vector<int> indices_;
	int count_ = 0;
};

/// Milliseconds that this thread has worked: other programs, and the threads of a software GL, don't count.
double getWork()
{
	timespec now{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
	return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

double measure(auto&& draw)
{
	const double start = getWork();
	draw();
	return getWork() - start;
}

// Reorders the times, which is harmless as only their median is read afterwards. They must not be
// empty; of an even number it takes the upper middle, so of 200 the one at index 100.
double getMedian(std::vector<double>& times)
{
	std::nth_element(times.begin(), times.begin() + std::ptrdiff_t(times.size() / 2), times.end());
	return times[times.size() / 2];
}

/// Runs the two in turn and reports them.
void compare(benchmark::State& state, auto&& onStage, auto&& bare)
{
	std::vector<double> ours, theirs;
	for (int i = 0; i < 10; ++i) // pictures and texts reach the machine
		onStage(), bare();
	// Taking turns lets a slow spell of the machine fall on both. Each time is stored after its
	// measurement has ended, so growing the vectors isn't counted.
	for (auto _ : state) {
		ours.push_back(measure(onStage));
		theirs.push_back(measure(bare));
	}
	// The stage runs without `onStage`, so turning the sprites is left out: this is the frame
	// alone. The counter runs on, hence the difference.
	const long before = allocations;
	Stage::get().runFrame();
	state.counters["allocations"] = double(allocations - before);
	state.counters["stage_ms"] = getMedian(ours);
	state.counters["bare_ms"] = getMedian(theirs);
	state.counters["ratio"] = getMedian(ours) / getMedian(theirs);
}

std::unique_ptr<Stage> openStage(bool software)
{
	Screen::Options options = Stage::hidden();
	options.software = software;
	return Stage::open(options);
}

/// 5,000 turning sprites from one sheet.
void turningSprites(benchmark::State& state)
{
	const auto stage = openStage(state.range(0));
	constexpr int count = 5000, cell = 16;
	const Image sheet = makeSheet(cell);
	const Ref<Texture> texture = Texture::create(sheet);
	const Ref<Scene> scene = Scene::create();
	std::vector<Ref<Sprite>> sprites;
	for (int i = 0; i < count; ++i) {
		// The 64 cells are used in turn: sprite 9 shows column 1, row 1, and sprite 64 begins
		// again at the first.
		const Rect part{float(i % 8 * cell), float(i / 8 % 8 * cell), cell, cell};
		const Ref<Sprite> sprite = Sprite::create(texture, part);
		// Scatters the sprites the same way in every run: sprite 100 stands at 3700 % 640 = 500
		// and 10100 % 960 = 500.
		sprite->setPosition(float(i * 37 % 640), float(i * 101 % 960));
		scene->addChild(sprite);
		sprites.push_back(sprite);
	}
	stage->replaceScene(scene);

	Bare bare(sheet);
	// Shared by both loops, but only the stage's advances it. As compare() runs that one first,
	// the bare loop draws the same angles.
	float angle = 0;
	compare(
	    state,
	    [&] {
		    angle += 3;
		    for (std::size_t i = 0; i < sprites.size(); ++i)
			    sprites[i]->setRotation(angle + float(i));
		    stage->runFrame();
	    },
	    [&] {
		    bare.begin();
		    for (int i = 0; i < count; ++i) {
			    const float turn = (angle + float(i)) * float(M_PI / 180);
			    // Half the side, already turned. At 0° c is 8 and s is 0, an upright square around
			    // x, y; at 90° c is 0 and s is 8, which takes the upper left corner to the upper
			    // right, so clockwise on the screen.
			    const float c = std::cos(turn) * cell / 2, s = std::sin(turn) * cell / 2;
			    // The stage counts y upwards, SDL downwards from the top of the 960 points.
			    const float x = float(i * 37 % 640), y = 960 - float(i * 101 % 960);
			    const float u = float(i % 8) / 8, v = float(i / 8 % 8) / 8;
			    bare.add(
			        {{x - c + s, y - s - c}, {x + c + s, y + s - c}, {x + c - s, y + s + c}, {x - c - s, y - s + c}},
			        {u, v, 1.f / 8, 1.f / 8});
		    }
		    bare.end();
	    });
}

/// A still screen of 600 pictures, 150 labels of four characters among them.
void stillScreen(benchmark::State& state)
{
	const auto stage = openStage(state.range(0));
	constexpr int count = 600, cell = 40, letter = 20;
	const Image sheet = makeSheet(cell);
	const Ref<Texture> texture = Texture::create(sheet);
	const Ref<Scene> scene = Scene::create();
	std::vector<std::pair<Rect, Rect>> quads;
	for (int i = 0; i < count; ++i) {
		// 20 columns and 30 rows, 32 apart, fill 640 × 960. The pictures are 40 wide, so
		// neighbours overlap by 8 and are blended.
		const float x = float(i % 20 * 32), y = float(i / 20 * 32);
		const Rect part{float(i % 8 * cell), float(i / 8 % 8 * cell), cell, cell};
		Ref<Node> node;
		if (i % 4 == 3) {
			node = Label::create(std::vector{"戦国武将", "天下布武", "攻撃開始", "勝利報酬"}[std::size_t(i / 4 % 4)],
			                     "", letter);
			// A label counts as four letters of 20 × 20 side by side, each a quad of its own, cut
			// from the same sheet so that the bare loop still needs only one call.
			for (int k = 0; k < 4; ++k)
				quads.push_back({{x + float(k * letter), y, letter, letter}, {part.x, part.y, letter, letter}});
		} else {
			node = Sprite::create(texture, part);
			quads.push_back({{x, y, cell, cell}, part});
		}
		// Puts the lower left corner at x, y, which is what the rectangles in `quads` assume.
		node->setAnchorPoint(0, 0);
		node->setPosition(x, y);
		scene->addChild(node);
	}
	stage->replaceScene(scene);

	Bare bare(sheet);
	const float side = float(sheet.getWidth());
	compare(
	    state, [&] { stage->runFrame(); },
	    [&] {
		    bare.begin();
		    for (const auto& [to, part] : quads) {
			    // Flips the rectangle for SDL: one at y 0 and 40 high reaches from 920, its upper
			    // edge, to 960.
			    const float high = 960 - to.getMaxY(), low = 960 - to.y;
			    bare.add({{to.x, high}, {to.getMaxX(), high}, {to.getMaxX(), low}, {to.x, low}},
			             {part.x / side, part.y / side, part.width / side, part.height / side});
		    }
		    bare.end();
	    });
}

/// 500 labels of one character each, built anew; the limit is a frame, 33 ms.
void labelsOfOneCharacter(benchmark::State& state)
{
	const auto stage = openStage(false);
	std::vector<std::string> characters;
	for (int i = 0; i < 500; ++i) {
		const int code = 0x4E00 + i * 7;
		// UTF-8 by hand, in three bytes. The codes run from 0x4E00 to 0x5BA5, all within the range
		// that takes three; the first becomes E4 B8 80.
		characters.push_back({char(0xE0 | code >> 12), char(0x80 | (code >> 6 & 0x3F)), char(0x80 | (code & 0x3F))});
	}
	const auto build = [&] {
		const Ref<Node> holder = Node::create();
		for (const std::string& character : characters)
			holder->addChild(Label::create(character, "", 20));
		return holder;
	};
	// Built before the clock runs and held to the end, so the first meeting with each character
	// isn't timed.
	const Ref<Node> seen = build();
	for (auto _ : state)
		benchmark::DoNotOptimize(build());
}

BENCHMARK(turningSprites)->ArgName("software")->Arg(0)->Arg(1)->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK(stillScreen)->ArgName("software")->Arg(0)->Arg(1)->Iterations(300)->Unit(benchmark::kMillisecond);
BENCHMARK(labelsOfOneCharacter)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
