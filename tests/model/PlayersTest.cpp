/*
 * Checks the player and guild models. GuildUserData, MyUserData and GuildOtherUserData answer the
 * same questions from records of different shape, some held by the object and some looked up in
 * the pool. GuildData builds on them for its members, and adds battle times and results. Many
 * tests run a table of cases, with times counted back from the fixed server time of PoolTest so
 * that limits can be hit to the second.
 */
#include "model/CardData.h"
#include "model/FriendData.h"
#include "model/GuildData.h"
#include "model/GuildOtherUserData.h"
#include "model/MyUserData.h"
#include "tests/model/Pool.h"

namespace {

using PlayersTest = PoolTest;

TEST_F(PlayersTest, SayHowLongAgo)
{
	constexpr int minute = 60, hour = 3600, day = 86400;
	const struct {
		std::int64_t ago;
		const char* text;
	} cases[] = {
	    {0, "0分前"},       {hour - 1, "59分前"},       {hour, "1時間前"},    {day - 1, "23時間前"},
	    {day, "1日前"},     {365 * day - 1, "364日前"}, {365 * day, "1年前"}, {now, ""},
	    {now + minute, ""},
	};
	for (const auto& c : cases) {
		// format() takes an int for %d, hence the cast from 64 bits; the times used here fit.
		const Ref<Dictionary> row = parse(format(R"({"last_update_time": %d})", int(now - c.ago)));
		EXPECT_EQ(GuildUserData::create(row)->lastUpdateTimeText(), c.text);
		EXPECT_EQ(FriendData::create(row)->getlastPlayTime(), c.text);
	}
}

TEST_F(PlayersTest, RegainActionPoints)
{
	const struct {
		std::int64_t ago;
		int most, points;
	} cases[] = {{179, 150, 0}, {180, 150, 1}, {36000, 150, 150}, {36000, 201, 200}, {-1000, 150, 0}, {900, -1, 0}};
	for (const auto& c : cases) {
		receive(format(R"({"pc": {"ap": 77, "ap_time": %d, "ap_max": %d}})", int(now - c.ago), c.most));
		EXPECT_EQ(MyUserData::getMyData()->calcApNow(), c.points) << c.ago;
	}
}

TEST_F(PlayersTest, OwnAmountsByType)
{
	receive(R"({"pc": {"coin": 1, "friendship_point": 6, "real_money_point": 7, "item": [10, 11, 12.9]}})");
	const Ref<MyUserData> me = MyUserData::getMyData();
	const struct {
		int item, type, amount;
	} cases[] = {{9, 1, 1}, {9, 6, 6},  {9, 7, 7},   {1, 3, 0}, {1, 4, 0}, {1, 5, 0},
	             {1, 8, 0}, {1, 2, 11}, {1, 99, 11}, {3, 2, 0}, {-1, 2, 0}};
	for (const auto& c : cases)
		EXPECT_EQ(me->haveItemNum(c.item, c.type), c.amount) << c.item << " of type " << c.type;
	// Read from the item array as well, where 12.9 is cut to 12.
	EXPECT_EQ(me->sokko_ooban(), 12);
}

TEST_F(PlayersTest, AnswerTheSameQuestionsFromDifferentRecords)
{
	receive(R"({"pc": {"id": "5", "name": "私", "level": 9}, "guild": {"name": "風林"}})");
	// The same player from the pool's pc and guild, from a flat row with prefixed keys, and from a
	// reply that nests pc.
	const Ref<GuildUserData> players[] = {
	    MyUserData::getMyData(),
	    GuildUserData::create(parse(R"({"player_user_id": "5", "player_name": "私", "player_level": 9,
	                                    "guild_name": "風林"})")),
	    GuildOtherUserData::create(parse(R"({"pc": {"id": "5", "name": "私", "level": 9}, "guild_name": "風林"})")),
	};
	for (const Ref<GuildUserData>& player : players) {
		EXPECT_EQ(player->playerID(), "5");
		EXPECT_EQ(player->playerName(), "私");
		EXPECT_EQ(player->playerLevel(), 9);
		EXPECT_EQ(player->guildName(), "風林");
		EXPECT_TRUE(player->isEqual(*players[0]));
	}
	receive(R"({"guild": null})");
	// The object is older than this reply, so the own guild's name has to be read from the pool at
	// each call.
	EXPECT_EQ(players[0]->guildName(), "");
}

TEST_F(PlayersTest, ShowTheCardsOfADeck)
{
	receive(R"({"pc": {"deck": [[0, 3, 4]], "cards": {"3": {"lvl": 5}}}, "other": {"deck": [[0, 8]],
		"card": {"8": {"lvl": 6}}}})");
	const Ref<Array> mine = MyUserData::getMyData()->deckAtIndex(0);
	// The 0 is an empty slot and is skipped. Card 4 has no record but still takes its place in the
	// list.
	ASSERT_EQ(mine->size(), 2);
	EXPECT_EQ(mine->get<CardData>(0)->getLvl(), 5);

	// The deck comes from the player's own record, its cards from other.card in the pool.
	const Ref<GuildUserData> other = GuildUserData::create(parse(R"({"deck": [[0, 8]]})"));
	const Ref<Array> theirs = other->deckAtIndex(0);
	ASSERT_EQ(theirs->size(), 1);
	EXPECT_EQ(theirs->get<CardData>(0)->getLvl(), 6);
	EXPECT_TRUE(other->deckAtIndex(1)->isEmpty());
	EXPECT_EQ(other->cardAttribute(), 1);
}

TEST_F(PlayersTest, AreFriendsUntilTheListBreaksOff)
{
	receive(R"({"friend": {"friend_list": [{"player_user_id": "1"}, 0, {"player_user_id": "2"}]}})");
	EXPECT_TRUE(GuildUserData::create(parse(R"({"player_user_id": "1"})"))->isFriend());
	// The search stops at the first entry that is no record, so the friend behind the 0 isn't
	// found.
	EXPECT_FALSE(GuildUserData::create(parse(R"({"player_user_id": "2"})"))->isFriend());
}

using GuildTest = PoolTest;

TEST_F(GuildTest, FindsItsMembers)
{
	EXPECT_FALSE(GuildData::getCurrent());
	receive(R"({"guild": {"member_num": 4, "member_max": 30, "leader_id": "3", "member_list": [
		{"player_user_id": "1", "player_name": "甲", "deck_total_power": 10, "season_union_point": 5},
		{"player_user_id": "2", "chat_tag_name": "乙", "deck_total_power": 10, "season_union_point": 6, "role": 1},
		{"player_user_id": "3", "deck_total_power": 9, "season_union_point": 99, "role": 2},
		{"player_user_id": "4", "deck_total_power": 11}]}})");
	const Ref<GuildData> guild = GuildData::getCurrent();
	EXPECT_EQ(guild->memberCountText(), "4/30");
	EXPECT_EQ(guild->guildMaster()->roleName(), "リーダー");
	EXPECT_EQ(guild->searchUserName("甲")->playerID(), "1");
	EXPECT_EQ(guild->searchChatTag("乙")->playerID(), "2");
	// Role 1 in the member's record. A user who is no member gets role 0.
	EXPECT_EQ(guild->userRole("2"), GuildUserData::subLeader);
	EXPECT_EQ(guild->userRole("9"), 0);
	EXPECT_FALSE(guild->getUser("9"));

	std::string order;
	const Ref<Array> sorted = guild->guildMemberPowerSortedList();
	for (auto member : *sorted)
		order += as<GuildUserData>(member)->playerID();
	// Sorted by power, highest first. Members 1 and 2 tie at 10, and the season points 6 and 5 put
	// 2 first; the 99 points of member 3 don't outweigh its lower power.
	EXPECT_EQ(order, "4213");
}

TEST_F(GuildTest, FightsAtTwoTimes)
{
	const struct {
		const char* text;
		std::array<int, 2> times;
	} cases[] = {{"2,4", {2, 4}}, {"24", {0, 0}}, {"", {0, 0}}, {"10,2", {0, 0}}, {"x,3", {0, 3}}};
	for (const auto& c : cases) {
		const Ref<Dictionary> record = parse(format(R"({"battle_join_timezone": "%s"})", c.text));
		const Ref<GuildData> guild = GuildData::create(record, false);
		EXPECT_EQ((std::array{guild->battleJoin1(), guild->battleJoin2()}), c.times) << c.text;
		// The guild reads its own record, the player reads guild_cond in the pool, and both must
		// split the text alike.
		receive(format(R"({"guild_cond": {"battle_join_timezone": "%s"}})", c.text));
		const Ref<GuildUserData> player = GuildUserData::getMyData();
		EXPECT_EQ((std::array{player->requestGuildTime1(), player->requestGuildTime2()}), c.times) << c.text;
	}
	EXPECT_EQ(GuildData::battleJoinString(4), "23:00〜23:30");
	EXPECT_EQ(GuildData::battleJoinString(5), "");
}

TEST_F(GuildTest, ReadsItsOwnResultsOrThoseOfTheOther)
{
	receive(R"({"my_guild_stats": {"sokko_awards": {"3": [40, 10, 20, 30], "4": [1, 2, 3]},
			"sokko_ranking_history": [{"ranking": 8}]},
		"other_guild_stats": {"tenka_awards": {"3": [4, 1, 2, 3, 5]}}})");
	// The flag chooses the source: true reads my_guild_stats, false other_guild_stats. Neither
	// needs a record.
	const Ref<GuildData> own = GuildData::create(nullptr, true), other = GuildData::create(nullptr, false);
	using Awards = std::array<int, 4>;
	// The first number of the record moves to the end: [40, 10, 20, 30] becomes 10, 20, 30, 40.
	EXPECT_EQ(own->sokkoAwardsWithLevel(3), (Awards{10, 20, 30, 40}));
	// Fewer than four numbers count as none at all, while a fifth, as in the record of the other
	// guild, is ignored.
	EXPECT_EQ(own->sokkoAwardsWithLevel(4), Awards());
	EXPECT_EQ(own->tenkaAwardsWithLevel(3), Awards());
	EXPECT_EQ(other->tenkaAwardsWithLevel(3), (Awards{1, 2, 3, 4}));
	EXPECT_TRUE(own->rankingHistory(0));
	EXPECT_FALSE(own->rankingHistory(1));
	EXPECT_FALSE(own->rankingHistory(-1));
	EXPECT_FALSE(other->rankingHistory(0));
}

} // namespace
