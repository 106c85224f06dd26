/*
 * Takes the player through three prepared draws, each a row of one table that links its pages to a
 * talk and the scene after it. Both layers serve all three draws and find their row by the page
 * that is open now. The offer's button leads to the show page, and the end of the talk on the
 * result page leads to the next scene.
 */
#include "Classes/Tutorial/Pages/TutorialGachaLayers.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"

namespace {

using namespace FooterPageID;

// One draw from offer to result. Its page numbers must not appear in another row, since findDraw
// takes the first match.
struct Draw {
	int offerPage, showPage, resultPage;
	int talk;
	TargetScenes next;
	int progress;
};
constexpr Draw draws[] = {
    {tutorialFirstGacha, tutorialFirstDraw, tutorialFirstResult, 280, TargetScenes::tutorialBeforeFirstBattle, 303},
    {tutorialSecondGacha, tutorialSecondDraw, tutorialSecondResult, 400, TargetScenes::tutorialFirstFormation, 404},
    {tutorialThirdGacha, tutorialThirdDraw, tutorialThirdResult, 540, TargetScenes::tutorialSecondFormation, 502}};

/// Null on any other page.
const Draw* findDraw(const FooterSceneMainLayerBase& page, int Draw::*kind)
{
	// kind names the column to compare. On tutorialSecondGacha, &Draw::offerPage finds the second
	// row, while &Draw::resultPage finds none and gives null.
	const auto found = std::ranges::find(draws, page.getWithFooterSceneNowPageID(), kind);
	return found != std::end(draws) ? found : nullptr;
}

} // namespace

void TutorialGachaTopLayer::onEnterTransitionDidFinish()
{
	static constexpr int layoutTag = 1234;
	static constexpr Point onButton{310, 420};

	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	showHeader(HeaderPanel::gacha);
	// The lock comes before the layout is added, so btn_gacha isn't among the buttons it shuts.
	// The other way round, the player could be stuck here.
	TutorialUtil::lockScreen(this);
	const Ref<LayoutGroup> group = ui::addLayout(*this, "tutorial_gacha/tutorial_gacha_rare", 0, layoutTag);
	const bool isFree = getWithFooterSceneNowPageID() == tutorialFirstGacha;
	UIWidgetUtil::setVisible(group, "img_tutorial_free", isFree);
	UIWidgetUtil::setVisible(group, "img_tutorial_rare", !isFree);
	UIWidgetUtil::setButtonSelector(group, "btn_gacha", {this, &TutorialGachaTopLayer::onDraw});
	LOG_INFO("page=%d", getWithFooterSceneNowPageID());
	// The arrow stands at a fixed point of the page, not on the button's widget, so it has to be
	// moved by hand if the layout changes.
	addChild(TutorialArrowLayer::create(onButton));
	GachaShow::readAhead();
}

void TutorialGachaTopLayer::onDraw()
{
	LOG_INFO("gatya");
	// On a page that is no offer, the press changes nothing.
	if (const Draw* const draw = findDraw(*this, &Draw::offerPage))
		setFooterPage(draw->showPage);
}

void TutorialGachaResultLayer::onEnterTransitionDidFinish()
{
	GachaResultLayer::onEnterTransitionDidFinish();
	TutorialUtil::lockScreen(this);
	// Just the third result writes 0 over the header's txt_money; the other two leave it as it is.
	if (getWithFooterSceneNowPageID() == tutorialThirdResult)
		UIWidgetUtil::setLabel(getWithFooterScene()->getHeader()->getHeaderPanel(HeaderPanel::gachaResult), "txt_money",
		                       0);
	playTutorialMessage();
}

void TutorialGachaResultLayer::playTutorialMessage()
{
	if (const Draw* const draw = findDraw(*this, &Draw::resultPage))
		TutorialUtil::talk(*getWithFooterScene(), draw->talk, {this, &TutorialGachaResultLayer::onEndCallback});
}

void TutorialGachaResultLayer::onEndCallback()
{
	// The row can be used without a null check because playTutorialMessage starts the talk only
	// after finding it. This holds as long as the page doesn't change during the talk.
	const Draw& draw = *findDraw(*this, &Draw::resultPage);
	SceneController::sharedController().setNextTutorialScene(draw.next, draw.progress);
}
