// The packed tables of battles that developers play without a server: cards, units, skills, scenarios, waves. Every
// value is a text. Each call reads its file anew.
//
// Nothing fails: what is missing comes as an empty container, with a log line; id 0 is nobody.
#pragma once

#include "util/Game.h"

/// Ordered by "ID".
Ref<Array> getCardFixDataAll();
Ref<Dictionary> getUnitFixBattleData(int id);
Ref<Dictionary> getSpecialSkillFixBattleData(int id);
Ref<Dictionary> getPassiveSkillFixBattleData(int id);
Ref<Dictionary> getScenarioFixBattleData(int id);
Ref<Dictionary> getEventGraphicFixBattleData(int id);
/// The enemies of a wave, ordered by "ID", each with its "unit" and its "special_dats".
Ref<Array> getWaveFixBattleData(int id);
/// There are none: always null.
Ref<Array> getAdventureFixBattleData(int id);

/// What the simulated player begins with, and who helps him; helpers with the attack of their card, "card_atk".
Ref<Dictionary> getDummyInitData(int id);
Ref<Dictionary> getDummyHelpersData(int id);
Ref<Dictionary> dummySukettoOne(int id);
int getDummyHelpersDataCount();

/// For DataPoolTest, whose readers do the same.
namespace fixData {
Ref<Dictionary> readTable(std::string_view file);
/// The reader's name is for the log line.
Ref<Dictionary> readEntry(std::string_view file, int id, const char* reader);
/// A unit with the records of its skills: "special_dat" and the list "passive_dat".
Ref<Dictionary> readUnitWithSkills(int id);
} // namespace fixData
