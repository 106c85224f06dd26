// Weeks of the guild war, played through: what one page says of a battle, all others say, before and after midnight.
#include "tests/server/SeasonedPlayerTest.h"

#include "server/Calendar.h"
#include "server/People.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <set>

using namespace server;
using engine::format;

namespace {

constexpr std::int64_t hour = 3600;
constexpr std::int64_t noon = 1804647600; // Wednesday, 2027-03-10, in Japan

// Every test starts at the same noon in the middle of a week and moves the clock by hand. The
// checks in compare() hold for whatever time is set, so a test can call it at any step.
class LeagueTest : public SeasonedPlayerTest {
protected:
	LeagueTest() : SeasonedPlayerTest(noon) {}

	// Moves the clock that getDay() and compare() read, so weeks pass without waiting. getDay()
	// follows it: after a jump it tells another day.
	static void setTime(std::int64_t time) { engine::clock::setUnixSeconds(time); }
	static calendar::Period getDay() { return calendar::getDay(engine::clock::getUnixSeconds()); }

	/// Goes to battle; the answer is for `end`.
	std::string begin()
	{
		// Set anew before each battle, so that none depends on what earlier ones have left.
		setPlayer("pc.bp", 50);
		ask("union/battleConfirm");
		// The id is taken as JSON text, which for a number is its bare digits, ready for the form
		// that end() sends.
		return ask("union/battleExec", "attack_type=0")["#battle"]["battle_result_id"].dump();
	}
	void end(const std::string& battle, int points)
	{
		// The guild gets 12/10 of the player's points, in whole numbers and multiplied first:
		// 12500 give 15000, 20000 give 24000, 5000 give 6000. The tests below count on these sums.
		ask("union/battleResult",
		    format("battle_result_id=%s&win_fg=1&contribution_point=%d&guild_contribution_point=%d", battle.c_str(),
		           points, points * 12 / 10));
	}

	/// What the pages say now, all of the same battles. Returns the war's top.
	Json compare()
	{
		const std::int64_t now = engine::clock::getUnixSeconds();
		const Json top = ask("union/battle"), war = top["union_battle"],
		           schedule = ask("union/schedule")["guild"]["schedule"];
		const std::string own = getText(war, "ally.id"), rival = getText(war, "rival.id");
		// Names both guilds and the minutes since the day began in every failure below; seven
		// hours after midnight reads 420.
		SCOPED_TRACE(own + " " + rival + " " + std::to_string((now - getDay().begin) / 60));
		EXPECT_EQ(war["begin_time"], getDay().begin);
		EXPECT_EQ(war["end_time"], getDay().end);
		const Json other = ask("guild/showGuild", "id=" + rival)["#other_guild"];
		EXPECT_EQ(other["level"], top["guild"]["level"]);

		// Whomever the guild meets knows it, and all of its figures.
		for (const Json& entry : schedule) {
			// Field 6 of an entry is the id of the guild on the other side, whose own schedule is
			// asked for here.
			const Json theirs =
			    ask("union/schedule", "guild_id=" + entry[6].get<std::string>())["other_guild"]["schedule"];
			// Field 5 is the same in both lists and so finds the battle in the other one; the
			// positions in the lists need not agree.
			const auto same = std::ranges::find(theirs, entry[5], [](const Json& each) { return each[5]; });
			if (same == theirs.end()) {
				ADD_FAILURE() << entry << " is unknown to the other side";
				continue;
			}
			EXPECT_EQ((*same)[6], own);
			// Pairs of fields, here and there. The points of the two sides change places: 6000 in
			// field 3 and 4000 in field 4 must be 4000 and 6000 over there. The other four are
			// equal on both sides.
			for (const auto& [here, there] : {std::pair{0, 0}, {1, 1}, {3, 4}, {4, 3}, {7, 7}, {9, 9}})
				EXPECT_EQ(entry[std::size_t(here)], (*same)[std::size_t(there)]) << here;
			// Field 1 is the end of the battle. The comparison is strict, so in its very last
			// second a battle still counts as running.
			EXPECT_EQ(entry[9] == 1, entry[1] < now) << "over when its clock says so";
		}
		// Earlier battles must stand in the schedule as whole entries, equal in every field, not
		// just with the same id.
		for (const Json& battle : war["prev_battle"])
			EXPECT_NE(std::ranges::find(schedule, battle), schedule.end()) << battle;

		compareLog(top);
		return top;
	}

	/// Nobody has won more in an attack than his best one, or fought after he was last seen.
	void compareLog(const Json& top)
	{
		std::map<std::string, int> best;
		const Json ranking = ask("union/rankingPlayer", "type=max_score&class=all&group=all");
		for (const Json& row : ranking["gvg_rankings"])
			best[row[1]] = row[6];
		// The log runs from the newest entry to the oldest: each time may be at most that of the
		// entry before, and the first at most now. Equal times are allowed.
		std::int64_t next = engine::clock::getUnixSeconds();
		for (const Json& entry : top["union_battle"]["union_log"]) {
			const std::int64_t time = entry[3];
			EXPECT_TRUE(time >= getDay().begin && time <= next) << entry;
			next = time;
			const Json& members = top["guild"]["member_list"];
			const auto who =
			    std::ranges::find(members, entry[0], [](const Json& each) { return each["player_user_id"]; });
			// Guards the use of `who` below. It leaves only this method; compare() goes on and
			// returns its answer.
			ASSERT_NE(who, members.end()) << entry;
			EXPECT_GE((*who)["last_update_time"], time);
			// Points come as text in some entries and as a number in others, so both are read.
			const int points = entry[1].is_string() ? std::stoi(entry[1].get<std::string>()) : entry[1].get<int>();
			const auto found = best.find(entry[0]); // among the first hundred
			EXPECT_TRUE(found == best.end() || points <= found->second) << entry;
		}
	}
};

} // namespace

TEST_F(LeagueTest, TellsTheSameOfABattleOnAllPages)
{
	for (const bool isFounder : {false, true}) {
		// `end` is a week's last second, so one more leads to the first second of the next. Day 0
		// is thus the first of a week, on which `day % 7` below relies. The second round starts a
		// full week after the first one ended.
		setTime(calendar::getWeek(engine::clock::getUnixSeconds()).end + 1);
		if (isFounder)
			ask("guild/leave");
		int total = 0, wins = 0, defeats = 0; // as seen in each day's last second
		Json last;
		for (int day = 0; day < 14; ++day) {
			// Read while the clock stands in the first second of the day; the three times below
			// all come from it.
			const auto [round, midnight, lastSecond] = getDay();
			int before = 0;
			for (const std::int64_t time : {midnight, midnight + 7 * hour, lastSecond}) {
				setTime(time);
				const Json top = compare(), &war = top["union_battle"];
				const int points = getInt(war, "ally.point");
				EXPECT_GE(points, before) << "grows with the day";
				EXPECT_EQ(getInt(top, "guild.battle_num"), day % 7);
				// On day 0 there is no `last` to compare with. On later days it holds the answer
				// of the previous day's last second, and the new battle must start low while the
				// old one is kept with its final points.
				if (time == midnight && day > 0) {
					EXPECT_LT(points + getInt(war, "rival.point"), 20000);
					EXPECT_EQ(war["prev_battle"][0][3], last["ally"]["point"]);
					EXPECT_EQ(war["prev_battle"][0][4], last["rival"]["point"]);
				}
				before = points;
				if (time == midnight + 7 * hour) { // as much as five attacks bring
					end(begin(), isFounder ? 12500 : 20000);
					// What the guild gets from the attack, by the reckoning in end(). The next
					// look at the page must show at least this much more.
					before += isFounder ? 15000 : 24000;
				}
				last = war;
			}
			// The guild's points add up over a week and start anew with the next: days 0 and 7 set
			// the sum, the others add to it. `before` holds the points of the last second here.
			total = day % 7 == 0 ? before : total + before;
			EXPECT_EQ(getInt(ask("guild/index"), "guild.point"), total);
			// A draw counts as a win.
			++(before >= getInt(last, "rival.point") ? wins : defeats);
			setTime(lastSecond + 1);
		}
		EXPECT_GE(wins, 3) << isFounder;
		EXPECT_GE(defeats, 3) << isFounder;
	}
}

TEST_F(LeagueTest, TheBestGuildMeetsThoseOfTheClassBelow)
{
	setPlayer("notes.guild", "1102");
	const Json war = ask("union/battle")["union_battle"];
	EXPECT_EQ(getText(war, "ally.level_display_name"), "SS");
	EXPECT_EQ(getText(war, "rival.level_display_name"), "S");
}

TEST_F(LeagueTest, ABattleCountsForTheDayOnWhichItBegan)
{
	const std::int64_t monday = calendar::getWeek(noon).end + 1;
	// Two minutes before the week ends; the battle is finished three minutes into the next one. So
	// both the day and the week change while it lasts.
	setTime(monday - 120);
	const Json before = ask("union/battle");
	const std::string battle = begin();
	setTime(monday + 180);
	end(battle, 5000);
	const Json after = ask("union/battle"), &war = after["union_battle"];
	// The 5000 points make 6000 for the guild, and all of them go to yesterday's battle. Today's
	// must stay below that sum, which shows that they weren't counted there.
	EXPECT_EQ(war["prev_battle"][0][3], getInt(before, "union_battle.ally.point") + 6000);
	EXPECT_LT(getInt(war, "ally.point"), 6000);
	EXPECT_LE(getInt(war, "ally.combo"), int(war["union_log"].size())) << "has ended with the battle";
	EXPECT_EQ(getInt(after, "pc.season_union_point"), 0);
	// The player's own ranking grows by the plain 5000, without the guild's share on top, and in
	// the week that has ended.
	EXPECT_EQ(ask("union/rankingPlayer", "target=prev&class=all&group=all")["my_ranking"][6],
	          getInt(before, "pc.season_union_point") + 5000);
	EXPECT_GT(countPresents("合戦の"), 0);
}

TEST_F(LeagueTest, AGuildsPageLearnsOfEachWeekOnce)
{
	const auto getSum = [](const Json& stats) {
		int sum = 0;
		for (const Json& counts : stats["sokko_awards"])
			for (const Json& count : counts)
				sum += count.get<int>();
		return sum;
	};
	int sum = getSum(ask("guild/index")["my_guild_stats"]);
	for (const int weeks : {1, 2, 3}) {
		// Whole weeks from a Wednesday noon, so each step crosses exactly one end of a week.
		setTime(noon + weeks * 7 * 24 * hour);
		const Json last = ask("union/rankingGuild", "target=prev&class=all&group=self")["my_ranking"];
		const Json stats = ask("top/login")["my_guild_stats"]; // whatever way leads to the page
		// A place among the first ten adds one award, any other adds none. The sum runs on over
		// the weeks, so an award given twice would show.
		sum += last[2] <= 10;
		EXPECT_EQ(getSum(stats), sum);
		EXPECT_EQ(stats["sokko_ranking_history"][0]["ranking"], last[2]);
		EXPECT_EQ(stats["sokko_ranking_history"][0]["group"], last[8]);
	}
}

TEST_F(LeagueTest, AMemberFightsForTheGuildWhileHeIsOne)
{
	const std::string applicant = "20000017";
	const auto getPoints = [&] { return getInt(ask("union/battle"), "union_battle.ally.point"); };
	const auto getOwn = [&] {
		return getInt(ask("friend/getFriendProfile", "friend_user_id=" + applicant), "other.season_union_point");
	};
	EXPECT_EQ(getOwn(), 0);
	const int before = getPoints();
	ask("guild/submitRequest", "pc_id=" + applicant);
	// Joining brings the guild no points for what was fought before.
	EXPECT_EQ(getPoints(), before);
	setTime(noon + 2 * people::playsEvery);
	EXPECT_GT(getOwn(), 0);
	// Taken at the same time as the check after the removal, so that only the removal could change
	// the points.
	const int later = getPoints();
	ask("guild/removeMember", "id=" + applicant);
	EXPECT_EQ(getPoints(), later);
}

TEST_F(LeagueTest, AGuildWithoutPointsWinsNoPrize)
{
	ask("guild/leave"); // his own points were won for another one
	setTime(calendar::getWeek(noon).end + 1);
	ask("top/login");
	EXPECT_GT(countPresents("颯鼓戦の順位"), 0);
	EXPECT_EQ(countPresents("颯鼓戦のギルド順位"), 0);
}

TEST_F(LeagueTest, EveryBattleIsKnownToBothSides)
{
	ask("guild/leave");
	const Json ranking = ask("union/rankingGuild", "class=all&group=all");
	for (const Json& guild : ranking["gvg_rankings"]) {
		const std::string id = guild[1];
		const auto getSchedule = [&](const std::string& of) {
			return ask("union/schedule", "guild_id=" + of)["other_guild"]["schedule"];
		};
		int ofWeek = 0;
		for (const Json& battle : getSchedule(id)) {
			const Json theirs = getSchedule(battle[6]);
			const auto same = std::ranges::find(theirs, battle[5], [](const Json& each) { return each[5]; });
			ASSERT_NE(same, theirs.end()) << id << " " << battle;
			EXPECT_EQ((*same)[6], id);
			// Field 3 holds a guild's own points and field 4 those of the other side, so the two
			// lists must mirror each other.
			EXPECT_EQ((*same)[4], battle[3]);
			ofWeek += battle[3].get<int>();
		}
		EXPECT_EQ(guild[3], ofWeek) << id << ": on Wednesday all of its battles are listed";
	}
}

TEST_F(LeagueTest, RecommendsAnotherPlayerEachDayAndNobodyWhoHasApplied)
{
	const Json applicants = getPlayer("notes.applicants");
	std::set<std::string> first;
	for (int day = 0; day < 4; ++day) {
		setTime(noon + day * 24 * hour);
		setPlayer("notes.greeted", 0); // a new start
		const Json players = ask("top/login")["friend"]["recommend_list"];
		for (const Json& player : players)
			EXPECT_EQ(std::ranges::count(applicants, player["player_user_id"]), 0);
		if (!players.empty())
			first.insert(getText(players[0], "player_user_id"));
	}
	EXPECT_EQ(first.size(), 3u) << "from the second day on";

	// One hour after the start of 1970 in UTC is 17:00 on 31 December 1969 in Los Angeles, so the
	// local day lies before the first one counted.
	const TimeZone west("America/Los_Angeles"); // where a clock that has lost its date stands a day before all others
	setTime(hour);
	setPlayer("notes.greeted", 0);
	EXPECT_FALSE(ask("top/login")["friend"]["recommend_list"].empty());
}

TEST_F(LeagueTest, AnEndlessQuestTellsThePlaceThatItsRankingShows)
{
	for (const int defeats : {30, 190}) { // fewer than in his best one, and more
		const Json battle = ask("quest/startQuest", "quest_id=901")["#battle"];
		const Json result =
		    ask("quest/endQuest", format("win_fg=1&endless_jin=5&endless_score=%d&battle_result_id=%d", defeats,
		                                 getInt(battle, "battle_result_id")))["#endless_result"];
		EXPECT_EQ(result["temp_rank"], ask("ranking/getEndlessQuestRanking")["my_ranking"][5]);
	}
}
