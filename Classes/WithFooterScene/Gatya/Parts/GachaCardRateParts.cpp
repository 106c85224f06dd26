/*
 * Fills a row from a card's master record and then uses one group of labels for either a rate or a
 * count. setParam has to come first, because the later calls look up their labels below this node,
 * and the row only hangs there once setParam has added it. Taps leave as a notice with the card's
 * id, so the part needs no link to its page.
 */
#include "Classes/WithFooterScene/Gatya/Parts/GachaCardRateParts.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/CardData.h"
#include "model/CardDataZukan.h"

void GachaCardRateParts::setParam(Widget* row, Dictionary* record)
{
	const CardDataZukan card(record);
	cardID_ = card.getID();
	addChild(row);

	CardWidgets::setAll(row, card, 0);
	// Runs after setAll, so that a card of any type but warlord ends with 0 in all three labels,
	// whatever was written there before.
	if (card.getCardType() != CardData::warlord)
		for (const char* const name : {"txt_parameter_0", "txt_parameter_1", "txt_parameter_2"})
			UIWidgetUtil::setLabel(row, name, 0);
	UIWidgetUtil::setLabel(row, "txt_name", card.getName());
	UIWidgetUtil::setLabel(row, "txt_busho_name", card.getName());
	UIWidgetUtil::setLabel(row, "txt_busho_lv", 1);
	UIWidgetUtil::setLabel(row, "txt_level", "Lv.1");
	UIWidgetUtil::setVisible(row, "img_balloon_pr", false);
	UIWidgetUtil::setLabelLinkButton(row, "txt_name", {this, &GachaCardRateParts::onDetail}, 0);
	UIWidgetUtil::setButtonSelector(row, "btn_detai", {this, &GachaCardRateParts::onDetail});
}

void GachaCardRateParts::setVisibleAdvent(bool visible)
{
	for (const char* const name : {"txt_advent", "txt_advent_2", "txt_probability", "txt_percent"})
		UIWidgetUtil::setVisible(this, name, visible);
}

void GachaCardRateParts::setGachaRate(std::string_view rate)
{
	setVisibleAdvent(true);
	// All four labels were just shown. Hiding this one leaves "txt_advent" as the heading of a
	// rate; setRemaining does the reverse.
	UIWidgetUtil::setVisible(this, "txt_advent_2", false);
	UIWidgetUtil::setLabel(this, "txt_probability", rate);
}

void GachaCardRateParts::setRemaining(int count)
{
	setVisibleAdvent(true);
	UIWidgetUtil::setVisible(this, "txt_advent", false);
	UIWidgetUtil::setLabelWithComma(this, "txt_probability", count, true);
	// The count takes the place of the rate in "txt_probability", so the sign behind it has to
	// become a counter for sheets.
	UIWidgetUtil::setLabel(this, "txt_percent", "枚");
}

void GachaCardRateParts::onDetail()
{
	GachaNotices::post(GachaNotices::cardDetail, "card_id", cardID_);
}
