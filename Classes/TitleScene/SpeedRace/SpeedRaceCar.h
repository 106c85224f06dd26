// What the player's car and its rivals share: an armature with three poses on each of the two maps.
#pragma once

#include "engine/armature/Armature.h"
#include "engine/scene/Sprite.h"
#include "util/Game.h"

class SpeedRaceCar : public Sprite {
public:
	int getMapMode() const { return mapMode_; }

protected:
	enum class Pose { standing = 1, driving = 2, crashed = 3 };

	void loadCar(int type);
	/// As it looks on this map; a pose that shows already goes on.
	void showPose(Pose pose);
	Rect getRectAround(Size size) const;

	int mapMode_ = 0;

private:
	int type_ = 0, movement_ = 0;
	Ref<Armature> armature_;
};
