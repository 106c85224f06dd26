/*
 * Stands in for a sound device without a thread of its own: each pull plays the oldest queued
 * buffer into samples_ and asks render for the next, on the caller's thread.
 */
#include "engine/audio/AudioOutput.h"

namespace engine {

namespace {
constexpr std::size_t mostFrames = 4096;
constexpr std::size_t mostBuffers = 2;
constexpr std::size_t startFrames = 256;
} // namespace

bool BufferOutput::open(const Format& format, Render render)
{
	format_ = format;
	render_ = std::move(render);
	queue_.clear();
	samples_.clear();
	paused_ = false;
	return true;
}

void BufferOutput::start()
{
	const std::vector<std::int16_t> silence(startFrames * std::size_t(format_.channels));
	// In stereo the two silent buffers put 1024 zero samples before the first real ones.
	queue(silence.data(), startFrames);
	queue(silence.data(), startFrames);
}

bool BufferOutput::queue(const std::int16_t* samples, std::size_t frames)
{
	if (!render_ || queue_.size() == mostBuffers || frames > mostFrames)
		return false;
	queue_.emplace_back(samples, samples + frames * std::size_t(format_.channels));
	return true;
}

void BufferOutput::close()
{
	// Stops queue and pull; the samples stay readable until the next open.
	render_ = nullptr;
	queue_.clear();
}

void BufferOutput::pull()
{
	if (paused_ || !render_ || queue_.empty())
		return;
	samples_.insert(samples_.end(), queue_.front().begin(), queue_.front().end());
	// Removed before render runs, so that its queue call finds room.
	queue_.erase(queue_.begin());
	render_();
}

} // namespace engine
