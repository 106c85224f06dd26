/*
 * Runs the draws: lists the offers, takes payment, picks cards at random and hands them out, and
 * does the same for a box with a limited number of copies. play() and playBox() follow one course:
 * check the offer, pay, giveDrawn(), giveBonus(), then send the offers afresh. The player's
 * standing lives in visit.notes, under "draws" (day, steps, plays, stamps) and "box" (type, chosen
 * and drawn cards). Answers are worked out from it, so the notes must be written before
 * sendOffers() or sendBox() runs.
 */
#include "engine/base/Strings.h"
#include "server/Calendar.h"
#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include <algorithm>
#include <random>

namespace server::families {

namespace {

constexpr int closed = 600, noMoney = 604, boxClosed = 3107; // error codes that the draw pages know
constexpr int paidStones = 1;                                // a "cost_type"
constexpr int legend = 5;
constexpr int mileItem = 15, stonesForAMile = 10;
constexpr int friendshipDraw = 5, dailyDraw = 7;
constexpr int reportWorth = 4; // rarity from which a draw is told to everybody
constexpr std::size_t longestReport = 3, longestMileLog = 50;
constexpr int sheetCells = 9;

// One generator, seeded at the first call and shared by everything random here.
std::mt19937& getRandom()
{
	static std::mt19937 random(std::random_device{}());
	return random;
}

/// The warlords of a rarity, before any evolution.
std::vector<int> getKinds(const World& world, int rarity)
{
	std::vector<int> kinds;
	for (const Json& kind : world.getTable("card_data"))
		if (getInt(kind, "rarity") == rarity && getInt(kind, "rank") == 1 && getInt(kind, "card_type") == 0)
			kinds.push_back(getInt(kind, "ID"));
	return kinds;
}

/// A draw by its odds, percent for rarities 1 to 5.
int drawKind(const World& world, const Json& odds)
{
	// Percents become hundredths out of 10000. With odds of 50, 30, 15, 4 and 1 a roll of 8200
	// falls to 3200, 200, then -1300, which means rarity 3. If the odds add up to less than 100,
	// the last rarity takes what is left.
	int chance = int(getRandom()() % 10000), rarity = 1;
	for (std::size_t i = 0; i < odds.size(); ++i) {
		chance -= int(odds[i].get<double>() * 100);
		rarity = int(i) + 1;
		if (chance < 0)
			break;
	}
	const std::vector<int> kinds = getKinds(world, rarity);
	// Within a rarity each card is equally likely, which is how sendRates() shows it. 0 stands for
	// a rarity without cards, and giveDrawn() passes over a kind that has no master record.
	return kinds.empty() ? 0 : kinds[getRandom()() % kinds.size()];
}

Json getOffers(const Visit& visit)
{
	return visit.world.get("draws", visit.now).value("offers", Json::object());
}

int getDay(const Visit& visit)
{
	return calendar::getDay(visit.now).number;
}

/// False for a step of a series that the player has taken, or not reached.
bool isInTurn(const Visit& visit, const Json& offer)
{
	const int step = getInt(offer, "step");
	// The notes hold the last step taken: after step 2 only step 3 is in turn, and without a note
	// step 1. An offer with no step is always in turn.
	return step <= 0 || step == 1 + getInt(visit.notes, "draws.step " + std::to_string(getInt(offer, "relation_id")));
}

/// Who has drawn a rare warlord: the player, and others. A report can be blessed once, and nobody blesses himself.
Json makeReport(const Visit& visit)
{
	constexpr std::size_t fewest = 6;
	Json report = visit.notes.value("report", Json::array());
	if (report.size() > longestReport) // from an earlier version
		report.erase(report.begin() + longestReport, report.end());
	// A count of 1 is what canBless() takes for already blessed.
	for (Json& own : report)
		own["blessing_count"] = 1;
	int number = 1000;
	for (const std::string& id : people::getAll(visit)) {
		if (report.size() >= fewest)
			break;
		const Json row = people::getRow(visit, id);
		if (getInt(row, "card_rarity") < reportWorth)
			continue;
		// Numbers go from 1001 up in the order of people::getAll(), and a blessing is noted under
		// its number, so that order must hold between visits. The player's own reports are
		// numbered from 2000 on to keep clear of these.
		++number;
		// The time is counted back from now, 7007 seconds for number 1001, so these reports don't
		// grow old.
		report.push_back({{"id", number},
		                  {"pc_id", id},
		                  {"name", row["player_name"]},
		                  {"card_id", row["card_id"]},
		                  {"create_time", visit.now - number * 7},
		                  {"card_level", 1},
		                  {"blessing_count", getInt(visit.notes, "blessed." + std::to_string(number))}});
	}
	return report;
}

/// The offers as this player sees them.
void sendOffers(Visit& visit)
{
	Json offers = getOffers(visit);
	const Json& kept = reach(visit.notes, "draws");
	bool isFree = false;
	// erase() gives the next offer, so the iterator moves on only past an offer that stays.
	for (auto offer = offers.begin(); offer != offers.end();) {
		const int id = getInt(*offer, "ID");
		const bool isDaily = getInt(*offer, "type") == dailyDraw;
		// Of a series of steps only the next one is there, and the free draw only until it is taken.
		if (!isInTurn(visit, *offer) || (isDaily && getInt(kept, "day") == getDay(visit))) {
			offer = offers.erase(offer);
			continue;
		}
		isFree |= isDaily;
		// Until the first stamp is noted, the sheet shows the stamps of the content.
		if (getInt(*offer, "sheet_relation_id") > 0 && kept.contains("stamps"))
			(*offer)["sheet_info"]["sheet_stamp"] = kept["stamps"];
		(*offer)["play_num"] = getInt(kept, "plays " + std::to_string(id));
		++offer;
	}
	visit.pool["pc"]["free_gacha_fg"] = isFree ? 1 : 0;
	visit.reply["pc"]["#gacha_list"] = std::move(offers);
	const Json data = visit.world.get("draws", visit.now);
	visit.reply["pc"]["gacha_ticker"] = data.value("ticker", Json::array());
	visit.reply["pc"]["gacha_report"] = makeReport(visit);
	visit.reply["campaigns"]["gacha_rotation"] = data.value("banners", Json::array());
	goods::sendPlayer(visit);
}

Json getOffer(Visit& visit)
{
	const Json offers = getOffers(visit);
	const auto offer = offers.find(std::to_string(visit.form.getInt("gacha_id")));
	// An unknown offer and a step out of turn get the same answer. Whether the day's free draw is
	// still there is tested in pay().
	if (offer == offers.end() || !isInTurn(visit, *offer))
		throw Refusal{closed, "登用できません", "このガチャは終了しました。"};
	return *offer;
}

/// Stones that are spent on draws bring miles. Some offers want bought ones.
void payStones(Visit& visit, int price, const std::string& offerName, bool wantsBought = false)
{
	// Only an offer that wants bought stones lowers their count: with 300 of them and a price of
	// 500 this is -200 and refused. For other offers it stays 300, and only take() deals with the
	// price.
	const int bought = getInt(visit.pool, "pc.real_money_point_cost") - (wantsBought ? price : 0);
	if (bought < 0)
		throw Refusal{noMoney, "確認", "有償の輝石が足りません。"};
	visit.pool["pc"]["real_money_point_cost"] = bought;
	goods::take(visit, goods::money, 0, price, noMoney);

	// Whole miles only: 95 stones bring 9.
	const int miles = price / stonesForAMile;
	goods::give(visit, goods::item, mileItem, miles);
	visit.pool["pc"]["now_mile"] = getInt(visit.pool, "pc.now_mile") + miles;
	Json& log = visit.notes["mile_log"];
	log.push_back({{"text", offerName + "で里程札 " + std::to_string(miles) + "P"}, {"time", visit.now}});
	// Each payment adds one entry, so dropping the oldest once is enough to stay within the limit.
	if (log.size() > longestMileLog)
		log.erase(log.begin());
}

void pay(Visit& visit, const Json& offer, int draws)
{
	const int type = getInt(offer, "type"), price = getInt(offer, "point") * draws;
	// ticket_use_num is for one draw and counts as at least 1, so with 0 in the offer ten draws
	// still need 10 tickets.
	const int ticket = getInt(offer, "ticket_item_id"), tickets = std::max(1, getInt(offer, "ticket_use_num")) * draws;
	// Tickets go before the other ways of paying, but only if they cover all the draws; they are
	// not mixed with stones. An offer with tickets and no price has no other way, so it reaches
	// take() even with too few.
	if (ticket > 0 && (price == 0 || goods::count(visit.pool, goods::item, ticket) >= tickets)) {
		goods::take(visit, goods::item, ticket, tickets);
	} else if (type == dailyDraw) {
		Json& day = visit.notes["draws"]["day"];
		// The day is noted only after this test. A missing note is null and equals no day.
		if (day == getDay(visit) || draws > 1)
			visit.refuse("本日の無料ガチャは終了しました。");
		day = getDay(visit);
	} else if (type == friendshipDraw) {
		goods::take(visit, goods::friendship, 0, price);
	} else {
		payStones(visit, price, getText(offer, "name"), getInt(offer, "cost_type") == paidStones);
	}
}

/// Puts the drawn cards into the player's box and tells about them. His first legend is the moment to ask for a review.
void giveDrawn(Visit& visit, const Json& offer, const std::vector<int>& kinds)
{
	// Up to 20 cards over the limit are let in: with a limit of 100 and 110 held, 10 more pass and
	// 11 don't.
	if (getInt(visit.pool, "pc.card_num") + int(kinds.size()) > getInt(visit.pool, "pc.card_num_max") + 20)
		visit.refuse("武将枠がいっぱいです。");
	// Read before the loop sets it, so that the flag at the end goes out only with the draw that
	// brought the first legend.
	const bool wasAsked = getInt(visit.notes, "draws.asked for review") != 0;
	Json drawn = Json::array();
	for (const int kind : kinds) {
		const Json* const master = visit.world.getRecord("card_data", kind);
		if (!master)
			continue;
		// Has to be read before cards::add(), which is given the pool to change.
		const int known = getInt(visit.pool, "pc.flag." + std::to_string(getInt(*master, "flag_id")));
		const int index = cards::add(visit.world, visit.pool, kind), rarity = getInt(*master, "rarity");
		drawn.push_back({{"id", index}, {"card_id", kind}, {"rarity", rarity}, {"new_flag", known ? 0 : 1}});
		visit.send("pc.cards." + std::to_string(index));
		if (rarity == legend)
			visit.notes["draws"]["asked for review"] = 1;
		if (rarity >= reportWorth) {
			Json report = visit.notes.value("report", Json::array());
			report.insert(report.begin(), Json{{"id", 2000 + index},
			                                   {"pc_id", getText(visit.pool, "pc.id")},
			                                   {"name", getText(visit.pool, "pc.name")},
			                                   {"card_id", kind},
			                                   {"create_time", visit.now},
			                                   {"card_level", 1}});
			if (report.size() > longestReport)
				report.erase(report.end() - 1);
			visit.notes["report"] = std::move(report);
		}
	}
	// playBox() passes an offer with nothing but an ID, so the relation is read by getInt(), which
	// then gives 0.
	visit.reply["pc"]["#gacha_result"] = {
	    {"gacha_id", offer["ID"]},
	    {"gacha_data", {{"ID", offer["ID"]}, {"relation_id", getInt(offer, "relation_id")}}},
	    {"nosort_cards", std::move(drawn)}};
	visit.reply["gacha_result"]["review_disp_flag"] = wasAsked ? 0 : getInt(visit.notes, "draws.asked for review");
}

/// One of the bonus items by their rates, for each draw.
void giveBonus(Visit& visit, const Json* bonuses, int draws)
{
	Json presents = Json::array();
	for (int i = 0; bonuses && i < draws; ++i) {
		// Rates are texts with whole percents. With "70" and "20" a roll of 75 falls to 5, then to
		// -15, and gives the second bonus; a roll of 95 falls to 25, then to 5, and gives none.
		int chance = int(getRandom()() % 100);
		for (const Json& bonus : *bonuses) {
			chance -= std::atoi(getText(bonus, "rate").c_str());
			if (chance >= 0)
				continue;
			goods::sendPresent(visit, bonus["item_type"], bonus["item_id"], bonus["item_num"], "ガチャのおまけ");
			presents.push_back(
			    {{"item_id", bonus["item_id"]}, {"type", bonus["item_type"]}, {"num", bonus["item_num"]}});
			break;
		}
	}
	visit.reply["pc"]["gacha_presents"] = std::move(presents);
}

/// One stamp a draw, on any free cell. The last one brings the rewards for a full sheet too, and a new sheet.
void stamp(Visit& visit, const Json& offer)
{
	constexpr int forFullSheet = 2; // a "reward_status"

	// The reward lists run parallel to the nine cells and must have an entry for each, since [] on
	// a const Json does not check the range.
	const Json& data = offer["sheet_info"]["data"];
	const auto reward = [&](std::size_t cell) {
		goods::sendPresent(visit, data["reward_type"][cell], data["reward_id"][cell], data["reward_vol"][cell],
		                   "宝印シートの報酬");
	};
	// A player without stamps starts with those of the content. play() calls this once per
	// request, so ten draws at once bring one stamp.
	std::vector<int> stamps =
	    visit.notes["draws"].value("stamps", offer["sheet_info"]["sheet_stamp"].get<std::vector<int>>());
	stamps.resize(sheetCells);
	std::vector<std::size_t> free, last;
	// Cells for the full sheet are kept apart: they are not picked at random, and the sheet
	// doesn't wait for them to be full.
	for (std::size_t cell = 0; cell < stamps.size(); ++cell)
		if (data["reward_status"][cell] == forFullSheet)
			last.push_back(cell);
		else if (stamps[cell] == 0)
			free.push_back(cell);
	const std::size_t cell = free.empty() ? 0 : free[getRandom()() % free.size()];
	stamps[cell] = 1;
	reward(cell);

	// The free cells were counted before this stamp, so one then means none now.
	const bool isFull = free.size() <= 1;
	Json& result = visit.reply["pc"]["#sheet_gacha_result"];
	// Put into the reply before the stamps are cleared, so it holds the finished sheet beside the
	// next one.
	result["now"] = {{"new_index", cell}, {"stamp", stamps}, {"data", data}};
	result["next_sheet_flag"] = isFull ? 1 : 0;
	if (isFull) {
		std::ranges::for_each(last, reward);
		std::ranges::fill(stamps, 0);
		result["next"] = {{"stamp", stamps}, {"data", data}};
	}
	visit.notes["draws"]["stamps"] = stamps;
}

void play(Visit& visit)
{
	const Json offer = getOffer(visit);
	const int draws = std::clamp(visit.form.getInt("gacha_num", 1), 1, 10);
	// sendOffers() has to come last of these steps, as it reads the plays, the step and the stamps
	// that they write.
	pay(visit, offer, draws);
	std::vector<int> kinds(std::size_t(draws * std::max(1, getInt(offer, "num"))));
	std::ranges::generate(kinds, [&] { return drawKind(visit.world, offer.at("odds")); });
	giveDrawn(visit, offer, kinds);
	Json& kept = reach(visit.notes, "draws");
	Json& plays = kept["plays " + std::to_string(getInt(offer, "ID"))];
	plays = (plays.is_number() ? plays.get<int>() : 0) + draws;
	// After the last step 0 is kept, which brings step 1 back: in a series of 3, step 2 leaves 2
	// and step 3 leaves 0.
	if (const int step = getInt(offer, "step"); step > 0)
		kept["step " + std::to_string(getInt(offer, "relation_id"))] = step >= getInt(offer, "steps") ? 0 : step;
	giveBonus(visit, find(offer, "item_info"), draws);
	if (getInt(offer, "sheet_relation_id") > 0)
		stamp(visit, offer);
	sendOffers(visit);
}

std::string writePercent(double percent)
{
	return engine::format("%.3f", percent);
}

void sendRates(Visit& visit)
{
	const Json offer = getOffer(visit);
	// The empty first text takes the place of rarity 0, so the length of the list is the rarity of
	// the next odds.
	Json rarities = {""}, rows = Json::array();
	for (const Json& odds : offer["odds"]) {
		const double percent = odds.get<double>();
		const std::vector<int> kinds = getKinds(visit.world, int(rarities.size()));
		rarities.push_back(writePercent(percent));
		// 3 percent shared by 12 cards shows as 0.250 each. A rarity without cards doesn't get to
		// the division.
		for (const int kind : kinds)
			if (const double rate = percent / double(kinds.size()); rate > 0)
				rows.push_back({{"card_id", kind}, {"rate", rate}, {"rate_str", writePercent(rate)}});
	}
	visit.reply["pc"]["gacha_stats_rarity"][std::to_string(getInt(offer, "ID"))] = {
	    {"rarity_str", std::move(rarities)}};
	visit.reply["pc"]["gacha_catalog_list"] = std::move(rows);
	visit.reply["pc"]["help_text"] = visit.world.getRaw("draws").value("notes", Json::array());
}

/// The draws' page tells of a report, or the guild's log does.
bool canBless(const Visit& visit, int id)
{
	// A report on the page decides at once; only an id that isn't there is looked for in the
	// guild's log.
	for (const Json& row : makeReport(visit))
		if (row["id"] == id)
			return row["blessing_count"] == 0;
	// Kept in a variable because log points into it.
	const Json guild = people::getGuild(visit, people::getOwnGuild(visit));
	const Json* const log = find(guild, "log_details");
	return log && std::ranges::any_of(*log, [&](const Json& entry) {
		       return getInt(entry, "gacha_report_id") == id && getInt(entry, "can_bless") == 1;
	       });
}

void bless(Visit& visit)
{
	constexpr int thanks = 10;
	const int id = visit.form.getInt("gacha_report_id");
	if (!canBless(visit, id))
		visit.refuse("祝福できません。");
	visit.notes["blessed"][std::to_string(id)] = 1;
	goods::give(visit, goods::friendship, 0, thanks);
	visit.reply["bless"] = {{"friendship_point_self", thanks}, {"friendship_point_target", thanks}};
	sendOffers(visit);
}

// --- the box: so many copies of each card, and each draw leaves one less ---------------------------------------------

constexpr const char* rarities[] = {"r", "sr", "ssr", "le"}; // rarity 2 to 5
// The type whose best cards the player picks himself in chooseCards().
constexpr int customBox = 3;

// One kind of card in a box: copies is how many a full box has, drawn how many this player has
// taken out. playBox() draws from the difference.
struct BoxCard {
	int kind;
	std::string rarity;
	int copies, drawn;
};

/// What a box of that type holds for this player. Its best cards are named; below them every warlord is in it.
std::vector<BoxCard> getContents(const Visit& visit, int type)
{
	const Json& data = visit.world.getRaw("draws");
	// Drawn counts and chosen cards belong to the player's present box; another type is shown full
	// and with the content's cards.
	const bool isOwn = type == getInt(visit.notes, "box.type");
	const Json* named = isOwn ? find(visit.notes, "box.chosen") : nullptr;
	// If the content names no cards for the type either, only rarities 2 and 3 are in the box.
	if (!named)
		named = find(data, "boxes." + std::to_string(type));

	std::vector<BoxCard> contents;
	for (int rarity = 2; rarity <= legend; ++rarity) {
		const std::string name = rarities[rarity - 2];
		for (const int kind : getKinds(visit.world, rarity))
			if (rarity < reportWorth || (named && std::find(named->begin(), named->end(), kind) != named->end()))
				contents.push_back({kind, name, getInt(data, "box_copies." + name),
				                    isOwn ? getInt(visit.notes, "box.drawn." + std::to_string(kind)) : 0});
	}
	return contents;
}

Json getBoxData(const Visit& visit)
{
	const Json data = visit.world.get("draws", visit.now).value("box", Json::object());
	// A form without a number falls back on the present box, so only a request that names another
	// one is refused.
	if (const int id = getInt(data, "box_gacha_info.box_gacha_id"); visit.form.getInt("box_gacha_id", id) != id)
		throw Refusal{boxClosed, "登用できません", "この箱ガチャは終了しました。"};
	return data;
}

/// A box of the player's own counts as chosen when its cards are.
int getChosenBox(const Visit& visit)
{
	const int type = getInt(visit.notes, "box.type");
	return type == customBox && !find(visit.notes, "box.chosen") ? 0 : type;
}

void sendBox(Visit& visit)
{
	Json data = getBoxData(visit);
	Json& info = data["box_gacha_info"];
	const int type = getChosenBox(visit);
	info["box_type"] = type;
	info["le"] = info["ssr"] = Json::array();
	// With no box chosen, the contents of box 1 are shown.
	for (const BoxCard& card : getContents(visit, std::max(type, 1))) {
		Json& count = reach(info, "count");
		// Sums over the rarity: 20 kinds with 5 copies each make 100. Card by card, only rarities
		// with a list in info are told, such as the two made above.
		count[card.rarity + "_max"] = getInt(count, card.rarity + "_max") + card.copies;
		count[card.rarity] = getInt(count, card.rarity) + card.drawn;
		if (info.contains(card.rarity))
			info[card.rarity].push_back(
			    {{"card_id", card.kind}, {"card_count", card.drawn}, {"card_count_max", card.copies}});
	}
	info["item_num"] = {goods::count(visit.pool, goods::item, getInt(info, "item_id.0"))};
	// The content's stock less the draws by item that playBox() has noted.
	info["item_stock_num"] = {getInt(info, "item_stock_num.0") - getInt(visit.notes, "box.by item")};
	visit.reply["select_flag"] = type != 0 ? 1 : 0;
	// Merged and not assigned, so that the offers which playBox() has put there before remain.
	merge(visit.reply, data);
	goods::sendPlayer(visit);
}

void chooseBox(Visit& visit)
{
	const int type = std::clamp(visit.form.getInt("box_type"), 1, customBox);
	// A new object drops the drawn cards and the draws by item, so choosing a box starts it full,
	// even the same one again.
	visit.notes["box"] = {{"type", type}};
	visit.reply["box_gacha_select_result"] = {{"title", type == customBox ? "" : "箱を選びました"},
	                                          {"text", "この箱から登用します。"}};
	sendBox(visit);
}

void chooseCards(Visit& visit)
{
	const Json offered = getBoxData(visit).value("box_gacha_select_list", Json::object());
	Json chosen = Json::array();
	for (const std::string category : {"le_hime", "le", "ssr"}) {
		const std::vector<int> ids = visit.form.getList(category + "_ids");
		int count = 0;
		// Goes through the offered cards and not through the ids, so an id given twice counts once
		// and an unknown one not at all.
		for (const Json& card : offered.value(category, Json::object()))
			if (std::ranges::count(ids, getInt(card, "unique_id")) > 0) {
				chosen.push_back(card["card_id"]);
				++count;
			}
		if (count != getInt(offered, category + "_select_num"))
			visit.refuse("選んだ武将の数が合いません。");
	}
	visit.notes["box"] = {{"type", customBox}, {"chosen", std::move(chosen)}};
	sendBox(visit);
}

void resetBox(Visit& visit)
{
	// Forgets the type, the chosen cards and the counts, so select_flag goes out as 0.
	visit.notes["box"] = Json::object();
	sendBox(visit);
}

void playBox(Visit& visit)
{
	enum Way { single = 1, eleven, byItem }; // as "box_gacha_retry_gacha" numbers them

	const Json info = getBoxData(visit).value("box_gacha_info", Json::object());
	const int itemDraws = std::min(visit.form.getInt("item_gacha_num"), 10);
	// Draws by item win over those by stones. With stones, 11 or more asked for make eleven, and
	// anything less makes one.
	const Way way = itemDraws > 0 ? byItem : visit.form.getInt("gacha_num", 1) >= 11 ? eleven : single;
	const std::size_t wanted = way == byItem ? std::size_t(itemDraws) : way == eleven ? 11 : 1;

	// One entry for each copy still in the box: a card with 3 copies, 1 of them drawn, is in here
	// twice and twice as likely as a last copy. Shuffling and cutting then draws without putting
	// back.
	std::vector<int> left;
	for (const BoxCard& card : getContents(visit, getChosenBox(visit)))
		left.insert(left.end(), std::size_t(std::max(card.copies - card.drawn, 0)), card.kind);
	// Tested before anything is paid.
	if (getChosenBox(visit) == 0 || left.size() < wanted)
		visit.refuse("箱の残りが足りません。");
	std::ranges::shuffle(left, getRandom());
	left.resize(wanted);

	Json& kept = reach(visit.notes, "box");
	if (way == byItem) {
		kept["by item"] = getInt(kept, "by item") + itemDraws;
		// The new sum is tested: with a stock of 5 and 4 used, 2 more make 6 and are refused.
		if (getInt(kept, "by item") > getInt(info, "item_stock_num.0"))
			visit.refuse("この箱では、もう使えません。");
		goods::take(visit, goods::item, getInt(info, "item_id.0"), getInt(info, "item_use_num.0") * itemDraws);
	} else {
		payStones(visit, getInt(info, way == eleven ? "point_11" : "point_1"), getText(info, "name"));
	}
	for (const int kind : left) {
		const std::string path = "drawn." + std::to_string(kind);
		// Read first, because reach() makes a missing count an empty object.
		const int before = getInt(kept, path);
		reach(kept, path) = before + 1;
	}
	giveDrawn(visit, {{"ID", info["box_gacha_id"]}}, left);
	// Eleven draws by stones count once for the bonus, while draws by item count one by one.
	giveBonus(visit,
	          find(info, way == byItem   ? "item_info.use_item.0"
	                     : way == eleven ? "item_info.use_cost_11"
	                                     : "item_info.use_cost_1"),
	          std::max(itemDraws, 1));
	visit.reply["box_gacha_retry_gacha"] = {{"type", way}, {"index", 0}};
	sendOffers(visit);
	sendBox(visit);
}

void sendBoxCatalog(Visit& visit)
{
	// The type comes from the form, so a player can look into boxes other than his own.
	const int type = std::max(1, visit.form.getInt("box_type"));
	Json rows = Json::array();
	for (const BoxCard& card : getContents(visit, type))
		rows.push_back({{"card_id", card.kind}, {"card_remain", card.copies - card.drawn}});
	visit.reply["box_gacha_catalog"] = {{"type", type},
	                                    {"list", std::move(rows)},
	                                    {"help_text", visit.world.getRaw("draws").value("box_notes", Json::array())}};
	visit.reply["pc"]["gacha_stats_rarity"] = nullptr; // those of another offer would be shown
	sendBox(visit);
}

} // namespace

/// The sign on the footer counts the day's free draw.
void endDrawDay(Visit& visit, int)
{
	// Nothing has to be reset: the noted day no longer equals today's number once the day has
	// changed.
	visit.pool["pc"]["free_gacha_fg"] = int(getInt(visit.notes, "draws.day") != getDay(visit));
}

/// The sheet of stamps names the month for which it is good.
void endDrawMonth(Visit& visit, int)
{
	// stamp() then starts again from the sheet in the content.
	reach(visit.notes, "draws").erase("stamps");
}

void announceCards(Visit& visit)
{
	// Null until the first call, so the announcements go out once for a player. The reply has to
	// be made before seen is set.
	Json& seen = visit.notes["draws"]["announced"];
	visit.reply["ad"] =
	    seen.is_null() ? visit.world.getRaw("draws").value("announcements", Json::array()) : Json::array();
	seen = 1;
}

// A change of sheet alters no notes; it just gets the offers anew, like the two requests above it.
const Handlers draws = {
    {"gacha/index", announceCards},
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
