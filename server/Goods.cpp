/*
 * Does the bookkeeping of a player's goods, presents, ap and level. Purses are fields of "pc",
 * items an array indexed by id, and cards go through server/Cards.h. give and take change the
 * visit's pool at once. Experience runs through reward, which lets refresh derive the level and
 * all that hangs on it, then sends the gifts for the levels gained as presents. sendPlayer
 * refreshes once more before it copies the player into the reply.
 */
#include "server/Goods.h"

#include "server/Cards.h"

#include <algorithm>

namespace server::goods {

namespace {

constexpr int secondsPerPoint = 180;
constexpr std::size_t itemSlots = 110;
constexpr int blossom = 13;

// For a kind without a field of its own this is "", which callers test by its first character;
// such goods are found by id.
const char* getPurse(int kind)
{
	return kind == coin         ? "pc.coin"
	       : kind == friendship ? "pc.friendship_point"
	       : kind == money      ? "pc.real_money_point"
	                            : "";
}

/// The place where the amount stands.
Json& findAmount(Json& pool, int kind, int id)
{
	if (const std::string purse = getPurse(kind); !purse.empty())
		return reach(pool, purse);
	Json& items = reach(pool, "pc.item");
	if (!items.is_array())
		items = Json::array();
	// Filled with zeros to 110 places, or further if the id needs it: id 150 makes 151.
	while (items.size() < std::max(itemSlots, std::size_t(id) + 1))
		items.push_back(0);
	return items[std::size_t(id)];
}

bool isItem(int id)
{
	// For give this also bounds how long findAmount can make the array.
	return id > 0 && id < 1000;
}

int getStart(const World& world, int level)
{
	const Json* const row = world.getRecord("exp_data", level);
	return row ? getInt(*row, "exp") : 0;
}

/// Siege and guild war are each explained once, from a level on; the result screen announces it.
void openLesson(Visit& visit, const std::string& lesson, int level)
{
	const std::string status = "pc." + lesson + "_tutorial_status";
	const bool opens = getInt(visit.pool, status) == 0 && getInt(visit.pool, "pc.level") >= level;
	if (opens)
		reach(visit.pool, status) = 1;
	visit.reply["tutorial"]["is_" + lesson + "_tutorial_started"] = opens ? 1 : 0;
}

} // namespace

int count(const Json& pool, int kind, int id)
{
	if (const std::string purse = getPurse(kind); !purse.empty())
		return getInt(pool, purse);
	return getInt(pool, "pc.item." + std::to_string(id));
}

int give(Visit& visit, int kind, int id, int amount)
{
	if (kind == card) {
		int index = 0;
		// At most 50 cards at once; the index of the last one is returned.
		for (int i = 0; i < std::min(amount, 50); ++i)
			index = cards::add(visit.world, visit.pool, id);
		return index;
	}
	if (kind == experience) {
		reward(visit, amount, 0);
	} else if (*getPurse(kind) || isItem(id)) {
		// Before the amount changes, because countGathered falls back on what is held. With 30
		// held and nothing noted, 5 more make 35; afterwards it would count 40.
		if (!*getPurse(kind) && id == blossom)
			visit.notes["gathered"] = countGathered(visit) + amount;
		Json& held = findAmount(visit.pool, kind, id);
		// Added in 64 bits, so that the sum can't overflow before it is capped.
		held = std::min<std::int64_t>((held.is_number() ? held.get<std::int64_t>() : 0) + amount, 999999999);
	}
	return 0;
}

int countGathered(const Visit& visit)
{
	const Json* const gathered = find(visit.notes, "gathered");
	return gathered && gathered->is_number() ? gathered->get<int>() : count(visit.pool, item, blossom);
}

void take(Visit& visit, int kind, int id, int amount, int code)
{
	const int held = count(visit.pool, kind, id);
	// A negative amount would add instead of take. The code is the caller's, so that he decides
	// what the client sees.
	if (amount < 0 || held < amount)
		throw Refusal{code, "確認", getName(visit.world, kind, id) + "が足りません。"};
	if (amount == 0)
		return;
	if (!*getPurse(kind) && id == blossom)
		visit.notes["gathered"] = countGathered(visit); // what he spends was gathered all the same
	findAmount(visit.pool, kind, id) = held - amount;
	// This field must not exceed what is left. With 100 held and 40 in it, taking 50 leaves it at
	// 40, taking 70 lowers it to 30.
	if (kind == money)
		visit.pool["pc"]["real_money_point_cost"] =
		    std::min(getInt(visit.pool, "pc.real_money_point_cost"), held - amount);
}

std::string getName(const World& world, int kind, int id)
{
	// A purse has its record in item_data under its kind, so its id doesn't matter.
	const Json* const record =
	    kind == card ? world.getRecord("card_data", id) : world.getRecord("item_data", *getPurse(kind) ? kind : id);
	return record ? getText(*record, "name") : "アイテム";
}

std::string describe(const World& world, int kind, int id, int amount)
{
	std::string digits = std::to_string(amount);
	// Goes from the right in threes: 1234567 gets commas at 4 and 1 and reads 1,234,567. With a
	// minus sign the loop stops one place earlier, so that -100 doesn't become -,100.
	for (int at = int(digits.size()) - 3; at > (amount < 0); at -= 3)
		digits.insert(std::size_t(at), ",");
	return getName(world, kind, id) + " ×" + digits;
}

void sendPresent(Visit& visit, int kind, int id, int amount, const std::string& reason)
{
	Json& list = reach(visit.pool, "present.present_list");
	const int number = getInt(visit.notes, "presents") + 1;
	visit.notes["presents"] = number;
	const std::string text = describe(visit.world, kind, id, amount);
	list[std::to_string(number)] = {{"presentrec_id", std::to_string(number)},
	                                {"type", kind},
	                                {"card_id", kind == card ? id : 0},
	                                {"present_id", *getPurse(kind) ? kind : id},
	                                {"present_num", amount},
	                                {"present_text", text},
	                                {"cause_text", reason},
	                                {"create_time", visit.now},
	                                {"message_code", 0}};
	while (list.size() > mostPresents)
		list.erase(list.begin());
	visit.pool["present"]["available_num"] = list.size();
}

void sendPresents(Visit& visit, const Json& reward, const std::string& reason)
{
	// Three arrays side by side: entry i of each makes one present.
	for (std::size_t i = 0; i < reward["item"].size(); ++i)
		sendPresent(visit, reward["item_type"][i], reward["item"][i], reward["item_num"][i], reason);
}

void payRank(Visit& visit, const Json& rewards, int rank, const std::string& reason)
{
	// Both ends belong to the range, and a rank that lies in several is paid for each.
	for (const Json& reward : rewards)
		if (rank >= getInt(reward, "rank_min") && rank <= getInt(reward, "rank_max"))
			sendPresents(visit, reward, reason);
}

int getAp(const Json& pool, std::int64_t now)
{
	// ap_time is the moment at which the ap would have been 0, so they grow without being written:
	// 1,900 seconds later there are 10.
	const std::int64_t passed = now - getTime(pool, "pc.ap_time");
	return int(std::clamp<std::int64_t>(passed / secondsPerPoint, 0, getInt(pool, "pc.ap_max")));
}

void setAp(Visit& visit, int points)
{
	Json& pc = visit.pool["pc"];
	const int now = getAp(visit.pool, visit.now), most = getInt(pc, "ap_max");
	// What has passed of the next point isn't lost.
	const std::int64_t rest = now < most ? (visit.now - pc["ap_time"].get<std::int64_t>()) % secondsPerPoint : 0;
	pc["ap"] = std::clamp(points, 0, most);
	pc["ap_time"] = visit.now - std::int64_t(getInt(pc, "ap")) * secondsPerPoint - rest;
}

void reward(Visit& visit, int gained, int coins)
{
	Json& pc = visit.pool["pc"];
	auto note = [&](const char* when) {
		Json& levelUp = reach(visit.reply, "level_up");
		for (const char* key : {"level", "exp", "coin", "ap_max", "deck_cost_max"})
			levelUp[std::string(when) + "_" + key] = getInt(pc, key);
	};
	note("before");
	pc["exp"] = getInt(pc, "exp") + gained;
	pc["coin"] = getInt(pc, "coin") + coins;
	const int before = getInt(pc, "level");
	// Raises the level and ap_max, so it has to run before the ap are filled up and before the
	// "after" values are noted.
	refresh(visit);
	if (getInt(pc, "level") > before)
		setAp(visit, getInt(pc, "ap_max"));
	// Several levels at once bring the gift of each.
	for (int level = before + 1; level <= getInt(pc, "level"); ++level)
		if (const Json* const gift = find(visit.world.getRaw("spoils"), "levels." + std::to_string(level)))
			sendPresent(visit, getInt(*gift, "type"), getInt(*gift, "id"), getInt(*gift, "vol"), "レベル報酬");
	note("after");
	openLesson(visit, "castle", 10);
	openLesson(visit, "dorvel", 13);
	visit.reply["level_up"]["exp_gain"] = gained;
}

void refresh(Visit& visit)
{
	Json& pc = visit.pool["pc"];
	const int exp = getInt(pc, "exp");
	int level = std::max(1, getInt(pc, "level"));
	// Climbs as far as the experience reaches and stops at the last level that has a record. It
	// doesn't lower a level.
	while (visit.world.getRecord("exp_data", level + 1) && getStart(visit.world, level + 1) <= exp)
		++level;
	constexpr int skillPointsALevel = 10, skillsFrom = 12;
	// Needs the old level, so it stands before the new one is stored: from 3 to 5 brings 20
	// points. A second refresh adds none.
	pc["direct_point"] = getInt(pc, "direct_point") + (level - std::max(1, getInt(pc, "level"))) * skillPointsALevel;
	if (level >= skillsFrom && getInt(pc, "direct_tutorial_status") == 0)
		pc["direct_tutorial_status"] = 1;
	pc["level"] = level;
	const int from = getStart(visit.world, level), to = getStart(visit.world, level + 1);
	// With a level from 100 to 300 and 150 gained, 150 are left and 25 percent done. At the last
	// level getStart gives 0 for the next, and both become 0.
	pc["exp_left_to_next_level"] = std::max(0, to - exp);
	pc["exp_percentage_to_next_level"] = to > from ? (exp - from) * 100 / (to - from) : 0;
	if (const Json* const row = visit.world.getRecord("exp_data", level)) {
		pc["ap_max"] = getInt(*row, "ap");
		pc["deck_cost_max"] = getInt(*row, "cost");
	}
	// After ap_max, which limits it.
	pc["ap"] = getAp(visit.pool, visit.now);
	const int leader = getInt(pc, "deck." + std::to_string(getInt(pc, "current_deck")) + ".0");
	if (const Json* const card = cards::find(visit.pool, leader)) {
		const Json* const kind = visit.world.getRecord("card_data", getInt(*card, "card_id"));
		pc["leader_card_info"] = {
		    {"card", {{"face_gra_id", getInt(*card, "gra_id")}, {"kira_card", kind ? getInt(*kind, "kira_card") : 0}}}};
	}
}

void sendPlayer(Visit& visit)
{
	refresh(visit);
	Json& to = reach(visit.reply, "pc");
	// Of the tables in "pc" just these three go along; others, such as the decks, are left out.
	for (const auto& [key, value] : visit.pool["pc"].items())
		if (value.is_primitive() || key == "item" || key == "flag" || key == "leader_card_info")
			to[key] = value;
	const std::int64_t full =
	    getTime(visit.pool, "pc.ap_time") + std::int64_t(getInt(visit.pool, "pc.ap_max")) * secondsPerPoint;
	visit.reply["ap_full_recover_time"] = full > visit.now ? full : 0; // the client reminds the player then
	if (find(visit.pool, "present"))
		reach(visit.reply, "present.available_num") = getInt(visit.pool, "present.available_num");
}

} // namespace server::goods
