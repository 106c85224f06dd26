// From a fresh install to the hub, against the local server and the whole sample world.
#include "Classes/GameApplication.h"
#include "Classes/GameScreens.h"
#include "Classes/SceneController.h"
#include "Classes/Tour.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Widgets.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "net/QVDownloadManager.h"
#include "server/LocalServer.h"
#include "sound/SoundManager.h"
#include "tests/device/DeviceTest.h"

#include <gmock/gmock.h>

using server::Trouble;
using testing::Contains;
using testing::IsSubsetOf;

namespace {

// The stage and the local server are made once for all tests here, while the application and the
// tour are new for each. What the game keeps in process-wide objects therefore has to be reset
// between tests.
class BootTest : public device::DeviceTest {
protected:
	static void SetUpTestSuite()
	{
		const std::string content = std::filesystem::read_symlink("/proc/self/exe").parent_path().string() + "/content";
		files::setPackedFolder(content + "/packed");
		stage = Stage::open(Stage::hidden());
		localServer = std::make_unique<server::LocalServer>();
		ASSERT_TRUE(localServer->start({.content = content}));
		// The address is asked for after the start has succeeded.
		GameApplication::setServer(localServer->getAddress());
	}
	static void TearDownTestSuite()
	{
		// Requests are stopped while the server still exists.
		http::stop();
		stage = nullptr;
		localServer = nullptr;
	}

	BootTest()
	{
		// Folders, settings and data pool are put in order before the launch, so that the game
		// starts without what the test before left in memory.
		device::folders::open();
		settings::reload();
		QVDataPool::getInstance().clear();
		application.applicationDidFinishLaunching();
		stage->runFrame();
	}
	~BootTest() override
	{
		// Troubles that weren't used up would otherwise hit the next test.
		localServer->cure();
		QVDownloadManager::getInstance().stop();
		http::stop();
		SoundManager::sharedInstance()->release();
		// An empty scene takes the place of the last one, and a frame is run with it. This body
		// comes before the members' destructors, so the application and the tour still exist
		// meanwhile.
		stage->replaceScene(Scene::create());
		stage->runFrame();
		Screens::set(nullptr);
	}

	/// A dialog with this title has opened; then its button is pressed.
	bool answer(std::string_view title, const char* button)
	{
		const auto* const shown = as<TextWidget>(tour.getRobot().find("txt_title"));
		// Returns at once when another dialog or none is open, so it can be asked in every frame.
		if (!shown || shown->getText() != title)
			return false;
		tour.getRobot().seconds(0.5); // it grows in
		EXPECT_TRUE(tour.getRobot().tap(button));
		tour.getRobot().seconds(0.5);
		return true;
	}
	bool waitFor(const char* widget)
	{
		return tour.until([&] { return tour.getRobot().find(widget) != nullptr; });
	}

	static inline std::unique_ptr<Stage> stage;
	static inline std::unique_ptr<server::LocalServer> localServer;
	GameApplication application;
	Tour tour;
};

TEST_F(BootTest, LeadsANewPlayerToTheHubWithTheBackKeyPressedAllTheTime)
{
	std::vector<std::string> places; // where it had an effect: it asks whether to end the game
	tour.onFrame = [&] {
		tour.getRobot().back();
		// A place is noted again only after another one came between, however often the dialog
		// opens there.
		if (answer("アプリ終了", "btn_no") && (places.empty() || places.back() != tour.getPlace()))
			places.push_back(tour.getPlace());
	};
	ASSERT_TRUE(tour.run()) << tour.getPlace();
	// The back key may ask this on the title screens and nowhere else on the way. The line below
	// makes sure that it did ask.
	EXPECT_THAT(places, IsSubsetOf({"title of a new player", "title"}));
	EXPECT_THAT(places, Contains("title"));
	EXPECT_TRUE(readUUID());
	EXPECT_TRUE(QVDownloadManager::getInstance().hasMovieFile());
	EXPECT_EQ(QVDownloadManager::getInstance().getDownloadCount(), 0);

	// The pages are visited without the back key, which would interfere with them.
	tour.onFrame = nullptr;
	EXPECT_TRUE(tour.visitPages()) << tour.getPlace();
}

TEST_F(BootTest, GoesOnWhenTheServerWasAwayAtAnyStep)
{
	for (const char* const place :
	     {"version.json", "dllist.txt", "mainvisuals.json", "opening.mp4", "startTutorial", "createUser",
	      "createPcData", "tutorial/progress", "createSession", "dataPool/all", "top/login"})
		localServer->cause({Trouble::Kind::cutOff, place, 4}); // files are tried that often before the player is asked
	int asked = 0;
	// answer gives 1 for a dialog it has closed and 0 otherwise, so this counts the dialogs.
	tour.onFrame = [&] { asked += answer("通信エラー", "btn_yes"); };
	EXPECT_TRUE(tour.run()) << tour.getPlace();
	EXPECT_GE(asked, 10);
}

TEST_F(BootTest, RestartsDuringADownload)
{
	writeUUID("a returning player");
	// Waits until part of the download is done, so that the restart comes in the middle of it.
	ASSERT_TRUE(tour.until([] { return QVDownloadManager::getInstance().getTotalProgress() > 20; }));
	GameScreens::onRestart();
	EXPECT_TRUE(waitFor("txt_transfer_code"));
	EXPECT_EQ(QVDownloadManager::getInstance().getDownloadCount(), 0);

	// The same by the player's wish: everything is deleted first.
	const std::string file = downloadWritablePath() + "/test";
	// This file stands for old data; that it disappears shows that the deletion took place.
	files::write(file, "old");
	tour.getRobot().tap("btn_recovery_resource");
	ASSERT_TRUE(waitFor("btn_yes"));
	tour.getRobot().seconds(1);
	tour.getRobot().tap("btn_yes");
	EXPECT_TRUE(tour.until([&] { return !files::exists(file); }));
	EXPECT_TRUE(waitFor("txt_transfer_code"));
}

TEST_F(BootTest, ShowsThatTheServerRestsOrWantsANewVersion)
{
	// Both troubles wait for the same request and hit it once each. The first start is expected to
	// end at the support button, the second at the store's.
	localServer->cause({Trouble::Kind::maintenance, "startTutorial", 1});
	localServer->cause({Trouble::Kind::oldVersion, "startTutorial", 1});
	const auto start = [&] {
		ASSERT_TRUE(waitFor("btn_transfer"));
		tour.getRobot().seconds(1);
		tour.getRobot().tap("btn_start");
		// This screen needn't come at each start, so it is confirmed only when it is there.
		if (tour.getRobot().find("btn_article")) {
			tour.getRobot().seconds(1);
			tour.getRobot().tap("btn_ok");
		}
	};
	start();
	ASSERT_TRUE(waitFor("btn_support"));
	tour.getRobot().seconds(1);
	tour.getRobot().tap("btn_support");
	EXPECT_EQ(device::Desktop::get().getOpenedAddresses().size(), 1u);
	tour.getRobot().tap("btn_ok");
	start();
	ASSERT_TRUE(waitFor("btn_play_store"));
	// The message about the new version offers no way to close it.
	EXPECT_FALSE(tour.getRobot().find("btn_close"));
}

} // namespace
