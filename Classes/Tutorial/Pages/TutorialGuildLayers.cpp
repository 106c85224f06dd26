/*
 * Leads the player from the guild list to one guild's page and on to the farewell, by joining or
 * by founding. TutorialGuildTopLayer serves both a guild from the list and the player's own;
 * isOwnPage and hasJoined_ together choose the talk and what its end does. The header's way back
 * is shut for each talk and opens again only if the player has still to decide.
 */
#include "Classes/Tutorial/Pages/TutorialGuildLayers.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

/// Locks all but the buttons of these names.
static void lockBut(Node* page, std::initializer_list<std::string_view> names)
{
	// lockScreen returns the buttons it has shut; the list is cut down to the wanted names, and
	// those are opened again. A button that isn't in that list stays as it was.
	TutorialUtil::Buttons buttons = TutorialUtil::lockScreen(page);
	std::erase_if(buttons,
	              [&](const Weak<Widget>& button) { return std::ranges::count(names, button->getName()) == 0; });
	TutorialUtil::setButtonEnable(buttons, true);
}

void TutorialGuildListLayer::onEnterTransitionDidFinish()
{
	GuildListLayer::onEnterTransitionDidFinish();
	showHeader(HeaderPanel::tutorialGuild, FooterPageID::tutorialGuildList);
	// Each locked button of this name is freed, not just the first.
	lockBut(this, {"btn_select"});
	TutorialUtil::talk(*getWithFooterScene(), 680);
}

bool TutorialGuildTopLayer::isOwnPage() const
{
	return getWithFooterSceneNowPageID() == FooterPageID::tutorialOwnGuild;
}

void TutorialGuildTopLayer::onEnterTransitionDidFinish()
{
	// The mode must change before the base class's call below, which would otherwise run with
	// tutorialOther from the constructor.
	if (isOwnPage())
		mode_ = GuildTopMode::tutorialOwn;
	LOG_INFO("getWithFooterSceneNowPageID %d,独立 %d", getWithFooterSceneNowPageID(), isOwnPage());
	GuildTopLayer::onEnterTransitionDidFinish();
	showHeader(HeaderPanel::tutorialGuild, FooterPageID::tutorialGuildList);
	lockBut(this, {"btn_request", "btn_request2", "btn_make", "btn_make2"}); // the page hides those that don't apply
	playTutorialMessage();
}

// The button belongs to the header's panel, so it is switched here and not through lockBut.
void TutorialGuildTopLayer::setWayBack(bool isOpen)
{
	UIWidgetUtil::enable(WidgetTree(getHeader().getHeaderPanel(HeaderPanel::tutorialGuild)).find<Button>("btn_back"),
	                     isOpen);
}

/// The way back stays shut during a talk, which would outlive the page.
void TutorialGuildTopLayer::playTutorialMessage()
{
	setWayBack(false);
	// The own page comes first and gets 730 whatever hasJoined_ says. On another guild's page it
	// is 690 before joining and 700 after.
	TutorialUtil::talk(*getWithFooterScene(),
	                   isOwnPage()  ? 730
	                   : hasJoined_ ? 700
	                                : 690,
	                   {this, &TutorialGuildTopLayer::onEndCallback});
}

void TutorialGuildTopLayer::onEndCallback()
{
	// Success and failure share one callback, so the player moves on either way.
	const Callback<> goOn(this, &TutorialGuildTopLayer::onChatCreated);
	if (isOwnPage())
		QVAPIHelper::callCreateGuildChat(goOn, goOn, 0); // without a chat room too: the page is locked
	else if (hasJoined_)
		SceneController::sharedController().setNextTutorialScene(TargetScenes::tutorialFarewell, 603);
	else
		setWayBack(true);
}

void TutorialGuildTopLayer::onChatCreated()
{
	// No progress number goes along here, unlike on the way by joining, which passes 603.
	SceneController::sharedController().setNextScene(TargetScenes::tutorialFarewell);
}

void TutorialGuildTopLayer::onOK(Node* dialog)
{
	const int isJoined = dataPool().getInt("tutorial.is_joined");
	LOG_INFO("onOK tag=%d,join=%d", dialog->getTag(), isJoined);
	// Only the answer to the join dialog is handled here; the others go to the base class.
	if (dialog->getTag() != joinAnswer)
		return GuildTopLayer::onOK(dialog);
	TutorialUtil::lockScreen(this);
	// A value of 1 means joined: the second talk follows, and its end leads to the farewell. Other
	// values lead to the founding talk. hasJoined_ must be set before playTutorialMessage, which
	// picks the talk by it.
	hasJoined_ = isJoined == 1;
	if (hasJoined_)
		playTutorialMessage();
	else
		SceneController::sharedController().setNextTutorialScene(TargetScenes::tutorialFoundingTalk, 0);
}
