/*
 * Runs the player's car as a small state machine: driving, crashed, waiting, and driving again.
 * The pedal sets the acceleration through accele or brake, and frameUpdate turns it into speed and
 * height on the screen. setClash starts a timed action that ends in clashend; after that,
 * setGameOver has to clear the request for a reset before accele can restart the car.
 */
#include "Classes/TitleScene/SpeedRace/SpeedRace_MyObject.h"

#include "Classes/TitleScene/MiniGame/GameFolder.h"
#include "Classes/TitleScene/SpeedRace/eventGameDataController.h"
#include "engine/scene/Action.h"
#include "sound/SoundManager.h"

namespace {

constexpr int playersCar = 3;
constexpr int topSpeed = 50, mostAcceleration = 40, hardestBraking = -10;
/// On the screen it moves up under the pedal and falls back without.
constexpr float lowestY = 330, highestY = 540, leftmostX = 30, rightmostX = 610;
constexpr Point startPlace{320, lowestY}, restartPlace{500, lowestY};
constexpr float crashSeconds = 2;

struct Sounds {
	SoundID driving, braking, crash;
};

Sounds getSounds(int mapMode)
{
	return mapMode == 1 ? Sounds{se::seaWheels, se::seaBrakes, se::seaCrash}
	                    : Sounds{se::villageWheels, se::villageBrakes, se::villageCrash};
}

void playAlone(SoundID sound)
{
	// The wheels' sound is cut first, so that it doesn't run on under the crash.
	SoundManager::sharedInstance()->stopSE();
	SoundManager::sharedInstance()->playSEIgnorePlayableCount(sound);
}

} // namespace

bool SpeedRace_MyObject::init()
{
	loadCar(playersCar);
	effect_ = GameFolder::racing().createArmature("sr_ef");
	addChild(effect_, 1);
	setInitialize();
	return true;
}

void SpeedRace_MyObject::setInitialize()
{
	// A clashend or mutekiend still pending from the last race would otherwise change the state of
	// the new one.
	stopAllActions();
	speed_ = acceleration_ = mapMode_ = 0;
	isInvincible_ = asksForReset_ = isDrivingSoundOn_ = false;
	setPosition(startPlace);
	// Blinking may have been cut off while the car was hidden.
	setVisible(true);
	effect_->play("null");
	startAppear();
}

void SpeedRace_MyObject::startAppear()
{
	state_ = State::driving;
	showPose(Pose::standing);
}

void SpeedRace_MyObject::accele(int amount)
{
	if (state_ == State::driving) {
		acceleration_ = std::min(acceleration_ + amount, mostAcceleration);
		showPose(Pose::driving);
		// The pedal calls this at each step, so the flag lets the sound start only on the first
		// one.
		if (!std::exchange(isDrivingSoundOn_, true))
			playAlone(getSounds(mapMode_).driving);
	} else if (state_ == State::waiting && !asksForReset_) {
		// The press only ends the wait; acceleration begins with the next call.
		restart();
	}
}

void SpeedRace_MyObject::restart()
{
	const eventGameDataController& tuning = eventGameDataController::sharedInstance();
	// The range keeps the blink count small and rules out a negative time. At 0 seconds the car
	// can crash again at once.
	const int seconds = std::clamp(tuning.getInvisibleSec(), 0, 1000);
	state_ = State::driving;
	isInvincible_ = seconds > 0;
	// With the built-in values this is 5 seconds with 5 * 8 = 40 blinks, after which the car can
	// crash again.
	runAction(sequence(blink(float(seconds), seconds * tuning.getInvisibleBlinkNum()),
	                   call({this, &SpeedRace_MyObject::mutekiend})));
}

void SpeedRace_MyObject::brake(int amount)
{
	if (state_ != State::driving)
		return;
	// Braking replaces the acceleration instead of lowering it: from 40, an amount of -3 gives -3
	// at once, and -20 is held at -10.
	acceleration_ = std::max(amount, hardestBraking);
	SoundManager* const sounds = SoundManager::sharedInstance();
	if (std::exchange(isDrivingSoundOn_, false)) {
		sounds->stopSE();
		sounds->playSE(getSounds(mapMode_).braking);
	}
	// Once the car stands, the braking sound has to end too.
	if (speed_ == 0)
		sounds->stopSE();
}

void SpeedRace_MyObject::frameUpdate()
{
	if (state_ != State::driving)
		return;
	speed_ = std::clamp(speed_ + acceleration_, 0, topSpeed);
	if (speed_ == 0)
		showPose(Pose::standing);
	// It climbs 2 a step and falls 10, so the way from 330 to 540 takes 105 steps up and 21 down.
	if (acceleration_ != 0)
		setPositionY(std::clamp(getPositionY() + (acceleration_ > 0 ? 2.f : -10.f), lowestY, highestY));
}

void SpeedRace_MyObject::handle(int dx)
{
	if (state_ == State::driving)
		setPositionX(std::clamp(getPositionX() + float(dx), leftmostX, rightmostX));
}

void SpeedRace_MyObject::changeMapMode(int mode)
{
	mapMode_ = mode;
	isDrivingSoundOn_ = false; // the next step starts the new map's
}

void SpeedRace_MyObject::checkHitEnemy(const Rect& rival)
{
	if (getHitRect().intersects(rival))
		setClash();
}

void SpeedRace_MyObject::setClash()
{
	if (state_ != State::driving || isInvincible_)
		return;
	// Leaving the driving state makes brake, handle and frameUpdate do nothing, and a second hit
	// is ignored.
	state_ = State::crashed;
	speed_ = acceleration_ = 0;
	showPose(Pose::crashed);
	effect_->play("car_ef_1");
	playAlone(getSounds(mapMode_).crash);
	// Cleared so that the first accele after the restart plays the wheels again.
	isDrivingSoundOn_ = false;
	runAction(sequence(wait(crashSeconds), call({this, &SpeedRace_MyObject::clashend})));
}

void SpeedRace_MyObject::clashend()
{
	state_ = State::waiting;
	asksForReset_ = true;
	setPosition(restartPlace);
	setVisible(true);
	showPose(Pose::standing);
	effect_->pause();
}
