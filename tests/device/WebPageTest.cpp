/*
 * Drives an in-game web page over a stage and checks its loading, scrolling, links, touches and
 * limits, then the layout, address and cleaning helpers on plain strings. The fixture lays a page
 * over a game layer, and both kinds of result land in that layer: messages that the page sends,
 * and touches that the page lets through. Loads and input are worked off while frames run, so the
 * helpers follow each request with frames before a test looks at messages, scroll or captured
 * pixels. Web cases talk to a loopback server whose answers are written in the test.
 */
#include "tests/device/DeviceTest.h"

#include "device/PageAddress.h"
#include "device/PageCleaner.h"
#include "device/PageLayout.h"
#include "device/WebPage.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/net/Http.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "tests/engine/base/Patience.h"
#include "tests/engine/net/LoopbackServer.h"

#include <SDL.h>

namespace device {

using engine::LogCatcher;
using engine::Point;

namespace {

/// The game below the page: hears touches, and what the page says.
class Game : public engine::Layer {
public:
	void onMessage(WebPage*, const std::string& message) { messages.push_back(message); }
	void touchesBegan(engine::Touch&) override { ++touches; }

	std::vector<std::string> messages;
	int touches = 0;
};

} // namespace

class WebPageTest : public DeviceTest {
protected:
	WebPageTest()
	{
		engine::Ref<engine::Scene> scene = engine::Scene::create();
		game->setTouchOneByOne(false);
		game->setTouchEnabled(true);
		scene->addChild(game);
		stage->replaceScene(scene);
		stage->runFrame();
		makePage();
		engine::files::setPackedFolder(std::filesystem::absolute("tests/device"));
	}

	void makePage()
	{
		page = WebPage::create();
		page->setDelegate({game, &Game::onMessage});
		// The last number works as the bottom edge, not as a height: a press at y 950 reaches the
		// game, which a rectangle from 100 on with a height of 900 would have covered.
		page->setRect(0, 100, 640, 900);
		page->setVisible(true);
	}

	// Runs frames until the page is done or patience runs out, so that a hanging page fails the
	// test's expectations instead of stopping the run. The sleep gives running requests time
	// without spinning. One more frame follows the end of loading.
	void load(const std::string& address)
	{
		page->load(address);
		for (const Patience patience; patience && page->isLoading();) {
			stage->runFrame();
			if (engine::http::getRunningCount())
				std::this_thread::sleep_for(std::chrono::milliseconds(5));
		}
		stage->runFrame();
	}

	// Written under the download folder because file addresses there are shown, while one in
	// another folder ends in the error page.
	void loadText(const std::string& html)
	{
		engine::files::write(folders::getDownload() + "/page.html", html);
		load("file://" + folders::getDownload() + "/page.html");
	}

	/// The mouse, in pixels from the window's top left.
	void mouse(unsigned type, int x, int y)
	{
		SDL_Event event{};
		event.type = type;
		if (type == SDL_MOUSEMOTION) {
			event.motion.x = x, event.motion.y = y;
		} else {
			event.button.button = SDL_BUTTON_LEFT;
			event.button.x = x, event.button.y = y;
		}
		SDL_PushEvent(&event);
		stage->runFrame();
	}
	void tap(int x, int y)
	{
		mouse(SDL_MOUSEBUTTONDOWN, x, y);
		mouse(SDL_MOUSEBUTTONUP, x, y);
	}

	// The order matters: members are built from top to bottom and before the constructor's body,
	// so the stage is open when the scene and page are made. They go in reverse, so page and game
	// are released before the stage.
	const std::unique_ptr<engine::Stage> stage = engine::Stage::open(engine::Stage::hidden());
	const engine::Ref<Game> game{new Game};
	engine::Ref<WebPage> page;
	const std::string sample = "file://" + std::filesystem::absolute(data).native() + "page.html";
};

TEST_F(WebPageTest, ShowsAPageAndTellsItsWay)
{
	page->load(sample);
	EXPECT_TRUE(game->messages.empty());
	// The first request told nothing by itself. This second one replaces it before a frame has
	// run, so one pair of messages is heard, not two.
	load(sample);
	EXPECT_EQ(game->messages, (std::vector<std::string>{"onPageLoadStart", "onPageFinished"}));

	const std::string text = page->getText();
	EXPECT_TRUE(text.starts_with("最新のお知らせ 2016/04/28"));
	EXPECT_EQ(text.find("これは出ない"), text.npos); // written by a script

	const engine::Image picture = stage->capture();
	EXPECT_EQ(picture.at(320, 50), (engine::Image::Pixel{0, 0, 0, 255})); // above the rectangle
	EXPECT_GT(picture.at(5, 110).r, 240);
	page->setVisible(false);
	stage->runFrame();
	EXPECT_EQ(stage->capture().at(5, 110).r, 0);
}

TEST_F(WebPageTest, ScrollsToTheDetailThatTheAddressNames)
{
	load(sample);
	EXPECT_EQ(page->getScroll(), 0);
	load(sample + "?show_detail=REWARDS");
	const float rewards = page->getScroll();
	EXPECT_GT(rewards, 300);
	load(sample + "?a=b&show_detail=CARD_SKILL");
	EXPECT_GT(page->getScroll(), rewards + 100);
	// The quote and bracket would end an attribute selector if the name were pasted into one. Here
	// they belong to a name without an element, and the page stays at its top.
	load(sample + "?show_detail=MISSING\"]");
	EXPECT_EQ(page->getScroll(), 0);
}

TEST_F(WebPageTest, SendsMessagesAndFollowsLinks)
{
	load(sample);
	game->messages.clear();
	for (const char* message : {"showPage/quest", "showPage/gacha", "closeWebView", "browser/https://example.com/"}) {
		EXPECT_TRUE(page->follow(message));
		EXPECT_EQ(game->messages.back(), message);
	}
	EXPECT_FALSE(page->follow("missing"));
	EXPECT_FALSE(page->isLoading());

	EXPECT_TRUE(page->follow("べつのページ"));
	load(page->getAddress());
	EXPECT_TRUE(page->getAddress().ends_with("/other.html#LOWER"));
	EXPECT_GT(page->getScroll(), 700);

	// Out of its folder, and into scripts, a page doesn't lead.
	const std::string address = page->getAddress();
	const LogCatcher log;
	// True means that the page has such a link, not that it went there, so the unchanged address
	// is the real check.
	EXPECT_TRUE(page->follow("/etc/hostname"));
	EXPECT_TRUE(page->follow("javascript:alert(1)"));
	EXPECT_EQ(page->getAddress(), address);
}

TEST_F(WebPageTest, TakesPressesInsideItsRectangleOnly)
{
	loadText("<body style='margin:0'><a href='showPage/quest'><div style='height:100px'>x</div></a>"
	         "<div style='height:3000px'></div>");
	game->messages.clear();

	tap(320, 150);
	EXPECT_EQ(game->messages, std::vector<std::string>{"showPage/quest"});
	EXPECT_EQ(game->touches, 0);
	tap(320, 950);
	EXPECT_EQ(game->touches, 1);

	// A press that moves is a drag, follows no link, and stays the page's own beyond its edge.
	mouse(SDL_MOUSEBUTTONDOWN, 320, 190);
	// The press at 190 is still on the link, which ends at 200. Moving up to 110 scrolls by 190 -
	// 110 = 80; going on to 40, above the rectangle, gives 190 - 40 = 150.
	mouse(SDL_MOUSEMOTION, 320, 110);
	EXPECT_EQ(page->getScroll(), 80);
	mouse(SDL_MOUSEMOTION, 320, 40);
	mouse(SDL_MOUSEBUTTONUP, 320, 40);
	EXPECT_GE(page->getScroll(), 150);
	EXPECT_EQ(game->messages.size(), 1u);
	EXPECT_EQ(game->touches, 1);

	SDL_Event wheel{};
	wheel.type = SDL_MOUSEWHEEL;
	wheel.wheel.mouseX = wheel.wheel.mouseY = 300;
	wheel.wheel.preciseY = float(wheel.wheel.y = 100);
	SDL_PushEvent(&wheel);
	stage->runFrame();
	EXPECT_EQ(page->getScroll(), 0);

	page->setVisible(false);
	tap(320, 150);
	EXPECT_EQ(game->touches, 2);
}

TEST_F(WebPageTest, ADoubleTapIsNotForWhatItsFirstHalfOpenedOrUncovered)
{
	loadText("<body style='margin:0'><a href='showPage/quest'><div style='height:100px'>x</div></a>"
	         "<a href='showPage/gacha'><div style='height:100px'>x</div></a>");
	game->messages.clear();
	stage->guardDoubleTaps(true);
	page->setVisible(false);
	tap(320, 150);
	// The tap before went to the game under the hidden page. The page now lies over the same spot,
	// and a quick second tap there must not press its link.
	page->setVisible(true);
	tap(320, 150);
	EXPECT_TRUE(game->messages.empty());
	tap(320, 250);
	tap(320, 150);
	EXPECT_EQ(game->messages, (std::vector<std::string>{"showPage/gacha", "showPage/quest"})) << "quick, but elsewhere";

	page->setVisible(false);
	tap(320, 150);
	// Still the one touch from the start: this tap quickly followed the one that pressed the quest
	// link at the same spot. The long frame then outlasts the guard.
	EXPECT_EQ(game->touches, 1);
	stage->runFrame(1);
	tap(320, 150);
	EXPECT_EQ(game->touches, 2);
}

TEST_F(WebPageTest, BearsItsEndInItsOwnMessage)
{
	struct Closer : engine::Object {
		engine::Ref<WebPage>* page;
		void onMessage(WebPage*, const std::string&) { *page = nullptr; }
	};
	const engine::Ref<Closer> closer(new Closer);
	closer->page = &page;
	loadText("<body style='margin:0'><a href='closeWebView'><div style='height:100px'>x</div></a>");
	// The closer must come after the loading: the page's start message would otherwise clear the
	// reference, and load() would go on using an empty one.
	page->setDelegate({closer, &Closer::onMessage});
	tap(320, 150);
	EXPECT_FALSE(page);

	makePage();
	page->setDelegate(nullptr);
	game->messages.clear();
	load(sample);
	EXPECT_TRUE(game->messages.empty());
}

TEST_F(WebPageTest, SaysFinishedAlsoForWhatCannotBeShown)
{
	engine::files::write(folder + "/private/key", "the key");
	for (const std::string& address :
	     {"file://" + folder + "/private/key", "file://" + folders::getDownload() + "/../private/key",
	      "file://" + folders::getDownload() + "/missing.html?_token=secret", std::string("ftp://x/y"),
	      std::string("http://127.0.0.1:1/"), std::string()}) {
		// A fresh catcher for each address, so the check that the query's value stays out of the
		// log sees this load alone.
		const LogCatcher log;
		game->messages.clear();
		load(address);
		EXPECT_EQ(game->messages, (std::vector<std::string>{"onPageLoadStart", "onPageFinished"})) << address;
		EXPECT_TRUE(page->getText().starts_with("ページを表示できません"));
		EXPECT_FALSE(log.has("secret"));
	}
}

TEST_F(WebPageTest, LoadsFromTheWebWithPicturesAndStyles)
{
	const std::string picture = *engine::files::read(std::string(data) + "sun.png");
	const LoopbackServer server([&](const std::string& request) -> std::string {
		// Takes the path out of the request line: in "GET /moved HTTP/1.1" the next space is at
		// position 10, and 10 - 4 = 6 characters give "/moved".
		const std::string ok = "HTTP/1.1 200 OK\r\n\r\n", path = request.substr(4, request.find(' ', 4) - 4);
		if (path == "/news/index?_user_id=42&show_detail=K")
			return ok + "<link rel=stylesheet href='../look.css'><p>user</p><img src=sun.png>"
			            "<img src='file:///x.png'><h1 id=K>end</h1>";
		if (path.ends_with("/look.css")) // names itself
			return ok + "@import url(look.css); body { background-color: #0000ff } #K { margin-top: 2000px }";
		if (path == "/moved")
			return "HTTP/1.1 302 Found\r\nLocation: /news/index?_user_id=42&show_detail=K\r\n\r\n";
		if (path == "/news/sun.png")
			return ok + picture;
		return "HTTP/1.1 503 Closed\r\n\r\n<h1>メンテナンス中</h1>";
	});

	load(server.getUrl("/news/index?_user_id=42&show_detail=K"));
	EXPECT_EQ(page->getText(), "user end");
	EXPECT_GT(page->getScroll(), 1000);
	EXPECT_EQ(stage->capture().at(5, 800), (engine::Image::Pixel{0, 0, 255, 255}));
	// Resolved against /moved, sun.png would be /sun.png, which this server answers with 503;
	// beside the address that the redirect led to, it is /news/sun.png.
	load(server.getUrl("/moved")); // the picture lies beside the page, not beside this address
	const auto isSunSeen = [&] {
		stage->runFrame();
		std::this_thread::sleep_for(std::chrono::milliseconds(5));
		const engine::Image seen = stage->capture();
		for (int y = 100; y < 300; ++y)
			if (seen.at(56, y) == engine::Image::Pixel{208, 48, 32, 255})
				return true;
		return false;
	};
	const Patience patience;
	while (patience && !isSunSeen())
		continue;
	EXPECT_TRUE(patience);

	load(server.getUrl("/down"));
	EXPECT_EQ(page->getText(), "メンテナンス中");
}

TEST_F(WebPageTest, KeepsItsPlacesWhenAPictureComes)
{
	// Atomic, because the server's handler reads it from another thread, and declared before the
	// server so that it outlives the handler.
	std::atomic<bool> isAwaited = true;
	const LoopbackServer server([&](const std::string& request) -> std::string {
		const std::string ok = "HTTP/1.1 200 OK\r\n\r\n";
		if (!request.starts_with("GET /sun.png"))
			return ok + "<li style='max-width:200px'><p>a</p></li><div id=K>b</div>"
			            "<img src=sun.png width=9 height=9><p style='height:2000px'>";
		while (isAwaited)
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		return ok + *engine::files::read(std::string(data) + "sun.png");
	});
	page->load(server.getUrl("/?show_detail=K"));
	for (const Patience patience; patience && page->getScroll() == 0;)
		stage->runFrame();
	// The place is found while the picture is still held back. A failed EXPECT goes on and
	// releases the handler below; an ASSERT would return with it still waiting.
	const float scroll = page->getScroll();
	EXPECT_GT(scroll, 0);
	isAwaited = false;
	for (const Patience patience; patience && engine::http::getRunningCount();)
		stage->runFrame();
	stage->runFrame(1);
	stage->runFrame(1);
	EXPECT_EQ(page->getScroll(), scroll);
}

TEST(PageLayout, SetsBreaksAndTablesInRows)
{
	const PageLayout layout(
	    PageCleaner::clean("<a href=a>a</a><br><a href=b>b</a><br><br><a href=c>c</a><table><caption><a href=d>d</a>"
	                       "<br>x<br>x<br>x</caption><thead><tr><th><a href=e>e</a><tbody><tr><td><a href=f>f</a>"
	                       "</table><a href=g>g</a>"),
	    640, 800, {});
	std::vector<float> tops;
	for (const PageLayout::Link& link : layout.getLinks())
		tops.push_back(link.places.at(0).y);
	ASSERT_EQ(tops.size(), 7u);
	EXPECT_EQ(tops[2] - tops[1], 2 * (tops[1] - tops[0]));
	// Growing tops put the caption's link above the head row, that above the body row, and the
	// link after the table below them, though no row or cell is closed.
	for (std::size_t i = 1; i < tops.size(); ++i)
		EXPECT_GT(tops[i], tops[i - 1]) << i;
}

TEST(PageAddress, ResolvesWhatAPageNames)
{
	// Each row is base, name and result. A name that starts with ? keeps the base's path, one with
	// # its query as well. In the row with ?x=/y, the slash in the query must not count as the end
	// of a folder.
	const std::tuple<const char*, const char*, const char*> cases[] = {
	    {"http://h.x/a/b?c=1", "d.png", "http://h.x/a/d.png"},
	    {"http://h.x/a/b?c=1", "/d?e#f", "http://h.x/d?e#f"},
	    {"http://h.x/a/b?c=1#d", "#e", "http://h.x/a/b?c=1#e"},
	    {"http://h.x/a/b?c=1", "?e=2", "http://h.x/a/b?e=2"},
	    {"http://h.x", "d.png", "http://h.x/d.png"},
	    {"https://h.x/a/", "//o.y/z", "https://o.y/z"},
	    {"http://h.x/a/b", "https://o.y/z", "https://o.y/z"},
	    {"file:///a/b/c.html?x=/y", "d e.png", "file:///a/b/d e.png"},
	    {"file:///a/b/c.html", "/etc/x", "file:///etc/x"},
	    {"", "", ""},
	};
	for (const auto& [base, named, whole] : cases)
		EXPECT_EQ(pageAddress::resolve(base, named), whole);
	EXPECT_TRUE(pageAddress::isBelow("/a/b/../b/c", "/a/b"));
	EXPECT_FALSE(pageAddress::isBelow("/a/b/../c", "/a/b"));
	EXPECT_FALSE(pageAddress::isBelow("/a/bc", "/a/b"));
	EXPECT_EQ(pageAddress::getPlace("file:///x?a=b&show_detail=%E3%81%82&c=d#e"), "あ");
}

TEST(PageCleaner, KeepsTextAndLinksAndNothingElse)
{
	// Each row is input and expected output. Numbers are capped, so a colspan of 99999 becomes 20,
	// and a selector that isn't kept leaves its neighbour p in the same list standing.
	const std::pair<const char*, const char*> cases[] = {
	    {"<p>a<p>b", "<p>a</p><p>b</p>"},
	    {"<SCRIPT>x < y</Script>a<!-- <b> -->b<?x?>", "ab"},
	    {"<a href='x\"y' onclick=z>1 < 2</a>", "<a href=\"x&quot;y\">1 &lt; 2</a>"},
	    {"<b>a<i>b</b>c", "<b>a<i>b</i></b>c"},
	    {"</div>a<unknown>b</unknown>", "ab"},
	    {"<table><tr><td colspan=99999>a<td>b<tr><td>c</div></table>",
	     "<table><tr><td colspan=\"20\">a</td><td>b</td></tr><tr><td>c</td></tr></table>"},
	    {"<style>a > b {color: red}</style><style>cut", "<style>a > b{color:red}</style><style></style>"},
	    {"<p style='display:table-cell; --a:var(--a); color:var(--a); MARGIN: 0 auto'>",
	     "<p style=\"margin:0 auto\"></p>"},
	    {"<style>a b c d, a[b], a ~ b, p {top: 0; width: 1px} @font-face {a {}} @media screen {i {float: left}}",
	     "<style>p{width:1px}@media screen{i{float:left}}</style>"},
	    {"<ol start=2147483647>", "<ol start=\"9999\"></ol>"},
	    {"<img src=a.png", "<img src=\"a.png\">"},
	    {"<", "&lt;"},
	};
	for (const auto& [html, clean] : cases)
		EXPECT_EQ(PageCleaner::clean(html), clean) << html;
	// The length is given because a plain C string would end at the zero byte: 12 characters stand
	// before it and 10 after, 23 in all.
	EXPECT_EQ(PageCleaner::clean(std::string("<style></sty\0le><frame>", 23)), "<style></style>");
	// mostWords bounds characters here, not words: an input ten characters longer comes back with
	// exactly that many.
	EXPECT_EQ(PageCleaner::clean(std::string(PageCleaner::mostWords + 9, ' ') + "x").size(), PageCleaner::mostWords);
}

TEST_F(WebPageTest, BearsHostilePages)
{
	const auto repeat = [](const std::string& text, int count) {
		std::string all;
		for (int i = 0; i < count; ++i)
			all += text;
		return all;
	};
	std::string formats;
	for (int i = 0; i < 3000; ++i)
		formats += "<b id=" + std::to_string(i) + "><p>";
	// Checks that each page ends its loading within load()'s patience, not how it looks. Plain
	// literals are wrapped in std::string because the braced list needs one element type.
	for (const std::string& html :
	     {repeat("<div>", 100000), repeat("<b><i>", 50000) + repeat("</b>", 50000), formats,
	      "<table>" + repeat("<tr><td rowspan=1000000 colspan=1000000>x", 300),
	      std::string("<p style='font-size:99999999px;margin:-2147483648px;width:1e30px'>x"),
	      repeat("<table><tr><td>", 40) + "x", repeat("長", 100000), std::string("<html style='display:table-cell'>x"),
	      std::string("<style>*{display:table-row} html{display:inline}</style><p>x"),
	      std::string("<p style='--a:var(--a);color:var(--a)'>x"),
	      "<style>b " + repeat("div ", 20) + "{color:red}</style>" + repeat("<div>", 55) + "x",
	      repeat("<div style='float:left'>x", 40), "<style>*{display:inline-block}</style>" + repeat("<div>x", 40),
	      "<style>p{border:1px dotted red;width:9999px;height:9999px}</style>" + repeat("<p>", 7000),
	      std::string("<style>html{display:none !important}</style>x"),
	      std::string("<img style='clear:both' width=9 height=9>a b c<p style='float:left;width:560px'>x")}) {
		loadText(html);
		EXPECT_FALSE(page->isLoading());
	}
}

TEST_F(WebPageTest, GivesUpAPageThatTakesTooLong)
{
	const auto repeat = [](const std::string& text, int count) {
		std::string all;
		for (int i = 0; i < count; ++i)
			all += text;
		return all;
	};
	for (const std::string& html :
	     {repeat("<table><tr><td>", 6) + repeat("a ", 30000), repeat("<div style='float:left'>x</div>", 7900)}) {
		const LogCatcher log;
		loadText(html);
		EXPECT_TRUE(page->getText().starts_with("ページを表示できません"));
		EXPECT_EQ(log.getLines().size(), 1u);
	}

	// One whose parts all lie above each other is soon set, but never drawn to its end.
	const std::string layer = "<p style='height:900px;margin:0 0 -900px 0;background:#ff0000'>x";
	// A height of 900 and a lower margin of -900 cancel out, so all 201 layers begin at the same
	// place and the blue one comes last. Red at the end means that drawing stopped before it.
	loadText(repeat(layer, 200) + engine::replaceAll(layer, "#ff0000", "#0000ff"));
	EXPECT_EQ(stage->capture().at(320, 800), (engine::Image::Pixel{255, 0, 0, 255}));
}

} // namespace device
