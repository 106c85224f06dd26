/*
 * Queues a film's samples on the sound device and counts them, so that this count less what still
 * waits gives the film's clock.
 */
#include "device/FilmSound.h"

#include "engine/base/Log.h"

#include <SDL.h>

namespace device {

FilmSound::FilmSound(int rate, int channels) : samplesASecond_(double(rate) * channels)
{
	SDL_AudioSpec wanted{};
	wanted.freq = rate;
	wanted.channels = std::uint8_t(channels);
	wanted.format = AUDIO_F32SYS;
	wanted.samples = 1024;
	if (!device_.open(wanted))
		LOG_INFO("the film is silent: %s", SDL_GetError());
}

void FilmSound::add(const std::vector<float>& samples)
{
	if (isHeard() && !samples.empty() &&
	    SDL_QueueAudio(device_.getId(), samples.data(), std::uint32_t(samples.size() * sizeof(float))) == 0)
		added_ += samples.size();
}

double FilmSound::getPosition() const
{
	const std::uint64_t waiting = isHeard() ? SDL_GetQueuedAudioSize(device_.getId()) / sizeof(float) : 0;
	// The smaller number keeps the unsigned difference from wrapping. At 48000 Hz in stereo, 96000
	// added and 24000 waiting give 0.75 seconds.
	return double(added_ - std::min(waiting, added_)) / samplesASecond_;
}

} // namespace device
