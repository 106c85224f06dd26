// News and help over the hub: what they load, where their links lead, and every way to close them.
#include "Classes/WithFooterScene/Etc/HelpLayer.h"
#include "Classes/WithFooterScene/Etc/InfoProgressLayer.h"
#include "Classes/WithFooterScene/Etc/WebViewManager.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "net/QVDownloadManager.h"
#include "tests/Classes/ToolkitTest.h"
#include "tests/Classes/WithFooterScene/HubTest.h"

using testing::HasSubstr;

namespace {

class InfomationLayerTest : public HubTest {
protected:
	// Order matters here: the help text is written where the help is read from, and the host and
	// the replies are set before the version file is fetched, because that file names the
	// addresses of the server, the files and the news. The player's id and token are made known
	// before the hub opens.
	InfomationLayerTest()
	{
		const std::string help = device::folders::getDownload() + "/webview-inapp/html";
		std::filesystem::create_directories(help);
		files::write(help + "/webview_inapp_help.html", "<p>遊び方</p><p id='CARD_SKILL'>奥義</p>");

		setenv("VELMORA_LOGIN_HOST", server.getUrl("").c_str(), 1);
		setReply([this](const std::string& path) {
			if (path.ends_with("version.json"))
				return makeHttp(R"({"protocol_base_url": ")" + server.getUrl("/game/") +
				                R"(", "download_base_url": ")" + server.getUrl("/files/") +
				                R"(", "android_info_url": ")" + server.getUrl("/news.html") + R"("})");
			if (path.starts_with("/news.html"))
				return makeHttp("<h1>お知らせ</h1><a href='showPage/quest'>出陣</a>");
			return makeHttp("");
		});
		QVDownloadManager::getInstance().startDownloadJson();
		// Both conditions are needed: the last request may have ended while the manager still
		// works on what it got.
		until([] { return http::getRunningCount() == 0 && !QVDownloadManager::getInstance().isRunning(); });
		know(R"({"cookie": {"user_id": "123", "token": "secret"}})");
		open(menu);
		// Drops the requests of the setup, so that a test sees just those of its own page.
		takeRequests();
	}
	// The environment belongs to the whole process, so the host must not outlive this test's
	// server.
	~InfomationLayerTest() override { unsetenv("VELMORA_LOGIN_HOST"); }

	static device::WebPage* getView() { return WebViewManager::getInstance().getWebView(); }
	// The returned reference keeps a page alive after it has closed, so a test can still ask it
	// for isOnStage().
	template <class Page = InfomationLayer>
	Ref<Page> show()
	{
		Ref<Page> page = Page::create();
		page->show();
		return page;
	}
	template <class T>
	static bool isShown()
	{
		return UIWidgetUtil::isExistNode<T>(stage->getRunningScene());
	}
	/// Until the black screen has gone.
	bool waitForPage()
	{
		return until([] { return !isShown<InfoProgressLayer>(); });
	}
};

TEST_F(InfomationLayerTest, LoadsTheNewsOfThisPlayer)
{
	show();
	EXPECT_TRUE(isShown<InfoProgressLayer>());
	ASSERT_TRUE(waitForPage());
	EXPECT_THAT(getView()->getText(), HasSubstr("お知らせ"));
	EXPECT_THAT(takeRequests(), testing::ElementsAre("/news.html?_user_id=123&_token=secret&_appver=1.5.7 "));
	EXPECT_TRUE(robot.log().has("loadurl:"));
	// The token is part of the requested address, so the log may note the loading but not the full
	// query.
	EXPECT_FALSE(robot.log().has("secret"));
}

TEST_F(InfomationLayerTest, FollowsItsLinks)
{
	// An incomplete or unknown message leaves the page open, but an unknown page name behind
	// "showPage/" closes it. Names must match as a whole: "quests" is not "quest", while
	// "quest_gaiden" has its own notice. A number behind the name travels with the notice, and "x"
	// counts as 0.
	struct {
		const char* message;
		const char* notice; // or null: the page stays
		int number = 0;
	} const cases[]{{"showPage/", nullptr},
	                {"browser/", nullptr},
	                {"nonsense", nullptr},
	                {"closeWebView", "EVENT_CLOSE_INFOMATION"},
	                {"openContactUs", "EVENT_CLOSE_INFOMATION"},
	                {"browser/https://example.jp/", "EVENT_CLOSE_INFOMATION"},
	                {"showPage/quest", "EVENT_INFO_SHOWPAGE_QUEST"},
	                {"showPage/quest_gaiden", "EVENT_INFO_SHOWPAGE_QUEST_GAIDEN"},
	                {"showPage/quests", "EVENT_CLOSE_INFOMATION"},
	                {"showPage/MISSION_TOP", "EVENT_INFO_SHOWPAGE_EVENT_MISSION_TOP"},
	                {"showPage/tokusetu/12", "EVENT_INFO_SHOWPAGE_TOKUSETU", 12},
	                {"showPage/tokusetu/x", "EVENT_INFO_SHOWPAGE_TOKUSETU", 0},
	                {"showPage/horomik_reward/7", "EVENT_INFO_SHOWPAGE_HOROMIK_REWARD", 7}};
	std::string opened;
	device::activity::launchUrl.set([&](const std::string& address) { opened += address + " "; });
	for (const auto& [message, notice, number] : cases) {
		SCOPED_TRACE(message);
		const Ref<Listener> listener(new Listener);
		// Where no notice is expected, the test listens for the closing one, to prove that it
		// isn't sent.
		listener->listen({notice ? notice : "EVENT_CLOSE_INFOMATION"});
		const Ref<InfomationLayer> page = show();
		page->callbackFromJS(nullptr, message);
		robot.seconds(0.2);
		EXPECT_EQ(listener->heard, notice ? "0" : "");
		EXPECT_EQ(intOf(listener->object), number);
		EXPECT_EQ(page->isOnStage(), !notice);
		// A page that stayed is closed by hand, so the next case starts without it. The black
		// screen has to go with the page even if nothing had loaded yet.
		if (!notice)
			page->layerclose();
		EXPECT_FALSE(isShown<InfoProgressLayer>());
	}
	// Addresses add up over all cases in their order: the support page from "openContactUs", then
	// the one behind "browser/". The bare "browser/" adds nothing.
	EXPECT_EQ(opened, device::options::supportPage.get() + " https://example.jp/ ");
}

TEST_F(InfomationLayerTest, TakesPressesOnThePageItself)
{
	const Ref<Listener> listener(new Listener);
	// Two names are heard, and the result "0" stands for the first alone: following a link to a
	// page doesn't also send the closing notice.
	listener->listen({"EVENT_INFO_SHOWPAGE_QUEST", "EVENT_CLOSE_INFOMATION"});
	const Ref<InfomationLayer> page = show();
	ASSERT_TRUE(waitForPage());
	EXPECT_TRUE(getView()->follow("出陣"));
	robot.frames(2);
	EXPECT_EQ(listener->heard, "0");
	EXPECT_FALSE(page->isOnStage());
}

TEST_F(InfomationLayerTest, ClosesOnlyItselfWithTheBackKey)
{
	// The key has to work while the black screen is still up as well as on the loaded page. It
	// must not reach the hub below, which would leave the menu or open a dialog, and the hub must
	// have its key back afterwards.
	for (const bool isLoaded : {false, true}) {
		const Ref<InfomationLayer> page = show();
		EXPECT_TRUE(!isLoaded || waitForPage());
		robot.back();
		EXPECT_FALSE(page->isOnStage());
		EXPECT_TRUE(settle());
		EXPECT_EQ(shownPage(), menu);
		EXPECT_FALSE(DialogLayer::isShowedPopup());
		EXPECT_TRUE(WithFooterScene::getBackKeyEnableFlag_Global());
	}
}

TEST_F(InfomationLayerTest, HasACloseButtonBelowTheNews)
{
	const Ref<InfomationLayer> news = show();
	// These points lie left of the button, above it and far up on the page, so they bound the area
	// that closes the news.
	for (const Point beside : {Point{400, 48}, Point{530, 100}, Point{320, 920}}) {
		robot.tap(beside);
		EXPECT_TRUE(news->isOnStage());
	}
	robot.tap({530, 48});
	EXPECT_FALSE(news->isOnStage());

	const Ref<HelpLayer> help = show<HelpLayer>();
	robot.tap({530, 48});
	EXPECT_TRUE(help->isOnStage()) << "the help has the whole screen";
}

TEST_F(InfomationLayerTest, OpensTheHelpInAViewOfItsOwn)
{
	const Ref<InfomationLayer> news = show();
	ASSERT_TRUE(waitForPage());
	// A weak reference doesn't keep the view alive. It turns empty once the news has closed, which
	// proves that the help can't inherit the old view with its address.
	const Weak<device::WebPage> before = getView();
	news->layerclose();
	EXPECT_FALSE(before);

	const Ref<HelpLayer> help = HelpLayer::create();
	// The detail is set before show(), since it becomes part of the address that is loaded.
	help->setDetail("CARD_SKILL");
	help->show();
	ASSERT_TRUE(waitForPage());
	EXPECT_THAT(getView()->getAddress(), testing::EndsWith("/webview_inapp_help.html?show_detail=CARD_SKILL"));
	EXPECT_THAT(getView()->getText(), HasSubstr("遊び方"));
}

} // namespace
