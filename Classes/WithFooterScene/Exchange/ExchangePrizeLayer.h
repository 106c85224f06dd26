// The exchange of medals for cards and items. One exchange is under way at a time.
#pragma once

#include "Classes/WithFooterScene/Common/Cards/CardDetailPopup.h"
#include "Classes/WithFooterScene/Exchange/ExchangeLayer.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widget.h"
#include "model/ExchangeOfferData.h"

#include <optional>
#include <vector>

class ExchangePrizeLayer : public ExchangeLayer {
public:
	void onEnterTransitionDidFinish() override;

	Size cellSizeForTable(TableView*) override { return {620, 150}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;
	void tableCellTouched(TableView* table, TableCell* cell, const RowTouch& touch) override;

protected:
	/// An entry of the list.
	struct Prize {
		Ref<ExchangeOfferData> data;
		int price = 0;
		std::string limitText;

		bool isCard() const;
		bool isSoldOut() const { return data->limitNum() != 0 && data->buyCount() >= data->limitNum(); }
	};

	// --- what another currency does in its own way ---
	/// All but the frame.
	virtual void initPage();
	std::vector<Ref<Dictionary>> getEntries() const override;
	virtual Prize getPrize(Dictionary* entry) const;
	virtual int getOwned() const;
	/// May the player buy in this shop?
	virtual bool isOpen() const { return true; }
	/// How often the prize can still be had, where the question says so.
	virtual std::optional<int> getTimesLeft(const Prize&) const { return {}; }
	virtual void showCardLimit(const Widget* view, const std::string& text) const;
	virtual void updateExchangedItem();
	virtual void send(int prizeID, Callback<> onSuccess, Callback<> onError);

private:
	void completeEntry(Dictionary& entry) const override;
	void reload() override;
	void showStatus(const Widget* view) const;
	/// "1,200個"
	std::string write(int amount) const;

	void makeDialogConfirm();
	/// What the player has, what the prize costs, and what is missing.
	void addShortage(Array& lines) const;
	void makeDialogError();
	void exchangeDialogYES() { doExchange(); }
	void doExchange();
	void doExchangeHttpSuccess();
	void doExchangeHttpError();
	/// Also ends an exchange in any other way.
	void exchangeDialogNO();
	void exchangeEndDialogClose();

	std::optional<Prize> chosen_;
	bool isExchanging_ = false;
	CardDetailPopup detail_;
};
