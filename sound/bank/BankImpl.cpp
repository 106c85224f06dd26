/*
 * Keeps the handles of the sounds that a bank has made. CreateSound adds one only after the
 * derived bank's CreateSoundCore has succeeded, and Update drops those whose status is none, which
 * in the end lets CanRelease answer true.
 */
#include "sound/bank/BankImpl.h"

#include "sound/runtime/Log.h"
#include "sound/system/Sound.h"

#include <algorithm>

namespace ZORV {

void BankImpl::Update()
{
	std::erase_if(sounds_, [](SoundHandle handle) { return Sound(handle).GetStatus() == Sound::none; });
}

SoundHandle BankImpl::CreateSound(int index, const SoundImpl::Options& options)
{
	Sound sound;
	if (CreateSoundCore(sound, index, options) != 0)
		return 0;
	sounds_.push_back(sound.getHandle());
	return sound.getHandle();
}

void BankImpl::StopBelongSounds(int fadeOut) const
{
	// Stopping removes nothing from the list; that is left to the next Update.
	for (const SoundHandle handle : sounds_)
		Sound(handle).Stop(fadeOut);
}

bool BankImpl::GetIsBelongSound(SoundHandle handle) const
{
	return std::find(sounds_.begin(), sounds_.end(), handle) != sounds_.end();
}

void BankImpl::PrintDebugInfo() const
{
	SD_INFO("--bank[%d][num sound:%d]--", id, int(sounds_.size()));
	for (const SoundHandle handle : sounds_)
		Sound(handle).PrintDebugInfo();
}

} // namespace ZORV
