// The page on which up to twelve cards at a time are sold for coins and medals.
#pragma once

#include "Classes/WithFooterScene/Busyou/BusyouListPage.h"

class BusyouSelectCardsUIWidget;
class BusyouSellConfirmationLayer;

class BusyouSellLayer : public BusyouListPage {
public:
	bool init() override;

private:
	void updateLayer();
	void selectOkCallback();
	void popupConfirmation();
	/// False when the notice is another popup's.
	bool closeConfirmation(const Object* sender, int sound);
	void button_yes_sell(Object* sender);
	void button_no_sell(Object* sender);
	void button_close_sell(Object* sender);
	void onSellHttpSuccess();

	Weak<BusyouSelectCardsUIWidget> list_;
	Weak<BusyouSellConfirmationLayer> confirmation_;
};
