// A film's sound on its way to the machine's sound device.
#pragma once

#include "engine/audio/SdlDevice.h"

#include <cstdint>
#include <vector>

namespace device {

class FilmSound {
public:
	/// Silent, and in the film's way in nothing, when there is no sound device.
	FilmSound(int rate, int channels);

	void add(const std::vector<float>& samples);

	/// Is there a device that plays?
	bool isHeard() const { return device_.getId() != 0; }
	/// Seconds of the film that have been played.
	double getPosition() const;

private:
	engine::SdlDevice device_;
	double samplesASecond_;
	std::uint64_t added_ = 0; // samples
};

} // namespace device
