/*
 * Narrows the battle editor to a fixed deck by hiding the deck button and by keeping short presses
 * from exchanging members.
 */
#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerHelperMugen.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"

void FormationLayerHelperMugen::initLayer()
{
	FormationLayerHelper::initLayer();
	UIWidgetUtil::setVisible(getWidget("img_header_7_1_2"), "btn_deckchange", false);
}

void FormationLayerHelperMugen::shortPressedLP(Object* object)
{
	static constexpr int membersAreFixed = 66;
	const UnitData* const unit = formation_.getUnitIn(touchedCell_);
	if (isLeaderMode_ && unit && !unit->isHelper())
		return FormationLayerBase::shortPressedLP(object);

	ui::playTap();
	cancelDrag(false);
	// In leader mode, a press on the helper or on an empty cell ends that mode. Outside it, the
	// helper's cell stays silent.
	if (isLeaderMode_)
		leaveLeaderChange();
	else if (touchedCell_ != FormationAreaIndex::helperCell)
		if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID(membersAreFixed))
			dialog->show();
}
