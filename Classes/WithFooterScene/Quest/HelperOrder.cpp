/*
 * Orders a list of helpers and keeps the filter and sort chosen for each kind of event. `arrange`
 * gives every helper a strength, then filters and sorts places in the list instead of the helpers
 * themselves. The choices live in `kept`, which `getKept` fills from the settings file on first
 * use. They can be changed through the reference it returns, and `saveSettingDictionary` must run
 * before `forget` or the changes are lost.
 */
#include "Classes/WithFooterScene/Quest/HelperOrder.h"

#include "model/CardData.h"
#include "model/CardRules.h"
#include "model/Records.h"
#include "util/SettingsFile.h"
#include "util/comController.h"

#include <array>

// --- sorting ---------------------------------------------------------------------------------------------------------

/// What the helper's boon adds if it is of that kind; half of it from outside the guild.
static int getBoon(const HelperOrder::Helper& helper, int kind)
{
	static constexpr int guildMember = 2;
	const std::optional<CardData::ExtraEffect> boon = helper.card->getExtraEffect();
	if (!boon)
		return 0;
	// While the event is of the tenun type, a tenun boon also counts when sorting by buun;
	// otherwise only an exact match of type does.
	const bool countsAsBuun = boon->type == CardData::tenun && CardRules::getExtraType() == CardData::tenun;
	if (boon->type != kind && !(kind == CardData::buun && countsAsBuun))
		return 0;
	// Whole division rounds down: a boon of 15 from outside the guild counts as 7.
	return comController::getDictParamInt(helper.record, "social_status") == guildMember ? boon->value
	                                                                                     : boon->value / 2;
}

static std::pair<int, int> getKeys(const HelperOrder::Helper& helper, int sort)
{
	const auto get = [&](const char* key) { return comController::getDictParamInt(helper.record, key); };
	switch (sort) {
	case HelperOrder::attack:
		return {get("card_atk"), 0};
	case HelperOrder::defence:
		return {get("card_def"), 0};
	case HelperOrder::troops:
		return {helper.card->getHp(), 0};
	case HelperOrder::level:
		return {get("card_lvl"), 0};
	case HelperOrder::rarity:
		return {get("card_rarity"), get("card_rank")};
	case HelperOrder::buun:
		return {getBoon(helper, CardData::buun), 0};
	case HelperOrder::chiun:
		return {getBoon(helper, CardData::chiun), 0};
	case HelperOrder::saiun:
		return {getBoon(helper, CardData::saiun), 0};
	// `power` lands here too: with equal keys the power added in `arrange` decides.
	default:
		return {};
	}
}

std::vector<int> HelperOrder::arrange(const std::vector<Helper>& helpers) const
{
	struct Entry {
		std::tuple<std::pair<int, int>, int> strength;
		std::string player;
	};
	std::vector<int> shown;
	std::vector<Entry> entries;
	// Each helper gets an entry, even one filtered out, so that `entries.size()` before the push
	// is the helper's place in `helpers`.
	for (const Helper& helper : helpers) {
		if (filter == 0 || comController::getDictParamInt(helper.record, "card_attr") == filter)
			shown.push_back(int(entries.size()));
		entries.push_back({{getKeys(helper, sort), CardRules::calculatePower(*helper.card)},
		                   sort <= saiun ? Records::getText(helper.record, "player_user_id") : ""});
	}
	if (sort >= 0)
		std::ranges::stable_sort(shown, [&](int a, int b) {
			// The strengths are swapped and the players are not: the stronger comes first, and
			// equal strength goes by player ID in ascending text order, "10" before "9".
			return std::tie(entries[b].strength, entries[a].player) < std::tie(entries[a].strength, entries[b].player);
		});
	return shown;
}

// --- the player's choice ---------------------------------------------------------------------------------------------

static constexpr int fileVersion = 3;
using Choices = std::array<HelperOrder, HelperOrder::saveTypeCount>;
static std::optional<Choices> kept;

static constexpr char settingsName[] = "foreignplayer_setting.conf";

static Choices loadSettingDictionary()
{
	static constexpr int lastAttribute = 4;
	Choices choices;
	const Ref<Dictionary> file = SettingsFile(settingsName).read();
	if (comController::getDictParamInt(file, "VER") < fileVersion)
		return choices;
	const int count = std::min<int>(comController::getDictParamInt(file, "SAVETYPE_MAX"), HelperOrder::saveTypeCount);
	for (int i = 0; i < count; ++i)
		choices[i] = {std::clamp(comController::getDictParamInt(file, format("filter_%d", i)), 0, lastAttribute),
		              comController::getDictParamInt(file, format("sort_%d", i))};
	return choices;
}

HelperOrder::SaveType HelperOrder::getCurrentSaveType()
{
	// The place is the event's code; codes 1 and 3 share one choice, and a code outside the table
	// counts as no event.
	static constexpr SaveType byEvent[] = {noEvent, buunEvent, chiunEvent, buunEvent, saiunEvent};
	const int event = CardRules::getExtraType();
	return event >= 0 && event < int(std::size(byEvent)) ? byEvent[event] : noEvent;
}

HelperOrder& HelperOrder::getKept(SaveType type)
{
	if (!kept)
		kept = loadSettingDictionary();
	return kept->at(type);
}

void HelperOrder::forget()
{
	kept.reset();
}

void HelperOrder::saveSettingDictionary()
{
	// With nothing loaded there is no choice to write, and going on would reach into an empty
	// optional.
	if (!kept)
		return;
	const SettingsFile store(settingsName);
	// Entries are set on what the file already holds, so its other keys are written back with
	// them.
	const Ref<Dictionary> file = store.read();
	file->set("VER", fileVersion);
	file->set("SAVETYPE_MAX", int(saveTypeCount));
	for (int i = 0; i < saveTypeCount; ++i) {
		file->set(format("filter_%d", i), kept->at(i).filter);
		file->set(format("sort_%d", i), kept->at(i).sort);
	}
	store.write(*file);
}
