// Ways into the hub's pages by words of the server: actions, and links of the news.
#include "Classes/WithFooterScene/FooterSceneInfomationEventObserver.h"
#include "HubTest.h"
#include "engine/base/Notices.h"

using testing::HasSubstr;

namespace {

// Puts a page that listens for news under a number of its own, so that links can be tested without
// the real home page. The listener is registered only while that page is on the stage.
class LinkTest : public HubTest {
protected:
	/// A page that follows links, as home does.
	class LinkPage : public FooterSceneInfomationEventObserver {
	public:
		void onEnter() override
		{
			FooterSceneInfomationEventObserver::onEnter();
			setInfomationEvent();
		}
		void onExit() override
		{
			FooterSceneInfomationEventObserver::onExit();
			removeInfomationEvent();
		}
		void onFollowLink() override { ++followed; }
		int followed = 0;
	};

	// Only `start` is answered here; the other numbers go to HubTest, which gives a noted page or
	// the game's own.
	Ref<FooterSceneMainLayerBase> makePage(int pageID, WithFooterScene& hub) override
	{
		if (pageID == start)
			return new LinkPage;
		return HubTest::makePage(pageID, hub);
	}

	static constexpr int start = 98;
};

TEST_F(LinkTest, ActionsLeadToPages)
{
	// `paths` lists the expected requests in order, each with a blank after it, as takePaths
	// writes them. `said` must occur in the body of the last request; left empty, it accepts any
	// body.
	struct {
		const char* action;
		int page;
		const char* paths;
		const char* said = "";
	} const cases[]{
	    {"MYPAGE_TOP", home, "top/login "},
	    {"DORVELE_MAP_TOP", map, "Map/index "},
	    {"DORVELE_MAP_REWARD_TOP", mapReward, "Map/index "},
	    {"VOTE_TOP", 131201, "Election/index "},
	    {"VOTE_LIST", 131301, "Election/index Election/getCandidateList ", "id=3"},
	    {"VOTE_MIDDLE_RESULT", 13140102, "Election/getEventMiddleResult ", "id=3"},
	    {"VOTE_FINAL_RESULT", 131401, "Election/getEventResult ", "id=3"},
	    {"GACHA_TOP", gacha, "Gacha/getGachaInfo Gacha/getGachaInfo "},
	    {"EXTRA_LIST", 132000, "card/getExtraEffectiveCards "},
	    {"BOXGACHA_TOP", 20700, "boxGacha/getInfo ", "box_gacha_id=7"},
	    {"MILE_TOP", 111601, "ExchangeMile/index "},
	    {"CARD_PACK", 40201, "Card/getCardPackInfo ", "pack_id=7"},
	    {"QUEST_TOP", quests, "Quest/getQuestList "},
	    {"MISSION_TOP", 111800, "Achievement/index "},
	    {"TRANSFER_TOP", 110910, ""},
	};
	const Ref<SpPageBehavior> behavior = SpPageBehavior::create();
	// One hub serves all the rows, so each action starts from the page that the row before has
	// opened. Opening this page must ask nothing of the server, or the first row would find a
	// request too many.
	open(warlords);
	for (const auto& [action, page, paths, said] : cases) {
		SCOPED_TRACE(action);
		// The two result rows that follow expect id=3 as well, though the action's own number is
		// 7, so they rely on this reply and must stay behind it.
		if (page == 131301) // the reply names the election
			setReply(R"({"error_code": 0, "st": {"event_election_data": {"ID": 3}}})");
		EXPECT_TRUE(behavior->onAction(action, 7, ""));
		ASSERT_TRUE(settle());
		EXPECT_EQ(shownPage(), page);
		std::string body;
		EXPECT_EQ(takePaths(&body), paths);
		EXPECT_THAT(body, HasSubstr(said));
	}
	// Unknown actions are turned down and send no request.
	for (const char* action : {"", "EXCHANGE"})
		EXPECT_FALSE(behavior->onAction(action, 7, ""));
	EXPECT_EQ(takePaths(), "");
}

TEST_F(LinkTest, NewsLeadToPages)
{
	// `reply` is merged into the data pool before the link is followed. What earlier rows merged
	// stays there, so order counts: EXCHANGE without a shop has to come before the row that adds
	// one.
	struct {
		const char* notice;
		int page;
		const char* paths;
		const char* reply = "{}";
		int number = 0;
	} const cases[]{
	    {"GACHA", gacha, "Gacha/getGachaInfo "},
	    {"QUEST", quests, "Quest/getQuestList "},
	    {"QUEST_GAIDEN", quests, "Quest/getQuestList "},
	    {"DATATRANS", 110910, ""},
	    {"PUSHOPTION", 111200, ""},
	    {"UNION", guildWar, "Union/battle/ "},
	    {"CASTLE", castle, "Raid/createRaidIndex "},
	    {"CASTLE_REWARD", 60400, "Raid/rewards ", R"({"is_level_reached": 1, "location_state": 1})"},
	    {"CASTLE_REWARD", castle, "Raid/rewards Raid/createRaidIndex ", R"({"location_state": 0})"},
	    {"SOKKO_REWARD", 80620, "Union/rewards/ "},
	    {"EXCHANGE", start, "exchange/getExchangeMedalShopList "}, // there is no shop
	    {"EXCHANGE", 110810, "exchange/getExchangeMedalShopList exchange/getExchageMedalList ",
	     R"({"medal_shop_list": [{"ID": 5}]})"},
	    {"TOKUSETU", 111400, "SpPage/index ", "{}", 12},
	    {"TOKUSETU", start, ""}, // without its number
	    {"HOROMIK_REWARD", 11400, "Endless/getRewardList ", "{}", 12},
	    {"MILE_TOP", 111601, "ExchangeMile/index "},
	    {"EVENT_MISSION_TOP", 111800, "Achievement/index "},
	    {"LOBI", start, ""}, // before the version file
	};
	for (const auto& [notice, page, paths, reply, number] : cases) {
		SCOPED_TRACE(std::string(notice) + " to " + std::to_string(page));
		// Each row gets a new hub, because the link before may have led away from the page that
		// listens.
		open(start);
		// Drops the requests that opening the page has made.
		takePaths();
		know(reply);
		notices::post(std::string("EVENT_INFO_SHOWPAGE_") + notice, number ? Integer::create(number) : nullptr);
		// A link is followed only after a short moment. Without this wait, settle could return
		// before any request has begun.
		robot.seconds(0.2);
		ASSERT_TRUE(settle());
		EXPECT_EQ(shownPage(), page);
		EXPECT_EQ(takePaths(), paths);
	}
}

TEST_F(LinkTest, ReplyAfterThePageHasGoneOpensNothing)
{
	open(start);
	// The slow reply keeps the request running while the hub is replaced below, so it arrives for
	// a page that is no longer there.
	setReply([](const std::string&) {
		usleep(100'000); // the page goes first
		return makeHttp(seal(R"({"error_code": 0})"));
	});
	notices::post("EVENT_INFO_SHOWPAGE_SOKKO_REWARD");
	ASSERT_TRUE(until([] { return http::getRunningCount() > 0; }));
	robot.show(makeHub()); // another hub
	ASSERT_TRUE(settle());
	EXPECT_EQ(shownPage(), start);

	notices::post("EVENT_INFO_SHOWPAGE_PUSHOPTION");
	hub().setPage(warlords); // within the moment that the news take to close
	ASSERT_TRUE(settle());
	// Gives the delayed link time to act; if it still did, its page would replace this one.
	robot.seconds(0.3);
	EXPECT_EQ(shownPage(), warlords);
}

} // namespace
