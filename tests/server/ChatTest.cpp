/*
 * Checks that chat messages carry their time in standard time all year and that their numbers rise
 * from one.
 */
#include "server/Chat.h"

#include "tests/engine/base/TimeZone.h"

#include "server/World.h"

#include "engine/base/Clock.h"

#include <cstdio>
#include <gtest/gtest.h>

using namespace server;

TEST(ChatTest, WritesStandardTimeAllYearLong)
{
	const TimeZone zone("CET-1CEST,M3.5.0,M10.5.0/3");
	// The third moment is 2:10 in standard time, which summer clocks skip, so reading it back
	// works only if both sides leave summer time out.
	constexpr std::int64_t winter = 1800000000, summer = 1815000000, firstHourOfSummer = 1806196200;
	for (const std::int64_t time : {winter, summer, firstHourOfSummer}) {
		Chat chat;
		chat.announce("1001", "<C>", time);
		engine::clock::Date date{};
		std::sscanf(getText(chat.getRooms(), "1001.0.createAt").c_str(), "%d-%d-%d %d:%d:%d", &date.year, &date.month,
		            &date.day, &date.hour, &date.minute, &date.second);
		EXPECT_EQ(engine::clock::toUnixSeconds(date, false), time) << "as the client reads it";
	}
}

TEST(ChatTest, NumbersRiseFromOneWithAClockOfLongAgo)
{
	Chat chat;
	chat.announce("1001", "a", 0);
	chat.announce("1001", "b", 60);
	EXPECT_EQ(getText(chat.getRooms(), "1001.0.messageNumber"), "1");
	EXPECT_EQ(getText(chat.getRooms(), "1001.1.messageNumber"), "2");
}
