/*
 * Reads the race's settings once into a table and answers each getter from it. A missing file
 * still counts as a successful init, because get then falls back on the built-in values.
 */
#include "Classes/TitleScene/SpeedRace/eventGameDataController.h"

#include "engine/storage/Files.h"
#include "model/DataController.h"
#include "net/KamoronExt.h"
#include "util/comController.h"

static Ref<eventGameDataController> instance;

const eventGameDataController& eventGameDataController::sharedInstance()
{
	// Made at the first call. References handed out earlier mustn't be used after releaseInstance.
	if (!instance)
		instance = make<eventGameDataController>();
	return *instance;
}

void eventGameDataController::releaseInstance()
{
	instance = nullptr;
}

bool eventGameDataController::init()
{
	const std::string path = downloadWritablePath() + "/jsondata/EventGameSettingData.json";
	LOG_INFO("eventSettingPath=%s", path.c_str());
	const Ref<Dictionary> file = files::exists(path) ? DataController::jsonDataLoad(path) : nullptr;
	if (!file || file->size() == 0)
		return true;
	// The settings are a JSON text inside the JSON file, so they are parsed a second time; a text
	// that doesn't start as an object is refused.
	if (const auto table = comController::getDictParamString(file, "setting_data"); table && table->starts_with('{'))
		table_ = DataController::convartPICOJSONSTR2CCDICTIONARY(*table);
	else
		LOG_WARNING("Setting File is NOT Loading. Please Check 'EventGameSettingData.json' File.");
	return true;
}

int eventGameDataController::get(std::string_view key, int builtIn) const
{
	static constexpr int limit = 1'000'000; // beyond any race, and small enough to be added up

	return table_ ? std::clamp(comController::getDictParamInt(table_, key), -limit, limit) : builtIn;
}

int eventGameDataController::getExtendDistance(int index) const
{
	// Index 0 reads "extend_distance_1" and has 10000 built in, index 2 reads "extend_distance_3"
	// and has 30000.
	return get(format("extend_distance_%d", index + 1), 10000 * (index + 1));
}

int eventGameDataController::getExtendAddTime(int index) const
{
	// Built in are 20 seconds for index 0, 10 for index 1 and 0 from index 2 on.
	return get(format("extend_add_time_%d", index + 1), std::max(20 - 10 * index, 0));
}

std::string eventGameDataController::getTwitterText() const
{
	std::string text = comController::getDictParamString(table_, "twitter_text")
	                       .value_or("[@PLAYER]さんは、スピードレースで [@POINT]獲得しました");
	// One pair of enclosing quotes is taken off. The length check keeps a single quote from
	// counting as both ends.
	if (text.size() >= 2 && text.starts_with('"') && text.ends_with('"'))
		text = text.substr(1, text.size() - 2);
	LOG_DEBUG("getTwitterText() ret=[%s]", text.c_str());
	return text;
}
