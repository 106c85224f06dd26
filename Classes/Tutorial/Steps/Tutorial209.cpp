/*
 * Runs the guide's questions as a loop: a greeting talk leads to the menu, the chosen answer
 * starts a talk, and the end callback of that talk reopens the menu or goes on. Talks start in
 * play and menus in setMessage1, and between them these keep isMenuShown_ true only while the menu
 * is up. The fifth answer, the way out of the step, is offered once the download is complete.
 */
#include "Classes/Tutorial/Steps/Tutorial209.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Steps/TutorialLoadingGauge.h"
#include "net/QVDataPool.h"
#include "net/QVDownloadManager.h"
#include "util/FileResource.h"

using Self = Tutorial209;

// The first two order the children of front_, the others those of the layer itself, so windowZ is
// not weighed against introZ.
enum Depth { windowZ = 100, choiceZ = 200, introZ = 300, gaugeZ = 400, frontZ = 500 };

Ref<Scene> Tutorial209::scene(int background, int kind, TargetScenes next)
{
	const Ref<Tutorial209> layer(new Tutorial209);
	layer->setBG(background);
	layer->setKind(kind);
	layer->setNextScene(next);
	// Must follow the setters, because init loads the picture for background_.
	layer->init();
	return TutorialUtil::createScene(layer);
}

int Tutorial209::getRegion()
{
	static constexpr int regions = 12;
	const int region = dataPool().getInt("pc.area_id");
	return region >= 1 && region <= regions ? region : 1;
}

bool Tutorial209::checkLoaded()
{
	return QVDownloadManager::getInstance().isDownloadComplete();
}

bool Tutorial209::init()
{
	ground_ = Sprite::create(FileResource::getTutorialBG(background_));
	if (!ground_)
		ground_ = Sprite::create();
	ground_->setAnchorPoint(0, 0);
	addChild(ground_);
	addChild(intro_ = TutorialBusyouIntro::create(), introZ);
	intro_->setEndCallback({this, &Self::onOKBusyouIntro});
	addChild(TutorialLoadingGauge::create(), gaugeZ);
	addChild(front_ = Layer::create(), frontZ);
	addWindows();
	return true;
}

void Tutorial209::addWindows()
{
	front_->addChild(window_ = TutorialMessage::create(), windowZ);
	front_->addChild(choice_ = TutorialChoice::create({this, &Self::onChoiceButton}), choiceZ);
}

void Tutorial209::onEnter()
{
	Layer::onEnter();
	scheduleUpdate();
	setMessage0();
}

void Tutorial209::update(float)
{
	// Fires once, since setMessage1 stores the same check in isLoaded_. A talk is not interrupted:
	// the menu after it looks at the download itself.
	if (isMenuShown_ && !isLoaded_ && QVDownloadManager::getInstance().getTotalProgress() >= 100 && checkLoaded())
		setMessage1();
}

void Tutorial209::play(int talk, void (Self::*onEnd)())
{
	isMenuShown_ = false;
	choice_->setEnabled(false);
	window_->setID(talk);
	window_->setViewKind(kind_);
	window_->setEndCallback({this, onEnd});
	window_->start();
}

void Tutorial209::setMessage0()
{
	window_->setRemainViewFlag(true);
	play(60, &Self::setMessage1);
}

void Tutorial209::setMessage1()
{
	static constexpr int white = 0xffffff, yellow = 0xfffa40;
	isLoaded_ = checkLoaded();
	isMenuShown_ = true;
	choice_->setChoiceText({"あなたは何者？", "有名な武将について", "今はどういう状況？", "天下の情勢について"},
	                       isLoaded_ ? TutorialChoice::Texts{"もう大丈夫"} : TutorialChoice::Texts{});
	choice_->setChoiceColor({white, white, white, white, yellow});
	choice_->start();
	window_->setVisibleAdventure(false);
}

void Tutorial209::setMessage2(int question)
{
	// Indexed by the choice number. Choice 3 plays talk 100 and then, through setMessage3 and
	// setMessage4, two more before the menu returns.
	static constexpr std::pair<int, void (Self::*)()> answers[] = {{80, &Self::setMessage1},
	                                                               {240, &Self::popupBusyouIntro},
	                                                               {90, &Self::setMessage1},
	                                                               {100, &Self::setMessage3},
	                                                               {250, &Self::onFinishMessage}};
	play(answers[question].first, answers[question].second);
}

void Tutorial209::setMessage3()
{
	// Region 1 gives talk 110 and region 12 gives 220; getRegion turns other numbers into 1, which
	// keeps the talk within that range.
	play(100 + 10 * getRegion(), &Self::setMessage4);
}

void Tutorial209::setMessage4()
{
	play(230, &Self::setMessage1);
}

void Tutorial209::popupBusyouIntro()
{
	intro_->setVisibleLayer(true);
	ground_->setVisible(false);
	// This takes window_ and choice_ off the screen, so onOKBusyouIntro has to build new ones
	// before setMessage1 uses them. Until then update leaves them alone, as play has cleared
	// isMenuShown_.
	front_->removeAllChildren();
}

void Tutorial209::onOKBusyouIntro()
{
	intro_->setVisibleLayer(false);
	ground_->setVisible(true);
	addWindows();
	setMessage1();
}

void Tutorial209::onFinishMessage()
{
	SceneController::sharedController().setNextTutorialScene(next_, 210);
}
