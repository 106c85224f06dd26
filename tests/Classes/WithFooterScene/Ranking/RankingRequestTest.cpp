/*
 * Checks what ranking layers take from the shared data pool, where the settings of a kind lie
 * under a key of its own. A test commits settings or lets a layer keep them, then builds a new
 * layer and looks at what it makes of them.
 */
#include "Classes/WithFooterScene/Ranking/RankingLayerCastle.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerTenka.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"

#include <gtest/gtest.h>

namespace {

using Base = RankingLayerBase;

struct RankingRequest : testing::Test {
	// The pool is one for the whole process, so settings left in it would reach the next test.
	void TearDown() override { QVDataPool::getInstance().clear(); }
};

} // namespace

TEST_F(RankingRequest, EachKindRemembersItsOwnSettings)
{
	RankingLayerSokko first;
	first.setRankingType(Base::RANKING_TYPE::previousBest);
	first.keepLastRequestParam();
	EXPECT_EQ(RankingLayerSokko().getSettings().type, Base::RANKING_TYPE::previousBest);
	// Nothing was kept for this kind, so it still starts with its own default.
	EXPECT_EQ(RankingLayerTenka().getSettings().type, Base::RANKING_TYPE::guild);
}

TEST_F(RankingRequest, TheRangeAroundThePlayerNeedsHimAmongThoseShown)
{
	const struct {
		int filterClass, area;
		bool isOffered;
	} cases[] = {{5, -2, true}, {4, -2, true}, {1, -2, true}, {3, -2, false}, {5, -1, false}};
	for (const auto& [filterClass, area, isOffered] : cases) {
		// Another ranking has left its own row since.
		ZKNetConnection::commitDataPool(format(R"({"my_ranking": [0, 0, 0, 0, 0, 0, 4],
			"ranking_layer_type_sokko_key": {"range": 1, "class": %d, "area": %d, "rankingtype": 0, "ownclass": 2}})",
		                                       filterClass, area));
		RankingLayerSokko ranking;
		ranking.checkRangeButtonState();
		// The first and last case differ only in the area, the first and fourth only in the class;
		// either is enough to lose the range.
		EXPECT_EQ(ranking.getSettings().range == Base::OUTPUT_RANGE::aroundPlayer, isOffered) << filterClass << area;
	}
}

TEST_F(RankingRequest, SendsNothingWithSettingsThatMakeNoSense)
{
	ZKNetConnection::commitDataPool(R"({"ranking_layer_type_castle_key": {"range": 0, "class": 5, "rankingtype": 6}})");
	EXPECT_FALSE(RankingLayerCastle().callRanking());
}
