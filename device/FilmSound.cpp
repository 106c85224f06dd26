#include "device/FilmSound.h"

#include "engine/base/Log.h"

#include <SDL.h>

namespace device {

FilmSound::FilmSound(int rate, int channels) : samplesASecond_(double(rate) * channels)
{
	if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
		LOG_INFO("the film is silent: %s", SDL_GetError());
		return;
	}
	SDL_AudioSpec wanted{};
	wanted.freq = rate;
	wanted.channels = std::uint8_t(channels);
	wanted.format = AUDIO_F32SYS;
	wanted.samples = 1024;
	device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
	if (device_)
		SDL_PauseAudioDevice(device_, 0);
	else
		SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

FilmSound::~FilmSound()
{
	if (device_) {
		SDL_CloseAudioDevice(device_);
		SDL_QuitSubSystem(SDL_INIT_AUDIO);
	}
}

void FilmSound::add(const std::vector<float>& samples)
{
	if (device_ && !samples.empty() &&
	    SDL_QueueAudio(device_, samples.data(), std::uint32_t(samples.size() * sizeof(float))) == 0)
		added_ += samples.size();
}

double FilmSound::getPosition() const
{
	const std::uint64_t waiting = device_ ? SDL_GetQueuedAudioSize(device_) / sizeof(float) : 0;
	return double(added_ - std::min(waiting, added_)) / samplesASecond_;
}

} // namespace device
