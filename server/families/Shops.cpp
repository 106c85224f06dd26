#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include <algorithm>

namespace server::families {

namespace {

constexpr int notEnough = 906; // the exchange pages' code
constexpr int presentTicket = 105;
constexpr std::size_t longestLog = 30;

/// An offer of content/server/shops.json with how often the player has taken it.
void count(const Visit& visit, Json& offers)
{
	for (Json& offer : offers) {
		offer["buy_count"] = getInt(visit.notes, "bought." + std::to_string(getInt(offer, "ID")));
		offer["name"] = goods::getName(visit.world, getInt(offer, "item_type"), getInt(offer, "item_id"));
	}
}

/// Takes the price and gives the goods.
void buy(Visit& visit, const Json& offers, int id, const char* price, int medal)
{
	for (const Json& offer : offers) {
		if (getInt(offer, "ID") != id)
			continue;
		Json& times = reach(visit.notes, "bought")[std::to_string(id)];
		const int bought = times.is_number() ? times.get<int>() : 0;
		if (getInt(offer, "limit_num") > 0 && bought >= getInt(offer, "limit_num"))
			visit.refuse("これ以上交換できません。");
		goods::take(visit, goods::item, medal, getInt(offer, price), notEnough);
		times = bought + 1;
		if (const int card =
		        goods::give(visit, getInt(offer, "item_type"), getInt(offer, "item_id"), getInt(offer, "item_vol")))
			visit.send("pc.cards." + std::to_string(card));
		return;
	}
	visit.refuse("その品物はありません。");
}

void listMedalGoods(Visit& visit)
{
	const Json shops = visit.world.get("shops", visit.now);
	const int shop = visit.form.getInt("shop_id", getInt(visit.notes, "shop"));
	visit.notes["shop"] = shop;
	Json offers = shops.at("medal_goods").value(std::to_string(shop), Json::array());
	count(visit, offers);
	visit.reply["medal_shop_list"] = shops["medal_shop_list"];
	visit.reply["exchange_medal"]["list"] = std::move(offers);
	goods::sendPlayer(visit);
}

void buyMedalGoods(Visit& visit)
{
	const Json shops = visit.world.get("shops", visit.now);
	const int id = visit.form.getInt("exchange_medal_id");
	for (const Json& shop : shops["medal_shop_list"]) {
		const Json& offers = shops["medal_goods"][std::to_string(getInt(shop, "ID"))];
		if (std::any_of(offers.begin(), offers.end(), [&](const Json& offer) { return getInt(offer, "ID") == id; })) {
			buy(visit, offers, id, "medal_num", getInt(shop, "need_item_id"));
			return listMedalGoods(visit);
		}
	}
	visit.refuse("その品物はありません。");
}

void sendMiles(Visit& visit)
{
	const Json shops = visit.world.get("shops", visit.now);
	merge(visit.reply, shops.at("miles"));
	const int medal = getInt(shops, "miles.mile_info.need_item_id");
	visit.reply["total_mile"] = goods::count(visit.pool, goods::item, medal);
	Json& exchange = visit.reply["exchange_mile"];
	exchange = shops.at("mile_goods");
	for (const char* list : {"list", "platinum_list"})
		count(visit, exchange[list]);
	goods::sendPlayer(visit);
}

void buyMileGoods(Visit& visit)
{
	const Json shops = visit.world.get("shops", visit.now);
	Json offers = shops["mile_goods"]["list"];
	for (const Json& offer : shops["mile_goods"]["platinum_list"])
		offers.push_back(offer);
	buy(visit, offers, visit.form.getInt("exchange_mile_id"), "point_num",
	    getInt(shops, "miles.mile_info.need_item_id"));
	sendMiles(visit);
}

// --- presents ------------------------------------------------------------------------------------------------------

void sendPresents(Visit& visit)
{
	visit.send("#present.present_list");
	visit.reply["present"]["available_num"] = reach(visit.pool, "present.present_list").size();
	visit.reply["present_storage_num_limit"] = 300;
	goods::sendPlayer(visit);
}

/// False when the present isn't there.
bool receive(Visit& visit, const std::string& id)
{
	Json& list = reach(visit.pool, "present.present_list");
	const auto present = list.find(id);
	if (present == list.end())
		return false;
	const int kind = getInt(*present, "type"), amount = getInt(*present, "present_num");
	const int what = getInt(*present, kind == goods::card ? "card_id" : "present_id");
	if (kind == goods::card && getInt(visit.pool, "pc.card_num") >= getInt(visit.pool, "pc.card_num_max"))
		visit.refuse("武将がいっぱいで受け取れません。");
	if (const int card = goods::give(visit, kind, what, amount))
		visit.send("pc.cards." + std::to_string(card));
	Json log = visit.notes.value("present_log", Json::array());
	(*present)["receive_time"] = visit.now;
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
		visit.refuse("この贈り物はもうありません。");
	sendPresents(visit);
}

void receiveMany(Visit& visit)
{
	for (const std::string& id : visit.form.getTexts("present_id_list"))
		receive(visit, id);
	sendPresents(visit);
}

void sendPresentLog(Visit& visit)
{
	visit.reply["present"]["present_log_list"] = visit.notes.value("present_log", Json::array());
}

void checkGift(Visit& visit)
{
	if (people::getRow(visit, visit.form.getText("pc_id")).is_null())
		visit.refuse("この相手には贈れません。");
	if (goods::count(visit.pool, goods::item, presentTicket) < 1)
		visit.refuse("贈り状が足りません。");
}

void giveCard(Visit& visit)
{
	checkGift(visit);
	const int index = visit.form.getInt("card_index");
	const Json* const card = cards::find(visit.pool, index);
	if (!card || getInt(*card, "favorite") != 0 || cards::isInDeck(visit.pool, index))
		visit.refuse("この武将は贈れません。");
	goods::take(visit, goods::item, presentTicket, 1);
	cards::remove(visit.pool, index);
	visit.send("#pc.cards");
	goods::sendPlayer(visit);
}

void listItems(Visit& visit)
{
	Json list = Json::array();
	for (const Json& item : visit.world.getTable("item_data"))
		if (getInt(item, "sort_tab") != 0 && goods::count(visit.pool, goods::item, getInt(item, "id")) > 0)
			list.push_back({{"item_id", item["id"]}, {"time_limit_top_text", ""}, {"time_limit_bottom_text", ""}});
	visit.reply["item_list"] = std::move(list);
	goods::sendPlayer(visit);
}

} // namespace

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
