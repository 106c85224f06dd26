/*
 * Checks images that play armature animations by frame index instead of by time, and the loads,
 * events and touch marks around them. The tests mostly drive an image by hand: frameUpdate moves
 * the index and viewUpdate brings the armature to it. The Listener records an event as a digit,
 * its place in the list given to listen, so the recorded text shows which events came and in what
 * order. The loading counter is one shared instance, which the fixture releases before a test
 * runs.
 */
#include "Classes/kamostudioUtil/AnimeEditerImage.h"
#include "Classes/kamostudioUtil/BattleUnitMyImage.h"
#include "Classes/kamostudioUtil/EffectImage.h"
#include "Classes/kamostudioUtil/TouchEffect.h"
#include "Classes/kamostudioUtil/loadingCount.h"
#include "tests/Classes/ToolkitTest.h"

namespace {

class AnimeEditerImageTest : public ToolkitTest {
protected:
	AnimeEditerImageTest() { loadingCount::releaseInstance(); }

	static int getCount() { return loadingCount::sharedInstance()->getCount(); }
	/// One logic frame; answers what the armature shows.
	static int step(AnimeEditerImage& image)
	{
		image.frameUpdate();
		image.viewUpdate();
		return image.getArmature() ? image.getArmature()->getFrame() : -1;
	}

	const std::string file = writeArmature("anime/", "fx");
	const Ref<Listener> listener{new Listener};
};

TEST_F(AnimeEditerImageTest, ShowsOneFrameAStep)
{
	const Ref<AnimeEditerImage> endless = AnimeEditerImage::create();
	endless->setAnimeEditerData(file, "fx", "anim1");
	for (int frame = 0; frame < 20; ++frame)
		EXPECT_EQ(step(*endless), frame);
	scene->addChild(endless);
	stage->runFrames(5);
	EXPECT_EQ(endless->getArmature()->getFrame(), 19) << "the clock moves nothing";

	for (const bool loop : {true, false}) {
		const Ref<EffectImage> image = EffectImage::create(); // an image whose end can be set
		image->setAnimeEditerData(file, "fx", "anim1");
		image->setAnimEnd(10);
		image->setLoopFlag(loop);
		// The end frame belongs to the animation: 11 steps show 0 to 10. The step after that goes
		// back to 0 in a loop and otherwise stays at 10. The qualified call runs the base class's
		// frameUpdate, whatever EffectImage makes of it.
		for (int frame = 0; frame <= 10; ++frame)
			image->AnimeEditerImage::frameUpdate(), image->viewUpdate();
		EXPECT_EQ(image->getArmature()->getFrame(), 10);
		image->AnimeEditerImage::frameUpdate(), image->viewUpdate();
		EXPECT_EQ(image->getArmature()->getFrame(), loop ? 0 : 10);
	}
}

TEST_F(AnimeEditerImageTest, CountsItsLoads)
{
	const LogCatcher log;
	const Ref<AnimeEditerImage> image = AnimeEditerImage::create();
	// The file holds fx and not other, so the load fails at once, and it must not leave a count
	// behind.
	image->setAnimeEditerData(file, "other", "anim1");
	EXPECT_TRUE(log.has("Can't Load Data Dataname other"));
	EXPECT_EQ(getCount(), 0);

	listener->listen({"EVENT_ANIME_EDITER_IAMGE_LOAD_FINISH"});
	image->setAnimeEditerDataAsync(writeArmature("anime/", "late"), "late", "anim1");
	Ref<AnimeEditerImage> leaving = AnimeEditerImage::create();
	leaving->setAnimeEditerDataAsync(root + "anime/missing.ExportJson", "missing", "anim1");
	EXPECT_EQ(getCount(), 2);
	EXPECT_EQ(step(*image), -1);
	EXPECT_EQ(image->getCurrentFrame(), 0) << "it waits while the load runs";
	// Dropping the reference destroys the image while its load is still running.
	leaving = nullptr;
	EXPECT_EQ(getCount(), 1) << "an image that goes takes its count back";

	EXPECT_TRUE(until([&] { return image->isLoaded(); }));
	EXPECT_EQ(listener->heard, "0");
	EXPECT_EQ(listener->object.get(), image.get());
	EXPECT_EQ(getCount(), 0);
	// One subtract too many stops at 0 instead of going negative.
	loadingCount::sharedInstance()->subtract();
	EXPECT_EQ(getCount(), 0);
}

TEST_F(AnimeEditerImageTest, EffectWaitsRunsAndTellsItsEndOnce)
{
	listener->listen({"END"});
	// The same steps, whether there is something to be seen or not.
	for (const char* name : {"fx", "missing"}) {
		const bool isThere = name == std::string("fx");
		const Ref<EffectImage> effect = EffectImage::create();
		effect->setAnimeEditerData(file, name, "anim1");
		effect->setAnimStartAndEnd(0, 9);
		// A wait of 3 hides two steps; the third already shows frame 0. Nine visible steps bring
		// frames 0 to 8, and after them the effect hides and sends its event.
		effect->setWait(3);
		effect->setFinishEventName("END");
		for (int i = 0; i < 2; ++i) {
			step(*effect);
			EXPECT_FALSE(effect->isVisible());
		}
		for (int frame = 0; frame < 9; ++frame) {
			EXPECT_EQ(step(*effect), isThere ? frame : -1);
			EXPECT_TRUE(effect->isVisible());
		}
		EXPECT_EQ(listener->heard, "");
		// More steps than the end needs, to show that the event comes a single time.
		for (int i = 0; i < 3; ++i)
			step(*effect);
		EXPECT_EQ(std::exchange(listener->heard, ""), "0") << name;
		EXPECT_FALSE(effect->isVisible());
	}
}

TEST_F(AnimeEditerImageTest, EffectStaysLoopsOrRunsOn)
{
	const Ref<EffectImage> effect = EffectImage::create();
	effect->setAnimeEditerData(file, "fx", "anim1");
	for (int i = 0; i < 50; ++i)
		step(*effect);
	EXPECT_EQ(effect->getAnimeFrameIndexReal(), 49) << "without an end it runs on";
	EXPECT_FALSE(effect->isChangedAnimation());

	effect->setAnimStartAndEnd(20, 22);
	effect->setNotErase(true);
	for (int i = 0; i < 5; ++i)
		step(*effect);
	EXPECT_TRUE(effect->isVisible());
	EXPECT_EQ(effect->getArmature()->getFrame(), 22);

	effect->setAnimStartAndEnd(20, 22);
	effect->setLoopFlag(true);
	effect->repeatWait = 5;
	std::string shown;
	// A digit is the index counted from frame 20 while the effect is visible, a dash is a hidden
	// step. A round takes six steps: 1, 0 and four hidden ones.
	for (int i = 0; i < 14; ++i) {
		step(*effect);
		shown += effect->isVisible() ? char('0' + effect->getAnimeFrameIndex()) : '-';
	}
	EXPECT_EQ(shown, "10----10----10");

	// Though the range runs to 99, both advances answer 0 and the real frame stays at 29.
	effect->setAnimStartAndEnd(28, 99);
	effect->setAddAnimFrame(1);
	EXPECT_EQ(effect->addAnimIndex(), 0);
	EXPECT_EQ(effect->addAnimIndex(), 0);
	EXPECT_EQ(effect->getAnimeFrameIndexReal(), 29) << "never into the next block";
}

TEST_F(AnimeEditerImageTest, SoldierTellsWhatHeDoes)
{
	const Ref<Dictionary> record = Dictionary::create();
	const Ref<Array> starts = Array::create(), counts = Array::create();
	for (int i = 0; i < 6; ++i) {
		// Start frames in the record count from 1: walk, the second action, has 5 here and 4 in
		// getStartFrame. The frame counts are text, and must be read as numbers all the same.
		starts->append(Double::create(1 + 4 * i));
		counts->append(Text::create("4"));
	}
	record->set("animation_frame_start", starts);
	record->set("animation_frame_count", counts);
	record->set("attackeffect_attackmovewait", 2.0);

	const Ref<Object> unit = Text::create("unit");
	const Ref<BattleUnitMyImage> soldier = BattleUnitMyImage::create();
	soldier->setAnimeEditerData(file, "fx", "anim1");
	soldier->setActionFrameCountData(record);
	soldier->setUnitData(unit);
	listener->listen({"EVENT_BATTLEUNIT_ACTION_MOVE_START", "EVENT_BATTLEUNIT_ACTION_ATTACK_START",
	                  "EVENT_BATTLEUNIT_ATTACKEFFECT_SPAWN", "EVENT_BATTLEUNIT_ACTION_ATTACK_END",
	                  "EVENT_BATTLEUNIT_ACTION_DIE_END"});
	// Runs an action for some steps and answers the events heard meanwhile, emptying the record
	// for the next run.
	const auto run = [&](int action, int frames) {
		soldier->setAction(action);
		for (int i = 0; i < frames; ++i)
			step(*soldier);
		return std::exchange(listener->heard, "");
	};
	// Walking 12 steps is three rounds of 4 and tells three starts. Attacking tells its start and
	// its blow in each round, but its end only in the first.
	soldier->setLoopFlag(true);
	EXPECT_EQ(run(BattleUnitImage::walk, 12), "000");
	EXPECT_EQ(run(BattleUnitImage::attack, 12), "12312"
	                                            "12")
	    << "the end once, also in a loop";
	soldier->setLoopFlag(false);
	EXPECT_EQ(run(BattleUnitImage::die, 9), "4");
	// The event carries the object given to setUnitData, not the image that sent it.
	EXPECT_EQ(listener->object.get(), unit.get());
	// The 4 frames are 0 to 3, so a wait of 3 puts the blow on the last one.
	record->set("attackeffect_attackmovewait", 3.0);
	soldier->setActionFrameCountData(record);
	EXPECT_EQ(run(BattleUnitImage::secondAttack, 9), "13") << "a blow on the last frame isn't told";

	// Six actions are known, 0 to 5; a number outside is ignored, and secondAttack, which is 3,
	// stays.
	soldier->setAction(6);
	soldier->setAction(-1);
	EXPECT_EQ(soldier->getAction(), 3);
	EXPECT_EQ(soldier->getActionFrameCount(7), 0);

	// Six actions of 4 frames are a block of 24.
	soldier->setAction(BattleUnitImage::walk);
	step(*soldier);
	// Five blocks serve eight directions: 2 and 4, 0 and 6, 1 and 5 share one each, with 0, 1 and
	// 2 mirrored by a scale of -1. Direction 3 in block 4 starts at 4 + 24 * 4 = 100.
	const std::pair<int, int> blocks[] = {{4, 3}, {2, 3}, {3, 4}, {0, 1}, {6, 1}, {1, 2}, {5, 2}, {7, 0}};
	for (const auto& [direction, block] : blocks) {
		soldier->setVector(direction);
		EXPECT_EQ(soldier->getStartFrame(), 4 + 24 * block) << direction;
		EXPECT_EQ(soldier->getFrameCountByNowAction(), 1) << "he goes on where he was";
		EXPECT_EQ(soldier->getScaleX(), direction <= 2 ? -1 : 1) << direction;
	}

	const Ref<BattleUnitImage> twin = BattleUnitImage::create();
	twin->copy(*soldier);
	EXPECT_EQ(twin->getVector(), 7);
	EXPECT_EQ(twin->getActionFrameCount(2), 4);
}

TEST_F(AnimeEditerImageTest, TouchEffectComesAndGoesByItself)
{
	// The effect finds this file by its name, so the returned path isn't needed.
	writeArmature("anime/", "touch_effect");
	listener->listen({"TOUCH_EFFECT_END"});
	TouchEffect::show({100, 200}, 44);
	TouchEffect::show({300, 400}, 44);
	TouchEffect::show({300, 400}, 45);
	EXPECT_EQ(scene->getChildrenCount(), 2) << "a second touch replaces the first";
	EXPECT_EQ(scene->getChildByTag(44)->getPosition(), Point(300, 400));
	TouchEffect::remove(45);
	// Within 15 frames the remaining effect ends and removes itself. The single 0 shows that
	// neither the replaced one nor the one taken away by remove sent the event.
	stage->runFrames(15);
	EXPECT_EQ(scene->getChildrenCount(), 0);
	EXPECT_EQ(listener->heard, "0");
}

} // namespace
