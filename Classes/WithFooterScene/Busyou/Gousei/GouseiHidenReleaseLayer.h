// The popup in which a warlord forgets the skill that he has inherited, for an item. Its owner closes it.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "model/CardData.h"

class GouseiHidenReleaseLayer : public kamostudioBasePopup {
public:
	using Answer = Callback<GouseiHidenReleaseLayer*>;

	/// `ok` comes when the skill has gone.
	static Ref<GouseiHidenReleaseLayer> create(int cardIndex, Answer ok, Answer back);
	/// The slot that holds an inherited skill, or −1.
	static int getCanReleaseHidenIndex(const CardData& card);

private:
	void updateLayer();
	void onReleaseYes();
	void onReleaseNo() { back_(this); }
	void onReleaseHttpSuccess();
	void onReleaseSuccessDialogOk() { ok_(this); }

	int cardIndex_ = 0;
	Answer ok_, back_;
};
