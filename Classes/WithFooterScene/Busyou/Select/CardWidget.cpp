/*
 * Fills one tile from the card given to setCardID and from the public flags that the list sets.
 * Changing either shows nothing until updateTile is called, which redraws the marks and, for a
 * valid card, its values through showCard. The face goes its own way through setLoadTexture,
 * either at once or when the loader calls loadedFaceIcon. initParam and setCardID must come before
 * setLoadTexture, since it reads the place and dereferences the card.
 */
#include "Classes/WithFooterScene/Busyou/Select/CardWidget.h"

#include "Classes/WithFooterScene/Busyou/Formation/FormationUtil.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/CardDataZukan.h"
#include "util/FileResource.h"

void CardWidget::setCardID(int id, bool isOwned)
{
	card_ = isOwned ? CardData::create(id) : Ref<CardData>(CardDataZukan::create(id));
}

void CardWidget::clearCacheCard()
{
	if (card_)
		card_->clearCache();
}

void CardWidget::setLoadTexture(TextureLoadAsync& loader)
{
	static constexpr int tilesInView = 16;
	const std::string file = FileResource::getFace(card_->getFaceGraID());
	// Places 0 to 15 get their face now, as does a later one whose texture is already in memory;
	// the others wait for the loader.
	if (position_ < tilesInView || textures::find(file))
		CardWidgets::setFace(this, "img_face", *card_);
	else
		loader.addTextureFile(file, position_, {this, &CardWidget::loadedFaceIcon});
}

void CardWidget::loadedFaceIcon(TextureLoadAsync::FileData* file)
{
	// Without a texture the face stays as it was.
	if (file->getTexture())
		CardWidgets::setFace(this, "img_face", *card_);
}

void CardWidget::updateTile(int statusMode)
{
	// Each mark is switched both ways, so a tile can be used again for another entry.
	UIWidgetUtil::setVisible(this, "img_base_bushou_0", dispType == DispType::card);
	UIWidgetUtil::setVisible(this, "btn_release", dispType == DispType::remove);
	UIWidgetUtil::setVisible(this, "img_bushou_info7", dispType == DispType::unknown);
	UIWidgetUtil::setVisible(this, "img_bushou_info4", isDisabled);
	UIWidgetUtil::setVisible(this, "img_bushou_info6", selectNumber >= 1);
	if (selectNumber >= 1)
		UIWidgetUtil::setImage(this, "img_bushou_info5_1", format("6_img_bushou_info5_%d.png", selectNumber),
		                       PictureFrom::frame);
	if (card_ && card_->isValid() && dispType == DispType::card)
		showCard(statusMode);
}

void CardWidget::showCard(int statusMode)
{
	static constexpr const char* rarities[] = {"img_rarity_n.png", "img_rarity_r.png", "img_rarity_sr.png",
	                                           "img_rarity_ssr.png", "img_rarity_le.png"};
	static constexpr const char* lamps[] = {"img_unit_lamp1", "img_unit_lamp2", "img_unit_lamp3"};
	// Rarity 1 to 5 picks entry 0 to 4; the clamp turns a 0 into 1 and a 7 into 5, so the index
	// stays inside the table.
	const int rank = card_->getRank(), rarity = std::clamp(card_->getRarity(), 1, int(std::size(rarities)));

	UIWidgetUtil::setLabel(this, "txt_name", card_->getNameClose());
	UIWidgetUtil::setLabel(this, "txt_lv_number", card_->getLvl());
	// Rank 2 lights the first two lamps and shows the first plus; rank 3 lights all three and
	// takes the second plus.
	for (int i = 0; i < int(std::size(lamps)); ++i)
		UIWidgetUtil::setVisible(this, lamps[i], rank > i);
	UIWidgetUtil::setVisible(this, "img_plus", rank > 1);
	UIWidgetUtil::setImage(this, "img_plus", rank > 2 ? "img_icon_plus_2.png" : "img_icon_plus_1.png",
	                       PictureFrom::frame);
	UIWidgetUtil::setImage(this, "img_rarity_1", rarities[rarity - 1], PictureFrom::frame);
	UIWidgetUtil::setImage(this, "img_icon_type", FileResource::getAttributeIcon(card_->getAttribute()));
	if (card_->getUnitID() > 0)
		UIWidgetUtil::setImage(this, "img_unit", FileResource::getUnitIcon(card_->getUnitID()));
	UIWidgetUtil::setVisible(this, "img_favorite", card_->getFavorite() != 0);

	// At most one of these three shows: in use goes before over cost, and the rear guard mark
	// needs a card that is neither.
	UIWidgetUtil::setVisible(this, "img_bushou_info2", isInUse);
	UIWidgetUtil::setVisible(this, "img_bushou_info1", !isInUse && isOverCost);
	UIWidgetUtil::setVisible(this, "img_atozonae", canSelect() && isInRearGuard);

	const auto boon = showsBoon ? card_->getExtraEffect() : std::nullopt;
	UIWidgetUtil::setVisible(this, "img_boon", boon.has_value());
	if (boon)
		UIWidgetUtil::setImage(
		    this, "img_boon",
		    FileResource::getExtraEffectIcon(boon->type, card_->getNewFlag() != 0, true, rarity, rank, boon->value));
	FormationUtil::updateSelectBusyouStatusParam(this, statusMode, *card_);
}
