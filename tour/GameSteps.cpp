/*
 * Plays the two mini-games through touches alone. Opening and starting wait for a scene or state,
 * while slicing and driving each do one frame's work, so the caller repeats them and decides when
 * to stop.
 */
#include "tour/GameSteps.h"

#include "Classes/TitleScene/MiniGame/FallObject.h"
#include "Classes/TitleScene/MiniGame/MiniGameScene.h"
#include "Classes/TitleScene/SpeedRace/SpeedRaceScene.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_Map.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_MyObject.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_UI.h"
#include "tour/Walk.h"

namespace games {

static constexpr Point middle{320, 600};

MiniGameScene& startSlicing(Walk& walk)
{
	walk.tap("btn_minigame");
	walk.see("1_2_1_3_mnigame_play");
	walk.tap(middle);
	return walk.see<MiniGameScene>();
}

void slice(Walk& walk, MiniGameScene& game)
{
	const auto isWorthIt = [](const Ref<FallObject>& object) {
		return !object->isCut() && object->getPoint() > 0 && object->getPositionY() > 700;
	};
	if (const auto object = std::ranges::find_if(game.getObjects(), isWorthIt); object != game.getObjects().end()) {
		const Point place = (*object)->getPosition();
		Stage& stage = walk.getStage();
		// The stroke goes through the object in steps: for one at 300,800 it starts at 180,740,
		// passes 240,770 and the object itself, and ends at 420,860. All of it falls within one
		// frame.
		stage.press(0, place - Point{120, 60});
		for (const float part : {-0.5f, 0.f, 0.5f, 1.f})
			stage.move(0, place + Point{120, 60} * part);
		stage.release(0, place + Point{120, 60});
	}
	walk.frames();
}

SpeedRaceScene& openRace(Walk& walk)
{
	walk.tap("btn_other");
	walk.tap("btn_eventgame");
	walk.see("Button_start_1");
	return walk.see<SpeedRaceScene>();
}

void startRace(Walk& walk, SpeedRaceScene& race)
{
	walk.tap(middle);
	walk.tap(middle);
	walk.until([&] { return race.getState() == SpeedRaceScene::State::racing; }, "go");
}

void drive(Walk& walk)
{
	Stage& stage = walk.getStage();
	const SpeedRace_Map& map = *walk.find<SpeedRace_Map>();
	// Finger 1 stays on the pedal between calls. It is lifted and set down anew only when the game
	// doesn't accelerate.
	if (!walk.find<SpeedRace_UI>()->getAcceleStatus()) {
		const Point pedal = walk.getRobot().find("img_accelater")->toWorld({});
		stage.release(1, pedal);
		stage.press(1, pedal);
	}
	const float goal = float(map.getLeftWall_PosX() + map.getRightWall_PosX()) / 2;
	// A quarter of the distance steers: with the goal at 400 and the car at 320, the finger moves
	// 20 to the right.
	const Point finger = middle + Point{(goal - walk.find<SpeedRace_MyObject>()->getPositionX()) / 4, 0};
	stage.press(0, middle);
	stage.move(0, finger);
	stage.release(0, finger);
	walk.frames();
}

} // namespace games
