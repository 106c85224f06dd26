// A rival: it drives ahead at its own speed and crosses the road from wall to wall.
#pragma once

#include "Classes/TitleScene/SpeedRace/SpeedRaceCar.h"

class SpeedRace_EnemyObject : public SpeedRaceCar {
public:
	/// Just outside the screen, above it or below. The further the player has come, the faster it is.
	static Ref<SpeedRace_EnemyObject> createEnemy(int type, int x, int speedX, int mileage, bool isFromBehind,
	                                              int mapMode);

	/// The player's mileage, from which its place on the screen follows.
	void setScrollMile(int mileage) { scrollMileage_ = mileage; }
	void changeMapMode(int mode);
	void frameUpdate();

	Rect getHitRect() const { return getRectAround(body); }
	/// Turn it back into the road; at the left wall it is also put back by as much as it stuck out.
	void setLeftReflection(int wallX);
	void setRightReflection();
	bool checkViewOut() const;

private:
	static constexpr Size body{50, 100};

	Point speed_;
	double mileage_ = 0, scrollMileage_ = 0; // whole numbers
};
