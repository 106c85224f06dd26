// The popularity vote: candidates, votes and results.
#include "tour/Walk.h"

#include "Classes/WithFooterScene/Vote/VoteConfirmDialogLayer.h"
#include "tour/SocialSteps.h"

namespace {

void openVote(Walk& walk)
{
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
	const std::string before = textOf("txt_num1");

	tap("img_vote_pnl");
	tap("btn_vote");
	EXPECT_FALSE(showsText("投票完了")) << "no ticket is chosen";
	tap("btn_left");
	tap("btn_left");
	EXPECT_EQ(textOf("dgtxt_tickets"), "9");
	picture("how many");
	tap("btn_vote");
	seeText("投票しました！");
	tap("btn_ok");
	until([&] { return !find<VoteConfirmDialogLayer>(); }, "the list");
	EXPECT_NE(textOf("txt_num1"), before);

	hold("img_vote_pnl", 1);
	seconds(1);
	picture("details");
	tap("btn_vote");
	EXPECT_EQ(textOf("txt_own"), "1枚");
	tap("btn_right");
	tap("btn_right");
	EXPECT_EQ(textOf("dgtxt_tickets"), "0");
	tap("btn_back");
	until([&] { return !find<VoteConfirmDialogLayer>(); }, "the list");

	tap("btn_result1");
	seePage(FooterPageID::voteMiddleResult);
	picture("interim");
}

WALK(Vote, MoreThanHeOwns)
{
	openVote(*this);
	openCandidates(*this);
	changePlayer("pc.item", "{}");
	tap("img_vote_pnl");
	tap("btn_left");
	tap("btn_vote");
	see("btn_ok");
	EXPECT_FALSE(showsText("投票完了"));
	EXPECT_EQ(getPlayer("notes.votes").find("10"), std::string::npos);
}

WALK(Vote, IsOver)
{
	changeWorld("replies.election/index.reply.event_period", R"({"is_middle_period": 0, "is_last_period": 1})");
	openVote(*this);
	EXPECT_FALSE(shows("btn_vote") || shows("btn_result"));
	picture("top");
	tap("btn_poll");
	seePage(FooterPageID::voteFinalResult);
	for (int i = 0; i < 2; ++i)
		drag({6, 150}, {6, 850}, 40);
	seconds(1);
	picture("lower ranks");

	openPage(FooterPageID::voteTop);
	answerNext("getEventResult", R"({"error_code": 0, "event_election_ranking": []})");
	tap("btn_poll");
	seePage(FooterPageID::voteFinalResult);
	picture("empty");
}
