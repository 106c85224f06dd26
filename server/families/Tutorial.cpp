// The tutorial's screens ask for nothing but report how far the player has come. So each report brings what the screens
// up to the next one need, and does what those before it have shown (content/server/tutorial.json).
#include "server/Battle.h"
#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"
#include "server/Spoils.h"

#include <ranges>

namespace server::families {

namespace {

constexpr int guildChoice = 602, guildChosen = 603, end = 604;
constexpr int mostStars = 3; // the guide wins every battle with them

const Json& getScript(const Visit& visit)
{
	return visit.world.getRaw("tutorial");
}

const Json& getStep(const Visit& visit, int progress)
{
	static const Json plain = Json::object();
	const Json* const step = find(getScript(visit), "steps." + std::to_string(progress));
	return step ? *step : plain;
}

const Json& getBattle(const Visit& visit, int progress)
{
	return visit.world.getRaw("battle").at("guided").at(std::to_string(progress));
}

/// Does what the player could have asked for himself, with another form and the same reply.
void ask(Visit& visit, const std::string& fields, const std::function<void(Visit&)>& handler)
{
	const Form form(fields);
	Visit inner{visit.world, form, visit.now, visit.pool, visit.notes, std::move(visit.reply)};
	handler(inner);
	visit.reply = std::move(inner.reply);
}

void fuse(Visit& visit, const char* request, const Json& base, const Json& material)
{
	ask(visit, "base_index=" + base.dump() + "&material_list[]=" + material.dump(), formation.at(request));
}

// --- what a step gives, once -----------------------------------------------------------------------------------------

void draw(Visit& visit, int kind)
{
	const int index = cards::add(visit.world, visit.pool, kind);
	const Json& card = *cards::find(visit.pool, index);
	visit.notes["tutorial_draw"] = {{"id", index}, {"card_id", kind}, {"rarity", card["rarity"]}, {"new_flag", 1}};
}

/// The newest card that has a twin, if there is one.
void evolve(Visit& visit, const char* request)
{
	const Json owned = visit.pool["pc"]["cards"];
	for (const Json& base : std::views::reverse(owned))
		for (const Json& twin : owned)
			if (twin["id"] != base["id"] && twin["card_id"] == base["card_id"] &&
			    !cards::isInDeck(visit.pool, twin["id"]))
				return fuse(visit, request, base["id"], twin["id"]);
}

void book(Visit& visit, int battle)
{
	const Json& script = getBattle(visit, battle);
	goods::setAp(visit, goods::getAp(visit.pool, visit.now) - getInt(getScript(visit), "quest_ap"));
	spoils::book(visit, {{"clear_EXP", script.at("experience")}, {"clear_coin", script.at("coins")}},
	             visit.notes.value("battle", Json::object()));
	visit.notes.erase("battle");
	if (const auto quest = script.find("quest"); quest != script.end())
		reach(visit.notes, "quests")[quest->dump()] = {{"plays", 1}, {"wins", 1}, {"stars", mostStars}};
}

void give(Visit& visit, const Json& step)
{
	if (step.contains("books"))
		book(visit, step["books"]);
	if (step.contains("draws"))
		draw(visit, step["draws"]);
	if (step.contains("stones"))
		visit.pool["pc"]["real_money_point"] = step["stones"];
	if (step.contains("deck"))
		visit.pool["pc"]["deck"][0] = step["deck"];
	if (step.contains("places"))
		visit.pool["pc"]["deck_pos"][0] = step["places"];
	if (step.contains("fuses"))
		fuse(visit, "card/mixcardnormal", step["fuses"][0], step["fuses"][1]);
	if (step.contains("evolves"))
		evolve(visit, "card/mixcardevolution");
	if (const Json* const result = find(visit.reply, "pc.#mix_result"))
		visit.notes["tutorial_fusion"] = *result;
	for (const Json& present : step.value("presents", Json::array()))
		goods::sendPresent(visit, present.at(0), present.at(1), present.at(2), present.at(3));
}

// --- what it prepares, also when it is told again --------------------------------------------------------------------

/// The guided battles take the place of the first section's quests; all but the last are won.
void sendQuests(Visit& visit, const Json& battles)
{
	ask(visit, "", quests.at("quest/getquestlist"));
	Json& pc = visit.pool["pc"];
	Json& section = pc["scenario_list"].front();
	section["section_name"] = getText(getScript(visit), "section");
	pc["quest_list"] = Json::object();
	int id = 0;
	for (const Json& battle : battles) {
		const Json& script = getBattle(visit, battle);
		const Json& boss = *visit.world.getRecord("card_data", script.at("boss"));
		const int wins = battle == battles.back() ? 0 : 1;
		id = script.at("quest");
		pc["quest_list"][std::to_string(id)] =
		    visit.world.makeRow("quest", {{"ID", id},
		                                  {"section_id", section["section_id"]},
		                                  {"stage_name", script.at("title")},
		                                  {"request_ap", getInt(getScript(visit), "quest_ap")},
		                                  {"play_cnt", wins},
		                                  {"win_cnt", wins},
		                                  {"score", mostStars * wins},
		                                  {"enemy_num", battle::countEnemies(visit.world, script.at("power"))},
		                                  {"boss_name", boss.at("name")},
		                                  {"boss_attribute", boss.at("attribute")}});
	}
	pc["disp_quest_id"] = battles.size() > 1 ? id : 0; // the first time the page opens on the sections
	visit.send("#pc.scenario_list");
	visit.send("#pc.quest_list");
}

void sendBattle(Visit& visit, int progress, const Json& step)
{
	std::string fields;
	if (step.contains("helper")) { // the first of the list
		ask(visit, "quest_id=1", quests.at("helper/gethelperlist"));
		fields = "helper_id=" + getText(visit.reply, "helper.helperProfile.0.player_user_id");
		for (const Json& place : visit.pool["pc"]["deck_pos"][0])
			fields += "&deck_pos[]=" + place.dump();
		fields += "&deck_pos[]=" + step["helper"].dump();
	}
	ask(visit, fields, [progress](Visit& inner) { battle::beginGuided(inner, progress); });

	// The steps count on knowing every card, so no enemy leaves one.
	for (Json& entry : visit.reply["#battle"]["wave"])
		if (getInt(entry, "unit.get_item_type") == goods::card)
			entry["unit"]["get_item_type"] = 0;
	std::erase_if(visit.notes["battle"]["spoils"].get_ref<Json::array_t&>(),
	              [](const Json& spoil) { return spoil["type"] == goods::card; });

	// No result is sent, yet its screen shows what the victory will bring.
	Json pool = visit.pool, notes = visit.notes;
	Visit victory{visit.world, visit.form, visit.now, pool, notes};
	book(victory, progress);
	visit.reply["level_up"] = victory.reply["level_up"];
}

void prepare(Visit& visit, int progress)
{
	const Json& step = getStep(visit, progress);
	if (step.contains("shows"))
		visit.reply["pc"]["#gacha_result"] = {{"gacha_id", 0},
		                                      {"nosort_cards", Json::array({visit.notes["tutorial_draw"]})}};
	if (step.contains("quests"))
		sendQuests(visit, step["quests"]);
	if (step.contains("battle"))
		sendBattle(visit, progress, step);
	if (step.contains("plan"))
		fuse(visit, "card/mixcardnormalplan", step["plan"][0], step["plan"][1]);
	if (step.contains("evolution_plan"))
		evolve(visit, "card/mixcardevolutionplan");
	if (step.contains("fuses") || step.contains("evolves"))
		visit.reply["pc"]["#mix_result"] = visit.notes["tutorial_fusion"];
	if (step.contains("guilds"))
		ask(visit, "", social.at("guild/recommendedsearchguild"));
	if (step.contains("home")) {
		merge(visit.reply, visit.world.get("login", visit.now).value("always", Json::object()));
		people::sendOwnGuild(visit);
	}
}

// --- requests --------------------------------------------------------------------------------------------------------

/// The first talks and faces, before any file has come.
void start(Visit& visit)
{
	for (const char* table : {"event_graphic_data", "tutorial"})
		visit.reply["st"][table] = visit.world.getTable(table);
}

/// Where a player goes on who has left the game at that step.
int getResumed(const Visit& visit, int progress)
{
	if (progress == guildChoice && !people::getOwnGuild(visit).empty())
		return guildChosen;
	return getStep(visit, progress).value("resumes", progress);
}

/// Without an id it is a question after a new start. Nobody goes backwards, and who skips steps gets what they give.
void goOn(Visit& visit)
{
	Json& pc = visit.pool["pc"];
	if (getInt(pc, "is_tutorial") == 0)
		return goods::sendPlayer(visit);

	const int before = getInt(pc, "tutorial_id");
	const int progress = std::clamp(visit.form.getInt("tutorial_id", getResumed(visit, before)), before, end);
	for (int passed = before > 0 ? before + 1 : progress; passed <= progress; ++passed)
		if (const Json& step = getStep(visit, passed); passed == progress || !step.contains("off_road"))
			give(visit, step);
	pc["tutorial_id"] = progress;
	pc["is_tutorial"] = progress < end ? 1 : 0;

	const int region = visit.form.getInt("area_id");
	if (const Json* const name = find(getScript(visit), "regions." + std::to_string(region - 1))) {
		pc["area_id"] = region;
		pc["area_name"] = {{"name", *name}};
	}
	prepare(visit, progress);
	for (const char* branch : {"#pc.cards", "pc.deck", "pc.deck_pos", "pc.area_name"})
		visit.send(branch);
	goods::sendPlayer(visit);
}

void finishLesson(Visit& visit, const char* status)
{
	constexpr int seen = 2;
	visit.pool["pc"][status] = seen;
	goods::sendPlayer(visit);
}

} // namespace

const Handlers tutorial = {
    {"login/starttutorial", start},
    {"tutorial/progress", goOn},
    {"tutorial/quest", goOn},
    {"tutorial/finishcastletutorial", [](Visit& visit) { finishLesson(visit, "castle_tutorial_status"); }},
    {"tutorial/finishdorveltutorial", [](Visit& visit) { finishLesson(visit, "dorvel_tutorial_status"); }},
};

} // namespace server::families
