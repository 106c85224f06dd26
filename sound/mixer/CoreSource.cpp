#include "sound/mixer/CoreSource.h"

#include "sound/runtime/Bytes.h"

#include <algorithm>
#include <cmath>

namespace ZORV {

namespace {

constexpr float fullScale = 32767;
constexpr float centre = 0.70710677f;
constexpr float fastest = 256;   // source frames for one of the output
constexpr float loudest = 32767; // above it nothing but clipping is left

inline float load(const std::uint8_t* samples, int index)
{
	return float(readBytes<std::int16_t>(samples, std::size_t(index) * 2));
}

template <int From, int To>
inline void add(float* mix, const float (&frame)[From], const float (&gains)[2])
{
	if constexpr (From == 2 && To == 1) {
		mix[0] += frame[0] * gains[0] + frame[1] * gains[1];
	} else {
		for (int c = 0; c < To; ++c)
			mix[c] += frame[From == 1 ? 0 : c] * gains[c];
	}
}

/// The most common case by far: every frame of the source is one of the output.
template <int From, int To>
void addAsRecorded(float* __restrict mix, const std::uint8_t* __restrict from, int frames, const float (&gains)[2])
{
	for (int i = 0; i < frames; ++i) {
		float frame[From];
		for (int c = 0; c < From; ++c)
			frame[c] = load(from, i * From + c);
		add<From, To>(mix + i * To, frame, gains);
	}
}

} // namespace

int CoreSource::Initialize(int outputRate, int outputChannels, int rate, int channels, ICoreSourceCallback* callback)
{
	if (channels < 1 || channels > 2)
		return -1;
	const Lock lock(stateMutex_);
	outputChannels_ = outputChannels;
	channels_ = channels;
	rateRatio_ = float(rate) / float(outputRate);
	callback_ = callback;
	state_ = initialised;
	SetVolumeMatrix(centre, centre);
	return 0;
}

int CoreSource::GetQueueBufferCount() const
{
	const Lock lock(stateMutex_);
	return queued_;
}

int CoreSource::setState(State state)
{
	const Lock lock(stateMutex_);
	if (!isUsable())
		return -1;
	state_ = state;
	return 0;
}

int CoreSource::Start()
{
	return setState(playing);
}

int CoreSource::Stop()
{
	return setState(stopped);
}

void CoreSource::Destroy()
{
	const Lock render(renderMutex_);
	const Lock state(stateMutex_);
	state_ = toBeDestroyed;
}

bool CoreSource::isDestroyed() const
{
	const Lock render(renderMutex_); // `Destroy` has let go of both, so the source can be deleted
	const Lock state(stateMutex_);
	return state_ == toBeDestroyed;
}

int CoreSource::SetVolume(float volume)
{
	const Lock lock(stateMutex_);
	if (!isUsable())
		return -1;
	volume_ = std::isnan(volume) ? 0 : std::clamp(volume, -loudest, loudest); // a broken bank may say anything
	return 0;
}

int CoreSource::SetPitch(float pitch)
{
	const Lock lock(stateMutex_);
	if (!isUsable())
		return -1;
	pitch_ = pitch;
	return 0;
}

int CoreSource::SetPan(float pan)
{
	const Lock lock(stateMutex_);
	if (!isUsable())
		return -1;
	const float angle = (std::clamp(pan, -1.0f, 1.0f) + 1) * float(M_PI) / 4;
	SetVolumeMatrix(std::cos(angle), std::sin(angle));
	return 0;
}

void CoreSource::SetVolumeMatrix(float left, float right)
{
	const bool asTheyAre = channels_ == outputChannels_;
	matrix_[0] = asTheyAre ? 1 : left;
	matrix_[1] = asTheyAre ? 1 : right;
}

int CoreSource::QueueBuffer(const void* address, int bytes)
{
	const Lock lock(stateMutex_);
	if (!isUsable() || queued_ == 2 || bytes <= 0 || bytes % (channels_ * 2) != 0)
		return -1;
	buffers_[queued_ == 0 ? current_ : current_ ^ 1] = {static_cast<const std::uint8_t*>(address), bytes};
	++queued_;
	return 0;
}

/// Goes on to the next buffer, and has another one queued in place of the one used up. False when there is none.
bool CoreSource::takeBuffer()
{
	bool ask = false;
	{
		const Lock lock(stateMutex_);
		if (!isFirst_) {
			--queued_;
			current_ ^= 1;
			ask = true;
		}
		ask = ask || queued_ == 0;
	}
	if (ask)
		callback_->OnBufferEnd();
	const Lock lock(stateMutex_);
	isFirst_ = queued_ == 0;
	if (isFirst_)
		return false;
	next_ = buffers_[current_].address;
	framesLeft_ = buffers_[current_].bytes / (channels_ * 2);
	return true;
}

void CoreSource::RenderMix(float* mix, int frames, float masterVolume)
{
	const Lock render(renderMutex_);
	float step, gains[2];
	{
		const Lock lock(stateMutex_);
		if (state_ != playing)
			return;
		step = std::min(pitch_ * rateRatio_, fastest);
		for (int c = 0; c < 2; ++c)
			gains[c] = matrix_[c] * volume_ * masterVolume / fullScale;
	}
	if (!(step > 0))
		return;
	if (channels_ == 1)
		outputChannels_ == 1 ? this->render<1, 1>(mix, frames, step, gains)
		                     : this->render<1, 2>(mix, frames, step, gains);
	else
		outputChannels_ == 1 ? this->render<2, 1>(mix, frames, step, gains)
		                     : this->render<2, 2>(mix, frames, step, gains);
}

template <int From, int To>
void CoreSource::render(float* mix, int frames, float step, const float (&gains)[2])
{
	const float* const end = mix + std::ptrdiff_t(frames) * To;
	int taken = 0; // frames of the current buffer that are in the history
	while (mix != end) {
		// Bring the history to the place of the next output frame.
		while (known_ < 2 || fraction_ >= 1) {
			if (framesLeft_ == 0) {
				if (!takeBuffer())
					return;
				taken = 0;
			}
			for (int c = 0; c < From; ++c) {
				history_[0][c] = history_[1][c];
				history_[1][c] = std::int16_t(load(next_, c));
			}
			next_ += From * 2;
			--framesLeft_;
			++taken;
			if (known_ < 2)
				++known_;
			else
				fraction_ -= 1;
		}

		if (taken < 2) { // the history still spans two buffers
			float frame[From];
			for (int c = 0; c < From; ++c)
				frame[c] = float(history_[0][c]) + float(history_[1][c] - history_[0][c]) * fraction_;
			add<From, To>(mix, frame, gains);
			mix += To;
			fraction_ += step;
			continue;
		}

		// From here to the buffer's end frames are read where they lie.
		const std::uint8_t* from = next_ - 2 * From * 2;
		int index = 0;
		if (step == 1 && fraction_ == 0) {
			index = std::min(int(end - mix) / To, framesLeft_ + 1);
			addAsRecorded<From, To>(mix, from, index, gains);
			mix += std::ptrdiff_t(index) * To;
		} else {
			for (; mix != end && index <= framesLeft_; mix += To) {
				float frame[From];
				for (int c = 0; c < From; ++c) {
					const float previous = load(from, index * From + c);
					frame[c] = previous + (load(from, (index + 1) * From + c) - previous) * fraction_;
				}
				add<From, To>(mix, frame, gains);
				fraction_ += step;
				const int whole = int(fraction_);
				fraction_ -= float(whole);
				index += whole;
			}
		}
		const int used = std::min(index, framesLeft_);
		fraction_ += float(index - used); // still to be skipped, in the next buffer
		next_ += std::ptrdiff_t(used) * From * 2;
		framesLeft_ -= used;
		for (int i = 0; i < 2; ++i)
			for (int c = 0; c < From; ++c)
				history_[i][c] = std::int16_t(load(next_, (i - 2) * From + c));
	}
}

} // namespace ZORV
