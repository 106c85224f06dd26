// The samples of one Vorbis material in memory. The update thread decodes it, well ahead of the voices that play it;
// the output thread only reads what is there. Loops and further voices cost no more than plain samples.
#pragma once

#include "sound/runtime/Memory.h"
#include "sound/voice/VorbisFile.h"

#include <atomic>
#include <cstdint>
#include <optional>

namespace ZORV {

class DecodedMaterial {
public:
	/// Longer ones are decoded by each voice while it plays: four minutes of one channel at 32000 Hz.
	static constexpr std::int64_t mostBytes = 16 * 1024 * 1024;

	enum State { decoding, whole, broken };

	/// Decodes the first half second. An unusable one has no samples.
	explicit DecodedMaterial(const std::uint8_t* material);

	bool isUsable() const { return samples_ != nullptr; }
	/// Is the frame there that is played at that time?
	bool reaches(int startMilliseconds) const;
	/// Some more: much more than is played between two updates.
	void decode();

	/// Any thread may ask. To know that no more frames come, ask for the state first.
	State getState() const { return state_; }
	std::int64_t getFrames() const { return frames_; }
	/// How many frames are expected in all.
	std::int64_t getLength() const { return length_; }
	/// Channels interleaved.
	const std::int16_t* getSamples() const { return samples_.get(); }

private:
	void decode(std::int64_t frames);

	const std::uint8_t* material_;
	std::int64_t length_ = 0;        // in frames
	Buffer<std::int16_t> samples_;   // room for all
	std::optional<VorbisFile> file_; // until the last frame is there
	std::atomic<State> state_ = decoding;
	std::atomic<std::int64_t> frames_ = 0;
};

} // namespace ZORV
