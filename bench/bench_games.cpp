// What the two mini-games cost the main thread on the software renderer, against the 33 ms of a frame: a whole game of
// each, well played.
#include "Classes/TitleScene/MiniGame/MiniGameScene.h"
#include "Classes/TitleScene/SpeedRace/SpeedRaceScene.h"
#include "tour/GameSteps.h"
#include "tour/Walk.h"

#include <numeric>

namespace {

/// Calls `play`, which runs one frame, until it answers false.
void measure(const char* name, const std::function<bool()>& play)
{
	std::vector<double> costs;
	Walk::onMeasured = [&](Walk&, double seconds) { costs.push_back(seconds * 1e3); };
	while (play()) {
	}
	Walk::onMeasured = nullptr;

	// The busiest second: a single frame says more about the machine than about the game.
	double busiest = 0;
	for (auto frame = costs.begin(); costs.end() - frame >= Stage::framesASecond; ++frame)
		busiest = std::max(busiest, std::reduce(frame, frame + Stage::framesASecond) / Stage::framesASecond);
	std::printf("%-8s %4zu frames: mean %4.1f ms, busiest second %4.1f ms a frame, slowest frame %4.1f ms\n", name,
	            costs.size(), std::reduce(costs.begin(), costs.end()) / double(costs.size()), busiest,
	            std::ranges::max(costs));
}

} // namespace

int main()
{
	Walk walk;
	engine::log::level = LogLevel::warning; // a walk keeps every line

	walk.beginAtHome();
	SpeedRaceScene& race = games::openRace(walk);
	games::startRace(walk, race);
	measure("racing", [&] {
		games::drive(walk);
		return race.getState() == SpeedRaceScene::State::racing;
	});

	walk.restartAtTitle();
	MiniGameScene& slicing = games::startSlicing(walk);
	measure("slicing", [&] {
		games::slice(walk, slicing);
		return slicing.getMode() == MiniGameScene::Mode::play;
	});
}
