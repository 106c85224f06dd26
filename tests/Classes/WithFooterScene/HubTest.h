// The hub for tests: its real header, footer and door, a server that answers as the test says, and pages that only note
// what happens to them.
#pragma once

#include "Classes/GameScreens.h"
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/PageFactory.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Robot.h"
#include "engine/ui/Widgets.h"
#include "tests/net/Road.h"

#include <gmock/gmock.h>
#include <set>

class NotedPage : public FooterSceneMainLayerBase {
public:
	void onEnter() override
	{
		FooterSceneMainLayerBase::onEnter();
		heard += "+" + std::to_string(getWithFooterSceneNowPageID()) + " ";
	}
	void onExit() override
	{
		FooterSceneMainLayerBase::onExit();
		heard += "-" + std::to_string(getWithFooterSceneNowPageID()) + " ";
	}
	bool touchesFooterButton(int, Dictionary*) override { return mayLeave; }

	bool mayLeave = true;
	static inline std::string heard;
};

class HubTest : public RoadTest {
protected:
	static void SetUpTestSuite() { stage = Stage::open(Stage::hidden()); }
	static void TearDownTestSuite() { stage = nullptr; }

	HubTest()
	{
		std::filesystem::create_directories(download);
		for (const char* name : {"systemscenes", "anime", "publicimg"})
			std::filesystem::create_directory_symlink(content / name, download / name);
		std::filesystem::copy(content / "jsondata", download / "jsondata"); // tests write tables of their own there
		GameScreens::install();
		know(R"({"pc": {"is_tutorial": 0}})");
		NotedPage::heard.clear();
	}
	~HubTest() override
	{
		http::stop();
		stage->replaceScene(Scene::create());
		stage->runFrame();
		dataPool().clear();
	}

	/// Takes a layout's folder out of the downloaded files.
	void hide(const std::string& layout)
	{
		std::filesystem::remove(download / "systemscenes");
		std::filesystem::create_directory(download / "systemscenes");
		for (const auto& entry : std::filesystem::directory_iterator(content / "systemscenes"))
			if (entry.path().filename() != layout)
				std::filesystem::create_directory_symlink(entry.path(),
				                                          download / "systemscenes" / entry.path().filename());
		layouts::purge();
	}

	/// Merges it into the data pool.
	static void know(std::string_view json) { ASSERT_TRUE(ZKNetConnection::commitDataPool(json)); }

	virtual Ref<FooterSceneMainLayerBase> makePage(int pageID, WithFooterScene& hub)
	{
		if (notedPages.contains(pageID))
			return new NotedPage;
		return PageFactory::create(pageID, hub);
	}
	Ref<Scene> makeHub() { return WithFooterScene::scene(std::bind_front(&HubTest::makePage, this)); }

	/// Opens a hub on that page, and waits until it stands.
	void open(int page)
	{
		SceneController::sharedController().setWithFooterSceneFirstPage(page);
		robot.show(makeHub());
		settle();
	}
	static WithFooterScene& hub() { return *WithFooterScene::getInstance(); }
	static int shownPage() { return hub().getPage() ? hub().getPage()->getWithFooterSceneNowPageID() : -1; }

	/// Runs frames until the test is true, without hurry while the server works.
	template <class Test>
	bool until(Test test)
	{
		for (const Patience patience; patience && !test();) {
			robot.frames();
			if (http::getRunningCount() > 0)
				usleep(1000);
		}
		return test();
	}
	bool settle()
	{
		return until([] {
			return http::getRunningCount() == 0 && !hub().isFading() && !ProgressLoadingLayer::isShowedProgress();
		});
	}
	/// What was asked of the server since the last time: "Map/index Map/other ". `said` gets the body of the last one.
	std::string takePaths(std::string* said = nullptr)
	{
		static constexpr std::size_t root = std::string_view("/game/").size();
		std::string paths;
		for (const std::string& request : takeRequests()) {
			const std::size_t end = request.find(' ') + 1;
			paths += request.substr(root, end - root);
			if (said)
				*said = request.substr(end);
		}
		return paths;
	}
	/// The server refuses what is asked of it.
	void refuse() { setReply(R"({"error_code": 5, "error_title": "不可", "error_text": "できません"})"); }
	/// What a label on the screen says; "" when there is none.
	std::string getText(const char* label) const
	{
		const auto* const text = as<TextWidget>(robot.find(label));
		return text ? text->getText() : "";
	}
	/// Waits for a dialog and presses a button in it.
	bool answer(const char* button)
	{
		if (!until([&] { return DialogLayer::isShowedPopup() && robot.find(button); }))
			return false;
		robot.seconds(0.3);
		return robot.tap(button);
	}

	static constexpr int home = 0, quests = 10000, helpers = 10020, gacha = 20000, warlords = 30000, castle = 60000,
	                     guildWar = 80110, menu = 110100, map = 111500, otherMap = 111501, mapReward = 111600;
	static constexpr int nowhere = 99; // a number without a page

	/// The sample world, and where the game finds it.
	const std::filesystem::path content =
	    std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/served";
	const std::filesystem::path download = device::folders::getDownload();

	static inline std::unique_ptr<Stage> stage;
	Robot robot;

	/// The pages that only note; all others are the game's own.
	std::set<int> notedPages{home,   quests,   helpers,   gacha,  warlords, castle,   guildWar, 20700,  20710, menu,
	                         map,    otherMap, mapReward, 111400, 110910,   111200,   11400,    60400,  80620, 110810,
	                         111601, 111800,   111330,    131201, 131301,   13140102, 131401,   132000, 40201};
};
