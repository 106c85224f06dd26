/*
 * Builds the game's tables as one JSON object from the files in the folder "tables" and the roster
 * in warlords.json. makeTables takes the files in sorted order, makes each table with makeCards or
 * makeTable and stores it where findPlace points. Only then do checkRules and checkReferences run,
 * because they look from one table into others. addTables wraps this in a job that writes two
 * files. checkPictures needs that job and the pictures to be done, since it compares the quests
 * with the plan's finished files.
 */
#include "content/maker/tables/Tables.h"

#include "content/maker/JsonSource.h"
#include "content/maker/tables/Talks.h"
#include "content/maker/warlords/Person.h"

#include "engine/base/Strings.h"

#include <cmath>

namespace content {

namespace {

using Json = JsonSource::Json;

/// {"from": 10, "step": 2} stands for a number at each level: an array whose element 0 is never read.
void fillLevels(Json& row)
{
	// A row without this member has no levels, and its arrays hold only the 0.
	const int levels = row.value("mortal_max_lvl", 0);
	for (Json& value : row) {
		if (!value.is_object() || !value.contains("from"))
			continue;
		// The 0 in front lets a level be its own index: from 10 with step 2 and three levels gives
		// [0, 10, 12, 14].
		Json numbers = {0};
		for (int level = 1; level <= levels; ++level)
			numbers.push_back(value.at("from").get<int>() + value.at("step").get<int>() * (level - 1));
		value = std::move(numbers);
	}
}

/// {"same": "description"} stands for that member of the row.
void fillCopies(Json& row)
{
	for (Json& value : row)
		if (value.is_object() && value.contains("same"))
			value = Json(row.at(value["same"].get<std::string>()));
}

/// All rows have the same members: what may be left out stands in the defaults. One that no other row has is misspelt.
void checkMembers(const JsonSource& source, const Json& table)
{
	// Counts in how many rows each member occurs; a member that is fine occurs in all of them.
	std::map<std::string, std::size_t> counts;
	for (const Json& record : table)
		for (const auto& [member, value] : record.items())
			++counts[member];
	for (const auto& [member, count] : counts) {
		if (count == table.size())
			continue;
		// A member in a single row puts the blame on that row, otherwise on the first row without
		// it. If 39 of 40 rows have "cost", the one that lacks it is named; if one row has "csot",
		// that row is. The count lies between 1 and one less than the rows, so a row is found in
		// either case.
		const bool isMisspelt = count == 1;
		const auto row =
		    std::ranges::find_if(table, [&](const Json& record) { return record.contains(member) == isMisspelt; });
		source.fail({"rows", std::distance(table.begin(), row)},
		            isMisspelt ? "no other row has '" + member + "', nor have the defaults"
		                       : "'" + member + "' is missing, and the defaults have none");
	}
}

/// Quests name warlords and talks; 0 is none.
void checkReferences(const JsonSource& source, const Json& tables)
{
	// For each member of a quest, the table that its number must be in and the word for it in the
	// message. Tables are keyed by the number as text.
	static constexpr struct {
		const char *member, *table, *kind;
	} references[] = {{"boss_card_id", "card_data", "warlord"},
	                  {"adventure_id", "adventure_data", "talk"},
	                  {"end_adventure_id", "adventure_data", "talk"}};
	int row = 0;
	for (const Json& quest : tables.at("scenario_data")) {
		for (const auto& [member, table, kind] : references)
			if (const int id = quest.at(member); id != 0 && !tables.at(table).contains(std::to_string(id)))
				source.fail({"rows", row}, engine::format("%s: no %s %d", member, kind, id));
		++row;
	}
}

/// What the rules say of single warlords, skills and weapons must find them.
void checkRules(const JsonSource& source, const Json& tables)
{
	const Json &rules = source.get(), &cards = tables.at("card_data"), &skills = tables.at("active_skill_data");
	auto check = [&](bool isThere, const JsonSource::Way& rule, const std::string& message) {
		if (!isThere)
			source.fail(rule, message);
	};
	for (const char* own : {"own_active", "own_passive"})
		for (const auto& [id, skill] : rules.at(own).items())
			check(cards.contains(id), {own}, "no warlord " + id);
	// "active" holds lists for each attribute, "own_active" single numbers for each warlord.
	// flatten brings both to one level, so the same loop serves them.
	for (const char* active : {"active", "own_active"})
		for (const Json& skill : rules.at(active).flatten())
			check(skills.contains(skill.dump()), {active}, "no skill " + skill.dump());
	// dump turns the number into the text that is the key in the table.
	for (const Json& boon : rules.at("boons"))
		check(cards.contains(boon.at("card").dump()), {"boons"}, "no warlord " + boon.at("card").dump());
	// An empty answer means that the weapon is known as a part of a look.
	for (const auto& [weapon, rule] : rules.at("weapon").items())
		check(findUnknownPart("weapon:" + weapon).empty(), {"weapon", weapon}, "no weapon '" + weapon + "'");
}

// Here source is the whole table file and row one entry of its "rows". The order is fixed:
// defaults, the row over them, levels, copies, and last the key.
void addRow(Json& table, const Json& source, const Json& row)
{
	Json record = source.value("defaults", Json::object());
	if (row.is_array()) {
		const Json& columns = source.at("columns");
		// Without this a short row would quietly keep defaults in its last columns.
		if (row.size() != columns.size())
			throw Failure("a row of another length: " + row.dump());
		for (std::size_t i = 0; i < row.size(); ++i)
			record[columns[i].get<std::string>()] = row[i];
	} else {
		// Replaces whole members: an object in the row isn't merged with the one in the defaults.
		record.update(row);
	}
	// Comes after the merge, because the number of levels may stand in the defaults, and before
	// the copies, so that a copied member already has its full array.
	fillLevels(record);
	fillCopies(record);
	const Json& id = record.contains("ID") ? record["ID"] : record.at("id");
	// dump would leave quotes around a text, so 7 and "7" both become the key 7. The key is a
	// copy, which matters below, where the record that id points into is moved away.
	const std::string key = id.is_string() ? id.get<std::string>() : id.dump();
	// Otherwise the second row would silently replace the first.
	if (table.contains(key))
		throw Failure("another row has the id " + key);
	table[key] = std::move(record);
}

/// Beside rows, a table may be a single "record", or have one record for "everybody" in warlords.json.
///
/// A table is {"defaults": {…}, "columns": [names], "rows": [objects, or arrays in the order of the columns]}. Each row
/// gets what it lacks from the defaults, and stands under its "ID" (or "id").
Json makeTable(const JsonSource& source, const Json& roster)
{
	const Json& json = source.get();
	// Returned as written, without levels, copies or the check of members.
	if (json.contains("record"))
		return json["record"];
	if (json.contains("talks"))
		return makeTalks(source, roster);
	// Starts as an object, so that a table without rows becomes {} and not null.
	Json table = Json::object();
	if (json.contains("everybody")) {
		// Each person gets the same record, with only the ID taken from the roster.
		for (const char* group : {"warlords", "guides"})
			for (const Json& person : roster.at(group)) {
				Json record = {{"ID", person.at("id")}};
				record.update(json["everybody"]);
				table[person.at("id").dump()] = std::move(record);
			}
		return table;
	}
	for (const Json& row : json.at("rows"))
		try {
			addRow(table, json, row);
		} catch (const std::exception& error) {
			// Each row before this one added exactly one entry, so the size of the table is the
			// index of the row that failed.
			source.fail({"rows", table.size()}, getReason(error));
		}
	// Has to wait for the last row, since it compares the rows with each other.
	checkMembers(source, table);
	return table;
}

/// The warlord's own "active" or "passive" skill, else the usual one of his attribute and rarity.
int getSkill(const Json& rules, const std::string& sort, const Json& person)
{
	// 0 means that the warlord has none of his own.
	if (const int own = rules.at("own_" + sort).value(person.at("id").dump(), 0))
		return own;
	const int rarity = person.at("rarity");
	const Json& ofAttribute = rules.at(sort).at(person.at("attribute").dump());
	// The list has one skill for each rarity from 1 on, and higher rarities share the last: with
	// four entries, rarity 5 takes the one at index 3. Rarity must be at least 1.
	return ofAttribute.at(std::size_t(std::min<int>(rarity, int(ofAttribute.size())) - 1)).get<int>();
}

/// One warlord in each rank: the same person, stronger, and without a place of its own in the picture book.
void addCard(Json& table, const Json& rules, const Json& person)
{
	const int id = person.at("id"), rarity = person.at("rarity"), attribute = person.at("attribute"),
	          flag = person.at("number");
	const std::string kind = std::to_string(attribute);
	const std::string name = person.at("name"), title = person.at("title");
	const Parts look(person.at("look").get<std::string>());
	std::string weapon = look.get("weapon");
	const bool isMaterial = person.contains("material");
	// Material exists in one rank only, so its after_id is 0 from the start.
	const int ranks = isMaterial ? 1 : highestRank;

	for (int rank = 1; rank <= ranks; ++rank) {
		// Ranks share the number space with the warlords. Two ids must not lie so many whole
		// rankSteps apart that their ranks meet, because a later card replaces an earlier one
		// under the same number.
		const int ranked = id + (rank - 1) * rankStep;
		Json card = {{"ID", ranked},
		             {"name", name},
		             {"name_close", person.value("short", name)},
		             {"true_name", name},
		             {"name_battle", name},
		             {"present_name", name},
		             {"furigana", person.at("reading")},
		             {"catch_phrase", title},
		             {"gra_id", ranked},
		             {"face_gra_id", id},
		             {"event_gra_id", id},
		             {"attribute", attribute},
		             {"rarity", rarity},
		             {"rank", rank},
		             {"cost", person.at("cost")},
		             {"gender", look.has("woman") ? 1 : 0},
		             {"unit_id", person.at("clan").get<int>() * 10 + attribute},
		             {"evolution_id", id},
		             {"after_id", rank < ranks ? ranked + rankStep : 0},
		             {"zukan_no", flag},
		             {"flag_id", rank == 1 ? flag : 0}};
		// From the general to the special: what comes later overwrites what is there, even members
		// set above. The weapon's rules, the boons and the material follow further down for that
		// reason.
		card.update(rules.at("defaults"));
		card.update(rules.at("rarity").at(std::to_string(rarity)));
		card.update(rules.at("attribute").at(kind));
		// The troop's weapon goes before the one in the look, which stays only where the rules
		// name none. It asks the card for unit_id, so it sees what the updates above may have
		// changed.
		weapon = rules.at("weapon_of_troop").value(card.at("unit_id").dump(), weapon);
		if (rules.at("weapon").contains(weapon))
			card.update(rules.at("weapon").at(weapon));

		// The warlord's numbers are those of the highest level. Level 0 has a part of them, the rest grows evenly.
		const int levels = card.at("level_max");
		// With a rank_growth of 0.1, rank 3 has 1.2 times the numbers of rank 1.
		const double grown = 1 + (rank - 1) * rules.at("rank_growth").get<double>();
		const std::tuple<const char*, const char*, const char*> stats[] = {{"attack", "attack_power", "max_attack"},
		                                                                   {"defence", "defense_power", "max_defense"},
		                                                                   {"troops", "hp", "max_hp"}};
		for (const auto& [from, key, most] : stats) {
			const double value = person.at(from).get<int>() * grown;
			const int each = int(std::lround(value * (1 - rules.at("start").get<double>()) / levels));
			// Level 0 takes up what rounding left over, so the highest level comes out exact. A
			// value of 1001 with a start of 0.2 and 50 levels grows by 16 a level and begins at
			// 201.
			const int base = int(value) - each * levels;
			card[std::string(key) + "_base_value"] = base;
			card[std::string(key) + "_level_value"] = each;
			card[most] = int(value);
		}
		// A new card is at level 1, so it has one level's growth on top of the base: 217 in the
		// numbers above.
		card["atk"] = card["attack_power_base_value"].get<int>() + card["attack_power_level_value"].get<int>();
		card["def"] = card["defense_power_base_value"].get<int>() + card["defense_power_level_value"].get<int>();
		card["hp"] = card["hp_base_value"].get<int>() + card["hp_level_value"].get<int>();
		card["lvl"] = 1;

		card["active_id"] = getSkill(rules, "active", person);
		const int passive = getSkill(rules, "passive", person);
		// 0 is no slot, 1 an open one that can learn a skill.
		card["passive_id"] = {rarity >= 2 ? passive : 1, rarity >= 3 ? 1 : 0, 0};
		// The type belongs to the slot at the same index in passive_id; slots without a skill that
		// acts have 0.
		card["passive_type"] = {rarity >= 2 ? attribute : 0, 0, 0};
		// Replaces the slots set above: the second now holds the skill by place, with a type 4
		// above the attribute, and the third is open.
		if (rarity >= 4) { // the best also have a skill that depends on their neighbours
			card["passive_id"] = {passive, rules.at("passive_by_place").at(kind), 1};
			card["passive_type"][1] = attribute + 4;
		}
		card["passive_id_up_rate"] = {rarity >= 2 ? 20 : 0, 0, 0};
		card["passive_mix_flag"] = {rarity >= 2 ? 1 : 0, 0, 0};

		const auto& lines = rules.at("serif").at(kind);
		// Warlords of one attribute take the lines in turn by their number: of five lines, number
		// 7 gets the one at index 2.
		card["serif"] = lines.at(std::size_t(flag) % lines.size());
		card["description"] = person.at("description");
		// Compared with the id of the first rank, so the extra goes to all ranks.
		for (const auto& boon : rules.at("boons"))
			if (boon.at("card") == id)
				card.update(boon.at("extra"));
		card["kira_card"] = int(rank >= rules.at("sparkles_from_rank").get<int>());
		// Comes last, so that it can overwrite everything above. What holds for all materials goes
		// first, and the person's own values win over it.
		if (isMaterial)
			for (const Json* more : {&rules.at("materials"), &person.at("material")})
				card.update(*more);
		table[std::to_string(ranked)] = std::move(card);
	}
}

/// `text` is what the roster was read from, for the places of mistakes.
Json makeCards(const Json& rules, const Json& roster, const std::string& text)
{
	Json table = Json::object();
	for (const Json& person : roster.at("warlords"))
		try {
			addCard(table, rules, person);
		} catch (const std::exception& error) {
			// The name leads to the place in the roster's text, as the parsed JSON no longer knows
			// its lines.
			const std::string name = person.at("name");
			failAt("warlords.json", text, '"' + name + '"', name + ": " + getReason(error));
		}
	return table;
}

/// The table "tutorial.adventure_data" stands in the table "tutorial".
Json& findPlace(Json& tables, std::string name)
{
	Json* at = &tables;
	// Each part before a dot goes one object deeper, and [] creates what isn't there yet, so the
	// outer table needn't exist.
	for (std::size_t dot; (dot = name.find('.')) != std::string::npos; name = name.substr(dot + 1))
		at = &(*at)[name.substr(0, dot)];
	return (*at)[name];
}

} // namespace

std::string makeTables(const fs::path& sources, const std::string& only)
{
	// The text is kept beside the parsed roster, because makeCards needs it for its messages.
	const std::string rosterText = read(sources / "warlords.json");
	const Json roster = Json::parse(rosterText);
	Json tables = Json::object();
	std::vector<fs::path> files;
	for (const auto& entry : fs::directory_iterator(sources / "tables"))
		if (entry.path().extension() == ".json")
			files.push_back(entry.path());
	// A directory lists its files in no fixed order; sorted, the same mistake is met first each
	// time.
	std::sort(files.begin(), files.end());
	// Keeps the sources beyond the loop, since the checks below report places in them.
	std::map<std::string, JsonSource> parsed;
	for (const fs::path& file : files) {
		const std::string name = file.stem().string();
		const JsonSource& source =
		    parsed.emplace(name, JsonSource("tables/" + name + ".json", read(file))).first->second;
		// Only errors of the JSON library are caught here, and they get the name of the file. A
		// Failure that already names its place passes through.
		try {
			findPlace(tables, name) =
			    name == "card_data" ? makeCards(source.get(), roster, rosterText) : makeTable(source, roster);
		} catch (const Json::exception& error) {
			source.fail({}, getReason(error));
		}
	}
	// Both files must exist, or at throws.
	checkRules(parsed.at("card_data"), tables);
	checkReferences(parsed.at("scenario_data"), tables);
	// `only` has to be the name of a table at the top level; all tables are built and checked even
	// if just one is wanted.
	return (only.empty() ? tables : tables.at(only)).dump();
}

void addTables(Plan& plan)
{
	// The function holds a reference to the plan, so the plan must outlive its job. makeTables
	// runs twice in it, once for all tables and once for the quests alone.
	plan.add({"tables",
	          {"tables", "warlords.json", "maker/tables", "maker/warlords/Person.h", "maker/warlords/Person.cpp"},
	          "",
	          [&plan](Output& output) {
		          output.write("served/jsondata/init_datapool.json", makeTables(plan.getSources()));
		          output.write("served/jsondata/ScenarioData.json", makeTables(plan.getSources(), "scenario_data"));
	          }});
}

void checkPictures(Plan& plan)
{
	const std::map<std::string, std::string>& files = plan.getFiles();
	if (!files.contains("served/jsondata/ScenarioData.json"))
		return; // the job has said why
	const std::string path = "tables/scenario_data.json";
	// Reads the source again instead of the made table, so that i is the place of the row as
	// written and the message can point there.
	const JsonSource source(path, read(plan.getSources() / path));
	const Json& rows = source.get().at("rows");
	// Rows must be written as objects here, since value looks members up by name. A member that is
	// left out counts as 0, no picture.
	for (std::size_t i = 0; i < rows.size(); ++i)
		for (const char* member : {"adventure_bg_id", "end_adventure_bg_id"})
			if (const int id = rows[i].value(member, 0);
			    id != 0 && !files.contains(engine::format("served/publicimg/tutorial/bg/bg_%d.jpg", id)))
				plan.fail(source.getPlace({"rows", i}) + engine::format(": %s: no picture %d", member, id));
}

} // namespace content
