// The rules of the race that need no picture: score, clock, traffic and the text to post. Their numbers come from
// eventGameDataController. Speeds are points a step, and a step is 1/30 s.
#pragma once

#include "engine/base/Random.h"
#include "util/Game.h"

namespace speedRace {

inline constexpr int stepsASecond = 30;
inline constexpr int mostScore = 9999;

int convertMilageToScore(int mileage);
/// The template with "[@PLAYER]" and "[@POINT]" filled in; other tokens fall away, and an open one ends the text.
std::string getTweetMessage(std::string_view pattern, std::string_view player, int score);

/// Milestones put seconds into a bank, which pays out only when the clock has run down.
class Clock {
public:
	static constexpr float full = 30;

	Clock();

	void drive(int distance);
	void pass(float seconds) { remaining_ -= seconds; }
	/// Fills a clock that has run down from the bank; false when the race is over.
	bool refill();

	float getRemaining() const { return remaining_; }
	float getBank() const { return bank_; }

private:
	float remaining_ = full, bank_ = 0;
	int milestone_ = 0, toMilestone_;
};

/// Says when rivals come, and what they are like.
class Traffic {
public:
	struct Arrivals {
		bool ahead = false, behind = false;
	};

	explicit Traffic(std::uint32_t seed = Random::get().nextUnsigned()) : random_(seed) {}

	/// One step. Rivals come from behind only while the player stands where the last one came from ahead.
	Arrivals step(int mileage);

	/// The number of a car's armature.
	int getSpawnEnemyType();
	int getSpawnEnemyPosX(int leftWall, int rightWall);
	int getSpawnEnemyVecX();

private:
	/// The first rival comes from ahead at once; one from behind after two seconds.
	static int getSpawnRule1CounterFirst() { return 0; }
	static int getSpawnRule3CounterFirst() { return 60; }
	int drawCounter();

	Random random_;
	int lastMileage_ = 0, frontCounter_ = getSpawnRule1CounterFirst(), rearCounter_ = getSpawnRule3CounterFirst();
};

} // namespace speedRace
