/*
 * Plays queued buffers on an SDL device and keeps sound running when there is none. SDL's
 * callback, or the keeper's thread in its place, calls play, which empties the ring of buffers and
 * calls render for each one used up. The keeper watches the device, and while it is gone pulls
 * buffers in real time and tries to open it again. The ring is shared between these threads under
 * mutex_.
 */
#include "engine/audio/DeviceOutput.h"

#include "engine/base/Log.h"

#include <SDL.h>
#include <algorithm>

namespace engine {

namespace {

constexpr std::size_t mostFrames = 4096;
constexpr std::size_t startFrames = 256;
constexpr std::size_t deviceFrames = 1024; // asked for at once: with half of it music crackles on a busy machine
constexpr std::size_t silentFrames = 512;
constexpr std::chrono::seconds watchPeriod{1}, searchPeriod{2};

} // namespace

std::unique_ptr<AudioOutput> AudioOutput::createDevice()
{
	return std::make_unique<DeviceOutput>();
}

bool DeviceOutput::open(const Format& format, Render render)
{
	// Ends an earlier run and leaves paused_ set, so the device gets silence until start.
	close();
	format_ = format;
	render_ = std::move(render);
	for (Buffer& buffer : buffers_)
		buffer.samples.resize(mostFrames * std::size_t(format.channels));
	if (!openDevice())
		LOG_WARNING("No sound device (%s): sounds run without being heard", SDL_GetError());
	return true;
}

bool DeviceOutput::openDevice()
{
	SDL_AudioSpec wanted{};
	wanted.freq = format_.rate;
	wanted.channels = Uint8(format_.channels);
	wanted.format = AUDIO_S16SYS;
	wanted.samples = deviceFrames;
	wanted.userdata = this;
	wanted.callback = [](void* self, Uint8* bytes, int length) {
		auto* output = static_cast<DeviceOutput*>(self);
		// The length comes in bytes: 4096 of them in stereo are 1024 frames.
		output->play(reinterpret_cast<std::int16_t*>(bytes),
		             std::size_t(length) / sizeof(std::int16_t) / std::size_t(output->format_.channels));
	};
	return device_.open(wanted);
}

void DeviceOutput::start()
{
	if (!render_)
		return;
	const std::vector<std::int16_t> silence(startFrames * std::size_t(format_.channels));
	queue(silence.data(), startFrames);
	queue(silence.data(), startFrames);
	// A second start keeps the running thread.
	if (!keeper_.joinable())
		keeper_ = std::jthread([this](const std::stop_token& end) { keepDevice(end); });
	goOn();
}

bool DeviceOutput::queue(const std::int16_t* samples, std::size_t frames)
{
	const std::lock_guard lock(mutex_);
	if (queued_ == buffers_.size() || frames > mostFrames || !render_)
		return false;
	// The first free place after the queued ones, going round: with two buffers, oldest_ 1 and
	// queued_ 1 give place 0.
	Buffer& buffer = buffers_[(oldest_ + queued_) % buffers_.size()];
	std::copy_n(samples, frames * std::size_t(format_.channels), buffer.samples.begin());
	buffer.frames = frames;
	buffer.played = 0;
	++queued_;
	return true;
}

void DeviceOutput::play(std::int16_t* to, std::size_t frames)
{
	const auto channels = std::size_t(format_.channels);
	// One call may use up several buffers: 1024 frames take four of 256, with a render after each.
	while (frames > 0) {
		bool usedUp = false;
		{
			const std::lock_guard lock(mutex_);
			// Also reached within a call when render has queued nothing; the rest is then silence.
			if (queued_ == 0 || paused_) {
				std::fill_n(to, frames * channels, std::int16_t(0));
				return;
			}
			Buffer& buffer = buffers_[oldest_];
			const std::size_t count = std::min(frames, buffer.frames - buffer.played);
			to = std::copy_n(buffer.samples.data() + buffer.played * channels, count * channels, to);
			buffer.played += count;
			frames -= count;
			usedUp = buffer.played == buffer.frames;
			if (usedUp) {
				oldest_ = (oldest_ + 1) % buffers_.size();
				--queued_;
			}
		}
		// Called outside the lock, because render queues the next buffer and queue takes the same
		// mutex.
		if (usedUp)
			render_();
	}
}

// --- the keeper ------------------------------------------------------------------------------------------------------

void DeviceOutput::keepDevice(const std::stop_token& end)
{
	for (;;) {
		if (isAudible())
			watchDevice(end);
		else
			playSilently(end);
		if (end.stop_requested())
			return;
		// Reached after a loss as well as after each silent stretch, so a lost device is first
		// reopened at once.
		if (openDevice())
			LOG_INFO("There is a sound device again");
	}
}

void DeviceOutput::watchDevice(const std::stop_token& end)
{
	while (!end.stop_requested() && !device_.isLost())
		sleepUntil(Clock::now() + watchPeriod, end);
}

void DeviceOutput::playSilently(const std::stop_token& end)
{
	// 512 frames at a rate of 32000 make 16 ms, so one stretch of two seconds has 125 rounds.
	const auto period = std::chrono::microseconds(silentFrames * 1'000'000 / std::size_t(format_.rate));
	std::vector<std::int16_t> unheard(silentFrames * std::size_t(format_.channels));
	const auto begin = Clock::now();
	for (auto next = begin; !end.stop_requested() && next < begin + searchPeriod;) {
		// After a sleep of the machine the time that has passed isn't made up for.
		next = std::max(next + period, Clock::now() - 4 * period);
		sleepUntil(next, end);
		// Also runs once after a stop has cut the sleep short, so render may still be called while
		// close waits.
		play(unheard.data(), silentFrames);
	}
}

void DeviceOutput::sleepUntil(Clock::time_point time, const std::stop_token& end)
{
	std::unique_lock lock(sleep_);
	// The condition is never true, so a stray wakeup doesn't end the sleep; only the time or a
	// stop does.
	wake_.wait_until(lock, end, time, [] { return false; });
}

void DeviceOutput::close()
{
	// Assigning an empty jthread requests the stop and joins. It comes first, since the keeper
	// could otherwise open the device again after it was closed.
	keeper_ = {}; // ends it
	device_.close();
	paused_ = true;
	const std::lock_guard lock(mutex_);
	queued_ = 0;
	render_ = nullptr;
}

} // namespace engine
