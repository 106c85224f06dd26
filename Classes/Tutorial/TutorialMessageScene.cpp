/*
 * Plays a single talk, given by number, and goes to the next scene when it ends. The values set in
 * scene are not used until onEnter builds the window, so they can follow the creation of the
 * layer.
 */
#include "Classes/Tutorial/TutorialMessageScene.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "net/QVDownloadManager.h"

Ref<Scene> TutorialMessageScene::scene(int talk, int background, int kind, TargetScenes next, int progress)
{
	const Ref<TutorialMessageScene> layer = make<TutorialMessageScene>();
	layer->setID(talk);
	layer->setBG(background);
	layer->setKind(kind);
	layer->setNextScene(next);
	layer->setProgressID(progress);
	return TutorialUtil::createScene(layer);
}

Ref<Scene> TutorialMessageScene::sceneWithStartDownLoad(int talk, int background, int kind, TargetScenes next,
                                                        int progress)
{
	// The download is started only if none is running, so opening such a talk again does not start
	// a second one.
	if (QVDownloadManager& downloads = QVDownloadManager::getInstance(); !downloads.isRunning())
		downloads.startDownloadFile(true);
	return scene(talk, background, kind, next, progress);
}

void TutorialMessageScene::onEnter()
{
	Layer::onEnter();
	const Ref<TutorialMessage> window = TutorialMessage::createWithID(talk_);
	addChild(window);
	window->setBackView(background_);
	window->setViewKind(kind_);
	window->setEndCallback({this, &TutorialMessageScene::onFinishMessage});
	window->start();
}

void TutorialMessageScene::onFinishMessage()
{
	SceneController& scenes = SceneController::sharedController();
	// Progress below 1 means there is no tutorial step to report, so the plain scene change is
	// used.
	if (progress_ < 1)
		scenes.setNextScene(next_);
	else
		scenes.setNextTutorialScene(next_, progress_);
}
