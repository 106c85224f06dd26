/*
 * Checks small rules of the guild war pages by plain calls: the clock, the comparison of two
 * scores, the reading of a log entry and the limits of the ranking shows. The tests share no
 * state, so their order doesn't matter.
 */
#include "Classes/WithFooterScene/Common/FinalRankingPage.h"
#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/WithFooterScene/Kassen/GuildWarLogEntry.h"
#include "Classes/WithFooterScene/Kassen/ScheduleEntry.h"
#include "Classes/WithFooterScene/Kassen/Shows/SokkoRankUpAnimeLayer.h"
#include "net/ZKNetConnection.h"

#include <gtest/gtest.h>

TEST(KassenUtil, TimeLeftDropsWholeHours)
{
	// The second argument is the present time, 100. An end of 3761 leaves 3661 seconds, shown as
	// 01:01 because the hour is dropped; an end in the past gives 00:00.
	for (const auto& [end, text] :
	     {std::pair{90, "00:00"}, {100, "00:00"}, {161, "01:01"}, {3700, "00:00"}, {3761, "01:01"}})
		EXPECT_EQ(KassenUtil::calcTimeLimit(end, 100), text);
}

TEST(KassenUtil, ComparesTwoScores)
{
	// No points on either side gives a share of 50 but no victory, while an equal score above zero
	// is won. Shares are cut, not rounded up: 1 of 3 is 33. The last row needs 64 bits.
	const struct {
		std::int64_t own, rival;
		int share;
		bool isWon;
	} cases[] = {{0, 0, 50, false},
	             {5, 0, 100, true},
	             {7, 7, 50, true},
	             {1, 2, 33, false},
	             {6'000'000'000, 2'000'000'000, 75, true}};
	for (const auto& [own, rival, share, isWon] : cases) {
		EXPECT_EQ(KassenUtil::getOwnShare(own, rival), share) << own;
		EXPECT_EQ(isWarWon(own, rival), isWon) << own;
	}
}

TEST(GuildWarLogEntry, ReadsItsLinesInBothForms)
{
	// `rest` adds the eleventh element, the lines, with its own leading comma, so that an empty
	// `rest` leaves the element out.
	const auto read = [](const std::string& rest) {
		const Ref<Array> entry =
		    ZKNetConnection::parseJsonArray(R"(["7","4200","2","0","a","b","0","","9","")" + rest + "]");
		return GuildWarLogEntry(entry);
	};
	const std::string two = R"([{"type":"active_id","text":"奥義"},{"type":"win","text":"勝ち"}])";

	const GuildWarLogEntry plain = read("," + two), encoded = read(",\"" + ZKNetConnection::urlEncode(two) + "\"");
	for (const GuildWarLogEntry& entry : {plain, encoded}) {
		ASSERT_EQ(entry.lines.size(), 2u);
		EXPECT_TRUE(entry.lines[0].isSkill);
		EXPECT_EQ(entry.lines[1].text, "勝ち");
	}
	EXPECT_TRUE(plain.needsTallRow);
	EXPECT_FALSE(encoded.needsTallRow);
	// A missing element, a number and an encoded text that isn't valid JSON must all give no lines
	// rather than fail.
	for (const char* rest : {"", ",5", ",\"%5Bbroken\""})
		EXPECT_TRUE(read(rest).lines.empty()) << rest;
}

TEST(LeagueShows, KeepNumbersWithinWhatTheyCanShow)
{
	// A rank of 0 or less takes the full width of 3, and 1000 is held at 3 digits.
	for (const auto& [rank, digits] : {std::pair{0, 3}, {-4, 3}, {9, 1}, {10, 2}, {999, 3}, {1000, 3}})
		EXPECT_EQ(FinalRankingPage::countDigits(rank, 3), digits) << rank;
	for (const auto& [level, name] : {std::pair{-1, "B"}, {3, "S"}, {9, "SS"}})
		EXPECT_STREQ(SokkoRankUpAnimeLayer::getRankName(level), name);
}
