/*
 * Checks the points for guild war battles and for sieges against sums worked out by hand. The
 * guild war table starts from one common win, changes a few fields and reads one getter per row;
 * the siege rows give their inputs in full and compare three getters at once. Ratios come from the
 * tuning table, a zero divisor makes its part count for nothing, and fractions are cut off.
 */
#include "Classes/battle/Result/BattlePoints.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

Tuning makeTuning(std::initializer_list<std::pair<std::size_t, int>> values)
{
	// The braces set the entries to 0 first, so an index that is not listed counts as 0.
	Tuning tuning{};
	for (const auto& [index, value] : values)
		tuning[index] = value;
	return tuning;
}

/// A win with half the troops left: 1000 × (1 + 1/2 + 1/4) = 1750 base points.
GuildWarPoints makeWin()
{
	// Ratios are stored as a numerator followed by its divisor: 28 and 29 make the guild's share
	// 12/10, 48 and 49 the all-out factor 3/2. The enemy has lost everything, 1 × 1/2, and half
	// the own troops are left, 1/2 × 1/2; these are the 1/2 and 1/4 of the sum above.
	return {.tuning = makeTuning({{2, 100000}, {4, 1},    {5, 1},   {6, 1},    {7, 2},    {8, 1},   {9, 1},   {10, 300},
	                              {11, 50},    {12, 1},   {13, 20}, {14, 200}, {15, 30},  {16, 1},  {17, 10}, {22, 500},
	                              {23, 3},     {24, 700}, {26, 1},  {27, 100}, {28, 12},  {29, 10}, {36, 1},  {37, 1},
	                              {38, 1},     {39, 2},   {40, 1},  {41, 2},   {43, 100}, {48, 3},  {49, 2},  {98, 5}}),
	        .isWon = true,
	        .power = 1000,
	        .own = {50, 100},
	        .enemy = {0, 400}};
}

} // namespace

TEST(GuildWarPoints, FollowTheTuningTable)
{
	using P = GuildWarPoints;
	struct Case {
		const char* what;
		std::function<void(P&)> change;
		int (P::*get)() const;
		int expected;
	};
	// Loss: half the enemy is beaten and no own troops are left, so 1000 × (1 + 1/4) = 1250,
	// halved for a loser to 625. All-out: 101 × 3/2 = 151.5 becomes 151. Boon: 1750 × 1.35 =
	// 2362.5 becomes 2362. A float cannot hold 16777217, hence 16777216. A streak of 99 counts as
	// 20, and its points stop at 300. In the last row 1000000000 × 12 passes an int before the
	// division by 10.
	const Case cases[] = {
	    {"base", [](P&) {}, &P::getPoint_DamageBase, 1750},
	    {"loss", [](P& p) { p.isWon = false, p.own.now = 0, p.enemy.now = 200; }, &P::getPoint_DamageBase, 625},
	    {"no base ratio", [](P& p) { p.tuning[37] = 0; }, &P::getPoint_DamageBase, 750},
	    {"no weights", [](P& p) { p.tuning[39] = p.tuning[41] = 0; }, &P::getPoint_DamageBase, 1000},
	    {"no troops", [](P& p) { p.own = p.enemy = {}; }, &P::getPoint_DamageBase, 1000},
	    {"no win ratio", [](P& p) { p.tuning[5] = 0; }, &P::getPoint_DamageBase, 0},
	    {"all-out", [](P& p) { p.isAllOut = true, p.power = 101, p.own = p.enemy = {}; }, &P::getPoint_DamageBase, 151},
	    {"all-out without ratio", [](P& p) { p.isAllOut = true, p.tuning[49] = 0; }, &P::getPoint_DamageBase, 1750},
	    {"limit", [](P& p) { p.tuning[2] = 1200; }, &P::getPoint_DamageBase, 1200},
	    {"beyond an int", [](P& p) { p.power = INT32_MAX, p.isAllOut = true; }, &P::getPoint_DamageBase, 100000},
	    {"single precision", [](P& p) { p.power = 16777217, p.own = p.enemy = {}, p.tuning[2] = INT32_MAX; },
	     &P::getPoint_DamageBase, 16777216},
	    {"boon", [](P& p) { p.boon = 35; }, &P::getPoint_Damage, 2362},
	    {"without boon", [](P& p) { p.boon = 35; }, &P::getPoint_DamageNoTokkou, 1750},
	    {"first win", [](P&) {}, &P::getPoint_Rensyou, 0},
	    {"streak", [](P& p) { p.streakBefore = 3; }, &P::getPoint_Rensyou, 150},
	    {"long streak", [](P& p) { p.streakBefore = 99; }, &P::get_Rensyou_Count, 20},
	    {"streak's limit", [](P& p) { p.streakBefore = 99; }, &P::getPoint_Rensyou, 300},
	    {"lost streak", [](P& p) { p.streakBefore = 9, p.isWon = false; }, &P::get_Rensyou_Count, 0},
	    {"endless streak", [](P& p) { p.isEndless = true, p.endlessStreakPoints = 777; }, &P::getPoint_Rensyou, 777},
	    {"lost endless streak", [](P& p) { p.isEndless = true, p.endlessStreakPoints = 777, p.isWon = false; },
	     &P::getPoint_Rensyou, 0},
	    {"combo", [](P& p) { p.guildCombo = 4; }, &P::getPoint_Combo, 120},
	    {"combo's limit", [](P& p) { p.guildCombo = 40; }, &P::getPoint_Combo, 200},
	    {"combo without ratio", [](P& p) { p.guildCombo = 4, p.tuning[16] = -1; }, &P::getPoint_Combo, 0},
	    {"first spear of a loser", [](P& p) { p.isFirstBattle = true, p.isWon = false; }, &P::getPoint_Bonus_1banyari,
	     500},
	    {"strong enemy of a loser", [](P& p) { p.isOvermatch = true, p.isWon = false; },
	     &P::getPoint_Bonus_KyoutekiGekiha, 0},
	    {"all parts",
	     [](P& p) { p.streakBefore = 1, p.guildCombo = 1, p.isFirstBattle = p.isOvermatch = true, p.rearGuard = 7; },
	     &P::getPoint_Get_Private, 1750 + 50 + 30 + 500 + 700 + 7},
	    {"no damage ratio", [](P& p) { p.tuning[27] = 0, p.rearGuard = 7; }, &P::getPoint_Get_Private, 7},
	    {"guild", [](P&) {}, &P::getPoint_Get_Guild, 2100},
	    {"vanguard", [](P& p) { p.isVanguard = true; }, &P::getPoint_Get_Guild, 2625},
	    {"no guild ratio", [](P& p) { p.tuning[29] = 0; }, &P::getPoint_Get_Guild, 0},
	    {"a product beyond an int", [](P& p) { p.rearGuard = 1000000000 - 1750; }, &P::getPoint_Get_Guild, 1200000000},
	};
	for (const Case& one : cases) {
		// A fresh win for each row, because `change` alters it in place.
		P points = makeWin();
		one.change(points);
		EXPECT_EQ((points.*one.get)(), one.expected) << one.what;
	}
}

TEST(GuildWarPoints, TheEndlessStreakIsAtItsMostByCount)
{
	GuildWarPoints points = makeWin();
	points.streakBefore = 4;
	EXPECT_FALSE(points.isGetRensyouPointMax());
	// Four earlier wins are worth 4 × 50 = 200, still below the limit of 300. With the same count,
	// the flag alone turns the answer.
	points.isEndless = true;
	EXPECT_TRUE(points.isGetRensyouPointMax());
}

TEST(SiegePoints, AddDamageDefeatAndBoon)
{
	struct Case {
		int start, end, rate, divisor, boon;
		int damage, bonus, all;
	};
	// First row: 3005 HP lost × 3 / 10 = 901.5, cut to 901. A boon of 50 adds half of that, 450,
	// and a negative one takes nothing away. Ending at 0 HP adds the 800 for the defeat even when
	// the divisor is 0, and results too large for an int stop at INT32_MAX.
	const Case cases[] = {
	    {5000, 1995, 3, 10, 0, 901, 0, 901},
	    {5000, 1995, 3, 10, 50, 901, 450, 1351},
	    {5000, 1995, 3, 10, -50, 901, 0, 901},
	    {5000, 0, 1, 10, 0, 500, 0, 1300},
	    {5000, 0, 1, 0, 50, 0, 0, 800},
	    {2000000000, 1, 100, 1000, 200, 199999999, 399999998, 599999997},
	    {INT32_MAX, 1, INT32_MAX, 1, 100, INT32_MAX, INT32_MAX, INT32_MAX},
	};
	for (const Case& one : cases) {
		const SiegePoints points{.tuning = makeTuning({{30, 1}, {31, one.divisor}}),
		                         .startHP = one.start,
		                         .endHP = one.end,
		                         .damageRate = one.rate,
		                         .defeatPoints = 800,
		                         .boon = one.boon};
		EXPECT_EQ(std::tuple(points.getPoint_Damage(), points.getPoint_TokkouEffect(), points.getPoint_Get_All()),
		          std::tuple(one.damage, one.bonus, one.all));
	}
	EXPECT_EQ(SiegePoints{}.getBairitu_TokkouEffectText(), "1.00倍");
	// The boon is a percentage on top of the whole: 1 + 123405 / 100 = 1235.05.
	EXPECT_EQ(SiegePoints{.boon = 123405}.getBairitu_TokkouEffectText(), "1,235.05倍");
}
