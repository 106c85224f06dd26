/*
 * Loads a layout as a popup and lets both its close button and the back key end in the virtual
 * onClose, so that a subclass changes one place. While a dialog is showing, the back key does
 * nothing here.
 */
#include "Classes/WithFooterScene/Common/Profile/SkillPopup.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "net/QVDataPool.h"

int SkillPopup::getStatus()
{
	return dataPool().getInt("pc.direct_tutorial_status");
}

void SkillPopup::open(std::string_view layout)
{
	group_ = ui::addPopup(*this, layout);
	ui::setTap(group_, "btn_close", {this, &SkillPopup::onClose});
	addChild(BackKeyBlock::create());
	setBackKeyEnabled(true);
}

void SkillPopup::keyBackClicked()
{
	if (!DialogLayer::isShowedPopup())
		onClose();
}
