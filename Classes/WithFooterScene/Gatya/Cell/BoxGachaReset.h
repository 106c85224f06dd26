// The button that fills the box anew.
#pragma once

#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaResetDialog.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"

// The dialog is made with the cell, before init() calls initLayer, so the button can be bound to
// it.
class BoxGachaReset : public GachaCellBase {
	void initLayer() override
	{
		load("4_8_3_gacha_reset");
		UIWidgetUtil::setButtonSelector(this, "btn_box_reset", {dialog_, &BoxGachaResetDialog::resetDialog});
	}

	// The button calls into this object, which the reference keeps alive.
	const Ref<BoxGachaResetDialog> dialog_ = new BoxGachaResetDialog;
};
