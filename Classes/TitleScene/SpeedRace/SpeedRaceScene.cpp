/*
 * Runs the racing game from title and help through the race to its result. state_ decides what a
 * touch does and whether update moves anything; the timed changes are actions of this scene, so
 * that leaveRace can cancel them together. While racing, each step turns the car's speed into
 * mileage, hands that to clock, map and traffic, moves the cars, tests for hits and finally asks
 * the clock whether the race goes on. Screens, map, player's car and hud are built once on entry,
 * while signs and rivals belong to a single race.
 */
#include "Classes/TitleScene/SpeedRace/SpeedRaceScene.h"

#include "Classes/SceneController.h"
#include "Classes/TitleScene/MiniGame/GameFolder.h"
#include "Classes/TitleScene/SpeedRace/SpeedRaceResult.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_EnemyObject.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_Map.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_MyObject.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_UI.h"
#include "Classes/TitleScene/SpeedRace/eventGameDataController.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/base/Notices.h"
#include "engine/scene/Action.h"
#include "engine/scene/Stage.h"
#include "net/DeviceAccess.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"

namespace {

using Self = SpeedRaceScene;
using Wall = SpeedRace_Map::Wall;

constexpr int carZ = 100, hudZ = 1000, signZ = 1100;
constexpr int signTag = 1520; // "ready" or "go"
constexpr int pedalForce = 3;

// The limit belongs to the Stage and not to this scene, so onExit has to set it back to one.
void allowTwoFingers(bool on)
{
	Stage::get().setMostTouches(on ? 2 : 1);
}

} // namespace

Ref<Scene> SpeedRaceScene::scene()
{
	const Ref<Scene> scene = Scene::create();
	scene->addChild(make<SpeedRaceScene>());
	return scene;
}

SpeedRaceScene::SpeedRaceScene() = default;
SpeedRaceScene::~SpeedRaceScene() = default;

void SpeedRaceScene::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();
	allowTwoFingers(true);
	setTouchOneByOne(true);
	setTouchEnabled(true); // before the groups, so that their buttons are asked first
	// Runs on all screens, but update returns at once unless the state is racing.
	schedule({this, &Self::update}, 1.f / speedRace::stepsASecond);
	// Both loaders have to run before initStart, because showScreen uses all the groups and the
	// hud.
	loadScreens();
	loadField();
	initStart();
}

void SpeedRaceScene::onExit()
{
	allowTwoFingers(false);
	// Timer and notices end before the children are removed, since their handlers work with them.
	unscheduleAll();
	notices::ignoreAll(this);
	eventGameDataController::releaseInstance();
	Layer::onExit();
	removeAllChildren();
}

void SpeedRaceScene::loadScreens()
{
	background_ = addLayoutGroup(*this, 10, 1234);
	title_ = addLayoutGroup(*this, 210, 5234);
	help_ = addLayoutGroup(*this, 210, 3234);
	result_ = make<SpeedRaceResult>();
	addChild(result_, 210, 4234);

	const GameFolder folder = GameFolder::racing();
	// The start picture is loaded twice: background_ stays visible on all screens except help,
	// while title_ with its button shows on the title screen only.
	folder.addPanel(*background_, "sr_start/sr_start", "1_2_1_2_start_minigame");
	folder.addPanel(*title_, "sr_start/sr_start", "1_2_1_2_start_minigame");
	folder.addPanel(*title_, "sr_start/button", "Panel_5");
	folder.addPanel(*help_, "sr_play/sr_play", "sr_play");
	folder.addPanel(*help_, "sr_play/button", "Panel_6");

	UIWidgetUtil::setButtonSelector(title_, "Button_start_1", {this, &Self::onExitMinigame});
	UIWidgetUtil::setButtonSelector(help_, "Button_play_1", {this, &Self::initStart});
	UIWidgetUtil::setButtonSelector(result_, "Button_result_1", {this, &Self::initStart});
	// Leads straight into the next race, without title and help.
	UIWidgetUtil::setButtonSelector(result_, "Button_result_2", {this, &Self::initPlay});
	UIWidgetUtil::setButtonSelector(result_, "Button_result_3", {this, &Self::tweet});
}

void SpeedRaceScene::loadField()
{
	field_ = addLayoutGroup(*this, 110, 2234);
	map_ = make<SpeedRace_Map>();
	car_ = SpeedRace_MyObject::createMyObject();
	hud_ = make<SpeedRace_UI>();
	field_->addChild(map_);
	// Player's car, rivals and hud share this layer of the map; their z order keeps the hud above
	// the cars.
	map_->getOnLoadLayer().addChild(car_, carZ);
	map_->getOnLoadLayer().addChild(hud_, hudZ);
}

// --- screens ---------------------------------------------------------------------------------------------------------

void SpeedRaceScene::showScreen(State state)
{
	// racing and timeUp are set directly and do not pass through here, so what ready has made
	// visible stays until the race is left.
	state_ = state;
	takesTouches_ = state != State::result;
	background_->setVisible(state != State::help);
	title_->setVisible(state == State::title);
	help_->setVisible(state == State::help);
	field_->setVisible(state == State::ready);
	result_->setVisible(state == State::result);
	hud_->setReturnBtnView(state == State::ready);
	SoundManager::sharedInstance()->playBGM(state == State::ready ? bgm::none : bgm::title);
}

void SpeedRaceScene::initStart()
{
	showScreen(State::title);
}

void SpeedRaceScene::initHelp()
{
	showScreen(State::help);
}

void SpeedRaceScene::initPlay()
{
	showScreen(State::ready);
	// Observed only during a race; leaveRace ends it.
	notices::observe(SpeedRace_UI::returnNotice, {this, &Self::returnStartScene});
	highScore_ = scores_.getHighScore();
	mileage_ = 0;
	elapsed_ = 0;
	// A fresh Clock has its full 30 seconds, an empty bank and the first milestone ahead; a fresh
	// Traffic has a new random seed. Nothing is carried over from the last race.
	clock_ = {};
	traffic_ = speedRace::Traffic();
	hud_->setInitialize();
	hud_->setRemain(clock_.getRemaining());
	result_->releaseResultScore();

	// Both armatures are made in advance and play "null" until timeUp and changeTimeupTouch give
	// them their real movement. The slots are weak: the scene holds the armatures as children, and
	// leaveRace removes them.
	for (Weak<Armature>* const slot : {&timeUpSign_, &tapPrompt_}) {
		const Ref<Armature> armature = GameFolder::racing().createArmature("sr_timeup");
		armature->setPosition(320, 480);
		armature->play("null");
		addChild(armature, signZ);
		*slot = armature.get();
	}
	showSign("ready.png");
	SoundManager::sharedInstance()->playSEIgnorePlayableCount(se::ready); // the tap has just sounded
	// Until then the state is ready, in which update moves nothing and touchBegan takes no touch.
	runAction(sequence(wait(2), call({this, &Self::changePlaying})));
}

void SpeedRaceScene::changePlaying()
{
	state_ = State::racing;
	showSign("go.png");
	SoundManager::sharedInstance()->playJINGLE(jingle::raceBegins); // the car stops all effects
	hud_->setReturnBtn(true);
}

void SpeedRaceScene::showSign(std::string_view picture)
{
	// Both signs use one tag, so "go" replaces "ready", and whoever removes the sign need not know
	// which one it is.
	removeChildByTag(signTag);
	if (const Ref<Sprite> sign = Sprite::create(GameFolder::racing().getPath(picture))) {
		sign->setPosition(360, 520);
		addChild(sign, signZ, signTag);
	}
}

void SpeedRaceScene::timeUp()
{
	SoundManager::sharedInstance()->stopSE();
	// From here on update does nothing, and a touch opens the result, even before the tap prompt
	// appears two seconds later.
	state_ = State::timeUp;
	hud_->setTimeUp();
	timeUpSign_->play("timeup");
	runAction(sequence(wait(2), call({this, &Self::changeTimeupTouch})));
}

void SpeedRaceScene::changeTimeupTouch()
{
	tapPrompt_->play("tap");
}

/// Ends every wait of the race, and leaves the field ready for the next one.
void SpeedRaceScene::leaveRace()
{
	notices::ignore(this, SpeedRace_UI::returnNotice);
	// Otherwise a pending changePlaying or changeTimeupTouch would still run after the race has
	// been left.
	stopAllActions();
	removeChildByTag(signTag);
	removeChild(timeUpSign_.get());
	removeChild(tapPrompt_.get());
	// The map's layer holds the rivals as well as the list, so they have to be taken out of both.
	for (const Ref<SpeedRace_EnemyObject>& rival : std::exchange(rivals_, {}))
		rival->removeFromParent();
	car_->setInitialize();
	map_->setInitialize();
}

void SpeedRaceScene::returnStartScene()
{
	SoundManager::sharedInstance()->stopSE();
	leaveRace();
	initStart();
}

void SpeedRaceScene::initResult()
{
	// Has to come first: it stops all actions, and so would cancel the wait that is started below.
	leaveRace();
	showScreen(State::result);
	SoundManager::sharedInstance()->playJINGLE(jingle::raceRun);

	const int score = speedRace::convertMilageToScore(mileage_);
	// An equal score is no record. highScore_ is raised before reveal, so a new record also
	// appears as the highest score.
	const bool isRecord = score > highScore_;
	if (isRecord) {
		highScore_ = score;
		scores_.saveHighScore(score);
	}
	result_->reveal(score, highScore_, isRecord);
	runAction(sequence(wait(1), call({this, &Self::isModeChangeOn})));
}

void SpeedRaceScene::tweet()
{
	// mileage_ is reset only when the next race begins, so the text names the score of the race
	// just shown.
	const std::string text = speedRace::getTweetMessage(eventGameDataController::sharedInstance().getTwitterText(),
	                                                    dataPool().getString("pc.name").value_or(""),
	                                                    speedRace::convertMilageToScore(mileage_));
	KamoronExt::DeviceAccess::onTweetButton2(text, GameFolder::racing().getPath("output/photo.png"));
}

void SpeedRaceScene::onExitMinigame()
{
	SceneController& scenes = SceneController::sharedController();
	scenes.openHubAt(FooterPageID::menu);
}

// --- touches ---------------------------------------------------------------------------------------------------------

bool SpeedRaceScene::touchBegan(Touch& touch)
{
	if (!takesTouches_)
		return false;
	switch (state_) {
	case State::title:
		initHelp();
		return false;
	case State::help:
		initPlay();
		return false;
	case State::timeUp:
		initResult();
		return false;
	// Only a touch during the race is claimed, because it goes on to steer; the other states act
	// on it at once and let it go.
	case State::racing:
		hud_->setLastTouchPoint(touch.getLocation());
		removeChildByTag(signTag);
		return true;
	default:
		return false;
	}
}

void SpeedRaceScene::touchMoved(Touch& touch)
{
	// A touch that began during the race can still move after the time is up.
	if (state_ != State::racing)
		return;
	const float dx = touch.getDelta().x;
	hud_->addHandleAngle(dx);
	hud_->setLastTouchPoint(touch.getLocation());
	// The wheel on the hud follows the finger at once, but the car does not steer before it has
	// left the start.
	if (mileage_ > 0)
		car_->handle(int(SpeedRace_UI::calcHandleAngle(dx)));
}

void SpeedRaceScene::touchEnded(Touch&)
{
	hud_->setLastTouchPoint({});
}

// --- a step ----------------------------------------------------------------------------------------------------------

void SpeedRaceScene::update(float seconds)
{
	if (state_ != State::racing)
		return;
	if (hud_->getAcceleStatus())
		car_->accele(pedalForce);
	else
		car_->brake(-pedalForce);
	// Read after the pedal has acted, so mileage, clock and display use the speed of this very
	// step.
	const int speed = car_->getScrollSpeed();
	mileage_ += speed;
	clock_.drive(speed);
	// Time begins to run only when the car has moved, so waiting at the start costs nothing.
	// elapsed_ runs regardless and takes the "go" sign away after a second.
	if (mileage_ > 0)
		clock_.pass(seconds);
	elapsed_ += seconds;
	if (elapsed_ > 1)
		removeChildByTag(signTag);
	hud_->setScore(speedRace::convertMilageToScore(mileage_));
	hud_->setSpeed(speed);
	hud_->setRemain(clock_.getRemaining());

	map_->setMileage(mileage_);
	// During a map change the traffic is not asked at all, so no rivals come and its counters
	// stand still.
	if (!map_->getMapChangeStatus())
		spawnEnemy();
	if (car_->getMapMode() != map_->getMapMode())
		car_->changeMapMode(map_->getMapMode());
	car_->frameUpdate();
	moveRivals();
	// Tested after the car has moved in this step, and against the walls that setMileage has just
	// placed.
	if (map_->checkHitWall(car_->getHitRect()) != Wall::none)
		car_->setClash();
	gameoverchk();

	// Comes last: a milestone reached in the same step has already filled the bank through drive,
	// and so can still save the race.
	if (!clock_.refill())
		timeUp();
}

void SpeedRaceScene::spawnEnemy()
{
	const auto [ahead, behind] = traffic_.step(mileage_);
	if (ahead)
		addRival(false);
	if (behind)
		addRival(true);
}

void SpeedRaceScene::addRival(bool isFromBehind)
{
	const int type = traffic_.getSpawnEnemyType();
	const int x = traffic_.getSpawnEnemyPosX(map_->getLeftWall_PosX(), map_->getRightWall_PosX());
	// Mileage and map are given at the start and renewed by moveRivals in each step.
	rivals_.push_back(SpeedRace_EnemyObject::createEnemy(type, x, traffic_.getSpawnEnemyVecX(), mileage_, isFromBehind,
	                                                     map_->getMapMode()));
	map_->getOnLoadLayer().addChild(rivals_.back(), carZ);
}

void SpeedRaceScene::moveRivals()
{
	for (const Ref<SpeedRace_EnemyObject>& rival : rivals_) {
		rival->setScrollMile(mileage_);
		rival->changeMapMode(map_->getMapMode());
		rival->frameUpdate();
		// Walls come before the player's car. The rectangle is asked for again afterwards, since a
		// reflection may have changed it.
		if (const Wall wall = map_->checkHitWall(rival->getHitRect()); wall == Wall::left)
			rival->setLeftReflection(map_->getLeftWall_PosX());
		else if (wall == Wall::right)
			rival->setRightReflection();
		car_->checkHitEnemy(rival->getHitRect());
		if (rival->checkViewOut())
			rival->removeFromParent();
	}
	// Erasing inside the loop would invalidate its iterators. A rival out of view therefore only
	// loses its parent there, and that marks it for removal here.
	std::erase_if(rivals_, [](const Ref<SpeedRace_EnemyObject>& rival) { return !rival->getParent(); });
}

void SpeedRaceScene::gameoverchk()
{
	// state_ is left as it is, so update goes on running after this.
	if (car_->isGameOver()) {
		car_->setGameOver();
		hud_->setGameOver();
	}
}
