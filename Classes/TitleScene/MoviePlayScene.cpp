/*
 * Shows a movie as a scene of its own: the movie starts when the transition into the scene has
 * ended, and a touch skips it if the caller allowed that. The end is reported from outside through
 * onFinishMovie, which brings back the title music and goes on to the target scene, either
 * directly or, for a result of 0, by way of a dialog.
 */
#include "Classes/TitleScene/MoviePlayScene.h"

#include "Classes/SceneController.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Stage.h"
#include "net/KamoronExt.h"
#include "net/QVDownloadManager.h"
#include "net/SmartBeatManager.h"
#include "sound/SoundManager.h"

static constexpr int layerTag = 100;

Ref<Scene> MoviePlayScene::scene(TargetScenes target, bool isSkippable)
{
	const Ref<MoviePlayScene> layer = make<MoviePlayScene>();
	layer->target_ = target;
	layer->isSkippable_ = isSkippable;
	const Ref<Scene> scene = Scene::create();
	scene->addChild(layer, 0, layerTag);
	return scene;
}

MoviePlayScene* MoviePlayScene::getInstance()
{
	const Scene* const scene = Stage::isOpen() ? Stage::get().getRunningScene() : nullptr;
	return scene ? scene->getChildByTag<MoviePlayScene>(layerTag) : nullptr;
}

void MoviePlayScene::onEnter()
{
	listenToTouches(touchOrder::page);
	Layer::onEnter();
}

void MoviePlayScene::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();
	SmartBeatManager::addBreadCrumb("MOVIE");
	// Set before the movie is started, because onFinishMovie drops a report that comes while this
	// is false.
	isPlaying_ = true;
	playOpeningMovie(QVDownloadManager::getInstance().getMovieSavedPath());
}

void MoviePlayScene::touchEnded(Touch&)
{
	if (isSkippable_ && isPlaying_)
		skipOpeningMovie();
}

void MoviePlayScene::onFinishMovie(int result)
{
	LOG_INFO("owari");
	if (!isPlaying_)
		return;
	// Cleared at the first report, so that a second one cannot change the scene again.
	isPlaying_ = false;
	SoundManager::sharedInstance()->playBGM(bgm::title);
	if (result != 0)
		SceneController::sharedController().setNextScene(target_);
	else
		DialogLayer::createOKMiddle("戦国ほろみたけ -颯鼓伝-　開戦", "戦国ほろみたけ -颯鼓伝-\nを開戦します",
		                            {this, &MoviePlayScene::onErrorOK})
		    ->show();
}

void MoviePlayScene::onErrorOK()
{
	SceneController::sharedController().setNextScene(target_);
}
