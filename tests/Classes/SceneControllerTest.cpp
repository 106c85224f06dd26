/*
 * Drives the shared scene controller through changes of scene and checks which scene runs after a
 * given number of frames, whether the purge scene came in between, and what the controller derives
 * from the player's entry in the data pool. The controller outlives each test, so a test first
 * brings it into a known state, while the pool is emptied for each one.
 */
#include "Classes/SceneController.h"

#include "Classes/JXPurgeScene.h"
#include "Classes/TitleScene/LoadingScene.h"
#include "Classes/TitleScene/MovieScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "net/QVDataPool.h"
#include "tests/Classes/ToolkitTest.h"

namespace {

class SceneControllerTest : public ToolkitTest {
protected:
	// A "pc" entry left in the pool would put the controller into the tutorial.
	SceneControllerTest() { dataPool().clear(); }

	template <class T>
	static bool isShown()
	{
		return UIWidgetUtil::isExistNode<T>(stage->getRunningScene());
	}

	SceneController& controller = SceneController::sharedController();
};

TEST_F(SceneControllerTest, EmptiesTheStoresBetweenTwoScenes)
{
	// 20 frames are enough for the change with or without the purge scene, so the start does not
	// matter.
	controller.setNextScene(TargetScenes::openingMovie); // whatever ran before
	stage->runFrames(20);
	ASSERT_TRUE(isShown<MovieScene>());

	controller.setNextScene(TargetScenes::title);
	stage->runFrames(1);
	EXPECT_FALSE(isShown<JXPurgeScene>()) << "away from the movie it goes at once";
	stage->runFrames(10);
	EXPECT_TRUE(isShown<LoadingScene>());

	controller.setNextScene(TargetScenes::openingMovie);
	stage->runFrames(4);
	EXPECT_TRUE(isShown<JXPurgeScene>());
	stage->runFrames(10);
	EXPECT_TRUE(isShown<MovieScene>());
}

TEST_F(SceneControllerTest, RefusesWhatHasNoScene)
{
	controller.setNextScene(TargetScenes::title);
	stage->runFrames(20);
	LogCatcher log;
	// Seven numbers, so seven lines in the log; neither the target nor the running scene may
	// change.
	for (const int id : {0, 21, 41, 53, 60, 63, -1})
		controller.setNextScene(TargetScenes(id));
	stage->runFrames(20);
	EXPECT_TRUE(isShown<LoadingScene>());
	EXPECT_EQ(controller.getTargetScene(), TargetScenes::title);
	EXPECT_EQ(log.count("SceneController: unsupported TargetScene"), 7);
}

TEST_F(SceneControllerTest, KnowsWhereTheTutorialGoesOn)
{
	EXPECT_FALSE(controller.getTutorialProgressByProgressID(209)) << "outside the tutorial";
	const Ref<Dictionary> player = Dictionary::create();
	// Doubles here and ints in the last test: the controller has to read both.
	player->set("is_tutorial", 1.0);
	player->set("tutorial_id", 209.0);
	dataPool().getPoolDictionary()->set("pc", player);
	EXPECT_TRUE(controller.isTutorial());
	ASSERT_TRUE(controller.getTutorialProgressByProgressID(controller.getProgressID()));
	EXPECT_EQ(controller.getTutorialProgressByProgressID(209)->target, TargetScenes::tutorialQuestionsResumed);
	EXPECT_FALSE(controller.getTutorialProgressByProgressID(1));
}

TEST_F(SceneControllerTest, RemembersHowListsShowTheirFigures)
{
	// The modes go round, so stepping on from any of them comes back to 0.
	for (int i = controller.getBusyouStatusMode(); i != 0; i = controller.getBusyouStatusMode())
		controller.addBusyouStatusMode();
	controller.saveBusyouStatusMode();
	controller.addBusyouStatusMode();
	EXPECT_EQ(controller.getBusyouStatusMode(), 1);
	// True means that the mode differs from the saved one: 1 is set, 0 was saved.
	EXPECT_TRUE(controller.isSaveBusyouStatusMode());
	controller.saveBusyouStatusMode();
	EXPECT_FALSE(controller.isSaveBusyouStatusMode());

	const Ref<Dictionary> player = Dictionary::create();
	player->set("is_tutorial", 1);
	player->set("tutorial_id", 204);
	dataPool().getPoolDictionary()->set("pc", player);
	// During the tutorial the mode reads as 0, although 1 was set and saved above.
	EXPECT_EQ(controller.getBusyouStatusMode(), 0);
}

} // namespace
