#include "server/Battle.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include <algorithm>

namespace server::families {

namespace {

int getWins(const Visit& visit, int quest)
{
	return getInt(visit.notes, "quests." + std::to_string(quest) + ".wins");
}

/// A chapter or section is new until a quest of it is won, and through when all are.
void count(Json& row, int wins)
{
	row[wins > 0 ? "new_fg" : "clear_fg"] = 0;
}

/// A quest opens when the one before it in the regular chapters is won. Side stories and endless quests are always
/// open.
void listQuests(Visit& visit)
{
	const World& world = visit.world;
	Json chapters = Json::object(), sections = Json::object(), quests = Json::object(), endless = Json::object();
	const Json* newest = nullptr;
	bool isNextOpen = true;
	for (const Json& quest : world.getTable("scenario_data")) {
		const std::string id = quest["ID"].dump();
		const int chapterId = getInt(quest, "chapter_id"), wins = getWins(visit, getInt(quest, "ID"));
		const bool isRegular = chapterId != 0, isOpen = !isRegular || isNextOpen;
		Json& chapter = chapters[std::to_string(chapterId)];
		if (chapter.is_null())
			chapter = world.makeRow("chapter", pick(quest, {"chapter_id", "chapter_name"}));
		count(chapter, wins);
		if (!isOpen)
			continue;
		chapter["open_fg"] = 1;
		Json& section = sections[quest["section_id"].dump()];
		if (section.is_null()) {
			section = world.makeRow("section", pick(quest, {"scenario_type", "chapter_id", "section_id", "section_name",
			                                                "scenario_id", "request_ap", "is_endless"}));
			section["disp_id"] = sections.size();
		}
		count(section, wins);
		if (getInt(quest, "is_endless") != 0) {
			endless[id] = {{"max_rank", getInt(visit.notes, "endless.waves")},
			               {"max_defeat", getInt(visit.notes, "endless.defeats")},
			               {"begin", visit.now - 86400},
			               {"end", visit.now + 86400 * 6},
			               {"status", 1}};
			continue;
		}
		Json& row = quests[id];
		row = world.makeRow("quest", pick(quest, {"ID", "section_id", "request_ap", "stage_name"}));
		row["play_cnt"] = getInt(visit.notes, "quests." + id + ".plays");
		row["win_cnt"] = wins;
		row["score"] = getInt(visit.notes, "quests." + id + ".stars");
		row["enemy_num"] = 12 + getInt(quest, "power") / 4;
		row["boss_attribute"] = 1 + getInt(quest, "ID") % 4;
		if (isRegular) {
			newest = &quest;
			isNextOpen = wins > 0;
		}
	}
	Json& pc = visit.pool["pc"];
	pc["chapter_list"] = std::move(chapters);
	pc["scenario_list"] = std::move(sections);
	pc["quest_list"] = std::move(quests);
	pc["chapter_id"] = newest ? getInt(*newest, "chapter_id") : 1;
	pc["disp_quest_id"] = newest ? getInt(*newest, "ID") : 0;
	visit.pool["endless"]["list"] = std::move(endless);
	for (const char* branch : {"pc.chapter_list", "pc.scenario_list", "pc.quest_list", "endless"})
		visit.send(branch);
	goods::sendPlayer(visit);
}

/// Members of the guild first, then comrades, then others.
void listHelpers(Visit& visit)
{
	Json rows = Json::array();
	for (const std::string& id : people::getAll(visit))
		rows.push_back(people::getRow(visit, id));
	std::stable_sort(rows.begin(), rows.end(), [](const Json& a, const Json& b) {
		return getInt(a, "social_status") > getInt(b, "social_status");
	});
	if (rows.size() > 12)
		rows.erase(rows.begin() + 12, rows.end());
	visit.reply["helper"] = {{"helperProfile", std::move(rows)}, {"create_date", visit.now}};
}

void spendAp(Visit& visit, int cost)
{
	const int points = goods::getAp(visit.pool, visit.now);
	if (points < cost)
		throw Refusal{6, "行動Pが足りません", "行動Pが足りません。"};
	goods::setAp(visit, points - cost);
}

void startQuest(Visit& visit)
{
	const int id = visit.form.getInt("quest_id");
	const Json* const quest = visit.world.getRecord("scenario_data", id);
	if (!quest)
		visit.refuse("その戦場はありません。");
	const bool isEndless = getInt(*quest, "is_endless") != 0;
	battle::begin(visit, {.title = getText(*quest, "stage_name"),
	                      .map = getInt(*quest, "map_id"),
	                      .power = getInt(*quest, "power"),
	                      .waves = isEndless ? 10 : 3,
	                      .isEndless = isEndless,
	                      .scenario = *quest});
	spendAp(visit, getInt(*quest, "request_ap"));
	visit.notes["battle"]["quest"] = id;
	goods::sendPlayer(visit);
}

void endEndless(Visit& visit)
{
	Json& best = reach(visit.notes, "endless");
	const int waves = std::clamp(visit.form.getInt("endless_jin"), 0, 9999);
	const int defeats = std::clamp(visit.form.getInt("endless_score"), 0, 99999);
	Json result = {{"prev_max_jin", getInt(best, "waves")},
	               {"prev_max_defeat", getInt(best, "defeats")},
	               {"temp_rank", 1 + 20000 / (1 + defeats)},
	               {"is_rewarded", 0}};
	const int before = getInt(best, "waves");
	best["waves"] = std::max(before, waves);
	best["defeats"] = std::max(getInt(best, "defeats"), defeats);
	result["max_jin"] = best["waves"];
	result["max_defeat"] = best["defeats"];
	for (const Json& reward : visit.world.getRaw("rewards").value("endless_rewards", Json::array()))
		if (getInt(reward, "rank") > before && getInt(reward, "rank") <= waves) {
			result["is_rewarded"] = 1;
			result["reward"] = reward;
			for (std::size_t i = 0; i < reward["item"].size(); ++i)
				goods::sendPresent(visit, reward["item_type"][i], reward["item"][i], reward["item_num"][i],
				                   "ほろ記クエストの報酬");
		}
	visit.reply["#endless_result"] = std::move(result);
}

void endQuest(Visit& visit)
{
	const Json fought = battle::finish(visit);
	const int id = getInt(fought, "quest");
	const Json* const quest = visit.world.getRecord("scenario_data", id);
	const bool hasWon = visit.form.getInt("win_fg") != 0;
	Json& kept = reach(visit.notes, "quests." + std::to_string(id));
	kept["plays"] = getInt(kept, "plays") + 1;
	kept["wins"] = getInt(kept, "wins") + hasWon;
	kept["stars"] = std::max(getInt(kept, "stars"), std::clamp(visit.form.getInt("star_num"), 0, 3));
	goods::reward(visit, hasWon && quest ? getInt(fought, "experience") + getInt(*quest, "clear_EXP") : 0,
	              hasWon && quest ? getInt(fought, "coins") + getInt(*quest, "clear_coin") : 0);
	if (quest && getInt(*quest, "is_endless") != 0)
		endEndless(visit);
	visit.notes["last_quest"] = id;
	visit.notes["may_find_castle"] = hasWon && getInt(visit.notes, "battles") % 4 == 0;
	visit.reply["pc"]["battle_result_id"] = getInt(fought, "id");
	goods::sendPlayer(visit);
}

void thank(Visit& visit)
{
	goods::give(visit, goods::friendship, 0, 10);
	goods::sendPlayer(visit);
}

// --- recovery ------------------------------------------------------------------------------------------------------

void recover(Visit& visit, const char* points, int amount)
{
	const std::string before = std::string("before_") + points, after = std::string("after_") + points;
	const int most = getInt(visit.pool["pc"], std::string(points) + "_max");
	if (std::string_view(points) == "ap") {
		const int now = goods::getAp(visit.pool, visit.now);
		visit.reply[before] = now;
		goods::setAp(visit, std::min(most, now + amount));
	} else {
		const int now = getInt(visit.pool, "pc.bp");
		visit.reply[before] = now;
		visit.pool["pc"]["bp"] = std::min(most, now + amount);
	}
	visit.reply[after] = visit.pool["pc"][points];
	goods::sendPlayer(visit);
}

void buyAp(Visit& visit)
{
	goods::take(visit, goods::money, 0, getInt(visit.pool, "pc.recover_real_money_price"));
	recover(visit, "ap", getInt(visit.pool, "pc.ap_max"));
}

void buyBp(Visit& visit)
{
	const Json* const offer = visit.world.getRecord("shop_item_data", visit.form.getInt("shop_item_id"));
	if (!offer || getInt(*offer, "type") != 2)
		visit.refuse("その品物はありません。");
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
	static constexpr Tea teas[] = {{9, "ap", 999}, {10, "ap", 50},  {11, "ap", 20},
	                               {101, "bp", 5}, {102, "bp", 30}, {103, "bp", 50}};
	for (const Tea& tea : teas)
		if (tea.item == visit.form.getInt("tea_id")) {
			goods::take(visit, goods::item, tea.item, 1);
			return recover(visit, tea.points, tea.amount);
		}
	visit.refuse("その品物は使えません。");
}

} // namespace

const Handlers quests = {
    {"quest/getquestlist", listQuests}, {"helper/gethelperlist", listHelpers}, {"helper/gethelperprofile", listHelpers},
    {"quest/startquest", startQuest},   {"quest/endquest", endQuest},          {"quest/thanks", thank},
    {"shop/buyaprepair", buyAp},        {"shop/buybprepair", buyBp},           {"shop/useitemrepair", useItem},
};

} // namespace server::families
