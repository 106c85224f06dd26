/*
 * Builds cards from their master records and keeps the values that depend on each other in step.
 * Total experience decides the level, and the level decides stats and the progress shown, which
 * one helper writes for new and grown cards alike. Adding or removing a card ends with a new count
 * of the table. Power, worth and price are worked out from a card without changing it.
 */
#include "server/Cards.h"

#include <algorithm>

namespace server::cards {

namespace {

// Reads "lvl", "total_exp" and "level_max" from the card, so these must be set before. At the
// highest level "next_level_exp" is 0.
void setStats(const Json& kind, Json& card)
{
	const int level = getInt(card, "lvl");
	for (const auto& [key, from] :
	     {std::pair<const char*, std::string>{"atk", "attack_power"}, {"def", "defense_power"}, {"hp", "hp"}})
		card[key] = getInt(kind, from + "_base_value") + getInt(kind, from + "_level_value") * level;
	card["exp"] = getInt(card, "total_exp") - getExperience(level);
	card["next_level_exp"] = level < getInt(card, "level_max") ? getExperience(level + 1) - getExperience(level) : 0;
}

} // namespace

int getExperience(int level)
{
	// Level 1 begins with 0, level 2 with 60, level 3 with 180: each step costs 60 times the level
	// that is left.
	return 30 * level * (level - 1);
}

Json make(const World& world, int index, int kind, int level, int skillLevel)
{
	const Json* const record = world.getRecord("card_data", kind);
	if (!record)
		return nullptr;
	Json card = {{"id", index}, {"card_id", kind}};
	for (const char* key : {"name", "cost", "level_max", "rarity", "rank", "gra_id", "attribute", "card_exp",
	                        "card_type", "sell_price", "evolution_id", "passive_id", "passive_type"})
		if (const auto value = record->find(key); value != record->end())
			card[key] = *value;
	// The inner maximum keeps the upper bound from falling below the lower one, which `std::clamp`
	// doesn't allow.
	card["lvl"] = std::clamp(level, 1, std::max(1, getInt(*record, "level_max")));
	card["total_exp"] = getExperience(getInt(card, "lvl"));
	card["favorite"] = 0;
	card["date"] = 0;
	card["mix_only_flag"] = 0;
	card["active_id"] = Json::array({getInt(*record, "active_id")});
	card["active_id_lvl"] = Json::array({skillLevel});
	card["passive_id_lvl"] = {skillLevel, 1, 1};
	card["passive_id_mix"] = {0, 0, 0};
	// The levels above are set as asked; this cuts them to what each skill has.
	limitSkills(world, card);
	setStats(*record, card);
	return card;
}

int getLastSkillLevel(const World& world, const char* table, int skill)
{
	const Json* const record = world.getRecord(table, skill);
	// Never below 1, so it can serve as the upper bound of a clamp that starts at 1.
	return std::max(1, record ? getInt(*record, "mortal_max_lvl") : 1);
}

void limitSkills(const World& world, Json& card)
{
	const auto limit = [&](const char* table, const std::string& key) {
		for (std::size_t slot = 0; slot < card[key].size(); ++slot) {
			// Skills and levels are parallel lists: each slot of "passive_id" needs a number in
			// the same slot of "passive_id_lvl".
			Json& level = card[key + "_lvl"][slot];
			level = std::clamp(level.get<int>(), 1, getLastSkillLevel(world, table, card[key][slot]));
		}
	};
	limit("active_skill_data", "active_id");
	limit("passive_skill_data", "passive_id");
}

int add(const World& world, Json& pool, int kind, int level, int skillLevel)
{
	Json& table = reach(pool, "pc.cards");
	int index = 1;
	// One more than the highest index: cards 1, 2 and 7 give 8. Counting from 1 leaves 0 free as
	// the answer for an unknown kind.
	for (const auto& [key, card] : table.items())
		index = std::max(index, getInt(card, "id") + 1);
	Json card = make(world, index, kind, level, skillLevel);
	if (card.is_null())
		return 0;
	card["date"] = index; // lists only sort by it
	if (const int flag = getInt(*world.getRecord("card_data", kind), "flag_id"); flag > 0) {
		Json& flags = reach(pool, "pc.flag");
		if (!flags.is_array())
			flags = Json::array();
		// The list is indexed by the flag itself, so flag 5 needs six entries.
		while (int(flags.size()) <= flag)
			flags.push_back(0);
		flags[std::size_t(flag)] = 1;
		// Counted anew, so that a second card with the same flag doesn't raise it.
		reach(pool, "pc.zukan_flag_count") = std::count(flags.begin(), flags.end(), Json(1));
	}
	table[std::to_string(index)] = std::move(card);
	count(pool);
	return index;
}

int getPower(const World& world, const Json& card)
{
	const Json* const kind = world.getRecord("card_data", getInt(card, "card_id"));
	// Also keeps the division by "attack_speed" below from meeting a zero.
	if (!kind || getInt(*kind, "attack_speed") <= 0)
		return 0;
	// The result is cut to a whole number, so the order of the steps and the changes between float
	// and double can decide its last digit. Rearranging them may part it from the client's.
	const float seek = float(getInt(*kind, "seek_range_type")), far = seek <= 2 ? 1.f : 0.66f;
	const float pace = getInt(*kind, "speed_type") == 0 ? float(104.0 - getInt(*kind, "move_speed") / 100.0) : 90.f;
	const float area = getInt(*kind, "attack_area") == 0 ? 0.01f : 0.007f;
	const float troops = float(getInt(card, "hp") * 100.0 / (100.0 - seek * 10.0) * 100.0 / pace * 0.5);
	const float attack = float(getInt(card, "atk") * 30.0 / getInt(*kind, "attack_speed") / area / far / (seek + 99.f));
	const float defense = float(getInt(card, "def") * 100.0 / pace * 100.0 / (115.0 - seek * 15.0) * 0.75);

	const auto assess = [&](const char* table, const std::string& key, const std::string& slot) {
		const Json* const skill = world.getRecord(table, getInt(card, key + slot));
		return skill ? float(getInt(*skill, "assessment") * getInt(card, key + "_lvl" + slot)) : 0.f;
	};
	float passive = 0;
	for (const std::string slot : {".0", ".1", ".2"})
		if (getInt(card, "passive_id" + slot) > 1)
			passive += assess("passive_skill_data", "passive_id", slot);
	// Assessments times levels count in parts of 100000: a sum of 5000 raises the power by 5
	// percent.
	const float skills = (assess("active_skill_data", "active_id", ".0") + 100000.f + passive) / 100000.f;
	return int((troops + attack + defense) * skills);
}

Json* find(Json& pool, int index)
{
	// The cast is sound because `pool` itself isn't const here. The qualified name is needed, as
	// this function hides the other `find`.
	return const_cast<Json*>(server::find(pool, "pc.cards." + std::to_string(index)));
}

bool isInDeck(const Json& pool, int index)
{
	// Looks through all decks, not only the current one.
	if (const Json* const decks = server::find(pool, "pc.deck"))
		for (const Json& deck : *decks)
			if (std::find(deck.begin(), deck.end(), Json(index)) != deck.end())
				return true;
	return false;
}

void remove(Json& pool, int index)
{
	// Decks are left as they are, so an index that still stands in one would point to nothing;
	// `isInDeck` tells beforehand.
	reach(pool, "pc.cards").erase(std::to_string(index));
	count(pool);
}

void count(Json& pool)
{
	int warlords = 0, others = 0;
	for (const Json& card : reach(pool, "pc.cards"))
		++(getInt(card, "card_type") == 0 ? warlords : others);
	pool["pc"]["card_num"] = warlords;
	pool["pc"]["card_mix_num"] = others;
}

void grow(const World& world, Json& card, int experience)
{
	const Json* const kind = world.getRecord("card_data", getInt(card, "card_id"));
	if (!kind)
		return;
	const int most = getInt(card, "level_max");
	// Experience beyond the start of the highest level is lost.
	const int total = std::min(getInt(card, "total_exp") + experience, getExperience(most));
	int level = getInt(card, "lvl");
	// One gain may pass several levels: 200 for a new card passes 60 and 180 but not 360, which
	// makes level 3 with 20 towards the next.
	while (level < most && getExperience(level + 1) <= total)
		++level;
	card["total_exp"] = total;
	card["lvl"] = level;
	setStats(*kind, card);
}

int getWorth(const Json& card)
{
	return getInt(card, "card_exp") + getInt(card, "total_exp") / 100;
}

int getPrice(const Json& card)
{
	const int skill = std::max(1, getInt(card, "active_id_lvl.0"));
	// A percentage of the base price: skill 1 at level 1 gives 20 + 5 + 75 = 100, skill 3 at level
	// 10 gives 185, so 200 coins become 370.
	return getInt(card, "sell_price") * (20 * skill + 5 * getInt(card, "lvl") + 75) / 100;
}

} // namespace server::cards
