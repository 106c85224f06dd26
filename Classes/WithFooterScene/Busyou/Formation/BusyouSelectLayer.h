// The card list from which a cell of the formation is filled. The editor makes it with `new`, tells it about the cell,
// and calls `init`.
#pragma once

#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectUIWidget.h"

class BusyouSelectLayer : public LayoutGroup {
public:
	using Answer = Callback<BusyouSelectLayer*>;

	/// Before a battle there is no hub to lend it one.
	bool bringsHeader = false;
	void setSaveType(SaveType type);
	void setCallbackFunc(Answer decide, Answer cancel, Answer remove);
	/// A unit stands in the cell: the list begins with the entry that takes it out.
	void setIsRemove(bool isRemove) { isRemove_ = isRemove; }
	bool getIsRemove() const { return isRemove_; }
	void setIsRemoveCanSelect(bool can) { canRemove_ = can; }
	bool getIsRemoveCanSelect() const { return canRemove_; }
	void setUnitIndex(int slot) { unitIndex_ = slot; }
	int getUnitIndex() const { return unitIndex_; }
	void setAreaIndex(int cell) { areaIndex_ = cell; }
	int getAreaIndex() const { return areaIndex_; }
	bool init() override;

	BusyouSelectUIWidget* getBusyouSelectUIWidget() const { return list_; }
	/// The chosen card's index; below 1 for the remove entry.
	int getCardID() const { return list_->getSelectedCardIndex(); }

protected:
	/// Not yet initialised.
	virtual Ref<BusyouSelectUIWidget> createInstanceBusyouSelectUIWidget() { return new BusyouSelectUIWidget; }
	virtual void shortPressedCallback();

private:
	void onDecide() { decide_(this); }
	void onCancel() { cancel_(this); }

	Ref<BusyouSelectUIWidget> list_;
	SaveType saveType_ = SaveType::formation;
	Answer decide_, cancel_, remove_;
	bool isRemove_ = true, canRemove_ = true;
	int unitIndex_ = 0, areaIndex_ = 0;
};
