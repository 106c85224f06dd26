// The quest page: from a pressed row to the page of helpers.
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/Quest/QuestLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "model/CardData.h"
#include "net/QVAPIHelper.h"

// Scene control keeps the choice as text; -1 stands for no choice.
static int getChosenQuest()
{
	return parseInt(SceneController::sharedController().getSelectQuestID().value_or("-1"));
}

void QuestLayer::onButtonCircleButton(Widget* button)
{
	ui::playTap();
	LOG_INFO("tag:%d", button->getTag());
	selectCircleButton(button->getTag());
}

// The endless class derives from the section class, so it must be tested first; otherwise an
// endless row would open a list of quests instead of its window.
void QuestLayer::selectCircleButton(int row)
{
	if (const auto* const quest = as<QuestLayerPartsQuest>(getParts(row))) {
		// Set before canSetOut, which compares this cost with the player's points.
		apCost_ = quest->getData().getRequestAp();
		// A refused press ends here, before keepChoice, so the earlier choice in scene control
		// stays as it was.
		if (!canSetOut())
			return;
		// Must come before getHelperList, which takes no quest but reads quest and section back
		// from scene control.
		keepChoice(quest->getData().getSectionID(), quest->getData().getID(), false);
		getHelperList({this, &QuestLayer::onHelperListSuccess}, {this, &QuestLayer::onHelperListError});
	} else if (const auto* const endless = as<QuestLayerPartsEndless>(getParts(row))) {
		apCost_ = endless->getData().getRequestAp();
		// Kept before the window opens, since its start, ranking and reward buttons all ask
		// getChosenQuest. The scenario's ID serves as the quest's ID here. The points are not
		// checked until the start button is pressed, so the rest can be used without them.
		keepChoice(endless->getData().getSectionID(), endless->getData().getScenarioID(), true);
		openEndlessQuestDialog(endless->isOpen());
	} else if (const auto* const section = as<QuestLayerPartsScenario>(getParts(row))) {
		setScenario(chapter_, section->getData().getSectionID());
	}
}

void QuestLayer::keepChoice(int section, int quest, bool isEndless)
{
	SceneController& scenes = SceneController::sharedController();
	scenes.setSelectChapterID(std::to_string(chapter_));
	scenes.setSelectSectionID(std::to_string(section));
	scenes.setSelectQuestID(std::to_string(quest));
	scenes.setIsQuestTopCircle(isEndless);
}

bool QuestLayer::checkCardNum()
{
	return CardData::getCardDataCount() <= CardData::getCardDataCountMax();
}

bool QuestLayer::canSetOut()
{
	// The box is checked first, and a failure returns at once, so the popup for points never opens
	// on top of the one for the box.
	if (getWithFooterScene()->startCardLimitCheck())
		return false;
	// A cost equal to the points is enough: 10 points pay for a cost of 10.
	const bool hasPoints = checkAP(apCost_);
	if (!hasPoints)
		getHeader().recover_popup_dialog();
	return hasPoints;
}

void QuestLayer::getHelperList(Callback<> onSuccess, Callback<> onError)
{
	// Stops a second press while the request runs. Both error callbacks switch touch on again
	// through onRequestError; success leaves it off, because the page is about to change.
	setTransitionTouch(false);
	const int section = parseInt(SceneController::sharedController().getSelectSectionID().value_or(""));
	QVAPIHelper::callHelperList(0, getChosenQuest(), section, std::nullopt, 0, onSuccess, onError, -1);
}

void QuestLayer::onHelperListError()
{
	LOG_INFO("QuestLayer::onHelperListError()");
	onRequestError();
}

void QuestLayer::onEndlessHelperListError()
{
	LOG_INFO("QuestLayer::onEndlessHelperListError()");
	onRequestError();
}

void QuestLayer::onHelperListSuccess()
{
	LOG_INFO("QuestLayer::onHelperListSuccess()");
	// The page changes only when the gauge has run down, through nextScene.
	useGauge();
}

void QuestLayer::onEndlessHelperListSuccess()
{
	LOG_INFO("QuestLayer::onEndlessHelperListSuccess()");
	// An endless quest skips the gauge and goes straight on.
	nextScene();
}

void QuestLayer::nextScene()
{
	// Set before the page changes, since the helpers' page reads it to choose its way back and its
	// music.
	SceneController::sharedController().setBattleMode(BattleModeCode::quest);
	setFooterPage(FooterPageID::questHelpers);
}

// --- the window of an endless quest ----------------------------------------------------------------------------------

enum EndlessButton { startButton = 1, rankingButton, rewardButton };

// The order of the button names must match EndlessButton: "btn_battlestart" becomes 1,
// "btn_ranking" 2, "btn_reward" 3. "btn_close" becomes 4, which has no case of its own.
void QuestLayer::openEndlessQuestDialog(bool isOpen)
{
	static constexpr int dialogTag = 484849;
	// When the window is open already, its texts and buttons are left alone.
	if (!openWindow(dialogTag, "3_1_1_scenario_select/endless_window",
	                {"btn_battlestart", "btn_ranking", "btn_reward", "btn_close"},
	                {this, &QuestLayer::onEndlessButton}))
		return;
	const WidgetTree layout = window_->getLayoutGroup();
	UIWidgetUtil::setLabel(layout, "txt_ap", isOpen ? format("%d消費", apCost_) : "- 消費");
	// Outside its period the quest can be neither started nor asked for its rewards, but the
	// ranking can still be seen.
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(layout, "btn_battlestart"), isOpen);
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(layout, "btn_reward"), isOpen);
}

void QuestLayer::onEndlessButton(int button)
{
	const Callback<> error(this, &QuestLayer::onRequestError);
	switch (button) {
	case startButton:
		if (canSetOut())
			getHelperList({this, &QuestLayer::onEndlessHelperListSuccess},
			              {this, &QuestLayer::onEndlessHelperListError});
		break;
	case rankingButton:
		RankingRequest(RankingRequest::endless)
		    .callRanking(getChosenQuest(), {this, &QuestLayer::onEndlessRanking}, error, -1);
		break;
	case rewardButton:
		setTransitionTouch(false);
		QVAPIHelper::callEndlessReward(getChosenQuest(), {this, &QuestLayer::onEndlessRewards}, error, -1);
		break;
	// The close button ends here with nothing to do, since onWindowButton has closed the window
	// before this call.
	default:
		break;
	}
}

void QuestLayer::onEndlessRanking()
{
	setFooterPage(FooterPageID::endlessRanking);
}

void QuestLayer::onEndlessRewards()
{
	setFooterPage(FooterPageID::endlessRewards);
}
