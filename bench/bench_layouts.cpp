// What layouts and their widgets cost: loading a file for the second time against the first, copying a list's row, and
// a still screen of 600 widgets against the same quads handed bare to SDL's renderer.
#include "bench/Allocations.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Widgets.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>

using namespace engine;

namespace {

// Writes a generated layout and its pictures to a temporary folder, from which each benchmark
// loads its widgets. Loading is timed with the layouts purged and again right after, copying by
// cloning one group out of the screen, and drawing by alternating stage frames with one geometry
// call for matching quads. `rows` and `side` shape both the layout and those quads, so a change to
// the positions in makeScreen() has to be repeated in stillScreen().
constexpr int rows = 150, side = 30;

/// 600 widgets in 150 groups of four: a panel, two pictures or a picture and a button, and a text.
std::string makeScreen()
{
	std::string source = "panel root 0,0 640x960\n";
	for (int i = 0; i < rows; ++i) {
		// Five columns of 128 and thirty rows of 32 fill the root's 640 × 960. Group 7 stands at
		// 256, 32.
		const int x = i % 5 * 128, y = i / 5 * 32;
		source += "\tpanel pnl_" + std::to_string(i) + " " + std::to_string(x) + "," + std::to_string(y) + " 128x32\n";
		// The tabs make the nesting: these widgets belong to the panel above, and their positions
		// count from it.
		source += "\t\timage img_icon 16,16 picture=icon.png\n";
		// Every third group, from the first on, has the button: 50 of the 150.
		source += i % 3 ? "\t\timage img_mark 48,16 picture=mark.png\n" : "\t\tbutton btn_go 48,16 normal=mark.png\n";
		source += "\t\ttext txt_name 96,16 fontSize=15 text=" +
		          std::string(std::vector{"戦国武将", "天下布武", "攻撃開始", "勝利報酬"}[std::size_t(i % 4)]) + "\n";
	}
	return source;
}

/// A folder with the screen's layout and pictures.
struct Folder {
	Folder() : path((std::filesystem::temp_directory_path() / "velmora-bench-layouts").string())
	{
		for (const char* name : {"icon.png", "mark.png"}) {
			Image image(side, side);
			for (int y = 0; y < side; ++y)
				for (int x = 0; x < side; ++x)
					image.getRow(y)[x] = {std::uint8_t(x * 8), std::uint8_t(y * 8), 128, 255};
			// Has to be there before the first picture is saved into it.
			files::makeFolder(path);
			image.savePng(path + "/" + name);
		}
		std::vector<std::string> errors;
		files::write(path + "/screen.ExportJson", layouts::fromSource(makeScreen(), errors).value_or(""));
	}
	// Takes the files away with it, so whoever loads must do so while the folder lives.
	~Folder() { std::filesystem::remove_all(path); }

	Ref<Widget> load() const { return layouts::load(path + "/screen.ExportJson"); }

	const std::string path;
};

// Wall time in milliseconds, so waiting for files or for the renderer counts too.
double measure(auto&& work)
{
	const auto start = std::chrono::steady_clock::now();
	work();
	return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Leaves the times partly sorted. They must not be empty, as the middle one is read without a
// check.
double getMedian(std::vector<double>& times)
{
	std::nth_element(times.begin(), times.begin() + std::ptrdiff_t(times.size() / 2), times.end());
	return times[times.size() / 2];
}

/// `ratio` is the first load over the second; 10 is asked for. Pictures and texts are known both times.
void loadTwice(benchmark::State& state)
{
	const Folder folder;
	// Held through all rounds, so that what its widgets use stays in use when the layouts are
	// purged.
	const Ref<Widget> known = folder.load();
	std::vector<double> first, second;
	for (auto _ : state) {
		// Declared outside the measured work, so letting go of the widgets at the end of the round
		// isn't timed.
		Ref<Widget> one, two;
		// Without this, only the very first round would have a first load to measure.
		layouts::purge();
		first.push_back(measure([&] { one = folder.load(); }));
		second.push_back(measure([&] { two = folder.load(); }));
	}
	state.counters["first_ms"] = getMedian(first);
	state.counters["second_ms"] = getMedian(second);
	state.counters["ratio"] = getMedian(first) / getMedian(second);
}

/// A list of 300 rows from one template.
void cloneRows(benchmark::State& state)
{
	const Folder folder;
	// The reference keeps the row when the rest of the loaded screen goes.
	const Ref<Widget> row = folder.load()->getByName("pnl_0");
	for (auto _ : state) {
		// The list dies within the round, so the time covers releasing the 300 copies as well as
		// making them.
		std::vector<Ref<Widget>> list;
		for (int i = 0; i < 300; ++i)
			list.push_back(row->clone());
		benchmark::DoNotOptimize(list);
	}
}

/// `ratio` is the screen over the bare quads; at most 1.5 is asked for. `allocations` are those of one frame.
void stillScreen(benchmark::State& state)
{
	Screen::Options options = Stage::hidden();
	options.software = state.range(0);
	const auto stage = Stage::open(options);
	const Folder folder;
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->addWidget(folder.load());
	const Ref<Scene> scene = Scene::create();
	scene->addChild(group);
	stage->replaceScene(scene);

	SDL_Renderer* renderer = stage->getScreen().getRenderer();
	SDL_Texture* texture =
	    SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, 4 * side, 4 * side);
	// One colour throughout, 120 × 120 pixels. The pitch given below is in bytes: 120 * 4 = 480.
	const std::vector<std::uint32_t> pixels(std::size_t(4 * side) * 4 * side, 0xFF8040C0);
	SDL_UpdateTexture(texture, nullptr, pixels.data(), 4 * side * 4);
	SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
	SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
	std::vector<SDL_FRect> quads;
	for (int i = 0; i < rows; ++i) {
		const float x = float(i % 5 * 128), y = float(i / 5 * 32);
		// The widgets' positions are their middles: a picture of 30 at 16 begins at 1, one at 48
		// begins at 33. Four letters of 15 around 96 begin at 66. The panel adds no quad, so a
		// group makes six and the screen 900.
		quads.push_back({x + 1, y + 1, side, side});
		quads.push_back({x + 33, y + 1, side, side});
		for (int letter = 0; letter < 4; ++letter)
			quads.push_back({x + 66 + float(letter) * 15, y + 8, 15, 15});
	}
	std::vector<SDL_Vertex> corners;
	std::vector<int> indices;
	const auto bare = [&] {
		SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
		SDL_RenderClear(renderer);
		// Clearing keeps the memory, so after the first frames the buffers are filled again
		// without allocating.
		corners.clear();
		indices.clear();
		for (const SDL_FRect& quad : quads) {
			const int first = int(corners.size());
			// A picture takes 30 / 120 = 0.25 of the texture each way, a letter 0.125.
			const float width = quad.w / (4 * side), height = quad.h / (4 * side);
			const SDL_Color white{255, 255, 255, 255};
			corners.push_back({{quad.x, quad.y}, white, {0, 0}});
			corners.push_back({{quad.x + quad.w, quad.y}, white, {width, 0}});
			corners.push_back({{quad.x + quad.w, quad.y + quad.h}, white, {width, height}});
			corners.push_back({{quad.x, quad.y + quad.h}, white, {0, height}});
			for (const int i : {0, 1, 2, 0, 2, 3})
				indices.push_back(first + i);
		}
		SDL_RenderGeometry(renderer, texture, corners.data(), int(corners.size()), indices.data(), int(indices.size()));
		SDL_RenderPresent(renderer);
	};

	std::vector<double> ours, theirs;
	for (int i = 0; i < 10; ++i) // pictures and texts reach the machine
		stage->runFrame(), bare();
	for (auto _ : state) {
		ours.push_back(measure([&] { stage->runFrame(); }));
		theirs.push_back(measure(bare));
	}
	const long before = allocations;
	stage->runFrame();
	state.counters["allocations"] = double(allocations - before);
	state.counters["stage_ms"] = getMedian(ours);
	state.counters["bare_ms"] = getMedian(theirs);
	state.counters["ratio"] = getMedian(ours) / getMedian(theirs);
	// By hand, while the stage and its renderer still live; they go only on return.
	SDL_DestroyTexture(texture);
}

BENCHMARK(loadTwice)->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK(cloneRows)->Unit(benchmark::kMillisecond);
BENCHMARK(stillScreen)->ArgName("software")->Arg(0)->Arg(1)->Iterations(300)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
