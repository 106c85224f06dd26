/*
 * Gives callers a handle through which they ask for changes to a sound and read its state. Changes
 * are packed into actions and queued, to be carried out when `ActionManager::Update` runs; the
 * getters ask `SoundManager` directly. So a getter called right after a change may still answer
 * with the old state. 0 from a change means that it was queued, even if the sound is gone by the
 * time its turn comes; -1 means that the queue took nothing.
 */
#include "sound/system/Sound.h"

#include "sound/runtime/Log.h"
#include "sound/system/ActionManager.h"
#include "sound/system/SoundManager.h"

using ZORV::ActionManager;
using ZORV::SoundImpl;
using ZORV::SoundManager;

int Sound::Play(int fadeIn, int start) const
{
	// The parameters must stand in the order in which `carryOut` reads them: the fade-in as
	// `p[0]`, the start as `p[1]`.
	return ActionManager::AddAction({ACTION::play, handle_, fadeIn, start});
}

int Sound::Stop(int fadeOut) const
{
	return ActionManager::AddAction({ACTION::stop, handle_, fadeOut});
}

int Sound::PauseOn(int fadeOut) const
{
	return ActionManager::AddAction({ACTION::pauseOn, handle_, fadeOut});
}

int Sound::PauseOff(int fadeIn) const
{
	return ActionManager::AddAction({ACTION::pauseOff, handle_, fadeIn});
}

int Sound::SetVolume(float volume, int time) const
{
	// The action stores the bits of each argument, so the volume must be passed as a float: an int
	// 1 would be read back as a tiny fraction.
	return ActionManager::AddAction({ACTION::setVolume, handle_, volume, time});
}

int Sound::SetPitch(float pitch, int time) const
{
	return ActionManager::AddAction({ACTION::setPitch, handle_, pitch, time});
}

int Sound::SetPan(float pan, int time) const
{
	return ActionManager::AddAction({ACTION::setPan, handle_, pan, time});
}

int Sound::SetRandomVolume(float a, float b, int time) const
{
	return ActionManager::AddAction({ACTION::setRandomVolume, handle_, a, b, time});
}

int Sound::SetRandomPitch(float a, float b, int time) const
{
	return ActionManager::AddAction({ACTION::setRandomPitch, handle_, a, b, time});
}

int Sound::SetCategoryVolume(float volume) const
{
	return ActionManager::AddAction({ACTION::setCategoryVolume, handle_, volume});
}

int Sound::SetPosition(float x, float y, float z) const
{
	return ActionManager::AddAction({ACTION::setPosition, handle_, x, y, z});
}

Sound::Status Sound::GetStatus() const
{
	const int state = SoundManager::GetSoundState(handle_);
	switch (state) {
	case SoundImpl::notReady:
		return none;
	case SoundImpl::ready:
		return ready;
	// Callers see the waiting states as playing, so a sound about to start or to finish doesn't
	// look idle.
	case SoundImpl::playWaiting:
	case SoundImpl::playing:
	case SoundImpl::finishWaiting:
		return playing;
	case SoundImpl::finished:
		return finished;
	case SoundImpl::paused:
		return paused;
	}
	SD_WARNING("Sound::GetStatus unkown status %d !!!", state);
	return none;
}

float Sound::GetVolume() const
{
	return SoundManager::GetSoundVolume(handle_);
}

bool Sound::IsLoop() const
{
	return SoundManager::GetSoundIsLoop(handle_);
}

std::int64_t Sound::GetPlayTime() const
{
	return SoundManager::GetSoundPlayTime(handle_);
}

int Sound::GetElapsedPlaybackTime() const
{
	return SoundManager::GetSoundElapsedPlaybackTime(handle_);
}

int Sound::PrintDebugInfo() const
{
	return SoundManager::PrintDebugInfo(handle_);
}
