/*
 * Reads JSON tables from the download folder and from packed files, and talks from the data pool,
 * and hands out single records or lists of them. Tables come in two forms: readTable yields nested
 * dictionaries, while jsonDataLoad leaves each member as JSON text, which
 * convartPICOJSONSTR2CCDICTIONARY parses one level further when a record is wanted. Only the
 * battle tables are kept, in tables_ of the shared controller. A failed lookup of a record yields
 * an empty dictionary, so callers need no null test.
 */
#include "model/DataController.h"

#include "device/Folders.h"
#include "engine/storage/Files.h"
#include "model/GQJson.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "util/PicoJson.h"
#include "util/comController.h"

#include <picojson.h>

#include <array>
#include <set>

namespace {

/// The battle's tables by DataTypes.
struct BattleTable {
	const char* name;
	const char* file;
};
// Row n belongs to DataTypes n. The enum starts at 1, so the blank row only fills index 0.
constexpr std::array<BattleTable, 5> battleTables = {{
    {"", ""},
    {"unit", "ViewerData/jsondata/UnitData.json"},
    {"map", "ViewerData/jsondata/MapData.json"},
    {"graphicdata_battleunit", "ViewerData/jsondata/GraphicData_battleUnit.json"},
    {"unitEffect", "ViewerData/jsondata/UnitEffectData.json"},
}};

std::string getTablePath(const char* file)
{
	return device::folders::getDownload() + "/jsondata/" + file;
}

Ref<Dictionary> readTable(const char* file)
{
	return GQJson::readTable(getTablePath(file));
}

Ref<Array> sortSteps(const Dictionary* steps)
{
	return DataController::IDSortArray(steps ? steps->getValues() : Array::create());
}

/// The records of the table that share type, chapter and section with this scenario.
std::vector<Ref<Dictionary>> getSection(int scenario)
{
	constexpr const char* keys[] = {"scenario_type", "chapter_id", "section_id"};
	const Ref<Dictionary> table = readTable("ScenarioData.json");
	const auto* wanted = table->get<Dictionary>(std::to_string(scenario));
	// Records are held by Ref because the local table is let go on return. The wanted scenario
	// matches itself and is part of the result; if it has type 1, chapter 2 and section 3, a
	// record needs all three to join it.
	std::vector<Ref<Dictionary>> section;
	if (wanted)
		for (const auto entry : *table)
			if (auto* record = as<Dictionary>(entry.value);
			    record && std::all_of(std::begin(keys), std::end(keys), [&](const char* key) {
				    return intOf(record->get(key)) == intOf(wanted->get(key));
			    }))
				section.emplace_back(record);
	return section;
}

Ref<Dictionary> getHimeCard(int card)
{
	const Ref<Dictionary> table = DataController::jsonDataLoad(getTablePath("PuruAnimeData.json"));
	// Members are still JSON text here, so only the wanted card is parsed further. The file is
	// loaded at each call: asking for ID and position loads it twice.
	const auto* record = table->get<Text>(std::to_string(card));
	return record ? DataController::convartPICOJSONSTR2CCDICTIONARY(record->get()) : Dictionary::create();
}

/// The document; null with a log line for broken text.
picojson::value parse(std::string_view json)
{
	picojson::value root;
	if (const std::string problem = PicoJson::parse(json, root); !problem.empty()) {
		LOG_WARNING("json parse error %s", problem.c_str());
		// A null value is neither object nor array, so both converters go on to return an empty
		// container.
		return {};
	}
	return root;
}

} // namespace

DataController& DataController::sharedController()
{
	// Made at the first call and kept until the program ends, and with it the battle tables
	// already loaded.
	static const Ref<DataController> controller(new DataController);
	return *controller;
}

Ref<Dictionary> DataController::getDialogMessageFromID(int id)
{
	LOG_DEBUG("getDialogMessageFromID start %d", id);
	// The Ref is needed: the table is held by a temporary that goes at the end of this statement,
	// and a plain pointer could be left without its record.
	Ref<Dictionary> message = readTable("DialogMessageData.json")->get<Dictionary>(std::to_string(id));
	if (!message) {
		LOG_WARNING("getDialogMessageFromID() ERROR!!! ret is NULL id=%d", id);
		message = Dictionary::create();
	}
	LOG_DEBUG("getDialogMessageFromID end %d", id);
	return message;
}

Ref<Array> DataController::getAdventureDataArrayFromID(int talk)
{
	LOG_DEBUG("getAdventureDataArrayFromID start %d", talk);
	const auto* steps =
	    comController::getDictParamDict(dataPool().getPoolDictionary(), "st", "adventure_data", std::to_string(talk));
	if (!steps)
		LOG_WARNING("getAdventureFixBattleData() ERROR!!! ret is NULL id=%d", talk);
	return sortSteps(steps);
}

Ref<Array> DataController::getTutorialAdventureDataArrayFromID(int talk)
{
	LOG_DEBUG("getTutorialAdventureDataArrayFromID start %d", talk);
	const auto* steps = comController::getDictParamDict(dataPool().getPoolDictionary(), "st", "tutorial",
	                                                    "adventure_data", std::to_string(talk));
	if (!steps)
		LOG_WARNING("getTutorialAdventureDataArrayFromID() ERROR!!! ret is NULL id=%d", talk);
	const Ref<Array> sorted = sortSteps(steps);
	LOG_DEBUG("getTutorialAdventureDataArrayFromID %d", sorted->size());
	for (const auto step : *sorted)
		if (auto* record = as<Dictionary>(step)) {
			LOG_DEBUG("getTutorialAdventureDataArrayFromID BBB%d", record->size());
			if (auto* speakers = record->get<Array>("chara_id"))
				LOG_DEBUG("getTutorialAdventureDataArrayFromID CCC%d", speakers->size());
		}
	return sorted;
}

Ref<Array> DataController::IDSortArray(const Array* records)
{
	// Sorting works on a copy, so the caller's array keeps its order. Null gives a new empty
	// array.
	Ref<Array> sorted = records ? records->copy() : Array::create();
	const auto getID = [](const Object* record) {
		return comController::getDictParamInt(as<const Dictionary>(record), "ID");
	};
	sorted->sort([&](const Object* a, const Object* b) { return getID(a) < getID(b); });
	return sorted;
}

Ref<Array> DataController::getSameScenarioStageList(int scenario)
{
	LOG_DEBUG("getSameScenarioStageList start %d", scenario);
	Ref<Array> stages = Array::create();
	for (const auto& record : getSection(scenario))
		stages->append(record);
	return stages;
}

Ref<Array> DataController::getSameSectionScenarioList(int scenario)
{
	LOG_DEBUG("getSameSectionScenarioList start %d", scenario);
	Ref<Array> scenarios = Array::create();
	// insert reports true only for an id not seen before: ids 5, 5, 7 keep the first and third
	// record, so the first in the table's order stands for its scenario.
	std::set<std::string> taken;
	for (const auto& record : getSection(scenario))
		if (taken.insert(textOf(record->get("scenario_id"))).second)
			scenarios->append(record);
	return scenarios;
}

int DataController::getLastQuest()
{
	constexpr int first = 101;
	// Read from the connection's working root, not from the data pool as the talks are.
	const int quest = comController::getDictParamInt(ZKNetConnection::getInstance().workingRoot, "pc", "last_quest_id");
	return quest ? quest : first;
}

int DataController::getHimeCardID(int card)
{
	const int id = intOf(getHimeCard(card)->get("ID"));
	LOG_DEBUG("getHimeCardID return value = %d", id);
	return id;
}

Point DataController::getHimeCardPos(int card)
{
	const Ref<Dictionary> record = getHimeCard(card);
	const Point place = {float(doubleOf(record->get("move_X"))), float(doubleOf(record->get("move_Y")))};
	LOG_DEBUG("getHimeCardID return pos = (%f,%f)", place.x, place.y);
	return place;
}

Ref<Dictionary> DataController::jsonDataLoad(std::string_view path)
{
	if (path.empty()) {
		LOG_WARNING("DataController::jsonDataLoad ERROR! fileName is NULL");
		return Dictionary::create();
	}
	const std::optional<std::string> json = files::read(files::getFullPath(path));
	// An unreadable file and an empty one are treated alike; broken text passes here and becomes
	// an empty dictionary in the converter.
	if (!json || json->empty()) {
		LOG_WARNING("DataController::jsonDataLoad ERROR! fileContents is NULL fileName=%s", std::string(path).c_str());
		return Dictionary::create();
	}
	return convartPICOJSONSTR2CCDICTIONARY(*json);
}

Ref<Dictionary> DataController::convartPICOJSONSTR2CCDICTIONARY(std::string_view json)
{
	// serialize keeps each member valid JSON: {"ID":5,"name":"a"} gives 5 under ID and "a" with
	// its quotes under name. A nested object stays text that can go through this method again.
	Ref<Dictionary> dictionary = Dictionary::create();
	if (const picojson::value root = parse(json); root.is<picojson::object>())
		for (const auto& [name, member] : root.get<picojson::object>())
			dictionary->set(name, member.serialize());
	return dictionary;
}

Ref<Array> DataController::convartPICOJSONSTR2CCARRAY(std::string_view json)
{
	// to_str suits flat lists: ["a",5] gives a and 5, but a nested array or object comes out as
	// just the word array or object.
	Ref<Array> array = Array::create();
	if (const picojson::value root = parse(json); root.is<picojson::array>())
		for (const picojson::value& element : root.get<picojson::array>())
			array->append(Text::create(element.to_str()));
	return array;
}

const Dictionary& DataController::getTable(DataTypes type)
{
	const BattleTable& table = battleTables[std::size_t(type)];
	// Loads at first use. A failed load is stored as an empty dictionary too, so the file is not
	// tried again.
	if (!tables_->has(table.name))
		tables_->set(table.name, jsonDataLoad(table.file));
	return *tables_->get<Dictionary>(table.name);
}

Ref<Array> DataController::getData(DataTypes type)
{
	return getTable(type).getValues();
}

Ref<Dictionary> DataController::getElementFromID(DataTypes type, int id)
{
	// The kept table holds this record as text. Each call parses a new dictionary from it, so
	// changing the result leaves the table as it was.
	const auto* record = getTable(type).get<Text>(std::to_string(id));
	return record ? convartPICOJSONSTR2CCDICTIONARY(record->get()) : Dictionary::create();
}

Ref<Dictionary> DataController::getUnitFromID(int id)
{
	return getElementFromID(unit, id);
}

Ref<Dictionary> DataController::getMapFromID(int id)
{
	return getElementFromID(map, id);
}

Ref<Dictionary> DataController::getGraphicBattleUnitFromID(int id)
{
	LOG_DEBUG("DataController::getGraphicBattleUnitFromID");
	return getElementFromID(graphicdata_battleunit, id);
}

Ref<Dictionary> DataController::getUnitEffectFromID(int id)
{
	return getElementFromID(unitEffect, id);
}

Ref<Dictionary> DataController::getMapObjectData(int number)
{
	// Number 3 opens MapObjectListData_3.json. The result is not put into tables_, so each call
	// loads it again.
	const std::string file = format("ViewerData/jsondata/MapObject/MapObjectListData_%d.json", number);
	LOG_DEBUG("getMapObjectData%s", file.c_str());
	return jsonDataLoad(file);
}

Ref<Dictionary> DataController::getEventGraphicFromID(int id)
{
	LOG_DEBUG("getEventGraphicFromID start %d", id);
	// As with dialog messages, the Ref keeps the record when the temporary table goes.
	Ref<Dictionary> graphic = readTable("EventGraphicData.json")->get<Dictionary>(std::to_string(id));
	if (!graphic) {
		LOG_WARNING("getEventGraphicFixBattleData() ERROR!!! ret is NULL id=%d", id);
		graphic = Dictionary::create();
	}
	LOG_DEBUG("getEventGraphicFromID end %d", id);
	return graphic;
}
