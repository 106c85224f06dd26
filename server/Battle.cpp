#include "server/Battle.h"

#include "server/Cards.h"
#include "server/Goods.h"
#include "server/People.h"

#include <algorithm>

namespace server::battle {

namespace {

constexpr int helperPlace = 5, lanes = 9, framesPerSecond = 30;

Json makeFighter(const World& world, const Json& card, const std::string& helper)
{
	const Json* const kind = world.getRecord("card_data", getInt(card, "card_id"));
	if (!kind)
		return nullptr;
	Json fighter = card;
	fighter["card"] = *kind;
	fighter["hp_remain"] = card["hp"];
	fighter["helper_id"] = helper.empty() ? "0" : helper;
	fighter["lvl_after"] = card["lvl"];
	fighter["exp_to_next_level_after"] = getInt(card, "next_level_exp") - getInt(card, "total_exp");
	fighter["card_power"] = people::getPower(card);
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
		int at = slot < places.size() ? places[slot] : kept ? getInt(*kept, std::to_string(slot)) : int(slot);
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
	const Json person = helper.empty() ? Json() : people::getRow(visit, helper);
	if (team.empty())
		visit.refuse("部隊に武将がいません。");
	place(helperPlace, person.is_null() ? Json() : makeFighter(visit.world, person["card"], helper));
	if (!person.is_null())
		battle["helper_info"] = {{"id", helper},
		                         {"name", person["player_name"]},
		                         {"level", person["player_level"]},
		                         {"social_status", person["social_status"]}};
	battle["my"] = std::move(team);
	visit.reply["formation"] = std::move(formation);
}

/// Enemies come from the whole table of warlords, the same for the same battle.
Json makeEnemy(const World& world, unsigned seed, int power, bool isBoss)
{
	std::vector<const Json*> kinds;
	for (const Json& kind : world.getTable("card_data"))
		if (getInt(kind, "rank") == 1 && (getInt(kind, "rarity") >= 4) == isBoss)
			kinds.push_back(&kind);
	if (kinds.empty())
		return nullptr;
	const Json& kind = *kinds[seed * 2654435761u % kinds.size()];
	Json enemy = kind;
	const double strength = (isBoss ? 0.5 : 0.18) + 0.022 * power;
	for (const auto& [key, from] :
	     {std::pair{"hp", "max_hp"}, {"attack_power", "max_attack"}, {"defense_power", "max_defense"}})
		enemy[key] = std::max(30, int(getInt(kind, from) * strength));
	enemy["hp"] = getInt(enemy, "hp") * (isBoss ? 4 : 1);
	enemy["move_speed"] = isBoss ? 60 : 100;
	if (!isBoss)
		enemy.erase("face_gra_id"); // a plain soldier has a small bar and no portrait
	return enemy;
}

void addWaves(Visit& visit, const Plan& plan, Json& battle, Json& notes)
{
	Json waves = Json::array();
	int frame = 60, id = 0, experience = 0, coins = 0;
	const unsigned seed = unsigned(plan.power * 7 + plan.map);
	auto add = [&](int lane, int wave, bool isBoss) {
		Json enemy = makeEnemy(visit.world, seed + unsigned(++id), plan.power, isBoss);
		if (enemy.is_null())
			return;
		// Every third soldier leaves coins, a boss experience.
		if (isBoss || id % 3 == 0) {
			const int amount = isBoss ? 10 + plan.power * 2 : 20 + plan.power * 5;
			(isBoss ? experience : coins) += amount;
			enemy["get_item_id"] = isBoss ? goods::experience : goods::coin;
			enemy["get_item_type"] = enemy["get_item_id"];
			enemy["get_item_vol"] = amount;
		}
		waves.push_back(visit.world.makeRow("wave", {{"ID", id},
		                                             {"wave_delay", frame},
		                                             {"wave_count", wave},
		                                             {"enemy_id", enemy["unit_id"]},
		                                             {"enemy_rank", isBoss ? 2 : 0},
		                                             {"use_route_condition", lane},
		                                             {"unit", enemy}}));
	};
	for (int wave = 1; wave <= plan.waves; ++wave) {
		const int soldiers = std::min(9, 3 + wave + plan.power / 12);
		for (int i = 0; i < soldiers; ++i) {
			add(1 + (i * 4 + wave) % lanes, wave, false);
			frame += i % 3 == 2 ? 2 * framesPerSecond : 10;
		}
		if (wave == plan.waves)
			add(5, wave, true);
		frame += 8 * framesPerSecond;
	}
	// The last entry ends the battle, or starts the waves anew in an endless one.
	const int end = plan.isEndless ? frame : frame + 120 * framesPerSecond;
	waves.push_back(visit.world.makeRow(
	    "wave",
	    {{"ID", id + 1}, {"wave_delay", end}, {"wave_count", plan.waves}, {"end_time", 1}, {"unit", {{"hp", 0}}}}));
	battle["wave"] = std::move(waves);
	notes["experience"] = experience;
	notes["coins"] = coins;
}

} // namespace

void begin(Visit& visit, const Plan& plan)
{
	const int id = getInt(visit.notes, "battles") + 1;
	visit.notes["battles"] = id;
	Json battle = visit.world.makeRow("battle", {{"battle_type", plan.type},
	                                             {"battle_result_id", id},
	                                             {"battle_title", plan.title},
	                                             {"map_id", plan.map},
	                                             {"scenario_id", getInt(plan.scenario, "ID")}});
	if (!plan.scenario.is_null())
		battle["scenario"] = plan.scenario;
	battle["tuning_parameter"] = visit.world.getRaw("war").value("tuning_parameter", Json::object());
	Json notes = {{"id", id}, {"type", plan.type}};
	addTeam(visit, battle);
	addWaves(visit, plan, battle, notes);
	battle.update(plan.more);
	visit.reply["#battle"] = std::move(battle);
	visit.notes["battle"] = std::move(notes);
	visit.pool["pc"]["battle_result_id"] = id;
	visit.reply["pc"]["battle_result_id"] = id;
}

Json finish(Visit& visit)
{
	const Json notes = visit.notes.value("battle", Json::object());
	if (!notes.contains("id") || getInt(notes, "id") != visit.form.getInt("battle_result_id"))
		visit.refuse("この合戦はすでに終わっています。");
	visit.notes.erase("battle");
	return notes;
}

} // namespace server::battle
