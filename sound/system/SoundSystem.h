// The library's core: brings all services up and down in order, makes sounds, and moves everything on.
//
// `SoundSystem` is the face for C++, the functions below it the same for whoever has only numbers.
#pragma once

#include "sound/system/Sound.h"
#include "sound/system/SoundImpl.h"

#include <cstdint>

namespace ZORV {
class IStreamReader;
}

class SoundSystem {
public:
	/// The text declares categories (DriverConfig.h); null for none. 0, or -1 and a log line.
	static int Initialize(const char* configuration);
	/// Stops all sounds first.
	static int Release();

	/// Everything stands still and the output rests. Sounds that are asked to play meanwhile start after the resume.
	static int Suspend();
	/// The master volume comes back over the time.
	static int Resume(int fadeIn);
	static bool IsSuspended();

	/// 0 to 1; -1 for any other.
	static int SetMasterVolume(float volume, int time);
	static float GetMasterVolume();
	static int StopAllSounds(int fadeOut);

	// A sound of a bank whose bytes stay where they are until the sound has gone. -1 when the bank has none of that
	// index.
	static int CreateSound(Sound& sound, void* bank, int index, const ZORV::SoundImpl::Options& options = {});
	static int CreateSoundWithExternalID(Sound& sound, void* bank, int index, std::uint16_t id);
	static int CreateLayoutSound(Sound& sound, void* bank, int index);
	static int CreateLayoutSoundWithExternalID(Sound& sound, void* bank, int index, std::uint16_t id);
	// A sound that is read as it plays. Reader and buffer stay until the sound has gone.
	static int CreateStreamingSound(Sound& sound, ZORV::IStreamReader* reader, void* buffer, int size,
	                                const ZORV::SoundImpl::Options& options = {});
	static int CreateStreamingSoundWithExternalID(Sound& sound, ZORV::IStreamReader* reader, void* buffer, int size,
	                                              std::uint16_t id);
	static int CreateStreamingLayoutSound(Sound& sound, ZORV::IStreamReader* reader, void* buffer, int size);
	static int CreateStreamingLayoutSoundWithExternalID(Sound& sound, ZORV::IStreamReader* reader, void* buffer,
	                                                    int size, std::uint16_t id);

	/// How many sounds may be active at once; -1 for no limit. -1 when `most` is neither.
	static int SetSoundLimit(int most);
	static int GetSoundLimit();
	static int GetSoundCount();

	/// Carries out what was asked for and moves categories, sounds and the master volume on by the time passed.
	static void Update();
	/// Calls `Update` every 16 ms, for a program that doesn't use banks (they have a thread of their own).
	static int CreateUpdateTimer();

	/// An "AKB " bank as one with plain samples; -1 when it can't be converted.
	static int GetRequiredMemorySizeToConvertPCM(std::int64_t& size, const void* bank);
	static int ConvertPCM(void* destination, const void* bank);
};

int SoundSystem_Initialize();
int SoundSystem_Release();
int SoundSystem_Suspend();
int SoundSystem_Resume();
int SoundSystem_IsSuspended();
/// The first sound of the bank.
int SoundSystem_CreateSound(SoundHandle& handle, void* bank);
void SoundSystem_Update();
int SoundSystem_CreateUpdateTimer();
int SoundSystem_GetRequiredMemorySizeToConvertPCM(std::int64_t& size, const void* bank);
int SoundSystem_ConvertPCM(void* destination, const void* bank);
int SoundSystem_SetSoundLimit(int most);

int Sound_Play(SoundHandle handle, int fadeIn, int start);
int Sound_Stop(SoundHandle handle, int fadeOut);
int Sound_PauseOn(SoundHandle handle, int fadeOut);
int Sound_PauseOff(SoundHandle handle, int fadeIn);
int Sound_SetVolume(SoundHandle handle, float volume, int time);
int Sound_SetPitch(SoundHandle handle, float pitch, int time);
int Sound_GetStatus(SoundHandle handle);
