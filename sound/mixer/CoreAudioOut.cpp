/*
 * Opens one output at a time, either one handed in or a device created here, and passes the
 * mixer's calls on to it. `output` is null unless opening succeeded; starting, pausing and
 * resuming then fail with a log line. Queueing doesn't test it and needs an open output.
 */
#include "sound/mixer/CoreAudioOut.h"

#include "sound/runtime/Log.h"

namespace {

engine::AudioOutput* given = nullptr;
std::unique_ptr<engine::AudioOutput> device;
engine::AudioOutput* output = nullptr; // one of the two while it is open
int bytesPerFrame = 4;

constexpr unsigned refused = 1; // the one reason that an output has

} // namespace

int CoreAudioOutInit(int rate, int channels, void (*render)())
{
	bytesPerFrame = channels * int(sizeof(std::int16_t));
	if (!given)
		device = engine::AudioOutput::createDevice();
	output = given ? given : device.get();
	if (output->open({rate, channels}, render))
		return 0;
	SD_WARNING("[CoreAudioOutInit] AudioPlayer::Realize failed %X", refused);
	output = nullptr;
	return -1;
}

int CoreAudioOutKick()
{
	if (!output) {
		SD_WARNING("[CoreAudioOutKick] set play state failed");
		return -1;
	}
	output->start();
	return 0;
}

int CoreAudioOutQueueBuffer(const void* address, int bytes)
{
	// The output counts in frames: 2048 bytes of two channels are 512.
	if (output->queue(static_cast<const std::int16_t*>(address), std::size_t(bytes / bytesPerFrame)))
		return 0;
	SD_WARNING("[CoreAudioOutQueueBuffer] BufferQueueItf::Enqueue failed %X", refused);
	return -1;
}

int CoreAudioOutSuspend()
{
	if (!output) {
		SD_WARNING("[CoreAudioOutSuspend] playerObject is not initialized");
		return -1;
	}
	output->pause();
	return 0;
}

int CoreAudioOutResume()
{
	if (!output) {
		SD_WARNING("[CoreAudioOutResume] playerObject is not initialized");
		return -1;
	}
	output->goOn();
	return 0;
}

void CoreAudioOutRelease()
{
	// Closed before the pointer is cleared, because a render still running queues its buffer
	// through `output`. An output handed in is closed but not deleted.
	if (output)
		output->close();
	output = nullptr;
	device.reset();
}

void CoreAudioOutUse(engine::AudioOutput* other)
{
	given = other;
}
