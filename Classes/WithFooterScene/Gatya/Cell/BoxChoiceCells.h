// The cells in which the player chooses one of the boxes in "select_box_info".
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"
#include "engine/ui/Widget.h"

/// What follows a press: the question, the request, its thanks, and the next page.
class BoxGachaChoiceCell : public GachaCellBase {
protected:
	int getBoxType() const;
	void confirmSelectBoxDialog();
	void callSelectBox();
	void callBusyouList();
	virtual int getNextPage() const { return FooterPageID::boxGacha; }

	int choice_ = -1; // its index

private:
	void selectEndDialog();
	void selectEndDialogOK() { openPage(getNextPage()); }
	void onBusyouListSuccess();
};

/// The box whose index is the tag.
class BoxGachaSPBoxSelectCell : public BoxGachaChoiceCell {
public:
	void updateLayer() override;

private:
	void initLayer() override;
	int getNextPage() const override;
	void onSelectBox();
};

/// The first two boxes side by side. No page has it at present.
class BoxGachaSPSelectCell : public BoxGachaChoiceCell {
public:
	void updateLayer() override;

private:
	void initLayer() override;
	void onSelectBox(Widget* button);
	void onBusyouList(Widget* button);
};
