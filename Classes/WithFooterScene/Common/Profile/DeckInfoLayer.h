// A strip with another player's deck: up to five cards, each with one of three views of its values. A touch on a card
// opens its details.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/LayoutGroup.h"
#include "model/CardData.h"
#include "util/Game.h"

class DeckInfoLayer : public Layer {
public:
	static constexpr int cardCount = 5, viewCount = 3;
	static constexpr int groupTag = 100, detailsTag = 384812;

	/// An array of CardData.
	static Ref<DeckInfoLayer> createWithCardDataArray(const Array* cards);
	bool init() override;

	/// To another view: +1 is the next, -1 the one before, round and round.
	void changeValue(int step);
	void updateCardList(const Array* cards);
	void updateValue();

	void onEnter() override;
	bool touchBegan(Touch& touch) override;

private:
	Widget* getSlot(int index) const;
	CardData* getCard(int index) const { return cards_ ? cards_->get<CardData>(index) : nullptr; }
	void closeDetails() { removeChildByTag(detailsTag); }

	Ref<LayoutGroup> group_;
	Ref<const Array> cards_;
	int view_ = 0;
};
