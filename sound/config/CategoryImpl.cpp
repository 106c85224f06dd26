/*
 * Lists the handles of a group's sounds and passes the group's volume, pauses and stops on to
 * them. A sound takes over the current volume and pause when AddSound lists it; later volume
 * changes reach it through Update. Handles are looked up again at each use, because a sound may go
 * while it is still listed.
 */
#include "sound/config/CategoryImpl.h"

#include "sound/config/CategoryManager.h"
#include "sound/runtime/Log.h"
#include "sound/system/SoundManager.h"

#include <algorithm>

namespace ZORV {

int CategoryImpl::Initialize(int index, int mostSounds)
{
	index_ = index;
	mostSounds_ = mostSounds;
	// A category for 100 sounds starts with 32 slots, while `mostSounds_` keeps the limit of 100.
	return sounds_.initialize(std::min(mostSounds, 32)) ? 0 : -1;
}

int CategoryImpl::AddSound(SoundHandle handle)
{
	const Lock lock(CategoryManager::getMutex());
	SoundImpl* added = SoundManager::GetSound(handle);
	if (!added)
		return -1;
	// A sound that makeRoom stops stays listed until it has gone, so the list can hold more than
	// `mostSounds_` for a while.
	if (sounds_.getCount() >= mostSounds_)
		makeRoom(*added);
	if (sounds_.append(handle) < 0) {
		SD_WARNING("CategoryImpl::AddSound category list append failed!!");
		return -1;
	}
	added->SetCategoryVolume(volume_.GetValue());
	// The newcomer gets what is left of the fade: 400 ms into one of 1000, it fades for 600.
	if (pauseCount_ > 0)
		added->PauseOn(pauseTime_);
	return 0;
}

/// One that has ended gives up its place; else the least important one is stopped, the first of those listed.
void CategoryImpl::makeRoom(SoundImpl& added)
{
	SoundImpl* lowest = nullptr;
	for (int index = sounds_.getFirst(); index != sounds_.none; index = sounds_.getNext(index)) {
		SoundImpl* sound = SoundManager::GetSound(*sounds_.find(index));
		if (!sound || sound->GetLocalState() == SoundImpl::finished) {
			sounds_.remove(index);
			return;
		}
		if (!lowest || sound->GetPriority() < lowest->GetPriority())
			lowest = sound;
	}
	// In a tie the listed sound gives way. With priorities 3 and 5 listed, a new 3 stops the old
	// 3, but a new 2 is stopped itself.
	SoundImpl* stopped = !lowest || added.GetPriority() < lowest->GetPriority() ? &added : lowest;
	stopped->Stop(0);
	SD_WARNING("CategoryImpl::AddSound category over maxsounds!! System stopped a low priority sound.[%d]", index_);
}

void CategoryImpl::Update(int milliseconds)
{
	const Lock lock(CategoryManager::getMutex());
	volume_.Update(milliseconds);
	pauseTime_ = std::max(pauseTime_ - milliseconds, 0);
	for (int index = sounds_.getFirst(); index != sounds_.none;) {
		// Fetched first, since the slot may be removed below.
		const int next = sounds_.getNext(index);
		if (SoundImpl* sound = SoundManager::GetSound(*sounds_.find(index)))
			sound->SetCategoryVolume(volume_.GetValue());
		else
			sounds_.remove(index);
		index = next;
	}
}

void CategoryImpl::Stop(int fadeOut)
{
	const Lock lock(CategoryManager::getMutex());
	sounds_.forEach([=](SoundHandle handle) { Sound(handle).Stop(fadeOut); });
}

void CategoryImpl::PauseOn(int fadeOut)
{
	const Lock lock(CategoryManager::getMutex());
	// Only the first of nested pauses reaches the sounds; the fade times of the others are
	// ignored.
	if (pauseCount_++ > 0)
		return;
	pauseTime_ = fadeOut;
	sounds_.forEach([=](SoundHandle handle) { Sound(handle).PauseOn(fadeOut); });
}

void CategoryImpl::PauseOff(int fadeIn)
{
	const Lock lock(CategoryManager::getMutex());
	// After two pauses only the second PauseOff resumes the sounds. One too many changes nothing,
	// as the count stays at 0.
	if (pauseCount_ == 1)
		sounds_.forEach([=](SoundHandle handle) { Sound(handle).PauseOff(fadeIn); });
	pauseCount_ = std::max(pauseCount_ - 1, 0);
}

void CategoryImpl::SetVolume(float volume, int time)
{
	const Lock lock(CategoryManager::getMutex());
	volume_.SetTarget(volume, time);
}

float CategoryImpl::GetVolume() const
{
	const Lock lock(CategoryManager::getMutex());
	return volume_.GetValue();
}

int CategoryImpl::GetUsingCount() const
{
	const Lock lock(CategoryManager::getMutex());
	return sounds_.getCount();
}

} // namespace ZORV
