/*
 * Answers the requests about quests: the page of chapters, sections and quests, the choice of a
 * helper, the start and end of a battle, and the refilling of 行動P and 戦P. A player's record lives
 * in visit.notes under "quests.<id>", "endless" and "last_quest"; endQuest and endEndless write
 * it, and the page is worked out from it at each request. startQuest notes the quest's id with the
 * battle, and endQuest takes it from the battle that it closes. The code after a visit.refuse
 * counts on that call not returning. endEndlessWeek isn't a handler; it settles a finished week.
 */
#include "server/Battle.h"
#include "server/Calendar.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"
#include "server/Rankings.h"
#include "server/Results.h"
#include "server/Spoils.h"

#include <algorithm>
#include <ranges>

namespace server::families {

namespace {

// A quest that was never fought has no record and has to read as 0 here: the opening of quests,
// the flags set by count and the first-win test in startQuest rest on it.
int getWins(const Visit& visit, int quest)
{
	return getInt(visit.notes, "quests." + std::to_string(quest) + ".wins");
}

/// A chapter or section is new until a quest of it is won, and through when all are.
void count(Json& row, int wins)
{
	// Flags are only lowered here, so a row must start with both set, and each quest that should
	// matter must pass through. Wins of 2, 1 and 0 leave both at 0: the group is neither new nor
	// through.
	row[wins > 0 ? "new_fg" : "clear_fg"] = 0;
}

/// A quest opens when the one before it in the regular chapters is won. Side stories and endless quests are always
/// open.
std::vector<const Json*> getOpenQuests(const Visit& visit)
{
	// The order of the table decides which quest comes before which. With regular quests 1 to 4
	// and wins on 1 and 2, the list holds 1, 2 and 3; the missing win on 3 keeps isNextOpen false
	// for the rest of the table, even if a later quest has wins.
	std::vector<const Json*> open;
	bool isNextOpen = true;
	for (const Json& quest : visit.world.getTable("scenario_data")) {
		const bool isRegular = getInt(quest, "chapter_id") != 0;
		if (!isRegular || isNextOpen)
			open.push_back(&quest);
		// Side stories leave the chain alone, so an unwon one between the chapters doesn't close
		// what follows.
		if (isRegular)
			isNextOpen = isNextOpen && getWins(visit, getInt(quest, "ID")) > 0;
	}
	return open;
}

/// Where the page opens: at the quest that was fought last, or at the newest one if that victory has opened it.
const Json& getCurrentQuest(const Visit& visit, const std::vector<const Json*>& open)
{
	// The list must not be empty, as front() is taken unchecked.
	const Json *newest = open.front(), *beforeNewest = nullptr, *last = nullptr;
	for (const Json* const quest : open) {
		// The exchange keeps the regular quest before the newest at hand. With 1, 2 and 3 open,
		// newest ends at 3 and beforeNewest at 2. If 2 was fought last, the page opens at 3, but
		// after a replay of 1 it stays at 1.
		if (getInt(*quest, "chapter_id") != 0)
			beforeNewest = std::exchange(newest, quest);
		if (getInt(*quest, "ID") == getInt(visit.notes, "last_quest"))
			last = quest;
	}
	// beforeNewest may be the front of the list, which can be a side story. The chapter test keeps
	// the page on such a story instead of jumping to the newest chapter quest.
	const bool hasOpenedNewest = last && last == beforeNewest && getInt(*last, "chapter_id") != 0;
	return last && !hasOpenedNewest ? *last : *newest;
}

// Runs over the whole table first, so that chapters still closed are listed too, and then raises
// open_fg where a quest is open. Both loops must build the key in the same way, or the second
// would add rows of its own.
Json makeChapters(const Visit& visit, const std::vector<const Json*>& open)
{
	Json chapters = Json::object();
	for (const Json& quest : visit.world.getTable("scenario_data")) {
		Json& chapter = chapters[quest["chapter_id"].dump()];
		if (chapter.is_null())
			chapter = visit.world.makeRow("chapter", pick(quest, {"chapter_id", "chapter_name"}));
		count(chapter, getWins(visit, getInt(quest, "ID")));
	}
	for (const Json* const quest : open)
		chapters[(*quest)["chapter_id"].dump()]["open_fg"] = 1;
	return chapters;
}

// Joins the fixed data of a quest with the record that endQuest keeps for it; the kept "stars" go
// out as "score". The boss fields are filled in only if boss_card_id leads to a card.
Json makeQuest(const Visit& visit, const Json& quest)
{
	const std::string kept = "quests." + quest["ID"].dump();
	Json row = visit.world.makeRow("quest", pick(quest, {"ID", "section_id", "request_ap", "stage_name"}));
	row["play_cnt"] = getInt(visit.notes, kept + ".plays");
	row["win_cnt"] = getInt(visit.notes, kept + ".wins");
	row["score"] = getInt(visit.notes, kept + ".stars");
	row["enemy_num"] = battle::countEnemies(visit.world, getInt(quest, "power"));
	row["balloon_text"] = getText(quest, "balloon_text");
	if (const Json* const boss = visit.world.getRecord("card_data", getInt(quest, "boss_card_id"))) {
		row["boss_name"] = getText(*boss, "name");
		row["boss_attribute"] = getInt(*boss, "attribute");
	}
	return row;
}

/// All chapters, and the open sections and quests of one: of that which was asked for, or else of the current quest's.
void listQuests(Visit& visit)
{
	const std::vector<const Json*> open = getOpenQuests(visit);
	// getCurrentQuest needs at least one quest, so an empty list has to stop here.
	if (open.empty())
		visit.refuse("クエストがありません。");
	const Json& current = getCurrentQuest(visit, open);
	const int chapter = visit.form.getInt("chapter_id", getInt(current, "chapter_id"));

	const calendar::Period week = calendar::getWeek(visit.now);
	Json sections = Json::object(), quests = Json::object(), endless = Json::object();
	for (const Json* const quest : open) {
		if (getInt(*quest, "chapter_id") != chapter)
			continue;
		Json& section = sections[(*quest)["section_id"].dump()];
		if (section.is_null()) {
			section = visit.world.makeRow("section",
			                              pick(*quest, {"scenario_type", "chapter_id", "section_id", "section_name",
			                                            "scenario_id", "request_ap", "is_endless"}));
			// The new section is already in the map when its size is taken, so the numbers start
			// at 1 and follow the order of first appearance.
			section["disp_id"] = sections.size();
		}
		count(section, getWins(visit, getInt(*quest, "ID")));
		if (getInt(*quest, "is_endless") == 0) {
			quests[(*quest)["ID"].dump()] = makeQuest(visit, *quest);
			continue;
		}
		// Endless quests go by the best of the running week instead of by wins. This replaces the
		// new_fg that count has just set, so it has to come after it.
		const int defeats = getInt(visit.notes, "endless.defeats");
		section["new_fg"] = defeats == 0 ? 1 : 0;
		section["balloon_text"] = "ランキング開催中！";
		endless[(*quest)["ID"].dump()] = {{"max_rank", results::keepEndlessRank(visit)},
		                                  {"max_defeat", defeats},
		                                  {"begin", week.begin},
		                                  {"end", week.end},
		                                  {"status", 1}};
	}
	// A chapter that is unknown or has no open quest ends up here, before the lists in the pool
	// are replaced.
	if (sections.empty())
		visit.refuse("その編はまだ開かれていません。");

	Json& pc = visit.pool["pc"];
	pc["chapter_list"] = makeChapters(visit, open);
	pc["scenario_list"] = std::move(sections);
	pc["quest_list"] = std::move(quests);
	pc["chapter_id"] = chapter;
	pc["disp_quest_id"] = getInt(current, "ID");
	visit.reply["endless"]["list"] = std::move(endless);
	for (const char* branch : {"pc.chapter_list", "#pc.scenario_list", "#pc.quest_list"})
		visit.send(branch);
	goods::sendPlayer(visit);
}

void listEndlessRewards(Visit& visit)
{
	visit.reply.update(pick(visit.world.getRaw("rewards"), {"endless_ranking_rewards", "endless_rewards"}));
	visit.reply["endless"]["achieve"] = getInt(visit.notes, "endless.waves");
}

/// Members of the guild first, then comrades, then always some strangers, who may become comrades.
void listHelpers(Visit& visit)
{
	constexpr std::size_t usual = 12, fewestStrangers = 3;
	// Someone may be noted as a friend and also turn up in getAll, so ids already there are
	// skipped. Ids without a row are dropped further down.
	std::vector<std::string> ids = visit.notes.value("friends", std::vector<std::string>());
	for (const std::string& id : people::getAll(visit))
		if (std::ranges::find(ids, id) == ids.end())
			ids.push_back(id);
	// One bucket for each social_status, which serves as an unchecked index: guildMember has to be
	// the highest status, and none may be negative.
	std::vector<Json> rows[people::guildMember + 1];
	for (const std::string& id : ids)
		if (Json row = people::getRow(visit, id); !row.is_null())
			rows[getInt(row, "social_status")].push_back(std::move(row));

	Json helpers = std::move(rows[people::guildMember]);
	for (Json& row : rows[people::comrade])
		helpers.push_back(std::move(row));
	// The last strangers, or the strongest of all would always be there.
	const std::size_t free = std::max(usual, helpers.size() + fewestStrangers) - helpers.size();
	// With 5 helpers so far, max(12, 8) - 5 leaves 7 places for strangers; with 11 it is max(12,
	// 14) - 11, so 3 still get in. Fewer strangers than places do no harm, as take stops at the
	// end.
	for (Json& row : rows[people::stranger] | std::views::reverse | std::views::take(free))
		helpers.push_back(std::move(row));
	visit.reply["helper"] = {{"helperProfile", std::move(helpers)}, {"create_date", visit.now}};

	// The pages that follow show the boons that count in the coming battle.
	const int quest = visit.form.getInt("quest_id");
	// A raidbattle_id decides before quest_id is looked at.
	const battle::Type type = visit.form.has("raidbattle_id") ? battle::castle
	                          : quest > 0                     ? battle::quest
	                                                          : battle::getWarType(visit.world);
	visit.reply["extra_effect_type"] = battle::getBoon(type, visit.world.getRecord("scenario_data", quest));
}

/// The request doesn't say whose.
void showHelper(Visit& visit)
{
	people::sendProfile(visit, "20000002");
}

void spendAp(Visit& visit, int cost)
{
	// The refusal is thrown before the points are set, so too small a balance stays as it was.
	const int points = goods::getAp(visit.pool, visit.now);
	if (points < cost)
		throw Refusal{6, "行動Pが足りません", "行動Pが足りません。"};
	goods::setAp(visit, points - cost);
}

void startQuest(Visit& visit)
{
	const int id = visit.form.getInt("quest_id");
	const Json* const quest = visit.world.getRecord("scenario_data", id);
	// The count compares addresses, not contents: getRecord and getOpenQuests have to point to the
	// same stored objects, or no quest could be started.
	if (!quest || std::ranges::count(getOpenQuests(visit), quest) == 0)
		visit.refuse("そのクエストはまだ開かれていません。");
	const bool isEndless = getInt(*quest, "is_endless") != 0;
	battle::begin(visit, {.title = getText(*quest, "stage_name"),
	                      .map = getInt(*quest, "map_id"),
	                      .power = getInt(*quest, "power"),
	                      .scenario = *quest});
	spendAp(visit, getInt(*quest, "request_ap"));
	visit.notes["battle"]["quest"] = id;
	// The last argument tells whether a first win is still to be had. Endless quests get no offer
	// here; their wave rewards come from endEndless.
	if (!isEndless)
		spoils::offer(visit, *quest, getWins(visit, id) == 0);
	goods::sendPlayer(visit);
}

void endEndless(Visit& visit)
{
	Json& best = reach(visit.notes, "endless");
	// Both figures come from the request and are held in range, so that a negative or huge one
	// can't enter the record.
	const int waves = std::clamp(visit.form.getInt("endless_jin"), 0, 9999);
	const int defeats = std::clamp(visit.form.getInt("endless_score"), 0, 99999);
	// The old bests must be copied now, as best refers to the stored record that is raised below.
	Json result = {
	    {"prev_max_jin", getInt(best, "waves")}, {"prev_max_defeat", getInt(best, "defeats")}, {"is_rewarded", 0}};
	const int before = getInt(best, "waves");
	best["waves"] = std::max(before, waves);
	best["defeats"] = std::max(getInt(best, "defeats"), defeats);
	result["max_jin"] = best["waves"];
	result["max_defeat"] = best["defeats"];
	result["temp_rank"] = rankings::getPlace(visit, rankings::Score::endless, getText(visit.pool, "pc.id")).rank;
	// Pays what lies above the old best and up to this run's waves. With 10 before and 25 now, a
	// reward at 20 is sent, while those at 10 and 30 are not; a run that is no better gets none.
	// If several are reached, each is sent, but the reply shows the last.
	for (const Json& reward : visit.world.getRaw("rewards").value("endless_rewards", Json::array()))
		if (getInt(reward, "rank") > before && getInt(reward, "rank") <= waves) {
			result["is_rewarded"] = 1;
			result["reward"] = reward;
			goods::sendPresents(visit, reward, "ほろ記クエストの報酬");
		}
	visit.reply["#endless_result"] = std::move(result);
}

void endQuest(Visit& visit)
{
	const Json fought = battle::finish(visit, battle::quest);
	const int id = getInt(fought, "quest");
	const Json* const quest = visit.world.getRecord("scenario_data", id);
	const bool hasWon = visit.form.getInt("win_fg") != 0;
	Json& kept = reach(visit.notes, "quests." + std::to_string(id));
	kept["plays"] = getInt(kept, "plays") + 1;
	// hasWon adds 1 or 0. A defeat enters the stars as 0, so it can't lower the best: with 2 kept,
	// a win with 3 gives 3, and a defeat leaves 2 whatever star_num says.
	kept["wins"] = getInt(kept, "wins") + hasWon;
	kept["stars"] = std::max(getInt(kept, "stars"), hasWon ? std::clamp(visit.form.getInt("star_num"), 0, 3) : 0);
	// quest is null if the table doesn't hold the id. The play is counted all the same, but the
	// fight is then rewarded like a defeat.
	if (hasWon && quest)
		spoils::book(visit, *quest, fought);
	else
		goods::reward(visit, 0, 0);
	if (quest && getInt(*quest, "is_endless") != 0)
		endEndless(visit);
	// Set after a defeat as well, so getCurrentQuest can lead back to the quest just tried.
	visit.notes["last_quest"] = id;
	// Decided anew by each quest: a win with "battles" at 8 sets it, a win at 9 or a defeat clears
	// it.
	visit.notes["may_find_castle"] = hasWon && getInt(visit.notes, "battles") % 4 == 0;
	visit.reply["pc"]["battle_result_id"] = getInt(fought, "id");
	goods::sendPlayer(visit);
}

/// The player thanks his helper, whose friendship grows.
void thank(Visit& visit)
{
	constexpr int friendship = 10;
	if (battle::takeHelp(visit))
		goods::give(visit, goods::friendship, 0, friendship);
	goods::sendPlayer(visit);
}

// --- recovery ------------------------------------------------------------------------------------------------------

void recover(Visit& visit, const char* points, int amount)
{
	// points is "ap" or "bp" and names the fields of the pool as well as those of the reply.
	const std::string before = std::string("before_") + points, after = std::string("after_") + points;
	const int most = getInt(visit.pool["pc"], std::string(points) + "_max");
	if (std::string_view(points) == "ap") {
		const int now = goods::getAp(visit.pool, visit.now);
		if (now >= most)
			visit.refuse("行動Pはすでに最大です。");
		visit.reply[before] = now;
		goods::setAp(visit, std::min(most, now + amount));
	} else {
		const int now = getInt(visit.pool, "pc.bp");
		// 戦P has a second bound, an allowance that shrinks by what was really gained. With 90 of
		// 100 points, an amount of 30 and 20 allowed, the gain is min(30, 10, 20) = 10, and 10
		// stay allowed.
		const int allowed = getInt(visit.pool, "pc.remaining_bp_recovery"),
		          gain = std::min({amount, most - now, allowed});
		if (gain <= 0)
			visit.refuse(allowed > 0 ? "戦Pはすでに最大です。" : "これ以上、戦Pを回復できません。");
		visit.reply[before] = now;
		visit.pool["pc"]["bp"] = now + gain;
		visit.pool["pc"]["remaining_bp_recovery"] = allowed - gain;
	}
	visit.reply[after] = visit.pool["pc"][points];
	goods::sendPlayer(visit);
}

void buyAp(Visit& visit)
{
	goods::take(visit, goods::money, 0, getInt(visit.pool, "pc.recover_real_money_price"));
	// The whole maximum as the amount fills up from any level, since recover cuts the sum to the
	// maximum.
	recover(visit, "ap", getInt(visit.pool, "pc.ap_max"));
}

void buyBp(Visit& visit)
{
	const Json* const offer = visit.world.getRecord("shop_item_data", visit.form.getInt("shop_item_id"));
	// The id comes from the request; the type test keeps other shop items from being sold as 戦P.
	if (!offer || getInt(*offer, "type") != 2)
		visit.refuse("そのアイテムはありません。");
	goods::take(visit, goods::money, 0, getInt(*offer, "price"));
	recover(visit, "bp", getInt(*offer, "effect"));
}

void useItem(Visit& visit)
{
	struct Tea {
		int item;
		const char* points;
		int amount;
	};
	// Amounts may exceed what fits, as recover caps them: 999 is a full refill while ap_max is no
	// higher than that.
	static constexpr Tea teas[] = {{9, "ap", 999}, {10, "ap", 50},  {11, "ap", 20},
	                               {101, "bp", 5}, {102, "bp", 30}, {103, "bp", 50}};
	for (const Tea& tea : teas)
		if (tea.item == visit.form.getInt("tea_id")) {
			goods::take(visit, goods::item, tea.item, 1);
			return recover(visit, tea.points, tea.amount);
		}
	visit.refuse("そのアイテムは使えません。");
}

} // namespace

void endEndlessWeek(Visit& visit, int weeksAgo)
{
	// The place is settled while the week's record still stands. Once it is erased the bests start
	// from nothing, so wave rewards can be earned again and listQuests shows the section as new.
	const int rank = rankings::close(visit, rankings::Score::endless, weeksAgo).own;
	goods::payRank(visit, visit.world.getRaw("rewards").at("endless_ranking_rewards"), rank,
	               "ほろ記クエストの順位の報酬");
	visit.notes.erase("endless");
}

const Handlers quests = {
    {"quest/getquestlist", listQuests},
    {"helper/gethelperlist", listHelpers},
    {"helper/gethelperprofile", showHelper},
    {"endless/getrewardlist", listEndlessRewards},
    {"quest/startquest", startQuest},
    {"quest/endquest", endQuest},
    {"quest/thanks", thank},
    {"shop/buyaprepair", buyAp},
    {"shop/buybprepair", buyBp},
    {"shop/useitemrepair", useItem},
};

} // namespace server::families
