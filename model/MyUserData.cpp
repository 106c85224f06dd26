/*
 * Computes what the player's own record doesn't state outright: guild name, deck cards, regained
 * action points and amounts owned. The guild comes from GuildData and the decks from DeckData, not
 * from this record.
 */
#include "model/MyUserData.h"

#include "model/CardData.h"
#include "model/DeckData.h"
#include "model/GuildData.h"
#include "net/ZKNetConnection.h"

namespace {
/// What an amount is an amount of. The other types have none that the client knows.
enum ItemType { coins = 1, friendshipPoints = 6, premiumCurrency = 7 };
constexpr int typesWithoutAmount[] = {3, 4, 5, 8};
} // namespace

Ref<MyUserData> MyUserData::getMyData()
{
	return create(dataPool().getDictionary("pc"));
}

std::string MyUserData::guildName() const
{
	const Ref<GuildData> guild = GuildData::getCurrent();
	return guild ? guild->name() : "";
}

Ref<Array> MyUserData::deckAtIndex(int deck) const
{
	constexpr int positions = 5;
	const DeckData data(deck);
	const Ref<Array> cards = Array::create();
	// Places without a positive card number are skipped, so the result may be shorter than five.
	for (int position = 0; position < positions; ++position)
		if (const int cardIndex = data.getCardID(position); cardIndex > 0)
			cards->append(CardData::create(cardIndex));
	return cards;
}

int MyUserData::calcApNow() const
{
	// With 1000 seconds since apTime() this is 5 points; the next line holds it between 0 and
	// apMax(), so a time in the future gives 0.
	const std::int64_t regained = (ZKNetConnection::getCurrentTime() - apTime()) / secondsForPoint;
	return int(std::max<std::int64_t>(std::min<std::int64_t>(regained, apMax()), 0));
}

int MyUserData::haveItemNum(int itemID, int type) const
{
	switch (type) {
	case coins:
		return coin();
	case friendshipPoints:
		return friendship_point();
	case premiumCurrency:
		return money();
	default:
		// Every type left over, 2 included, counts as an item and is looked up by id.
		if (std::ranges::count(typesWithoutAmount, type) > 0)
			return 0;
		LOG_DEBUG("MyUserData::haveItemNum item_id:%d,item_type:%d", itemID, type);
		return getArrayInt(item(), itemID);
	}
}
