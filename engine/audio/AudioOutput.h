// Where sound goes: to the machine's device, to nothing in real time, or into a buffer that a test reads.
//
// `start` plays two silent buffers of 256 frames. For each buffer that has been used up, `render` is called once, on
// the output's own thread, and queues the next one.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

class AudioOutput {
public:
	struct Format {
		int rate = 32000;
		int channels = 2; // samples are 16 bit, interleaved
	};
	using Render = std::function<void()>;

	virtual ~AudioOutput() = default;

	/// False when there is no such device.
	virtual bool open(const Format& format, Render render) = 0;
	virtual void start() = 0;
	/// Copies the samples; `frames` are at most 4096. False when the queue is full (two buffers).
	virtual bool queue(const std::int16_t* samples, std::size_t frames) = 0;
	/// Keeps what is queued.
	virtual void pause() = 0;
	virtual void goOn() = 0;
	/// Returns when no `render` runs any more.
	virtual void close() = 0;

	/// The sound device. Without one buffers are asked for all the same, every 16 ms, since sounds end only by being
	/// pulled.
	static std::unique_ptr<AudioOutput> createDevice();
};

/// Pulled by hand; keeps the samples.
class BufferOutput final : public AudioOutput {
public:
	bool open(const Format& format, Render render) override;
	void start() override;
	bool queue(const std::int16_t* samples, std::size_t frames) override;
	void pause() override { paused_ = true; }
	void goOn() override { paused_ = false; }
	void close() override;

	/// Appends the oldest queued buffer to the result, then calls `render`. Does nothing while paused or closed.
	void pull();
	const std::vector<std::int16_t>& getSamples() const { return samples_; }
	/// Drops what was played so far.
	void forget() { samples_.clear(); }

private:
	Format format_;
	Render render_;
	std::vector<std::vector<std::int16_t>> queue_;
	std::vector<std::int16_t> samples_;
	bool paused_ = false;
};

} // namespace engine
