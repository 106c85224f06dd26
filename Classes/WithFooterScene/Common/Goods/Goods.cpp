/*
 * Reads amounts of items and cards from records and hands them on as names, pictures or
 * descriptions for reward rows. The constructor chooses card or item by type; the methods after it
 * test the card pointer and otherwise use the item. The dictionaries of describe are what
 * RewardRow::fillSlot reads, so their keys must change together.
 */
#include "Classes/WithFooterScene/Common/Goods/Goods.h"

#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "util/FileResource.h"

Goods::Goods(int itsType, int itsID, int count) : type(itsType), id(itsID), number(count)
{
	// Relies on type being set already by the initializer list.
	if (isCard())
		card = CardDataZukan::create(id);
	else
		item = ItemData::createHaveItemData(id);
}

Goods Goods::read(const Dictionary* record, const std::string& key)
{
	// The key "bonus" reads "bonus_type", "bonus_id" and "bonus_num".
	return {comController::getDictParamInt(record, key + "_type"), comController::getDictParamInt(record, key + "_id"),
	        comController::getDictParamInt(record, key + "_num")};
}

std::vector<Goods> Goods::listOf(const Dictionary* record)
{
	const Array* const types = comController::getDictParamArray(record, "item_type");
	const Array* const ids = comController::getDictParamArray(record, "item");
	const Array* const numbers = comController::getDictParamArray(record, "item_num");
	std::vector<Goods> list;
	// The ids alone set the length, and a null array of them gives an empty list. Type and number
	// are taken at the same index.
	for (int i = 0; ids && i < ids->size(); ++i)
		list.emplace_back(comController::getArrayParamInt(types, i), comController::getArrayParamInt(ids, i),
		                  comController::getArrayParamInt(numbers, i));
	return list;
}

std::string Goods::getName(CardName form) const
{
	if (!card)
		return item->name();
	// The form matters for cards only; an item has returned by now.
	return form == presentName ? card->getNamePresent() : card->getName();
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
	KiraIcon::addKiraIcon(getKira(), KiraIcon::forFaces, tree.find(name));
}

Ref<Dictionary> Goods::describe(CardName form) const
{
	const Ref<Dictionary> entry = Dictionary::create();
	entry->set("name", getName(form));
	entry->set("num_countname", getAmount());
	// The key has two meanings: a card's rarity, or an item's picture number. fillSlot tells them
	// apart by "card_id".
	entry->set("gra_id", card ? card->getRarity() : item->gra_id());
	if (card)
		entry->set("card_id", id);
	return entry;
}

Ref<Array> Goods::describe(const std::vector<Goods>& list, CardName form)
{
	const Ref<Array> entries = Array::create();
	// The order is kept, so the first of the list lands in slot 1 of a row.
	for (const Goods& goods : list)
		entries->append(goods.describe(form));
	return entries;
}
