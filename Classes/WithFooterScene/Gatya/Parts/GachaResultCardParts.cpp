/*
 * Fills a result row with a card's face, names, level and skills, and reports taps on face or name
 * as a request for details. The active skill and the passive slots use numbered icons of one
 * layout: the active skill has 1 and 5, the passive ones count on from 2 and 6. The card is only
 * read during setParam; a tap needs nothing but the stored id.
 */
#include "Classes/WithFooterScene/Gatya/Parts/GachaResultCardParts.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/ui/Widgets.h"
#include "model/CardData.h"
#include "util/FileResource.h"

void GachaResultCardParts::setParam(Widget* row, const CardData& card, bool isNew)
{
	cardID_ = card.getCardID();
	addChild(row);

	CardWidgets::setAll(row, card, 0);
	UIWidgetUtil::setVisible(row, "icon_new", isNew);
	UIWidgetUtil::setLabel(row, "txt_name", card.getName());
	UIWidgetUtil::setLabel(row, "txt_busho_name", card.getName());
	// Name and level are written to two pairs of labels, "txt_name" with "txt_level" and
	// "txt_busho_name" with "txt_busho_lv". The level is fixed at 1 and not read from the card.
	UIWidgetUtil::setLabel(row, "txt_busho_lv", 1);
	UIWidgetUtil::setLabel(row, "txt_level", "Lv.1");
	ui::setTap(row, "img_card", {this, &GachaResultCardParts::detail_button_push});
	UIWidgetUtil::setLabelLinkButton(row, "txt_name", {this, &GachaResultCardParts::detail_button_push}, 0);
	showActiveSkill(row, card);
	// Every slot is visited, even an empty one, since its widgets have to be hidden.
	for (int slot = 0; slot < CardData::passiveSlots; ++slot)
		showPassiveSkill(row, card, slot);
}

void GachaResultCardParts::showActiveSkill(const Widget* row, const CardData& card)
{
	static constexpr int activeIcon = 7;
	// An id below 1 means no active skill. The labels are still filled below but remain hidden.
	for (const char* const name : {"txt_name_OHGI", "txt_Lv_OHGI", "img_451_icon_skill_1"})
		UIWidgetUtil::setVisible(row, name, card.getActiveID() >= 1);
	UIWidgetUtil::setVisible(row, "img_451_icon_skill_5", false);
	UIWidgetUtil::setLabel(row, "txt_name_OHGI", card.getActiveSkillName());
	UIWidgetUtil::setLabel(row, "txt_Lv_OHGI", format("Lv.%d", card.getActiveIDLvl()));
	UIWidgetUtil::setImage(row, "img_451_icon_skill_1", FileResource::getPassiveIcon(activeIcon));
}

void GachaResultCardParts::showPassiveSkill(const Widget* row, const CardData& card, int slot)
{
	// Slots count from 0 and names from 1 with two digits: slot 1 uses "txt_name_skill_02", icon 3
	// and marker 7.
	const std::string name = format("txt_name_skill_%02d", slot + 1);
	const std::string icon = format("img_451_icon_skill_%d", slot + 2),
	                  marker = format("img_451_icon_skill_%d", slot + 6);
	// An empty slot loses name, icon and marker together, and none of the skill's data is asked
	// for.
	if (card.getPassiveID(slot) <= 0) {
		for (const std::string& widget : {name, icon, marker})
			UIWidgetUtil::setVisible(row, widget, false);
		return;
	}
	UIWidgetUtil::setLabel(row, name, card.getPassiveSkillName(slot));
	UIWidgetUtil::setImage(row, icon, FileResource::getPassiveIcon(card.getPassiveType(slot)));
	// The first case that applies decides the marker: a set mix flag wins over kiwami, and kiwami
	// over the empty slot index. A slot that meets none of them shows no marker.
	if (card.getPassiveMixFlag(slot) != 0)
		UIWidgetUtil::setImage(row, marker, "451_icon_type2.png", PictureFrom::frame);
	else if (card.isPassiveKiwami(slot))
		return; // the layout's own marker
	else if (slot == card.getPassiveEmptySlotIndex())
		UIWidgetUtil::setImage(row, marker, "451_icon_type3.png", PictureFrom::frame);
	else
		UIWidgetUtil::setVisible(row, marker, false);
}

void GachaResultCardParts::detail_button_push()
{
	GachaNotices::post(GachaNotices::cardDetail, "card_id", cardID_);
}
