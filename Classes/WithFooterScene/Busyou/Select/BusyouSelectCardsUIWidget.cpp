/*
 * Keeps a list of chosen card indices on top of the base card list and renumbers the tiles when it
 * changes. init puts this class's own handlers into the base's press callbacks, so an owner
 * listens through the OK and selection callbacks instead. Taps, the details' select button and the
 * clear button change selection_; with room for several cards, reportChange then tells the owner
 * and redraws. With a maximum of 1, choosing also confirms.
 */
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectCardsUIWidget.h"

#include "Classes/kamostudioUtil/Ui.h"

bool BusyouSelectCardsUIWidget::init()
{
	setShortPressedCallbackFunc({this, &BusyouSelectCardsUIWidget::shortPressedCallback});
	setLongPressedCallbackFunc({this, &BusyouSelectCardsUIWidget::longPressedCallback});
	setPopupOkCallbackFunc({this, &BusyouSelectCardsUIWidget::popupOkCallback});
	return BusyouSelectUIWidget::init();
}

void BusyouSelectCardsUIWidget::initLayer()
{
	BusyouSelectUIWidget::initLayer();
	ui::setTapOfAll(this, "btn_ok", {this, &BusyouSelectCardsUIWidget::button_push_ok});
	ui::setTapOfAll(this, "btn_clear", {this, &BusyouSelectCardsUIWidget::button_push_clear});
}

// --- the selection ---------------------------------------------------------------------------------------------------

void BusyouSelectCardsUIWidget::setSelectCards(std::vector<int> cardIndices)
{
	selection_ = std::move(cardIndices);
	updateCards();
}

bool BusyouSelectCardsUIWidget::isSelectCardID(int cardIndex) const
{
	return std::ranges::count(selection_, cardIndex) > 0;
}

bool BusyouSelectCardsUIWidget::addCardID(int cardIndex)
{
	// Indices below 1 stand for the remove entry or for no tile, so they can't enter the
	// selection.
	if (cardIndex < 1 || isSelectCardID(cardIndex) || int(selection_.size()) >= selectMax_)
		return false;
	selection_.push_back(cardIndex);
	return true;
}

int BusyouSelectCardsUIWidget::getCardWidgetIndexByCardID(int cardIndex) const
{
	const auto tile = std::ranges::find(tiles_, cardIndex, [](const Ref<CardWidget>& one) { return one->getCardID(); });
	return tile == tiles_.end() ? -1 : int(tile - tiles_.begin());
}

void BusyouSelectCardsUIWidget::updateCardLayers()
{
	for (const Ref<CardWidget>& tile : tiles_) {
		const auto chosen = std::ranges::find(selection_, tile->getCardID());
		const bool isNumbered = selectMax_ > 1 && chosen != selection_.end();
		// With {12, 7, 30} chosen, card 7 gets the number 2; 0 means no number.
		tile->selectNumber = isNumbered ? int(chosen - selection_.begin()) + 1 : 0;
		// Once the selection is full the unchosen tiles are locked, while the chosen ones stay
		// open so that a tap can take them out again.
		tile->isDisabled = isFull() && !isNumbered && tile->dispType != CardWidget::DispType::remove;
	}
	const WidgetTree counter = getByName(infoType_ == InfoType::sale ? "img_subtitle_6_3_1" : "img_subtitle_6_5_6");
	UIWidgetUtil::setLabel(counter, "txt_select_busho_in", int(selection_.size()));
	UIWidgetUtil::setLabel(counter, "txt_select_busho_all", format("/%d", selectMax_));
	BusyouSelectUIWidget::updateCardLayers();
}

void BusyouSelectCardsUIWidget::reportChange()
{
	// The owner hears first, so a selection that it changes inside the callback is already part of
	// this redraw.
	selectionChanged_(this);
	updateCards();
}

// --- presses ---------------------------------------------------------------------------------------------------------

void BusyouSelectCardsUIWidget::shortPressedCallback()
{
	const int card = getSelectedCardIndex();
	if (card < 1) {
		removeCardID(removeCard_);
		button_push_ok();
	} else if (selectMax_ < 2) {
		selection_ = {card};
		selectionChanged_(this);
		button_push_ok();
	} else {
		ui::playTap();
		// A tap toggles: removeCardID returns false for a card that wasn't chosen, and only then
		// is it added.
		if (!removeCardID(card))
			addCardID(card);
		reportChange();
	}
}

void BusyouSelectCardsUIWidget::longPressedCallback()
{
	setBusyouInfoButtonType(BusyouInfoLayer::backAndSelect);
	// longPressedLP calls this before it opens the popup, which reads the flag set here.
	setEnableSelectButton(!isFull() || isSelectCardID(getSelectedCardIndex()));
}

void BusyouSelectCardsUIWidget::popupOkCallback()
{
	if (selectMax_ < 2) {
		selection_ = {getSelectedCardIndex()};
		okPressed_(this);
	} else {
		addCardID(getSelectedCardIndex());
		reportChange();
	}
}

void BusyouSelectCardsUIWidget::button_push_ok()
{
	ui::playTap();
	okPressed_(this);
}

void BusyouSelectCardsUIWidget::button_push_clear()
{
	ui::playTap();
	selection_.clear();
	reportChange();
}
