// Goes where the server says: an action's name and a number lead to a page of the hub, after a request for what that
// page shows. Banners, special pages, news links and some of the header's buttons work this way.
//
//     if (!behavior->onAction("BOXGACHA_TOP", 12, ""))
//         …                                              // an action of the screen's own
//
// Each screen has one for itself. When the screen has gone before the reply comes, nothing more happens.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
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
	void onMypageTop() { open(FooterPageID::home); }
	void onDorveleMapTop() { open(FooterPageID::conquestMap); }
	void onHttpDorveleMapRewardTop() { open(FooterPageID::conquestRewards); }
	void onHttpVoteTop() { open(FooterPageID::voteTop); }
	void onHttpVoteList() { open(FooterPageID::voteList); }
	void onHttpVoteMiddleResult() { open(FooterPageID::voteMiddleResult); }
	void onHttpVoteFinalResult() { open(FooterPageID::voteFinalResult); }
	void onHttpGachaTop() { open(FooterPageID::gachaTop); }
	void onHttpExtraList() { open(FooterPageID::boonWarlords); }
	void onHttpBoxgachaTop() { open(FooterPageID::boxGachaChoice); }
	void onHttpMileTop() { open(FooterPageID::mileTop); }
	void onHttpEventRankingReward() { open(FooterPageID::eventRankingRewards); }
	void onHttpCardPack() { open(FooterPageID::cardPackInfo); }
	void onQuestTop() { open(FooterPageID::questTop); }
	void onHttpMissionTop() { open(FooterPageID::missionTop); }
	void onTransferTop() { open(FooterPageID::transferTop); }
	static void open(int pageID);

	const Action* election_ = nullptr; // waits for the number of the current election
};
