// A number of a result screen that runs up to its total, with a sound for as long as it runs.
#pragma once

#include "sound/SoundID.h"

#include <cstdint>

/// A looping effect that is started once, and ends with its owner at the latest.
class CountSound {
public:
	explicit CountSound(SoundID sound) : sound_(sound) {}
	CountSound(const CountSound&) = delete;
	CountSound& operator=(const CountSound&) = delete;
	~CountSound() { stop(); }

	void start();
	void stop();

private:
	SoundID sound_;
	int slot_ = -1;
	bool wasStarted_ = false;
};

class CountUp {
public:
	explicit CountUp(SoundID sound = se::pointCount, int divisor = 7) : sound_(sound), divisor_(divisor) {}

	void setTotal(int total) { total_ = total; }
	int getTotal() const { return total_; }
	int getShown() const { return shown_; }
	bool isThrough() const { return shown_ >= total_; }

	/// One frame: adds the total's share, at least 1 and never past it. Answers what it has added.
	int step();
	/// The next step brings all the rest.
	void hurry() { divisor_ = 1; }
	/// At the total at once, in silence.
	void finish();

private:
	CountSound sound_;
	int divisor_, total_ = 0, shown_ = 0;
};
