/*
 * Fills a card panel either from a card ID or from a path in the box's data. The path version
 * writes the number of copies left, then hands the ID found there to the other.
 */
#include "Classes/WithFooterScene/Gatya/Cell/BoxCardPanel.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/CardDataZukan.h"
#include "util/comController.h"

bool BoxCardPanel::init(Widget* panel, const std::string& path)
{
	// Subtracting as double keeps extreme values from overflowing an int. A maximum of 10 with a
	// count of 3 shows 7.
	const int left =
	    toInt(double(GachaCellUtil::getInt(path + ".card_count_max")) - GachaCellUtil::getInt(path + ".card_count"));
	UIWidgetUtil::setLabel(panel, "txt_parameter_4", comController::addComma(left) + " 人");
	return init(panel, GachaCellUtil::getInt(path + ".card_id"));
}

bool BoxCardPanel::init(Widget* panel, int cardID)
{
	cardID_ = cardID;
	addChild(panel);
	setSize(panel->getSize());
	// An ID below 1 still counts as success: the panel is attached and sized, but no button is
	// bound, so onDetailButton can't run without a card.
	if (cardID < 1)
		return true;

	const CardDataZukan card(cardID);
	CardWidgets::setAll(panel, card, 1);
	UIWidgetUtil::setLabel(panel, "txt_name", card.getNameClose());
	UIWidgetUtil::setButtonSelector(panel, "btn_detail", {this, &BoxCardPanel::onDetailButton});
	updateLayerBusyou(card);
	return true;
}

// Looks for the labels below this widget, so the panel must already be its child.
void BoxCardPanel::updateLayerBusyou(const CardData& card)
{
	UIWidgetUtil::setLabel(this, "txt_level", "Lv." + comController::addComma(card.getLvl()));
	UIWidgetUtil::setLabelLinkButton(this, "txt_name", {this, &BoxCardPanel::onDetailButton}, 0);
}

void BoxCardPanel::onDetailButton()
{
	ui::playTap();
	detail_.openMaster(cardID_);
}
