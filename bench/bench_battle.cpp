// What battles cost the main thread, played as a player does who fires every skill that he can pay for: a whole quest
// without drawing against real time, the frames of the fullest battles at fast speed on the software renderer against
// the 33 ms of a frame, what quiet frames allocate and read, and what twenty battles leave in memory.
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "bench/Allocations.h"
#include "engine/base/Random.h"
#include "tour/Battles.h"
#include "tour/Walk.h"

#include <fstream>
#include <malloc.h>

namespace {

constexpr int lastQuest = 409, endlessQuest = 901, stormDragon = 9003;
/// Between the measured frames. Not never: only a drawn frame frees the room of dropped pictures.
constexpr int seldom = 30;

double getThreadSeconds()
{
	timespec time{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

/// The thread's calls that read; asking is one itself.
long countReads()
{
	std::ifstream counters("/proc/thread-self/io");
	std::string name;
	long count = 0;
	while (counters >> name >> count && name != "syscr:") {
	}
	return count;
}

struct FrameCost {
	double seconds = 0;
	long allocations = 0, reads = 0;
	bool isFight = false;
	/// Nothing has come onto the field.
	bool isQuiet = false;
};

int countNodes(const Node& node)
{
	int count = 1;
	for (const Ref<Node>& below : node.getAllBelow())
		count += countNodes(*below);
	return count;
}

void fireASkill(screenBattle& battle)
{
	if (battle.getPlaySkill() || battle.isBossIntroPlaying() || battle.isEndRequested())
		return;
	for (const ZKUnit* const unit : battle.getFieldImage()->getUnits())
		if (battle.canUseSkill(unit)) {
			battle.charaTapEx(unit->getUnitNumber());
			return battle.actionStartSkillInstruct();
		}
}

/// From the moment at which the battle shows until its outcome has stood for some seconds.
std::vector<FrameCost> play(Walk& walk, bool isDrawn)
{
	walk.drawsEvery = isDrawn ? 1 : seldom;
	screenBattle& battle = battles::arrive(walk);
	if (battle.isFast() != isDrawn)
		battle.changeSpeed();
	walk.getStage().setDrawing(isDrawn);

	std::vector<FrameCost> frames;
	for (int outcomeFrames = 0; outcomeFrames < 150; outcomeFrames += battle.isOutcomeShown()) {
		const bool isFight = battle.getPhase() == screenBattle::BattlePhase::fighting && !battle.isEndRequested();
		const int nodes = countNodes(battle);
		const long readsBefore = countReads(), allocationsBefore = allocations;
		const double start = getThreadSeconds();
		if (isFight && frames.size() % 60 == 0)
			fireASkill(battle);
		walk.getStage().runFrame();
		const double seconds = getThreadSeconds() - start;
		const long allocated = allocations - allocationsBefore;
		frames.push_back({seconds, allocated, countReads() - readsBefore - 1, isFight, countNodes(battle) == nodes});
	}
	return frames;
}

void goHome(Walk& walk)
{
	walk.drawsEvery = seldom;
	battles::goToResult(walk);
	SceneController::sharedController().setNextScene(TargetScenes::home);
	walk.seePage(FooterPageID::home);
	walk.settle();
	walk.changePlayer("pc.ap_time", "0");
	walk.getServer().takeRequests();
}

void measureSpeed(Walk& walk)
{
	battles::startQuest(walk, lastQuest, battles::getSomeHelper(walk));
	const std::vector<FrameCost> frames = play(walk, false);
	double seconds = 0;
	for (const FrameCost& frame : frames)
		seconds += frame.seconds;
	const double shown = double(frames.size()) / Stage::framesASecond;
	std::printf("The last quest without drawing: %.0f s in %.0f ms, %.0f times real time\n", shown, seconds * 1000,
	            shown / seconds);
	goHome(walk);
}

void measureFrames(Walk& walk, const char* name)
{
	std::vector<FrameCost> frames = play(walk, true);
	long quiet = 0, allocated = 0, reading = 0;
	for (const FrameCost& frame : frames)
		if (frame.isFight && frame.isQuiet) {
			++quiet;
			allocated += frame.allocations;
			reading += frame.reads > 0;
		}
	const auto slowest = std::ranges::max_element(frames, {}, &FrameCost::seconds) - frames.begin();
	std::ranges::sort(frames, {}, &FrameCost::seconds);
	const auto at = [&](double share) { return frames[std::size_t(share * double(frames.size() - 1))].seconds * 1000; };
	std::printf("%-14s %5zu frames: median %4.1f ms, 99 %% %4.1f ms, slowest %4.1f ms (frame %td); "
	            "%ld quiet ones: %.1f allocations each, %ld read a file\n",
	            name, frames.size(), at(0.5), at(0.99), at(1), slowest, quiet, double(allocated) / double(quiet),
	            reading);
	goHome(walk);
}

void measureMemory(Walk& walk)
{
	static constexpr int count = 20, counted = 5; // what one leaves depends on how it went
	double first = 0, last = 0;
	for (int battle = 1; battle <= count; ++battle) {
		battles::startQuest(walk, 200 + 1 + battle % 3);
		play(walk, false);
		goHome(walk);
		const struct mallinfo2 heap = mallinfo2();
		const double held = double(heap.uordblks + heap.hblkhd) / 1e6 / counted;
		first += battle > 1 && battle <= 1 + counted ? held : 0;
		last += battle > count - counted ? held : 0;
	}
	std::printf(
	    "Memory, with the server: %.1f MB after the second to sixth battle, %.1f MB after the last five (%+.1f %%)\n",
	    first, last, (last / first - 1) * 100);
}

} // namespace

/// With "speed", "frames" or "memory" only that part.
int main(int count, char** words)
{
	const auto isAsked = [&](std::string_view part) { return count < 2 || words[1] == part; };
	Walk walk;
	engine::log::level = LogLevel::warning; // a walk keeps every line
	Random::get().seed(1);
	walk.beginAtHome();

	if (isAsked("speed"))
		measureSpeed(walk);
	if (isAsked("frames")) {
		std::printf("At fast speed on the software renderer:\n");
		battles::startQuest(walk, lastQuest, battles::getSomeHelper(walk));
		measureFrames(walk, "last quest");
		battles::startQuest(walk, endlessQuest, battles::getSomeHelper(walk));
		measureFrames(walk, "endless quest");
		battles::startGuildWar(walk);
		measureFrames(walk, "guild war");
		battles::startSiege(walk, stormDragon);
		measureFrames(walk, "raid boss");
	}
	if (isAsked("memory"))
		measureMemory(walk);
}
