/*
 * Leads from the closed door to the battle by collecting four readiness bits, and moves on when
 * the last one arrives. Once the door has closed, it polls for the pictures, sets up the map and
 * the talk, and lets the door open. Meanwhile it polls a second time and builds the battle, while
 * the talk runs on its own and adds its bit when it ends. Unplayable data sets a flag instead,
 * which turns the opening of the door into a dialog that leads home. If the scene is left before
 * all bits are set, it releases the battle and its data.
 */
#include "Classes/battle/battleLoadingScene.h"

#include "Classes/Adventure/AdventureController.h"
#include "Classes/SceneController.h"
#include "Classes/battle/Field/BattleMap.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Scene/BattleStart.h"
#include "Classes/battle/Talk/battleEffect_Start.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/ProgressLayer.h"
#include "engine/base/Notices.h"
#include "net/ImageDownloadManager.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/Screens.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

namespace {

// From back to front: the map, the talk's own background, the talk, and the door over everything.
constexpr int mapZ = 1000, backgroundZ = 3000, talkZ = 4000, doorZ = 5000;
constexpr float pollSeconds = 0.1f, pauseSeconds = 0.5f;

const Dictionary* getPool()
{
	return dataPool().getPoolDictionary();
}

bool arePicturesThere()
{
	// State 0 counts as still loading, and any other state lets the polls go on.
	return ImageDownloadManager::getInstance().getDownloadState() != 0;
}

} // namespace

Ref<Scene> battleLoadingScene::scene()
{
	const Ref<Scene> scene = Scene::create();
	scene->addChild(create());
	return scene;
}

Ref<battleLoadingScene> battleLoadingScene::create()
{
	return make<battleLoadingScene>();
}

battleLoadingScene::battleLoadingScene() = default;
battleLoadingScene::~battleLoadingScene() = default;

bool battleLoadingScene::init()
{
	startTipsLoading();
	// Only remembered here, as there may be no battle yet to be told. battleLoadingStart passes it
	// on.
	notices::observe("event_come_to_background", {this, &battleLoadingScene::onBackground});
	return true;
}

void battleLoadingScene::onExit()
{
	releaseSceneStart();
	// Also drops the background notice, which releaseSceneStart leaves alone.
	notices::ignoreAll(this);
	Layer::onExit();
	// Once all bits are set the battle belongs to the next scene and must outlive this one.
	// Otherwise nobody takes it over.
	if (readiness_ != ready) {
		screenBattle::releaseInstance();
		battleDataController::releaseInstance();
	}
}

void battleLoadingScene::goNextSceneEx(LoadingReadyMask bit)
{
	readiness_ |= bit;
	// The order of the bits doesn't matter: 2, 4 and 8 make 14, and talkOver brings it to 15.
	if (readiness_ == ready) {
		SceneController::sharedController().nextScene();
	} else if (bit == talkOver) {
		// The talk is over but the battle isn't ready, so the player sees that something is going
		// on. Removing the current one first avoids two layers on top of each other.
		ProgressLayer::removeCurrentProgress();
		ProgressLayer::create("通信中", ProgressLayer::animation)->show();
	}
}

// --- the door --------------------------------------------------------------------------------------------------------

void battleLoadingScene::startTipsLoading()
{
	const Ref<ProgressLoadingLayer> door = ProgressLoadingLayer::createWithClose();
	door->setOwner({this, &battleLoadingScene::onDoorLoadingEvent});
	addChild(door, doorZ, ProgressLoadingLayer::layerTag);
}

void battleLoadingScene::onDoorLoadingEvent(ProgressLoadingLayer*, ProgressLoadingEvent event)
{
	LOG_INFO("tipsevent %d", int(event));
	// Closing starts the loading. Any other event is taken as the opening, which shows the dialog
	// after a refusal or else starts the talk. With neither, nothing is left to do here.
	if (event == ProgressLoadingEvent::closed)
		scheduleOnce({this, &battleLoadingScene::startLoading_ForTalk}, pauseSeconds);
	else if (isRefused_)
		DialogLayer::createOKMiddle("確認", "戦闘データを読み込めませんでした。",
		                            {this, &battleLoadingScene::leaveForHome})
		    ->show();
	else if (talk_)
		talk_->start();
}

void battleLoadingScene::onOpenDelay()
{
	// The door is looked up anew, since it may have gone during the delay.
	if (ProgressLoadingLayer* const door = ProgressLoadingLayer::getCurrentProgressLoading(this))
		door->finishLoading();
}

// --- loading ---------------------------------------------------------------------------------------------------------

void battleLoadingScene::startLoading_ForTalk()
{
	schedule({this, &battleLoadingScene::checkImageDownloadFinish_ForTalk}, pollSeconds);
}

void battleLoadingScene::checkImageDownloadFinish_ForTalk()
{
	if (!arePicturesThere())
		return;
	ProgressLayer::removeCurrentProgress();
	// Stopped before talkLoad, which must run only once.
	unschedule({this, &battleLoadingScene::checkImageDownloadFinish_ForTalk});
	talkLoad();
}

void battleLoadingScene::talkLoad()
{
	// Scheduled before the check, so that the door also opens after a refusal. The dialog depends
	// on that event.
	scheduleOnce({this, &battleLoadingScene::onOpenDelay}, pauseSeconds);
	if (!battleStart::isPlayable())
		return refuse();
	battleDataController::releaseInstance(); // it would keep a battle that somebody has asked for earlier

	const int scenario = comController::getDictParamInt(getPool(), "battle", "scenario_id");
	// Must be set before createMap and createAdventure, which both take their IDs from it.
	scenario_ = comController::getDictParamDict(getPool(), "st", "scenario_data", std::to_string(scenario));
	createMap();
	createAdventure();
	// Not earlier, because until now there is no talk that the key could end.
	setBackKeyEnabled(true);
	callBattleStartRequest();
}

void battleLoadingScene::callBattleStartRequest()
{
	const battleStart::Call call = battleStart::getCall();
	LOG_INFO("calltype = %d", int(call));
	switch (call) {
	case battleStart::Call::quest:
	case battleStart::Call::storyQuest:
		return callStartQuestSuccess();
	case battleStart::Call::guildWar:
		return callStartKassenSuccess();
	case battleStart::Call::castle:
		return callStartCastleSuccess();
	}
	LOG_WARNING("battleLoadingScene: unknown calltype %d", int(call));
	// No bit is set on this path, so the scene could never become ready by itself.
	leaveForHome();
}

void battleLoadingScene::confirmStart()
{
	// The pictures are polled once more before the battle is built, and picturesThere comes from
	// this second poll, not from the one before the talk.
	goNextSceneEx(startConfirmed);
	startLoading_ForBattle();
}

void battleLoadingScene::startLoading_ForBattle()
{
	schedule({this, &battleLoadingScene::checkImageDownloadFinish_ForBattle}, pollSeconds);
}

void battleLoadingScene::checkImageDownloadFinish_ForBattle()
{
	if (!arePicturesThere())
		return;
	// Takes away the layer that goNextSceneEx shows when the talk ends before the pictures are
	// there.
	ProgressLayer::removeCurrentProgress();
	unschedule({this, &battleLoadingScene::checkImageDownloadFinish_ForBattle});
	goNextSceneEx(picturesThere);
	battleLoadingStart();
}

void battleLoadingScene::battleLoadingStart()
{
	screenBattle* const battle = screenBattle::prepare();
	// The notice came before there was a battle to receive it, so the call is made up for here.
	if (startsPaused_)
		battle->resume();
	goNextSceneEx(battleBuilt);
}

void battleLoadingScene::refuse()
{
	LOG_WARNING("battleLoadingScene: the battle data can't be played");
	// Shows nothing yet, as the door is still closed. onDoorLoadingEvent reads the flag when it
	// opens.
	isRefused_ = true;
}

void battleLoadingScene::leaveForHome()
{
	// Stops a running poll, which could otherwise still build the battle and lead into it.
	unscheduleAll();
	if (SceneController::sharedController().isTutorial()) // he has no home yet; the title leads back to his step
		return Screens::get().restart();
	// The home page shows the notices of the last login.
	const Callback<> goOn(this, &battleLoadingScene::openHome);
	// Both callbacks are the same, so whichever the login calls, the home page opens.
	QVAPIHelper::callLogin(goOn, goOn, -1);
}

void battleLoadingScene::openHome()
{
	SceneController::sharedController().setNextScene(TargetScenes::home);
}

// --- the map behind the talk -----------------------------------------------------------------------------------------

int battleLoadingScene::getMapID() const
{
	// Guild wars and sieges have no scenario.
	return comController::getDictParamInt(scenario_ ? scenario_.get() : getPool()->get<Dictionary>("battle"), "map_id");
}

int battleLoadingScene::getAdventureID() const
{
	// 0 stands for no talk: createMap then stops after the music, and createAdventure only
	// schedules talkOver.
	return comController::getDictParamInt(scenario_, "adventure_id");
}

int battleLoadingScene::getAdventureBGID() const
{
	return comController::getDictParamInt(scenario_, "adventure_bg_id");
}

const Dictionary* battleLoadingScene::getMapData() const
{
	LOG_INFO("map_id = %d", getMapID());
	// talkLoad has released the controller before this, so the record comes from a new one.
	return battleDataController::sharedInstance()->getMapDataForNum(getMapID());
}

void battleLoadingScene::createMap()
{
	const Dictionary* const record = getMapData();
	const battleStart::Call call = battleStart::getCall();
	// An all-out guild war has its own music in place of the map's.
	const bool isAllOut = call == battleStart::Call::guildWar && battleStart::isAllOut();
	SoundManager::sharedInstance()->playBGM(isAllOut ? int(bgm::lastCharge)
	                                                 : comController::getDictParamInt(record, "bgm"));
	// The music plays in any case, but the picture is needed only behind a talk. The battle builds
	// its own map.
	if (getAdventureID() == 0)
		return;

	const Ref<Node> holder = Node::create();
	// Outside story quests the map is moved down by tallMapShift.
	holder->setPositionY(call == battleStart::Call::storyQuest ? 0 : -battleDataController::tallMapShift);
	addChild(holder, mapZ);
	map_ = BattleMap::create(record, holder, BattleMap::Use::preview);
	// Scheduled only once map_ is set, which is why updateFrame uses it without a test.
	schedule({this, &battleLoadingScene::updateFrame});
}

void battleLoadingScene::updateFrame()
{
	map_->frameUpdate();
	map_->viewUpdate();
}

// --- the talk --------------------------------------------------------------------------------------------------------

void battleLoadingScene::createAdventure()
{
	// The bit still has to come, or the scene would wait for ever. It comes after the same delay
	// as the door's opening.
	if (getAdventureID() == 0)
		return scheduleOnce({this, &battleLoadingScene::goAdventureAfterScene}, pauseSeconds);

	if (const Ref<Node> background = BattleTalk::createBackground(getAdventureBGID())) {
		addChild(background, backgroundZ);
		// A weak reference is enough, since the scene holds the picture as its child.
		background_ = background;
	}
	talk_ = make<battleEffect_Start>();
	talk_->setAdventureId(getAdventureID());
	// Observed before the talk can send anything: it starts only when the door has opened.
	notices::observe(battleEffect_Start::finishEvent, {this, &battleLoadingScene::sceneStartFinish});
	notices::observe(AdventureController::backgroundOn, {this, &battleLoadingScene::bgon});
	notices::observe(AdventureController::backgroundOff, {this, &battleLoadingScene::bgoff});
	addChild(talk_, talkZ);
}

void battleLoadingScene::setVisibleBG(bool visible)
{
	if (background_)
		background_->setVisible(visible);
}

void battleLoadingScene::keyBackClicked()
{
	// After the talk has ended talk_ is null, so pressing again doesn't schedule talkOver a second
	// time.
	if (!talk_)
		return;
	if (comController::getDictParamInt(getPool(), "pc", "is_tutorial") != 0)
		LOG_INFO("battleLoadingScene::keyBackClicked() チュートリアル中");
	else
		sceneStartFinish();
}

void battleLoadingScene::sceneStartFinish()
{
	// Released first, so that no second finish notice is heard. The map stays in view but is no
	// longer stepped.
	releaseSceneStart();
	scheduleOnce({this, &battleLoadingScene::goAdventureAfterScene}, 0.1f);
}

void battleLoadingScene::releaseSceneStart()
{
	notices::ignore(this, battleEffect_Start::finishEvent);
	notices::ignore(this, AdventureController::backgroundOn);
	notices::ignore(this, AdventureController::backgroundOff);
	unschedule({this, &battleLoadingScene::updateFrame});
	// Also reached from onExit, when there may never have been a talk or it has already gone.
	if (talk_)
		std::exchange(talk_, nullptr)->removeFromParent();
}
