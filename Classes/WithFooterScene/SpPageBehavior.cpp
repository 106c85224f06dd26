/*
 * Turns an action name from the server into a page of the hub. onAction looks the name up in a
 * fixed table, sends the row's request if it has one, and gives the row's opening method as the
 * callback, so the page opens when the reply is there. Election actions take a detour: askElection
 * remembers the row and makes sure that the election's number is known before onHttpElection sends
 * the row's own request.
 */
#include "Classes/WithFooterScene/SpPageBehavior.h"

#include "Classes/WithFooterScene/WithFooterScene.h"
#include "model/ElectionData.h"
#include "net/QVAPIHelper.h"

struct SpPageBehavior::Action {
	const char* name;
	void (SpPageBehavior::*open)();
	/// Fetches what the page shows, with the action's number; none for pages that need nothing or fetch it themselves.
	void (*request)(const Callback<>& then, int param) = nullptr;
	/// The number is that of the current election, whatever the server's says.
	bool isAboutElection = false;
};

// For endpoints without a number: the action's number is dropped, and the row fixes the request's
// tag.
template <auto& endpoint, int tag>
static void ask(const Callback<>& then, int)
{
	endpoint(then, {}, tag);
}
// For endpoints that take the action's number first; the tag is 0.
template <auto& endpoint>
static void askWith(const Callback<>& then, int param)
{
	endpoint(param, then, {}, 0);
}

using Self = SpPageBehavior;
using Api = QVAPIHelper;

const SpPageBehavior::Action SpPageBehavior::actions[] = {
    {"MYPAGE_TOP", &Self::onMypageTop},
    {"DORVELE_MAP_TOP", &Self::onDorveleMapTop},
    {"DORVELE_MAP_REWARD_TOP", &Self::onHttpDorveleMapRewardTop, ask<Api::callMapIndex, 0>},
    {"VOTE_TOP", &Self::onHttpVoteTop, ask<Api::callElectionIndex, 0>},
    {"VOTE_LIST", &Self::onHttpVoteList, askWith<Api::callGetCandidateList>, true},
    {"VOTE_MIDDLE_RESULT", &Self::onHttpVoteMiddleResult, askWith<Api::callGetEventMiddleResult>, true},
    {"VOTE_FINAL_RESULT", &Self::onHttpVoteFinalResult, askWith<Api::callGetEventFinalResult>, true},
    {"GACHA_TOP", &Self::onHttpGachaTop, ask<Api::callGachaInfo, -1>},
    {"EXTRA_LIST", &Self::onHttpExtraList, ask<Api::callGetExtraEffectiveCards, 0>},
    {"BOXGACHA_TOP", &Self::onHttpBoxgachaTop, askWith<Api::callBoxGachaInfo>},
    {"MILE_TOP", &Self::onHttpMileTop, ask<Api::callExchangeMileIndex, 0>},
    {"EVENT_RANKING_REWARD", &Self::onHttpEventRankingReward,
     [](const Callback<>& then, int) { Api::callEventQuestRankingRewards(then, {}, 0, -1); }},
    {"CARD_PACK", &Self::onHttpCardPack,
     [](const Callback<>& then, int pack) { Api::callGetCardPackInfo(then, {}, pack, 0); }},
    {"QUEST_TOP", &Self::onQuestTop},
    {"MISSION_TOP", &Self::onHttpMissionTop, ask<Api::callAchievement, -1>},
    {"TRANSFER_TOP", &Self::onTransferTop}};

bool SpPageBehavior::onAction(const std::string& name, int param, const std::string& url)
{
	LOG_INFO("SpPageBehavior::onAction action=%s,param=%d,url=%s", name.c_str(), param, url.c_str());
	for (const Action& action : actions) {
		if (name != action.name)
			continue;
		// Must come before the test for a request, as election rows have one too and would
		// otherwise send the server's number.
		if (action.isAboutElection)
			askElection(action);
		else if (action.request)
			action.request({this, action.open}, param);
		else
			(this->*action.open)();
		return true;
	}
	return false;
}

void SpPageBehavior::askElection(const Action& action)
{
	// Points into the static table, so it stays valid while the reply is awaited.
	election_ = &action;
	// -1 means that no election is known yet. The index is then fetched first, and onHttpElection
	// reads the number again afterwards.
	if (ElectionData::getCurrentElectionID() != -1)
		onHttpElection();
	else
		QVAPIHelper::callElectionIndex({this, &SpPageBehavior::onHttpElection}, {}, 0);
}

void SpPageBehavior::onHttpElection()
{
	election_->request({this, election_->open}, ElectionData::getCurrentElectionID());
}

void SpPageBehavior::open(int pageID)
{
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPage(pageID);
}
