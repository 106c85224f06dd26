// A walk plays the real game against the local server, as a player does: it taps, expects what he should see, and names
// its pictures. One file a feature, in tour/walks:
//
//     WALK(Presents, TakesOne)
//     {
//         beginAtHome();
//         tap("btn_present");
//         seePage(FooterPageID::presentBox);
//         picture("the box");
//         tapBeside("btn_get", "お詫びの品");
//         seeText("受け取りました");
//         EXPECT_EQ(getPlayer("pc.real_money_point"), "1210");
//     }
//
// Each walk runs in a process of its own, with a new player and a new server. Steps wait for what they need, and time
// passes as fast as the machine can. A step that waits in vain ends the walk, with a picture and the end of the log.
// A warning or an error in the log fails it, unless `allowWarning` has named it.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "engine/ui/Robot.h"
#include "server/LocalServer.h"
#include "util/Game.h"

#include <gtest/gtest.h>

class GameApplication;
class WithFooterScene;

class Walk {
public:
	/// Without a folder no pictures are saved.
	explicit Walk(std::string pictureFolder = {});
	virtual ~Walk();

	/// What a step throws when it has waited in vain.
	struct Stuck : std::runtime_error {
		using runtime_error::runtime_error;
	};

	// --- the beginning -----------------------------------------------------------------------------------------------

	/// Makes the player on the server, so that `changePlayer` can come before the beginning. "seasoned" is the sample
	/// player, "fresh" one who is past the tutorial and its lessons, "newcomer" one who has just given his name
	/// (content/server/players.json).
	void makePlayer(const std::string& sample = "seasoned");
	/// On the home page, with all files there and the day's notices gone. Makes the sample player if there is none.
	void beginAtHome();
	/// On the title, with all files there: the login and the day's notices are still to come.
	void beginAtTitle();
	/// The very first start: no file, no player.
	void beginFresh();
	/// Before the beginning: the server keeps its players in files, as behind `./play`, and ends with each restart.
	void keepServerOnDisk();
	/// Before the beginning: another time zone, by its name. All other walks begin at noon.
	void moveTo(const char* timeZone);
	/// The game is ended and started again; `restart` goes on to the home page.
	void restartAtTitle();
	void restart();

	// --- what the player does ----------------------------------------------------------------------------------------

	/// Waits until a widget of that name shows and stands still, taps its middle, and settles. Among several, those of
	/// the topmost layout count, from the top left.
	void tap(std::string_view name, int index = 0);
	/// The widget of that name which lies nearest to a text: a row's button.
	void tapBeside(std::string_view name, std::string_view text);
	/// Where a text that contains this shows.
	void tapText(std::string_view text);
	void tap(Point world);
	/// A long press.
	void hold(Point world, double seconds = 1);
	void hold(std::string_view name, int index = 0) { hold(placeOf(name, index)); }
	void drag(Point from, Point to, int frames = 10);
	/// Into an edit box, counted from the top, in place of what it holds. The box stays open: the next tap closes it.
	void type(std::string_view text, int box = 0);
	void back();
	/// Presses OK, close or no until no dialog and no news are left.
	void closeDialogs();
	/// For pages to which no road leads.
	void openPage(int pageID, Dictionary* param = nullptr);

	// --- what he sees; each waits for it -----------------------------------------------------------------------------

	Widget& see(std::string_view name, int index = 0);
	/// Any shown text that contains this.
	void seeText(std::string_view text);
	void seePage(int pageID);
	/// A node of this class, anywhere in the scene.
	template <class T>
	T& see()
	{
		until([this] { return find<T>() != nullptr; }, typeid(T).name());
		return *find<T>();
	}
	Point placeOf(std::string_view name, int index = 0);
	/// Of a text or number widget.
	std::string textOf(std::string_view name, int index = 0);
	/// Saves what shows in the next frame.
	void picture(std::string_view name);

	// --- the same, as it is now --------------------------------------------------------------------------------------

	bool shows(std::string_view name) const { return !findAll(name).empty(); }
	bool showsText(std::string_view text) const { return findText(text) != nullptr; }
	/// Shown and on the screen, in the order that `tap` counts in.
	std::vector<Widget*> findAll(std::string_view name) const;
	Node* findText(std::string_view text) const;
	template <class T>
	T* find() const
	{
		for (const Ref<Node>& node : getNodes())
			if (T* const found = as<T>(node))
				return found;
		return nullptr;
	}
	/// All of the scene, in drawing order.
	std::vector<Ref<Node>> getNodes() const;
	/// -1 outside the hub and while pages change.
	int getPageID() const;

	// --- time --------------------------------------------------------------------------------------------------------

	/// The game's time stands nearly still while the server is at work, so that a walk doesn't depend on the machine.
	void frames(int count = 1);
	void seconds(double seconds);
	/// `what` is for the message when it doesn't come within so many of the game's seconds.
	void until(const std::function<bool()>& test, std::string_view what = "a condition", double mostSeconds = 20);
	/// Nor is it given up before so many of the machine's: a busy one holds up the threads that read pictures or clear
	/// a folder.
	static constexpr double leastRealSeconds = 60;
	/// Until no request, fade or change of page is under way, and what grows in stands.
	void settle();
	/// Called before each frame, for whoever wants to watch or disturb; not for the frames that it runs itself.
	std::function<void()> onFrame;
	/// Only each n-th frame is drawn. Measurements set 1, a long battle 0 for none.
	int drawsEvery = 30;
	/// With it every frame of every walk is drawn, and the main thread's seconds for it are told.
	static inline std::function<void(Walk&, double seconds)> onMeasured;

	// --- behind the scenes; values are JSON texts (server/LocalServer.h) ---------------------------------------------

	void changePlayer(const std::string& path, const std::string& value) { server_.changePlayers(path, value); }
	void changeWorld(const std::string& path, const std::string& value) { server_.changeWorld(path, value); }
	std::string getPlayer(const std::string& path) { return server_.getPlayer(path); }
	/// The next request whose path contains `where` gets this reply, or a refusal with the title "確認" and the text
	/// "できません。".
	void answerNext(const std::string& where, const std::string& reply);
	void refuseNext(const std::string& where, int code = 1);
	/// Lines of the log that contain this are expected.
	void allowWarning(std::string part) { allowed_.push_back(std::move(part)); }
	/// Those that nobody expected.
	std::vector<std::string> getWarnings() const;

	server::LocalServer& getServer() { return server_; }
	Robot& getRobot() { return *robot_; }
	Stage& getStage() { return *stage_; }
	GameApplication& getApplication() { return *application_; }
	WithFooterScene& getHub();

	/// Ends the walk as one that has waited in vain.
	[[noreturn]] void giveUp(const std::string& what);

private:
	void startServer();
	void install();
	void enterHome();
	Point placeAtRest(const std::function<Node*()>& find, const std::string& what);

	const std::string content_, data_, pictureFolder_;
	server::LocalServer server_;
	std::unique_ptr<Stage> stage_;
	std::unique_ptr<Robot> robot_;
	std::unique_ptr<GameApplication> application_;
	std::vector<std::string> allowed_;
	std::string serverMemory_;
	std::string session_; // of the player that was made, as a form
	int pictures_ = 0, frames_ = 0;
	bool isInFrameHook_ = false;
};

/// A walk as a test.
class WalkTest : public testing::Test, public Walk {
public:
	/// Each walk's pictures go into a folder of its name in here; "" for none.
	static inline std::string pictures;
	static inline bool printsLog = false;

protected:
	WalkTest();
	void TearDown() override;
};

/// Steps that several walks share are plain functions that take a `Walk&`.
#define WALK(feature, name) GTEST_TEST_(feature, name, WalkTest, ::testing::internal::GetTypeId<WalkTest>())
