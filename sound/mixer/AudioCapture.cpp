/*
 * Copies the mix into a ring of one second, from which a caller reads it resampled by linear
 * interpolation and in the format asked for. `written_` and `read_` count frames without wrapping:
 * their difference is what waits, and modulo the ring's length they give the place. Writing takes
 * only the ring's lock; a read holds the reader's lock throughout and the ring's just while it
 * fetches frames.
 */
#include "sound/mixer/AudioCapture.h"

#include "sound/runtime/Log.h"

#include <algorithm>
#include <cstring>

namespace ZORV {

namespace {
constexpr float fullScale = 32767;
constexpr float half = 0.70710677f; // of each side, for one channel

int getSampleSize(int kind)
{
	return kind == AudioCapture::int16 ? 2 : 4;
}
} // namespace

void AudioCapture::initialize(int outputRate, int outputChannels)
{
	EndAudioCapture();
	outputRate_ = outputRate;
	outputChannels_ = outputChannels;
}

int AudioCapture::StartAudioCapture(int& rate, int& channels, int& kind)
{
	const Lock reader(readerMutex_);
	const Lock ring(ringMutex_);
	if (ring_ || channels < 0 || channels > 2 || rate < 0 || kind < any || kind > float32)
		return -1;
	ring_ = makeBuffer<float>(std::size_t(outputRate_) * std::size_t(outputChannels_));
	if (!ring_)
		return -1;
	rate_ = rate = rate == 0 ? outputRate_ : rate;
	channels_ = channels = channels == 0 ? outputChannels_ : channels;
	kind_ = kind = kind == any ? float32 : kind;
	written_ = read_ = 0;
	heldCount_ = 0;
	ahead_ = fraction_ = 0;
	return 0;
}

void AudioCapture::EndAudioCapture()
{
	// Waits for a read in progress, which relies on the ring staying there.
	const Lock reader(readerMutex_);
	const Lock ring(ringMutex_);
	ring_.reset();
}

int AudioCapture::ResetAudioCaptureData()
{
	const Lock ring(ringMutex_);
	written_ = read_ = 0;
	return ring_ ? 0 : -1;
}

int AudioCapture::GetReadyAudioBytes()
{
	const Lock ring(ringMutex_);
	if (!ring_)
		return 0;
	// 4800 waiting frames of a 48000 mix are 2400 at a rate of 24000. Frames the reader already
	// holds aren't counted.
	const double frames = double(written_ - read_) * rate_ / outputRate_;
	return int(frames) * channels_ * getSampleSize(kind_);
}

void AudioCapture::write(const float* mix, int frames)
{
	const Lock ring(ringMutex_);
	if (!ring_)
		return;
	// New frames beyond this are dropped, so unread ones are never overwritten.
	const int room = outputRate_ - int(written_ - read_);
	if (frames > room)
		SD_WARNING("audio capture failed.. buffer full!!!");
	for (int left = std::min(frames, room); left > 0;) {
		const int place = int(written_ % outputRate_);
		// In a ring of 48000, 512 frames at place 47900 are copied as 100, then 412 from place 0.
		const int count = std::min(left, outputRate_ - place);
		std::copy_n(mix, count * outputChannels_, ring_.get() + place * outputChannels_);
		mix += count * outputChannels_;
		written_ += count;
		left -= count;
	}
}

/// Takes frames from the ring until the reader stands between two; false when there are too few.
bool AudioCapture::holdTwoFrames()
{
	const Lock ring(ringMutex_);
	const float step = float(outputRate_) / float(rate_);
	while (heldCount_ < 2) {
		// At a step of 2.5 the spans alternate between 2 and 3, as `ahead_` carries the remainder.
		// Below a step of 1 each span is one frame.
		const int span = std::max(int(ahead_ + step), 1);
		if (written_ - read_ < span)
			return false;
		// The 2 is the ring's channels, which ReadAudioCaptureData has checked.
		const float* frame = ring_.get() + read_ % outputRate_ * 2;
		held_[heldCount_++] = {frame[0], frame[1], span};
		read_ += span;
		ahead_ += step;
		ahead_ -= float(int(ahead_));
	}
	return true;
}

int AudioCapture::ReadAudioCaptureData(void* buffer, int bytes)
{
	const Lock reader(readerMutex_);
	const int frameSize = channels_ * getSampleSize(kind_);
	// `!ring_` stands first: before the first start `channels_` is 0, and the modulo would divide
	// by zero.
	if (!ring_ || outputChannels_ != 2 || bytes <= 0 || bytes % frameSize != 0)
		return 0;
	auto* to = static_cast<std::uint8_t*>(buffer);
	const float step = float(outputRate_) / float(rate_);
	int done = 0;
	for (; done < bytes && holdTwoFrames(); done += frameSize) {
		const float way = fraction_ / float(held_[0].span);
		const float left = held_[0].left + (held_[1].left - held_[0].left) * way;
		const float right = held_[0].right + (held_[1].right - held_[0].right) * way;
		const float samples[2] = {channels_ == 2 ? left : half * (left + right), right};
		for (int c = 0; c < channels_; ++c) {
			const float sample = std::clamp(samples[c], -1.0f, 1.0f);
			const auto whole = std::int16_t(sample * fullScale);
			std::memcpy(to, kind_ == int16 ? static_cast<const void*>(&whole) : &sample,
			            std::size_t(getSampleSize(kind_)));
			to += getSampleSize(kind_);
		}
		fraction_ += step;
		// One shift is enough even for steps above 1, since a held frame then stands for all the
		// mix frames in its span.
		if (fraction_ >= 1) {
			held_[0] = held_[1];
			--heldCount_;
			fraction_ -= float(int(fraction_));
		}
	}
	return done;
}

} // namespace ZORV
