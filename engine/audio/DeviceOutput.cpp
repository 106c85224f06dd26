#include "engine/audio/DeviceOutput.h"

#include "engine/base/Log.h"

#include <SDL.h>
#include <algorithm>
#include <chrono>

namespace engine {

namespace {
constexpr std::size_t mostFrames = 4096;
constexpr std::size_t startFrames = 256;
constexpr std::size_t deviceFrames = 512; // asked for at once: 16 ms at 32000 Hz
} // namespace

std::unique_ptr<AudioOutput> AudioOutput::createDevice()
{
	return std::make_unique<DeviceOutput>();
}

bool DeviceOutput::open(const Format& format, Render render)
{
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
	if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
		return false;
	SDL_AudioSpec wanted{};
	wanted.freq = format_.rate;
	wanted.channels = Uint8(format_.channels);
	wanted.format = AUDIO_S16SYS;
	wanted.samples = deviceFrames;
	wanted.userdata = this;
	wanted.callback = [](void* self, Uint8* bytes, int length) {
		auto* output = static_cast<DeviceOutput*>(self);
		output->play(reinterpret_cast<std::int16_t*>(bytes),
		             std::size_t(length) / sizeof(std::int16_t) / std::size_t(output->format_.channels));
	};
	device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
	if (device_ == 0)
		SDL_QuitSubSystem(SDL_INIT_AUDIO);
	return device_ != 0;
}

void DeviceOutput::start()
{
	if (!render_)
		return;
	const std::vector<std::int16_t> silence(startFrames * std::size_t(format_.channels));
	queue(silence.data(), startFrames);
	queue(silence.data(), startFrames);
	if (device_ == 0 && !silence_.joinable())
		silence_ = std::thread(&DeviceOutput::playSilently, this);
	setPaused(false);
}

bool DeviceOutput::queue(const std::int16_t* samples, std::size_t frames)
{
	const std::lock_guard lock(mutex_);
	if (queued_ == buffers_.size() || frames > mostFrames || !render_)
		return false;
	Buffer& buffer = buffers_[(oldest_ + queued_) % buffers_.size()];
	std::copy_n(samples, frames * std::size_t(format_.channels), buffer.samples.begin());
	buffer.frames = frames;
	buffer.played = 0;
	++queued_;
	return true;
}

void DeviceOutput::setPaused(bool paused)
{
	paused_ = paused;
	if (device_ != 0)
		SDL_PauseAudioDevice(device_, paused);
}

void DeviceOutput::play(std::int16_t* to, std::size_t frames)
{
	const auto channels = std::size_t(format_.channels);
	while (frames > 0) {
		bool usedUp = false;
		{
			const std::lock_guard lock(mutex_);
			if (queued_ == 0) {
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
		if (usedUp)
			render_();
	}
}

void DeviceOutput::playSilently()
{
	using Clock = std::chrono::steady_clock;
	const auto period = std::chrono::microseconds(deviceFrames * 1'000'000 / std::size_t(format_.rate));
	std::vector<std::int16_t> unheard(deviceFrames * std::size_t(format_.channels));
	auto next = Clock::now();
	while (!closing_) {
		// After a sleep of the machine the time that has passed isn't made up for.
		next = std::max(next + period, Clock::now() - 4 * period);
		std::this_thread::sleep_until(next);
		if (!paused_)
			play(unheard.data(), deviceFrames);
	}
}

void DeviceOutput::close()
{
	closing_ = true;
	if (device_ != 0) {
		SDL_CloseAudioDevice(device_); // waits for a running callback
		SDL_QuitSubSystem(SDL_INIT_AUDIO);
		device_ = 0;
	}
	if (silence_.joinable())
		silence_.join();
	closing_ = false;
	paused_ = true;
	const std::lock_guard lock(mutex_);
	queued_ = 0;
	render_ = nullptr;
}

} // namespace engine
