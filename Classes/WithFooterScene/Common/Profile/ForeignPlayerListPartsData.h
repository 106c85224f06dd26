// One helper of the list: fills whichever row shows him, and answers taps on it. His card opens its details, his name
// his profile.
#pragma once

#include "Classes/WithFooterScene/Common/Profile/StreakReset.h"
#include "engine/ui/Widget.h"
#include "model/CardData.h"
#include "model/HelperData.h"

class ForeignPlayerListPartsData : public Object {
public:
	using Select = Callback<ForeignPlayerListPartsData*>;

	static Ref<ForeignPlayerListPartsData> create(Dictionary* helper, Select select);
	bool init(Dictionary* helper, Select select);

	virtual void setDictionary(Dictionary* helper);
	Dictionary* getDictionary() const { return helper_->getRecord(); }
	CardData* getCardData() const { return card_; }
	std::string getPlayerID() const { return helper_->playerID(); }

	/// A tap on his name first asks whether the player gives up his run of wins (StreakReset), and then opens the
	/// profile.
	void setResetFirst(bool resetsFirst) { resetsFirst_ = resetsFirst; }

	/// `now` is the server's time.
	virtual void updateLayer(Widget* row, int index, std::int64_t now);

protected:
	virtual void updateLayerControl(Widget* row, int index);
	virtual void updateLayerBusyou(Widget* row);
	virtual void updateLayerName(Widget* row);
	virtual void updateLayerLevel(Widget* row);
	virtual void updateLayerStatus(Widget* row);
	virtual void updateLayerLogin(Widget* row, std::int64_t now);
	virtual void updateLayerMessage(Widget* row);

	void onSelect();
	virtual void onPlayerName();
	virtual void onBusyou();

private:
	bool isNameTappable() const;
	void askForProfile();
	void onProfile();

	Ref<HelperData> helper_;
	Ref<CardData> card_;
	Select select_;
	Weak<Node> details_;
	bool resetsFirst_ = false;
	const Ref<StreakReset> streakReset_ = new StreakReset;
};
