// The machine's sound device. Where there is none, a thread of its own asks for buffers at the same pace.
#pragma once

#include "engine/audio/AudioOutput.h"

#include <array>
#include <atomic>
#include <mutex>
#include <thread>

namespace engine {

class DeviceOutput final : public AudioOutput {
public:
	~DeviceOutput() override { close(); }

	bool open(const Format& format, Render render) override;
	void start() override;
	bool queue(const std::int16_t* samples, std::size_t frames) override;
	void pause() override { setPaused(true); }
	void goOn() override { setPaused(false); }
	void close() override;

	/// Is there a device, or only the thread in its place?
	bool isAudible() const { return device_ != 0; }

private:
	struct Buffer {
		std::vector<std::int16_t> samples;
		std::size_t frames = 0, played = 0;
	};

	bool openDevice();
	void setPaused(bool paused);
	/// Plays queued buffers into `to` and asks for one more after each that has been used up.
	void play(std::int16_t* to, std::size_t frames);
	void playSilently();

	Format format_;
	Render render_;
	unsigned device_ = 0;

	std::mutex mutex_; // guards the three below; never held while `render_` runs
	std::array<Buffer, 2> buffers_;
	std::size_t oldest_ = 0, queued_ = 0;

	std::thread silence_;
	std::atomic<bool> paused_ = true, closing_ = false;
};

} // namespace engine
