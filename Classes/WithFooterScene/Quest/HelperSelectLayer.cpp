/*
 * Shows helpers in a table and turns the chosen one into a prepared test battle. `init` builds the
 * rows from the data pool and then the table, which asks this layer for its cells; `setParam`
 * takes the battle mode that later decides the header and the kind of battle. Pressing a row's
 * button requests a profile, `onProfile` stores the helper's ID in the SceneController and opens a
 * popup, and `onStart` reads that ID back to set up the battle. The popup's buttons report through
 * notices, which `removePopup` drops together with the popup.
 */
#include "Classes/WithFooterScene/Quest/HelperSelectLayer.h"

#include "Classes/Debug/Data/DataPoolTest.h"
#include "Classes/Debug/Data/FixData.h"
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/SortSelectPopupLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"
#include "util/FilePath.h"
#include "util/FileResource.h"
#include "util/comController.h"

bool HelperSelectLayer::init()
{
	static constexpr int tableTag = 123;
	if (!FooterSceneMainLayerBase::init())
		return false;
	layout_ = ui::addLayout(*this, "3_3_1_foreignplayer");
	// Without this template the table is told there are no rows, so `tableCellAtIndex` can
	// dereference it unchecked.
	rowTemplate_ = ui::tryLoad("3_3_1_foreignplayer/3_3_1_foreignplayer_parts");
	makeRows();

	if (Widget* const mark = layout_->getByName("Scroll_friend"))
		mark->removeFromParent();
	// The table takes its rows from this layer, so `helpers_` is filled before it is created.
	const Ref<TableView> table = TableView::create(this, {640, 552});
	table->setTopDown(true);
	table->setPosition(0, 192);
	addChild(table, 0, tableTag);
	table_ = table;
	return true;
}

void HelperSelectLayer::makeRows()
{
	// The filter codes follow another order than the card attributes: code 102 stands for
	// attribute 3 and 103 for 2. Code 100 gives 0, which lets each helper through.
	static constexpr int attributes[] = {0, 1, 3, 2, 4};
	static constexpr const char* sortKeys[] = {"card_atk", "card_def", "player_level"};

	const int attribute = attributes[filter_ - allAttributes];
	if (const Array* const all = dataPool().getArray("helper.helperProfile"))
		for (const auto element : *all)
			if (auto* const helper = as<Dictionary>(element);
			    helper && (attribute == 0 || comController::getDictParamInt(helper, "card_attr") == attribute))
				helpers_.emplace_back(helper);
	// Code 200 sorts by attack, 201 by defence and 202 by player level; from 203 on the list stays
	// in the pool's order and the code is only logged.
	if (const int key = sort_ - byAttack; key < int(std::size(sortKeys)))
		AppUtil::sortList(helpers_, 0, sortKeys[key]);
	else
		LOG_INFO("%d対応してません", sort_);
}

void HelperSelectLayer::setParam(Dictionary* param)
{
	static constexpr float belowTallHeader = -46;
	FooterSceneMainLayerBase::setParam(param);
	// `onEnterTransitionDidFinish` and `onStart` both branch on this copy, so it must be read
	// before the transition ends.
	battleMode_ = SceneController::sharedController().getBattleMode();
	DataPoolTest::sharedInstance().getSukettoListTest();

	for (const char* button : {"btn_deckchange", "btn_sort_a1", "btn_sort_b1"})
		UIWidgetUtil::disable(UIWidgetUtil::getButtonWidget(layout_, button));
	UIWidgetUtil::setVisible(layout_, "pnl_test", true);
	UIWidgetUtil::setVisible(layout_, "btn_sort", false);
	if (Widget* const controls = layout_->getByName("pnl_controls"))
		controls->setPositionY(belowTallHeader);
	const Callback<Widget*> chooser(this, &HelperSelectLayer::onChooser);
	// The last argument becomes the button's tag, from which `onChooser` knows which group of
	// codes the popup is to offer.
	UIWidgetUtil::setButtonSelector(layout_, "btn_sort_a5", chooser, SortSelectPopupLayer::attributes);
	UIWidgetUtil::setButtonSelector(layout_, "btn_sort_b7", chooser, SortSelectPopupLayer::parameters);
}

void HelperSelectLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	FooterSceneHeader& header = *getWithFooterScene()->getHeader();
	if (battleMode_ == BattleModeCode::guildWar) {
		header.setHeaderLayer(HeaderPanel::guildWar);
		header.backPageID = FooterPageID::guildWarOpponent;
	} else if (battleMode_ == BattleModeCode::quest || battleMode_ == BattleModeCode::castle) {
		header.setHeaderLayer(HeaderPanel::quests);
		header.updateLayerQuest();
		header.backPageID = battleMode_ == BattleModeCode::quest ? FooterPageID::questTop : FooterPageID::castleEnemy;
	}
	header.updateLayer();
}

void HelperSelectLayer::onChooser(Widget* button)
{
	SortSelectPopupLayer::create(button->getTag(), {this, &HelperSelectLayer::onChosen}, {})->show();
}

void HelperSelectLayer::onChosen(Widget* button)
{
	// Both popups report here; the kind of code tells whether it is a sort or an attribute, and
	// any other code changes neither.
	if (SortSelectPopupLayer::isParameterSort(button->getTag()))
		sort_ = button->getTag();
	else if (SortSelectPopupLayer::isHeikaSort(button->getTag()))
		filter_ = button->getTag();
	table_->reload();
}

// --- rows ------------------------------------------------------------------------------------------------------------

/// The packed test table knows only some warlords; the others are the server's.
static Ref<Dictionary> findCard(int id)
{
	if (fixData::readTable("CardData.json")->has(std::to_string(id)))
		return DataPoolTest::getCardFixBattleData(id);
	return dataPool().getDictionary(format("st.card_data.%d", id));
}

Ref<TableCell> HelperSelectLayer::tableCellAtIndex(TableView* table, int index)
{
	const auto [cell, row] = ui::takeCell(*table, *rowTemplate_, {320, 78}, touchOrder::onPage);
	const Dictionary* const helper = helpers_[index];
	const Ref<Dictionary> card = findCard(comController::getDictParamInt(helper, "card_id"));
	const int picture = comController::getDictParamInt(card, "gra_id"),
	          unit = comController::getDictParamInt(card, "unit_id");

	// Sets of test pictures number their cards with four digits.
	const std::string testPicture = downloadWritablePath() + format("/publicimg/c/s/%04d.png", picture);
	// ID 0 gets no picture path. Otherwise a downloaded test picture wins over the game's own
	// face: ID 12 looks for `0012.png` first.
	UIWidgetUtil::setImage(row, "img_card",
	                       picture == 0                        ? ""
	                       : FilePath::existsFile(testPicture) ? testPicture
	                                                           : FileResource::getFace(picture));
	UIWidgetUtil::setImage(row, "img_unit", unit == 0 ? "" : FileResource::getUnitIcon(unit));
	for (const char* unfilled : {"img_name_base", "txt_busho_lv", "txt_busho_name", "img_evo_0", "img_evo_1",
	                             "img_evo_2", "txt_index_1", "txt_index_2", "txt_index_playtime"})
		UIWidgetUtil::setVisible(row, unfilled, false);
	UIWidgetUtil::setLabel(row, "txt_name", Records::getText(helper, "player_name"));
	UIWidgetUtil::setLabel(row, "txt_atk", Records::getText(helper, "card_atk"));
	UIWidgetUtil::setLabel(row, "txt_relation", Records::getText(helper, "social_status"));
	// The row's place in `helpers_` becomes the button's tag, which `onSelect` reads.
	UIWidgetUtil::setButtonSelector(row, "btn_select", {this, &HelperSelectLayer::onSelect}, index);
	return cell;
}

void HelperSelectLayer::tableCellTouched(TableView*, TableCell* cell, const RowTouch&)
{
	LOG_INFO(" tableCellTouched idx:%d", cell->getIndex());
}

// --- the choice ------------------------------------------------------------------------------------------------------

void HelperSelectLayer::onSelect(Widget* button)
{
	QVAPIHelper::callHelperProfile(0, button->getTag(), 0, std::nullopt, {this, &HelperSelectLayer::onProfile}, {}, -1);
}

void HelperSelectLayer::onProfile()
{
	// A second reply may come while the popup is open, for instance after two quick presses; it
	// must not stack another popup or add the observers twice.
	if (popup_)
		return;
	SoundManager::sharedInstance()->playSE(se::window);
	// Who was chosen is read from the profile in the pool, not from the row that was pressed.
	const std::string helper = textOf(dataPool().get("other.pc.id"));
	LOG_INFO("選択助っ人USERID%s", helper.c_str());
	SceneController::sharedController().setSelectSukettoID(helper);

	const Ref<PopupViewSpec> spec = PopupViewSpec::create();
	kamostudioBasePopup::setButton("button1", "btn_btlstart", {}, spec);
	kamostudioBasePopup::setButton("button2", "btn_close", {}, spec);
	const Dictionary* const record = DataPoolTest::searchHelpers(helper);
	const Ref<BusyouInfoLayer> popup = make<BusyouInfoLayer>();
	popup->setCardZukan(comController::getDictParamInt(record, "card_id"));
	popup->setBackCallbackFunc({this, &HelperSelectLayer::onClose});
	popup->setDialogWithViewName(getLayoutFile("3_3_2_busho_info"), spec);

	Node& container = *getWithFooterScene()->getPopupContainer();
	container.removeChildByTag(FooterPageID::testHelpers);
	container.addChild(popup, 1, FooterPageID::testHelpers);
	// The container owns the popup; this weak pointer only tells whether it is open.
	popup_ = popup.get();
	notices::observe(getButtonNotice(1), {this, &HelperSelectLayer::onStart});
	notices::observe(getButtonNotice(2), {this, &HelperSelectLayer::onClose});
}

// Drops all of this layer's notices, not just those of the two buttons, so an observer added
// elsewhere in the class would go too. `popup_` is cleared before the node is removed, so a call
// made during the removal finds nothing left to do.
void HelperSelectLayer::removePopup()
{
	notices::ignoreAll(this);
	if (Node* const popup = std::exchange(popup_, nullptr))
		popup->removeFromParent();
}

void HelperSelectLayer::onClose()
{
	SoundManager::sharedInstance()->playSE(se::cancel);
	removePopup();
}

void HelperSelectLayer::onStart()
{
	ui::playTap();
	startIndicatorJni();
	// The observers go before the setup begins, so a further press cannot run it twice.
	removePopup();

	SceneController& scenes = SceneController::sharedController();
	DataPoolTest& tests = DataPoolTest::sharedInstance();
	const std::string helper = scenes.getSelectSukettoID().value_or("");
	// Each mode has its own start data; the quest also needs the selected quest's ID. Any other
	// mode goes on to the formation without new start data.
	if (battleMode_ == BattleModeCode::guildWar)
		tests.setKassenBattleStartDataTest(1, helper);
	else if (battleMode_ == BattleModeCode::castle)
		tests.setCastleBattleStartDataTest(1, helper);
	else if (battleMode_ == BattleModeCode::quest)
		tests.setQuestBattleStartDataTest(parseInt(scenes.getSelectQuestID().value_or("")), helper);
	scenes.setNextScene(TargetScenes::formation);
}
