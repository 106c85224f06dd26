/*
 * Answers from the caller's bytes, of which it keeps only the pointer, and has SoundSystem make
 * sounds from them.
 */
#include "sound/bank/OnMemoryBank.h"

#include "sound/bank/Akb.h"
#include "sound/system/SoundSystem.h"

namespace ZORV {

int OnMemoryBank::Initialize(const INIT_PARAM& param)
{
	bytes_ = param.bytes;
	return 0;
}

bool OnMemoryBank::IsLoop(int index) const
{
	return akbGetSoundIsLoop(bytes_, index);
}

std::int64_t OnMemoryBank::GetPlayTime(int index) const
{
	return akbGetSoundPlayTime(bytes_, index);
}

int OnMemoryBank::CreateSoundCore(Sound& sound, int index, const SoundImpl::Options& options)
{
	// The caller's options are const, so the pointer goes into a copy. Every sound of this bank
	// gets the same `decoded_`.
	SoundImpl::Options withSamples = options;
	withSamples.decoded = &decoded_;
	return SoundSystem::CreateSound(sound, bytes_, index, withSamples);
}

} // namespace ZORV
