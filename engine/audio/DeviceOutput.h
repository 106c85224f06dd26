// The machine's sound device. Where there is none, a thread of its own asks for buffers at the same pace, and looks for
// one every few seconds: a sound server that restarts takes the device along.
#pragma once

#include "engine/audio/AudioOutput.h"
#include "engine/audio/SdlDevice.h"

#include <array>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace engine {

class DeviceOutput final : public AudioOutput {
public:
	~DeviceOutput() override { close(); }

	bool open(const Format& format, Render render) override;
	void start() override;
	bool queue(const std::int16_t* samples, std::size_t frames) override;
	void pause() override { paused_ = true; }
	void goOn() override { paused_ = false; }
	void close() override;

	/// Is there a device, or only the thread in its place?
	bool isAudible() const { return device_.getId() != 0; }

private:
	struct Buffer {
		std::vector<std::int16_t> samples;
		std::size_t frames = 0, played = 0;
	};

	using Clock = std::chrono::steady_clock;

	bool openDevice();
	/// Plays queued buffers into `to` and asks for one more after each that has been used up.
	void play(std::int16_t* to, std::size_t frames);

	// On the keeper's thread.
	void keepDevice(const std::stop_token& end);
	/// Until the device has gone.
	void watchDevice(const std::stop_token& end);
	/// In its place, until it is time to look for one.
	void playSilently(const std::stop_token& end);
	void sleepUntil(Clock::time_point time, const std::stop_token& end);

	Format format_;
	Render render_;
	SdlDevice device_; // once started, only the keeper changes it
	std::atomic<bool> paused_ = true;

	std::mutex mutex_; // guards the three below; never held while `render_` runs
	std::array<Buffer, 2> buffers_;
	std::size_t oldest_ = 0, queued_ = 0;

	std::mutex sleep_;
	std::condition_variable_any wake_;
	std::jthread keeper_;
};

} // namespace engine
