/*
 * Decides which scene follows and carries out the change, for the hub, the battles and the
 * tutorial. A wish is kept in target_, a purge or battle loading scene usually comes in between,
 * and nextScene then builds the target and makes it current_. Tutorial steps report to the server
 * first and change scenes only in the handler of its answer, which tells the requests apart by
 * their tags. The controller also carries the player's choices, such as quest and helper, from one
 * scene to another.
 */
#include "Classes/SceneController.h"

#include "Classes/Debug/Data/DataPoolTest.h"
#include "Classes/JXPurgeScene.h"
#include "Classes/SceneTable.h"
#include "Classes/TitleScene/MakerLogoScene.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/battleLoadingScene.h"
#include "device/AdTracking.h"
#include "device/Options.h"
#include "engine/scene/Stage.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/Screens.h"
#include "net/ZKNetConnection.h"
#include "sound/SoundManager.h"
#include "util/AppUtil.h"
#include "util/comController.h"

using TutorialProgress = SceneController::TutorialProgress;

namespace {

constexpr float fadeSeconds = 0.1f;

using enum TargetScenes;

/// From what the server knows of the player to the scene that goes on from there; the first match counts.
constexpr TutorialProgress TutorialProgressTable[] = {{204, tutorialStory},
                                                      {205, tutorialAwakening},
                                                      {206, tutorialRegionTalk},
                                                      {207, tutorialRegion},
                                                      {208, tutorialQuestions},
                                                      {209, tutorialQuestionsResumed},
                                                      {210, tutorialDrawTalk},
                                                      {301, tutorialBeforeFirstDraw},
                                                      {302, tutorialFirstDraw},
                                                      {303, tutorialBeforeFirstBattle},
                                                      {304, battle},
                                                      {305, tutorialTitle},
                                                      {401, tutorialAfterTitle},
                                                      {402, tutorialFirstQuest},
                                                      {403, tutorialSecondGacha},
                                                      {404, tutorialFirstFormation},
                                                      {405, tutorialExtraQuest},
                                                      {407, tutorialSecondQuest},
                                                      {501, tutorialAfterSecondQuest},
                                                      {502, tutorialSecondFormation},
                                                      {503, tutorialFusion},
                                                      {505, tutorialAfterFusion},
                                                      {506, tutorialAfterFusionResumed},
                                                      {507, tutorialThirdQuest},
                                                      {601, tutorialAfterThirdQuest},
                                                      {602, tutorialGuildTalk},
                                                      {603, tutorialFarewell}};
// One past the table's last row, 603, so a player who stands here finds no row and starts in the
// hub.
constexpr int tutorialEnd = 604;

/// Which request has been answered.
enum Tag {
	// The tag goes out with a request and is read back as requestTag in the handler. Those from
	// 100 belong to the chain that ends the tutorial, those from 200 to onTutorialHttpSuccess.
	endTold = 100,
	endPoolRead = 101,
	endLoggedIn = 102,
	progressTold = 200,
	areaTold = 201,
	battleTold = 202,
	questTold = 203,
	questToldAgain = 204,
	castleEnded = 205,
	guildWarEnded = 206
};

int getPlayerInt(std::string_view key)
{
	// Read from the pool at each call and not kept, so the tutorial checks follow the pool as soon
	// as it changes.
	return comController::getDictParamInt(dataPool().getPoolDictionary(), "pc", key);
}

SceneController::Choice getChoice(const SceneController::Choice& choice, const char* getter)
{
	// An unset choice is only logged. It is still handed back empty, so the caller has to deal
	// with it.
	if (!choice)
		LOG_INFO("WithFooterScene::%s() Error data is NONE", getter);
	return choice;
}

} // namespace

SceneController& SceneController::sharedController()
{
	// Made at the first call and held by this reference for the rest of the run, so the request
	// callbacks that point to it outlive the scenes.
	static const Ref<SceneController> controller(new SceneController);
	return *controller;
}

SceneController::SceneController()
{
	initBusyouStatusMode();
}

// --- changing scenes -------------------------------------------------------------------------------------------------

void SceneController::setNextScene(TargetScenes target)
{
	// Checked before target_ is written, so a refused scene leaves the former target in place.
	if (!sceneTable::has(target)) {
		LOG_WARNING("SceneController: unsupported TargetScene %i", int(target));
		return;
	}
	target_ = target;
	// At the start and after the opening movie the target is built at once. From any other scene
	// the purge scene comes first, and it calls nextScene itself when the stores are empty.
	if (current_ == TargetScenes::none || current_ == TargetScenes::openingMovie)
		nextScene();
	else
		changeScene(JXPurgeScene::scene());
}

void SceneController::setNextScene(TargetScenes target, bool throughBattleLoading)
{
	LOG_INFO("SceneController::setNextScene");
	if (!throughBattleLoading)
		return setNextScene(target);
	// Only the target changes here; current_ keeps naming the old scene until nextScene has built
	// the new one.
	target_ = target;
	changeScene(battleLoadingScene::scene());
}

bool SceneController::nextScene()
{
	LOG_INFO("SceneController::nextScene targetScene=%d", int(target_));
	// Built before anything changes: on failure current_ and the running scene stay, and the false
	// tells the purge scene to go to the boot scene instead.
	const Ref<Scene> scene = sceneTable::build(target_);
	if (!scene) {
		LOG_ERROR("SceneController: unsupported TargetScene %i", int(target_));
		return false;
	}
	current_ = target_;
	changeScene(scene);
	return true;
}

void SceneController::changeScene(Ref<Scene> scene)
{
	Stage::get().replaceScene(std::move(scene), fadeSeconds);
}

TargetScenes SceneController::getTargetScene() const
{
	LOG_DEBUG("SceneController::getTargetScene");
	return target_;
}

void SceneController::openHubAt(int page)
{
	// The page comes first, because setNextScene may build the hub before it returns.
	setWithFooterSceneFirstPage(page);
	setNextScene(TargetScenes::hub);
}

void SceneController::setNextGameStartScene()
{
	// Progress 302 leads to tutorialFirstDraw with the title music, and 304 to the battle through
	// its loading scene, with no music started here. Without a row, as after the tutorial, the hub
	// opens at home.
	const TutorialProgress* const row = getTutorialProgressByProgressID(getProgressID());
	if (!row) {
		setWithFooterSceneFirstPage(FooterPageID::home);
		return setNextScene(TargetScenes::hub);
	}
	const TargetScenes target = row->target;
	if (target == TargetScenes::battle)
		return setNextScene(target, true);
	SoundManager::sharedInstance()->playBGM(bgm::title);
	setNextScene(target, false);
}

// --- the player's choices --------------------------------------------------------------------------------------------

void SceneController::setSelectQuestID(const Choice& id)
{
	quest_ = id;
	// The test player has its own copy of this choice, as a number, and of the helper in the next
	// method. Both choices have to be changed through these setters, or the copies drift apart.
	DataPoolTest::sharedInstance().selectQuestID = parseInt(id.value_or(""));
}

void SceneController::setSelectSukettoID(const Choice& id)
{
	helper_ = id;
	DataPoolTest::sharedInstance().selectSukettoID = id;
}

SceneController::Choice SceneController::getSelectChapterID() const
{
	return getChoice(chapter_, "getSelectChapterID");
}

SceneController::Choice SceneController::getSelectSectionID() const
{
	return getChoice(section_, "getSelectSectionID");
}

SceneController::Choice SceneController::getSelectQuestID() const
{
	return getChoice(quest_, "getSelectQuestID");
}

SceneController::Choice SceneController::getSelectSukettoID() const
{
	return getChoice(helper_, "getSelectSukettoID");
}

SceneController::Choice SceneController::getSelectBattleMode() const
{
	return getChoice(battleMode_, "getSelectBattleMode");
}

BattleModeCode SceneController::getBattleMode() const
{
	// An unset mode is logged by the getter and then parsed as an empty text.
	return BattleModeCode(parseInt(getSelectBattleMode().value_or("")));
}

void SceneController::setBattleStartParamDic(const Dictionary* parameters)
{
	// Takes a copy, so entries that the caller adds or removes later don't show up here. Null
	// clears the parameters.
	battleStart_ = parameters ? parameters->copy() : nullptr;
}

Dictionary* SceneController::getBattleStartParamDic() const
{
	if (!battleStart_)
		LOG_INFO("WithFooterScene::getBattleStartParamDic() Error data is NONE");
	// The pointer is only lent: it is good as long as battleStart_ holds this dictionary, which
	// the next setBattleStartParamDic ends.
	return battleStart_.get();
}

void SceneController::deleteBattleData()
{
	battleDataController::releaseInstance();
	dataPool().getPoolDictionary()->remove("battle");
}

void SceneController::initBusyouStatusMode()
{
	BusyouUtil::loadSettingDictionaryWithBusyouStatus(statusMode_);
	// savedStatusMode_ follows at each load and save and so mirrors the settings, while
	// addBusyouStatusMode moves statusMode_ alone.
	savedStatusMode_ = statusMode_;
}

void SceneController::addBusyouStatusMode()
{
	constexpr int modeCount = 4;
	// Runs 0, 1, 2, 3 and then 0 again.
	statusMode_ = (statusMode_ + 1) % modeCount;
}

void SceneController::saveBusyouStatusMode()
{
	if (!isSaveBusyouStatusMode())
		return;
	BusyouUtil::saveSettingDictionaryWithBusyouStatus(statusMode_);
	savedStatusMode_ = statusMode_;
}

// --- the tutorial ----------------------------------------------------------------------------------------------------

bool SceneController::isTutorial() const
{
	// Both are needed: a player with the flag set but an id of 0 doesn't count as being in the
	// tutorial.
	return getPlayerInt("is_tutorial") != 0 && getPlayerInt("tutorial_id") > 0;
}

int SceneController::getProgressID() const
{
	// 0 stands for no tutorial, and no row of the table has that number.
	return isTutorial() ? getPlayerInt("tutorial_id") : 0;
}

const TutorialProgress* SceneController::getTutorialProgressByProgressID(int progress) const
{
	if (getPlayerInt("is_tutorial") == 0)
		return nullptr;
	// Only an exact number matches. 406 lies between two rows but has none itself, so it gives
	// null, and a game start from there leads to the hub. The pointer leads into the constant
	// table and stays good.
	const auto row = std::ranges::find(TutorialProgressTable, progress, &TutorialProgress::progress);
	return row != std::end(TutorialProgressTable) ? row : nullptr;
}

// This status and the next are kept apart from is_tutorial, so either can be 1 after the main
// tutorial has ended.
bool SceneController::isTutorialStatusCastleWithFooterScene() const
{
	return getPlayerInt("castle_tutorial_status") == 1;
}

bool SceneController::isTutorialStatusDorvelWithFooterScene() const
{
	return getPlayerInt("dorvel_tutorial_status") == 1;
}

/// A step of the tutorial has nothing left to tap once it has reported its end. When the server refuses, the title
/// leads back to where it has the player.
static Callback<> startAnew()
{
	// A callback needs an object and a method, so this small one stands in for a plain function.
	// The static reference below keeps it for requests that fail much later.
	struct Restart : Object {
		void run() { Screens::get().restart(); }
	};
	static const Ref<Restart> restart(new Restart);
	return {restart, &Restart::run};
}

void SceneController::setNextTutorialScene(TargetScenes target, int progress)
{
	// A progress of 0 or less means there is nothing to report, and the scene changes without a
	// request.
	if (progress < 1) {
		setNextScene(target);
		return;
	}
	// Noted before the request goes out, since the handler goes to whatever target_ holds when the
	// answer comes. A target set in the meantime would take its place.
	target_ = target;
	QVAPIHelper::callTutorialProgress(progress, {this, &SceneController::onTutorialHttpSuccess}, startAnew(),
	                                  progressTold);
}

void SceneController::setNextTutorialSceneWithAreaID(TargetScenes target, int progress, int area)
{
	if (progress < 1) {
		setNextScene(target);
		return;
	}
	target_ = target;
	// Like setNextTutorialScene, with the area in the report. The tag is its own, though the
	// handler treats both alike.
	QVAPIHelper::callTutorialProgressWithAreaID(progress, area, {this, &SceneController::onTutorialHttpSuccess},
	                                            startAnew(), areaTold);
}

void SceneController::setNextTutorialSceneBattle(int progress)
{
	// No target_ is set on the reporting road: the battleTold tag alone sends the handler to the
	// battle.
	if (progress < 1)
		setNextScene(TargetScenes::battle, true);
	else
		QVAPIHelper::callTutorialProgress(progress, {this, &SceneController::onTutorialHttpSuccess}, startAnew(),
		                                  battleTold);
}

void SceneController::setNextTutorialSceneAfter(TargetScenes target, int tutorial)
{
	if (tutorial < 1) {
		// A battle goes through its loading scene and any other target through the usual change.
		// The handler makes the same choice for questTold, so both roads end alike.
		setNextScene(target, target == TargetScenes::battle);
		return;
	}
	target_ = target;
	QVAPIHelper::callTutorialQuest(tutorial, {this, &SceneController::onTutorialHttpSuccess}, startAnew(), questTold);
}

void SceneController::setNextTutorialEndCastle(TargetScenes target)
{
	// This end and the next one have no progress number that could skip the report, so the change
	// always waits for the server.
	target_ = target;
	QVAPIHelper::callTutorialFinishCastle({this, &SceneController::onTutorialHttpSuccess}, startAnew(), castleEnded);
}

void SceneController::setNextTutorialEndDorvel(TargetScenes target)
{
	target_ = target;
	QVAPIHelper::callTutorialFinishDorvel({this, &SceneController::onTutorialHttpSuccess}, startAnew(), guildWarEnded);
}

void SceneController::onTutorialHttpSuccess()
{
	// The callback brings no argument, so the connection's tag is the only sign of which request
	// was answered. A tag that isn't listed changes nothing.
	switch (ZKNetConnection::getInstance().requestTag) {
	case progressTold:
	case areaTold:
	case castleEnded:
	case guildWarEnded:
		setNextScene(target_);
		break;
	case battleTold:
		setNextScene(TargetScenes::battle, true);
		break;
	case questTold:
	case questToldAgain:
		setNextScene(target_, target_ == TargetScenes::battle);
		break;
	}
}

void SceneController::setNextTutorialEndScene()
{
	endTutorial(false);
}

void SceneController::setNextTutorialSkipEndScene()
{
	endTutorial(true);
}

void SceneController::endTutorial(bool restarts)
{
	// Has to last through three requests, as it is read only at endLoggedIn: true leads to the
	// boot scene, false to the hub at home.
	restartsAfterTutorial_ = restarts;
	QVAPIHelper::callTutorialProgress(tutorialEnd, {this, &SceneController::onSetNextTutorialEndSceneHttpSuccess},
	                                  startAnew(), endTold);
}

void SceneController::onSetNextTutorialEndSceneHttpSuccess()
{
	// The same handler serves the whole chain, from the report of the end to the pool and then the
	// login. Each request starts only after the one before it has succeeded, and a failure at any
	// of them restarts through startAnew.
	const Callback<> next(this, &SceneController::onSetNextTutorialEndSceneHttpSuccess);
	switch (ZKNetConnection::getInstance().requestTag) {
	case endTold:
		device::adTracking::endTutorial(parseInt(device::options::tutorialEndEvent.get()));
		// The pool is read anew so that isTutorial, asked in the next step, judges by the server's
		// present state and not by the one from before the report.
		QVAPIHelper::callDatapool(next, startAnew(), endPoolRead);
		break;
	case endPoolRead:
		if (isTutorial()) // the server hasn't noted the end
			Screens::get().restart();
		else
			QVAPIHelper::callLogin(next, startAnew(), endLoggedIn);
		break;
	case endLoggedIn:
		if (restartsAfterTutorial_) {
			Stage::get().replaceScene(MakerLogoScene::scene(MakerLogoScene::launchInit));
		} else {
			// As in openHubAt, the page is set before the hub can be built.
			setWithFooterSceneFirstPage(FooterPageID::home);
			setNextScene(TargetScenes::hub);
		}
		break;
	}
}
