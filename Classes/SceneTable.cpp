/*
 * Turns a scene id into a function that builds the scene, and calls that function when the scene
 * is wanted. The rows are set up once, on first use; small helpers wrap the scene functions in
 * closures that remember page, talk number, background and the id that follows. In this way the
 * tutorial is a chain of ids: a step is told its successor when it is built. Builders may also act
 * at that moment, by setting the hub's first page, starting music or a download, or looking into
 * the data pool.
 */
#include "Classes/SceneTable.h"

#include "Classes/SceneController.h"
#include "Classes/TitleScene/LoadingScene.h"
#include "Classes/TitleScene/MovieScene.h"
#include "Classes/TitleScene/NewGameScene.h"
#include "Classes/TitleScene/SpeedRace/SpeedRaceScene.h"
#include "Classes/TitleScene/TitleScene.h"
#include "Classes/Tutorial/Pages/Tutorial407BusyouFormationLayer.h"
#include "Classes/Tutorial/Scripts/TutorialSequence.h"
#include "Classes/Tutorial/Steps/Tutorial209.h"
#include "Classes/Tutorial/Steps/Tutorial401.h"
#include "Classes/Tutorial/Steps/TutorialAreaSelectScene.h"
#include "Classes/Tutorial/Steps/TutorialLesson.h"
#include "Classes/Tutorial/Steps/TutorialTitleScene.h"
#include "Classes/Tutorial/TutorialMessageScene.h"
#include "Classes/WithFooterScene/Busyou/Formation/BusyouFormationHelper.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/PageFactory.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/battle/GameScene.h"
#include "net/QVDataPool.h"
#include "net/QVDownloadManager.h"
#include "sound/SoundManager.h"

namespace {

using Build = std::function<Ref<Scene>()>;

// Opens on whichever page SceneController holds at that time, so a caller who wants a certain page
// must set it before the scene is built.
Ref<Scene> hubScene()
{
	return WithFooterScene::scene(PageFactory::create);
}

// The page is set inside the closure, when the scene is built. Were it set while the table is
// being filled, the hub rows would overwrite one another's page and the last would win.
Build hubAt(int page)
{
	return [page] {
		SceneController::sharedController().setWithFooterSceneFirstPage(page);
		return hubScene();
	};
}

// --- the tutorial ----------------------------------------------------------------------------------------------------

using enum TargetScenes;

enum Background { castle = 1, camp = 2, fire = 3, night = 6 };
// Goes to the scene functions as a plain number, like the background.
constexpr int story = TutorialMessage::storyWindow;

// The talk hands over to `next`. Rows that give no progress pass -1, for example talk 50, which
// leads to the region page.
Build talk(int id, Background background, TargetScenes next, int progress = -1)
{
	return [=] { return TutorialMessageScene::scene(id, background, story, next, progress); };
}

// For scene functions that take the next id and a progress. The closure outlives this call, so it
// holds copies of the function pointer and both values; references would dangle.
Build step(Ref<Scene> (*scene)(TargetScenes, int), TargetScenes next, int progress)
{
	return [=] { return scene(next, progress); };
}

// Like `step`, for functions that take background, window and next id; the first two are fixed
// here, so a row names just the scene and its successor.
Build atCastle(Ref<Scene> (*scene)(int, int, TargetScenes), TargetScenes next)
{
	return [=] { return scene(castle, story, next); };
}

/// The game's files come while the first steps are played.
Ref<Scene> startTutorial()
{
	// The tutorial may be entered while files are already coming; a running download is then left
	// alone.
	if (!QVDownloadManager::getInstance().isRunning())
		QVDownloadManager::getInstance().startDownloadFile(true);
	return TutorialSequence::scene202(newGame, 0);
}

Ref<Scene> afterTitle()
{
	// The music is started here, as part of building, because the row for this step has no other
	// place for it.
	SoundManager::sharedInstance()->playBGM(bgm::title);
	return Tutorial401::scene(castle, story, tutorialFirstQuest);
}

// Chooses the next step when the scene is built, since the list in the data pool isn't known when
// the table is made. With two guilds in it, talk 670 leads to the guild list; with a missing or
// empty list it leads straight to talk 720. Hence the second pair of brackets: the builder is
// called at once.
Ref<Scene> guildTalk()
{
	const Array* const guilds = dataPool().getArray("guild_list");
	return talk(670, castle, guilds && !guilds->isEmpty() ? tutorialGuildList : tutorialFoundingTalk)();
}

// ---------------------------------------------------------------------------------------------------------------------

struct Row {
	TargetScenes target;
	// Called anew for each request, so the table itself keeps no scene alive.
	Build build;
};

// Being a local static, the table is made at the first call, and later calls share it. It is never
// changed afterwards, which keeps the pointers from `find` valid.
const std::vector<Row>& getRows()
{
	static const std::vector<Row> rows = {
	    {TargetScenes::openingMovie, MovieScene::scene},
	    {TargetScenes::developerTitle, TitleScene::scene},
	    {TargetScenes::newGame, NewGameScene::scene},
	    {TargetScenes::hub, hubScene},
	    {TargetScenes::battle, GameScene::scene},
	    {TargetScenes::formation, BusyouFormationHelper::scene},
	    {TargetScenes::title, LoadingScene::scene},

	    // The tutorial, in the order in which it is played.
	    {tutorial, startTutorial},
	    {tutorialStory, talk(20, camp, tutorialAwakening, 205)},
	    {tutorialAwakening, step(TutorialSequence::scene205, tutorialRegionTalk, 206)},
	    {tutorialRegionTalk, talk(50, castle, tutorialRegion)},
	    {tutorialRegion, step(TutorialAreaSelectScene::scene, tutorialQuestions, 208)},
	    {tutorialQuestions, atCastle(Tutorial209::scene, tutorialDrawTalk)},
	    {tutorialQuestionsResumed, atCastle(Tutorial209::scene, tutorialDrawTalk)},
	    {tutorialDrawTalk, talk(260, fire, tutorialBeforeFirstDraw, 301)},
	    {tutorialBeforeFirstDraw, step(TutorialSequence::scene301, tutorialFirstDraw, 302)},
	    {tutorialFirstDraw, hubAt(FooterPageID::tutorialFirstDraw)},
	    {tutorialBeforeFirstBattle, atCastle(Tutorial303::scene, TargetScenes::battle)},
	    {tutorialTitle, TutorialTitleScene::scene},
	    {tutorialAfterTitle, afterTitle},
	    {tutorialFirstQuest, hubAt(FooterPageID::tutorialFirstQuest)},
	    {tutorialSecondGacha, hubAt(FooterPageID::tutorialSecondGacha)},
	    {tutorialFirstFormation, hubAt(FooterPageID::tutorialFirstFormation)},
	    {tutorialExtraQuest, hubAt(FooterPageID::tutorialSecondQuest)},
	    {tutorialSecondQuest, hubAt(FooterPageID::tutorialSecondQuest)},
	    {tutorialFirstHelpers, hubAt(FooterPageID::tutorialFirstHelpers)},
	    {tutorialFirstSortie, Tutorial407BusyouFormationLayer::scene},
	    {tutorialAfterSecondQuest, talk(530, castle, tutorialThirdGacha)},
	    {tutorialThirdGacha, hubAt(FooterPageID::tutorialThirdGacha)},
	    {tutorialSecondFormation, hubAt(FooterPageID::tutorialSecondFormation)},
	    {tutorialFusion, hubAt(FooterPageID::tutorialStrengthen)},
	    {tutorialAfterFusion, atCastle(Tutorial506::scene, tutorialThirdQuest)},
	    {tutorialAfterFusionResumed, atCastle(Tutorial506::scene, tutorialThirdQuest)},
	    {tutorialThirdQuest, hubAt(FooterPageID::tutorialThirdQuest)},
	    {tutorialSecondHelpers, hubAt(FooterPageID::tutorialSecondHelpers)},
	    {tutorialSecondSortie, Tutorial407BusyouFormationLayer::scene},
	    {tutorialAfterThirdQuest, talk(630, castle, tutorialWelcomeHome)},
	    {tutorialWelcomeHome, hubAt(FooterPageID::tutorialWelcomeHome)},
	    {tutorialContests, step(TutorialSequence::scene601_3, tutorialGuildTalk, 602)},
	    {tutorialGuildTalk, guildTalk},
	    {tutorialGuildList, hubAt(FooterPageID::tutorialGuildList)},
	    {tutorialGuildVisitTalk, talk(690, night, tutorialGuildJoinedTalk)},
	    {tutorialGuildJoinedTalk, talk(700, night, tutorialGuildWaitTalk)},
	    {tutorialGuildWaitTalk, talk(710, night, tutorialFoundingTalk)},
	    {tutorialFoundingTalk, talk(720, castle, tutorialOwnGuild)},
	    {tutorialOwnGuild, hubAt(FooterPageID::tutorialOwnGuild)},
	    {tutorialFarewell, talk(740, castle, tutorialPresentHome)},
	    {tutorialFarewell2, talk(750, castle, tutorialPresentHome)},
	    {tutorialPresentHome, hubAt(FooterPageID::tutorialPresentHome)},

	    {castleLesson, TutorialLightCastleScene::scene},
	    {guildWarLesson, TutorialLightKassenScene::scene},

	    {TargetScenes::home, hubAt(FooterPageID::home)},
	    {TargetScenes::speedRace, SpeedRaceScene::scene},
	};
	return rows;
}

// Null for an id without a row, such as `none`. If an id stood in two rows, the first would count.
const Row* find(TargetScenes target)
{
	const auto row = std::ranges::find(getRows(), target, &Row::target);
	return row != getRows().end() ? &*row : nullptr;
}

} // namespace

// Looks without building, so a caller can refuse an id before anything has changed.
bool sceneTable::has(TargetScenes target)
{
	return find(target) != nullptr;
}

Ref<Scene> sceneTable::build(TargetScenes target)
{
	const Row* const row = find(target);
	// A null result has two causes: no row, or a builder that returned null itself.
	return row ? row->build() : nullptr;
}
