#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include <algorithm>
#include <random>

namespace server::families {

namespace {

constexpr int closed = 600, noMoney = 604; // error codes that the draw pages know
constexpr int friendshipDraw = 5, dailyDraw = 7;
constexpr int reportWorth = 4; // rarity from which a draw is told to everybody
constexpr std::size_t longestReport = 10;
constexpr int sheetCells = 9;

std::mt19937& getRandom()
{
	static std::mt19937 random(std::random_device{}());
	return random;
}

/// A draw by its odds, percent for rarities 1 to 5.
int drawKind(const World& world, const Json& odds)
{
	int chance = int(getRandom()() % 10000), rarity = 1;
	for (std::size_t i = 0; i < odds.size(); ++i) {
		chance -= int(odds[i].get<double>() * 100);
		rarity = int(i) + 1;
		if (chance < 0)
			break;
	}
	std::vector<int> kinds;
	for (const Json& kind : world.getTable("card_data"))
		if (getInt(kind, "rarity") == rarity && getInt(kind, "rank") == 1)
			kinds.push_back(getInt(kind, "ID"));
	return kinds.empty() ? 0 : kinds[getRandom()() % kinds.size()];
}

Json getOffers(const Visit& visit)
{
	return visit.world.get("draws", visit.now).value("offers", Json::object());
}

/// The offers as this player sees them.
void sendOffers(Visit& visit)
{
	Json offers = getOffers(visit);
	const Json& kept = reach(visit.notes, "draws");
	bool isFree = false;
	for (auto offer = offers.begin(); offer != offers.end();) {
		const int id = getInt(*offer, "ID"), step = getInt(*offer, "step");
		const int relation = getInt(*offer, "relation_id");
		// Of a step-up pair only the step that comes next is there.
		if (step > 0 && step != 1 + getInt(kept, "step " + std::to_string(relation))) {
			offer = offers.erase(offer);
			continue;
		}
		if (getInt(*offer, "type") == dailyDraw) {
			const bool isUsed = getInt(kept, "day") == int(visit.now / 86400);
			(*offer)["enable_fg"] = isUsed ? 0 : 1;
			(*offer)["sold_out_flag"] = isUsed ? 1 : 0;
			isFree = !isUsed;
		}
		if (getInt(*offer, "sheet_relation_id") > 0) {
			Json stamps = kept.value("stamps", std::vector<int>(sheetCells, 0));
			(*offer)["sheet_info"]["sheet_stamp"] = std::move(stamps);
		}
		(*offer)["play_num"] = getInt(kept, "plays " + std::to_string(id));
		++offer;
	}
	visit.pool["pc"]["free_gacha_fg"] = isFree ? 1 : 0;
	visit.reply["pc"]["#gacha_list"] = std::move(offers);
	const Json data = visit.world.get("draws", visit.now);
	visit.reply["pc"]["gacha_ticker"] = data.value("ticker", Json::array());
	Json report = visit.notes.value("report", Json::array());
	int number = 1000;
	for (const std::string& id : people::getAll(visit)) {
		if (report.size() >= 6)
			break;
		const Json row = people::getRow(visit, id);
		if (getInt(row, "card_rarity") >= reportWorth)
			report.push_back({{"id", ++number},
			                  {"pc_id", id},
			                  {"name", row["player_name"]},
			                  {"card_id", row["card_id"]},
			                  {"create_time", visit.now - number * 7},
			                  {"card_level", 1},
			                  {"blessing_count", 0}});
	}
	visit.reply["pc"]["gacha_report"] = std::move(report);
	visit.reply["campaigns"]["gacha_rotation"] = data.value("banners", Json::array());
	goods::sendPlayer(visit);
}

Json getOffer(Visit& visit)
{
	const Json offers = getOffers(visit);
	const auto offer = offers.find(std::to_string(visit.form.getInt("gacha_id")));
	if (offer == offers.end())
		throw Refusal{closed, "登用できません", "この登用は終わりました。"};
	return *offer;
}

void pay(Visit& visit, const Json& offer, int draws)
{
	const int type = getInt(offer, "type"), price = getInt(offer, "point") * draws;
	if (const int ticket = getInt(offer, "ticket_item_id"); ticket > 0)
		return goods::take(visit, goods::item, ticket, std::max(1, getInt(offer, "ticket_use_num")) * draws);
	if (type == dailyDraw) {
		Json& day = visit.notes["draws"]["day"];
		if (day == int(visit.now / 86400))
			visit.refuse("今日の登用は終わりました。");
		day = int(visit.now / 86400);
	} else if (type == friendshipDraw) {
		goods::take(visit, goods::friendship, 0, price);
	} else {
		goods::take(visit, goods::money, 0, price, noMoney);
	}
}

/// Draws so many cards into the player's box and tells about them.
void draw(Visit& visit, const Json& offer, int cards)
{
	if (getInt(visit.pool, "pc.card_num") + cards > getInt(visit.pool, "pc.card_num_max") + 20)
		visit.refuse("武将がいっぱいです。");
	Json drawn = Json::array();
	for (int i = 0; i < cards; ++i) {
		const int kind = drawKind(visit.world, offer.at("odds"));
		const Json* const master = visit.world.getRecord("card_data", kind);
		if (!master)
			continue;
		const int known = getInt(visit.pool, "pc.flag." + std::to_string(getInt(*master, "flag_id")));
		const int index = cards::add(visit.world, visit.pool, kind), rarity = getInt(*master, "rarity");
		drawn.push_back({{"id", index}, {"card_id", kind}, {"rarity", rarity}, {"new_flag", known ? 0 : 1}});
		visit.send("pc.cards." + std::to_string(index));
		if (rarity >= reportWorth) {
			Json report = visit.notes.value("report", Json::array());
			report.insert(report.begin(), Json{{"id", 2000 + index},
			                                   {"pc_id", getText(visit.pool, "pc.id")},
			                                   {"name", getText(visit.pool, "pc.name")},
			                                   {"card_id", kind},
			                                   {"create_time", visit.now},
			                                   {"card_level", 1},
			                                   {"blessing_count", 0}});
			if (report.size() > longestReport)
				report.erase(report.end() - 1);
			visit.notes["report"] = std::move(report);
		}
	}
	visit.reply["pc"]["#gacha_result"] = {
	    {"gacha_id", offer["ID"]},
	    {"gacha_data", {{"ID", offer["ID"]}, {"relation_id", getInt(offer, "relation_id")}}},
	    {"nosort_cards", std::move(drawn)}};
	visit.reply["gacha_result"]["review_disp_flag"] = 0;
}

/// One stamp a draw, in order; each cell has its reward, the last opens a new sheet.
void stamp(Visit& visit, const Json& offer)
{
	std::vector<int> stamps = visit.notes["draws"].value("stamps", std::vector<int>());
	stamps.resize(sheetCells);
	const auto free = std::find(stamps.begin(), stamps.end(), 0);
	const std::size_t cell = std::size_t(free - stamps.begin()) % sheetCells;
	stamps[cell] = 1;
	const Json& data = offer["sheet_info"]["data"];
	goods::sendPresent(visit, data["reward_type"][cell], data["reward_id"][cell], data["reward_vol"][cell],
	                   "登用の特典");
	const bool isFull = std::count(stamps.begin(), stamps.end(), 0) == 0;
	Json& result = visit.reply["pc"]["#sheet_gacha_result"];
	result["now"] = {{"new_index", cell}, {"stamp", stamps}, {"data", data}};
	result["next_sheet_flag"] = isFull ? 1 : 0;
	if (isFull) {
		std::fill(stamps.begin(), stamps.end(), 0);
		result["next"] = {{"stamp", stamps}, {"data", data}};
	}
	visit.notes["draws"]["stamps"] = stamps;
}

void play(Visit& visit)
{
	const Json offer = getOffer(visit);
	const int draws = std::clamp(visit.form.getInt("gacha_num", 1), 1, 10);
	pay(visit, offer, draws);
	draw(visit, offer, draws * std::max(1, getInt(offer, "num")));
	Json& kept = reach(visit.notes, "draws");
	Json& plays = kept["plays " + std::to_string(getInt(offer, "ID"))];
	plays = (plays.is_number() ? plays.get<int>() : 0) + draws;
	if (const int step = getInt(offer, "step"); step > 0)
		kept["step " + std::to_string(getInt(offer, "relation_id"))] = step >= getInt(offer, "steps") ? 0 : step;
	Json presents = Json::array();
	if (const Json* const bonus = find(offer, "item_info.0")) {
		goods::sendPresent(visit, (*bonus)["item_type"], (*bonus)["item_id"], (*bonus)["item_num"], "登用のおまけ");
		presents.push_back(
		    {{"item_id", (*bonus)["item_id"]}, {"type", (*bonus)["item_type"]}, {"num", (*bonus)["item_num"]}});
	}
	visit.reply["pc"]["gacha_presents"] = std::move(presents);
	if (getInt(offer, "sheet_relation_id") > 0)
		stamp(visit, offer);
	sendOffers(visit);
}

Json makeCatalog(const Visit& visit, const Json& odds)
{
	std::map<std::size_t, int> counts;
	for (const Json& kind : visit.world.getTable("card_data"))
		if (getInt(kind, "rank") == 1)
			++counts[std::size_t(getInt(kind, "rarity"))];
	Json rows = Json::array();
	for (const Json& kind : visit.world.getTable("card_data")) {
		const std::size_t rarity = std::size_t(getInt(kind, "rarity"));
		if (getInt(kind, "rank") != 1 || rarity == 0 || rarity > odds.size() || odds[rarity - 1].get<double>() <= 0)
			continue;
		const double rate = odds[rarity - 1].get<double>() / counts[rarity];
		std::string text = std::to_string(rate);
		text.resize(text.find('.') + 4);
		rows.push_back({{"card_id", kind["ID"]}, {"rate", rate}, {"rate_str", text + "%"}});
	}
	return rows;
}

void sendRates(Visit& visit)
{
	const Json offer = getOffer(visit);
	Json texts = {""};
	for (const Json& percent : offer["odds"]) {
		std::string text = std::to_string(percent.get<double>());
		text.resize(text.find('.') + 3);
		texts.push_back(text + "%");
	}
	visit.reply["pc"]["gacha_stats_rarity"][std::to_string(getInt(offer, "ID"))] = {{"rarity_str", std::move(texts)}};
	visit.reply["pc"]["gacha_catalog_list"] = makeCatalog(visit, offer["odds"]);
	visit.reply["pc"]["help_text"] = {"登用できる武将の一覧です。", "確率は小数点以下を省いて表示しています。"};
}

void bless(Visit& visit)
{
	goods::give(visit, goods::friendship, 0, 10);
	visit.reply["bless"] = {{"friendship_point_self", 10}, {"friendship_point_target", 10}};
	goods::sendPlayer(visit);
}

// --- the box: so many cards of each rarity, and each draw leaves one less -------------------------------------------

constexpr const char* rarities[] = {"r", "sr", "ssr", "le"}; // rarity 2 to 5
constexpr int customBox = 3;

Json getBoxData(const Visit& visit)
{
	return visit.world.get("draws", visit.now).value("box", Json::object());
}

void sendBox(Visit& visit)
{
	Json data = getBoxData(visit);
	const Json& kept = reach(visit.notes, "box");
	Json& info = data["box_gacha_info"];
	for (const char* rarity : rarities)
		info["count"][rarity] = getInt(kept, rarity);
	// A custom box counts as chosen when its cards are.
	const int type = getInt(kept, "type");
	info["box_type"] = type == customBox && !kept.contains("chosen") ? 0 : type;
	info["item_num"] = {goods::count(visit.pool, goods::item, getInt(info, "item_id.0"))};
	visit.reply["select_flag"] = type != 0 ? 1 : 0;
	merge(visit.reply, data);
	goods::sendPlayer(visit);
}

void chooseBox(Visit& visit)
{
	visit.notes["box"] = {{"type", std::clamp(visit.form.getInt("box_type"), 1, customBox)}};
	visit.reply["box_gacha_select_result"] = {{"title", "宝蔵を選びました"}, {"text", "この宝蔵から登用します。"}};
	sendBox(visit);
}

void chooseCards(Visit& visit)
{
	Json chosen = Json::array();
	for (const char* list : {"le_hime_ids", "le_ids", "ssr_ids"})
		for (int id : visit.form.getList(list))
			chosen.push_back(id);
	visit.notes["box"] = {{"type", customBox}, {"chosen", std::move(chosen)}};
	visit.reply["box_gacha_select_result"] = {{"title", "武将を選びました"},
	                                          {"text", "選んだ武将が宝蔵に入りました。"}};
	sendBox(visit);
}

void resetBox(Visit& visit)
{
	visit.notes["box"] = Json::object();
	sendBox(visit);
}

void playBox(Visit& visit)
{
	const Json info = getBoxData(visit).value("box_gacha_info", Json::object());
	Json& kept = reach(visit.notes, "box");
	const int byItem = visit.form.getInt("item_gacha_num");
	const int wanted = byItem > 0 ? std::min(byItem, 10) : visit.form.getInt("gacha_num", 1) >= 11 ? 11 : 1;
	std::vector<int> left;
	for (const char* rarity : rarities)
		left.push_back(getInt(info, std::string("count.") + rarity + "_max") - getInt(kept, rarity));
	int total = 0;
	for (int count : left)
		total += count;
	if (total < wanted)
		throw Refusal{closed, "登用できません", "宝蔵の残りが足りません。"};
	if (byItem > 0)
		goods::take(visit, goods::item, getInt(info, "item_id.0"), getInt(info, "item_use_num.0") * wanted);
	else
		goods::take(visit, goods::money, 0, getInt(info, wanted > 1 ? "point_11" : "point_1"), noMoney);

	Json odds = {0};
	for (int count : left)
		odds.push_back(100.0 * count / total);
	draw(visit, {{"ID", info["box_gacha_id"]}, {"odds", odds}}, wanted);
	for (const Json& card : visit.reply["pc"]["#gacha_result"]["nosort_cards"]) {
		const char* const rarity = rarities[std::clamp(getInt(card, "rarity") - 2, 0, 3)];
		kept[rarity] = getInt(kept, rarity) + 1;
	}
	visit.reply["pc"]["gacha_presents"] = Json::array();
	visit.reply["box_gacha_retry_gacha"] = {{"type", byItem > 0 ? 2 : wanted > 1 ? 0 : 1}, {"index", 0}};
	sendOffers(visit);
	sendBox(visit);
}

void sendBoxCatalog(Visit& visit)
{
	Json rows = makeCatalog(visit, Json{0, 40, 40, 15, 5});
	for (Json& row : rows)
		row["card_remain"] = 1;
	visit.reply["box_gacha_catalog"] = {{"type", std::max(1, visit.form.getInt("box_type"))},
	                                    {"list", std::move(rows)},
	                                    {"help_text", {"宝蔵に入っている武将です。", ""}}};
	sendBox(visit);
}

} // namespace

const Handlers draws = {
    {"gacha/getgachainfo", sendOffers},
    {"gacha/getgachadata", sendOffers},
    {"gacha/changesheet", sendOffers},
    {"gacha/playgacha", play},
    {"gacha/statsrarity", sendRates},
    {"gacha/cataloglist", sendRates},
    {"gacha/blessing", bless},
    {"boxgacha/getinfo", sendBox},
    {"boxgacha/playboxgacha", playBox},
    {"boxgacha/resetbox", resetBox},
    {"boxgacha/selectbox", chooseBox},
    {"boxgacha/selectcard", chooseCards},
    {"boxgacha/cataloglist", sendBoxCatalog},
};

} // namespace server::families
