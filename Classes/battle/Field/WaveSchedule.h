// When the entries of a battle's wave list are due, read once from the list.
#pragma once

#include "util/Game.h"

#include <span>
#include <vector>

class WaveSchedule {
public:
	WaveSchedule() = default;
	explicit WaveSchedule(const Array* waves);

	/// The places in the list of the entries that fire in this frame, in order. An entry never overtakes one before it:
	/// if it would, it doesn't fire at all.
	std::span<const int> getDue(int frame) const;

	int getTimeUpFrame() const { return timeUpFrame_; }
	/// The entries that bring an enemy.
	int getEnemyTotal() const { return enemyTotal_; }
	int getWaveTotal() const { return waveTotal_; }

private:
	std::vector<int> frames_, places_; // of the entries that fire; the frames ascend
	int timeUpFrame_ = 0, enemyTotal_ = 0, waveTotal_ = 0;
};
