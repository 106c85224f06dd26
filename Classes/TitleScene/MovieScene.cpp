/*
 * Shows a fixed layout and moves on to the battle scene two seconds after the transition into it
 * has ended. The wait is scheduled in onEnterTransitionDidFinish and not in init, so the length of
 * the transition does not shorten it.
 */
#include "Classes/TitleScene/MovieScene.h"

#include "Classes/SceneController.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Layouts.h"
#include "net/KamoronExt.h"

Ref<Scene> MovieScene::scene()
{
	LOG_INFO("MovieScene::scene");
	const Ref<Scene> scene = Scene::create();
	scene->addChild(make<MovieScene>(), 0, 1);
	return scene;
}

bool MovieScene::init()
{
	LOG_INFO("MovieScene::init");
	const Ref<LayoutGroup> group = LayoutGroup::create();
	// Without a layout the group stays empty, and the scene still goes on in time.
	if (const Ref<Widget> root = layouts::load(downloadWritablePath() + "/systemscenes/dummyscenes/1-1-2_1.json"))
		group->addWidget(root);
	addChild(group);
	return true;
}

void MovieScene::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();
	LOG_INFO("MovieScene::onEnterTransitionDidFinish");
	setTouchEnabled(true);
	setBackKeyEnabled(true);
	scheduleOnce({this, &MovieScene::makeTransition}, 2);
}

void MovieScene::makeTransition()
{
	LOG_INFO("MovieScene::makeTransition");
	nextScene();
}

void MovieScene::nextScene()
{
	SceneController::sharedController().setNextScene(TargetScenes::battle);
}

void MovieScene::keyBackClicked()
{
	// The key does nothing here, so it cannot cut the wait short.
	LOG_INFO("keyBackClicked");
}
