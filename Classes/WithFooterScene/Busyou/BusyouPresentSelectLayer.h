// The page on which a card is chosen as a present for a member of the guild: the player whose profile was fetched last.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

class BusyouSelectUIWidget;

class BusyouPresentSelectLayer : public FooterSceneMainLayerBase {
public:
	bool init() override;

private:
	std::optional<int> getListBefore() const;
	void onLongTouch(BusyouSelectUIWidget* list);
	void onShortTouch(BusyouSelectUIWidget* list);
	void onBusyouOK();
	void onPopupClose(bool isYes);
	void onConfirmYes();
	void onHttpSuccess();
	void onFinishOK();

	std::string recipientID_, recipientName_;
	int card_ = 0;
};
