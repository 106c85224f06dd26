/*
 * Turns the packed JSON tables into dictionaries and arrays for battles played without a server.
 * Lookups of single records go through readEntry, most of them by way of readNamed, which answers
 * id 0 before a file is opened. Records that refer to others are joined here: a wave pulls in its
 * units, a unit pulls in its skills, and a helper pulls in one value of his card.
 */
#include "Classes/Debug/Data/FixData.h"

#include "engine/storage/Files.h"
#include "model/DataController.h"
#include "model/GQJson.h"
#include "util/comController.h"

namespace fixData {

Ref<Dictionary> readTable(std::string_view file)
{
	return GQJson::readTable(files::getFullPath("jsondata/" + std::string(file)));
}

// The keys of a table are texts, so id 7 is looked up as "7". A miss gives a new empty dictionary,
// which callers can read from or add to without a null check.
Ref<Dictionary> readEntry(std::string_view file, int id, const char* reader)
{
	if (Ref<Dictionary> entry = readTable(file)->get<Dictionary>(std::to_string(id)))
		return entry;
	LOG_WARNING("%s() ERROR!!! ret is NULL id=%d", reader, id);
	return Dictionary::create();
}

} // namespace fixData

/// Id 0 is nobody, and no mistake.
static Ref<Dictionary> readNamed(std::string_view file, int id, const char* reader)
{
	return id == 0 ? Dictionary::create() : fixData::readEntry(file, id, reader);
}

// --- cards, units, skills --------------------------------------------------------------------------------------------

Ref<Array> getCardFixDataAll()
{
	return DataController::IDSortArray(fixData::readTable("CardData.json")->getValues());
}

Ref<Dictionary> getUnitFixBattleData(int id)
{
	return readNamed("UnitData.json", id, "getUnitFixBattleData");
}

Ref<Dictionary> getSpecialSkillFixBattleData(int id)
{
	return readNamed("ActiveSkillData.json", id, "getSpecialSkillFixBattleData");
}

Ref<Dictionary> getPassiveSkillFixBattleData(int id)
{
	return readNamed("PassiveSkillData.json", id, "getPassiveSkillFixBattleData");
}

// Passive ids 5, 0, 8 give a list of three with an empty dictionary in the middle, so positions
// still match "passive_id". Both keys are set even when the unit itself came back empty.
Ref<Dictionary> fixData::readUnitWithSkills(int id)
{
	Ref<Dictionary> unit = getUnitFixBattleData(id);
	const Ref<Array> passives = Array::create();
	if (const Array* const ids = comController::getDictParamArray(unit, "passive_id"))
		for (const Ref<Object>& passive : *ids)
			passives->append(getPassiveSkillFixBattleData(intOf(passive)));
	unit->set("special_dat", getSpecialSkillFixBattleData(comController::getDictParamInt(unit, "active_id")));
	unit->set("passive_dat", passives);
	return unit;
}

// --- scenarios, waves ------------------------------------------------------------------------------------------------

Ref<Dictionary> getScenarioFixBattleData(int id)
{
	LOG_INFO("getScenarioFixBattleData start %d", id);
	return readNamed("ScenarioData.json", id, "getScenarioFixBattleData");
}

Ref<Dictionary> getEventGraphicFixBattleData(int id)
{
	LOG_INFO("getEventGraphicFixBattleData start %d", id);
	return readNamed("EventGraphicData.json", id, "getEventGraphicFixBattleData");
}

// The id picks a whole file, not an entry: wave 12 is WaveData_12.json.
Ref<Array> getWaveFixBattleData(int id)
{
	LOG_INFO("getWaveFixBattleData start %d", id);
	const Ref<Dictionary> wave = fixData::readTable(format("WaveData_%d.json", id));
	// The enemies are changed in place, so the array built from the same table afterwards holds
	// them with their additions.
	for (const auto entry : *wave) {
		auto* const enemy = as<Dictionary>(entry.value);
		if (!enemy)
			continue;
		// For enemy id 0 no "unit" is added, so a reader must be ready for its absence.
		if (const int unit = comController::getDictParamInt(enemy, "enemy_id"))
			enemy->set("unit", fixData::readUnitWithSkills(unit));
		const int skill = comController::getDictParamInt(enemy, "active_skill");
		// A list of one in every case; skill 0 puts an empty dictionary into it.
		enemy->set("special_dats", Array::create({getSpecialSkillFixBattleData(skill)}));
	}
	return DataController::IDSortArray(wave->getValues());
}

Ref<Array> getAdventureFixBattleData(int)
{
	return nullptr;
}

// --- the simulated player --------------------------------------------------------------------------------------------

Ref<Dictionary> getDummyInitData(int id)
{
	// Goes past readNamed, so id 0 is looked up like any other and logged when the table lacks it.
	return fixData::readEntry("DummyInitData.json", id, "getDummyInitData");
}

Ref<Dictionary> getDummyHelpersData(int id)
{
	Ref<Dictionary> helper = fixData::readEntry("DummyHelpersData.json", id, "getDummyHelpersData");
	const int number = comController::getDictParamInt(helper, "card_id");
	const Ref<Dictionary> card = readNamed("CardData.json", number, "getCardFixBattleData");
	// Card 0 or an unknown card comes back empty, and then "card_atk" is not set.
	if (Object* const attack = card->get("attack_power_base_value"))
		helper->set("card_atk", attack);
	return helper;
}

Ref<Dictionary> dummySukettoOne(int id)
{
	return getDummyHelpersData(id);
}

int getDummyHelpersDataCount()
{
	return fixData::readTable("DummyHelpersData.json")->size();
}
