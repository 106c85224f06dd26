// The popularity vote: candidates, votes and results.
#include "tour/Walk.h"

#include "Classes/WithFooterScene/Vote/VoteConfirmDialogLayer.h"
#include "tour/SocialSteps.h"

namespace {

/// While votes are taken, whatever the day.
void openVote(Walk& walk, const std::string& period = R"({"is_middle_period": 1, "is_last_period": 0})")
{
	// Changed before the home page opens, so the client doesn't get to see another period first.
	walk.changeWorld("replies.election/index.reply.event_period", period);
	walk.beginAtHome();
	tapBanner(walk, "VOTE_TOP");
	walk.seePage(FooterPageID::voteTop);
}

void openCandidates(Walk& walk)
{
	walk.tap("btn_vote");
	walk.seePage(FooterPageID::voteList);
}

} // namespace

WALK(Vote, SpendsTickets)
{
	openVote(*this);
	EXPECT_EQ(textOf("number_ticket_1"), "10");
	picture("top");
	openCandidates(*this);
	picture("candidates");
	// Kept as text from the list, to be compared with the same field after the vote.
	const std::string before = textOf("txt_num1");

	tap("img_vote_pnl");
	EXPECT_FALSE(see("btn_vote").isTouchable()) << "no ticket is chosen";
	// The number runs in a circle: from 0 the left button goes to all 10 tickets, and the second
	// tap to 9.
	tap("btn_left");
	tap("btn_left");
	EXPECT_EQ(textOf("dgtxt_tickets"), "9");
	picture("how many");
	tap("btn_vote");
	seeText("投票しました！");
	tap("btn_ok");
	until([&] { return !find<VoteConfirmDialogLayer>(); }, "the list");
	EXPECT_EQ(parseInt(textOf("txt_num1")), parseInt(before) + 9);

	// A long press opens the details, where a short tap opens the vote.
	hold("img_vote_pnl", 1);
	seconds(1);
	picture("details");
	tap("btn_vote");
	EXPECT_EQ(textOf("txt_own"), "1枚");
	// With one ticket left the circle is 0, 1, 0, so two taps end at 0 and a third is needed to
	// choose it.
	tap("btn_right");
	tap("btn_right");
	EXPECT_EQ(textOf("dgtxt_tickets"), "0");
	tap("btn_right");
	tap("btn_vote");
	tap("btn_ok");
	until([&] { return !find<VoteConfirmDialogLayer>(); }, "the list");

	tap("img_vote_pnl");
	picture("without tickets");
	EXPECT_FALSE(see("btn_vote").isTouchable() || see("btn_left").isTouchable());
	tap("btn_back");
	until([&] { return !find<VoteConfirmDialogLayer>(); }, "the list");

	tap("btn_result1");
	seePage(FooterPageID::voteMiddleResult);
	picture("interim");
}

WALK(Vote, MoreThanHeOwnsOrTooLate)
{
	openVote(*this);
	openCandidates(*this);
	tap("img_vote_pnl");
	// One tap to the left from 0 chooses all 10 tickets.
	tap("btn_left");
	// A refusal must leave both sides alone: the tickets stay as they were, and no vote is noted.
	const auto isRefused = [&](std::string_view text, const char* tickets) {
		tap("btn_vote");
		seeText(text);
		tap("btn_ok");
		EXPECT_EQ(getPlayer("pc.item.18"), tickets);
		EXPECT_EQ(getPlayer("notes.votes"), "null");
	};
	// A ticket is taken away behind the client's back. The dialog still offers 10, and the server
	// has to notice.
	changePlayer("pc.item.18", "9");
	isRefused("投票札が足りません。", "9");
	changePlayer("pc.item.18", "10");
	// The vote closes while the dialog is open, so the client can't know it yet. The tickets are
	// restored first, or the other refusal might come instead.
	changeWorld("replies.election/index.reply.event_period.is_last_period", "1");
	isRefused("投票は終了しました。", "10");
	back();
	seconds(1);
	// Two outcomes are right: the list with its dialog, or neither of them. A dialog over another
	// page, or a list that has lost its dialog, fails.
	EXPECT_EQ(getPageID() == FooterPageID::voteList, find<VoteConfirmDialogLayer>() != nullptr) << "not left behind";
	tap("btn_back");
	see("btn_mypage");
}

WALK(Vote, TheListKeepsItsPlace)
{
	openVote(*this);
	openCandidates(*this);
	for (int i = 0; i < 3; ++i)
		drag({6, 150}, {6, 850}, 40);
	seconds(1);
	picture("the last");
	// The first name in view after scrolling stands for the list's position, and must be the same
	// after the vote has refreshed it.
	const std::string first = textOf("txt_name");
	tap("img_vote_pnl", 4);
	tap("btn_right");
	tap("btn_vote");
	seeText("投票しました！");
	picture("voted");
	tap("btn_ok");
	until([&] { return !find<VoteConfirmDialogLayer>(); }, "the list");
	EXPECT_EQ(textOf("txt_name"), first);
}

WALK(Vote, IsOver)
{
	openVote(*this, R"({"is_middle_period": 0, "is_last_period": 1})");
	EXPECT_FALSE(shows("btn_vote") || shows("btn_result"));
	picture("top");
	tap("btn_poll");
	seePage(FooterPageID::voteFinalResult);
	for (int i = 0; i < 2; ++i)
		drag({6, 150}, {6, 850}, 40);
	seconds(1);
	picture("lower ranks");

	back();
	seePage(FooterPageID::voteTop);
	// A successful reply with no ranks in it: the page must open all the same.
	answerNext("getEventResult", R"({"error_code": 0, "event_election_ranking": []})");
	tap("btn_poll");
	seePage(FooterPageID::voteFinalResult);
	picture("empty");
}
