/*
 * Serves the exchanges for medals and miles, the present box, gifts to other players and the item
 * list, and clears up after a day or a month. A purchase goes through buy, which charges an item
 * and puts the goods into the present box, and receive later hands them to the player. The
 * purchases are counted in visit.notes under "bought": buy raises the number, count shows it and
 * endShopMonth erases it. Buying and receiving answer with the renewed page, so the client sees
 * the new state at once. As with the quests, the code relies on visit.refuse not returning.
 */
#include "engine/base/Clock.h"
#include "engine/base/Strings.h"
#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include <algorithm>

namespace server::families {

namespace {

constexpr int notEnough = 906;      // the exchange pages' code
constexpr int statusRow = 66666666; // the id of the row that tells a shop's period
constexpr int boxIsFull = 1;        // a present's "message_code"
// checkGift asks for one of these, and giveCard uses it up.
constexpr int presentTicket = 105;
constexpr std::size_t longestLog = 30;

/// An offer of content/server/shops.json with how often the player has taken it.
void count(const Visit& visit, Json& offers)
{
	for (Json& offer : offers) {
		// The counter is kept by the offer's id alone, without the shop, so ids must not repeat
		// between the medal and mile shops.
		offer["buy_count"] = getInt(visit.notes, "bought." + std::to_string(getInt(offer, "ID")));
		const int amount = getInt(offer, "item_vol"), limit = getInt(offer, "limit_num");
		const int kind = getInt(offer, "item_type"), id = getInt(offer, "item_id");
		offer["name"] =
		    amount > 1 ? goods::describe(visit.world, kind, id, amount) : goods::getName(visit.world, kind, id);
		// A limit of 0 means none. With a limit of 5 and 2 taken, the text says that 3 are left.
		offer["medal_limit_dummy"] = offer["exchange_limit_view"] =
		    limit == 0 ? "なし" : engine::format("%d回まで (あと%d回)", limit, limit - getInt(offer, "buy_count"));
	}
}

/// Takes the price; the goods go into the present box.
void buy(Visit& visit, const Json& offers, int id, const char* price, int medal)
{
	// price names the field that holds the cost, "medal_num" or "point_num", and medal is the item
	// it is paid in.
	for (const Json& offer : offers) {
		if (getInt(offer, "ID") != id)
			continue;
		// The first purchase creates an empty entry here, which isn't a number yet and therefore
		// counts as 0.
		Json& times = reach(visit.notes, "bought")[std::to_string(id)];
		const int bought = times.is_number() ? times.get<int>() : 0;
		// With a limit of 3, a count of 2 passes and becomes 3, and the next attempt is refused.
		// This has to come before the price is taken.
		if (getInt(offer, "limit_num") > 0 && bought >= getInt(offer, "limit_num"))
			visit.refuse("これ以上交換できません。");
		// Payment comes before the count and the present, so a player who can't pay gets neither.
		goods::take(visit, goods::item, medal, getInt(offer, price), notEnough);
		times = bought + 1;
		goods::sendPresent(visit, getInt(offer, "item_type"), getInt(offer, "item_id"), getInt(offer, "item_vol"),
		                   "交換所の品");
		return;
	}
	visit.refuse("そのアイテムはありません。");
}

void listMedalGoods(Visit& visit)
{
	const Json shops = visit.world.get("shops", visit.now);
	// The shop is remembered, so a request that names none, such as one that comes here through
	// buyMedalGoods, shows the shop seen last.
	const int shop = visit.form.getInt("shop_id", getInt(visit.notes, "shop"));
	visit.notes["shop"] = shop;
	Json offers = shops.at("medal_goods").value(std::to_string(shop), Json::array());
	count(visit, offers);
	visit.reply["medal_shop_list"] = shops["medal_shop_list"];
	// The status row holds nothing but its id. It is added after count has run, which would
	// otherwise give it a name and a limit like a real offer.
	if (shop == getInt(shops, "event_shop"))
		offers.insert(offers.begin(), Json{{"ID", statusRow}});
	visit.reply["exchange_medal"]["list"] = std::move(offers);
	goods::sendPlayer(visit);
}

void buyMedalGoods(Visit& visit)
{
	const Json shops = visit.world.get("shops", visit.now);
	const int id = visit.form.getInt("exchange_medal_id");
	// The shop is found by the offer, and the medal to pay with comes from that shop rather than
	// from the request. Each shop of the list needs an entry in "medal_goods", since reading a
	// const object can't create one.
	for (const Json& shop : shops["medal_shop_list"]) {
		const Json& offers = shops["medal_goods"][std::to_string(getInt(shop, "ID"))];
		if (std::any_of(offers.begin(), offers.end(), [&](const Json& offer) { return getInt(offer, "ID") == id; })) {
			buy(visit, offers, id, "medal_num", getInt(shop, "need_item_id"));
			return listMedalGoods(visit);
		}
	}
	visit.refuse("そのアイテムはありません。");
}

// The rank is the number of thresholds reached: with points of 0, 100 and 300, 150 miles give 2.
// This agrees with the numbered entries only if they start at 1 and their points rise.
int getMileRank(const Json& info, int miles)
{
	return int(std::ranges::count_if(info.at("rank_info"),
	                                 [miles](const Json& rank) { return getInt(rank, "point") <= miles; }));
}

/// The rank that this month's miles reach, and the next one.
void forecastRank(Json& info, int miles)
{
	const int rank = getMileRank(info, miles);
	// The entry numbered one higher is the next goal. With three entries and all of them reached,
	// number 4 isn't found, so the next rank and its points become 0 and is_rank_limit becomes 1.
	const Json* const next = find(info, "rank_info." + std::to_string(rank + 1));
	info["forecast_rank"] = rank;
	info["next_forecast_rank"] = next ? rank + 1 : 0;
	info["next_forecast_rank_point"] = next ? getInt(*next, "point") : 0;
	info["is_rank_limit"] = next ? 0 : 1;
}

/// The latest line first.
Json makeMileLog(const Visit& visit)
{
	Json lines = Json::array();
	// The notes keep the oldest line first, and inserting at the front turns the order round. The
	// lines are copies, so the formatted time doesn't get into the notes.
	for (const Json& line : visit.notes.value("mile_log", Json::array()))
		lines.insert(lines.begin(), line);
	for (Json& line : lines) {
		const engine::clock::Date date = engine::clock::toDate(line.value("time", std::int64_t()));
		line["insert_time"] =
		    engine::format("%04d/%02d/%02d %02d:%02d", date.year, date.month, date.day, date.hour, date.minute);
	}
	return lines;
}

bool isPlatinum(const Visit& visit, const Json& shops)
{
	// Goes by the rank that endShopMonth settled, not by the forecast from this month's miles.
	return getInt(visit.pool, "pc.mile_rank") >= getInt(shops, "platinum_rank");
}

void sendMiles(Visit& visit)
{
	const Json shops = visit.world.get("shops", visit.now);
	// The merge has to come first: it brings in the "rank_info" that forecastRank reads and the
	// object that it adds to.
	merge(visit.reply, shops.at("miles"));
	forecastRank(visit.reply["mile_rank_info"], getInt(visit.pool, "pc.now_mile"));
	visit.reply["mile_log_list"] = makeMileLog(visit);
	const int medal = getInt(shops, "miles.mile_info.need_item_id");
	visit.reply["total_mile"] = goods::count(visit.pool, goods::item, medal);
	Json& exchange = visit.reply["exchange_mile"];
	exchange = shops.at("mile_goods");
	exchange["is_platinum_rank"] = isPlatinum(visit, shops) ? 1 : 0;
	for (const char* list : {"list", "platinum_list"})
		count(visit, exchange[list]);
	goods::sendPlayer(visit);
}

void buyMileGoods(Visit& visit)
{
	const Json shops = visit.world.get("shops", visit.now);
	Json offers = shops["mile_goods"]["list"];
	// Without the rank, platinum offers are left out of the list, so buy treats their ids as
	// unknown and refuses them.
	if (isPlatinum(visit, shops))
		for (const Json& offer : shops["mile_goods"]["platinum_list"])
			offers.push_back(offer);
	buy(visit, offers, visit.form.getInt("exchange_mile_id"), "point_num",
	    getInt(shops, "miles.mile_info.need_item_id"));
	sendMiles(visit);
}

// --- presents ------------------------------------------------------------------------------------------------------

bool canReceive(const Visit& visit, const Json& present)
{
	// Only cards need room; presents of other types can be taken at any time.
	return getInt(present, "type") != goods::card ||
	       getInt(visit.pool, "pc.card_num") < getInt(visit.pool, "pc.card_num_max");
}

void sendPresentLog(Visit& visit)
{
	visit.reply["present"]["present_log_list"] = visit.notes.value("present_log", Json::array());
}

void sendPresents(Visit& visit)
{
	// The assignment yields the copy inside the reply, so the notice of a full box set below goes
	// to the client and doesn't stay on the stored present, which may well fit later.
	Json& list = visit.reply["present"]["#present_list"] = reach(visit.pool, "present.present_list");
	for (Json& present : list)
		if (!canReceive(visit, present))
			present.update({{"message_code", boxIsFull}, {"cause_text", "武将枠がいっぱいのため受け取れません。"}});
	sendPresentLog(visit);
	visit.reply["present"]["available_num"] = reach(visit.pool, "present.present_list").size();
	visit.reply["present_storage_num_limit"] = goods::mostPresents;
	goods::sendPlayer(visit);
}

/// False when the present isn't there, or has no room.
bool receive(Visit& visit, const std::string& id)
{
	Json& list = reach(visit.pool, "present.present_list");
	const auto present = list.find(id);
	if (present == list.end() || !canReceive(visit, *present))
		return false;
	const int kind = getInt(*present, "type"), amount = getInt(*present, "present_num");
	// The id of a card stands in another field than that of other goods.
	const int what = getInt(*present, kind == goods::card ? "card_id" : "present_id");
	// give returns a number other than 0 when a card has come in, and that card's branch is then
	// sent.
	if (const int card = goods::give(visit, kind, what, amount))
		visit.send("pc.cards." + std::to_string(card));
	Json log = visit.notes.value("present_log", Json::array());
	(*present)["receive_time"] = visit.now;
	// The present is copied into the log before it is erased from the box, because the iterator is
	// void after that. The newest stands first, so what goes beyond 30 entries falls off at the
	// old end.
	log.insert(log.begin(), *present);
	if (log.size() > longestLog)
		log.erase(log.end() - 1);
	visit.notes["present_log"] = std::move(log);
	list.erase(present);
	visit.pool["present"]["available_num"] = list.size();
	return true;
}

void receiveOne(Visit& visit)
{
	if (!receive(visit, visit.form.getText("present_id")))
		visit.refuse("この報酬は受け取れません。");
	sendPresents(visit);
}

void receiveMany(Visit& visit)
{
	// A present that can't be received is passed over and stays in the box. Room is checked anew
	// for each one, so some cards of a request may come in and others remain.
	for (const std::string& id : visit.form.getTexts("present_id_list"))
		receive(visit, id);
	sendPresents(visit);
}

// Serves as a request of its own, where no refusal means that the gift is possible, and as the
// first step of giveCard, which can't rely on the client having asked before.
void checkGift(Visit& visit)
{
	const std::string to = visit.form.getText("pc_id");
	if (people::getRow(visit, to).is_null() || to == getText(visit.pool, "pc.id"))
		visit.refuse("この相手には贈れません。");
	if (goods::count(visit.pool, goods::item, presentTicket) < 1)
		visit.refuse("贈り状が足りません。");
}

void giveCard(Visit& visit)
{
	checkGift(visit);
	const int index = visit.form.getInt("card_index");
	const Json* const card = cards::find(visit.pool, index);
	// A favourite card, or one that stands in a deck, can't be given away.
	if (!card || getInt(*card, "favorite") != 0 || cards::isInDeck(visit.pool, index))
		visit.refuse("この武将は贈れません。");
	const int presentsLeft = getInt(visit.pool, "pc.trade_left_num");
	if (presentsLeft < 1)
		visit.refuse("これ以上は贈れません。");
	// From here on things change, so the checks on the card and on the remaining gifts have to
	// stand above. The pointer card must not be used once the card is removed.
	visit.pool["pc"]["trade_left_num"] = presentsLeft - 1;
	goods::take(visit, goods::item, presentTicket, 1);
	cards::remove(visit.pool, index);
	visit.send("#pc.cards");
	goods::sendPlayer(visit);
}

void listItems(Visit& visit)
{
	Json list = Json::array();
	// Items with a sort_tab of 0 stay hidden even if the player holds some.
	for (const Json& item : visit.world.getTable("item_data"))
		if (getInt(item, "sort_tab") != 0 && goods::count(visit.pool, goods::item, getInt(item, "id")) > 0) {
			// The two lines of the time limit are stored under "0" and "1"; an item without an
			// entry has no limit.
			const Json* const limit =
			    find(visit.world.getRaw("shops"), "item_limits." + std::to_string(getInt(item, "id")));
			list.push_back({{"item_id", item["id"]},
			                {"time_limit_top_text", limit ? getText(*limit, "0") : "期限なし"},
			                {"time_limit_bottom_text", limit ? getText(*limit, "1") : ""}});
		}
	visit.reply["item_list"] = std::move(list);
	goods::sendPlayer(visit);
}

} // namespace

void replaceItems(Visit& visit)
{
	// Maps old item ids to their heirs. It is held in a variable because items() refers to the
	// object it walks over, which has to outlive the loop.
	const Json heirs = visit.world.getRaw("shops").value("replaced_items", Json::object());
	for (const auto& [old, heir] : heirs.items()) {
		// The whole stock changes over one for one: 7 of the old item become 7 of the heir.
		const int id = std::stoi(old), held = goods::count(visit.pool, goods::item, id);
		goods::take(visit, goods::item, id, held);
		goods::give(visit, goods::item, heir, held);
		const auto replaceIn = [&, heir = heir.get<int>()](Json& presents) {
			for (Json& present : presents)
				if (getInt(present, "type") == goods::item && getInt(present, "present_id") == id) {
					const int amount = getInt(present, "present_num");
					present["present_id"] = heir;
					// The text names the item, so it has to be renewed along with the id.
					present["present_text"] = goods::describe(visit.world, goods::item, heir, amount);
				}
		};
		replaceIn(reach(visit.pool, "present.present_list"));
		// Looked up with find, so that a player without a log doesn't get an empty one.
		if (const auto log = visit.notes.find("present_log"); log != visit.notes.end())
			replaceIn(*log);
	}
}

/// Presents wait for two weeks, as the note in the box says.
void endPresentDay(Visit& visit, int)
{
	constexpr std::int64_t longestWait = 14 * 86400;
	Json& list = reach(visit.pool, "present.present_list");
	// Their time starts afresh each day until the tutorial is over, so none can run out before he
	// can open the box.
	if (getInt(visit.pool, "pc.is_tutorial") != 0) // the guide keeps him from the box
		for (Json& present : list)
			present["create_time"] = visit.now;
	// A present goes once the full 14 days have passed, to the second. One without a create_time
	// counts as new and stays. erase returns the next element, so the loop must not step on after
	// it.
	for (auto present = list.begin(); present != list.end();)
		present = present->value("create_time", visit.now) + longestWait <= visit.now ? list.erase(present)
		                                                                              : std::next(present);
	visit.pool["present"]["available_num"] = list.size();
}

/// The miles of the month become the rank of the next one. Exchanges may be used anew, and what was good until now is
/// worth nothing any more.
void endShopMonth(Visit& visit, int)
{
	const Json& shops = visit.world.getRaw("shops");
	Json& pc = visit.pool["pc"];
	// The rank has to be read from the miles before they are set to 0.
	pc["mile_rank"] = getMileRank(shops.at("miles").at("mile_rank_info"), getInt(pc, "now_mile"));
	pc["now_mile"] = 0;
	visit.notes.erase("bought");
	// The items with an entry in "item_limits" are the ones listItems shows with a time limit; the
	// whole amount held is taken.
	for (const auto& [item, text] : shops.at("item_limits").items())
		goods::take(visit, goods::item, std::stoi(item), getInt(pc, "item." + item));
}

const Handlers shops = {
    {"exchange/getexchangemedalshoplist", listMedalGoods},
    {"exchange/getexchagemedallist", listMedalGoods},
    {"exchange/doexchangemedal", buyMedalGoods},
    {"exchangemile/index", sendMiles},
    {"exchangemile/getexchagemilelist", sendMiles},
    {"exchangemile/doexchangemile", buyMileGoods},
    {"present/getpresentlist", sendPresents},
    {"present/getpresent", receiveOne},
    {"present/getallpresent", receiveMany},
    {"present/getpresentlog", sendPresentLog},
    {"present/canplayerpresent", checkGift},
    {"present/createplayerpresent", giveCard},
    {"itemlist/createitemlist", listItems},
};

} // namespace server::families
