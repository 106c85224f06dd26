/*
 * Finds the player's section by its ID, and checks a given time against the period of an endless
 * quest.
 */
#include "model/ScenarioListData.h"

#include "model/EndlessListData.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

Ref<ScenarioListData> ScenarioListData::createWithSectionID(int section)
{
	if (const Dictionary* sections = dataPool().getDictionary("pc.scenario_list"))
		for (auto entry : *sections)
			if (auto* record = as<Dictionary>(entry.value);
			    record && comController::getDictParamInt(record, "section_id") == section)
				return create(record);
	return nullptr;
}

bool ScenarioListData::isOpenEndlessQuest(std::int64_t time) const
{
	if (getIsEndless() <= 0)
		return false;
	// The period belongs to the scenario, so it is looked up by that ID and not by the section's.
	const Ref<EndlessListData> period = EndlessListData::create(getScenarioID());
	const std::int64_t begin = period->getBegin(), end = period->getEnd();
	// A 0 at either end means no period. Without that test, begin 0 and end 10 would let time 5
	// pass.
	return begin != 0 && end != 0 && begin <= time && time <= end;
}
