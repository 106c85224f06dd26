// What the conquest map costs the main thread on the software renderer, against the 33 ms of a frame: zooms into every
// area and out again, and flicks across the land.
#include "Classes/WithFooterScene/RegionMap/MapLayer.h"
#include "Classes/WithFooterScene/RegionMap/RegionMapLayer.h"
#include "tour/Walk.h"

#include <ctime>

namespace {

double getThreadMilliseconds()
{
	timespec time{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

void runFrame(Stage& stage, std::vector<double>& costs)
{
	const double start = getThreadMilliseconds();
	stage.runFrame();
	costs.push_back(getThreadMilliseconds() - start);
}

void report(const char* name, std::vector<double> costs)
{
	std::ranges::sort(costs);
	std::printf("%-8s %4zu frames: median %4.1f ms, 95 %% %4.1f ms, slowest %4.1f ms\n", name, costs.size(),
	            costs[costs.size() / 2], costs[costs.size() * 95 / 100], costs.back());
}

} // namespace

int main()
{
	Walk walk;
	engine::log::level = LogLevel::warning; // a walk keeps every line
	walk.changeWorld("territory.last", "{}");
	walk.beginAtHome();
	walk.openPage(FooterPageID::conquestMap);
	RegionMapLayer& page = walk.see<RegionMapLayer>();
	Stage& stage = walk.getStage();
	stage.setDrawing(true);

	std::vector<double> zooms, flicks;
	const auto zoom = [&](int area) {
		for (page.runActionZoomMap(area); page.getMapView()->isActionZoom();)
			runFrame(stage, zooms);
	};
	for (int area = 1; area <= CastleTable::areaCount; ++area) {
		zoom(area);
		const Point step = area <= 6 ? Point{30, 20} : Point{-30, -10}; // towards the middle of the land
		Point finger{320, 500};
		stage.press(0, finger);
		for (int frame = 0; frame < 40; ++frame) {
			if (frame < 5)
				stage.move(0, finger += step);
			else if (frame == 5)
				stage.release(0, finger);
			runFrame(stage, flicks);
		}
		zoom(0);
	}
	report("zooms", zooms);
	report("flicks", flicks);
}
