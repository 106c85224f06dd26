// A group of sounds with a volume and a pause of its own, of which only so many play at once.
//
// Callers and the update thread use it: all operations take the categories' mutex.
#pragma once

#include "sound/runtime/DynamicValue.h"
#include "sound/runtime/FixedList.h"
#include "sound/runtime/Ids.h"

namespace ZORV {

class SoundImpl;

class CategoryImpl : public Object {
public:
	int Initialize(int index, int mostSounds);

	/// A sound is about to start. When the category is full, the least important of them all is stopped, the new one
	/// too if it is that.
	int AddSound(SoundHandle handle);
	/// Moves the volume and forgets sounds that have gone.
	void Update(int milliseconds);

	void Stop(int fadeOut);
	/// Pauses nest. A sound that joins a paused category is paused too.
	void PauseOn(int fadeOut);
	void PauseOff(int fadeIn);
	void SetVolume(float volume, int time);
	float GetVolume() const;
	int GetUsingCount() const;
	int getMaxCount() const { return mostSounds_; }

private:
	void makeRoom(SoundImpl& added);

	int index_ = 0, mostSounds_ = 0;
	FixedList<SoundHandle> sounds_;
	DynamicValue volume_{1};
	int pauseCount_ = 0;
	int pauseTime_ = 0; // what is left of the fade
};

} // namespace ZORV
