// The player's levels, by the master table "exp_data": where each begins, and what it raises.
#pragma once

#include <cstdint>

namespace PlayerLevels {

constexpr int highest = 999;

/// The total experience at which a level begins; 0 for one that the table lacks.
int getExpZero(int level);
/// The highest level that the total reaches, from `level` upwards and as far as the table goes.
int searchlevel(int level, std::int64_t totalExp);

int getPlayerLevelUpAddAP(int before, int after);
int getPlayerLevelUpAddDeckCost(int before, int after);
/// How many of the levels gained bring a reward.
int getPlayerLevelUpAddItemCount(int before, int after);

/// Where a player stands within his level.
struct Progress {
	Progress(int level = 1, std::int64_t totalExp = 0) : level(level), total(totalExp) {}

	/// True when it has led to another level.
	bool add(int experience);

	/// No level follows.
	bool isAtTop() const { return level >= highest || nextLevelExp() <= 0; }
	std::int64_t nowExp() const { return total - getExpZero(level); }
	/// From the start of this level to that of the next.
	std::int64_t nextLevelExp() const { return std::int64_t(getExpZero(level + 1)) - getExpZero(level); }
	/// How full the bar is with so much more, up to 100.
	float getPercent(int more = 0) const;

	int level;
	std::int64_t total;
};

} // namespace PlayerLevels
