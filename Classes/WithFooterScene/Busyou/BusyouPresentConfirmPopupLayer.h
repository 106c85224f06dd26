// The question before a card is given away: the card, who gets it, and what is left of tickets and presents. It goes by
// itself after the answer.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

class GuildUserData;

class BusyouPresentConfirmPopupLayer : public kamostudioBasePopup {
public:
	/// The callback hears true for yes.
	static Ref<BusyouPresentConfirmPopupLayer> create(int cardIndex, const std::string& recipientID,
	                                                  const std::string& recipientName, Callback<bool> close);
	/// Into the running scene.
	void show();

private:
	void setCardInfo();
	void setUserInfo(const GuildUserData& member);
	void setCounts();
	void onYes() { answer(true); }
	void onNo() { answer(false); }
	void answer(bool isYes);
	void onDetail();

	int cardIndex_ = 0;
	Callback<bool> close_;
};
