/*
 * Reads levels straight from the table in the data pool and keeps no copy. The raises compare the
 * rows of two levels, while searchlevel() walks up the starting values. Progress relies on these
 * to carry a total across level borders.
 */
#include "Classes/battle/Result/PlayerLevels.h"

#include "net/QVDataPool.h"

namespace PlayerLevels {

static std::string getPath(int level, const char* key)
{
	return format("st.exp_data.%d.%s", level, key);
}

static int getRaise(const char* key, int before, int after)
{
	const QVDataPool& pool = dataPool();
	return std::max(0, toInt(pool.getDouble(getPath(after, key)) - pool.getDouble(getPath(before, key))));
}

int getExpZero(int level)
{
	return dataPool().getInt(getPath(level, "exp"));
}

int searchlevel(int level, std::int64_t totalExp)
{
	level = std::clamp(level, 1, highest);
	while (level < highest && getExpZero(level + 1) != 0 && getExpZero(level + 1) <= totalExp)
		++level;
	return level;
}

int getPlayerLevelUpAddAP(int before, int after)
{
	return getRaise("ap", before, after);
}

int getPlayerLevelUpAddDeckCost(int before, int after)
{
	return getRaise("cost", before, after);
}

int getPlayerLevelUpAddItemCount(int before, int after)
{
	int count = 0;
	// From 5 to 8 this looks at 8, 7 and 6; the old level's own reward doesn't count.
	for (int level = std::min(after, highest); level > std::max(before, 0); --level) {
		const std::string reward = dataPool().getString(getPath(level, "reward_disp")).value_or("");
		count += !reward.empty() && reward != "-";
	}
	return count;
}

bool Progress::add(int experience)
{
	// The total grows even at the top level. One call may cross several levels.
	total += experience;
	if (isAtTop() || nowExp() < nextLevelExp())
		return false;
	level = searchlevel(level, total);
	return true;
}

float Progress::getPercent(int more) const
{
	// The top comes first, as the divisor may be 0 there. In a level from 100 to 300, a total of
	// 150 and 50 more give 100 * 100 / 200 = 50.
	return isAtTop() ? 100 : std::min(100.f, float(nowExp() + more) * 100 / float(nextLevelExp()));
}

} // namespace PlayerLevels
