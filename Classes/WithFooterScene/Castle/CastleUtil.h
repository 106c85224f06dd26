// The siege's rules and texts that need no screen.
#pragma once

#include "util/Game.h"

class RaidData;

namespace castle {

/// "slay_status". 2 and 3 both mean that the siege was lost.
enum SlayStatus : int { running = 0, slain = 1, fled = 2, withstood = 3 };
/// "relief_fg": who may join.
enum Range : int { onlyFinder = 0, finderGuild = 1, everyone = 2 };

/// In action points; the first attack is free.
int getCost(const RaidData& raid);
int getMostHp(const RaidData& raid);
/// Whole percent; 0 for a castle without any.
int getHpPercent(const RaidData& raid);

/// "ギルド公開" on panels, "ギルド" in short; "" for a range that there isn't.
std::string getStrRaidDisclosureRange(int range, bool isShort = false);
/// "01:59:07"; all zeros once the time is over.
std::string getTimeText(std::int64_t secondsLeft);

/// Of "month_schedules", the two sieges at most that the rules name: of three or more, those from the first open one
/// on.
std::vector<Ref<Dictionary>> getShownSchedules(const Array* schedules);

inline constexpr char noDateText[] = "次の攻城戦に向けて戦力を整えろ!";

} // namespace castle
