/*
 * Fills the card block and the passive skill rows that the fusion page and the release popup have
 * in common. Both functions keep no state and write by widget name inside the block they are
 * given, so the layouts must use the same names.
 */
#include "Classes/WithFooterScene/Busyou/Gousei/GouseiParts.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "util/FileResource.h"

void gousei::showCardBlock(WidgetTree block, const CardData* card)
{
	UIWidgetUtil::setLabel(block, "txt_name", card ? card->getName() : "");
	for (const char* label :
	     {"txt_thumb_lv_0", "txt_thumb_lv_1", "txt_thumb_lv_02", "txt_lv_sozai2", "txt_thumb_lv_03"})
		UIWidgetUtil::setLabel(block, label, card ? std::to_string(card->getLvl()) : "");
	// Without a card the name and level are blank and the lamps go out, but face and portrait keep
	// their last picture. Everything below needs a card.
	if (!card) {
		for (const char* lamp : {"img_evo_0", "img_evo_1", "img_evo_2"})
			UIWidgetUtil::setVisible(block, lamp, false);
		return;
	}
	CardWidgets::setFace(block, "img_card_thumb", *card);
	CardWidgets::setMarks(block, *card);
	UIWidgetUtil::setImage(block, "img_heika2", FileResource::getAttributeIconS(card->getAttribute()));
	if (auto* const portrait = block.find<ImageView>("img_portrait"))
		portrait->setPicture(Frame::of(textures::load(FileResource::getCardM(card->getGraID()))));
}

void gousei::showSkillRow(WidgetTree block, const CardData& card, int slot, const CardData* material)
{
	// Names count from 1, and the second half follows after all the slots: were `passiveSlots` 3,
	// slot 0 would use txt_status1 for the name and txt_status4 for the level.
	const int row = slot + 1, secondHalf = row + CardData::passiveSlots;
	const std::string ground = format("img_base%d", row), kindIcon = format("img_icon%d", row),
	                  typeIcon = format("img_icon%d", secondHalf), name = format("txt_status%d", row),
	                  level = format("txt_status%d", secondHalf);
	const bool exists = card.getPassiveID(slot) != 0, canInherit = slot == card.getPassiveEmptySlotIndex();
	// The order decides: the inheritable slot gets its own icon even if the skill in it would also
	// match a later test.
	const char* const kind = canInherit                         ? "671_icon_type3.png"
	                         : card.isPassiveKiwami(slot)       ? "671_icon_type1.png"
	                         : card.getPassiveMixFlag(slot) > 0 ? "671_icon_type2.png"
	                                                            : "";
	UIWidgetUtil::setVisible(block, ground, exists && canInherit);
	UIWidgetUtil::setImage(block, kindIcon, exists ? kind : "", PictureFrom::frame);
	for (const std::string& label : {name, level})
		UIWidgetUtil::setLabelColor(block, label, canInherit ? busyou::black : busyou::white);

	const auto show = [&](const std::string& skill, const std::string& skillLevel, int type) {
		UIWidgetUtil::setLabel(block, name, skill);
		UIWidgetUtil::setLabel(block, level, skillLevel);
		UIWidgetUtil::setImage(block, typeIcon, FileResource::getPassiveIcon(type));
	};
	// −1 stands for no material as well as for one with nothing to offer.
	const int offered = material ? material->getHidenMaterialIndex() : -1;
	// The card's own skill comes first, so a material never hides it. With ID 1 in the inheritable
	// slot, the offered skill is previewed at Lv.1, or without an offer the slot is announced as
	// free. Other rows are blanked, which clears what an earlier card left.
	if (card.getPassiveID(slot) > 1)
		show(card.getPassiveSkillName(slot), format("Lv.%d", card.getPassiveIDLvl(slot)), card.getPassiveType(slot));
	else if (canInherit && offered >= 0)
		show(material->getPassiveSkillName(offered), "Lv.1", material->getPassiveType(offered));
	else
		show(exists && canInherit ? "スキル継承可能" : "", "", 0);
}
