/*
 * Turns the waves' relative delays into absolute frames once, so that getDue is a mere binary
 * search.
 */
#include "Classes/battle/Field/WaveSchedule.h"

#include "util/comController.h"

WaveSchedule::WaveSchedule(const Array* waves)
{
	double delays = 0, end = 0; // wide enough for any data
	for (int place = 0; waves && place < waves->size(); ++place) {
		const auto read = [entry = waves->get<Dictionary>(place)](const char* key) {
			return comController::getDictParamInt(entry, key);
		};
		delays += read("wave_countup_delay");
		if (read("end_time") != 0)
			end = read("wave_delay");
		enemyTotal_ += read("enemy_id") != 0;
		waveTotal_ = std::max(waveTotal_, read("wave_count"));

		// Delays add up: entries of 100+0, 50+30 and 90+20 fall on 100, 80 and 140. The second is
		// dropped, yet its delay and its enemy still count.
		const int frame = toInt(read("wave_delay") + delays);
		if (frames_.empty() || frame >= frames_.back()) {
			frames_.push_back(frame);
			places_.push_back(place);
		}
	}
	timeUpFrame_ = toInt(end + delays);
}

std::span<const int> WaveSchedule::getDue(int frame) const
{
	const auto due = std::ranges::equal_range(frames_, frame);
	// Points into places_, so it must not outlive the schedule.
	return std::span(places_).subspan(std::size_t(due.begin() - frames_.begin()), due.size());
}
