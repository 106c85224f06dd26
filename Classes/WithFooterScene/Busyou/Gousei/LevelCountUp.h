// The level bar after a fusion, tick by tick: it fills once for each level, and rests when it is full.
#pragma once

class LevelCountUp {
public:
	LevelCountUp() = default;
	/// Levels with their fractions. It never counts down.
	LevelCountUp(float from, float to);

	int getFirstLevel() const { return int(from_); }
	int getLastLevel() const { return int(to_); }
	bool isLevelUp() const { return getFirstLevel() < getLastLevel(); }
	/// 0 to 1, at the very end.
	float getLastBar() const { return to_ - float(getLastLevel()); }

	struct Tick {
		float bar = 0;
		int reachedLevel = 0; // in the tick in which the bar becomes full
		bool hasEnded = false;
	};
	Tick tick();
	/// The next tick completes the bar's way in this level.
	void hurry();

private:
	float from_ = 0, to_ = 0;
	int level_ = 0, step_ = 0, rest_ = 0;
};
