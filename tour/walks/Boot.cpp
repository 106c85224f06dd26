// From the maker's logo to the home page: downloads, the title, an account, and a server that is away.
#include "Classes/GameScreens.h"
#include "Classes/SceneController.h"
#include "Classes/TitleScene/MovieScene.h"
#include "Classes/WithFooterScene/Etc/InfomationLayer.h"
#include "device/Desktop.h"
#include "device/Folders.h"
#include "engine/storage/Files.h"
#include "net/ImageDownloadManager.h"
#include "net/KamoronExt.h"
#include "net/QVDownloadManager.h"
#include "tour/Walk.h"

using server::Trouble;

namespace {

/// Presses the button of the dialog with this title, if it is open.
bool answer(Walk& walk, std::string_view title, const char* button)
{
	// The label is looked for before its text is read, so without a dialog the answer is plainly
	// false. The result tells whether the button was pressed: one caller counts the dialogs with
	// it, another waits for one.
	if (!walk.shows("txt_title") || walk.textOf("txt_title") != title)
		return false;
	walk.seconds(0.5);
	walk.getRobot().tap(button);
	walk.seconds(0.5);
	return true;
}

// Gets from the title into the login whether or not the terms are still to be accepted.
// btn_article marks the agreement, which stays away once the player has agreed, so btn_ok is
// tapped just when it is there.
void agreeAndStart(Walk& walk)
{
	walk.tap("btn_start");
	if (walk.shows("btn_article"))
		walk.tap("btn_ok");
}

/// The first list that the client gets has one file only, which belongs elsewhere.
void startAfterWrongList(Walk& walk, const std::string& path)
{
	walk.makePlayer();
	// With "/systemscenes" as path the list reads "0,/wrong,/systemscenes,5", and what the server
	// gives for "/wrong.0" is stored under that path. Both answers are used up after one request,
	// so the list after the restart is the server's own.
	walk.getServer().cause({Trouble::Kind::answer, "dllist.txt", 1, "0,/wrong," + path + ",5\n"});
	walk.getServer().cause({Trouble::Kind::answer, "/wrong.0", 1, "wrong"});
	walk.beginFresh();
	const auto isTitle = [&] { return walk.shows("txt_transfer_code") && walk.shows("btn_start"); };
	walk.until(isTitle, "the title", 120);
	EXPECT_EQ(files::read(downloadWritablePath() + path), "wrong");

	Screens::get().restart();
	// The old title may still stand in the frame after restart(). Without waiting for it to go,
	// the next wait could be met at once by the title that is about to disappear.
	walk.until([&] { return !isTitle(); }, "the restart");
	walk.until(isTitle, "the title", 120);
	// In the right list neither caller's path is a file: one is a folder, the other lies beneath a
	// file. There is no right content to compare with, so the check is that the wrong one has
	// gone.
	EXPECT_NE(files::read(downloadWritablePath() + path), "wrong");
	agreeAndStart(walk);
	walk.see("1_4_1_login_bonus");
}

// Goes from the login bonus to the home page. Notices of the day may lie over that page
// afterwards; closing them is left to the caller.
void takeLoginBonus(Walk& walk)
{
	walk.see("1_4_1_login_bonus");
	walk.seconds(3);
	walk.picture("login bonus");
	walk.tap("btn_next");
	walk.picture("the gift");
	// The condition does the work itself: whenever it is asked, it taps btn_next, or the middle of
	// the screen while that button is missing. So the number of steps in the bonus needn't be
	// known here.
	walk.until(
	    [&] {
		    if (walk.shows("1_4_1_login_bonus"))
			    walk.shows("btn_next") ? walk.tap("btn_next") : walk.tap({320, 480});
		    return walk.shows("btn_mypage");
	    },
	    "the home page", 2);
}

} // namespace

// A client without a player of its own takes over an existing one, with a code in the first field
// and a word in the second. That it worked is seen at the very end, by the name on the home page.
WALK(Boot, TakesTheSamplePlayerOver)
{
	beginFresh();
	seconds(0.5);
	picture("logo");
	see("btn_transfer");
	settle();
	picture("title of a new player");
	tap("btn_transfer");
	type("12345678", 0);
	type("velmora", 1);
	picture("take-over");
	tap("btn_enter");
	seeText("データ引き継ぎが完了しました。");
	tap("btn_ok");
	until([&] { return shows("txt_transfer_code") && shows("btn_start"); }, "the title", 120);
	settle();
	picture("title");
	// The title may be reached only when nothing is left to download.
	EXPECT_EQ(QVDownloadManager::getInstance().getDownloadCount(), 0);
	agreeAndStart(*this);
	takeLoginBonus(*this);
	closeDialogs();
	seeText("信太郎");
}

WALK(Boot, ALostAccountIsNoNewPlayer)
{
	makePlayer();
	// The file is emptied and not deleted: an account that can't be read has to lead to a
	// question, and mustn't pass for a client that has had no player yet.
	files::write(device::folders::getPrivate() + "/account", "");
	beginFresh();
	tap("btn_start");
	seeText("プレイヤーデータを読み込めませんでした");
	picture("a lost account");
	// "No" goes back to the title and changes nothing, so the next start asks again. The terms,
	// which a new player gets, come only after "yes".
	tap("btn_no");
	tap("btn_start");
	tap("btn_yes");
	see("btn_article");
}

WALK(Boot, AnotherServersFilesAreNotCounted)
{
	makePlayer();
	// The client now carries an ID that this server doesn't know, while its downloaded files are
	// complete, as the 0 at the title shows.
	writeUUID("known elsewhere");
	beginAtTitle();
	EXPECT_EQ(QVDownloadManager::getInstance().getDownloadCount(), 0);
	agreeAndStart(*this);
	see("btn_yes");
	settle();
	picture("an unknown player");
	tap("btn_yes");
	see("btn_transfer");
	// The same count was 0 before the unknown player was given up. Now the files from before no
	// longer count, and there is something to fetch again.
	EXPECT_GT(QVDownloadManager::getInstance().getDownloadCount(), 0);
}

WALK(Boot, TheTitleTurnsItsPicturesAndShowsTheTerms)
{
	beginAtTitle();
	for (const char* const name : {"second picture", "third picture"}) {
		tap("btn_next");
		seconds(1);
		picture(name);
	}
	tap("btn_start");
	picture("agreement");
	tap("btn_article");
	seeText("ユーザー規約");
	picture("terms");
	back();
	// The back key belongs to the terms while they are open. If it also reached the title beneath,
	// the question about leaving the app would show here.
	EXPECT_FALSE(showsText("アプリ終了"));
	tap("btn_ok");
	see("1_4_1_login_bonus");

	restartAtTitle();
	tap("btn_start");
	EXPECT_FALSE(shows("btn_article")) << "he is asked once";
}

WALK(Boot, TheDaysNoticesComeOneAfterAnother)
{
	makePlayer();
	changePlayer("pc.rookie", "12");
	// The values are JSON, so a text brings its own quotes inside the raw literal, and the \n
	// further down is JSON's escape and not a line break of C++.
	changeWorld("login.notices.mile_dialog_title", R"("里程札")");
	changeWorld("login.notices.mile_dialog_text", R"("今月の里程札が届きました。")");
	changeWorld("login.notices.friendship_info.text", R"("フレンドがあなたの武将を\n助っ人に選びました。")");
	changeWorld("login.notices.system_message_list", R"([{"title": "お詫び", "message": "報酬をお送りしました。"}])");
	changeWorld("login.notices.collabo_reward_dialog_text", R"("輝石を50個受け取りました。")");
	changeWorld("login.notices.is_guild_changed", "1");
	beginAtTitle();
	agreeAndStart(*this);
	takeLoginBonus(*this);

	// Waits for one notice, takes its picture if a name is given, and closes it. The order of the
	// calls below is the order in which the notices have to come.
	const auto close = [this](const char* text, const char* button, const char* name = nullptr) {
		seeText(text);
		settle();
		if (name)
			picture(name);
		tap(button);
	};
	close("毎日のログイン", "btn_close", "beginner");
	close("今月の里程札", "btn_ok");
	close("友情ポイント獲得", "btn_ok", "friendship");
	close("ガチャのお知らせ", "btn_close", "a draw");
	close("お詫び", "btn_ok");
	close("報酬を受け取りました", "btn_close", "gift of a campaign");
	// This one is a layer between two dialogs and is left with the back key. The news of the guild
	// has to wait until it has gone.
	see<InfomationLayer>();
	back();
	close("ギルド移籍が完了しました！", "btn_ok", "a new guild");
	closeDialogs();
	picture("home of a beginner");
	// A footer button still works after the last notice, so none of them has left anything behind
	// that swallows taps.
	tap("btn_other");
	seePage(FooterPageID::menu);
}

WALK(Boot, TheDevelopersTitleLogsIn)
{
	beginAtTitle();
	// The scene is set directly, since the usual way from the start leads to the other title.
	SceneController::sharedController().setNextScene(TargetScenes::developerTitle);
	see("btn_transfer_data");
	settle();
	picture("title");
	tap({520, 160});
	picture("tests");
	tapText("戻る");
	tap("btn_start");
	see("1_4_1_login_bonus");

	SceneController::sharedController().setNextScene(TargetScenes::openingMovie);
	see<MovieScene>();
	settle();
	picture("before a battle");
}

WALK(Boot, GoesOnWhenTheServerWasAwayAtAnyStep)
{
	for (const char* const line : {"buffer=", "ERRROR !!!", "DL ERROR", "response failed"})
		allowWarning(line); // of the downloads that are cut off
	makePlayer();
	// Files are tried four times before the player is asked.
	for (const char* const place :
	     {"version.json", "dllist.txt", "image.json", "createSession", "dataPool/all", "top/login"})
		getServer().cause({Trouble::Kind::cutOff, place, 4});
	int asked = 0;
	// Runs alongside the waits below, so a dialog is answered at whichever step it opens. The bool
	// counts as 0 or 1, which makes asked the number of dialogs.
	onFrame = [&] { asked += answer(*this, "通信エラー", "btn_yes"); };
	beginFresh();
	until([&] { return shows("txt_transfer_code") && shows("btn_start"); }, "the title", 120);
	agreeAndStart(*this);
	until([&] { return shows("1_4_1_login_bonus"); }, "the login bonus", 120);
	// Six places with four cuts make 24 failures, but not 24 questions, because files are tried
	// again silently first. Hence a lower bound and no exact number.
	EXPECT_GE(asked, 10);
}

WALK(Boot, RestartsDuringADownload)
{
	makePlayer();
	beginFresh();
	QVDownloadManager& downloads = QVDownloadManager::getInstance();
	// One slow reply keeps the download going long enough to be interrupted, and the progress
	// awaited next proves that it has really begun.
	getServer().cause({Trouble::Kind::slow, "publicimg", 1});
	until([&] { return downloads.getTotalProgress() > 5; }, "the download", 120);
	picture("downloading");
	Screens::get().restart();
	const auto isTitle = [&] { return shows("txt_transfer_code") && shows("btn_start"); };
	until(isTitle, "the title", 120);
	// The restart mustn't lose what was still queued: the title comes back only with everything
	// fetched.
	EXPECT_EQ(downloads.getDownloadCount(), 0);

	// The same by the player's wish: everything is deleted first.
	const std::string first = downloadWritablePath() + "/0",
	                  picture = "systemscenes/1_2_1_loading/1_2_1_loading.ExportJson";
	// This content is a mark that the deletion has begun, which is seen when the file goes. From
	// here on the local variable picture hides the walk's method of that name, so no pictures can
	// be taken below it.
	files::write(first, "old");
	ImageDownloadManager& pictures = ImageDownloadManager::getInstance();
	// Without this the later check that the picture is gone would prove nothing.
	EXPECT_TRUE(pictures.isImageExist(picture));
	tap("btn_recovery_resource");
	tap("btn_yes");
	until([&] { return !files::exists(first); }, "the files to go");
	Screens::get().restart(); // while the others still go
	frames(2);
	EXPECT_FALSE(pictures.isImageExist(picture));
	until(isTitle, "the title", 120);
}

WALK(Boot, ARightListMendsAFileThatBecameAFolder)
{
	// The wrong file lies beneath init_datapool.json, which therefore becomes a folder, although
	// the right list has a file of that name.
	startAfterWrongList(*this, "/jsondata/init_datapool.json/wrong");
}

WALK(Boot, ARightListMendsAFolderThatBecameAFile)
{
	allowWarning("no such layout"); // not even the title's own
	// Layouts such as 1_2_1_loading belong below this path. While a file stands there they can't
	// be found, which explains the warning allowed above.
	startAfterWrongList(*this, "/systemscenes");
}

WALK(Boot, RepairsWhenTheDownloadFails)
{
	for (const char* const line : {"buffer=", "errorFile=", "ERRROR !!!", "DL ERROR", "Not a zip archive"})
		allowWarning(line);
	makePlayer();
	beginFresh();
	const auto isPanel = [&] { return shows("btn_recovery_resource") && shows("txt_transfer_code"); };
	// Presses the button in the same frame in which the dialog is found, then waits for the
	// buttons that offer a repair after a failure.
	const auto waitForDialog = [&](const char* title, const char* button) {
		until([&] { return answer(*this, title, button); }, title, 120);
		until(isPanel, "the buttons", 120);
	};

	// With -1 the trouble isn't used up by requests but lasts until cure().
	getServer().cause({Trouble::Kind::empty, "publicimg", -1}); // which counts as a full disk
	waitForDialog("容量が不足しています", "btn_ok");
	picture("after a failure");
	// The first trouble is taken away before the second is set. Otherwise the empty replies could
	// go on and bring the dialog about the full disk again.
	getServer().cure();
	getServer().cause({Trouble::Kind::cutOff, "publicimg", -1});
	tap("btn_start");
	waitForDialog("通信エラー", "btn_no");
	getServer().cure();

	// Empty folders go too.
	const std::string left = downloadWritablePath() + "/left/behind";
	// A folder without files is in no list of files, so a deletion that went by files alone would
	// leave it behind.
	files::makeFolder(left);
	tap("btn_recovery_resource");
	tap("btn_yes");
	until([&] { return !files::isFolder(left); }, "the folder to go");
	until([&] { return isPanel() && shows("btn_start"); }, "the title", 120);
	EXPECT_EQ(QVDownloadManager::getInstance().getDownloadCount(), 0);
	agreeAndStart(*this);
	see("1_4_1_login_bonus");
}

WALK(Boot, ShowsThatTheServerRestsOrWantsANewVersion)
{
	// Both troubles wait for the same request and are used up in the order given: the first start
	// meets the maintenance, the second the old version.
	getServer().cause({Trouble::Kind::maintenance, "startTutorial", 1});
	getServer().cause({Trouble::Kind::oldVersion, "startTutorial", 1});
	beginFresh();
	see("btn_transfer");
	agreeAndStart(*this);
	tap("btn_support");
	seeText("メンテナンスを行っています");
	picture("maintenance");
	EXPECT_EQ(device::Desktop::get().getOpenedAddresses().size(), 1u);
	tap("btn_ok");
	see("btn_transfer");
	agreeAndStart(*this);
	see("btn_play_store");
	picture("old version");
	// Maintenance can be left with btn_ok, but an old version can't go on, so its dialog has no
	// way to close it.
	EXPECT_FALSE(shows("btn_close"));
}

WALK(Boot, TheBackKeyAsksOnTheTitleOnly)
{
	makePlayer();
	bool wasAsked = false;
	// Presses the back key in every frame of the start. isTitle is read before the press, because
	// the press can change what is shown.
	onFrame = [&] {
		const bool isTitle = shows("txt_transfer_code") || shows("btn_recovery_resource");
		getRobot().back();
		if (answer(*this, "アプリ終了", "btn_no")) {
			wasAsked = true;
			EXPECT_TRUE(isTitle || shows("btn_start") || QVDownloadManager::getInstance().isRunning());
		}
	};
	beginAtTitle();
	// The check inside onFrame runs only when the dialog opens. If it didn't open at all, this
	// line is what makes the walk fail.
	EXPECT_TRUE(wasAsked);
}
