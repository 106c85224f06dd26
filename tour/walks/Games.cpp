// The two mini-games: slicing on the title, and the race from the menu.
#include "Classes/TitleScene/MiniGame/FallObject.h"
#include "Classes/TitleScene/MiniGame/MiniGameScene.h"
#include "Classes/TitleScene/SpeedRace/SpeedRaceScene.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_EnemyObject.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_Map.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_MyObject.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_UI.h"
#include "Classes/kamostudioUtil/TouchEffect.h"
#include "device/Desktop.h"
#include "device/ShortMessage.h"
#include "tour/GameSteps.h"
#include "tour/Walk.h"

#include <SDL.h>

using Mode = MiniGameScene::Mode;
using State = SpeedRaceScene::State;

static constexpr Point middle{320, 600};

// These two go the whole way from the window system.

static void setSpaceKey(Walk& walk, bool isDown)
{
	SDL_Event event{}; // a value within the braces would leave the rest as it was
	event.type = isDown ? SDL_KEYDOWN : SDL_KEYUP;
	event.key.keysym.sym = SDLK_SPACE;
	// SDL copies the event into its queue, so the local one may end here. The frame that follows
	// lets the game take it out.
	SDL_PushEvent(&event);
	walk.frames();
}

static void setMinimised(Walk& walk, bool isMinimised)
{
	SDL_Event event{};
	event.type = SDL_WINDOWEVENT;
	event.window.event = isMinimised ? SDL_WINDOWEVENT_MINIMIZED : SDL_WINDOWEVENT_RESTORED;
	SDL_PushEvent(&event);
	walk.frames();
}

WALK(Games, SlicesAtTheFirstStart)
{
	beginFresh();
	see("btn_transfer");
	settle();
	picture("title");
	// A fixed seed makes the same objects fall on each run.
	Random::get().seed(1);
	tap("btn_minigame");
	MiniGameScene& game = see<MiniGameScene>();
	picture("help");
	tap("btn_googleplus");
	EXPECT_NE(device::ShortMessage::getShown(), "");
	tap({20, 200});
	EXPECT_EQ(game.getMode(), Mode::help) << "touches for the title aren't the game's";

	tap(middle);
	EXPECT_FALSE(shows("btn_back"));
	// The game ends by its own clock, so the loop asks for the mode and not for a number of
	// frames.
	for (int frame = 0; game.getMode() == Mode::play; ++frame) {
		games::slice(*this, game);
		if (frame == 600) {
			getStage().press(0, {60, 500});
			for (const Point place : {Point{150, 600}, {260, 660}, {380, 680}, {500, 660}}) {
				getStage().move(0, place);
				// A frame after each move makes the stroke pass through every point instead of
				// jumping to the last.
				frames();
			}
			picture("a stroke");
			getStage().release(0, {500, 660});
		}
	}
	const int score = game.getScore();
	EXPECT_GT(score, 1000);
	// This tap falls right at the end of play, when a player may still be cutting. The result
	// accepts a tap only after a short wait, and a drag doesn't count as one.
	getRobot().tap(middle);
	EXPECT_EQ(game.getMode(), Mode::result) << "a last cut doesn't close it";
	seconds(1.2);
	drag({150, 500}, {500, 660});
	drag({500, 500}, {150, 660});
	EXPECT_EQ(game.getMode(), Mode::result) << "nor do later strokes";
	picture("record");
	EXPECT_EQ(HighScoreFile("minigame.dat").getHighScore(), score);

	tap(middle);
	tap(middle);
	// It looks for an object that costs points and is still above 480, high enough to be hit
	// before it falls away. It gives null as long as there is none.
	const auto findCat = [&]() -> FallObject* {
		for (const Ref<FallObject>& object : game.getObjects())
			if (object->getPoint() < 0 && object->getPositionY() > 480)
				return object.get();
		return nullptr;
	};
	until([&] { return findCat() != nullptr; }, "a cat", 40);
	getRobot().tap(findCat()->getPosition());
	frames(5);
	picture("the cat");
	// Nothing else was cut in this game, so the cat's minus points meet a score of about 0 and
	// must not take it below.
	EXPECT_GE(game.getScore(), 0);
	until([&] { return game.getMode() == Mode::result; }, "the result", 45);
	seconds(1.2);
	picture("no record");
	EXPECT_EQ(HighScoreFile("minigame.dat").getHighScore(), score);

	getRobot().tap(middle);
	getRobot().tap("btn_back");
	EXPECT_FALSE(find<TouchEffect>());
	EXPECT_FALSE(find<MiniGameScene>());
	see("btn_minigame");
}

WALK(Games, SlicesWhileTheDownloadEnds)
{
	beginAtTitle();
	// The download is slowed so that it is still running when the game opens, and it is cured once
	// play has begun.
	getServer().cause({server::Trouble::Kind::slow, "publicimg"});
	tap("btn_recovery_resource");
	getRobot().tap("btn_yes");
	until([&] { return shows("img_bar_loading"); }, "the download", 120);
	getRobot().tap("btn_minigame");
	MiniGameScene& game = see<MiniGameScene>();
	EXPECT_EQ(game.getMode(), Mode::start);
	picture("start panel");
	getRobot().tap(middle);
	getRobot().tap(middle);
	getServer().cure();
	until([&] { return shows("txt_transfer_code"); }, "the end of the download", 120);
	ASSERT_EQ(game.getMode(), Mode::play);

	getStage().press(0, middle);
	setMinimised(*this, true);
	// A whole game is over within 45 seconds, as the walk above expects, so one whose clock ran on
	// would have ended by now.
	seconds(45);
	setMinimised(*this, false);
	ASSERT_EQ(game.getMode(), Mode::play) << "its clock has waited";
	// The check of the mode ends the loop if time runs out before anything is hit.
	while (game.getScore() == 0 && game.getMode() == Mode::play)
		games::slice(*this, game);
	EXPECT_GT(game.getScore(), 0);
	tap("btn_start"); // in the middle of the game
	if (shows("btn_article"))
		tap("btn_ok");
	until([&] { return !find<MiniGameScene>(); }, "the login");
}

WALK(Games, RacesToARecord)
{
	beginAtHome();
	SpeedRaceScene& race = games::openRace(*this);
	picture("title");
	tap(middle);
	picture("help");
	tap("Button_play_1");
	games::startRace(*this, race);
	picture("go");
	seconds(3);
	EXPECT_EQ(textOf("txt_time"), "30") << "the clock waits for the first move";

	const SpeedRace_Map& map = see<SpeedRace_Map>();
	// The marks are in falling order because they are taken from the back: 5200 comes first and
	// 22500 last.
	std::vector<int> marks{22500, 18500, 13300, 5200};
	int frame = 0;
	// After a crash the car returns to 500, 330, which is the middle of this box: 475 + 25 and 280
	// + 50. The road must be free there in each frame, or the car would come back inside a wall.
	const Rect carAfterACrash{475, 280, 50, 100};
	for (; race.getState() == State::racing; ++frame) {
		games::drive(*this);
		ASSERT_EQ(map.checkHitWall(carAfterACrash), SpeedRace_Map::Wall::none) << race.getMileage();
		if (!marks.empty() && race.getMileage() > marks.back()) {
			picture(format("at %d on map %d", marks.back(), map.getMapMode()));
			marks.pop_back();
		}
	}
	// At 30 frames a second this is 35 seconds, more than the 30 on the clock at the start.
	EXPECT_GT(frame, 35 * 30) << "milestones have added time";
	const std::string score = textOf("txt_score");
	// The finger that drove the car is lifted, so that it doesn't reach into the panels that
	// follow.
	getStage().cancelTouches();
	seconds(2.2);
	picture("time up");
	tap(middle);
	seconds(3);
	// The button to race again stays away while the result is still building up, and see() then
	// waits for it.
	EXPECT_FALSE(shows("Button_result_2"));
	see("Button_result_2");
	picture("result");
	EXPECT_EQ(textOf("Label_now_0"), score);
	EXPECT_EQ(std::to_string(HighScoreFile("speedrace.dat").getHighScore()), score);

	tap("Button_result_3");
	tap("Button_result_3");
	const auto& posts = device::Desktop::get().getShares();
	ASSERT_EQ(posts.size(), 2u);
	EXPECT_NE(posts[0].text.find("さんは、スピードレースで " + score), std::string::npos);

	// A second race, without milestones; a tap cuts its time-up short.
	tap("Button_result_2");
	picture("ready");
	EXPECT_EQ(textOf("txt_time"), "30");
	until([&] { return race.getState() == State::racing; });
	// The short drive starts the clock, which would otherwise wait for ever. Then 35 seconds are
	// enough for its 30.
	hold(placeOf("img_accelater"), 0.5);
	until([&] { return race.getState() == State::timeUp; }, "time up", 35);
	tap(Point{48, 914}); // too late to go back
	see("Button_result_1");
	picture("no record");
	EXPECT_EQ(textOf("Label_highest_0"), score);
	tap("Button_result_1");
	tap("Button_start_1");
	seePage(FooterPageID::menu);
}

WALK(Games, RacesByTheSpaceKeyAndIsMinimised)
{
	beginAtHome();
	SpeedRaceScene& race = games::openRace(*this);
	games::startRace(*this, race);
	const SpeedRace_UI& hud = see<SpeedRace_UI>();

	setSpaceKey(*this, true);
	getRobot().drag(middle, middle + Point{20, 0}, 2);
	// The car moves 1.5 for each 1 of the drag: 320 + 20 * 1.5 = 350.
	EXPECT_EQ(see<SpeedRace_MyObject>().getPositionX(), 350) << "the mouse steers meanwhile";
	EXPECT_TRUE(hud.getAcceleStatus());
	EXPECT_GT(race.getMileage(), 0);
	setSpaceKey(*this, false);
	EXPECT_FALSE(hud.getAcceleStatus());

	// The key comes up while the window is away.
	setSpaceKey(*this, true);
	setMinimised(*this, true);
	const int mileage = race.getMileage();
	// The release arrives while the game is halted. It must not be lost, or the car would drive on
	// by itself when the window returns.
	setSpaceKey(*this, false);
	// This is longer than the whole clock of 30, so a race that went on unseen would be over.
	seconds(35);
	EXPECT_EQ(race.getMileage(), mileage);
	setMinimised(*this, false);
	EXPECT_EQ(race.getState(), State::racing);
	EXPECT_EQ(textOf("txt_time"), "29");
	EXPECT_FALSE(hud.getAcceleStatus());
	setSpaceKey(*this, true);
	EXPECT_TRUE(hud.getAcceleStatus());
}

WALK(Games, CrashesAndGivesUp)
{
	beginAtHome();
	SpeedRaceScene& race = games::openRace(*this);
	games::startRace(*this, race);
	SpeedRace_MyObject& car = see<SpeedRace_MyObject>();
	const SpeedRace_UI& hud = see<SpeedRace_UI>();
	const Point pedal = placeOf("img_accelater");

	// Finger 1 holds the pedal, which leaves the other one free to steer at the same time.
	getStage().press(1, pedal);
	frames(4); // only a car that has moved can be steered
	getRobot().drag(middle, middle - Point{100, 0}, 2);
	// 320 - 100 * 1.5 = 170, and the wheel turns by half the drag, -50. Another 80 to the left
	// would bring the car to 50, and it hits the wall on the way.
	EXPECT_EQ(car.getPositionX(), 170);
	EXPECT_EQ(getRobot().find("img_handle")->getRotation(), -50);
	getRobot().drag(middle, middle - Point{80, 0}, 2);
	EXPECT_EQ(car.getState(), SpeedRace_MyObject::State::crashed);
	frames(3);
	picture("crash");
	seconds(2.2);
	EXPECT_EQ(car.getPosition(), (Point{500, 330}));
	// The crash lets go of the pedal although finger 1 is still on it, so the player has to press
	// anew.
	EXPECT_FALSE(hud.getAcceleStatus());
	getStage().release(1, pedal);

	hold(placeOf("img_accelater"), 0.2);
	// A car that has just come back can't crash again while it blinks.
	car.setClash();
	EXPECT_EQ(car.getState(), SpeedRace_MyObject::State::driving) << "it blinks";

	// No wait of a race that was left fires afterwards.
	tap("Button_1");
	tap(middle);
	tap(middle);
	EXPECT_FALSE(find<SpeedRace_EnemyObject>());
	tap("btn_back");
	// The wait is long enough for a delayed step of the abandoned race to show itself by changing
	// the state.
	seconds(3);
	EXPECT_EQ(race.getState(), State::title);
}
