/*
 * Loads the armature of a car by its type and plays the movement that fits its pose and map.
 */
#include "Classes/TitleScene/SpeedRace/SpeedRaceCar.h"

#include "Classes/TitleScene/MiniGame/GameFolder.h"

void SpeedRaceCar::loadCar(int type)
{
	static constexpr int armatureTag = 999;

	type_ = type;
	armature_ = GameFolder::racing().createArmature(format("sr_car_%d", type));
	addChild(armature_, 0, armatureTag);
}

void SpeedRaceCar::showPose(Pose pose)
{
	// Map mode 1 uses movements 4 to 6: crashed (3) becomes 6 there, and type 2 plays "car_2_6".
	const int movement = int(pose) + (mapMode_ == 1 ? 3 : 0);
	if (std::exchange(movement_, movement) != movement)
		armature_->play(format("car_%d_%d", type_, movement));
}

Rect SpeedRaceCar::getRectAround(Size size) const
{
	return {getPositionX() - size.width / 2, getPositionY() - size.height / 2, size.width, size.height};
}
