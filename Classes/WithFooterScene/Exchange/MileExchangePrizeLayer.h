// The exchange of miles: it goes as that of the medals does, but the platinum shop wants a high rank.
#pragma once

#include "Classes/WithFooterScene/Exchange/MileExchangeLayer.h"
#include "engine/ui/Widget.h"

#include <optional>
#include <vector>

class MileExchangePrizeLayer : public MileExchangeLayer {
	const char* getInfoPanel() const { return shopID_ == platinumShop ? "img_pnl_info2" : "img_pnl_info"; }
	void initPage() override;
	std::vector<Ref<Dictionary>> getEntries() const override;
	Prize getPrize(Dictionary* entry) const override;
	int getOwned() const override;
	bool isOpen() const override;
	std::optional<int> getTimesLeft(const Prize& prize) const override;
	void showCardLimit(const Widget* view, const std::string& text) const override;
	void updateExchangedItem() override;
	void send(int prizeID, Callback<> onSuccess, Callback<> onError) override;
};
