/*
 * Runs the sieges: hands out castles, takes the player's battles against them, pays points and
 * rewards, and keeps a history. Castles in progress lie in the notes under "castles", finished
 * ones under "sieges", and tidy() carries them from the first to the second. A battle spans two
 * requests: attack() stores the castle's id and boon with the battle, and endAttack() gets them
 * back and books the damage. Sample players' attacks run through the same strike() as the
 * player's. endSiegeWeek() closes the ranking and leaves a flag that the next top page may use up.
 */
#include "server/Battle.h"
#include "server/Calendar.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"
#include "server/Rankings.h"
#include "server/Results.h"

#include <algorithm>
#include <ctime>

namespace server::families {

namespace {

constexpr int runtime = 2 * 3600; // seconds until a castle is gone
// Values of "slay_status": slain when the strength is used up, gone when the time ran out first.
// tidy() writes both, endAttack() already writes slain, and thank() accepts slain alone.
constexpr int slain = 1, gone = 2;
constexpr std::size_t longestHistory = 20;
// The order counts: setRange() compares these as numbers, so a higher value must mean a wider
// circle.
enum Range { onlyFinder, finderGuild, everyone }; // "relief_fg"

std::string getPlayerID(const Visit& visit)
{
	return getText(visit.pool, "pc.id");
}

/// A newcomer is let in early, by the lesson on castles.
bool isLevelReached(const Visit& visit)
{
	return getInt(visit.pool, "pc.level") >= getInt(visit.world.getRaw("siege"), "least_level") ||
	       getInt(visit.pool, "pc.castle_tutorial_status") != 0;
}

/// The castles under siege stand in the notes, "castles", by id.
Json& getCastle(Visit& visit, const std::string& id)
{
	Json& castles = reach(visit.notes, "castles");
	// Checked before the access below, because operator[] would add an empty castle under an
	// unknown id, and it would then turn up in the lists.
	if (!castles.contains(id))
		visit.refuse("この城の攻城戦は、もう終わっています。");
	return castles[id];
}

/// A castle at rest, from content/server/siege.json.
Json& findCastle(Visit& visit, const std::string& finder, int rarity, int kindNumber)
{
	const Json& kinds = visit.world.getRaw("siege").at("castles");
	// The counter is raised first, so the first castle is "1". It counts castles that setUp()
	// makes as well as those found after quests.
	const int number = getInt(visit.notes, "found") + 1;
	visit.notes["found"] = number;
	// The remainder lets any count choose a kind: with 3 kinds, number 7 takes the one at index 1.
	const Json& kind = kinds.at(std::size_t(kindNumber) % kinds.size());
	// Half the player's level plus 0 to 3, by the castle's number. Level 41 and number 6 give 20 +
	// 2 = 22, and with rarity 1 a strength of 22 * 9000 * 2 = 396000. The lower bound keeps a
	// beginner's castle from having level and strength 0.
	const int level = std::max(1, getInt(visit.pool, "pc.level") / 2 + number % 4), hp = level * 9000 * (1 + rarity);
	Json& castle = visit.notes["castles"][std::to_string(number)];
	castle = visit.world.makeRow("castle", {{"id", std::to_string(number)},
	                                        {"pc_id", finder},
	                                        {"limit_time", visit.now + runtime},
	                                        {"hp", hp},
	                                        {"attackers", Json::object()},
	                                        {"rarerity", rarity}});
	// The kind's own values go in first and the computed ones after them, so level, rarity and
	// points from here win over those of the content.
	Json& boss = castle["raid_boss_data"];
	boss = visit.world.makeRow("castle_boss", kind);
	boss.update(Json{{"level", level}, {"rarerity", rarity}, {"point", level * 100}});
	// This "hp" stays at full strength for good, while the castle's own "hp" sinks with each
	// strike. addAttacker() and showPast() need the full one.
	castle["raid_boss_unit"] = {{"hp", hp}, {"attribute", kind["attribute"]}, {"defense_power", level * 60}};
	return castle;
}

/// What damage is worth, as the result screen works it out.
std::int64_t getPoints(const Visit& visit, const Json& castle, std::int64_t damage)
{
	const Json& war = visit.world.getRaw("war");
	// Multiplies before it divides, so just the last fraction is lost, and in 64 bits because
	// damage is. With damage 3000, rate 2 and parameters 3 and 2 that is 18000 / 2 = 9000. The
	// lower bound of 1 prevents a division by zero.
	return damage * getInt(castle, "raid_boss_data.damage_rate") * getInt(war, "tuning_parameter.30.value") /
	       std::max(1, getInt(war, "tuning_parameter.31.value"));
}

void addCombo(Json& castle)
{
	// The third strike brings 15 percent, and from the tenth on it stays at 50. The count belongs
	// to the castle, so strikes of all its attackers add to it.
	constexpr int percentEach = 5, mostPercent = 50;
	castle["combo_count"] = getInt(castle, "combo_count") + 1;
	castle["combo_attack_rate"] = std::min(getInt(castle, "combo_count") * percentEach, mostPercent);
}

/// Books somebody's battles, and answers their points: those of the damage, raised by the boon's percent, and the
/// castle's own for who makes it fall.
std::int64_t strike(const Visit& visit, Json& castle, const std::string& id, int wanted, int battles, int boon)
{
	// A negative damage counts as 0 and one above the rest is cut to the rest, so the strength
	// can't fall below 0.
	const int hp = getInt(castle, "hp"), damage = std::clamp(wanted, 0, hp);
	// The boon raises the damage's points alone: 1000 with a boon of 20 become 1200, and the
	// castle's points are added afterwards. Without the test for damage above 0, a strike at a
	// castle that already lies at 0 would be paid for its fall again.
	const std::int64_t points = getPoints(visit, castle, damage) * (100 + boon) / 100 +
	                            (damage > 0 && damage == hp ? getInt(castle, "raid_boss_data.point") : 0);
	castle["hp"] = hp - damage;
	castle["last"] = id;
	// The old sums are read before the assignment replaces them. From here on hasFought() is true
	// for this id, even if the battle did no damage.
	Json& share = castle["attackers"][id];
	share = {{"damage", getInt(share, "damage") + damage},
	         {"points", getInt(share, "points") + points},
	         {"battles", getInt(share, "battles") + battles}};
	addCombo(castle);
	return points;
}

/// A sample player's attacks, which take that share of the castle's strength.
void addAttacker(const Visit& visit, Json& castle, const std::string& id, int percent)
{
	constexpr int percentABattle = 12;
	// Takes the share of the full strength, not of the rest. At 396000 and 30 percent that is 3960
	// * 30 = 118800, booked as 1 + 30 / 12 = 3 battles. Dividing first keeps the product small.
	// Should the shares of a castle exceed 100 percent together, strike() cuts the last ones.
	strike(visit, castle, id, getInt(castle, "raid_boss_unit.hp") / 100 * percent, 1 + percent / percentABattle, 0);
}

/// A castle as a row of siege.json describes it: "finder" ("" is the player), "kind", "rare", and "attackers" with
/// their shares in percent.
Json& setUp(Visit& visit, const Json& row)
{
	const auto getID = [&](const std::string& id) { return id.empty() ? getPlayerID(visit) : id; };
	Json& castle = findCastle(visit, getID(getText(row, "finder")), getInt(row, "rare"), getInt(row, "kind"));
	// Another guild's castle can only be in his list when it is open to all.
	const bool isOfHisGuild = getText(people::getRow(visit, castle["pc_id"]), "guild_id") == people::getOwnGuild(visit);
	// Two empty guild ids are equal as well, so when neither he nor the finder has a guild, the
	// row's range counts.
	castle["relief_fg"] = isOfHisGuild ? getInt(row, "range") : everyone;
	// Each entry is a pair of id and percent. They strike in the order of the list, so the final
	// one is left as the castle's "last", the name that the history shows.
	for (const Json& attacker : row.value("attackers", Json::array()))
		addAttacker(visit, castle, getID(attacker.at(0)), attacker.at(1));
	return castle;
}

bool hasFought(const Visit& visit, const Json& castle)
{
	return find(castle, "attackers." + getPlayerID(visit)) != nullptr;
}

/// The castle as detail, panel and member list read it.
Json show(const Visit& visit, const Json& castle)
{
	// Works on a copy, as the raw "attackers" must stay in the notes but are sent in another form,
	// as "battle_list".
	Json shown = castle;
	shown.erase("attackers");
	const Json finder = people::getRow(visit, getText(castle, "pc_id"));
	shown["pc_name"] = getText(finder, "player_name");
	shown["guild_id"] = getText(finder, "guild_id");
	shown["guild_name"] = getText(finder, "guild_name");
	shown["face_gra_id"] = shown["card_id"] = getInt(finder, "card_id");
	// 1 as long as the player hasn't fought here, which is also when attack() asks no points of
	// him. endAttack() overwrites it with another meaning.
	shown["first_attack_flag"] = hasFought(visit, castle) ? 0 : 1;

	std::vector<Json> fighters;
	Json ids = Json::object();
	for (const auto& [id, share] : castle["attackers"].items()) {
		const Json who = people::getRow(visit, id);
		// An attacker without a row is missing from both the list and the ids, but his damage
		// stays taken off the castle.
		if (who.is_null())
			continue;
		// The ids are keys of an object that is sent as text, such as {"a":1,"b":1}.
		ids[id] = 1;
		fighters.push_back(visit.world.makeRow("besieger", {{"id", id},
		                                                    {"name", who["player_name"]},
		                                                    {"level", who["player_level"]},
		                                                    {"guild_id", who["guild_id"]},
		                                                    {"guild_name", who["guild_name"]},
		                                                    {"deck_combat", who["deck_total_power"]},
		                                                    {"card_id", who["card_id"]},
		                                                    {"card_gra_id", who["card_id"]},
		                                                    {"card_level", who["card_lvl"]},
		                                                    {"rank", who["card_rank"]},
		                                                    {"rarity", who["card_rarity"]},
		                                                    {"damage", share["damage"]},
		                                                    {"total_score", getInt(share, "points")},
		                                                    {"battle_count", share["battles"]}}));
	}
	// The greatest damage comes first. Attackers with equal damage keep the order in which they
	// stand in the castle.
	std::ranges::stable_sort(fighters, std::greater(), [](const Json& each) { return getInt(each, "damage"); });
	shown["battle_list"] = fighters;
	shown["pc_list_json"] = ids.dump();
	return shown;
}

/// A castle of the history, with the one who struck last.
Json showPast(const Visit& visit, const Json& castle)
{
	const Json last = people::getRow(visit, getText(castle, "last"));
	// "ended" is written by tidy(), so this function needs a castle from the history, not one
	// still in progress.
	const auto ended = std::time_t(castle["ended"].get<std::int64_t>());
	std::tm local{};
	// A date like "05/07 21:30" takes 11 characters and the closing zero, which fits.
	char date[16];
	std::strftime(date, sizeof date, "%m/%d %H:%M", localtime_r(&ended, &local));

	Json row = pick(castle, {"id", "combo_count", "slay_status", "raid_boss_data", "raid_boss_unit"});
	// The update comes after pick(), and "hp" is the full strength here, not what was left.
	// "raid_score" is the sum of all points that the last striker has made at this castle.
	row.update(Json{{"raidbattle_id", castle["id"]},
	                {"pc_id", getText(last, "player_user_id")},
	                {"pc_name", getText(last, "player_name")},
	                {"leader_card_id", getInt(last, "card_id")},
	                {"find_pc_id", castle["pc_id"]},
	                {"find_pc_name", getText(people::getRow(visit, getText(castle, "pc_id")), "player_name")},
	                {"raid_score", getInt(castle, "attackers." + getText(castle, "last") + ".points")},
	                {"date", date},
	                {"hp", castle["raid_boss_unit"]["hp"]},
	                // Nobody thanks himself.
	                {"is_thanked", castle.value("last", "") == getPlayerID(visit) ? 1 : getInt(castle, "is_thanked")}});
	return row;
}

/// Castles that have fallen, or whose time is over, go into the history: "sieges" in the notes, the newest first.
void tidy(Visit& visit)
{
	Json& castles = reach(visit.notes, "castles");
	Json& history = reach(visit.notes, "sieges");
	// insert() and the cut at the end need an array, also for a player who has no history yet.
	if (!history.is_array())
		history = Json::array();
	for (auto castle = castles.begin(); castle != castles.end();) {
		// Strength is looked at before time, so a castle that has fallen counts as slain even if
		// its time is over by now.
		const bool isSlain = getInt(*castle, "hp") <= 0;
		const auto limit = (*castle)["limit_time"].get<std::int64_t>();
		// At exactly the limit the castle is over, the same border as in getOpenCastle().
		if (!isSlain && limit > visit.now) {
			++castle;
			continue;
		}
		(*castle)["slay_status"] = isSlain ? slain : gone;
		(*castle)["ended"] = std::min(limit, visit.now);
		// A castle on which the player never struck is dropped without a trace. Status and end are
		// written before this point so that the copy in the history has them.
		if (hasFought(visit, *castle)) {
			history.insert(history.begin(), *castle);
			if (isSlain)
				results::noteFall(visit, *castle);
		}
		// erase() answers the following element, so the loop moves on here without a step of its
		// own; the old iterator is no longer valid.
		castle = castles.erase(castle);
	}
	// New entries are put in front, so the cut takes the oldest.
	if (history.size() > longestHistory)
		history.erase(history.begin() + longestHistory, history.end());
}

/// There is always something to attack; and a player who has been here for long has a history.
void furnish(Visit& visit)
{
	constexpr int betweenPastSieges = 5 * 3600 + 17 * 60;
	const Json& world = visit.world.getRaw("siege");
	// Goes first, so that a finished castle doesn't count as its finder's current one and a new
	// one can take its place below.
	tidy(visit);
	if (!isSiegeOpen(visit))
		return;
	for (const Json& row : world.at("at_hand")) {
		const std::string finder = getText(row, "finder").empty() ? getPlayerID(visit) : getText(row, "finder");
		// A finder gets a castle from the content just while he has none. One that the player
		// found after a quest counts too and holds back his row.
		if (std::ranges::none_of(visit.notes["castles"], [&](const Json& castle) { return castle["pc_id"] == finder; }))
			setUp(visit, row);
	}
	// erase() answers how many keys it removed, so the past is made up once for each time the note
	// is set, and not while the siege is closed.
	if (visit.notes.erase("has_siege_past") != 0)
		for (auto left = std::int64_t(world.at("past").size()); const Json& row : world.at("past")) {
			// With 3 rows the limits lie 57060, 38040 and 19020 seconds back. As they are over
			// already, tidy() moves each one into the history at once, and going from the oldest
			// to the newest leaves the newest in front. A row without the player among its
			// attackers leaves no entry.
			setUp(visit, row)["limit_time"] = visit.now - betweenPastSieges * left--;
			tidy(visit);
		}
}

/// The last siege's result for those who took part, and then, with the next visit, the beginning of this one.
void sendShows(Visit& visit)
{
	const Json& shows = visit.world.getRaw("siege").at("shows");
	const int siege = calendar::getWeek(visit.now).number;
	Json& begun = visit.notes["shown"]["siege"];
	// The order of the conditions matters: the note is used up by exchange() last, so it waits
	// while the siege is closed or the content shows no ranking.
	const bool isOpen = isSiegeOpen(visit), showsResult = isOpen && getInt(shows, "display_ranking") != 0 &&
	                                                      std::exchange(visit.notes["siege_has_ended"], 0) == 1;
	// When the result is shown, the week isn't noted as begun, so the beginning follows at the
	// next call. After that the equal week number keeps it from coming again.
	const bool showsBeginning = isOpen && !showsResult && getInt(shows, "raid_initiation_flg") != 0 && begun != siege;
	if (showsBeginning)
		begun = siege;
	rankings::noteResult(visit, rankings::Score::siege, showsResult);
	visit.reply["display_ranking"] = showsResult ? 1 : 0;
	visit.reply["raid_initiation_flg"] = showsBeginning ? 1 : 0;
}

const Json& getScoreRewards(const Visit& visit)
{
	return visit.world.getRaw("siege").at("score_rewards");
}

/// The player's points, what they have brought since he last looked, and what comes next.
void sendPoints(Visit& visit)
{
	const int points = getInt(visit.notes, "siege_points");
	Json& raid = reach(visit.reply, "raid");
	raid["achieve"] = points;
	raid["next_reward_point"] = 0;
	// Takes the first reward above the points, which needs the content in rising order. With
	// rewards at 100, 500 and 1000, 500 points lead to 1000. Past the last one, the 0 from above
	// stays and "next_reward" is left out.
	for (const Json& reward : getScoreRewards(visit))
		if (getInt(reward, "rank") > points) {
			raid["next_reward_point"] = reward["rank"];
			raid["next_reward"] = reward;
			break;
		}
	// The rewards collected by addPoints() are copied into the reply before erase() removes them.
	// Its count, 1 or 0, serves as the flag, so they are reported once.
	visit.reply["mission_rewards"] = visit.notes.value("siege_rewards", Json::array());
	visit.reply["pc"]["raid_mission_flag"] = visit.notes.erase("siege_rewards");
}

void sendBest(Visit& visit, int siegesAgo)
{
	constexpr std::size_t shown = 10;
	Json& best = visit.reply["top_members"] = Json::array();
	// Runs on after ten rows, because the player's own rank may lie further down. If he isn't in
	// the ranking, "raid_ranking" keeps its value.
	for (int rank = 0; const auto& [who, score] : rankings::ofPlayers(visit, rankings::Score::siege, siegesAgo)) {
		++rank;
		if (who.id == getPlayerID(visit))
			visit.pool["pc"]["raid_ranking"] = rank;
		// Somebody whose card is unknown still takes up a rank but gets no row.
		if (const Json* const card = visit.world.getRecord("card_data", who.card); card && best.size() < shown) {
			best.push_back(pick(*card, {"face_gra_id", "kira_card", "unit_id"}));
			best.back().update(Json{{"name", who.name}, {"score", score}});
		}
	}
}

void sendLists(Visit& visit)
{
	Json own = Json::array(), others = Json::array(), history = Json::array();
	// Sorted by finder alone: the second list also holds castles from outside the guild that are
	// open to all.
	for (const Json& castle : visit.notes["castles"])
		(getText(castle, "pc_id") == getPlayerID(visit) ? own : others).push_back(show(visit, castle));
	for (const Json& castle : visit.notes["sieges"])
		history.push_back(showPast(visit, castle));
	reach(visit.reply, "raid")
	    .update(Json{{"pc_raid_list", own}, {"guild_raid_list", others}, {"raid_history_list", history}});
}

void sendTop(Visit& visit)
{
	// New castles must exist before the lists and the count are made. The content's "top" is
	// merged next, so that the values computed here replace its own.
	furnish(visit);
	merge(visit.reply, visit.world.get("siege", visit.now).value("top", Json::object()));
	visit.reply["is_level_reached"] = isLevelReached(visit) ? 1 : 0;
	sendShows(visit);
	sendLists(visit);
	// sendShows() has just set this to 1 when the last siege's result is shown, so the best of
	// that siege appear, and otherwise to 0 for the current one.
	sendBest(visit, visit.reply["display_ranking"]);
	visit.pool["pc"]["raid_open_count"] = visit.notes["castles"].size();
	goods::sendPlayer(visit);
	// Follows sendPlayer() because its flag goes straight into the reply's "pc" and not through
	// the pool.
	sendPoints(visit);
}

void sendRewards(Visit& visit)
{
	const Json world = visit.world.get("siege", visit.now);
	visit.reply.update(pick(world, {"score_rewards", "ranking_reward", "reward_guide_image"}));
	visit.reply.update(pick(world.at("top"), {"current_raid_begin", "current_raid_end", "location_state"}));
	visit.reply["is_level_reached"] = isLevelReached(visit) ? 1 : 0; // a link of the news comes here first
	visit.reply["raid"]["achieve"] = getInt(visit.notes, "siege_points");
}

void sendCastle(Visit& visit, const Json& castle)
{
	// Replaces the reply's whole "raid", so whatever adds to it has to come after this call, as in
	// setRange() and endAttack().
	visit.reply["raid"] = {{"raidbattle_id", castle["id"]}, {"#raid_detail", show(visit, castle)}};
}

Json& getOpenCastle(Visit& visit, const std::string& id)
{
	if (!isSiegeOpen(visit))
		visit.refuse("現在、攻城戦は行われておりません。");
	Json& castle = getCastle(visit, id);
	// A fallen or expired castle stays in "castles" until the next tidy(), so finding it there
	// doesn't mean that it can be attacked.
	if (getInt(castle, "hp") <= 0)
		visit.refuse("この城はもう落ちています。");
	if (castle["limit_time"] <= visit.now)
		visit.refuse("この城の攻城戦は、時間切れで終わりました。");
	return castle;
}

void join(Visit& visit)
{
	// Just shows the castle. The player becomes one of its attackers when strike() books his first
	// battle.
	sendCastle(visit, getOpenCastle(visit, visit.form.getText("raidbattle_id")));
}

void sendMembers(Visit& visit)
{
	const std::string id = visit.form.getText("raidbattle_id");
	// A castle that is over by now moves into the history first and is then found there. What is
	// in neither place is refused by getCastle().
	tidy(visit);
	for (const Json& castle : visit.notes["sieges"])
		if (castle["id"] == id)
			return sendCastle(visit, castle);
	sendCastle(visit, getCastle(visit, id));
}

void attack(Visit& visit)
{
	const std::string id = visit.form.getText("raidbattle_id");
	// A copy, since the castle itself stays unchanged until the battle's end.
	const Json castle = getOpenCastle(visit, id);
	// The first attack on a castle is free, the later ones cost what its boss asks.
	const int cost = hasFought(visit, castle) ? getInt(castle, "raid_boss_data.request_ap") : 0;
	const int points = goods::getAp(visit.pool, visit.now);
	if (points < cost)
		throw Refusal{6, "行動Pが足りません", "行動Pが足りません。"};
	Json unit = castle["raid_boss_unit"], data = castle["raid_boss_data"];
	// The unit carries both: "hp" is the full strength, "nowhp" what is left of it.
	unit["nowhp"] = castle["hp"];
	// The player counts as a participant from his first battle on, though he isn't among the
	// attackers yet: with 3 others it says 4.
	battle::begin(visit,
	              {.type = battle::castle,
	               .title = getText(data, "name"),
	               .power = getInt(data, "level"),
	               .more = {{"raidboss_unit", unit},
	                        {"raidboss_data", data},
	                        {"raid_limit_time", castle["limit_time"]},
	                        {"combo_count", castle["combo_count"]},
	                        {"combo_attack_rate", castle["combo_attack_rate"]},
	                        {"number_of_participants", castle["attackers"].size() + !hasFought(visit, castle)}}});
	// The castle's combo strengthens his own fighters: 1200 at 15 percent become 1380. It changes
	// what battle::begin() has put into the reply, so it can't come earlier.
	for (Json& fighter : visit.reply["#battle"]["my"])
		fighter["atk"] = getInt(fighter, "atk") * (100 + getInt(castle, "combo_attack_rate")) / 100;
	// Paid after the battle has begun, so a refusal further up costs nothing.
	goods::setAp(visit, points - cost);
	// endAttack() reads these two from what battle::finish() answers. The boon is the one at the
	// start of the battle.
	visit.notes["battle"]["castle"] = id;
	visit.notes["battle"]["boon"] = getInt(visit.reply["#battle"], "total_extra_effect_value");
	goods::sendPlayer(visit);
}

/// Rewards whose points he passes go into his present box.
void addPoints(Visit& visit, std::int64_t points)
{
	const int before = getInt(visit.notes, "siege_points");
	visit.notes["siege_points"] = before + points;
	rankings::noteBattle(visit, rankings::Score::siege, points);
	// A reward is due when its points lie above the old sum and not above the new one, so each is
	// given once and one strike can pass several. From 450 with 600 more, those at 500 and 1000
	// are both due.
	for (const Json& reward : getScoreRewards(visit))
		if (const int needed = getInt(reward, "rank"); needed > before && needed <= before + points) {
			// Kept for sendPoints(), which tells of it on the next top page; the present itself is
			// sent right away.
			visit.notes["siege_rewards"].push_back(reward);
			goods::sendPresents(visit, reward, "攻城戦の報酬");
		}
}

void endAttack(Visit& visit)
{
	constexpr int experienceALevel = 4, medal = 3, leastMedals = 5;
	const Json fought = battle::finish(visit, battle::castle);
	// Doesn't ask for an open castle, so a battle begun in time still counts after the limit. Once
	// tidy() has taken the castle away, it is refused.
	Json& castle = getCastle(visit, getText(fought, "castle"));
	const int level = getInt(castle, "raid_boss_data.level");
	// This and the question for the range must be read before strike(), which lowers the strength
	// and enters the player among the attackers.
	const bool wasStanding = getInt(castle, "hp") > 0;
	// After a first attack the result screen asks who may join, which is for the finder to say.
	const bool asksForRange = !hasFought(visit, castle) && castle["pc_id"] == getPlayerID(visit);
	addPoints(visit, strike(visit, castle, getPlayerID(visit), visit.form.getInt("damage"), 1, getInt(fought, "boon")));
	// A castle of level 22 adds 88 to the battle's experience, and its fall gives 27 medals.
	goods::reward(visit, getInt(fought, "experience") + level * experienceALevel, getInt(fought, "coins"));
	// Just the strike that brings it down earns medals, not one at a castle that others felled
	// during the battle.
	if (wasStanding && getInt(castle, "hp") <= 0) {
		// Set here too, because the castle is sent below before tidy() has seen it.
		castle["slay_status"] = slain;
		goods::give(visit, goods::item, medal, leastMedals + level);
	}
	sendCastle(visit, castle);
	// show() has put 0 here, as the player has fought by now. The result screen reads the same key
	// as its question for the range.
	visit.reply["raid"]["#raid_detail"]["first_attack_flag"] = asksForRange ? 1 : 0;
	goods::sendPlayer(visit);
}

void retreat(Visit& visit)
{
	// The answer isn't used: no damage is booked, the castle stays as it was, and the action
	// points paid at the start aren't returned here.
	battle::finish(visit, battle::castle);
	goods::sendPlayer(visit);
}

/// After a won quest, now and then, a castle comes into sight.
void look(Visit& visit)
{
	Json& found = visit.reply["raidbattle"];
	found = {{"raidboss_id", 0}};
	// The permission is used up when a castle is found. While the siege is closed it stays in the
	// notes for a later quest.
	if (visit.notes.value("may_find_castle", false) && isSiegeOpen(visit)) {
		visit.notes["may_find_castle"] = false;
		const int before = getInt(visit.notes, "found");
		// Castle numbers 5, 10, 15 and so on are rare: with 4 before, 4 % 5 == 4 gives rarity 1.
		// The kind follows the castle's number, so the kinds take turns.
		const Json castle = findCastle(visit, getPlayerID(visit), before % 5 == 4, before + 1);
		found = {{"raidboss_id", getInt(visit.notes, "found")}, {"raidboss_data", castle["raid_boss_data"]}};
		found["raidboss_data"]["hp"] = castle["hp"];
		found["raidboss_data"]["remaintime"] = runtime;
		visit.reply["raid"]["raidbattle_id"] = castle["id"];
	}
	tidy(visit);
	visit.pool["pc"]["raid_open_count"] = visit.notes["castles"].size();
	goods::sendPlayer(visit);
}

void thank(Visit& visit)
{
	constexpr int friendship = 10;
	// showPast() decides whether thanks are still due, as it also counts a castle that the player
	// himself struck last as thanked. An unknown id, a castle that wasn't slain and repeated
	// thanks all end in the same refusal.
	for (Json& castle : reach(visit.notes, "sieges"))
		if (getText(castle, "id") == visit.form.getText("raid_log_id") && getInt(castle, "slay_status") == slain &&
		    showPast(visit, castle)["is_thanked"] == 0) {
			castle["is_thanked"] = 1;
			goods::give(visit, goods::friendship, 0, friendship);
			return goods::sendPlayer(visit);
		}
	visit.refuse("お礼はもう済んでいます。");
}

/// One of those to whom the castle has just been opened comes to help. He leaves its fall to the player.
void answerCall(Visit& visit, Json& castle)
{
	constexpr int partOfTheRest = 5;
	const std::string guild = people::getOwnGuild(visit);
	// The first who fits comes, and nobody else. Opened to the guild, that is a guild mate; opened
	// to everyone, somebody from outside it. Without a guild of his own the player has no mates,
	// so the first kind of call stays unanswered.
	for (const people::Person& person : people::getEverybody(visit))
		if (const bool isGuildMate = !guild.empty() && person.guild == guild;
		    person.id != getPlayerID(visit) && isGuildMate == (castle["relief_fg"] == finderGuild)) {
			// A fifth of what is left, rounded down: 1000 gives 200, and 3 gives 0. As the castle
			// still stands, that can't bring it down.
			strike(visit, castle, person.id, getInt(castle, "hp") / partOfTheRest, 1, 0);
			return;
		}
}

/// Only the finder may, and he can't take it back.
void setRange(Visit& visit)
{
	Json& castle = getOpenCastle(visit, visit.form.getText("raid_battle_id"));
	// From 1 to 2 is allowed, from 2 to 1 is not. The same range again passes and is answered, but
	// calls no helper.
	const int before = getInt(castle, "relief_fg"), range = visit.form.getInt("range");
	if (castle["pc_id"] != getPlayerID(visit) || range < before || range > everyone)
		visit.refuse("公開範囲を変更できません。");
	castle["relief_fg"] = range;
	if (range > before)
		answerCall(visit, castle);
	sendCastle(visit, castle);
	sendLists(visit);
}

} // namespace

bool isSiegeOpen(const Visit& visit)
{
	// Differs by player: the content must say that the siege is on, and he must have reached the
	// level or the lesson.
	return isLevelReached(visit) && getInt(visit.world.getRaw("siege"), "top.location_state") == 1;
}

void endSiegeWeek(Visit& visit, int weeksAgo)
{
	const int rank = rankings::close(visit, rankings::Score::siege, weeksAgo).own;
	goods::payRank(visit, visit.world.getRaw("siege").at("ranking_reward"), rank, "攻城戦の順位の報酬");
	// The result is to be shown just to a player with a rank, and just for the siege of the week
	// before; an older one is paid but not shown.
	visit.notes["siege_has_ended"] = int(rank > 0 && weeksAgo == 1);
	// The next siege counts from 0, which also makes the rewards for points attainable again.
	visit.notes.erase("siege_points");
}

// "raid/startraidboss" has to come before "raid/endraidboss" or "raid/retire", as both of these
// finish the battle that it began.
const Handlers siege = {
    {"raid/createraidindex", sendTop},
    {"raid/joinraid", join},
    {"raid/getraiddetail", sendMembers},
    {"raid/rewards", sendRewards},
    {"raid/startraidboss", attack},
    {"raid/endraidboss", endAttack},
    {"raid/retire", retreat},
    {"raid/occercheckraidboss", look},
    {"raid/thankbattlemember", thank},
    {"raid/setdisclosurerange", setRange},
};

} // namespace server::families
