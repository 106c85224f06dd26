/*
 * Turns the mileage into a scrolling road with walls and changes their look under cover of a
 * cloud. setMileage asks the course whether a change begins, starts the cloud if so, then places
 * the strips at the walls' current positions. The cloud's action sequence swaps the look midway
 * and clears the changing flag at its end.
 */
#include "Classes/TitleScene/SpeedRace/SpeedRace_Map.h"

#include "Classes/TitleScene/MiniGame/GameFolder.h"
#include "Classes/TitleScene/SpeedRace/SpeedRaceRules.h"
#include "engine/scene/Action.h"

namespace {

constexpr int repeatLength = 960; // of the pictures
constexpr Point cloudRest{0, 1802};

} // namespace

bool SpeedRace_Map::init()
{
	const GameFolder folder = GameFolder::racing();
	const auto addStrip = [&](int z, int tag, const char* layout, const char* name) {
		Ref<LayoutGroup> strip = addLayoutGroup(*this, z, tag);
		// Both looks are loaded at once and sit in the same strip, so a change only switches
		// visibility. The road's panels get the tags 3000 and 3001; a panel that can't be loaded
		// is left out.
		for (const int mode : {0, 1})
			if (Widget* const panel = folder.addPanel(*strip, format("SpeedRaceParts/%s%d", layout, mode + 1), name)) {
				panel->setTag(tag * 1000 + mode);
				looks_[mode].push_back(panel);
			}
		return strip;
	};
	road_ = addStrip(0, 3, "SpeedRaceRoad", "Panel_14");
	leftWall_ = addStrip(1, 1, "SpeedRaceWallLeft", "Panel_10");
	rightWall_ = addStrip(1, 2, "SpeedRaceWallRight", "Panel_10");
	cars_ = addLayoutGroup(*this, 1, 4);
	cloud_ = addLayoutGroup(*this, 2, 5);
	folder.addPanel(*cloud_, "SpeedRaceParts/SpeedRaceCloud", "Panel_6");
	setInitialize();
	return true;
}

void SpeedRace_Map::setInitialize()
{
	course_.initSetMap();
	isChanging_ = false;
	showMode(0);
	scrollTo(0);
	// Stopped before the cloud is put back, or a change still under way would flip the look in the
	// new race.
	cloud_->stopAllActions();
	cloud_->setPosition(cloudRest);
}

void SpeedRace_Map::setMileage(int mileage)
{
	if (const auto change = course_.setMileage(mileage))
		startMapChnage(change->setX, change->time);
	// The strips sink from 960 to 1 and then jump up by one picture length: mileage 959 gives 1,
	// 960 gives 960 again, 1000 gives 920.
	scrollTo(float(repeatLength - mileage % repeatLength));
}

void SpeedRace_Map::scrollTo(float y)
{
	road_->setPosition(0, y);
	leftWall_->setPosition(float(getLeftWall_PosX()), y);
	rightWall_->setPosition(float(getRightWall_PosX()), y);
}

SpeedRace_Map::Wall SpeedRace_Map::checkHitWall(const Rect& rect) const
{
	// An edge exactly on the wall is no hit, and a rect that reaches over both walls counts as
	// left.
	if (rect.x < float(getLeftWall_PosX()))
		return Wall::left;
	return rect.getMaxX() > float(getRightWall_PosX()) ? Wall::right : Wall::none;
}

void SpeedRace_Map::showMode(int mode)
{
	mapMode_ = mode;
	for (const int look : {0, 1})
		for (const Ref<Widget>& panel : looks_[look])
			panel->setVisible(look == mode);
}

void SpeedRace_Map::startMapChnage(int x, int steps)
{
	LOG_INFO("startMapChnage %d %d", x, steps);
	isChanging_ = true;
	cloud_->setPosition(cloudRest);
	// The cloud waits for half of the change's steps, takes a second to cover the screen, and only
	// there is the look swapped; it then leaves at the bottom within another second.
	cloud_->runAction(sequence(wait(float(steps) * 0.5f / speedRace::stepsASecond), engine::moveTo(1, {0, 0}),
	                           call({this, &SpeedRace_Map::mapModeChange}), engine::moveTo(1, -cloudRest),
	                           call({this, &SpeedRace_Map::endMapChnage})));
}
