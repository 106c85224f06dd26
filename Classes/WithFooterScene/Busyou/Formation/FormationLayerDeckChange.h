// The editor as a popup in which only the deck is chosen. The choice goes into the data pool, not to the server.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerBase.h"

class FormationLayerDeckChange : public FormationLayerBase {
public:
	using Answer = Callback<FormationLayerDeckChange*>;

	/// `edit`: the player wants to arrange the deck. The opener adds the popup, and removes it.
	static Ref<FormationLayerDeckChange> create(WithFooterScene& hub, Answer decided, Answer edit);

	int getDesideDeck() const { return decidedDeck_; }
	bool isChangedDeck() const { return decidedDeck_ != deckAtEntry_; }

protected:
	void initCurrentDeck() override;
	void initLayer() override;
	void shortPressedLP(Object* object) override { longPressedLP(object); }

private:
	void onOK() { decide(deckIndex_); }
	void onBack();
	void onConfirmNo() { decide(deckAtEntry_); }
	void onFormationEdit();
	void decide(int deck);
	static void setDataPool(int deck);

	Answer decided_, edit_;
	int decidedDeck_ = 0;
};
