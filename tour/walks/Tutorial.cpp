// A new player's first quarter of an hour, and the lessons that come later.
#include "Classes/Adventure/AdventureController.h"
#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"
#include "Classes/Tutorial/Scripts/TutorialSequence.h"
#include "Classes/Tutorial/Steps/TutorialScene.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/storage/Files.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "net/QVDownloadManager.h"
#include "tour/Battles.h"
#include "tour/TutorialSteps.h"
#include "tour/Walk.h"
#include "util/PicoJson.h"

#include <random>
#include <set>

using server::Trouble;
using tutorial::followUntil;

namespace {

constexpr Point emptyGround{320, 640};

// The client keeps its own copy of this number in dataPool(). The two can differ, for instance
// while a reply is lost, so a test must choose the one it means.
int getProgress(Walk& walk)
{
	return parseInt(walk.getPlayer("pc.tutorial_id"));
}

TargetScenes getScene()
{
	return SceneController::sharedController().getTargetScene();
}

/// The server hears of a step that the client hasn't played. The client's session ends with it.
void report(Walk& walk, int progress)
{
	// The report must carry the user id and token of a session, so a new one is opened for the
	// same player name first.
	const Ref<Dictionary> reply =
	    PicoJson::parseObject(walk.getServer().ask("login/createSessionForDebug", "name=newcomer"));
	// This refers into the reply, which has to live until the request below is put together.
	const Dictionary& cookie = *reply->get<Dictionary>("cookie");
	walk.getServer().ask("tutorial/progress",
	                     format("tutorial_id=%d&area_id=5&_user_id=%s&_token=%s", progress,
	                            textOf(cookie.get("user_id")).c_str(), textOf(cookie.get("token")).c_str()));
}

/// A player who has left the game at that step comes back.
void beginAt(Walk& walk, int progress)
{
	// The player must exist before his step can be reported, and the report must come before the
	// title, for it would end a session that the client had already begun.
	walk.makePlayer("newcomer");
	report(walk, progress);
	walk.beginAtTitle();
	tutorial::resume(walk);
}

void readUntil(Walk& walk, const std::function<bool()>& test)
{
	// A tap is made when the test fails and a talk is on the screen, so reading stops at the
	// awaited moment and doesn't run past it. The test is asked again after the tap, which may
	// itself have brought the moment.
	walk.until(
	    [&] {
		    if (!test() && walk.find<AdventureController>())
			    walk.tap(emptyGround);
		    return test();
	    },
	    "the end of the talk");
}

void readUntil(Walk& walk, std::string_view text)
{
	readUntil(walk, [&] { return walk.showsText(text); });
}

/// The share of the player's troops that still stands; 1 outside a fight.
float getStrengthLeft()
{
	// Outside a fight the answer is 1, which leaves a running minimum as it is.
	const screenBattle* const battle = screenBattle::sharedInstance();
	if (!battle || battle->getPhase() != screenBattle::BattlePhase::fighting)
		return 1;
	float left = 0, all = 0;
	for (const auto& unit : battle->getFieldImage()->getUnits()) {
		// A fallen unit may have less than 0 points. Without the lower bound it would take away
		// from the others: 300 of 400 and -20 of 100 count as 300 / 500 = 0.6, not 0.56.
		left += float(std::max(unit->getHP(), 0));
		all += float(unit->getMaxHP());
	}
	// A field without units has nothing to divide by and counts as unhurt.
	return all > 0 ? left / all : 1;
}

/// What everybody has in the end, whatever has happened on the way.
void expectAllGivenOnce(Walk& walk)
{
	// The values come as JSON text: a missing one reads as the word null, and a string keeps its
	// quotation marks.
	EXPECT_EQ(walk.getPlayer("pc.is_tutorial"), "0");
	EXPECT_EQ(walk.getPlayer("pc.deck.0"), "[4,1,2,5,6]");
	// The numbers of cards and gifts are compared exactly, so that a step which is reported twice
	// and gives twice is noticed.
	EXPECT_EQ(walk.getPlayer("pc.card_num"), "5");
	EXPECT_NE(walk.getPlayer("pc.cards.6.lvl"), "1");
	EXPECT_EQ(walk.getPlayer("present.available_num"), "4") << "three gifts and the login bonus";
	EXPECT_NE(walk.getPlayer("notes.guild"), "null");
}

} // namespace

WALK(Tutorial, FromTheFirstStartToTheHomePage)
{
	float weakest = 1;
	// The lowest share over the whole tutorial is kept, since the troops' state at the end would
	// hide a battle that was nearly lost.
	onFrame = [&] { weakest = std::min(weakest, getStrengthLeft()); };
	playTutorial(*this, true);
	picture("home");
	EXPECT_GT(weakest, 0.5f) << "who only watches must be far from losing a guided battle";
	expectAllGivenOnce(*this);
	EXPECT_EQ(getPlayer("pc.area_name.name"), "\"東海\"");
	tap("btn_quest");
	seePage(FooterPageID::questTop);
	seeText("橋を守れ"); // the guide has won three with him
}

WALK(Tutorial, AsksAllWhileTheDownloadIsSlow)
{
	QVDownloadManager& downloads = QVDownloadManager::getInstance();
	tutorial::begin(*this);
	// With the download halted, the questions stay in their waiting form until the test starts it
	// again.
	downloads.stop(); // all that follows has come with the program
	readUntil(*this, "眠く");
	// Remembered before the wrong answer. The question comes round again after the scolding, and
	// the arrow must be back at the same place.
	const Point finger = see<TutorialArrowLayer>().getPosition();
	tapText("眠く");
	readUntil(*this, "眠ってはいけません");
	readUntil(*this, "眠く");
	EXPECT_EQ(see<TutorialArrowLayer>().getPosition(), finger) << "it points again";
	picture("asked again");
	followUntil(*this, [&] { return showsText("力が入らない"); });
	tapText("力が入らない");
	readUntil(*this, "気付け薬");
	followUntil(*this, [&] { return shows("btn_12"); });
	// The regions are tried one after another and the last stays chosen, so the confirmation below
	// has to name it.
	for (const char* const region : {"btn_01", "btn_08", "btn_12"}) {
		tap(region);
		picture(region);
	}
	tap("btn_enter");
	seeText("出身地方：琉球");
	// Declining leaves the choice open, and followUntil then finds its own way to the questions.
	tap("btn_no");
	followUntil(*this, [&] { return showsText("あなたは何者"); });
	picture("waiting");
	tapText("天下の情勢");
	readUntil(*this, "琉球は、青い海");
	readUntil(*this, "有名な武将について");
	tapText("有名な武将について");
	readUntil(*this, [&] { return shows("btn_09"); });
	picture("the book");
	tap("btn_04");
	seconds(3);
	picture("a warlord");
	tap("btn_back_2");
	tap("btn_back_1");
	tapText("あなたは何者");
	readUntil(*this, "今はどういう状況");
	// The fifth answer is tied to the download: while files are missing, the state of the download
	// is shown and the answer is not.
	EXPECT_FALSE(showsText("もう大丈夫"));
	seeText("ダウンロード中です");
	downloads.startDownloadFile();
	until([&] { return downloads.getTotalProgress() > 30; }, "the download", 120);
	picture("on its way");
	// Nothing is tapped here, so the fifth answer has to appear by itself once the download is
	// through.
	until([&] { return showsText("もう大丈夫"); }, "the fifth answer", 120);
	seeText("100.00%");
}

WALK(Tutorial, ResumesAtEveryStep)
{
	beginAt(*this, 204);
	std::vector<int> steps;
	// The loop's step is the number before the lesson, and the list gets the one after it. Thus
	// 204 brings 205 into the list, 205 brings 206, and the loop ends when 603 has been noted.
	for (int step = 204; step < 603; step = getProgress(*this)) {
		followUntil(*this, [&] { return getProgress(*this) != step; });
		steps.push_back(getProgress(*this));
		settle();
		restartAtTitle();
		// What the last step has loaded is dropped, so a resumed step must get its data from the
		// server again. Otherwise a step that leans on its predecessor would pass here and fail
		// after a real start.
		for (const char* const known : {"pc", "battle", "formation", "level_up", "helper", "guild_list", "guild"})
			dataPool().getPoolDictionary()->remove(known);
		tutorial::resume(*this);
	}
	tutorial::followToTheEnd(*this);
	// The gaps are part of the check: 206 is followed by 208, and 404 by 407.
	EXPECT_EQ(steps, (std::vector{205, 206, 208, 210, 301, 302, 303, 304, 401, 402, 403,
	                              404, 407, 501, 502, 503, 504, 507, 601, 602, 603}));
	expectAllGivenOnce(*this);
}

WALK(Tutorial, GoesOnWhenEveryReplyIsLostOnce)
{
	beginAt(*this, 204);
	int asked = 0;
	bool wasAsked = false;
	// The server has done the work, and hears the same report again.
	const auto loseNext = [&] { getServer().cause({Trouble::Kind::cutOff, "tutorial/progress", 1}); };
	// The first loss has to be set up by hand, because the code below waits for a change of the
	// number and 204 is where it starts.
	loseNext();
	onFrame = [&, known = 204]() mutable {
		// The error stays up for many frames. Only the change from hidden to shown is counted, so
		// one question adds 1.
		const bool isAsked = showsText("通信エラー");
		asked += isAsked && !wasAsked;
		wasAsked = isAsked;
		// The client's number is the right one here. The server's moves on although its reply is
		// lost, and a loss set up at that moment would hit the repeated report too. The exchange
		// stores the new number at once, so a change sets up one loss.
		if (const int now = dataPool().getInt("pc.tutorial_id"); std::exchange(known, now) != now && now < 604)
			loseNext();
	};
	tutorial::followToTheEnd(*this);
	// One loss is set up at the start and one for each of the 21 steps from 205 to 603, which
	// makes 22. More are allowed, as another request may also have to be repeated.
	EXPECT_GE(asked, 22);
	expectAllGivenOnce(*this);
}

WALK(Tutorial, GoesOnWhenTheServerWasAwayAtFirst)
{
	for (const char* const line : {"buffer=", "errorFile=", "DL ERROR"})
		allowWarning(line); // of the downloads that are cut off
	tutorial::begin(*this);
	getServer().cause({Trouble::Kind::cutOff, ""});
	// The end is worked out once, when the lambda is made: 30 seconds of the stage's time from
	// here. Until then the requests keep failing.
	onFrame = [&, end = getStage().getSeconds() + 30] {
		if (getStage().getSeconds() > end)
			getServer().cure();
	};
	// The download's question and a step's hang side by side, and an answer to the one leads to the next scene.
	followUntil(*this, [&] { return getProgress(*this) == 210; });
}

WALK(Tutorial, WhatIsLockedIsGreyAndStandsStill)
{
	beginAt(*this, 504);
	const auto isBright = [](const Widget* button) { return button->isBright(); };
	followUntil(*this, [&] { return getPageID() == FooterPageID::tutorialThirdQuest; });
	settle();
	picture("quests");
	EXPECT_FALSE(see("btn_back").isBright());
	followUntil(*this, [&] { return getPageID() == FooterPageID::tutorialSecondHelpers && shows("btn_select"); });
	settle();
	// The place is taken before the drag. A list that could scroll would carry the button along,
	// so an unchanged place shows that it is locked.
	const Point only = placeOf("btn_select");
	drag({320, 300}, {320, 700});
	seconds(1);
	EXPECT_EQ(placeOf("btn_select"), only);
	// Several helpers may be listed, but just one of them can be chosen.
	EXPECT_EQ(std::ranges::count_if(findAll("btn_select"), isBright), 1);
	picture("helpers");

	followUntil(*this, [&] { return shows("btn_bushomenu") && shows("btn_mypage"); });
	for (const char* const button : {"btn_bushomenu", "btn_castle", "btn_mypage"})
		EXPECT_FALSE(see(button).isBright()) << button;
	EXPECT_TRUE(see("btn_next").isBright());
	seconds(1);
	picture("the last result");
}

WALK(Tutorial, ARefusedStepIsPlayedAgainByWayOfTheTitle)
{
	beginAt(*this, 205);
	refuseNext("tutorial/progress");
	followUntil(*this, [&] { return shows("btn_start"); });
	// The refused report must not have counted, so the title leads back into the same step.
	EXPECT_EQ(getProgress(*this), 205);
	tutorial::resume(*this);
	followUntil(*this, [&] { return getProgress(*this) == 206; });
}

WALK(Tutorial, ARepairCanBeAnsweredOnALockedScreen)
{
	allowWarning("footer");
	beginAt(*this, 204);
	// The emptied layout makes the screens that need the footer ask for a repair.
	files::write(downloadWritablePath() + "/systemscenes/footer/footer.ExportJson", "");
	for (const int step : {301, 401}) { // a draw's show, and a list of quests
		// The report ends the client's session, so the way to the new step leads over the title
		// and a new login.
		report(*this, step);
		restartAtTitle();
		tutorial::resume(*this);
		followUntil(*this, [&] { return showsText("リソース修復"); });
		settle();
		picture(std::to_string(step));
		// The answer no leaves the file empty, so the second pass meets the same question on
		// another screen.
		tap("btn_no");
		until([&] { return !showsText("リソース修復"); }, "the answer");
	}
}

WALK(Tutorial, AReplyThatBringsNothingLeadsToTheTitle)
{
	allowWarning("the battle data can't be played");
	beginAt(*this, 204);
	for (const int step : {303, 401, 603}) { // before a battle, a list of quests, the end
		report(*this, step);
		restartAtTitle();
		tutorial::resume(*this);
		// Set up after the return to the game, so that it meets the next report of a step. It
		// claims success but brings no data.
		answerNext("tutorial/progress", R"({"error_code": 0})");
		// The home page also ends the wait. A wrong way then fails at the check below, with its
		// step named, and not by running out of time.
		followUntil(*this, [&] { return shows("btn_start") || getPageID() == FooterPageID::home; });
		EXPECT_TRUE(shows("btn_start")) << step;
		// The made-up reply took the place of the server's work, so the number there hasn't moved.
		EXPECT_EQ(getProgress(*this), step);
	}
}

WALK(Tutorial, ABattleThatIsNoLessonLeadsToTheTitle)
{
	beginAt(*this, 504);
	followUntil(*this, [] { return getScene() == TargetScenes::tutorialSecondSortie; });
	// The report of this step has brought nothing.
	onFrame = [] { dataPool().getPoolDictionary()->get<Dictionary>("pc")->set("tutorial_id", "505"); };
	followUntil(*this, [&] { return shows("btn_start"); });
}

WALK(Tutorial, StrayTapsAndTheBackKeyLeadNowhereElse)
{
	beginAt(*this, 301);
	// The same seed gives the same taps, so a failure can be repeated. Without the variable it is
	// 1.
	std::mt19937 chance(unsigned(parseInt(getenv("VELMORA_SEED") ? getenv("VELMORA_SEED") : "1")));
	std::set<int> strayPages;
	followUntil(*this, [&] {
		// The test itself does the tapping, six times between two moves of followUntil. It stops
		// at 604, because the tutorial is over then and the ordinary pages are allowed.
		for (int i = 0; i < 6 && getProgress(*this) < 604; ++i) {
			const Point place{float(chance() % 640), float(chance() % 960)};
			getStage().press(0, place);
			// A frame passes between press and release, so that the game sees a touch and not two
			// events at once.
			frames();
			getStage().release(0, place);
			getStage().pressBackKey();
			frames();
			// The ordinary pages have numbers below the first tutorial page, and a negative number
			// means that no page is open.
			if (const int page = getPageID(); page >= 0 && page < FooterPageID::tutorialFirstGacha)
				strayPages.insert(page);
		}
		// A stray page ends the walk at once, and the check below then prints its number.
		return getProgress(*this) == 604 || !strayPages.empty();
	});
	EXPECT_EQ(strayPages, std::set<int>{});
	tutorial::followToTheEnd(*this);
	expectAllGivenOnce(*this);
}

WALK(Tutorial, AGuildThatDoesNotAnswerLeadsToHisOwn)
{
	beginAt(*this, 602);
	// The page alone isn't enough: while a talk lies over the list, a tap would turn its pages and
	// choose no guild.
	readUntil(*this, [&] { return getPageID() == FooterPageID::tutorialGuildList && !find<AdventureController>(); });
	tapBeside("btn_select", "雪見会");
	readUntil(*this, [&] { return getPageID() == FooterPageID::tutorialGuildTop && !find<AdventureController>(); });
	tap("btn_back");
	readUntil(*this, [&] { return getPageID() == FooterPageID::tutorialGuildList && !find<AdventureController>(); });
	tapBeside("btn_select", "月下の宴");
	// He has chosen another guild, yet ends up in one of his own.
	followUntil(*this, [&] { return getPageID() == FooterPageID::tutorialOwnGuild; });
	seeText("信太郎ギルド");
	tutorial::followToTheEnd(*this, true);
	expectAllGivenOnce(*this);
}

WALK(Tutorial, FoundsAGuildAndIsNotAskedAgain)
{
	beginAt(*this, 602);
	readUntil(*this, [&] { return getPageID() == FooterPageID::tutorialGuildList && !find<AdventureController>(); });
	// His own guild stands at the end of the list, which takes several drags to reach.
	for (int drags = 0; drags < 4; ++drags)
		drag({320, 200}, {320, 800});
	picture("the end of the list");
	tapBeside("btn_select", "信太郎ギルド");
	seePage(FooterPageID::tutorialFounding);
	followUntil(
	    *this, [&] { return getPageID() == FooterPageID::tutorialOwnGuild; }, true);
	restartAtTitle();
	tutorial::resume(*this);
	// The founding must have been stored, or the resumed game would open the list of guilds again.
	EXPECT_EQ(getScene(), TargetScenes::tutorialFarewell);
}

WALK(Tutorial, ARefusedChatRoomHoldsNobodyUp)
{
	beginAt(*this, 602);
	readUntil(*this, [&] { return getPageID() == FooterPageID::tutorialGuildList && !find<AdventureController>(); });
	tapBeside("btn_select", "月下の宴");
	// Set up after the guild is chosen and before followUntil goes on, since the room is asked for
	// on that way.
	refuseNext("createGuildChat");
	followUntil(*this, [&] { return showsText("できません。"); });
	tutorial::followToTheEnd(*this);
	expectAllGivenOnce(*this);
}

WALK(Tutorial, LessonsComeWithTheirLevels)
{
	// A row holds the experience to begin with, the field that must read 2 in the end, the text of
	// the announcement, and the footer button and page of the lesson.
	struct Lesson {
		const char *experience, *status, *talk, *tab;
		int page;
	};
	report(*this, 604);
	makePlayer("newcomer");
	changePlayer("notes.guild", "\"1001\"");
	changeWorld("war.shows.league_initiation_flg", "0");
	beginAtHome();
	// The first row names its type, from which the list's type is deduced; the second can then do
	// with bare braces.
	for (const Lesson lesson :
	     {Lesson{"1840", "pc.castle_tutorial_status", "「攻城戦」", "btn_etc", FooterPageID::castleTop},
	      {"3460", "pc.dorvel_tutorial_status", "「颯鼓戦」", "btn_kassen", FooterPageID::guildWarTop}}) {
		changePlayer("pc.exp", lesson.experience);
		// The client reads the changed experience when it starts. The announcement comes after the
		// result of a won battle.
		restart();
		battles::startQuest(*this, 101);
		battles::win(*this);
		battles::goToResult(*this);
		followUntil(*this, [&] { return showsText(lesson.talk); });
		seconds(2);
		picture("announced");
		// The lesson must outlast a restart between its announcement and the first visit.
		restart();
		tap(lesson.tab);
		for (const char* const button : {"btn_goto_2", "btn_goto_3", "btn_go_sokko"}) {
			see(button);
			settle();
			picture(button);
			tap(button);
		}
		seePage(lesson.page);
		EXPECT_EQ(getPlayer(lesson.status), "2");
	}
}

WALK(Tutorial, PagesAndTalksWithoutARoad)
{
	SceneController& scenes = SceneController::sharedController();
	const auto openHubAt = [&](int page) {
		settle();
		// The page is stored before the hub is called for, because the new hub opens with it.
		scenes.setWithFooterSceneFirstPage(page);
		scenes.setNextScene(TargetScenes::hub);
		seePage(page);
		seconds(1);
	};
	beginAt(*this, 301);
	openHubAt(FooterPageID::tutorialFirstGacha);
	see("img_tutorial_free");
	picture("the free draw");

	report(*this, 405);
	restartAtTitle();
	tutorial::resume(*this);
	openHubAt(FooterPageID::tutorialExtraQuest);
	picture("the extra quest");

	scenes.setNextScene(TargetScenes::tutorialGuildVisitTalk);
	// The talks form a chain, and the loop names the scene that follows the one in the picture.
	// The first pass shows the visit and waits for the joining.
	for (const TargetScenes next : {TargetScenes::tutorialGuildJoinedTalk, TargetScenes::tutorialGuildWaitTalk,
	                                TargetScenes::tutorialFoundingTalk}) {
		seconds(3);
		picture("a talk about guilds");
		readUntil(*this, [&] { return getScene() == next; });
	}
}

WALK(Tutorial, ResumesInTheMiddleOfTheQuestions)
{
	beginAt(*this, 209); // no step reports it
	until([] { return getScene() == TargetScenes::tutorialQuestionsResumed; }, "the questions");
	followUntil(*this, [&] { return getProgress(*this) == 301; });
}

WALK(Tutorial, StepsWithoutARoad)
{
	// The walk through the steps goes from 404 straight to 407, so this one has to be entered by
	// hand.
	beginAt(*this, 405);
	followUntil(*this, [&] { return getProgress(*this) == 407; });

	// The evolution; the player has the newest card twice.
	settle();
	report(*this, 505);
	// The whole card is copied first and then gets an id of its own, without which the two would
	// be the same card.
	changePlayer("pc.cards.7", getPlayer("pc.cards.6"));
	changePlayer("pc.cards.7.id", "7");
	changePlayer("pc.cards.7.date", "0");
	changePlayer("pc.coin", "100000");
	restartAtTitle();
	tutorial::resume(*this);
	SceneController& scenes = SceneController::sharedController();
	scenes.setWithFooterSceneFirstPage(FooterPageID::tutorialEvolve);
	settle();
	scenes.setNextScene(TargetScenes::hub);
	followUntil(
	    *this, [&] { return showsText("4,000"); }, true); // the price of the plan
	picture("the plan");
	followUntil(
	    *this, [&] { return getScene() == TargetScenes::tutorialAfterFusionResumed; }, true);
	EXPECT_EQ(getPlayer("pc.cards.6.rank"), "2");
	// 100,000 coins less the 4,000 of the plan.
	EXPECT_EQ(getPlayer("pc.coin"), "96000");

	// The scripts are called with the same scene to follow, so one text marks the end of them all.
	for (const auto script : {TutorialSequence::scene801, TutorialSequence::scene804, TutorialSequence::scene1001,
	                          TutorialSequence::scene1003, TutorialSequence::scene1004_a, TutorialSequence::scene1004_c,
	                          TutorialSequence::scene1005}) {
		settle();
		scenes.changeScene(script(TargetScenes::tutorialFarewell2, 0));
		see<TutorialSequence>();
		seconds(3);
		picture("a script");
		followUntil(*this, [&] { return showsText("支度は万全"); });
	}
	// The global function is meant: inside a walk the plain name finds the member that reads a
	// text from the screen.
	EXPECT_EQ(::textOf(scenes.getBattleStartParamDic()->get("tutorial_after_id")), "1004");
	EXPECT_EQ(getPlayer("pc.dorvel_tutorial_status"), "2");

	scenes.changeScene(TutorialScene::scene());
	seeText("スキップしますか");
	picture("the question");
	tap("btn_yes");
	// A yes skips what is left and takes the progress to 604 directly.
	until([&] { return getProgress(*this) == 604; });
}
