// Turns the audio data of one material into buffers of 16-bit samples, channels interleaved.
//
// One thread uses a transfer at a time: the update thread until its voice starts, then the output thread.
#pragma once

#include "sound/runtime/Memory.h"

#include <atomic>
#include <cstdint>
#include <optional>

namespace ZORV {

class Transfer : public Object {
public:
	enum Result {
		ready = 0,        // what there is has been handed out; nothing may be there for the moment
		ended = 1,        // as before, and nothing comes after it
		broken = 2,       // the data can't be decoded
		startsTooLate = 3 // beyond the end of a material that doesn't loop
	};

	virtual Result Initialize(int startMilliseconds) = 0;
	/// Hands out the next buffer; it stays until the call after the next. `length` is in bytes, 0 for none.
	virtual Result Execute(const void*& address, int& length) = 0;

	/// Nothing comes any more.
	bool IsFinished() const { return finished_; }

protected:
	Result finish(Result result)
	{
		finished_ = true;
		return result;
	}

private:
	std::atomic<bool> finished_ = false;
};

/// Two buffers, filled in turn, since one may still be playing.
class TwoBuffers {
public:
	bool create(std::size_t bytes)
	{
		for (auto& buffer : buffers_)
			buffer = makeBuffer<std::int16_t>((bytes + 1) / 2);
		size_ = int(bytes);
		return buffers_[0] && buffers_[1];
	}
	std::int16_t* get() const { return buffers_[current_].get(); }
	int getSize() const { return size_; }
	/// The buffer is handed out; the other one is next.
	void handOut(const void*& address, int& length, int bytes)
	{
		address = get();
		length = bytes;
		current_ ^= 1;
	}

private:
	Buffer<std::int16_t> buffers_[2];
	int current_ = 0, size_ = 0;
};

/// The frame at which a material starts that is asked for from a time on; none when it is over by then. A start beyond
/// the loop end is somewhere in the loop.
std::optional<std::uint64_t> findStartFrame(int rate, int startMilliseconds, std::uint64_t frames,
                                            std::uint64_t loopStart, std::uint64_t loopEnd);

} // namespace ZORV
