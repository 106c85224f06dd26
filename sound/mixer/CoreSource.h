// One voice in the mix. Whoever plays it queues up to two buffers of 16-bit samples; for each that has been used up the
// callback is asked for another.
#pragma once

#include "sound/runtime/Memory.h"
#include "sound/runtime/Mutex.h"

#include <cstdint>

namespace ZORV {

class ICoreSourceCallback {
public:
	/// On the output's thread. While a playing source has nothing queued, this is called once a render.
	virtual void OnBufferEnd() = 0;

protected:
	~ICoreSourceCallback() = default;
};

class CoreSource final : public Object {
public:
	/// The output, and the source's own rate and channels (1 or 2).
	int Initialize(int outputRate, int outputChannels, int rate, int channels, ICoreSourceCallback* callback);

	int GetQueueBufferCount() const;
	int Start();
	int Stop();
	/// Returns when the callback isn't running and never will again. The next render deletes the source.
	void Destroy();
	bool isDestroyed() const;

	// All answer -1 once the source is destroyed.
	int SetVolume(float volume);
	/// A factor for the speed; 1 is as recorded.
	int SetPitch(float pitch);
	/// -1 left, 0 centre, 1 right; sources of two channels stay as they are.
	int SetPan(float pan);

	/// The samples stay where they are until they have been used up. -1 when two buffers are queued, or for a size that
	/// is no whole number of frames.
	int QueueBuffer(const void* address, int bytes);

	/// Adds the next frames, resampled, to a mix in which 1 is full scale.
	void RenderMix(float* mix, int frames, float masterVolume);

private:
	enum State { none = 0, initialised = 1, stopped = 2, playing = 3, toBeDestroyed = 4 };
	struct QueuedBuffer {
		const std::uint8_t* address = nullptr;
		int bytes = 0;
	};

	bool isUsable() const { return state_ != none && state_ != toBeDestroyed; }
	int setState(State state);
	void SetVolumeMatrix(float left, float right);
	bool takeBuffer();
	template <int From, int To>
	void render(float* mix, int frames, float step, const float (&gains)[2]);

	/// Held while the source mixes, and with it while its next buffer is decoded. Only whoever destroys it waits for
	/// that.
	mutable Mutex renderMutex_;
	mutable Mutex stateMutex_; // guards all up to `current_`

	State state_ = none;
	float volume_ = 1, pitch_ = 1;
	float matrix_[2] = {1, 1};
	QueuedBuffer buffers_[2];
	int queued_ = 0, current_ = 0;

	// The rendering thread's own.
	bool isFirst_ = true; // the current buffer has not been begun, or there was none
	const std::uint8_t* next_ = nullptr;
	int framesLeft_ = 0;
	std::int16_t history_[2][2] = {}; // the frames between which the next output frame lies; samples by channel
	int known_ = 0;                   // how many of them
	float fraction_ = 0;              // of the way from the first to the second; above 1 when frames are to be skipped

	ICoreSourceCallback* callback_ = nullptr;
	int outputChannels_ = 2, channels_ = 1;
	float rateRatio_ = 1;
};

} // namespace ZORV
