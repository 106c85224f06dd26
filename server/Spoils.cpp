/*
 * Draws the rewards of a quest once and pays them out later from the notes. offer puts the same
 * list into the reply and under "spoils" in the battle's notes; book reads it there and draws
 * nothing, so the player gets what he was shown. The notes must hold the battle's id before offer
 * runs, as it seeds the draw.
 */
#include "server/Spoils.h"

#include "server/Goods.h"

#include <random>

namespace server::spoils {

namespace {

/// Null when no warlord has that rarity.
Json chooseCard(const Visit& visit, int rarity, std::mt19937& chance)
{
	std::vector<const Json*> kinds;
	for (const Json& kind : visit.world.getTable("card_data"))
		if (getInt(kind, "rank") == 1 && getInt(kind, "rarity") == rarity && getInt(kind, "card_type") == 0)
			kinds.push_back(&kind);
	// Without this the remainder below would divide by zero.
	if (kinds.empty())
		return nullptr;
	const Json& kind = *kinds[chance() % kinds.size()];
	const bool isKnown = getInt(visit.pool, "pc.flag." + std::to_string(getInt(kind, "flag_id"))) != 0;
	return {{"type", goods::card}, {"id", kind["ID"]}, {"vol", 1}, {"new_fg", isKnown ? 0 : 1}};
}

} // namespace

void offer(Visit& visit, const Json& quest, bool isFirstWin)
{
	const Json& table = visit.world.getRaw("spoils");
	const int number = getInt(visit.notes, "battle.id");
	// Battle 12 of quest 345 gives the seed 120345, so the same battle draws the same rewards
	// again.
	std::mt19937 chance(unsigned(number * 10000 + getInt(quest, "ID")));
	Json rewards = isFirstWin ? table.value("first_win", Json::array()) : Json::array();
	for (const Json& row : table.value("loot", Json::array())) {
		// The draw lies in 0 to 99, so 100 percent always passes and 0 never does. A row above the
		// quest's power is skipped before it uses up a number.
		if (getInt(quest, "power") < getInt(row, "power") || int(chance() % 100) >= getInt(row, "percent"))
			continue;
		const Json reward = row.contains("rarity") ? chooseCard(visit, getInt(row, "rarity"), chance)
		                                           : pick(row, {"type", "id", "vol"});
		if (!reward.is_null())
			rewards.push_back(reward);
	}
	Json& battle = visit.reply["#battle"];
	battle["reward"]["items"] = rewards;
	battle["review_disp_flag"] = isFirstWin && getInt(quest, "power") == getInt(table, "review_at_power") ? 1 : 0;
	for (const Json& reward : rewards)
		visit.notes["battle"]["spoils"].push_back(reward);
}

void book(Visit& visit, const Json& quest, const Json& fought)
{
	int experience = getInt(fought, "experience") + getInt(quest, "clear_EXP");
	int coins = getInt(fought, "coins") + getInt(quest, "clear_coin");
	for (const Json& spoil : fought.value("spoils", Json::array())) {
		const int kind = getInt(spoil, "type"), id = getInt(spoil, "id"), amount = getInt(spoil, "vol");
		if (kind == goods::experience)
			experience += amount;
		else if (kind == goods::coin)
			coins += amount;
		else if (goods::give(visit, kind, id, amount) != 0)
			visit.send("pc.cards");
	}
	// Experience and coins are booked as one sum.
	goods::reward(visit, experience, coins);
}

} // namespace server::spoils
