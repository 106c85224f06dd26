// All that a league pays in one of the four classes: for a battle, for ranks, for wins and for taking part. Whoever
// opens the page has fetched it (QVAPIHelper::callUnionRewards). The parameter "classtype" chooses the class, 1 to 4;
// without it the page shows the guild's own.
#pragma once

#include "Classes/WithFooterScene/Common/Goods/RankingRewardParts.h"
#include "Classes/WithFooterScene/Kassen/KassenPage.h"

class KassenRewardLayer : public KassenPage {
public:
	void onEnterTransitionDidFinish() override;

private:
	static constexpr int classCount = 4;
	/// The pool's keys of a count's rewards: a day's, a league's, a period's.
	using CountKeys = std::array<const char*, 3>;

	void initLayer();
	void setReward();
	void setBattleReward(const char* panel, const char* key);
	/// These two hang their panel `top` below the first one's place, and answer its height.
	float addRankingGroup(const char* key, const char* title, RankingRewardParts::Form form, float top);
	float setCountGroup(int panel, const CountKeys& keys, const char* unit, float top);
	/// Never null.
	Ref<Array> getEntries(const char* key) const;

	void changeTab(Widget* button);
	void onPushButtonBack();

	int class_ = 1;
};
