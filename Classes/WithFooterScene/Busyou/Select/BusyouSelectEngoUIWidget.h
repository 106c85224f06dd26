// The card list that shows a deck's rear guard, with a header of its own. A tap opens a card's details.
#pragma once

#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectUIWidget.h"
#include "model/EngoDeck.h"

class BusyouSelectEngoUIWidget : public BusyouSelectUIWidget {
public:
	static Ref<BusyouSelectEngoUIWidget> create(const EngoDeck& deck);
	bool init() override;

	void setEngoDeck(const EngoDeck& deck) { rearGuard_ = deck; }
	Callback<> backCallback;

	void setSubTitleText(std::string_view) override {}

protected:
	void initLayer() override;
	Ref<Array> createCardList() const override;
	std::set<int> getUseCards() const override { return {}; }
	void updateInfo() override;
	void updateCardLayers() override;
	void longPressedLP(Object*) override {}
	void pressedLPAction(bool) override { BusyouSelectUIWidget::pressedLPAction(true); }

private:
	void onBack() { backCallback(); }
	void onHelp();

	EngoDeck rearGuard_;
};
