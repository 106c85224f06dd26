/*
 * Moves a rival by a mileage of its own. Its height on the screen is the gap between that mileage
 * and the player's, so setScrollMile has to bring the player's current mileage before frameUpdate
 * places the car.
 */
#include "Classes/TitleScene/SpeedRace/SpeedRace_EnemyObject.h"

#include "Classes/TitleScene/SpeedRace/eventGameDataController.h"

/// Where a rival shows that has the player's mileage.
static constexpr int horizon = 1024;

Ref<SpeedRace_EnemyObject> SpeedRace_EnemyObject::createEnemy(int type, int x, int speedX, int mileage,
                                                              bool isFromBehind, int mapMode)
{
	const eventGameDataController& tuning = eventGameDataController::sharedInstance();
	const int stretch = tuning.getEnemyVecYAddDistance();
	// The division is between whole numbers, so the speed rises in jumps: with the built-in
	// values, mileage 45000 gives 45000 / 20000 = 2, times 2 is 4 on top of the base 5. A stretch
	// of 0 adds nothing instead of dividing by zero.
	const float added = stretch == 0 ? 0 : float(tuning.getEnemyVecYAdd()) * float(mileage / stretch);

	Ref<SpeedRace_EnemyObject> rival = make<SpeedRace_EnemyObject>();
	rival->loadCar(type);
	rival->changeMapMode(mapMode);
	rival->speed_ = {float(speedX), float(tuning.getEnemyVecYBase()) + added};
	rival->setPosition(float(x), isFromBehind ? 0 : horizon);
	// At mileage 3000 a rival from behind starts at 1976; once setScrollMile has brought 3000, its
	// height is 1976 - 3000 + 1024 = 0, where it was placed.
	rival->scrollMileage_ = rival->mileage_ = isFromBehind ? mileage - horizon : mileage;
	return rival;
}

void SpeedRace_EnemyObject::changeMapMode(int mode)
{
	mapMode_ = mode;
	showPose(Pose::driving);
}

void SpeedRace_EnemyObject::frameUpdate()
{
	mileage_ += speed_.y;
	setPosition(getPositionX() + speed_.x, float(mileage_ - scrollMileage_ + horizon));
}

void SpeedRace_EnemyObject::setLeftReflection(int wallX)
{
	const float overlap = float(wallX) - getHitRect().x;
	// Taking the absolute value, not the opposite, keeps it heading inwards even if the wall is
	// reported twice.
	speed_.x = std::abs(speed_.x);
	setPositionX(float(wallX) + overlap + body.width / 2);
}

void SpeedRace_EnemyObject::setRightReflection()
{
	speed_.x = -std::abs(speed_.x);
}

bool SpeedRace_EnemyObject::checkViewOut() const
{
	return getPositionY() > 1280 || getPositionY() < -512;
}
