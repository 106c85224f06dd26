/*
 * Puts a card's values into the named widgets of a row. setAll runs face, marks, boon and strength
 * in turn, and the marks go on to the rank with its stars and plus sign. What doesn't apply to a
 * card is set to an empty image name or hidden, so that a row filled again doesn't keep it.
 */
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"

#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/CardData.h"
#include "util/FileResource.h"

#include <optional>

void CardWidgets::setFace(WidgetTree row, std::string_view name, const CardData& card)
{
	auto* const face = row.find<ImageView>(name);
	if (!face)
		return;
	// A missing picture must not leave the face of the card before.
	face->setPicture(Frame::of(textures::load(FileResource::getFace(card.getFaceGraID()))));
	KiraIcon::addKiraIcon(card.getKiraCard(), KiraIcon::forFaces, face);
}

void CardWidgets::setMarks(WidgetTree row, const CardData& card)
{
	UIWidgetUtil::setImage(row, "img_heika", FileResource::getAttributeIcon(card.getAttribute()));
	// A rarity below 1 takes the picture of rarity 1.
	UIWidgetUtil::setImage(row, "img_rarity", FileResource::getRarity(std::max(1, card.getRarity())));
	UIWidgetUtil::setImage(row, "img_unit", card.getUnitID() > 0 ? FileResource::getUnitIcon(card.getUnitID()) : "");
	setRank(row, card.getRank());
}

void CardWidgets::setPlus(WidgetTree row, int rank)
{
	const std::optional<std::string> plus = FileResource::getPlus(rank);
	UIWidgetUtil::setImage(row, "img_plus", plus.value_or(""));
	UIWidgetUtil::setVisible(row, "img_plus", plus.has_value());
}

void CardWidgets::setRank(WidgetTree row, int rank)
{
	static constexpr int stars = 3;
	setPlus(row, rank);
	// Star n shows for ranks above n: rank 2 shows img_evo_0 and img_evo_1 and hides img_evo_2,
	// and from rank 3 on all three show.
	for (int star = 0; star < stars; ++star)
		UIWidgetUtil::setVisible(row, format("img_evo_%d", star), star < rank);
}

void CardWidgets::setBoon(WidgetTree row, const CardData& card)
{
	const auto boon = card.getExtraEffect();
	const std::string icon = boon ? FileResource::getExtraEffectIcon(boon->type, card.getNewFlag() != 0, true,
	                                                                 card.getRarity(), card.getRank(), boon->value)
	                              : "";
	UIWidgetUtil::setImage(row, "img_boon", icon);
	// This goes by the icon's name and not by the boon, so an effect that yields an empty name is
	// hidden too.
	UIWidgetUtil::setVisible(row, "img_boon", !icon.empty());
}

void CardWidgets::setStrength(WidgetTree row, const CardData& card, int first)
{
	// With first = 4, attack goes to txt_parameter_4, defence to txt_parameter_5 and troops to
	// txt_parameter_6.
	for (const int value : {card.getAtk(), card.getDef(), card.getHp()})
		UIWidgetUtil::setLabelWithComma(row, format("txt_parameter_%d", first++), value, true);
}

void CardWidgets::setAll(WidgetTree row, const CardData& card, int firstParameter)
{
	setFace(row, "img_card", card);
	setMarks(row, card);
	setBoon(row, card);
	setStrength(row, card, firstParameter);
}
