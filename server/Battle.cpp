/*
 * Puts a battle together for the client and later closes it. Quests, wars, sieges and tutorial
 * steps all end in one routine that fills a single JSON object in a fixed order: waves, team, the
 * player's skills, what a streak has left, totals, and the boon on spoils. Later steps read what
 * earlier ones wrote, so the order counts. The finished object goes into the reply, while the
 * notes keep only what the result will need: id, kind, spoils, helper and time. The result must
 * bring the same id, and closing the battle erases its notes.
 */
#include "server/Battle.h"

#include "server/Cards.h"
#include "server/Goods.h"
#include "server/People.h"
#include "server/Waves.h"

#include <algorithm>
#include <random>

namespace server::battle {

namespace {

// The deck fills slots 0 to 4, so the helper's slot is also the number of the deck's slots.
// Standing places run from 0 to 8.
constexpr int helperPlace = 5, lanes = 9;

// Copies the card and adds what only a battle needs. A card of an unknown kind gives null, which
// `place` treats like an empty slot.
Json makeFighter(const World& world, const Json& card, const std::string& helper)
{
	const Json* const kind = world.getRecord("card_data", getInt(card, "card_id"));
	if (!kind)
		return nullptr;
	Json fighter = card;
	fighter["card"] = *kind;
	fighter["hp_remain"] = card["hp"];
	// "0" marks the player's own warlords; the steps for skills, inheritance and totals tell them
	// from the helper by it.
	fighter["helper_id"] = helper.empty() ? "0" : helper;
	fighter["lvl_after"] = card["lvl"];
	fighter["exp_to_next_level_after"] = getInt(card, "next_level_exp") - getInt(card, "total_exp");
	fighter["card_power"] = cards::getPower(world, card);
	fighter["card_power_mugen"] = fighter["card_power"];
	for (const char* key : {"extra_effect_type", "extra_effect_value", "new_flag"})
		fighter[key] = getInt(*kind, key);
	return fighter;
}

/// Six fighters at most: the deck's five and the helper. "formation" says for each slot where it stands, -1 for
/// nowhere.
void addTeam(Visit& visit, Json& battle)
{
	const Json& pc = visit.pool["pc"];
	const int deck = visit.form.getInt("deck_index", getInt(pc, "current_deck"));
	std::vector<int> places = visit.form.getList("deck_pos");
	const Json* const kept = find(pc, "deck_pos." + std::to_string(deck));
	Json formation = Json::array(), team = Json::array();
	std::vector<bool> isTaken(lanes, false);
	auto place = [&](std::size_t slot, const Json& fighter) {
		// The request's places come first, then those saved for this deck, then the slot's own
		// number. A request that lists only three places leaves the other slots to the saved ones.
		int at = slot < places.size() ? places[slot] : kept ? getInt(*kept, std::to_string(slot)) : int(slot);
		// No place is held twice: if two slots ask for 4, the first stands there and the second
		// gets -1. "formation" has an entry even then, since its index is the slot, while the team
		// takes only those who stand.
		if (fighter.is_null() || at < 0 || at >= lanes || isTaken[std::size_t(at)])
			at = -1;
		formation.push_back(at);
		if (at < 0)
			return;
		isTaken[std::size_t(at)] = true;
		team.push_back(fighter);
	};
	for (int slot = 0; slot < helperPlace; ++slot) {
		const int index = getInt(pc, "deck." + std::to_string(deck) + "." + std::to_string(slot));
		const Json* const card = cards::find(visit.pool, index);
		place(std::size_t(slot), card ? makeFighter(visit.world, *card, "") : Json());
	}
	const std::string helper = visit.form.getText("helper_id");
	const Json person = helper == getText(pc, "id") ? Json() : people::getRow(visit, helper);
	// Asked before the helper is placed, because a helper alone makes no team.
	if (team.empty())
		visit.refuse("部隊に武将がいません。");
	// Comes last, so that a helper can't take a place from the deck's own warlords.
	place(helperPlace, person.is_null() ? Json() : makeFighter(visit.world, person["card"], helper));
	if (!person.is_null())
		battle["helper_info"] = {{"id", helper},
		                         {"name", person["player_name"]},
		                         {"level", person["player_level"]},
		                         {"social_status", person["social_status"]}};
	visit.reply["pc"]["helper_info"] = {{"id", person.is_null() ? "" : helper}};
	battle["my"] = std::move(team);
	visit.reply["formation"] = std::move(formation);
}

/// By how much the player's own skills raise something in this kind of battle: percent, or points of the gauge.
int getRaise(const Visit& visit, int type, const std::string& what)
{
	enum Tree { forQuests = 1, forWars, forSieges };
	const int tree = type == quest ? forQuests : type == castle ? forSieges : forWars;
	const Json& skills = visit.world.getRaw("skills");
	int raise = 0;
	// Fitting skills add up, each with its level times its raise: levels 2 and 3 with raises of 5
	// and 1 make 13.
	for (const auto& [id, level] : visit.notes.value("skills", std::map<std::string, int>()))
		if (getInt(skills, "list." + id + ".type") == tree)
			raise += level * getInt(skills, "raises." + id + "." + what);
	return raise;
}

/// What the player has learned himself helps his own warlords, and makes more of a quest.
void addSkills(const Visit& visit, Json& battle, int type)
{
	const auto raise = [&](Json& of, const char* key) {
		// Whole numbers, with the fraction dropped: 150 raised by 5 percent is 150 + 750 / 100 =
		// 157.
		of[key] = getInt(of, key) + getInt(of, key) * getRaise(visit, type, key) / 100;
	};
	for (Json& fighter : battle["my"])
		if (fighter["helper_id"] == "0") {
			for (const char* key : {"atk", "def", "hp"})
				raise(fighter, key);
			// `makeFighter` set this from the hp before the raise; without the new value he would
			// enter the battle wounded.
			fighter["hp_remain"] = fighter["hp"];
		}
	if (const auto scenario = battle.find("scenario"); scenario != battle.end())
		for (const char* key : {"clear_EXP", "clear_coin"})
			raise(*scenario, key);
	// These are points, not percent, and are added to what the table or the plan has given.
	battle["active_id_base_value"] =
	    getInt(battle, "active_id_base_value") + getRaise(visit, type, "active_id_base_value");
}

/// Within a streak of the endless guild war, wounds and skill points go from one battle to the next. The client leaves
/// out who has no power: the fallen stay away.
void addInheritance(const Visit& visit, Json& battle)
{
	const Json* const kept = find(visit.notes, "inherit");
	// With a streak of 0 the team starts fresh, even if the notes still hold something.
	if (!kept || getInt(visit.pool, "pc.union_win_streak") == 0)
		return;
	// Replaces the sum from `addSkills`, so the skills' points aren't added anew in each battle of
	// a streak.
	battle["active_id_base_value"] = getInt(*kept, "active_id_base_value");
	// The keys are card indexes written as text. A helper's card has its index from another
	// player's table, where the same number can mean a different card, so he is left out.
	for (Json& fighter : battle["my"])
		if (const Json* const state = find(*kept, fighter["id"].dump()); state && fighter["helper_id"] == "0") {
			// The upper bound is the hp with the skills' raise, which is why `addSkills` has to
			// run first.
			fighter["hp_remain"] = std::clamp(getInt(*state, "hp_remain"), 0, getInt(fighter, "hp"));
			if (fighter["hp_remain"] == 0)
				fighter["card_power"] = fighter["card_power_mugen"] = 0;
		}
}

/// What the team as a whole brings: its power, and the boons that count in this kind of battle.
void addTotals(Json& battle, int type)
{
	const Boon own = getBoon(type, find(battle, "scenario"));
	int power = 0, extra = 0;
	for (Json& fighter : battle["my"]) {
		if (own == noBoon)
			fighter["extra_effect_type"] = fighter["extra_effect_value"] = 0;
		power += getInt(fighter, "card_power");
		const int boon = getInt(fighter, "extra_effect_type"), value = getInt(fighter, "extra_effect_value");
		// Effects that don't fit stay in the fighter but are not in the total. Where heaven
		// counts, might counts too.
		if (boon != own && !(boon == might && own == heaven))
			continue;
		const bool isStranger =
		    fighter["helper_id"] != "0" && getInt(battle, "helper_info.social_status") != people::guildMember;
		// A helper from outside the guild brings half, rounded down: 25 becomes 12. It is written
		// back because the sum reads it from the fighter.
		if (isStranger)
			fighter["extra_effect_value"] = value / 2;
		extra += getInt(fighter, "extra_effect_value");
		if (boon == might || boon == heaven)
			battle[boon == might ? "buun_flag" : "tenun_flag"] = 1;
	}
	battle["total_power"] = power;
	battle["total_extra_effect_value"] = extra;
	battle["tuning_parameter"]["42"]["value"] = extra; // the factor that a guild war's result shows
}

/// What enemies carry grows by the boon's percent; a part of one is a chance of one more.
void addFortune(Json& battle)
{
	// Seeded with the battle's id: the same battle with the same waves draws the same numbers
	// again.
	std::mt19937 chance(unsigned(getInt(battle, "battle_result_id")));
	// With 3 items and 50 percent, 150 plus a draw from 0 to 99 is divided by 100: draws below 50
	// give 1 more, the others 2.
	for (Json& entry : battle["wave"])
		if (getInt(entry, "unit.get_item_type") == goods::item)
			entry["unit"]["get_item_extra_vol"] =
			    (getInt(entry, "unit.get_item_vol") * getInt(battle, "total_extra_effect_value") +
			     int(chance() % 100)) /
			    100;
}

int chooseMap(const World& world, const Plan& plan)
{
	const Json& rules = world.getRaw("battle");
	if (plan.type == quest)
		return plan.map;
	if (plan.type != castle)
		return getInt(rules, "war.map");
	if (getInt(plan.more, "raidboss_data.raid_gra_id") != 0)
		return getInt(rules, "siege.boss_map");
	// Three castle maps follow each other: 2 gives the first one plus 1. Numbers outside count as
	// the nearest, so 0 is taken as 1 and 7 as 3.
	return getInt(rules, "siege.first_castle_map") + std::clamp(getInt(plan.more, "raidboss_data.gra_id"), 1, 3) - 1;
}

/// `scenario` is the quest as it stands in the tables.
Json takeNotes(const Json& battle, const Json& scenario)
{
	Json notes = {{"id", battle["battle_result_id"]}, {"type", battle["battle_type"]}, {"spoils", Json::array()}};
	// Only what the skills have added: a quest whose 200 experience was raised to 220 starts here
	// with 20. The loop then adds what the enemies carry.
	int experience = getInt(battle, "scenario.clear_EXP") - getInt(scenario, "clear_EXP"),
	    coins = getInt(battle, "scenario.clear_coin") - getInt(scenario, "clear_coin");
	for (const Json& entry : battle["wave"]) {
		const int kind = getInt(entry, "unit.get_item_type"),
		          amount = getInt(entry, "unit.get_item_vol") + getInt(entry, "unit.get_item_extra_vol");
		if (kind == goods::experience)
			experience += amount;
		else if (kind == goods::coin)
			coins += amount;
		else if (kind != 0)
			notes["spoils"].push_back({{"type", kind}, {"id", getInt(entry, "unit.get_item_id")}, {"vol", amount}});
	}
	notes["experience"] = experience;
	notes["coins"] = coins;
	return notes;
}

void begin(Visit& visit, const Plan& plan, const Json& talks)
{
	const int id = getInt(visit.notes, "battles") + 1;
	visit.notes["battles"] = id;
	Json battle = visit.world.makeRow("battle", {{"battle_type", plan.type},
	                                             {"battle_result_id", id},
	                                             {"battle_title", plan.title},
	                                             {"map_id", chooseMap(visit.world, plan)},
	                                             {"scenario_id", getInt(plan.scenario, "ID")}});
	// Wars leave the key out altogether; `addSkills` and `getBoon` go by whether it is there.
	if (!plan.scenario.is_null())
		battle["scenario"] = plan.scenario;
	if (plan.type == quest)
		battle["ticker_messages"] = visit.world.getRaw("battle").at("ticker");
	battle["tuning_parameter"] = visit.world.getRaw("war").value("tuning_parameter", Json::object());
	battle["wave"] = makeWaves(visit.world, plan, talks);
	// Replaces whole top-level entries, so it comes before the steps that adjust them: a
	// tutorial's skill points are the base to which `addSkills` adds.
	battle.update(plan.more);
	addTeam(visit, battle);
	addSkills(visit, battle, plan.type);
	if (plan.type == endlessWar)
		addInheritance(visit, battle);
	// After the wounds, because a fallen warlord's power of 0 belongs in the sum, and before
	// `addFortune`, which reads the total.
	addTotals(battle, plan.type);
	if (plan.type == quest)
		addFortune(battle);

	// Must be read before `battle` is moved into the reply. The notes hold one battle: beginning
	// another overwrites one that still waits for its result, and `finish` then refuses the old
	// id.
	visit.notes["battle"] = takeNotes(battle, plan.scenario);
	visit.notes["battle"]["has_helper"] = battle.contains("helper_info");
	visit.notes["battle"]["begin"] = visit.now;
	visit.reply["#battle"] = std::move(battle);
	visit.pool["pc"]["battle_result_id"] = id;
	visit.reply["pc"]["battle_result_id"] = id;
}

} // namespace

Type getWarType(const World& world)
{
	const int league = getInt(world.getRaw("war"), "top.league_type");
	return league == 1 ? topLeagueWar : league == 2 ? endlessWar : guildWar;
}

Boon getBoon(int type, const Json* scenario)
{
	// A quest without a scenario counts as an ordinary one.
	if (type == quest)
		return scenario && getInt(*scenario, "is_endless") != 0 ? noBoon : fortune;
	return type == castle ? earth : type == topLeagueWar ? heaven : might;
}

// Uses the same default for the deck as `addTeam`, so the deck that is checked is the one that
// fights. A cost equal to the maximum still passes.
void begin(Visit& visit, const Plan& plan)
{
	int cost = 0;
	for (const Json& card :
	     people::getOwnDeck(visit, visit.form.getInt("deck_index", getInt(visit.pool, "pc.current_deck"))))
		cost += getInt(card, "cost");
	if (cost > getInt(visit.pool, "pc.deck_cost_max"))
		visit.refuse("編成コストがオーバーしているため、\n出撃できません。", "編成コストオーバー");
	begin(visit, plan, Json::array());
}

// Goes straight to the shared routine, without the check of the deck's cost. The script supplies
// the scenario that a quest would take from its master record.
bool beginGuided(Visit& visit, int tutorial)
{
	const Json* const script = find(visit.world.getRaw("battle"), "guided." + std::to_string(tutorial));
	if (!script)
		return false;
	begin(visit,
	      {.title = getText(*script, "title"),
	       .map = getInt(*script, "map"),
	       .power = getInt(*script, "power"),
	       .scenario = {{"boss_card_id", getInt(*script, "boss")},
	                    {"clear_EXP", getInt(*script, "experience")},
	                    {"clear_coin", getInt(*script, "coins")},
	                    {"end_adventure_id", getInt(*script, "end_talk")}},
	       .more = {{"active_id_base_value", getInt(*script, "skill_points")}}},
	      script->at("talks"));
	return true;
}

Json finish(Visit& visit, Type kind)
{
	const Json notes = visit.notes.value("battle", Json::object());
	const int type = getInt(notes, "type");
	// League battles are compared as `guildWar`, so a caller who passes a league's own type is
	// always refused.
	if (!notes.contains("id") || getInt(notes, "id") != visit.form.getInt("battle_result_id") ||
	    (type == topLeagueWar || type == endlessWar ? guildWar : type) != kind)
		visit.refuse("この合戦はすでに終わっています。");
	// Erased before the caller gets the spoils, so the same result sent again is refused. `notes`
	// is a copy and outlives this.
	visit.notes.erase("battle");
	visit.notes["may_thank"] = notes.value("has_helper", false);
	// When the request brings no JSON object, what an earlier battle left stays.
	if (const Json left = parse(visit.form.getText("inherit")); left.is_object())
		visit.notes["inherit"] = left;
	return notes;
}

bool takeHelp(Visit& visit)
{
	// Reads and clears in one step. An entry that was never set is null, which doesn't equal true.
	return std::exchange(visit.notes["may_thank"], false) == true;
}

} // namespace server::battle
