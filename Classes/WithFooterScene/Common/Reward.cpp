/*
 * Builds rewards from a server record and answers questions about their name, amount and pictures.
 * The kind decides whether an id is looked up among the cards or the items, so id and kind have to
 * stay together. Most answers come from a Goods made for that one call; the picture id and the
 * sparkle flag are looked up directly. The describe methods pack the answers into dictionaries for
 * display.
 */
#include "Classes/WithFooterScene/Common/Reward.h"

#include "Classes/WithFooterScene/Common/Goods.h"
#include "util/comController.h"

std::vector<Reward> Reward::listOf(const Dictionary* record)
{
	const Array* const ids = comController::getDictParamArray(record, "item");
	const Array* const amounts = comController::getDictParamArray(record, "item_num");
	const Array* const kinds = comController::getDictParamArray(record, "item_type");
	std::vector<Reward> rewards;
	// The ids set the length. With item [5, 12], item_num [1, 300] and item_type [21, 3] the
	// result is {5, 1, 21}, a card, and {12, 300, 3}, an item. The braces follow the field order
	// id, amount, kind.
	for (int i = 0; ids && i < ids->size(); ++i)
		rewards.push_back({comController::getArrayParamInt(ids, i), comController::getArrayParamInt(amounts, i),
		                   comController::getArrayParamInt(kinds, i)});
	return rewards;
}

std::string Reward::getName(CardName form) const
{
	const Goods goods(kind, id, amount);
	// The form matters for cards alone; an item has the same name in both.
	return goods.card && form == presentName ? goods.card->getNamePresent() : goods.getName();
}

std::string Reward::getCounterWord() const
{
	return Goods(kind, id, amount).getUnit();
}

std::string Reward::getAmountText() const
{
	return Goods(kind, id, amount).getAmount();
}

int Reward::getGraID() const
{
	return isCard() ? CardDataZukan(id).getRarity() : ItemData::createHaveItemData(id)->gra_id();
}

std::string Reward::getIcon() const
{
	return Goods(kind, id, amount).getItemIcon();
}

std::string Reward::getFace() const
{
	return Goods(kind, id, amount).getPicture();
}

int Reward::getKira() const
{
	return isCard() ? CardDataZukan(id).getKiraCard() : 0;
}

Ref<Dictionary> Reward::describe(CardName form) const
{
	const Ref<Dictionary> entry = Dictionary::create();
	entry->set("name", getName(form));
	entry->set("num_countname", getAmountText());
	entry->set("gra_id", getGraID());
	// The key is left out for items, so its presence tells a reader that "gra_id" holds a rarity
	// and not a picture id.
	if (isCard())
		entry->set("card_id", id);
	return entry;
}

Ref<Array> Reward::describe(const std::vector<Reward>& rewards, CardName form)
{
	const Ref<Array> entries = Array::create();
	for (const Reward& reward : rewards)
		entries->append(reward.describe(form));
	return entries;
}
