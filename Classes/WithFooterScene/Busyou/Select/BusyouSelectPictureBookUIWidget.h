// The card list of the picture book: every kind of card by its number, those that the player hasn't met face down. Its
// sort button chooses a rarity.
#pragma once

#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectUIWidget.h"

class BusyouSelectPictureBookUIWidget : public BusyouSelectUIWidget {
public:
	static Ref<BusyouSelectPictureBookUIWidget> create() { return make<BusyouSelectPictureBookUIWidget>(); }
	bool init() override;

protected:
	bool isSaveSetting() const override { return false; }
	Ref<Array> setSortNames() const override;
	void popup_sort_ok(Dictionary* choice) override;
	Ref<Array> createCardList() const override;
	CardWidget::DispType getCardDispType(const CardData& card) const override;
	std::set<int> getUseCards() const override { return {}; }
	void setPositionBanner(float top) override;
	float getBannerHeight() const override;

private:
	int rarity_ = CardList::allRarities;
};
