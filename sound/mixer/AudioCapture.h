// Keeps the last second of the mix for a caller who records it, at a rate and with channels of the caller's choice.
#pragma once

#include "sound/runtime/Memory.h"
#include "sound/runtime/Mutex.h"

#include <cstdint>

namespace ZORV {

class AudioCapture {
public:
	enum Kind { any = 1, int16 = 2, float32 = 3 };

	/// The mix that will be written.
	void initialize(int outputRate, int outputChannels);

	/// 0 and `any` mean "as the mix is" and are replaced by what that is. -1 when it runs already or can't be had.
	int StartAudioCapture(int& rate, int& channels, int& kind);
	/// The bytes written: what there is, at most as much as asked for. 0 for a size that is no whole number of frames.
	int ReadAudioCaptureData(void* buffer, int bytes);
	void EndAudioCapture();
	/// Drops what is there. -1 when it doesn't run.
	int ResetAudioCaptureData();
	int GetReadyAudioBytes();

	/// From the output's thread.
	void write(const float* mix, int frames);

private:
	/// A frame that the reader stands on, and how many frames of the mix it stands for.
	struct Frame {
		float left, right;
		int span;
	};

	bool holdTwoFrames();

	Mutex readerMutex_; // guards the reader; taken before the other
	Mutex ringMutex_;   // guards the ring and what was asked for

	int outputRate_ = 0, outputChannels_ = 0;
	Buffer<float> ring_;                  // one second; none while nothing is captured
	std::int64_t written_ = 0, read_ = 0; // frames
	int rate_ = 0, channels_ = 0, kind_ = any;

	Frame held_[2] = {};
	int heldCount_ = 0;
	float ahead_ = 0, fraction_ = 0;
};

} // namespace ZORV
