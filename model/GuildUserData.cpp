/*
 * Answers questions about a player from the model's own record, from the pool's latest replies
 * and, for cards, through CardDataOtherPC. Several methods go through virtual getters such as
 * playerID(), role() and decks(), so a subclass that keeps a value elsewhere changes their answers
 * too.
 */
#include "model/GuildUserData.h"

#include "model/CardDataOtherPC.h"
#include "model/CardRules.h"
#include "model/ElapsedTime.h"
#include "model/GuildData.h"

Ref<GuildUserData> GuildUserData::getMyData()
{
	return create(dataPool().getDictionary("pc"));
}

bool GuildUserData::isFriend() const
{
	const Array* friends = dataPool().getArray("friend.friend_list");
	if (!friends)
		return false;
	const std::string id = playerID();
	// The loop ends at the first index that yields no Dictionary.
	for (int i = 0; const auto* row = friends->get<Dictionary>(i); ++i)
		if (getDicString(row, "player_user_id") == id)
			return true;
	return false;
}

std::string GuildUserData::lastUpdateTimeText() const
{
	return getElapsedTimeText(lastUpdateTime());
}

std::string GuildUserData::roleName() const
{
	switch (role()) {
	case leader:
		return "リーダー";
	case subLeader:
		return "サブリーダー";
	// Covers role 0 and every number without a case of its own.
	default:
		return "一般";
	}
}

int GuildUserData::cardAttribute() const
{
	const int attribute = getInt("card_attr");
	return attribute == 0 ? 1 : attribute;
}

int GuildUserData::faceGraiD() const
{
	return CardRules::getCardFaceGraID(cardID());
}

// A deck of {12, 0, 7} gives two cards, from positions 0 and 2. Without decks, or without this
// one, the array is empty, not null.
Ref<Array> GuildUserData::deckAtIndex(int deck) const
{
	const Ref<Array> cards = Array::create();
	const Array* all = decks();
	if (const auto* indices = all ? all->get<Array>(deck) : nullptr)
		for (int position = 0; position < indices->size(); ++position)
			if (getArrayInt(indices, position) > 0)
				cards->append(getCard(deck, position));
	return cards;
}

Ref<CardData> GuildUserData::getCard(int deck, int position) const
{
	// Only the place is passed on; nothing of this record is.
	return CardDataOtherPC::create(deck, position);
}

int GuildUserData::requestGuildTime1() const
{
	const std::string times = dataPool().getString("guild_cond.battle_join_timezone").value_or("");
	LOG_DEBUG("guild_cond.battle_join_timezone=%s", times.c_str());
	return GuildData::getBattleTimes(times)[0];
}

int GuildUserData::requestGuildTime2() const
{
	return GuildData::getBattleTimes(dataPool().getString("guild_cond.battle_join_timezone").value_or(""))[1];
}
