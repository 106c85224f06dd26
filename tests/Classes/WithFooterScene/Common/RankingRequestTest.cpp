/*
 * Checks how a ranking request takes up the settings of the last one of its kind, when it offers
 * the range around the player, and when it refuses to be sent. The settings pass from one request
 * to the next through the data pool, which is emptied after each test.
 */
#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"

#include <gtest/gtest.h>

namespace {

using Request = RankingRequest;

struct RankingRequests : testing::Test {
	void TearDown() override { dataPool().clear(); }
};

} // namespace

TEST_F(RankingRequests, EachKindRemembersItsOwnSettings)
{
	Request first(Request::sokko);
	first.setRankingType(Request::RANKING_TYPE::previousBest);
	// Only this call makes the choice outlive the request; the other kind still starts with guild.
	first.keepLastRequestParam();
	EXPECT_EQ(Request(Request::sokko).getSettings().type, Request::RANKING_TYPE::previousBest);
	EXPECT_EQ(Request(Request::tenka).getSettings().type, Request::RANKING_TYPE::guild);
}

TEST_F(RankingRequests, TheRangeAroundThePlayerNeedsHimAmongThoseShown)
{
	// The stored own class 2 decides, not the 4 in my_ranking: filter 1 is offered, filter 3
	// isn't. Area -1 rules the range out even with filter 5.
	const struct {
		int filterClass, area;
		bool isOffered;
	} cases[] = {{5, -2, true}, {4, -2, true}, {1, -2, true}, {3, -2, false}, {5, -1, false}};
	for (const auto& [filterClass, area, isOffered] : cases) {
		// Another ranking has left its own row since.
		ZKNetConnection::commitDataPool(format(R"({"my_ranking": [0, 0, 0, 0, 0, 0, 4],
			"ranking_layer_type_sokko_key": {"range": 1, "class": %d, "area": %d, "rankingtype": 0, "ownclass": 2}})",
		                                       filterClass, area));
		Request ranking(Request::sokko);
		EXPECT_EQ(ranking.checkRangeButtonState(), isOffered);
		// The stored range 1 is given up when it isn't offered.
		EXPECT_EQ(ranking.getSettings().range == Request::OUTPUT_RANGE::aroundPlayer, isOffered) << filterClass << area;
	}
}

TEST_F(RankingRequests, SendsNothingWithSettingsThatMakeNoSense)
{
	ZKNetConnection::commitDataPool(R"({"ranking_layer_type_castle_key": {"range": 0, "class": 5, "rankingtype": 6}})");
	// The result false says that no request was made.
	EXPECT_FALSE(Request(Request::castle).callRanking({}, {}, -1));
}
