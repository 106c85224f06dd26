// Plays all walks, or the named ones, with every frame drawn by the software renderer. Names the slowest frames outside
// a loading door, the memory of four rounds of the whole play, and the pages and scenes that no walk reaches.
#include "Classes/SceneController.h"
#include "Classes/SceneTable.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/PageFactory.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "tour/Runner.h"
#include "tour/Walk.h"
#include "tour/WholeGame.h"

#include <fstream>
#include <numeric>
#include <sys/mman.h>
#include <sys/resource.h>
#include <thread>
#include <unistd.h>

namespace {

// About 66.7 ms. A frame above this counts as too slow, and report() lists every such walk,
// however many there are.
constexpr double twoFrames = 2 / 30.0;
constexpr int lastScene = int(TargetScenes::speedRace);

/// What one walk has seen; plain values in memory that its process shares with this one.
struct Findings {
	// All members have a fixed size and hold no pointers, so that a plain assignment carries the
	// whole record into shared memory. A vector would leave its elements on the heap of the
	// process that filled it.
	double slowest = 0;
	int page = 0, scene = 0; // of that frame
	std::array<int, 200> pages{};
	int pageCount = 0;
	std::array<bool, lastScene + 1> scenes{};

	// Pages and scenes are noted for every frame, the time only outside a loading door. Page -1
	// stands for a moment without a hub or without a page in it.
	void note(double seconds)
	{
		const WithFooterScene* const hub = WithFooterScene::getInstance();
		const int nowPage = hub && hub->getPage() ? hub->getPage()->getWithFooterSceneNowPageID() : -1;
		const int nowScene = int(SceneController::sharedController().getTargetScene());
		// Only the first pageCount places are searched, as the rest still hold their initial
		// zeros. A new page goes behind them, and at() throws once 200 different ones are noted.
		if (std::find(pages.begin(), pages.begin() + pageCount, nowPage) == pages.begin() + pageCount)
			pages.at(std::size_t(pageCount++)) = nowPage;
		scenes.at(std::size_t(nowScene)) = true;
		if (seconds > slowest && !ProgressLoadingLayer::isShowedProgress())
			slowest = seconds, page = nowPage, scene = nowScene;
	}
};

void report(const std::vector<std::string>& names, std::span<const Findings> all)
{
	static constexpr std::size_t named = 5;
	std::vector<std::size_t> order(all.size());
	std::iota(order.begin(), order.end(), 0);
	// Sorts places rather than findings, so that names[i] and all[i] still belong to the same
	// walk.
	std::ranges::sort(order, std::greater(), [&](std::size_t i) { return all[i].slowest; });
	std::printf("\nThe slowest frames (two frames' time is 67 ms):\n");
	const std::size_t tooSlow =
	    std::ranges::count_if(all, [](const Findings& each) { return each.slowest > twoFrames; });
	// At least five lines, more if more walks are too slow, but never more than there are walks: 7
	// slow ones of 20 give 7 lines, and 3 walks in all give 3.
	for (const std::size_t i : std::span(order).first(std::min(std::max(named, tooSlow), order.size())))
		std::printf("%6.1f ms  %s, scene %d, page %d\n", all[i].slowest * 1000, names[i].c_str(), all[i].scene,
		            all[i].page);

	std::printf("Pages that no walk reaches:");
	for (const int page : PageFactory::getPageIDs())
		if (std::ranges::none_of(all, [&](const Findings& each) { return std::ranges::count(each.pages, page); }))
			std::printf(" %d", page);
	std::printf("\nScenes:");
	for (int scene = 1; scene <= lastScene; ++scene)
		if (sceneTable::has(TargetScenes(scene)) &&
		    std::ranges::none_of(all, [&](const Findings& each) { return each.scenes[std::size_t(scene)]; }))
			std::printf(" %d", scene);
	std::printf("\n");
}

double getMegabytes()
{
	// Linux counts both in memory pages; size is read only to get to the second number. With pages
	// of 4096 bytes, 25600 resident ones are 100 MB.
	long size = 0, resident = 0;
	std::ifstream("/proc/self/statm") >> size >> resident;
	return double(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
}

} // namespace

WALK(Memory, FourRounds)
{
	wholeGame::growUp(*this);
	std::printf("The whole play, with the server, after each round:");
	for (int round = 1; round <= 4; ++round) {
		wholeGame::playRound(*this, round);
		std::printf(" %.0f", getMegabytes());
	}
	rusage usage{};
	getrusage(RUSAGE_SELF, &usage);
	// Linux gives ru_maxrss in kilobytes.
	std::printf(" MB; %ld MB at most\n", usage.ru_maxrss / 1024);
}

int main(int count, char** words)
{
	// Takes GoogleTest's own flags out of count and words first, so that they aren't looked up as
	// names of walks.
	testing::InitGoogleTest(&count, words);
	std::vector<std::string> names = runner::find({words + 1, words + count});
	std::erase_if(names, [](const std::string& name) { return name.starts_with("RandomPlay."); });
	if (names.empty())
		return 1;
	// Anonymous memory begins as zeros, so the place of a walk that never reports reads as a
	// slowest frame of 0 ms.
	void* const shared =
	    mmap(nullptr, names.size() * sizeof(Findings), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
	const std::span all(static_cast<Findings*>(shared), names.size());

	Findings own;
	Walk::onMeasured = [&](Walk&, double seconds) {
		engine::log::level = LogLevel::warning; // as for players; a walk would keep every line
		own.note(seconds);
	};
	const int jobs = int(std::thread::hardware_concurrency()) / 2; // the others are the servers'
	// The findings go to the place that the walk has in names, which is how report() pairs the
	// two.
	const bool havePassed = runner::run(names, jobs, [&](const std::string& name) {
		all[std::size_t(std::ranges::find(names, name) - names.begin())] = own;
	});
	report(names, all);
	return havePassed ? 0 : 1;
}
