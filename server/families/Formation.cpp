#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"

#include <algorithm>
#include <random>

namespace server::families {

namespace {

constexpr int places = 5, mostDecks = 5, boxStep = 10, boxPrice = 100, largestBox = 500, deckPrice = 100;
constexpr int openSlot = 1; // a passive skill's number for a place that can learn one

Json& getCard(Visit& visit, int index)
{
	if (Json* const card = cards::find(visit.pool, index))
		return *card;
	visit.refuse("その武将はいません。");
}

std::size_t getDeck(Visit& visit)
{
	const int deck = visit.form.getInt("deck_index");
	if (deck < 0 || deck >= getInt(visit.pool, "pc.deck_num_max"))
		visit.refuse("その部隊はありません。");
	return std::size_t(deck);
}

void setDeck(Visit& visit)
{
	std::vector<int> cards = visit.form.getList("index_list"), spots = visit.form.getList("deck_pos_index_list");
	if (!cards.empty()) {
		cards.resize(places);
		spots.resize(places, -1);
		int cost = 0;
		for (std::size_t i = 0; i < cards.size(); ++i) {
			if (cards[i] <= 0) {
				cards[i] = 0;
				continue;
			}
			if (std::count(cards.begin(), cards.end(), cards[i]) > 1)
				visit.refuse("同じ武将は一度しか編成できません。");
			cost += getInt(getCard(visit, cards[i]), "cost");
			if (spots[i] < 0 || spots[i] > 8)
				spots[i] = int(i);
		}
		if (cost > getInt(visit.pool, "pc.deck_cost_max"))
			visit.refuse("コストが上限を超えています。");
		const std::size_t deck = getDeck(visit);
		visit.pool["pc"]["deck"][deck] = cards;
		visit.pool["pc"]["deck_pos"][deck] = spots;
	}
	visit.send("pc.deck");
	visit.send("pc.deck_pos");
	goods::sendPlayer(visit);
}

void setCurrentDeck(Visit& visit)
{
	if (visit.form.has("deck_index"))
		visit.pool["pc"]["current_deck"] = getDeck(visit);
	goods::sendPlayer(visit);
}

void setDeckName(Visit& visit)
{
	if (visit.form.has("deck_name"))
		visit.pool["pc"]["deck_name"][getDeck(visit)] = visit.form.getText("deck_name");
	visit.send("pc.deck_name");
}

/// Cards that go: none of them may stand in a deck or be a favourite.
void checkFree(Visit& visit, const std::vector<int>& indices)
{
	for (int index : indices)
		if (getInt(getCard(visit, index), "favorite") != 0 || cards::isInDeck(visit.pool, index) ||
		    std::count(indices.begin(), indices.end(), index) > 1)
			visit.refuse("編成中またはお気に入りの武将が\n含まれています。");
}

void removeAll(Visit& visit, const std::vector<int>& indices)
{
	for (int index : indices)
		cards::remove(visit.pool, index);
	visit.send("#pc.cards");
	goods::sendPlayer(visit);
}

void sell(Visit& visit)
{
	const std::vector<int> sold = visit.form.getList("card_list");
	checkFree(visit, sold);
	int coins = 0;
	for (int index : sold)
		coins += cards::getPrice(getCard(visit, index));
	goods::give(visit, goods::coin, 0, coins);
	visit.reply["sell_card_add_coin"] = coins;
	visit.reply["sell_card_add_shop_point"] = 0;
	removeAll(visit, sold);
}

void setFavorite(Visit& visit)
{
	const int index = visit.form.getInt("card_index");
	getCard(visit, index)["favorite"] = visit.form.getInt("favorite_fg") != 0 ? 1 : 0;
	visit.send("pc.cards." + std::to_string(index));
}

void buyCardLimit(Visit& visit)
{
	if (getInt(visit.pool, "pc.card_num_max") >= largestBox)
		visit.refuse("これ以上拡張できません。");
	goods::take(visit, goods::money, 0, boxPrice);
	for (const char* limit : {"card_num_max", "card_mix_num_max"})
		visit.pool["pc"][limit] = getInt(visit.pool["pc"], limit) + boxStep;
	goods::sendPlayer(visit);
}

void buyDeckLimit(Visit& visit)
{
	Json& pc = visit.pool["pc"];
	const int decks = getInt(pc, "deck_num_max");
	if (decks >= mostDecks)
		visit.refuse("これ以上増やせません。");
	goods::take(visit, goods::money, 0, deckPrice);
	pc["deck_num_max"] = decks + 1;
	pc["deck"].push_back(std::vector<int>(places, 0));
	pc["deck_pos"].push_back(Json{0, 1, 2, 3, 4});
	pc["deck_name"].push_back("部隊" + std::to_string(decks + 1));
	for (const char* branch : {"pc.deck", "pc.deck_pos", "pc.deck_name"})
		visit.send(branch);
	goods::sendPlayer(visit);
}

void forgetSkill(Visit& visit)
{
	const int index = visit.form.getInt("card_index"), item = visit.form.getInt("item_id");
	Json& card = getCard(visit, index);
	const Json* const kind = visit.world.getRecord("card_data", getInt(card, "card_id"));
	for (std::size_t slot = 0; kind && slot < 3; ++slot)
		if ((*kind)["passive_id"][slot] == openSlot && card["passive_id"][slot] != openSlot) {
			goods::take(visit, goods::item, item, 1);
			card["passive_id"][slot] = openSlot;
			card["passive_id_lvl"][slot] = 1;
			visit.send("pc.cards." + std::to_string(index));
			goods::sendPlayer(visit);
			return;
		}
	visit.refuse("忘れる秘伝がありません。");
}

// --- fusion --------------------------------------------------------------------------------------------------------

enum class Fusion { strengthen, evolve, inherit };

int getChance(int skillLevel, std::size_t materials)
{
	return skillLevel >= 10 ? 0 : int(materials) * std::max(100, 1500 - skillLevel * 140); // hundredths of a percent
}

bool happens(int chance)
{
	static std::mt19937 random(std::random_device{}());
	return int(random() % 10000) < chance;
}

/// The base as it will be; the coins it costs.
Json fuse(Visit& visit, Fusion fusion, const Json& base, const std::vector<int>& materials, int& coins)
{
	Json after = base;
	if (fusion == Fusion::strengthen) {
		int experience = 0;
		for (int index : materials) {
			const Json& material = getCard(visit, index);
			experience +=
			    cards::getWorth(material) * (getInt(material, "attribute") == getInt(base, "attribute") ? 3 : 2) / 2;
		}
		cards::grow(visit.world, after, experience);
		coins = int(materials.size()) * (100 + 20 * getInt(base, "lvl"));
	} else if (fusion == Fusion::evolve) {
		const Json* const kind = visit.world.getRecord("card_data", getInt(base, "card_id"));
		const int next = kind ? getInt(*kind, "after_id") : 0;
		if (next == 0)
			visit.refuse("これ以上進化できません。");
		after = cards::make(visit.world, getInt(base, "id"), next, std::max(1, getInt(base, "lvl") / 2),
		                    getInt(base, "active_id_lvl.0"));
		for (const char* key : {"passive_id", "passive_id_lvl", "favorite"})
			after[key] = base[key];
		coins = 1000 * getInt(base, "rarity") * getInt(base, "rank");
	} else {
		const Json& material = getCard(visit, materials.at(0));
		const Json* const kind = visit.world.getRecord("card_data", getInt(base, "card_id"));
		for (std::size_t slot = 0; kind && slot < 3; ++slot)
			if ((*kind)["passive_id"][slot] == openSlot) {
				after["passive_id"][slot] = material["passive_id"][0];
				after["passive_id_lvl"][slot] = 1;
				coins = 2000 * getInt(base, "rarity");
				return after;
			}
		visit.refuse("秘伝を受け継ぐ空きがありません。");
	}
	return after;
}

void mix(Visit& visit, Fusion fusion, bool isPlan)
{
	const int index = visit.form.getInt("base_index");
	const std::vector<int> materials = visit.form.getList("material_list");
	const Json base = getCard(visit, index);
	if (materials.empty() || std::count(materials.begin(), materials.end(), index) > 0)
		visit.refuse("素材を選んでください。");
	checkFree(visit, materials);

	int coins = 0;
	Json after = fuse(visit, fusion, base, materials, coins);
	const int skill = getInt(base, "active_id_lvl.0"), chance = getChance(skill, materials.size());
	const bool isNewKind = fusion == Fusion::evolve;
	Json result = {{"coin", coins}, {"add_shop_point", 0}, {"is_new", isNewKind ? 1 : 0}, {"atari", 0}};
	Json plan = after;
	plan["rate_active_skill_up"] = fusion == Fusion::strengthen ? chance : 0;
	plan["rate_passive_skill_up"] = {fusion == Fusion::strengthen && getInt(base, "passive_id.0") > 1 ? chance / 2 : 0,
	                                 0, 0};
	result["plan"] = std::move(plan);
	if (!isPlan) {
		goods::take(visit, goods::coin, 0, coins);
		if (fusion == Fusion::strengthen) {
			if (happens(1000)) {
				result["atari"] = 1;
				cards::grow(visit.world, after, (getInt(after, "total_exp") - getInt(base, "total_exp")) / 2);
			}
			if (happens(chance))
				after["active_id_lvl"][0] = skill + 1;
			if (getInt(base, "passive_id.0") > 1 && happens(chance / 2))
				after["passive_id_lvl"][0] = std::min(10, getInt(base, "passive_id_lvl.0") + 1);
		}
		result["before"] = base;
		result["after"] = after;
		getCard(visit, index) = std::move(after);
		removeAll(visit, materials);
	}
	visit.reply["pc"]["#mix_result"] = std::move(result);
}

template <Fusion fusion, bool isPlan>
void mix(Visit& visit)
{
	mix(visit, fusion, isPlan);
}

void sendBox(Visit& visit)
{
	goods::sendPlayer(visit);
}

/// The warlords with a boon, for the two lists of the boon page.
void listBoons(Visit& visit)
{
	Json war = Json::array(), siege = Json::array();
	for (const Json& card : visit.world.getTable("card_data")) {
		const int type = getInt(card, "extra_effect_type"), value = getInt(card, "extra_effect_value");
		if (type == 0 || getInt(card, "rank") != 1)
			continue;
		Json values = Json::object();
		for (int rank = 1; rank <= 3; ++rank)
			values[std::to_string(rank)] = {{"old", value}, {"new", value + 5 * (rank - 1)}};
		(type == 2 ? siege : war)
		    .push_back({{"card_id", card["ID"]},
		                {"name", card["name"]},
		                {"new_flag", 0},
		                {"extra_effect_values", std::move(values)},
		                {"extra_effect_begin", visit.now - 86400 * 3},
		                {"extra_effect_end", visit.now + 86400 * 11},
		                {"is_extra_effective", 1}});
	}
	visit.reply["gvg_effect_cards"] = std::move(war);
	visit.reply["raid_effect_cards"] = std::move(siege);
}

} // namespace

const Handlers formation = {
    {"card/setdeck", setDeck},
    {"card/setcurrentdeck", setCurrentDeck},
    {"card/setdeckname", setDeckName},
    {"card/delcard", sell},
    {"card/setfavorite", setFavorite},
    {"card/buycardlimit", buyCardLimit},
    {"card/buydecklimit", buyDeckLimit},
    {"card/checkcardmax", sendBox},
    {"card/getextraeffectivecards", listBoons},
    {"shop/useitempassiveidcancel", forgetSkill},
    {"card/mixcardnormal", mix<Fusion::strengthen, false>},
    {"card/mixcardnormalplan", mix<Fusion::strengthen, true>},
    {"card/mixcardevolution", mix<Fusion::evolve, false>},
    {"card/mixcardevolutionplan", mix<Fusion::evolve, true>},
    {"card/mixcardkakusei", mix<Fusion::evolve, false>},
    {"card/mixcardkakuseiplan", mix<Fusion::evolve, true>},
    {"card/mixcardpassive", mix<Fusion::inherit, false>},
    {"card/mixcardpassiveplan", mix<Fusion::inherit, true>},
};

} // namespace server::families
