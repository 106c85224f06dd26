/*
 * Builds a popup with a table of deck plates and reports to its owner through two callbacks. init
 * loads the layout and the plate template and creates the table, which then asks this layer for
 * its cells. A deck's index travels as the tag of the plate's buttons, from which the tap handlers
 * read it back. Renaming opens a child layer whose answer removes it and reloads the table.
 */
#include "Classes/WithFooterScene/Common/Cards/DeckListLayer.h"

#include "Classes/WithFooterScene/Common/Cards/DeckRenameLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "model/DeckData.h"

static constexpr int renameTag = 456;

bool DeckListLayer::init(bool canRename)
{
	if (!LayoutGroup::init())
		return false;
	canRename_ = canRename;
	setTouchPriority(touchOrder::behindPopup);
	setBackKeyEnabled(true);
	if (const Ref<Widget> layout = ui::tryLoad("6_2_1_1_get_deck_list"))
		addWidget(layout);
	plateTemplate_ = ui::tryLoad("6_2_1_1_get_deck_list/deck_plate_base_parts");
	if (!plateTemplate_)
		LOG_ERROR("m_partsWidget = NULL");
	for (const char* button : {"btn_back", "btn_close"})
		UIWidgetUtil::setButtonSelector(this, button, {this, &DeckListLayer::onOk});

	// The widget lends the table its size, position and parent. If it is missing, table_ stays
	// null and reloadTable does nothing.
	const Widget* const place = getByName("scroll_layer_2");
	if (auto* const parent = place ? as<Widget>(place->getParent()) : nullptr) {
		const Ref<TableView> table = TableView::create(this, place->getSize());
		table->setPosition(place->getPosition());
		table->setTopDown(true);
		table->setTouchPriority(touchOrder::behindPopup);
		parent->addNode(table);
		table_ = table;
	}
	return true;
}

void DeckListLayer::reloadTable()
{
	if (table_)
		table_->reload();
}

int DeckListLayer::numberOfCellsInTableView(TableView*)
{
	// No template means no rows, which also keeps tableCellAtIndex from dereferencing a null one.
	return plateTemplate_ ? std::min(DeckData::getDeckCount(), DeckData::getDeckMax()) : 0;
}

Ref<TableCell> DeckListLayer::tableCellAtIndex(TableView* table, int deck)
{
	const auto [cell, plate] = ui::takeCell(*table, *plateTemplate_, {}, touchOrder::behindPopup);
	UIWidgetUtil::setButtonSelector(plate, "btn_deck_plate_1", {this, &DeckListLayer::onDeckChange}, deck);
	UIWidgetUtil::setButtonSelector(plate, "btn_deck_namechange", {this, &DeckListLayer::onDeckRename}, deck);
	UIWidgetUtil::enable(WidgetTree(plate).find<Button>("btn_deck_namechange"), canRename_);
	UIWidgetUtil::setLabel(plate, "txt_deck_name", DeckData(deck).getName());
	// Decks count from 0 in the code and from 1 on the plate, so deck 0 reads 部隊1.
	UIWidgetUtil::setLabel(plate, "txt_deck_num", format("部隊%d", deck + 1));
	return cell;
}

void DeckListLayer::onDeckChange(Widget* plate)
{
	// Stored before the call, because the owner is handed this layer alone and gets the index from
	// getChangedDeckIndex.
	changedDeck_ = plate->getTag();
	deckChosen_(this);
}

void DeckListLayer::onDeckRename(Widget* button)
{
	LOG_INFO("DeckListLayer::onDeckRename() index:%d", button->getTag());
	// The tag allows one rename layer at a time; further taps are ignored while it is there.
	if (!getChildByTag(renameTag))
		addChild(DeckRenameLayer::create(button->getTag(), {this, &DeckListLayer::onDeckRenameOk}), 1, renameTag);
}

void DeckListLayer::onDeckRenameOk()
{
	removeChildByTag(renameTag);
	reloadTable();
}

void DeckListLayer::keyBackClicked()
{
	LOG_INFO("DeckListLayer::keyBackClicked()");
	// A dialog or the rename layer on top keeps the list open, so that one press doesn't close two
	// layers.
	if (DialogLayer::isShowedPopup())
		LOG_INFO("DeckListLayer::keyBackClicked() dialoglayer open");
	else if (getChildByTag(renameTag))
		LOG_INFO("DeckListLayer::keyBackClicked() renamepopup open");
	else if (!WithFooterScene::isWaiting())
		onOk();
}
