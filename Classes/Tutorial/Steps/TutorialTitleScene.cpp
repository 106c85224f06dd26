/*
 * Plays the title logo as a chain of movements and then changes to the next tutorial scene. mode_
 * holds the place in the chain, and setMode is the one way to advance it, called on entry, when a
 * movement completes and on a tap. Sounds are started by events inside the animation.
 */
#include "Classes/Tutorial/Steps/TutorialTitleScene.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

Ref<Scene> TutorialTitleScene::scene()
{
	return TutorialUtil::createScene(make<TutorialTitleScene>());
}

bool TutorialTitleScene::init()
{
	static constexpr int logoTag = 30051;
	if (!LayoutGroup::init())
		return false;
	setTouchPriority(touchOrder::popup);
	file_ = AnimeLoader::create(getAnimeFile("1_titlelogo_anim"));
	logo_ = file_->createArmature();
	logo_->setPosition(comController::getUsableScreenCenter());
	logo_->setFrameEvent({this, &TutorialTitleScene::FrameEvent});
	addChild(logo_, 1, logoTag);
	return true;
}

void TutorialTitleScene::onEnter()
{
	LayoutGroup::onEnter();
	setMode(MODE::appearing);
	logo_->setMovementEvent({this, &TutorialTitleScene::onAnimFinish});
	SoundManager::sharedInstance()->playBGM(bgm::guide);
}

void TutorialTitleScene::setMode(MODE mode)
{
	static constexpr const char* movements[] = {"ready", "anim1", "anim2"};
	mode_ = mode;
	// The table starts at MODE::ready, which is 1, so appearing plays "anim1" and standing
	// "anim2". leaving has no entry and must not get this far.
	if (mode != MODE::leaving)
		return logo_->play(movements[int(mode) - int(MODE::ready)]);
	ui::playTap();
	SceneController::sharedController().setNextTutorialScene(TargetScenes::tutorialAfterTitle, 401);
}

void TutorialTitleScene::onAnimFinish(Armature*, MovementEvent event)
{
	// Without the test for leaving, a late event would step past the last mode.
	if (event == MovementEvent::complete && mode_ != MODE::leaving)
		setMode(MODE(int(mode_) + 1));
}

void TutorialTitleScene::FrameEvent(Bone*, const std::string& event)
{
	SoundManager& sounds = *SoundManager::sharedInstance();
	// Only events that carry the name of an .akb file are sounds; others are ignored.
	if (event.find(".akb") != std::string::npos)
		sounds.playSE(sounds.getIndexSE(event));
}

bool TutorialTitleScene::touchBegan(Touch&)
{
	return true;
}

void TutorialTitleScene::touchEnded(Touch&)
{
	// Taps while the logo is still appearing do nothing, and a second tap cannot change the scene
	// twice, as the mode is then leaving.
	if (mode_ == MODE::standing)
		setMode(MODE::leaving);
}
