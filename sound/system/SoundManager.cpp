/*
 * Keeps the sounds in one list under one mutex and finds them by handle. A sound is put in the
 * list and initialized under a single lock, so no other thread meets it half made. Update walks
 * the list, gives up the lock while a sound works and removes those that have ended. The questions
 * at the end hold the lock from the lookup to the answer, so that the sound can't be deleted in
 * between.
 */
#include "sound/system/SoundManager.h"

#include "sound/bank/Akb.h"
#include "sound/runtime/Log.h"
#include "sound/system/OnMemorySound.h"
#include "sound/system/StreamingSound.h"

namespace ZORV {

namespace {
constexpr int slotsAtStart = 32;
std::uint16_t lastSerial = 0;
} // namespace

Mutex SoundManager::mutex;
FixedList<std::unique_ptr<SoundImpl>> SoundManager::sounds;

int SoundManager::Initialize()
{
	const Lock lock(mutex);
	return sounds.initialize(slotsAtStart) ? 0 : -1;
}

void SoundManager::Release()
{
	const Lock lock(mutex);
	sounds = {};
}

int SoundManager::add(std::unique_ptr<SoundImpl> created, Sound& sound, const SoundImpl::Options& options,
                      const char* failure)
{
	const Lock lock(mutex);
	// Taken before the move, which leaves created empty; the object itself stays where it is.
	SoundImpl& added = *created;
	const int index = sounds.append(std::move(created));
	if (index < 0) {
		SD_WARNING("sound list append failed");
		return -1;
	}
	if (index >= mostSlots) {
		SD_WARNING("sound list full!!");
		sounds.remove(index);
		return -1;
	}
	const SoundHandle handle = makeId(index, lastSerial);
	if (added.Initialize(handle, options) != 0) {
		SD_WARNING("%s", failure);
		sounds.remove(index);
		return -1;
	}
	// Written only on success, so a failed call leaves the caller's handle as it was.
	sound = Sound(handle);
	return 0;
}

int SoundManager::CreateSound(Sound& sound, void* bank, int index, const SoundImpl::Options& options)
{
	std::unique_ptr<SoundImpl> created(new OnMemorySound(akbGetSoundData(bank, index)));
	if (!created) {
		SD_WARNING("create OnMemorySound failed!! heap memory insufficient");
		return -1;
	}
	return add(std::move(created), sound, options, "SoundManager::CreateSound OnMemorySound initialize failed");
}

int SoundManager::CreateStreamingSound(Sound& sound, IStreamReader* reader, void* buffer, int size,
                                       const SoundImpl::Options& options)
{
	std::unique_ptr<SoundImpl> created(new StreamingSound(reader, buffer, size));
	if (!created) {
		SD_WARNING("create StreamingSound failed!! heap memory insufficient");
		return -1;
	}
	return add(std::move(created), sound, options,
	           "SoundSystem::CreateStreamingSound StreamingSound initialize failed");
}

void SoundManager::Update(int milliseconds)
{
	std::unique_lock lock(mutex);
	for (int index = sounds.getFirst(); index != sounds.none;) {
		SoundImpl& sound = **sounds.find(index);
		lock.unlock();
		sound.Update(milliseconds);
		// Destroy comes last because it ends the voice; a finished sound that is still busy stays
		// for a later pass. It is called unlocked, as it takes the lock itself for a moment.
		const bool isOver = sound.GetLocalState() == SoundImpl::finished && !sound.isBusy() && sound.Destroy() == 0;
		lock.lock();
		// Asked for after the work, so that sounds appended meanwhile are seen, and before index
		// is removed.
		const int next = sounds.getNext(index);
		if (isOver)
			sounds.remove(index);
		index = next;
	}
}

void SoundManager::StopAll(int milliseconds)
{
	forEach([=](SoundImpl& sound) { sound.Stop(milliseconds); });
}

void SoundManager::SuspendAll(int milliseconds)
{
	// Uses the nested count, so a sound that was already paused on its own stays paused after
	// ResumeAll.
	forEach([=](SoundImpl& sound) { sound.PauseOn(milliseconds); });
}

void SoundManager::ResumeAll(int milliseconds)
{
	forEach([=](SoundImpl& sound) { sound.PauseOff(milliseconds); });
}

SoundImpl* SoundManager::GetSound(SoundHandle handle)
{
	const Lock lock(mutex);
	const auto* slot = sounds.find(getSlotIndex(handle));
	// A slot can be used again after its sound has gone; comparing the whole handle keeps an old
	// one from reaching the newer sound.
	return slot && (*slot)->getHandle() == handle ? slot->get() : nullptr;
}

int SoundManager::GetCount()
{
	const Lock lock(mutex);
	return sounds.getCount();
}

int SoundManager::GetSoundState(SoundHandle handle)
{
	const Lock lock(mutex);
	// GetSound locks again on the same thread, so Mutex must allow nested locks.
	const SoundImpl* sound = GetSound(handle);
	return sound ? sound->GetState() : SoundImpl::notReady;
}

float SoundManager::GetSoundVolume(SoundHandle handle)
{
	const Lock lock(mutex);
	const SoundImpl* sound = GetSound(handle);
	return sound ? sound->getVolume() : 0;
}

bool SoundManager::GetSoundIsLoop(SoundHandle handle)
{
	const Lock lock(mutex);
	const SoundImpl* sound = GetSound(handle);
	return sound && sound->IsLoop();
}

std::int64_t SoundManager::GetSoundPlayTime(SoundHandle handle)
{
	const Lock lock(mutex);
	const SoundImpl* sound = GetSound(handle);
	return sound ? sound->GetPlayTime() : 0;
}

int SoundManager::GetSoundElapsedPlaybackTime(SoundHandle handle)
{
	const Lock lock(mutex);
	const SoundImpl* sound = GetSound(handle);
	return sound ? sound->getElapsedTime() : 0;
}

int SoundManager::PrintDebugInfo(SoundHandle handle)
{
	const Lock lock(mutex);
	if (const SoundImpl* sound = GetSound(handle)) {
		sound->PrintDebugInfo();
		return 0;
	}
	SD_INFO("Sound[%d] not find", handle);
	return -1;
}

} // namespace ZORV
