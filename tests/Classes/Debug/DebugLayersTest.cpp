// The developers' screens: the data pool's browser, the list of tests, the automatic taps.
#include "Classes/Debug/DebugConnectSettingLayer.h"
#include "Classes/Debug/DebugSettingLayer.h"
#include "Classes/Debug/DebugTestLayer.h"
#include "Classes/Debug/DictionaryLogLayer.h"
#include "Classes/Debug/QVAutoTestManager.h"
#include "net/ImageDownloadManager.h"
#include "net/QVAPIHelper.h"
#include "tests/Classes/ToolkitTest.h"
#include "tests/Classes/WithFooterScene/HubTest.h"

namespace {

using testing::HasSubstr;

// The layer under test lies over one that counts touches, so a count of 0 at the end shows that
// the tested layer let nothing through.
class DebugLayersTest : public HubTest {
protected:
	/// Shows it alone, over something that would notice a touch.
	void showOver(const Ref<Layer>& layer)
	{
		const Ref<Scene> scene = Scene::create();
		// Without this the count could stay 0 even if touches fell through, and the checks on it
		// would prove nothing.
		below->setTouchEnabled(true);
		scene->addChild(below);
		scene->addChild(layer);
		robot.show(scene);
	}
	class Below : public Layer {
	public:
		void touchesBegan(Touch&) override { ++touches; }
		int touches = 0;
	};
	const Ref<Below> below{new Below};
};

TEST_F(DebugLayersTest, BrowsesATree)
{
	know(R"({"list": [], "pc": {"name": "焔政", "items": [5, {"a": 1}]}})");
	const Ref<DictionaryLogLayer> log = DictionaryLogLayer::create(dataPool().getPoolDictionary());
	showOver(log);
	// Rows are 106 high and start at y 860, so row 0 is hit at 810 and row 1 at 704.
	const auto tapRow = [&](int row) { robot.tap({320, 860 - 106 * float(row) - 50}); };
	// Answers getCount() for a key that is not listed, so a result below it means that the row is
	// there.
	const auto findRow = [&](std::string_view key) {
		int row = 0;
		while (row < log->getCount() && log->getKey(row) != key)
			++row;
		return row;
	};
	const Point back{60, 930}, close{600, 930};

	const int all = log->getCount();
	robot.tap(back);
	EXPECT_EQ(log->getCount(), all) << "the root has nothing around it";
	tapRow(findRow("pc"));
	const int items = findRow("items");
	ASSERT_LT(items, log->getCount());
	tapRow(findRow("name"));
	EXPECT_EQ(findRow("items"), items) << "a leaf";
	tapRow(items);
	// An array's entries are listed under their index: row 0 holds the 5, row 1 the dictionary
	// with "a".
	EXPECT_EQ(log->getCount(), 2);
	EXPECT_EQ(log->getKey(1), "1");
	EXPECT_EQ(intOf(log->getValue(0)), 5);
	dataPool().getPoolDictionary()->remove("pc"); // what is shown lives on
	tapRow(1);
	EXPECT_EQ(log->getKey(0), "a");
	// Three levels up: from the dictionary with "a" to items, to pc, to the root. The root is
	// listed anew there and has one row less, as pc was removed meanwhile.
	for (int i = 0; i < 3; ++i)
		robot.tap(back);
	EXPECT_EQ(log->getCount(), all - 1);
	EXPECT_EQ(below->touches, 0);
	robot.tap(close);
	EXPECT_FALSE(log->isOnStage());
}

TEST_F(DebugLayersTest, TriesRequestsAndPictures)
{
	const Ref<DebugTestLayer> tests = DebugTestLayer::create();
	showOver(tests);
	const auto getStatus = [&] { return as<Label>(tests->getChildren().back())->getText(); };
	EXPECT_EQ(getStatus(), "1=☓2=☓3=☓4=☓5=☓6=☓");
	// The second mark turns without a tap, so the layer looks for the files again while it is
	// shown.
	files::write(device::folders::getDownload() + "/img/c/adv/2.png", "x");
	robot.frames();
	EXPECT_EQ(getStatus(), "1=☓2=○3=☓4=☓5=☓6=☓");
	ImageDownloadManager::getInstance().forgetFiles();

	// This list starts 100 higher than the browser's: row 0 is hit at y 910, row 1 at 804.
	const auto tapRow = [&](int row) { robot.tap({320, 960 - 106 * float(row) - 50}); };
	tapRow(1);
	// The request has to end before its path is looked up; until() keeps the frames running
	// meanwhile.
	ASSERT_TRUE(until([] { return http::getRunningCount() == 0; }));
	EXPECT_THAT(takePaths(), HasSubstr("login/createSession"));
	EXPECT_EQ(below->touches, 0);
	tapRow(0);
	EXPECT_FALSE(tests->isOnStage());
}

TEST_F(DebugLayersTest, TapsByItself)
{
	open(home);
	const Ref<DebugSettingLayer> settings = DebugSettingLayer::create();
	// Relies on the status label being the last of the children.
	const auto getStatus = [&] { return as<Label>(settings->getChildren().back())->getText(); };
	settings->show();
	robot.frames();
	const Point footerTest{320, 640}, enduranceTest{320, 560}, close{320, 880};
	robot.tap(footerTest);
	EXPECT_EQ(getStatus(), "test") << "there is no tester";
	{
		// Creating the tester makes it the shared instance, and this reference keeps it alive:
		// after the block getInstance() answers null again.
		const Ref<QVAutoTestManager> tester = QVAutoTestManager::create();
		EXPECT_EQ(QVAutoTestManager::getInstance(), tester.get());
		robot.tap(footerTest);
		EXPECT_EQ(getStatus(), "footer武将ON");
		robot.tap(close);
		EXPECT_FALSE(settings->isOnStage());
		// Nothing is tapped here by the robot: the tester presses the footer's button while
		// until() runs the frames.
		ASSERT_TRUE(until([&] { return shownPage() == warlords; })) << "the footer's button for warlords";
	}
	EXPECT_FALSE(QVAutoTestManager::getInstance());

	files::write(device::folders::getDownload() + "/jsondata/init_datapool.json", "{}");
	settings->show();
	robot.frames();
	robot.tap(enduranceTest);
	robot.frames(3);
	EXPECT_THAT(getStatus(), testing::StartsWith("DP耐久テスト実行中 "));
	EXPECT_TRUE(dataPool().getPoolDictionary()->has("st"));
}

TEST_F(DebugLayersTest, OffersServers)
{
	const Ref<Listener> listener(new Listener);
	// The listener writes down the place of each name that it hears, so "0" means that this one
	// notice came exactly once.
	listener->listen({"EVENT_DEBUG_CONNECT_SETTEDURL"});
	const Ref<DebugConnectSettingLayer> servers = DebugConnectSettingLayer::create();
	servers->setView(1);
	showOver(servers);
	robot.tap({300, 880});
	EXPECT_EQ(listener->heard, "0");
	EXPECT_FALSE(servers->isOnStage());
}

TEST_F(DebugLayersTest, OpensAPageWithACannedReply)
{
	files::setPackedFolder("content/packed");
	open(menu);
	constexpr int presents = 21, missing = 99;
	// The number without a reply goes first, while the menu is shown. After the other call the
	// page would already be warlords, and a wrong change to it could not be noticed.
	QVAPIHelper::callDummyAndSetPage(missing, hub().getPage(), warlords, nullptr);
	robot.seconds(1.5);
	EXPECT_TRUE(settle());
	EXPECT_EQ(shownPage(), menu);
	QVAPIHelper::callDummyAndSetPage(presents, hub().getPage(), warlords, nullptr);
	robot.seconds(1.5);
	EXPECT_TRUE(settle());
	EXPECT_EQ(shownPage(), warlords);
	EXPECT_TRUE(dataPool().getPoolDictionary()->has("present"));
}

} // namespace
