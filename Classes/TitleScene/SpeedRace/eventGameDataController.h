// The race's tuning, from the downloaded "EventGameSettingData.json". Without that table the built-in values hold; with
// it, a missing key reads 0.
#pragma once

#include "util/Game.h"

class eventGameDataController : public Object {
public:
	/// Reads the file at the first use, and again after `releaseInstance`.
	static const eventGameDataController& sharedInstance();
	static void releaseInstance();
	bool init();

	/// So much mileage is worth so many points.
	int getPointAddDistance() const { return get("point_add_distance", 25); }
	int getPointAddValue() const { return get("point_add_value", 1); }

	/// Base and spread of the counters that bring rivals, and of their speed sideways.
	int getEnemyAppearDef() const { return get("enemy_appear_def", 100); }
	int getEnemyAppearRand() const { return get("enemy_appear_rand", 10); }
	int getEnemyVecXDef() const { return get("enemy_vec_x_def", 10); }
	int getEnemyVecXRand() const { return get("enemy_vec_x_rand", 10); }
	/// Their speed ahead, and what is added to it after each distance.
	int getEnemyVecYBase() const { return get("enemy_vec_y_base", 5); }
	int getEnemyVecYAdd() const { return get("enemy_vec_y_add", 2); }
	int getEnemyVecYAddDistance() const { return get("enemy_vec_y_add_distance", 20000); }

	/// How long the car can't crash after a restart, and its blinks a second.
	int getInvisibleSec() const { return get("invisible_sec", 5); }
	int getInvisibleBlinkNum() const { return get("invisible_blink_num", 8); }

	/// A milestone's distance from the one before it, and the seconds that it banks; from index 0.
	int getExtendDistance(int index) const;
	int getExtendAddTime(int index) const;

	/// The text to post, with "[@PLAYER]" and "[@POINT]".
	std::string getTwitterText() const;

private:
	int get(std::string_view key, int builtIn) const;

	Ref<Dictionary> table_; // of JSON texts
};
