// Goes where the server says: an action's name and a number lead to a page of the hub, after a request for what that
// page shows. Banners, special pages, news links and some of the header's buttons work this way.
//
//     if (!behavior->onAction("BOXGACHA_TOP", 12, ""))
//         …                                              // an action of the screen's own
//
// Each screen has one for itself. When the screen has gone before the reply comes, nothing more happens.
#pragma once

#include "util/Game.h"

class SpPageBehavior : public Object {
public:
	static Ref<SpPageBehavior> create() { return make<SpPageBehavior>(); }
	bool init() { return true; }

	/// False, and nothing else, for an action that isn't in the table (SpPageBehavior.cpp). The address is only logged.
	bool onAction(const std::string& action, int param, const std::string& url);

private:
	struct Action;
	static const Action actions[];

	void askElection(const Action& action);
	void onHttpElection();

	// What is left to do when the data is there.
	void onMypageTop() { open(0); }
	void onDorveleMapTop() { open(111500); }
	void onHttpDorveleMapRewardTop() { open(111600); }
	void onHttpVoteTop() { open(131201); }
	void onHttpVoteList() { open(131301); }
	void onHttpVoteMiddleResult() { open(13140102); }
	void onHttpVoteFinalResult() { open(131401); }
	void onHttpGachaTop() { open(20000); }
	void onHttpExtraList() { open(132000); }
	void onHttpBoxgachaTop() { open(20700); }
	void onHttpMileTop() { open(111601); }
	void onHttpEventRankingReward() { open(111330); }
	void onHttpCardPack() { open(40201); }
	void onQuestTop() { open(10000); }
	void onHttpMissionTop() { open(111800); }
	void onTransferTop() { open(110910); }
	static void open(int pageID);

	const Action* election_ = nullptr; // waits for the number of the current election
};
