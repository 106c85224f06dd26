// The clock of a desktop can be wrong for a while.
#include "server/Player.h"

#include <gtest/gtest.h>

namespace server {

// Checks that forgetFuture mends a player's stored times after the clock has jumped. Each test
// fills the pool and the notes by hand, gives both to a Visit with a time, and reads them again
// after the call. The constant now is the first second of day 20'000 since 1970.
constexpr std::int64_t day = 86400, now = 20'000 * day;
const World world;
const Form nothing("");

TEST(Player, GetsWhatComesOnceADayWhateverTheClockDoes)
{
	Player player;
	constexpr int lost = -20'001; // its date is before 1970, and then the first of all
	// At the end the clock is a month ahead, and then right again.
	const std::pair<int, bool> visits[] = {{10, true}, {10, false},  {9, true},   {10, false},      {11, true},
	                                       {41, true}, {12, true},   {13, true},  {41, false},      {42, true},
	                                       {43, true}, {lost, true}, {43, false}, {lost + 1, true}, {43, false},
	                                       {44, true}, {74, true},   {75, true},  {76, true},       {77, true},
	                                       {45, true}, {46, true},   {47, true},  {74, true},       {75, true}};
	// A visit is a new day if login.day isn't today's after the call. All rows run on one player,
	// so their order matters: 10 after 9 brings nothing, since 10 was had before.
	for (const auto& [today, comes] : visits) {
		Visit visit{world, nothing, now + today * day, player.pool, player.notes};
		forgetFuture(visit);
		EXPECT_EQ(getInt(player.notes, "login.day") != 20'000 + today, comes) << today;
		player.notes["login"]["day"] = 20'000 + today;
	}
}

TEST(Player, KeepsHisPointsWhenTheClockGoesBack)
{
	Player player;
	player.pool["pc"] = {{"ap", 12}, {"ap_max", 50}, {"ap_time", now + 7 * day}};
	player.notes = {{"application", {{"at", now + 7 * day}}}};
	Visit visit{world, nothing, now, player.pool, player.notes};
	forgetFuture(visit);
	// The 12 points are kept by putting ap_time 12 * 180 = 2160 seconds before now.
	EXPECT_EQ(player.pool["pc"]["ap_time"], now - 12 * 180);
	EXPECT_EQ(player.notes, Json({{"application", {{"at", now}}}}));
}

TEST(Player, WaitsForNothingThatBeganWhileTheClockWasAhead)
{
	const auto makeNotes = [](std::int64_t time, std::int64_t soon) {
		return Json{{"castles", {{"1", {{"limit_time", time}}}, {"2", {{"limit_time", soon}}}}},
		            {"recommend_at", time},
		            {"war", {{"combo_end", time}}},
		            {"founded_on", 20'000 + (time - now) / day}};
	};
	Player player;
	player.notes = makeNotes(now + 7 * day, now + 3600);
	Visit visit{world, nothing, now, player.pool, player.notes};
	forgetFuture(visit);
	// Seven days ahead becomes now, an hour ahead stays.
	EXPECT_EQ(player.notes, makeNotes(now, now + 3600));
}

} // namespace server
