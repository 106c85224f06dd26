/*
 * Works out the points of a guild-war attack and of a siege from the tuning table and the fields
 * of each struct. In a guild war the base points are weighted into damage points, then streak,
 * combo and bonuses are added for the player's total, from which the guild's share is taken. A
 * siege goes from HP dealt to points, adds the boon's part and then the points for a defeat.
 * Nothing is cached: each method computes afresh from the fields, so they must be filled first,
 * and the order of calls is free.
 */
#include "Classes/battle/Result/BattlePoints.h"

#include "util/comController.h"

namespace {

/// Places in the tuning table. A ratio's divisor stands right behind its factor.
enum Index : std::size_t {
	// Caps the base points before the damage factor and the boon, so the final damage points may
	// be higher.
	mostBasePoints = 2,
	winRatio = 4,
	lossRatio = 6,
	overallRatio = 8,
	mostStreakPoints = 10,
	streakRatio = 11,
	mostStreak = 13,
	mostComboPoints = 14,
	comboRatio = 15,
	mostCombo = 17,
	firstSpearPoints = 22,
	// Added to the factor of `guildRatio`, and so divided by that ratio's divisor.
	vanguardFactor = 23,
	strongEnemyPoints = 24,
	damageRatio = 26,
	guildRatio = 28,
	siegeRatio = 30,
	baseRatio = 36,
	enemyLossRatio = 38,
	ownRestRatio = 40,
	// Feeds only the text; the points use the `boon` field.
	shownBoon = 42,
	damageFactor = 43,
	allOutRatio = 48,
	mostEndlessStreak = 98,
};

/// Wide enough for any three factors that the server can send.
__extension__ using Wide = __int128;

// Clamps while the number is still wide, as a plain cast would drop the upper bits.
int narrow(Wide number)
{
	return int(std::clamp<Wide>(number, INT32_MIN, INT32_MAX));
}

float getRatio(const Tuning& tuning, Index ratio)
{
	return tuning[ratio + 1] == 0 ? 0 : float(tuning[ratio]) / float(tuning[ratio + 1]);
}

// The share of part in whole, times the ratio: 50 of 100 at 3 over 10 gives 0.15. An empty whole,
// or a divisor below 1, adds nothing.
float weigh(const Tuning& tuning, Index ratio, Wide part, int whole)
{
	if (tuning[ratio + 1] < 1 || whole < 1)
		return 0;
	return float(part) / float(whole) * float(tuning[ratio]) / float(tuning[ratio + 1]);
}

/// 0 for a divisor of 0.
int scale(const Tuning& tuning, Index ratio, Wide number)
{
	// Multiplies first, to truncate only once: 7 at 3 over 2 gives 10, where dividing first would
	// give 9.
	return tuning[ratio + 1] == 0 ? 0 : narrow(number * tuning[ratio] / tuning[ratio + 1]);
}

/// 0 for a divisor of 0 or less.
int scaleIfPositive(const Tuning& tuning, Index ratio, Wide number)
{
	return tuning[ratio + 1] < 0 ? 0 : scale(tuning, ratio, number);
}

std::string getMultiplierText(int bonusPercent)
{
	// Widened so that adding 100 can't overflow. For 5 percent this is 105, shown as 1.05.
	const std::int64_t percent = std::int64_t(bonusPercent) + 100;
	return format("%s.%02d倍", comController::addComma(percent / 100).c_str(), int(percent % 100));
}

} // namespace

// --- guild war -------------------------------------------------------------------------------------------------------

int GuildWarPoints::getPoint_DamageBase() const
{
	// A fixed part, plus the enemy's losses, plus what is left of the own troops. With a base of
	// 1/2, both weights 1/4, the enemy at 25 of 100 and the own at 50 of 100, the share is 0.5 +
	// 0.1875 + 0.125 = 0.8125. A power of 1600 then gives 1300 when the other ratios are 1.
	const float share = getRatio(tuning, baseRatio) +
	                    weigh(tuning, enemyLossRatio, Wide(enemy.most) - enemy.now, enemy.most) +
	                    weigh(tuning, ownRestRatio, own.now, own.most);
	int points =
	    toInt(float(power) * share * getRatio(tuning, isWon ? winRatio : lossRatio) * getRatio(tuning, overallRatio));
	// Without a positive divisor the points stay as they are, where `scale` would make them 0 for
	// a divisor of 0. This comes before the cap, so an all-out attack is held to it too.
	if (isAllOut && tuning[allOutRatio + 1] > 0)
		points = scale(tuning, allOutRatio, points);
	return std::min(points, tuning[mostBasePoints]);
}

int GuildWarPoints::getPoint_DamageNoTokkou() const
{
	return scale(tuning, damageRatio, Wide(getPoint_DamageBase()) * tuning[damageFactor]);
}

int GuildWarPoints::getPoint_Damage() const
{
	// The boon is added to the factor, not multiplied on top. With 200 base points, a factor of
	// 100, a boon of 50 and a ratio of 1 over 100, it is 300 instead of 200.
	return scale(tuning, damageRatio, getPoint_DamageBase() * (Wide(tuning[damageFactor]) + boon));
}

int GuildWarPoints::getShownBoon() const
{
	return tuning[shownBoon];
}

std::string GuildWarPoints::getPoint_TokkouEffectText() const
{
	return getShownBoon() == 0 ? "- 倍" : getMultiplierText(getShownBoon());
}

// Counts this battle in, up to the cap; a loss makes it 0.
int GuildWarPoints::get_Rensyou_Count() const
{
	return isWon ? std::min(tuning[mostStreak], narrow(Wide(streakBefore) + 1)) : 0;
}

int GuildWarPoints::getPoint_Rensyou() const
{
	if (isEndless)
		return isWon ? endlessStreakPoints : 0;
	if (tuning[streakRatio + 1] <= 0)
		return 0;
	// The first win earns nothing. After two earlier wins the count is 3, so at 5 over 1 the
	// points are 2 × 5 = 10. The `max` keeps a loss, with its count of 0, from going negative.
	return std::min(tuning[mostStreakPoints], scale(tuning, streakRatio, std::max(get_Rensyou_Count(), 1) - 1));
}

bool GuildWarPoints::isGetRensyouPointMax() const
{
	// Endless points are a flat sum that doesn't grow, so there the length of the streak decides.
	return isEndless ? get_Rensyou_Count() >= tuning[mostEndlessStreak]
	                 : getPoint_Rensyou() >= tuning[mostStreakPoints];
}

std::string GuildWarPoints::getDetail_Rensyou() const
{
	return comController::addComma(get_Rensyou_Count()) + "連勝";
}

int GuildWarPoints::get_Combo_Count() const
{
	return std::min(tuning[mostCombo], guildCombo);
}

int GuildWarPoints::getPoint_Combo() const
{
	// Capped twice: 120 combos with a limit of 100 count as 100, and at 3 over 1 the 300 points
	// are then cut to the points' own limit.
	return std::min(tuning[mostComboPoints], scaleIfPositive(tuning, comboRatio, get_Combo_Count()));
}

bool GuildWarPoints::isGetComboPointMax() const
{
	return getPoint_Combo() >= tuning[mostComboPoints];
}

std::string GuildWarPoints::getDetail_Combo() const
{
	return format("%sコンボx%d", comController::addComma(get_Combo_Count()).c_str(),
	              scaleIfPositive(tuning, comboRatio, 1));
}

int GuildWarPoints::getPoint_Bonus_1banyari() const
{
	return isFirstBattle ? tuning[firstSpearPoints] : 0;
}

int GuildWarPoints::getPoint_Bonus_KyoutekiGekiha() const
{
	return isWon && isOvermatch ? tuning[strongEnemyPoints] : 0;
}

int GuildWarPoints::getPoint_Get_Private() const
{
	// The first term is wide, which makes the whole sum wide; it is clamped once at the end.
	return narrow(Wide(getPoint_Damage()) + getPoint_Rensyou() + getPoint_Combo() + getPoint_Bonus_1banyari() +
	              getPoint_Bonus_KyoutekiGekiha() + rearGuard);
}

int GuildWarPoints::getPoint_Get_Guild() const
{
	const int divisor = tuning[guildRatio + 1];
	// With 1000 points, a factor of 10, a vanguard's extra 5 and a divisor of 10, the guild gets
	// 1500.
	const Wide factor = Wide(tuning[guildRatio]) + (isVanguard ? tuning[vanguardFactor] : 0);
	return divisor <= 0 ? 0 : narrow(getPoint_Get_Private() * factor / divisor);
}

// --- siege -----------------------------------------------------------------------------------------------------------

int SiegePoints::getDealt() const
{
	return narrow(Wide(startHP) - endHP);
}

std::string SiegePoints::getDetail_Damage() const
{
	return comController::addComma(getDealt()) + " ダメージ";
}

int SiegePoints::getPoint_Damage() const
{
	return scale(tuning, siegeRatio, Wide(getDealt()) * damageRate);
}

int SiegePoints::getPoint_TokkouEffect() const
{
	const int damage = getPoint_Damage();
	// 200 points with a boon of 50 give 300 - 200 = 100. A negative boon takes nothing away.
	return std::max(0, narrow(damage * (Wide(boon) + 100) / 100 - damage));
}

std::string SiegePoints::getBairitu_TokkouEffectText() const
{
	return getMultiplierText(boon);
}

int SiegePoints::getDamageWithBoon() const
{
	return narrow(Wide(getPoint_Damage()) + getPoint_TokkouEffect());
}

int SiegePoints::getPoint_Get_All() const
{
	// The defeat points join after the boon, so it doesn't raise them.
	return narrow(Wide(getDamageWithBoon()) + getPoint_DefeatPoint());
}
