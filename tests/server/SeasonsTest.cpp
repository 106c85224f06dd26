// What ends with a day, a week or a month, in the shipped world at set dates.
#include "tests/server/SeasonedPlayerTest.h"

#include "server/Calendar.h"

#include <algorithm>

using namespace server;

namespace {

// Checks what the server pays, resets and shows when a day, a week or a month ends. Each test
// begins on Wednesday, with the login of the base's constructor already made, so that visit
// counts. It then writes the player's state with setPlayer, moves the clock with setTime and asks
// for a page before it looks at the result. Days begin at midnight in Japan and weeks on Monday,
// the first at wednesday + 5 * day. What one step leaves behind is the start of the next.
constexpr std::int64_t hour = 3600, day = 24 * hour, week = 7 * day;
constexpr std::int64_t wednesday = 1804604400; // 2027-03-10, midnight in Japan
constexpr std::int64_t april = 1806505200;     // its first, a Thursday

class SeasonsTest : public SeasonedPlayerTest {
protected:
	SeasonsTest() : SeasonedPlayerTest(wednesday) {}

	static void setTime(std::int64_t time) { engine::clock::setUnixSeconds(time); }

	// Hides the base's setPlayer, which takes Json and dumps it. Here the value is JSON text
	// already: "1000" is a number, "null" is null, and a string needs quotes of its own.
	void setPlayer(const std::string& path, const std::string& value) { server_.changePlayers(path, value); }

	/// In the guild war.
	void winBattle()
	{
		ask("union/battleConfirm");
		const Json battle = ask("union/battleExec", "attack_type=0")["#battle"];
		ask("union/battleResult", "win_fg=1&contribution_point=500&guild_contribution_point=700&battle_result_id=" +
		                              battle["battle_result_id"].dump());
	}
};

} // namespace

// A week and a month end here in the same second, and both are settled in Japan. Then the zone
// changes, the local date falls back to 31 October, and the same Monday begins a second time.
// Neither the prize nor the miles may be settled again.
TEST_F(SeasonsTest, EndsOnceForWhoTravelsToYesterday)
{
	const std::int64_t november = engine::clock::toUnixSeconds({2027, 11, 1}); // a Monday
	setTime(november - 1);
	ask("top/login");
	setPlayer("pc.now_mile", "1000");
	setPlayer("notes.siege_points", "38400");
	setTime(november);
	ask("top/login");
	const int paid = countPresents("攻城戦の順位");
	EXPECT_GT(paid, 0);
	setPlayer("notes.siege_points", "700"); // of the new siege

	const TimeZone zone("America/New_York"); // where it is October, and Sunday, for 13 hours more
	// Midnight in Japan is 11:00 of the day before in New York. One hour later it is noon there,
	// and 13 hours later it is midnight, with a new week and month.
	for (const int hours : {1, 13}) {
		setTime(november + hours * hour);
		ask("top/login");
		EXPECT_EQ(countPresents("攻城戦の順位"), paid) << hours;
		EXPECT_EQ(getPlayer("notes.siege_points"), 700) << hours;
		EXPECT_EQ(getPlayer("pc.mile_rank"), 3) << hours;
	}
}

// Pages must answer a player in the guide at any of these dates, even in 1970. The guilds are
// listed anew in each round, and he joins the last one offered in the last round.
TEST_F(SeasonsTest, LetsANewcomerInWheneverHeComesBack)
{
	become("newcomer"); // in the guide, and without a guild
	Json offered;
	struct Case {
		const char* when;
		std::int64_t time;
	};
	for (const auto& [when, time] : {Case{"a week later", wednesday + week},
	                                 {"a clock that has lost its date", 0},
	                                 {"a year later", wednesday + 52 * week},
	                                 {"in 2040", 2209000000}}) {
		SCOPED_TRACE(when);
		setTime(time);
		for (const char* const path : {"datapool/all", "top/login", "guild/index", "union/battle", "tutorial/progress"})
			ask(path);
		const Json choice = ask("tutorial/progress", "tutorial_id=602")["guild_list"];
		ASSERT_FALSE(choice.empty());
		offered = choice.back();
	}
	EXPECT_NE(ask("present/getPresentList").dump().find("旗揚げのお祝い"), std::string::npos) << "the guide's gift";
	ask("guild/requestJoin", "guild_id=" + getText(offered, "id"));
	const Json founded = ask("guild/index");
	EXPECT_EQ(getInt(founded, "guild.group_number"), getInt(offered, "group_number"));
	EXPECT_TRUE(founded["my_guild_stats"]["sokko_ranking_history"].empty()) << "has no past";
}

TEST_F(SeasonsTest, EndsNothingWhenTheClockHasLostItsDateForAWhile)
{
	const char* const figures[] = {"notes.siege_points", "pc.season_union_point", "pc.now_mile", "pc.mile_rank"};
	std::vector<Json> before;
	for (const char* const figure : figures)
		before.push_back(getPlayer(figure));
	// Coming back from 1970 or from 300 weeks ago is a jump over many Mondays, yet it may end no
	// week. Only the later step to the next Wednesday does.
	for (const std::int64_t time : {std::int64_t(0), wednesday + hour, wednesday - 300 * week, wednesday + day}) {
		setTime(time);
		ask("top/login");
		for (std::size_t i = 0; i < before.size(); ++i)
			EXPECT_EQ(getPlayer(figures[i]), before[i]) << figures[i] << " at " << time;
	}
	// Four dates with one bonus each: Wednesday in the constructor, 1970, the day 300 weeks ago,
	// and Thursday. The visit at wednesday + hour is on a day that he has had.
	EXPECT_EQ(countPresents("ログインボーナス"), 4) << "those of odd dates aren't old";
	setTime(wednesday + week);
	ask("top/login");
	EXPECT_GT(countPresents("攻城戦の順位"), 0);
}

// Each round has one week with points, up to a Sunday's last second. The first is settled at once,
// on 15 March; the second ends on 28 March and is settled on 12 April.
TEST_F(SeasonsTest, PaysAWeekOnceHoweverLongThePlayerIsAway)
{
	static constexpr const char* rewards[] = {"攻城戦の順位", "ほろ記クエストの順位", "颯鼓戦の順位",
	                                          "颯鼓戦のギルド順位"};
	std::int64_t monday = wednesday + 5 * day;
	for (const int weeksAway : {1, 3}) {
		setPlayer("notes.siege_points", "38400");
		setPlayer("notes.endless", R"({"waves": 12, "defeats": 140})");
		setPlayer("pc.season_union_point", "48200");
		setPlayer("present", "{}");
		setTime(monday - 1);
		ask("top/login");
		EXPECT_EQ(countPresents("順位の報酬"), 0);

		monday += (weeksAway - 1) * week;
		setTime(monday);
		ask("top/login");
		for (const char* reward : rewards)
			EXPECT_GT(countPresents(reward), 0) << reward << " after " << weeksAway;
		for (const char* figure : {"notes.siege_points", "notes.endless", "pc.season_union_point"})
			EXPECT_TRUE(getPlayer(figure).is_null() || getPlayer(figure) == 0) << figure;
		// This is the week just before the visit. After three weeks away that one had no points,
		// so 0 is expected and not 38400.
		EXPECT_EQ(getPlayer("notes.past_scores.siege.prev"), weeksAway == 1 ? 38400 : 0);

		const int paid = countPresents("順位の報酬");
		for (const std::int64_t later : {1L, day, week}) {
			setTime(monday + later);
			ask("top/login");
			EXPECT_EQ(countPresents("順位の報酬"), paid) << "once, and nothing for a week without points";
		}
		// The last login was at monday + week. Two weeks further, the next round's Sunday lies
		// after it, and the clock doesn't go back.
		monday += 2 * week;
	}
}

TEST_F(SeasonsTest, PaysADaysBattleToWhoHasFoughtInIt)
{
	// Points are kept by the day in Japan, hence the 9 hours: 1804604400 + 32400 is the start of
	// day 20887, while without them the division gives 20886.
	const std::string today = std::to_string((wednesday + 9 * hour) / day);
	for (const bool leaves : {false, true}) {
		setPlayer("notes.war", R"({"points": {")" + today + R"(": 700}})");
		setPlayer("present", "{}");
		setTime(wednesday + day - 1);
		ask("union/battle");
		EXPECT_EQ(countPresents("合戦の"), 0);
		setTime(wednesday + day);
		if (leaves)
			ask("guild/leave");
		for (int i = 0; i < 2; ++i)
			ask("union/battle");
		EXPECT_GT(countPresents("合戦の"), 0) << leaves;
		EXPECT_LE(countPresents("合戦の"), 2) << "once";
		// The next round turns the clock back to Wednesday; this is cleared so that it begins like
		// the first.
		setPlayer("notes.here.day", "null");
	}
}

// The clock runs ahead, is set right, loses its date and runs ahead again. A battle is paid at the
// first visit after its day, and seeing the same days once more pays nothing.
TEST_F(SeasonsTest, PaysEachBattleOnceWhateverTheClockDoes)
{
	const auto payAt = [&](std::int64_t time) {
		setPlayer("present", "{}");
		setTime(time);
		ask("union/battle");
		return countPresents("合戦の");
	};
	EXPECT_EQ(payAt(wednesday + 9 * day), 0); // ahead
	EXPECT_EQ(payAt(wednesday + hour), 0);    // set right
	winBattle();
	const int paid = payAt(wednesday + day);
	EXPECT_GT(paid, 0);
	EXPECT_EQ(payAt(0), 0);
	EXPECT_EQ(payAt(wednesday + day), 0);
	winBattle();
	// Thursday's battle is paid here, eight days late. The visits below are on Thursday and Friday
	// again and bring nothing more for it.
	EXPECT_EQ(payAt(wednesday + 9 * day), paid);
	EXPECT_EQ(payAt(wednesday + day), 0);
	EXPECT_EQ(payAt(wednesday + 2 * day), 0);
}

// His own points are written in both rounds, so his own prize comes both times. The guild's prize
// needs a battle that he fought for this guild in this week.
TEST_F(SeasonsTest, SharesAGuildsPrizeWithThoseWhoHaveFoughtForIt)
{
	const std::string first = ask("union/rankingGuild", "group=self&class=all")["gvg_rankings"][0][1];
	for (const bool fights : {false, true}) {
		setTime(calendar::getWeek(engine::clock::getUnixSeconds()).end - hour); // Sunday evening
		setPlayer("pc.season_union_point", "48200");
		ask("guild/leave");
		setPlayer("notes.offers", Json::array({first}).dump());
		ask("guild/submitRequestScout", "guild_id=" + first);
		if (fights)
			winBattle();
		setPlayer("present", "{}");
		setTime(engine::clock::getUnixSeconds() + 2 * hour);
		ask("top/login");
		EXPECT_GT(countPresents("颯鼓戦の順位"), 0);
		EXPECT_EQ(countPresents("颯鼓戦のギルド順位") > 0, fights);
	}
}

// A better place is a smaller number: 9000000 points take best_ranking from 0 to 1, and the next
// week, with a single point, must leave it there.
TEST_F(SeasonsTest, KeepsTheBestRankAndShowsNoResultOfLongAgo)
{
	std::int64_t monday = wednesday + 5 * day;
	setPlayer("pc.best_ranking", "0");
	setPlayer("pc.season_union_point", "9000000");
	setTime(monday);
	ask("top/login");
	setPlayer("pc.season_union_point", "1");
	setTime(monday += week);
	ask("top/login");
	EXPECT_EQ(getPlayer("pc.best_ranking"), 1);
	setTime(monday += week); // he hasn't fought, and hasn't looked at the results
	EXPECT_EQ(getInt(ask("union/battle"), "display_ranking"), 0);
	EXPECT_EQ(getInt(ask("raid/createRaidIndex"), "display_ranking"), 0);
}

TEST_F(SeasonsTest, ShowsThePlacesThatWinPrizesAsTheRankingDoes)
{
	const char* const first = "group=self&class=all&target=current";
	setTime(wednesday + 5 * day - 1);
	const Json before = ask("union/rankingPlayer", first)["my_ranking"];
	setTime(wednesday + 5 * day + 10 * hour); // others have fought in the new one
	const Json top = ask("union/battle");
	ASSERT_EQ(top["display_ranking"], 1);
	EXPECT_EQ(top["pc"]["ranking_for_prize"], before[5]);
	// Asked after union/battle has announced the result, target=current still gives the place of
	// the week that has ended.
	EXPECT_EQ(top["pc"]["ranking_for_prize"], ask("union/rankingPlayer", first)["my_ranking"][5]);
	const Json guild = ask("union/rankingGuild", "group=self&class=all&target=prev")["my_ranking"];
	EXPECT_EQ(top["union_battle"]["ally"]["rank"], guild[2]);
	EXPECT_EQ(top["guild"]["prev_level_display_name"], guild[7]);
}

// Leaving puts him into a new guild, whose points, [3] of the row, start at 0. The row is compared
// whole, so none of its figures may change when the week ends.
TEST_F(SeasonsTest, RanksAGuildWithoutWhatItsMemberHasWonForAnother)
{
	ask("guild/leave");
	setTime(wednesday + 5 * day - 1);
	const Json before = ask("union/rankingGuild", "group=all&class=all")["my_ranking"];
	EXPECT_EQ(before[3], 0);
	setTime(wednesday + 5 * day);
	EXPECT_EQ(ask("union/rankingGuild", "group=all&class=all&target=prev")["my_ranking"], before);
}

TEST_F(SeasonsTest, DeletesPresentsAsTheBoxSays)
{
	constexpr int most = 300;
	Json list;
	for (int i = 1; i <= most; ++i)
		list[std::to_string(i)] = {{"create_time", wednesday}, {"type", 1}};
	// The box is full with the ids 1 to 300. The exchange below brings one more, so present 1 has
	// to go and the number stays 300.
	setPlayer("present.present_list", list.dump());
	setPlayer("notes.presents", std::to_string(most));
	ask("exchange/doExchangeMedal", "exchange_medal_id=104");
	EXPECT_EQ(getPlayer("present.available_num"), most);
	EXPECT_TRUE(getPlayer("present.present_list.1").is_null());

	// The old entry is read before list is overwritten. Present 2 goes exactly 14 days after it
	// came; 3 has a day more.
	list = {{"2", list["2"]}, {"3", {{"create_time", wednesday + day}, {"type", 1}}}};
	setPlayer("present.present_list", list.dump());
	setTime(wednesday + 14 * day - 1);
	EXPECT_TRUE(ask("present/getPresentList")["present"]["#present_list"].contains("2"));
	setTime(wednesday + 14 * day);
	const Json left = ask("present/getPresentList")["present"]["#present_list"];
	EXPECT_FALSE(left.contains("2"));
	EXPECT_TRUE(left.contains("3"));
}

// After a siege has ended, target=current still means that siege while its result is on show.
// Showing begins with raid/createRaidIndex, lasts through repeated requests and ends with
// top/login; from then on the same form gives the new siege.
TEST_F(SeasonsTest, RanksAsTheRankingStoodAtTheEnd)
{
	setTime(wednesday + 5 * day - 1);
	const Json before = ask("ranking/getPlayerRaidRanking", "position=top");
	setTime(wednesday + 5 * day);
	const Json last = ask("ranking/getPlayerRaidRanking", "position=top&target=prev"),
	           top = ask("raid/createRaidIndex");
	EXPECT_EQ(last["player_raid_rankings"], before["player_raid_rankings"]);
	EXPECT_EQ(top["display_ranking"], 1);
	EXPECT_EQ(top["pc"]["raid_ranking"], before["my_ranking"][5]);
	EXPECT_EQ(top["raid"]["achieve"], 0);

	// The client asks for the running one when the result has been shown, and again for each part that he chooses.
	const char* const current = "position=top&target=current";
	EXPECT_EQ(ask("ranking/getPlayerRaidRanking", "position=self&target=current")["my_ranking"], before["my_ranking"]);
	const Json result = ask("ranking/getPlayerRaidRanking", current);
	EXPECT_EQ(result["player_raid_rankings"], before["player_raid_rankings"]);
	EXPECT_EQ(result["campaign_name"], before["campaign_name"]);
	ask("top/login"); // the home page
	EXPECT_NE(ask("ranking/getPlayerRaidRanking", current)["campaign_name"], before["campaign_name"]);

	const Json next = ask("raid/createRaidIndex");
	EXPECT_EQ(next["display_ranking"], 0);
	EXPECT_EQ(next["raid_initiation_flg"], 1);
	EXPECT_EQ(next["current_raid_begin"], wednesday + 5 * day);
}

// Miles last for the month: three Mondays pass before 31 March, and the 1000 are still good for
// rank 2. One second later the rank is 3, and miles and purchases are back at 0.
TEST_F(SeasonsTest, TurnsTheMilesAndTheFeastWithTheMonth)
{
	setPlayer("pc.now_mile", "1000");
	setPlayer("notes.bought", R"({"401": 5})");
	setTime(april - 1);
	EXPECT_EQ(ask("exchangeMile/index")["pc"]["mile_rank"], 2);
	setTime(april);
	const Json miles = ask("exchangeMile/index");
	EXPECT_EQ(miles["pc"]["mile_rank"], 3);
	EXPECT_EQ(miles["pc"]["now_mile"], 0);
	EXPECT_EQ(miles["exchange_mile"]["list"][0]["buy_count"], 0);
	EXPECT_EQ(miles["mile_info"]["begin"], april);
	EXPECT_GT(countPresents("花集めの宴の順位"), 0);
	EXPECT_EQ(getPlayer("pc.item.13"), 0);
	EXPECT_EQ(getPlayer("pc.item.18"), 10) << "tickets that came too late for one vote are good for the next";
}

TEST_F(SeasonsTest, StampsAreGoodForTheMonthThatTheirSheetNames)
{
	const auto countStamps = [&] {
		const Json offers = ask("gacha/getGachaInfo")["pc"]["#gacha_list"];
		return std::ranges::count(find(offers, "9.sheet_info.sheet_stamp")->get<std::vector<int>>(), 1);
	};
	// Seven of the nine places are stamped. In April the sheet is empty, and one draw makes one
	// stamp.
	setPlayer("notes.draws", R"({"stamps": [1, 1, 1, 1, 0, 1, 1, 0, 1]})");
	setTime(april - 1);
	EXPECT_EQ(countStamps(), 7);
	setTime(april);
	EXPECT_EQ(countStamps(), 0);
	ask("gacha/playGacha", "gacha_id=9");
	EXPECT_EQ(countStamps(), 1);
}

// The draw comes back with the date and not after 24 hours: taken at 10:00, it is free again 14
// hours later.
TEST_F(SeasonsTest, BringsTheFreeDrawBackAtMidnight)
{
	setTime(wednesday + 10 * hour);
	ask("gacha/playGacha", "gacha_id=4");
	EXPECT_EQ(getPlayer("pc.free_gacha_fg"), 0);
	EXPECT_NE(call("gacha/playGacha", "gacha_id=4")["error_code"], 0);
	for (const auto& [time, isFree] : {std::pair{wednesday + day - 1, 0}, {wednesday + day, 1}}) {
		setTime(time);
		const Json login = ask("top/login");
		EXPECT_EQ(login["pc"]["free_gacha_fg"], isFree);
		EXPECT_EQ(getText(login, "top_balloon_text.gacha").empty(), !isFree);
	}
	ask("gacha/playGacha", "gacha_id=4");
}

TEST_F(SeasonsTest, LetsThePlayerAppealInEachDaysBattle)
{
	EXPECT_EQ(ask("union/appeal")["pc"]["appeal_flag"], 1);
	setTime(wednesday + day - 1);
	EXPECT_EQ(ask("union/battle")["pc"]["appeal_flag"], 1);
	setTime(wednesday + day);
	EXPECT_EQ(ask("union/battle")["pc"]["appeal_flag"], 0);
}

TEST_F(SeasonsTest, CountsVictoriesForAsManyDaysAsTheRewardsSay)
{
	// In Japan this is day 20889 since 1970, which divides by 3 and by 9. Starting on another day,
	// the victory would drop out of a span sooner.
	setTime(wednesday + 2 * day); // on which both spans begin anew
	setPlayer("pc.match_wins", "0");
	winBattle();
	struct Case {
		int days, ofDay, ofThree, ofNine, governing;
	};
	for (const Case& each :
	     {Case{0, 1, 1, 1, 30}, {1, 0, 1, 1, 0}, {2, 0, 1, 1, 0}, {3, 0, 0, 1, 0}, {8, 0, 0, 1, 0}, {9, 0, 0, 0, 0}}) {
		SCOPED_TRACE(each.days);
		setTime(wednesday + (2 + each.days) * day);
		const Json top = ask("union/battle"), &wins = top["display_reward"];
		EXPECT_EQ(wins["daily_wins"], each.ofDay);
		EXPECT_EQ(wins["league_wins"], each.ofThree);
		EXPECT_EQ(wins["period_wins"], each.ofNine);
		EXPECT_EQ(top["pc"]["match_map_point"], each.governing);
	}
}

TEST_F(SeasonsTest, ListsTheLatestBattleFirst)
{
	setTime(wednesday + 10 * hour);
	winBattle();
	for (const std::int64_t later : {0L, hour, day}) {
		setTime(wednesday + 10 * hour + later);
		const Json log = ask("union/battle")["union_battle"]["union_log"];
		EXPECT_GT(log.size(), 1u);
		// [0] of an entry is the player. An hour or a day later, somebody else's battle is on top.
		EXPECT_EQ(log[0][0] == getPlayer("pc.id"), later == 0);
		EXPECT_TRUE(std::ranges::is_sorted(log.get_ref<const Json::array_t&>(), std::greater(),
		                                   [](const Json& entry) { return entry[3].get<int>(); }));
	}
}

TEST_F(SeasonsTest, ListsTheLatestNoticeFirst)
{
	// On 10 March the month is from the 1st and the week from the 8th; on 1 April the week is from
	// 29 March. Listing the two kinds in a fixed order would fail on one date.
	for (const std::int64_t time : {wednesday, april}) { // the week begins after the month, and before it
		setTime(time);
		const Json notices = ask("message/getMessageList")["system_message_list"];
		EXPECT_GT(notices.size(), 2u);
		EXPECT_TRUE(std::ranges::is_sorted(notices.get_ref<const Json::array_t&>(), std::greater(),
		                                   [](const Json& notice) { return getInt(notice, "time"); }));
	}
}

TEST_F(SeasonsTest, RefusesTheOpponentOfABattleThatHasEnded)
{
	// The opponent is confirmed in Tuesday's last second. At midnight his battle is over, so the
	// attack is refused until another has been confirmed.
	setTime(wednesday - 1);
	ask("union/battleConfirm");
	setTime(wednesday);
	EXPECT_EQ(call("union/battleExec", "attack_type=0")["error_title"], "終戦");
	ask("union/battleConfirm");
	ask("union/battleExec", "attack_type=0");
}

TEST_F(SeasonsTest, RefreshesTheTroopsAndCountsABeginnersDays)
{
	// The field falls by the days passed and not by the visits: 30 - 3 = 27, though no visit was
	// made on the second day. After 1 comes -1, not 0.
	const std::pair<int, int> cases[] = {{1, 29}, {3, 27}, {29, 1}, {30, -1}, {50, -1}};
	setPlayer("pc.rookie", "30");
	for (const auto& [days, left] : cases) {
		setPlayer("pc.bp", "0");
		setTime(wednesday + days * day);
		const Json pc = ask("top/login")["pc"];
		EXPECT_EQ(pc["rookie"], left) << days;
		// A beginner's troops are filled to a fifth above bp_max, the others' just to it.
		const int cheer = left >= 0 ? getInt(pc, "bp_max") / 5 : 0;
		EXPECT_EQ(pc["bp"], getInt(pc, "bp_max") + cheer) << days;
	}
}

TEST_F(SeasonsTest, AnswersAfterTheTutorialWhatWasAskedInIt)
{
	setPlayer("pc.is_tutorial", "1");
	ask("guild/requestJoin", "guild_id=1004"); // its leader decides
	EXPECT_NE(getPlayer("notes.guild"), "1004");
	setPlayer("pc.is_tutorial", "0");
	setTime(wednesday + hour);
	EXPECT_EQ(getInt(ask("top/login"), "is_guild_changed"), 1);
	EXPECT_EQ(getPlayer("notes.guild"), "1004");
}

TEST_F(SeasonsTest, GreetsOnceADay)
{
	const auto greets = [&] {
		const Json login = ask("top/login");
		EXPECT_EQ(login["is_infomation_dialog_view"] == 0, login["friendship_info"].is_object());
		return login["friendship_info"].is_object();
	};
	// The constructor has logged in on this day, so this is the second visit.
	EXPECT_FALSE(greets());
	setPlayer("notes.greeted", "0"); // another start
	EXPECT_FALSE(greets());
	setTime(wednesday + day);
	EXPECT_TRUE(greets());
}

TEST_F(SeasonsTest, TakesVotesUntilTheyAreCounted)
{
	const struct {
		std::int64_t time;
		int isHalfOver, isOver;
	} cases[] = {{april, 0, 0},
	             {april + 14 * day - 1, 0, 0},
	             {april + 14 * day, 1, 0},
	             {april + 27 * day - 1, 1, 0},
	             {april + 27 * day, 0, 1}};
	for (const auto& [time, isHalfOver, isOver] : cases) {
		setTime(time);
		const Json vote = ask("election/index"), dates = vote["st"]["event_election_data"];
		// He gets a ticket in every round, so a refused vote is refused for the date.
		setPlayer("pc.item.18", "1");
		EXPECT_EQ(vote["event_period"], Json({{"is_middle_period", isHalfOver}, {"is_last_period", isOver}})) << time;
		EXPECT_EQ(call("election/vote", "card_id=101&num=1")["error_code"], isOver) << time;
		EXPECT_LT(dates["middle_prepare_end"], dates["middle_begin"]);
		EXPECT_EQ(dates["end"], april + 27 * day - 1) << "the page says until when";
		EXPECT_EQ(dates["end"], dates["voting_end"]);
		EXPECT_LT(dates["voting_end"], dates["last_begin"]);
	}
}

TEST_F(SeasonsTest, PublishesTheVotesOfTheFirstWeeks)
{
	const auto getVotes = [&](const char* span) {
		const Json reply = ask("election/getEventMiddleResult");
		for (const Json& each : reply[span])
			if (each["card_id"] == 101)
				return getInt(each, "vote_num");
		return -1;
	};
	const auto vote = [&](const char* number) {
		setPlayer("pc.item.18", number);
		ask("election/vote", std::string("card_id=101&num=") + number);
	};
	setTime(april + 13 * day);
	const int before = getVotes("event_election_middle_ranking");
	vote("5");
	EXPECT_EQ(getVotes("event_election_middle_ranking"), before + 5);

	setTime(april + 14 * day);
	const int published = getVotes("event_election_middle_ranking");
	EXPECT_EQ(getVotes("event_election_ranking"), published);
	setTime(april + 20 * day);
	vote("3");
	EXPECT_EQ(getVotes("event_election_middle_ranking"), published);
	// More than his own 3: others have voted too since the first list was published, which stays
	// as it was.
	EXPECT_GT(getVotes("event_election_ranking"), published + 3);
}

// The same waves and defeats are ranked every 12 hours up to Saturday noon, so no week ends in
// between. The number may stay or get smaller, for 1 is the best.
TEST_F(SeasonsTest, ABestRankNeverFalls)
{
	setPlayer("notes.endless", R"({"waves": 12, "defeats": 60})");
	const std::string own = "friend_user_id=" + getText(getPlayer("pc"), "id");
	int best = 0;
	for (int hours = 0; hours < 4 * 24; hours += 12) {
		setTime(wednesday + hours * hour);
		const int rank = getInt(ask("friend/getFriendProfile", own), "other.endless_max_rank");
		EXPECT_GT(rank, 0);
		EXPECT_TRUE(best == 0 || rank <= best) << hours;
		best = rank;
	}
}

// Weeks and a month have passed, but without notes.here nothing may be ended: the siege points and
// the miles have to stay.
TEST_F(SeasonsTest, TakesNothingFromAPlayerOfEarlierTimes)
{
	setPlayer("notes.here", "null"); // as the server once wrote him
	setPlayer("notes.gathered", "null");
	setTime(april);
	ask("top/login");
	EXPECT_EQ(getPlayer("notes.siege_points"), 38400);
	EXPECT_EQ(getPlayer("pc.now_mile"), 320);
	for (int i = 0; i < 2; ++i) {
		EXPECT_EQ(ask("ranking/getPlayerEventRanking", "position=top")["my_ranking"][6], 40);
		ask("exchange/doExchangeMedal", "exchange_medal_id=302"); // for blossoms
	}
}

// Item 12 becomes item 16, both what he holds and what waits in a present. The page is asked
// twice, and the 9 may be added only once; the present's 2 then make 11.
TEST_F(SeasonsTest, GivesTheHeirsOfItemsThatAreGone)
{
	setPlayer("pc.item.12", "9");
	setPlayer("present.present_list",
	          R"({"1": {"type": 2, "present_id": 12, "present_num": 2, "present_text": "玉鋼 ×2"}})");
	const int keys = getPlayer("pc.item.16");
	ask("datapool/all");
	ask("datapool/all");
	EXPECT_EQ(getPlayer("pc.item.12"), 0);
	EXPECT_EQ(getPlayer("pc.item.16"), keys + 9);
	EXPECT_EQ(getPlayer("present.present_list.1.present_text"), "蔵の鍵 ×2");
	ask("present/getPresent", "present_id=1");
	EXPECT_EQ(getPlayer("pc.item.16"), keys + 11);
}
