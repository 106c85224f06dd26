/*
 * Turns the formation, the battle's card entries and the master tables into one Member a unit.
 * read walks the deck's slots and pairs the occupied ones with the entries in turn; readMember
 * then merges card, entry and skills into the unit's dictionary. A map keyed by cell collects the
 * members, which puts them in the order of their cells whatever their slots were.
 */
#include "Classes/battle/Field/Team.h"

#include "util/comController.h"

#include <map>

namespace team {

namespace {

constexpr int deckSlots = 6, cellCount = 9;
constexpr int FormationCellRoute[cellCount] = {2, 5, 8, 1, 4, 9, 3, 6, 7};
constexpr int FormationMarchDelay[cellCount] = {7, 0, 10, 3, 8, 5, 12, 15, 10};

/// The unit's key, and the entry's.
constexpr std::pair<const char*, const char*> takenNumbers[] = {{"attack_power", "atk"},
                                                                {"defense_power", "def"},
                                                                {"hp", "hp"},
                                                                {"hp_remain", "hp_remain"},
                                                                {"have_card_id", "id"},
                                                                {"lvl", "lvl"},
                                                                {"lvl_after", "lvl_after"},
                                                                {"next_level_exp", "next_level_exp"},
                                                                {"exp_to_next_level_after", "exp_to_next_level_after"},
                                                                {"exp", "exp"},
                                                                {"total_exp", "total_exp"},
                                                                {"extra_effect_type", "extra_effect_type"},
                                                                {"extra_effect_value", "extra_effect_value"},
                                                                {"extra_effect_new_flag", "new_flag"}};

/// Null for id 0, and for one that the table doesn't have.
Dictionary* findSkill(const Dictionary* masters, const char* table, const Object* id)
{
	return intOf(id) == 0 ? nullptr : comController::getDictParamDict(masters, table, std::to_string(intOf(id)));
}

int getLevel(const Dictionary* entry, const char* key, int place)
{
	// Level 1 stands in when the list or the place is missing.
	const Array* const levels = entry->get<Array>(key);
	return levels && levels->get(place) ? intOf(levels->get(place)) : 1;
}

void addSkills(Dictionary& unit, const Dictionary* entry, const Dictionary* masters)
{
	unit.set("active_level", getLevel(entry, "active_id_lvl", 0));
	// Each record found is set under the same key, so the last one stays.
	if (const Array* const ids = entry->get<Array>("active_id"))
		for (const Ref<Object> id : *ids)
			if (Dictionary* const record = findSkill(masters, "active_skill_data", id))
				unit.set("special_dat", Ref<Object>(record));

	// The passives close up over an empty place, and take their levels along.
	const Ref<Array> passives = Array::create(), levels = Array::create();
	// Ids 12, 0, 30 with levels 3, 1, 5 become the records of 12 and 30 with levels 3 and 5. Both
	// lists must grow together, since a passive and its level are matched by place.
	const Array* const ids = entry->get<Array>("passive_id");
	for (int place = 0; ids && place < ids->size(); ++place)
		if (Dictionary* const record = findSkill(masters, "passive_skill_data", ids->get(place))) {
			passives->append(record);
			levels->append(Integer::create(getLevel(entry, "passive_id_lvl", place)));
		}
	unit.set("passive_dat", passives);
	unit.set("passive_levels", levels);
}

Member readMember(const Dictionary* entry, int cell, int deckIndex, const Dictionary* masters)
{
	const Dictionary* const card = entry->get<Dictionary>("card");
	// A copy, so that the keys set below don't end up in the battle's own card. The entry's
	// numbers come after it and replace card values of the same key.
	const Ref<Dictionary> unit = card ? card->copy() : Dictionary::create();
	for (const auto& [key, from] : takenNumbers)
		unit->set(key, intOf(entry->get(from)));
	addSkills(*unit, entry, masters);

	// An id of "0" means the same as none: the unit is the player's own. A helper gets the last
	// panel whatever its slot, and 0 for its card index.
	std::string helper = textOf(entry->get("helper_id"));
	if (helper == "0")
		helper.clear();
	if (!helper.empty())
		deckIndex = helperDeckIndex;
	unit->set("helper_id", helper);
	unit->set("indeckindex", deckIndex);
	unit->set("card_index", helper.empty() ? intOf(entry->get("id")) : 0);
	// Cells count from 0 in here, but from 1 in Member.
	return {.cell = cell + 1,
	        .routeLine = FormationCellRoute[cell],
	        .marchDelay = FormationMarchDelay[cell],
	        .deckIndex = deckIndex,
	        .power = intOf(entry->get("card_power")),
	        .endlessPower = intOf(entry->get("card_power_mugen")),
	        .unit = unit};
}

} // namespace

std::vector<Member> read(const Array* formation, const Dictionary* battle, const Dictionary* masters)
{
	const Array* const entries = comController::getDictParamArray(battle, "my");
	std::map<int, Member> byCell;
	// The entries have no gaps for empty slots, so they need a counter of their own beside the
	// slot.
	int nextEntry = 0, empties = 0;
	for (int slot = 0; formation && slot < std::min(deckSlots, formation->size()); ++slot) {
		const int cell = intOf(formation->get(slot));
		if (cell == -1) {
			++empties;
			continue;
		}
		const bool isLeader = nextEntry == 0;
		// The entry is used up even if it is skipped below; otherwise the later slots would be
		// paired with the wrong cards. The leader is whoever has the first entry, so if that one
		// is skipped, nobody gets the flag.
		const Dictionary* const entry = comController::getArrayParamDict(entries, nextEntry++);
		if (comController::getDictParamInt(entry, "card_id") == 0 || cell < 0 || cell >= cellCount) {
			++empties;
			continue;
		}
		// The panels close up over empty slots: for the formation 4, -1, 0 the unit in slot 2 gets
		// 2 - 1 + 1 = 2.
		Member member = readMember(entry, cell, slot - empties + 1, masters);
		member.unit->set("leader_flag", int(isLeader));
		if (Object* const experience = comController::getDictParamObject(battle, "scenario", "clear_EXP"))
			member.unit->set("clear_EXP", Ref<Object>(experience));
		// If two slots name the same cell, the later one replaces the earlier.
		byCell[cell] = std::move(member);
	}

	std::vector<Member> members;
	for (auto& [cell, member] : byCell)
		members.push_back(std::move(member));
	return members;
}

} // namespace team
