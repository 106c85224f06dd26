// What armatures cost more than sprites that show the same. Each measurement runs both on one stage, frame by frame in
// turn; `ratio` is the one over the other, `allocations` are those of one frame with the armatures.
#include "bench/Allocations.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <filesystem>

using namespace engine;

namespace {

constexpr int cell = 16, cells = 240;

/// A stage with a sheet of cells, named "unit_0.png" and on.
class Field {
public:
	// The members below are initialised in the order of their declaration, so the stage is already
	// open when this body creates the texture.
	explicit Field(const std::string& armature)
	    : path_(std::filesystem::temp_directory_path() / "velmora-bench.ExportJson")
	{
		Image image(cell * 16, cell * 16);
		// The sheet is 16 by 16 cells of 16 by 16 pixels, 65,536 in all. One fill from the first
		// row covers it, which relies on the rows lying in memory without gaps.
		std::fill_n(image.getRow(0), cell * cell * 256, Image::Pixel{200, 180, 90, 255});
		const Ref<Texture> texture = Texture::create(image);
		// Cells run along the rows: number 239 is in column 15 of row 14, at x 240 and y 224. The
		// 240 cells leave the last row of the sheet unused.
		for (int i = 0; i < cells; ++i)
			frames::set("unit_" + std::to_string(i) + ".png",
			            {texture, {float(i % 16 * cell), float(i / 16 * cell), cell, cell}});
		// The loader takes a path and not a text, so the definition goes through a temporary file
		// that the destructor removes.
		files::write(path_, "{ \"armatures\": [" + armature + "] }");
		armatures::load(path_);
		scene->addChild(figures);
		scene->addChild(sprites);
		stage->replaceScene(scene);
	}
	~Field()
	{
		armatures::drop(path_);
		files::remove(path_);
	}

	template <class T>
	std::vector<Ref<T>> fill(Node* holder, int count, auto make)
	{
		std::vector<Ref<T>> all;
		for (int i = 0; i < count; ++i) {
			all.push_back(make());
			// The place depends on the index alone, so figures and sprites of the same index start
			// at the same point. Number 20 lands at 100, 100.
			all.back()->setPosition(float(i * 37 % 640), float(i * 101 % 960));
			holder->addChild(all.back());
		}
		return all;
	}

	void compare(benchmark::State& state, auto moveFigures, auto moveSprites)
	{
		std::vector<double> ours, theirs;
		long most = 0;
		// Ten rounds of each go unmeasured, so that work done only in the first frames stays out
		// of the samples.
		for (int i = 0; i < 10; ++i)
			run(figures, moveFigures), run(sprites, moveSprites);
		for (auto _ : state) {
			// The counter is read again before `ours` and `theirs` grow, so their own allocations
			// are not charged to the armatures. The counter covers all threads, while the time is
			// that of this one.
			const long before = allocations;
			const double time = run(figures, moveFigures);
			most = std::max(most, allocations - before);
			ours.push_back(time);
			theirs.push_back(run(sprites, moveSprites));
		}
		state.counters["allocations"] = double(most);
		state.counters["armatures_ms"] = getMedian(ours);
		state.counters["sprites_ms"] = getMedian(theirs);
		// getMedian reorders the samples, which does no harm here: the order of the rounds is not
		// used, and a second call finds the same median.
		state.counters["ratio"] = getMedian(ours) / getMedian(theirs);
	}

	const std::unique_ptr<Stage> stage = Stage::open(Stage::hidden());
	const Ref<Scene> scene = Scene::create();
	const Ref<Node> figures = Node::create(), sprites = Node::create();

private:
	/// Milliseconds that this thread works on a frame that shows only one of the two.
	double run(const Node* shown, auto& move)
	{
		// CPU time of the thread leaves out what it spends waiting or displaced by other programs.
		const auto getWork = [] {
			timespec now{};
			clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
			return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
		};
		// Visibility changes before the clock starts, so the switch from one side to the other is
		// not measured; `move` and the whole frame are.
		figures->setVisible(shown == figures);
		sprites->setVisible(shown == sprites);
		const double start = getWork();
		move();
		stage->runFrame();
		return getWork() - start;
	}
	static double getMedian(std::vector<double>& times)
	{
		// Only the middle element has to be in its place, so a full sort is not needed. Of 300
		// samples it is the one at index 150, the upper of the two in the middle. An empty list
		// has no median.
		std::nth_element(times.begin(), times.begin() + std::ptrdiff_t(times.size() / 2), times.end());
		return times[times.size() / 2];
	}

	std::string path_;
};

/// Battle pictures: in each frame played, paused, moved to a frame and paused again; against sprites that change frame.
void heldPictures(benchmark::State& state)
{
	// Bone and movement match by position: key number i shows picture number i, so frame and
	// picture can be compared with the sprites' list below.
	std::string pictures, keys;
	for (int i = 0; i < cells; ++i) {
		pictures += (i ? ", \"unit_" : "\"unit_") + std::to_string(i) + ".png\"";
		keys += (i ? ", { \"display\": " : "{ \"display\": ") + std::to_string(i) + " }";
	}
	Field field("{ \"name\": \"unit\", \"bones\": [{ \"name\": \"body\", \"pictures\": [" + pictures +
	            "] }], \"movements\": [{ \"name\": \"unit_animation\", \"length\": 240, \"keys\": { \"body\": [" +
	            keys + "] } }] }");
	constexpr int count = 1000;
	const auto figures = field.fill<Armature>(field.figures, count, [] { return Armature::create("unit"); });
	const auto sprites = field.fill<Sprite>(field.sprites, count, [] { return Sprite::create(); });
	// Looked up once beforehand, so that the sprites' time holds no search by name.
	std::vector<Frame> shown;
	for (int i = 0; i < cells; ++i)
		shown.push_back(frames::find("unit_" + std::to_string(i) + ".png"));
	int frame = 0;
	field.compare(
	    state,
	    [&] {
		    // Only the armatures' step advances the shared number, and compare runs it first; the
		    // sprites then show the same picture. After 239 it returns to 0.
		    frame = (frame + 1) % cells;
		    for (const Ref<Armature>& figure : figures) {
			    figure->play("unit_animation");
			    figure->pause();
			    figure->goToFrameAndHold(frame);
			    figure->pause();
		    }
	    },
	    [&] {
		    for (const Ref<Sprite>& sprite : sprites)
			    sprite->setFrame(shown[std::size_t(frame)]);
	    });
}

/// Figures of twelve bones that all turn and move; against as many sprites.
void movingFigures(benchmark::State& state)
{
	constexpr int count = 200, bones = 12;
	std::string list, keys;
	for (int i = 0; i < bones; ++i) {
		// The quotes belong to the name, as it serves both as the value of "name" and as the key
		// in "keys".
		const std::string name = "\"bone" + std::to_string(i) + '"';
		// The parentheses make the right side a std::string first; without them two character
		// pointers would be added, which does not compile.
		list += (i ? ", " : "") + ("{ \"name\": " + name + ", \"pictures\": [\"unit_3.png\"] }");
		keys += (i ? ", " : "") + name + ": [{ \"rotation\": 0 }, { \"frame\": 100, \"rotation\": 360, \"x\": 50 }]";
	}
	Field field("{ \"name\": \"figure\", \"bones\": [" + list +
	            "], \"movements\": [{ \"name\": \"turn\", \"length\": 100, \"loop\": true, \"keys\": { " + keys +
	            " } }] }");
	const auto figures = field.fill<Armature>(field.figures, count, [] { return Armature::create("figure"); });
	// One sprite for each bone: 200 times 12 are 2,400.
	const auto sprites =
	    field.fill<Sprite>(field.sprites, count * bones, [] { return Sprite::createWithFrameName("unit_3.png"); });
	for (const Ref<Armature>& figure : figures)
		figure->play("turn");
	float angle = 0;
	// The armatures need no step of their own: "turn" was started once, loops, and goes on within
	// runFrame.
	field.compare(
	    state, [] {},
	    [&] {
		    // 3.6 degrees a frame make 360 in 100 frames, the same full turn that the bones' keys
		    // describe.
		    angle += 3.6f;
		    for (const Ref<Sprite>& sprite : sprites) {
			    sprite->setRotation(angle);
			    sprite->setPositionX(sprite->getPositionX() + 0.01f);
		    }
	    });
}

BENCHMARK(heldPictures)->Iterations(300)->Unit(benchmark::kMillisecond);
BENCHMARK(movingFigures)->Iterations(300)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
