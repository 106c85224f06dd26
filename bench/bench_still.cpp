// What a page costs while the player only looks at it: every frame drawn by the software renderer, in a window as large
// as a usual display lets it be. For each page the main thread's time a frame, the share of a core that this is at 30
// frames a second, and what of it goes into drawing and into SDL.
#include "tour/SocialSteps.h"
#include "tour/Walk.h"
#include "tour/WarlordSteps.h"

#include <SDL.h>

#include <algorithm>
#include <ctime>
#include <dlfcn.h>

namespace {

constexpr int width = 471, height = 706;

double getThreadSeconds()
{
	timespec time{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

double secondsInSdl = 0;

double runSecond(Stage& stage)
{
	const double start = getThreadSeconds();
	stage.runFrames(Stage::framesASecond);
	return (getThreadSeconds() - start) / Stage::framesASecond;
}

double getMedian(std::vector<double>& values)
{
	std::ranges::sort(values);
	return values[values.size() / 2];
}

void measure(Walk& walk, const char* page)
{
	static constexpr int rounds = 21; // people stroll and messages pass: not every second is the same
	walk.settle();
	Stage& stage = walk.getStage();
	std::vector<double> drawn, undrawn, inSdl; // seconds a frame
	for (int i = 0; i < rounds; ++i) {
		stage.setDrawing(false);
		undrawn.push_back(runSecond(stage));
		stage.setDrawing(true);
		secondsInSdl = 0;
		drawn.push_back(runSecond(stage));
		inSdl.push_back(secondsInSdl / Stage::framesASecond);
	}
	const double all = getMedian(drawn);
	std::printf("%-10s %5.2f ms a frame, %4.1f %% of a core; drawing %2.0f %%, SDL's part %2.0f %%\n", page, all * 1000,
	            all * Stage::framesASecond * 100, (1 - getMedian(undrawn) / all) * 100, getMedian(inSdl) / all * 100);
}

} // namespace

/// Stands before SDL's own: what was drawn waits until here, and then becomes pixels.
extern "C" void SDL_RenderPresent(SDL_Renderer* renderer)
{
	static const auto own = reinterpret_cast<decltype(&SDL_RenderPresent)>(dlsym(RTLD_NEXT, "SDL_RenderPresent"));
	const double start = getThreadSeconds();
	own(renderer);
	secondsInSdl += getThreadSeconds() - start;
}

int main()
{
	Walk walk;
	walk.changeWorld("war.shows.league_initiation_flg", "0");
	walk.beginAtHome();
	SDL_SetWindowSize(walk.getStage().getScreen().getWindow(), width, height);
	walk.seconds(3);
	measure(walk, "home");
	openFromMenu(walk, "btn_guildmenu", FooterPageID::guildTop);
	measure(walk, "guild");
	walk.tap("btn_quest");
	walk.seePage(FooterPageID::questTop);
	measure(walk, "quests");
	warlords::open(walk, "btn_formation", FooterPageID::formation);
	measure(walk, "formation");
	walk.tap("btn_kassen");
	walk.seePage(FooterPageID::guildWarTop);
	measure(walk, "guild war");
}
