// From the maker's logo to the home page: downloads, the title, an account, and a server that is away.
#include "Classes/GameScreens.h"
#include "Classes/SceneController.h"
#include "Classes/TitleScene/MovieScene.h"
#include "Classes/WithFooterScene/Etc/InfomationLayer.h"
#include "device/Desktop.h"
#include "engine/storage/Files.h"
#include "net/KamoronExt.h"
#include "net/QVDownloadManager.h"
#include "tour/Walk.h"

using server::Trouble;

namespace {

/// Presses the button of the dialog with this title, if it is open.
bool answer(Walk& walk, std::string_view title, const char* button)
{
	if (!walk.shows("txt_title") || walk.textOf("txt_title") != title)
		return false;
	walk.seconds(0.5);
	walk.getRobot().tap(button);
	walk.seconds(0.5);
	return true;
}

void agreeAndStart(Walk& walk)
{
	walk.tap("btn_start");
	if (walk.shows("btn_article"))
		walk.tap("btn_ok");
}

void takeLoginBonus(Walk& walk)
{
	walk.see("1_4_1_login_bonus");
	walk.seconds(3);
	walk.picture("login bonus");
	walk.tap("btn_next");
	walk.picture("the gift");
	walk.until(
	    [&] {
		    if (walk.shows("1_4_1_login_bonus"))
			    walk.shows("btn_next") ? walk.tap("btn_next") : walk.tap({320, 480});
		    return walk.shows("btn_mypage");
	    },
	    "the home page", 2);
}

} // namespace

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
	EXPECT_EQ(QVDownloadManager::getInstance().getDownloadCount(), 0);
	agreeAndStart(*this);
	takeLoginBonus(*this);
	closeDialogs();
	seeText("信太郎");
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
	changeWorld("login.notices.mile_dialog_title", R"("里程の札")");
	changeWorld("login.notices.mile_dialog_text", R"("今月の里程の札が届きました。")");
	changeWorld("login.notices.system_message_list", R"([{"title": "お詫び", "message": "褒美をお送りしました。"}])");
	changeWorld("login.notices.collabo_reward_dialog_text", R"("輝石を50個受け取りました。")");
	changeWorld("login.notices.is_guild_changed", "1");
	beginAtTitle();
	agreeAndStart(*this);
	takeLoginBonus(*this);

	const auto close = [this](const char* text, const char* button, const char* name = nullptr) {
		seeText(text);
		settle();
		if (name)
			picture(name);
		tap(button);
	};
	close("毎日のログイン", "btn_close", "beginner");
	close("今月の里程の札", "btn_ok");
	close("友情ポイント獲得", "btn_ok", "friendship");
	close("ガチャのお知らせ", "btn_close", "a draw");
	close("お詫び", "btn_ok");
	close("報酬を受け取りました", "btn_close", "gift of a campaign");
	see<InfomationLayer>();
	back();
	close("ギルド移籍が完了しました！", "btn_ok", "a new guild");
	closeDialogs();
	picture("home of a beginner");
	tap("btn_other");
	seePage(FooterPageID::menu);
}

WALK(Boot, TheDevelopersTitleLogsIn)
{
	beginAtTitle();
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
	onFrame = [&] { asked += answer(*this, "通信エラー", "btn_yes"); };
	beginFresh();
	until([&] { return shows("txt_transfer_code") && shows("btn_start"); }, "the title", 120);
	agreeAndStart(*this);
	until([&] { return shows("1_4_1_login_bonus"); }, "the login bonus", 120);
	EXPECT_GE(asked, 10);
}

WALK(Boot, RestartsDuringADownload)
{
	makePlayer();
	beginFresh();
	QVDownloadManager& downloads = QVDownloadManager::getInstance();
	getServer().cause({Trouble::Kind::slow, "publicimg", 1});
	until([&] { return downloads.getTotalProgress() > 5; }, "the download", 120);
	picture("downloading");
	Screens::get().restart();
	const auto isTitle = [&] { return shows("txt_transfer_code") && shows("btn_start"); };
	until(isTitle, "the title", 120);
	EXPECT_EQ(downloads.getDownloadCount(), 0);

	// The same by the player's wish: everything is deleted first.
	const std::string file = downloadWritablePath() + "/test";
	files::write(file, "old");
	tap("btn_recovery_resource");
	tap("btn_yes");
	until([&] { return !files::exists(file); }, "the files to go");
	until(isTitle, "the title", 120);
}

WALK(Boot, ShowsThatTheServerRestsOrWantsANewVersion)
{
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
	EXPECT_FALSE(shows("btn_close"));
}

WALK(Boot, TheBackKeyAsksOnTheTitleOnly)
{
	makePlayer();
	bool wasAsked = false;
	onFrame = [&] {
		const bool isTitle = shows("txt_transfer_code") || shows("btn_recovery_resource");
		getRobot().back();
		if (answer(*this, "アプリ終了", "btn_no")) {
			wasAsked = true;
			EXPECT_TRUE(isTitle || shows("btn_start") || QVDownloadManager::getInstance().isRunning());
		}
	};
	beginAtTitle();
	EXPECT_TRUE(wasAsked);
}
