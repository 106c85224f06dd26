#include "engine/audio/SdlDevice.h"

#include "engine/base/Log.h"
#include "engine/base/PlainC.h"

#include <SDL.h>
#include <mutex>

namespace engine {

namespace {

std::mutex mutex; // guards these two and all that opens and closes
int devices = 0, openDevices = 0;

/// There SDL plays on into nothing when a device has gone. Only an event tells, and not which one it was.
constexpr bool isOnSdl3 = SDL_VERSION_ATLEAST(2, 32, 50);
std::atomic<int> losses = 0;

int hearEvent(void*, SDL_Event* event)
{
	losses += event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture;
	return 0;
}

void logAlsaError(const char*, int, const char* function, int, const char* pattern, ...)
{
	va_list arguments;
	va_start(arguments, pattern);
	LOG_DEBUG("ALSA, %s: %s", function, plainC::print(pattern, arguments).c_str());
	va_end(arguments);
}

/// Without a sound card ALSA fills the terminal with errors. Here they are details.
void takeAlsaErrors()
{
	void* const alsa = SDL_LoadObject("libasound.so.2");
	void* const setHandler = alsa ? SDL_LoadFunction(alsa, "snd_lib_error_set_handler") : nullptr;
	if (setHandler)
		reinterpret_cast<int (*)(decltype(&logAlsaError))>(setHandler)(logAlsaError);
}

/// By itself, without SDL_InitSubSystem: its counts belong to the main thread.
bool findSoundSystem()
{
	// With SDL 2, PulseAudio stays once found: it finds new servers by itself, and would crash on one with no device.
	const char* const name = SDL_GetCurrentAudioDriver();
	if (openDevices > 0 || (!isOnSdl3 && name && std::string_view(name) == "pulseaudio"))
		return true;
	SDL_AudioQuit();
	takeAlsaErrors();
	return SDL_AudioInit(nullptr) == 0;
}

} // namespace

SdlDevice::SdlDevice()
{
	const std::lock_guard lock(mutex);
	if (++devices == 1)
		SDL_AddEventWatch(hearEvent, nullptr);
}

SdlDevice::~SdlDevice()
{
	close();
	const std::lock_guard lock(mutex);
	if (--devices == 0) {
		SDL_DelEventWatch(hearEvent, nullptr);
		SDL_AudioQuit();
	}
}

bool SdlDevice::open(const SDL_AudioSpec& wanted)
{
	close();
	const std::lock_guard lock(mutex);
	if (!findSoundSystem())
		return false;
	lossesBefore_ = losses.load();
	id_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
	if (id_ == 0)
		return false;
	++openDevices;
	SDL_PauseAudioDevice(id_, 0);
	return true;
}

void SdlDevice::close()
{
	const std::lock_guard lock(mutex);
	if (id_ == 0)
		return;
	SDL_CloseAudioDevice(id_);
	id_ = 0;
	--openDevices;
}

bool SdlDevice::isLost() const
{
	return SDL_GetAudioDeviceStatus(id_) == SDL_AUDIO_STOPPED || (isOnSdl3 && losses != lossesBefore_);
}

} // namespace engine
