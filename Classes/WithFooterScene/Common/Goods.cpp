/*
 * Makes a card or an item from a type and an id, and takes its pictures from whichever was made.
 * The constructor sets only one of the two pointers, so the methods test card and otherwise turn
 * to item.
 */
#include "Classes/WithFooterScene/Common/Goods.h"

#include "Classes/WithFooterScene/Common/CardWidgets.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "util/FileResource.h"

Goods::Goods(int type, int id, int count) : number(count)
{
	if (type == cardType)
		card = CardDataZukan::create(id);
	else
		item = ItemData::createHaveItemData(id);
}

std::string Goods::getPicture() const
{
	return card ? FileResource::getFace(card->getFaceGraID()) : getItemIcon();
}

std::string Goods::getItemIcon() const
{
	return card ? FileResource::getRarityItemIcon(card->getRarity()) : FileResource::getItemIcon(item->gra_id());
}

void Goods::showPicture(WidgetTree tree, std::string_view name) const
{
	UIWidgetUtil::setImage(tree, name, getPicture());
	// Called for items too, with 0 as their flag.
	KiraIcon::addKiraIcon(card ? card->getKiraCard() : 0, CardWidgets::faceSparkle, tree.find(name));
}
