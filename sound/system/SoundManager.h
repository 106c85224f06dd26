// The list of all sounds, in the order in which they were made. (The game's own door to sound is sound/SoundManager.h.)
//
// Any thread may make sounds and ask about them. Only the update thread changes and deletes them, so there a sound that
// `GetSound` has found stays for the whole pass.
#pragma once

#include "sound/runtime/FixedList.h"
#include "sound/runtime/Mutex.h"
#include "sound/system/Sound.h"
#include "sound/system/SoundImpl.h"

#include <memory>

namespace ZORV {

class IStreamReader;

class SoundManager {
public:
	static int Initialize();
	static void Release();

	/// A sound of a bank in memory; it keeps reading the bank's bytes until it has gone.
	static int CreateSound(Sound& sound, void* bank, int index, const SoundImpl::Options& options);
	/// A sound that is read as it plays, through a buffer of the caller's.
	static int CreateStreamingSound(Sound& sound, IStreamReader* reader, void* buffer, int size,
	                                const SoundImpl::Options& options);

	/// Moves every sound on and deletes those that have finished. The list isn't locked while a sound is at work.
	static void Update(int milliseconds);

	static void StopAll(int milliseconds);
	static void SuspendAll(int milliseconds);
	static void ResumeAll(int milliseconds);

	/// Null when there is none of that name.
	static SoundImpl* GetSound(SoundHandle handle);
	static int GetCount();
	static Mutex& getMutex() { return mutex; }
	/// Calls `visit(SoundImpl&)` for each, with the list locked.
	template <class Visit>
	static void forEach(Visit visit)
	{
		const Lock lock(mutex);
		sounds.forEach([&](std::unique_ptr<SoundImpl>& sound) { visit(*sound); });
	}

	// 0 when there is none of that name.
	static int GetSoundState(SoundHandle handle);
	static float GetSoundVolume(SoundHandle handle);
	static bool GetSoundIsLoop(SoundHandle handle);
	static std::int64_t GetSoundPlayTime(SoundHandle handle);
	static int GetSoundElapsedPlaybackTime(SoundHandle handle);
	static int PrintDebugInfo(SoundHandle handle);

private:
	static int add(std::unique_ptr<SoundImpl> created, Sound& sound, const SoundImpl::Options& options,
	               const char* failure);

	static Mutex mutex;
	static FixedList<std::unique_ptr<SoundImpl>> sounds;
};

} // namespace ZORV
