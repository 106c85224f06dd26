// The candidates, three to a row, from the reply of QVAPIHelper::callGetCandidateList. A tap on one offers to vote for
// it, a long press shows its details.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"
#include "Classes/kamostudioUtil/LongPressHelper.h"

class VoteListPageLayer : public ContestPage, public LongPressHelper {
public:
	void onEnterTransitionDidFinish() override;
	/// With the counts that the pool has now.
	void reloadList();

	void update(float seconds) override { updateLP(seconds); }
	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch&) override { touchCancelledLP(); }

private:
	void clearListAll();
	void addList();
	void shortPressedLP(Object* panel) override;
	void longPressedLP(Object* panel) override;
	void onDetailBack(Node* popup);
	void onDetailVote(Node* popup);

	std::vector<Ref<Widget>> panels_; // each with its card as its number
	int cardID_ = 0;                  // whose details are open
};
