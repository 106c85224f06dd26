// The card list for choosing several cards: materials, or what is to be sold. Chosen tiles are numbered. With a maximum
// of 1 a tap chooses and confirms at once.
#pragma once

#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectUIWidget.h"

class BusyouSelectCardsUIWidget : public BusyouSelectUIWidget {
public:
	bool init() override;

	void setSelectMax(int count) { selectMax_ = count; }
	/// The card that the remove entry takes out of the selection.
	void setRemoveCardID(int cardIndex) { removeCard_ = cardIndex; }
	void setOkPressedCallbackFunc(Pressed pressed) { okPressed_ = pressed; }
	/// After each change of the selection.
	void setCardSelectPressedCallbackFunc(Pressed pressed) { selectionChanged_ = pressed; }

	/// Card indices, in the order in which they were chosen.
	const std::vector<int>& getselectCards() const { return selection_; }
	void setSelectCards(std::vector<int> cardIndices);
	void clearSelectCards() { setSelectCards({}); }
	bool isSelectCardID(int cardIndex) const;
	/// False when it is chosen already, or there is no room.
	bool addCardID(int cardIndex);
	bool removeCardID(int cardIndex) { return std::erase(selection_, cardIndex) > 0; }
	/// The tile's place on the page, or −1.
	int getCardWidgetIndexByCardID(int cardIndex) const;

	/// From the first page, after cards have come or gone.
	void reload() { showPage(0); }

protected:
	void initLayer() override;
	void updateCardLayers() override;
	void button_push_ok();
	void button_push_clear();

private:
	bool isFull() const { return selectMax_ > 1 && int(selection_.size()) >= selectMax_; }
	void shortPressedCallback();
	void longPressedCallback();
	void popupOkCallback();
	void reportChange();

	int selectMax_ = 1, removeCard_ = 0;
	std::vector<int> selection_;
	Pressed okPressed_, selectionChanged_;
};
