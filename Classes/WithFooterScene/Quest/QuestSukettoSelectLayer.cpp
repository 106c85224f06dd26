/*
 * Shows the fetched helpers as a list and passes the chosen one on through scene control. The list
 * is built and filled once in init, from the pool, while the header is set up on each entry. The
 * battle mode in scene control decides where the back button leads and which music plays, so it
 * must be set before the page enters. While a streak reset is pending, a footer button does not
 * leave at once: the wanted page is kept until the question has been answered.
 */
#include "Classes/WithFooterScene/Quest/QuestSukettoSelectLayer.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"

/// The page that has sent the player here; none for an unknown kind of battle.
static std::optional<int> getOrigin()
{
	// Both kinds of guild war lead back to the same page. For a mode that is not listed each
	// caller picks its own fallback.
	static constexpr std::pair<BattleModeCode, int> byBattleMode[] = {
	    {BattleModeCode::quest, FooterPageID::questTop},
	    {BattleModeCode::guildWar, FooterPageID::guildWarOpponent},
	    {BattleModeCode::castle, FooterPageID::castleEnemy},
	    {BattleModeCode::guildWarFullAttack, FooterPageID::guildWarOpponent}};
	for (const auto& [mode, page] : byBattleMode)
		if (mode == SceneController::sharedController().getBattleMode())
			return page;
	return {};
}

bool QuestSukettoSelectLayer::init()
{
	static constexpr float footerHeight = 100;

	if (!FooterSceneMainLayerBase::init())
		return false;
	layout_ = ui::loadGroup("3_3_1_foreignplayer");
	layout_->setTouchPriority(touchOrder::onPage - 2);
	addChild(layout_);

	// The layout's widget only marks the place: its bounds are read, then it gives way to the real
	// list. Without it the page still opens, but with no list.
	if (Widget* const mark = layout_->getByName("Scroll_friend")) {
		const Rect place = UIWidgetUtil::getBoundingBox(mark, true);
		mark->removeFromParent();
		// The bottom 100 is left free for the footer by raising the list and shortening it by the
		// same amount: a mark 600 high at y 0 gives a list 500 high at y 100.
		list_ = createInstanceForeignPlayerList({place.width, place.height - footerHeight},
		                                        {place.x, place.y + footerHeight}, layout_->getRoot());
		addChild(list_);
		// Stays inside this branch, since filling the list needs list_ to be set.
		setSukettoList();
	}
	return true;
}

// This and the next method are virtual so that a derived page can bring its own list or rows while
// init and setSukettoList stay the same.
Ref<ForeignPlayerList> QuestSukettoSelectLayer::createInstanceForeignPlayerList(Size size, Point position,
                                                                                Widget* controls)
{
	return ForeignPlayerList::create(size, position, controls, HelperOrder::getCurrentSaveType());
}

Ref<ForeignPlayerListPartsData>
QuestSukettoSelectLayer::createInstanceForeignPlayerListPartsData(Dictionary* helper,
                                                                  ForeignPlayerListPartsData::Select select)
{
	return ForeignPlayerListPartsData::create(helper, select);
}

void QuestSukettoSelectLayer::setSukettoList()
{
	// Emptied first, so a second call replaces the rows instead of doubling them. A pool without
	// helpers leaves the list empty.
	list_->clearParts();
	if (const Array* const helpers = dataPool().getArray("helper.helperProfile"))
		for (const auto element : *helpers)
			if (auto* const helper = as<Dictionary>(element)) {
				const Ref<ForeignPlayerListPartsData> row =
				    createInstanceForeignPlayerListPartsData(helper, {this, &QuestSukettoSelectLayer::onSelectSuketto});
				// The same answer for every row, given before the row joins the list.
				row->setResetFirst(StreakReset::isResetMugenSokko());
				list_->addParts(row);
			}
}

void QuestSukettoSelectLayer::onEnter()
{
	FooterSceneMainLayerBase::onEnter();
	FooterSceneHeader& header = *getWithFooterScene()->getHeader();
	// An unknown kind of battle keeps the way back that the header already had.
	header.backPageID = getOrigin().value_or(header.backPageID);
	header.setHeaderLayer(HeaderPanel::questHelpers);
	header.updateLayer();
	// The panel is asked for after setHeaderLayer has chosen it. The deck cannot be changed while
	// isMugen holds.
	UIWidgetUtil::setVisible(header.getHeaderPanel(HeaderPanel::questHelpers), "btn_deckchange", !dataPool().isMugen());
}

void QuestSukettoSelectLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	// An unknown kind counts as a quest and gets the title music; guild wars and the castle get
	// the camp music.
	const bool isQuest = getOrigin().value_or(FooterPageID::questTop) == FooterPageID::questTop;
	SoundManager::sharedInstance()->playBGM(isQuest ? bgm::title : bgm::camp);
}

void QuestSukettoSelectLayer::onSelectSuketto(ForeignPlayerListPartsData* helper)
{
	LOG_INFO("選択助っ人USERID%s", helper->getPlayerID().c_str());
	SceneController& scenes = SceneController::sharedController();
	// Stored before the scene is changed, since the ID travels only through scene control.
	scenes.setSelectSukettoID(helper->getPlayerID());
	scenes.setNextScene(TargetScenes::formation);
}

bool QuestSukettoSelectLayer::touchesFooterButton(int pageID, Dictionary*)
{
	if (!StreakReset::isResetMugenSokko())
		return true;
	// Kept in a member because the callback takes no arguments. With false as the answer,
	// leaveAfterReset is what changes the page.
	pageAfterReset_ = pageID;
	streakReset_->ask({this, &QuestSukettoSelectLayer::leaveAfterReset});
	return false;
}

void QuestSukettoSelectLayer::leaveAfterReset()
{
	setFooterPage(pageAfterReset_);
}
