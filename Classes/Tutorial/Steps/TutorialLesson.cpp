/*
 * Shows a three-page lesson and, on its last button, reports the lesson as finished and moves to a
 * page of the hub. The base class owns the pages and the way out, while each derived scene
 * supplies its layout, its hub page and its server calls. After a successful report a second
 * request fetches data before the hub opens; after a failed one onNotFinished skips that request.
 */
#include "Classes/Tutorial/Steps/TutorialLesson.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "net/QVAPIHelper.h"

// Must run before any other method here, since it creates group_ and stores what showPage and
// goToNextPage read. The page names are the prefix plus a digit, so "scroll_tutorial_kohjo_" makes
// showPage(1) look for "scroll_tutorial_kohjo_1".
void TutorialLesson::build(const char* folder, const char* guide, const char* pages, int pageID,
                           Callback<Widget*> lastButton)
{
	pages_ = pages;
	pageID_ = pageID;
	addChild(group_ = LayoutGroup::create());
	group_->addWidget(ui::loadPart(format("%s/%s", folder, guide), guide));
	UIWidgetUtil::setButtonSelector(group_, "btn_goto_2", {this, &TutorialLesson::goto2});
	UIWidgetUtil::setButtonSelector(group_, "btn_goto_3", {this, &TutorialLesson::goto3});
	UIWidgetUtil::setButtonSelector(group_, "btn_go_sokko", lastButton);
	showPage(1);
}

void TutorialLesson::showPage(int page)
{
	// Goes through all three pages, so the old one is hidden without being remembered, and a
	// number that matches none hides them all.
	for (const int each : {1, 2, 3})
		UIWidgetUtil::setVisible(group_, pages_ + std::to_string(each), each == page);
}

void TutorialLesson::goto2()
{
	ui::playTap();
	showPage(2);
}

void TutorialLesson::goto3()
{
	ui::playTap();
	showPage(3);
}

void TutorialLesson::onNotFinished()
{
	// The hub opens 0.2 seconds later, not within the failed request's own callback.
	scheduleOnce({this, &TutorialLesson::goToNextPage}, 0.2f);
}

void TutorialLesson::goToNextPage()
{
	SceneController& scenes = SceneController::sharedController();
	scenes.openHubAt(pageID_);
}

// --- the castle siege ------------------------------------------------------------------------------------------------

Ref<Scene> TutorialLightCastleScene::scene()
{
	return TutorialUtil::createScene(make<TutorialLightCastleScene>());
}

bool TutorialLightCastleScene::init()
{
	build("13_8_tutorial_kohjo", "13_8_tutorial_sokko", "scroll_tutorial_kohjo_", FooterPageID::castleTop,
	      {this, &TutorialLightCastleScene::gotocastle});
	return true;
}

void TutorialLightCastleScene::gotocastle()
{
	ui::playTap();
	QVAPIHelper::callTutorialFinishCastle({this, &TutorialLightCastleScene::fetchSieges},
	                                      {this, &TutorialLightCastleScene::onNotFinished}, -1);
}

void TutorialLightCastleScene::fetchSieges()
{
	// The same callback serves success and failure, so a failed fetch does not keep the player in
	// the lesson.
	const Callback<> onAnswer(this, &TutorialLightCastleScene::goToNextPage);
	QVAPIHelper::callCreateRaidIndex(onAnswer, onAnswer, -1);
}

// --- the guild war ---------------------------------------------------------------------------------------------------

Ref<Scene> TutorialLightKassenScene::scene()
{
	return TutorialUtil::createScene(make<TutorialLightKassenScene>());
}

bool TutorialLightKassenScene::init()
{
	build("13_7_tutorial_sokko", "13_7_tutorial_sokko", "scroll_tutorial_sokko_", FooterPageID::guildWarTop,
	      {this, &TutorialLightKassenScene::gotosokko});
	return true;
}

void TutorialLightKassenScene::gotosokko()
{
	ui::playTap();
	// Unlike the castle lesson, this one takes its pages away before the request, so they are gone
	// while the answer is awaited.
	showPage(0);
	QVAPIHelper::callTutorialFinishDorvel({this, &TutorialLightKassenScene::fetchWar},
	                                      {this, &TutorialLightKassenScene::onNotFinished}, -1);
}

void TutorialLightKassenScene::fetchWar()
{
	// As with the sieges, either answer leads on to the hub.
	const Callback<> onAnswer(this, &TutorialLightKassenScene::goToNextPage);
	QVAPIHelper::callUnionBattle(onAnswer, onAnswer);
}
