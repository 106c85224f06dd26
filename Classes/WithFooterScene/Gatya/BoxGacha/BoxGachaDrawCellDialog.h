// The way from a draw button of the box to the draw's show: the question and the request. The page's back key is off
// meanwhile.
#pragma once

#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaDraw.h"
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaResetDialog.h"
#include "engine/scene/Node.h"

class BoxGachaDrawCellDialog : public Object {
public:
	/// An empty box offers its reset instead.
	void drawBoxGachaDialog(BoxGachaDraw draw);

	/// Switches the page's back key.
	Callback<bool> onBackKey;

private:
	void askForStones();
	void askForTickets();
	void drawBoxGachaItemSelectOK(Node* choice);
	void drawBoxGachaNo() { setParentBackkeyEnable(true); }
	void drawBoxGacha();
	void drawBoxGachaSuccess();
	void drawBoxGachaError();
	void setParentBackkeyEnable(bool enable);

	BoxGachaDraw draw_;
	int itemDraws_ = 0;
	const Ref<BoxGachaResetDialog> reset_ = new BoxGachaResetDialog;
};
