/*
 * Adds two conditions to the common sound: its data must exist, and it can't start during
 * suspension.
 */
#include "sound/system/OnMemorySound.h"

#include "sound/system/SoundSystem.h"

namespace ZORV {

bool OnMemorySound::IsReadyForPlay() const
{
	return !SoundSystem::IsSuspended();
}

int OnMemorySound::Initialize(SoundHandle handle, const Options& options)
{
	return sound_ ? SoundImpl::Initialize(handle, options) : -1;
}

} // namespace ZORV
