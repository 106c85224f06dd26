/*
 * Handles a player's requests about cards: filling and naming decks, selling, favourites, buying
 * room, clearing a learnt skill, fusing cards and listing the month's boons. The table at the end
 * ties each path to a handler, which reads the form, changes the player's data in visit.pool and
 * sends back the branches that changed. Checks come before payment, and cards are removed last,
 * because prices, medals and fusion results are still read from them. The fusions share one
 * routine, which works out the result on a copy and, for a plan, stops before it writes anything.
 */
#include "server/Battle.h"
#include "server/Calendar.h"
#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"

#include <algorithm>
#include <optional>
#include <random>

namespace server::families {

namespace {

// A limit is compared with what the player has before one more step is bought.
constexpr int places = 5, mostDecks = 5, boxStep = 10, boxPrice = 100, largestBox = 500, deckPrice = 100;
constexpr int medal = 2;    // the item
// In the list of a kind this number marks a slot that can learn; in the list of a card it means
// that the slot is still empty. Only numbers above it are skills that can grow.
constexpr int openSlot = 1; // a passive skill's number for a place that can learn one

// Gives a reference into the player's own data, so writing to it changes the card. There is
// nothing to return after the refusal, so this counts on refuse not coming back.
Json& getCard(Visit& visit, int index)
{
	if (Json* const card = cards::find(visit.pool, index))
		return *card;
	visit.refuse("その武将はいません。");
}

// Decks count from 0: with a deck_num_max of 3, the indices 0 to 2 pass.
std::size_t getDeck(Visit& visit)
{
	const int deck = visit.form.getInt("deck_index");
	if (deck < 0 || deck >= getInt(visit.pool, "pc.deck_num_max"))
		visit.refuse("その部隊はありません。");
	return std::size_t(deck);
}

/// A deck over the cost limit is kept too; it only can't go to battle.
void setDeck(Visit& visit)
{
	// An empty list changes nothing and merely sends the decks back. Otherwise both lists are
	// brought to five places: cards {7, 0, 9} with spots {4} become {7, 0, 9, 0, 0} and {4, -1,
	// -1, -1, -1}, and the 9 then gets spot 2, its own place. Empty places skip the checks, so
	// several zeros are no duplicates.
	std::vector<int> cards = visit.form.getList("index_list"), spots = visit.form.getList("deck_pos_index_list");
	if (!cards.empty()) {
		cards.resize(places);
		spots.resize(places, -1);
		for (std::size_t i = 0; i < cards.size(); ++i) {
			if (cards[i] <= 0) {
				cards[i] = 0;
				continue;
			}
			if (std::count(cards.begin(), cards.end(), cards[i]) > 1)
				visit.refuse("同じ武将は一度しか編成できません。");
			getCard(visit, cards[i]);
			if (spots[i] < 0 || spots[i] > 8)
				spots[i] = int(i);
		}
		// The deck is written only after every card has passed, so a refused request leaves the
		// old one as it was.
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
	constexpr int longestName = 10;
	const std::string name = visit.form.getText("deck_name");
	// Counts characters, not bytes, by skipping the continuation bytes of UTF-8: "部隊1" has seven
	// bytes but counts as three. An empty name passes and keeps the old one.
	if (std::ranges::count_if(name, [](char byte) { return (byte & 0xC0) != 0x80; }) > longestName)
		visit.refuse("部隊名の最大文字数は\n全角10文字までです。\n再度、部隊名を入力してください。", "文字数上限");
	if (!name.empty())
		visit.pool["pc"]["deck_name"][getDeck(visit)] = name;
	visit.send("pc.deck_name");
}

/// Cards that go: none of them may stand in a deck or be a favourite.
void checkFree(Visit& visit, const std::vector<int>& indices)
{
	// An index given twice is refused as well, since its card would otherwise be paid for or
	// counted twice but could go only once.
	for (int index : indices)
		if (getInt(getCard(visit, index), "favorite") != 0 || cards::isInDeck(visit.pool, index) ||
		    std::count(indices.begin(), indices.end(), index) > 1)
			visit.refuse("編成中またはお気に入りの武将が\n含まれています。");
}

const Json& getKind(Visit& visit, const Json& card)
{
	if (const Json* const kind = visit.world.getRecord("card_data", getInt(card, "card_id")))
		return *kind;
	visit.refuse("その武将はいません。");
}

/// The medals that cards bring when they go; `key` says whether by sale or by fusion.
int getMedals(Visit& visit, const std::vector<int>& indices, const char* key)
{
	int medals = 0;
	for (int index : indices)
		medals += getInt(getKind(visit, getCard(visit, index)), key);
	return medals;
}

/// The first slot whose number in that list of a kind is the wanted one.
std::optional<std::size_t> findSlot(const Json& kind, const char* list, int wanted)
{
	// Counts from 0: in {0, 1, 1} the wanted 1 is found in slot 1. A kind without that list makes
	// at() throw.
	const Json& slots = kind.at(list);
	const auto found = std::find(slots.begin(), slots.end(), Json(wanted));
	return found == slots.end() ? std::nullopt : std::optional(std::size_t(found - slots.begin()));
}

void setSkill(Json& card, std::size_t slot, const Json& skill, const Json& type)
{
	// The three lists run in parallel by slot, so they change together; a new skill starts again
	// at level 1.
	card["passive_id"][slot] = skill;
	card["passive_type"][slot] = type;
	card["passive_id_lvl"][slot] = 1;
}

void removeAll(Visit& visit, const std::vector<int>& indices)
{
	for (int index : indices)
		cards::remove(visit.pool, index);
	// Sent with the "#" that sendAll also uses to replace what the client knew, so that the
	// removed cards disappear there too.
	visit.send("#pc.cards");
	goods::sendPlayer(visit);
}

void sell(Visit& visit)
{
	// Coins and medals are both summed while the cards still exist; after removeAll, getCard would
	// refuse them.
	const std::vector<int> sold = visit.form.getList("card_list");
	checkFree(visit, sold);
	int coins = 0;
	for (int index : sold)
		coins += cards::getPrice(getCard(visit, index));
	goods::give(visit, goods::coin, 0, coins);
	const int medals = getMedals(visit, sold, "ooban_sell");
	goods::give(visit, goods::item, medal, medals);
	visit.reply["pc"]["sell_card_add_coin"] = coins;
	visit.reply["pc"]["sell_card_add_shop_point"] = medals;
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
	// Both limits grow by the same step, but only card_num_max decides whether more can be bought:
	// at 490 one more step is sold, at 500 none.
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
	// The count and the three lists grow together, because getDeck checks an index against the
	// count alone before it is used in the lists. The new spots 0 to 4 match what setDeck falls
	// back on.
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
	constexpr int incense = 201; // the item
	const int index = visit.form.getInt("card_index");
	Json& card = getCard(visit, index);
	// The kind tells which slot can learn, the card whether something was learnt there. Skills in
	// the other slots therefore can't be cleared. The item is taken only once there is something
	// to clear, and the slot is then open for inheriting again.
	const auto slot = findSlot(getKind(visit, card), "passive_id", openSlot);
	if (!slot || card["passive_id"][*slot] == openSlot)
		visit.refuse("解除できるスキルはありません。");
	goods::take(visit, goods::item, incense, 1);
	setSkill(card, *slot, openSlot, 0);
	visit.send("pc.cards." + std::to_string(index));
	goods::sendPlayer(visit);
}

// --- fusion --------------------------------------------------------------------------------------------------------

enum class Fusion { strengthen, evolve, inherit };

/// That a skill grows, in hundredths of a percent; its last level is the end.
int getChance(int level, int lastLevel, std::size_t materials)
{
	// Each material adds 600 less 55 per level, but at least 50. Two materials at level 1 give 2 *
	// 545 = 1090, or 10.9 percent; from level 10 on each adds the minimum, and the sum stops at
	// 10000.
	return level >= lastLevel ? 0 : std::min(10000, int(materials) * std::max(50, 600 - level * 55));
}

bool happens(int chance)
{
	// The generator is seeded once and kept between calls. The draw runs from 0 to 9999, so a
	// chance of 0 never happens and 10000 always does.
	static std::mt19937 random(std::random_device{}());
	return int(random() % 10000) < chance;
}

/// The same warlord, or a master of evolution who is at least as rare.
bool evolves(const Json& material, const Json& base)
{
	constexpr int masterOfEvolution = 3; // a card type
	return getInt(material, "evolution_id") == getInt(base, "evolution_id") ||
	       (getInt(material, "card_type") == masterOfEvolution && getInt(material, "rarity") >= getInt(base, "rarity"));
}

/// The base as it will be; the coins it costs.
Json fuse(Visit& visit, Fusion fusion, const Json& base, const std::vector<int>& materials, int& coins)
{
	Json after = base;
	if (fusion == Fusion::strengthen) {
		int experience = 0;
		// A material of the base's attribute counts one and a half times, rounded down: a worth of
		// 101 brings 303 / 2 = 151. The price follows the base's level before it grows: three
		// materials at level 10 cost 3 * 300 = 900.
		for (int index : materials) {
			const Json& material = getCard(visit, index);
			experience +=
			    cards::getWorth(material) * (getInt(material, "attribute") == getInt(base, "attribute") ? 3 : 2) / 2;
		}
		cards::grow(visit.world, after, experience);
		coins = int(materials.size()) * (100 + 20 * getInt(base, "lvl"));
	} else if (fusion == Fusion::evolve) {
		// An after_id of 0 marks the last form.
		const int next = getInt(getKind(visit, base), "after_id");
		if (next == 0)
			visit.refuse("これ以上進化できません。");
		if (!evolves(getCard(visit, materials.front()), base))
			visit.refuse("進化には同じ武将が必要です。");
		// The new form keeps the id, so whatever refers to the card by it still holds. Learnt
		// passive skills, favourite mark and date are copied over what make put there, and the old
		// experience plus the worth of the material is then added.
		after =
		    cards::make(visit.world, getInt(base, "id"), next, getInt(base, "lvl"), getInt(base, "active_id_lvl.0"));
		for (const char* key : {"passive_id", "passive_id_lvl", "passive_type", "favorite", "date"})
			after[key] = base[key];
		cards::grow(visit.world, after, getInt(base, "exp") + cards::getWorth(getCard(visit, materials.front())));
		coins = 1000 * getInt(base, "rarity") * getInt(base, "rank");
	} else {
		const Json& material = getCard(visit, materials.front());
		// The base needs a learning slot that is still empty, the material a slot flagged for
		// passing on. The two slots may differ, and the skill arrives at level 1 whatever level it
		// had.
		const auto slot = findSlot(getKind(visit, base), "passive_id", openSlot);
		const auto offered = findSlot(getKind(visit, material), "passive_mix_flag", 1);
		if (!slot || base["passive_id"][*slot] != openSlot)
			visit.refuse("スキルを継承する空きがありません。");
		if (!offered)
			visit.refuse("継承できるスキルがありません。");
		setSkill(after, *slot, material["passive_id"][*offered], material["passive_type"][*offered]);
		coins = 2000 * getInt(base, "rarity");
	}
	return after;
}

void mix(Visit& visit, Fusion fusion, bool isPlan)
{
	const int index = visit.form.getInt("base_index");
	const std::vector<int> materials = visit.form.getList("material_list");
	// A copy, because the card itself is overwritten below while the old values are still needed
	// for the chances and for "before".
	const Json base = getCard(visit, index);
	// The base can't be its own material, as it would be removed after the fusion. The list must
	// not be empty either, since fuse reads its first entry.
	if (materials.empty() || std::count(materials.begin(), materials.end(), index) > 0)
		visit.refuse("素材を選んでください。");
	checkFree(visit, materials);

	int coins = 0;
	Json after = fuse(visit, fusion, base, materials, coins);
	const int skill = getInt(base, "active_id_lvl.0");
	const int lastLevel = cards::getLastSkillLevel(visit.world, "active_skill_data", getInt(base, "active_id.0"));
	const int chance = getChance(skill, lastLevel, materials.size());
	// Passive skills grow half as easily as the active one, and only by strengthening. The plan
	// asks for slots 0 to 2, so a card must have three.
	const auto getPassiveChance = [&](std::size_t slot) {
		const bool grows = fusion == Fusion::strengthen && base["passive_id"][slot] > openSlot;
		const int last = cards::getLastSkillLevel(visit.world, "passive_skill_data", base["passive_id"][slot]);
		return grows ? getChance(base["passive_id_lvl"][slot], last, materials.size()) / 2 : 0;
	};
	// A warlord's evolutions share his page of the picture book, which remembers those that were there.
	const Json& owned = visit.pool["pc"]["cards"];
	// Settled before the base is overwritten and the materials go, while all owned cards can still
	// be compared. When inheriting, the base itself has the same card_id, so nothing counts as
	// new.
	const std::string form = "forms." + after["card_id"].dump();
	const bool isNewKind = !find(visit.notes, form) && std::none_of(owned.begin(), owned.end(), [&](const Json& card) {
		return card["card_id"] == after["card_id"];
	});
	const int medals = getMedals(visit, materials, "ooban_mix");
	Json result = {{"coin", coins}, {"add_shop_point", medals}, {"is_new", isNewKind ? 1 : 0}, {"atari", 0}};
	// Copied before any luck is drawn, so even after a real fusion the plan shows the result
	// without lucky gains.
	Json plan = after;
	plan["rate_active_skill_up"] = fusion == Fusion::strengthen ? chance : 0;
	plan["rate_passive_skill_up"] = {getPassiveChance(0), getPassiveChance(1), getPassiveChance(2)};
	result["plan"] = std::move(plan);
	if (!isPlan) {
		goods::take(visit, goods::coin, 0, coins);
		goods::give(visit, goods::item, medal, medals);
		if (fusion == Fusion::strengthen) {
			// One time in ten the fusion brings half as much again: if total_exp went from 1000 to
			// 1600, another 300 is added.
			if (happens(1000)) {
				result["atari"] = 1;
				cards::grow(visit.world, after, (getInt(after, "total_exp") - getInt(base, "total_exp")) / 2);
			}
			// Levels rise from those of the base, on which the chances were based. At the last
			// level the chance is 0, so no skill goes beyond it.
			if (happens(chance))
				after["active_id_lvl"][0] = skill + 1;
			for (std::size_t slot = 0; slot < base["passive_id"].size(); ++slot)
				if (happens(getPassiveChance(slot)))
					after["passive_id_lvl"][slot] = base["passive_id_lvl"][slot].get<int>() + 1;
		}
		if (fusion == Fusion::evolve)
			reach(visit.notes, form) = 1;
		// The result takes its copy before the card is moved into place. The materials go last,
		// and removeAll then sends the changed base along with the rest.
		result["before"] = base;
		result["after"] = after;
		getCard(visit, index) = std::move(after);
		removeAll(visit, materials);
	}
	visit.reply["pc"]["#mix_result"] = std::move(result);
}

// A handler takes nothing but the visit, so each path gets its kind of fusion and its plan flag as
// template arguments.
template <Fusion fusion, bool isPlan>
void mix(Visit& visit)
{
	mix(visit, fusion, isPlan);
}

void sendBox(Visit& visit)
{
	goods::sendPlayer(visit);
}

/// The warlords whose boons count in guild war or siege, for the two lists of the boon page. Boons are told anew each
/// month.
void listBoons(Visit& visit)
{
	// The third kind of boon counts only while the top league's war is on; the other two count in
	// any war type.
	const bool isTopLeague = battle::getWarType(visit.world) == battle::topLeagueWar;
	const calendar::Period month = calendar::getMonth(visit.now);
	Json war = Json::array(), siege = Json::array();
	for (const Json& card : visit.world.getTable("card_data")) {
		const int type = getInt(card, "extra_effect_type"), value = getInt(card, "extra_effect_value");
		const bool counts = type == battle::might || type == battle::earth || (type == battle::heaven && isTopLeague);
		if (!counts || getInt(card, "rank") != 1)
			continue;
		// All three ranks show the same figures, the old one 5 below the new: a value of 20 gives
		// 15 and 20. Boons of the earth type go to the siege list, the others to the war list.
		Json values = Json::object();
		for (int rank = 1; rank <= 3; ++rank)
			values[std::to_string(rank)] = {{"old", value - 5}, {"new", value}};
		(type == battle::earth ? siege : war)
		    .push_back({{"card_id", card["ID"]},
		                {"name", card["name"]},
		                {"new_flag", getInt(card, "rarity") == 5 ? 1 : 0},
		                {"extra_effect_values", std::move(values)},
		                {"extra_effect_begin", month.begin},
		                {"extra_effect_end", month.end},
		                {"is_extra_effective", 1}});
	}
	visit.reply["gvg_effect_cards"] = std::move(war);
	visit.reply["raid_effect_cards"] = std::move(siege);
}

} // namespace

// The kakusei paths run the same evolution as the mixcardevolution ones. Each plan path shares its
// code with the real fusion, so the preview and the price can't drift apart.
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
