/*
 * Looks up kinds of card in the master table and counts how far the picture book is filled. The
 * constructor and `setID` store the master record, which most getters read, along with the card id
 * in `cardIndex_`. The static functions need no view and read the pool at each call.
 */
#include "model/CardDataZukan.h"

#include "net/QVDataPool.h"
#include "util/comController.h"

CardDataZukan::CardDataZukan(int card)
{
	stCardData_ = findRecord("st.card_data", card);
	cardIndex_ = master("ID");
}

void CardDataZukan::setID(int card, bool)
{
	// The record is looked up anew whatever the second argument says.
	cardIndex_ = card;
	stCardData_ = findRecord("st.card_data", card);
}

int CardDataZukan::getCardID() const
{
	return getInt(findRecord("st.card_data", cardIndex_), "ID");
}

std::string CardDataZukan::getNameAndRarity() const
{
	static constexpr const char* marks[] = {"", "(N)", "(R)", "(SR)", "(SSR)", "(LE)"};
	const int rarity = getRarity();
	// The range check guards the array: 4 gives "(SSR)", while 0 or 6 adds nothing.
	return getName() + (rarity >= 1 && rarity <= 5 ? marks[rarity] : "");
}

Dictionary* CardDataZukan::getZukanDataAll()
{
	return dataPool().getDictionary("st.card_data");
}

int CardDataZukan::getZukanNum(int& total)
{
	total = 0;
	int collected = 0;
	const Array* flags = dataPool().getArray("pc.flag");
	if (const Dictionary* kinds = getZukanDataAll())
		for (auto entry : *kinds) {
			const auto* record = as<Dictionary>(entry.value);
			const int flag = getInt(record, "flag_id");
			if (flag > 0 && getInt(record, "card_type") == warlord) {
				++total;
				// `flag_id` is the index into `pc.flag`. Of three warlords with flags 0, 5 and 7,
				// where just entry 5 is set, `total` becomes 2 and the result 1.
				collected += getInt(flags, flag) > 0;
			}
		}
	return collected;
}

int CardDataZukan::getZukanRank()
{
	return comController::getDictParamInt(dataPool().getPoolDictionary(), "pc", "zukan_rank");
}

int CardDataZukan::getZukanFlagCount()
{
	return comController::getDictParamInt(dataPool().getPoolDictionary(), "pc", "zukan_flag_count");
}

int CardDataZukan::getZukanNextCount()
{
	return comController::getDictParamInt(dataPool().getPoolDictionary(), "zukan", "next_flag_count");
}
