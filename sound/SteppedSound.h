// The whole library without threads, clock or device, for tests and measurements. It is driven by hand, 16 ms at a
// time, and keeps all that it plays.
#pragma once

#include "engine/audio/AudioOutput.h"

#include <cstdint>
#include <vector>

class SteppedSound {
public:
	/// Starts the library, with a configuration text if need be.
	explicit SteppedSound(const char* configuration = nullptr);
	~SteppedSound();
	SteppedSound(const SteppedSound&) = delete;
	SteppedSound& operator=(const SteppedSound&) = delete;

	/// One pass of each thread: 512 frames. (The first two only play the silence with which every output starts.)
	void step(int count = 1);
	/// All that was played since the start, left and right in turn.
	const std::vector<std::int16_t>& getSamples() const { return output_.getSamples(); }
	/// Drops what was played so far.
	void forget() { output_.forget(); }

private:
	engine::BufferOutput output_;
};
