// A handle on a sound. Whatever it asks for is queued and carried out by the library's next update, at most 16 ms
// later; a request on a sound that has gone does nothing.
#pragma once

#include "sound/runtime/Ids.h"

#include <cstdint>

class Sound {
public:
	enum Status { none = 0, ready = 2, playing = 3, paused = 4, finished = 5 };

	Sound() = default;
	explicit Sound(SoundHandle handle) : handle_(handle) {}
	SoundHandle getHandle() const { return handle_; }

	// 0 when queued, -1 when the queue is full. All times are in milliseconds.
	int Play(int fadeIn, int start) const;
	int Stop(int fadeOut) const;
	/// Pauses nest: a sound goes on after as many `PauseOff` as there were `PauseOn`.
	int PauseOn(int fadeOut) const;
	int PauseOff(int fadeIn) const;
	int SetVolume(float volume, int time) const;
	int SetPitch(float pitch, int time) const;
	int SetPan(float pan, int time) const;
	/// A factor somewhere between the two, chosen once.
	int SetRandomVolume(float a, float b, int time) const;
	int SetRandomPitch(float a, float b, int time) const;
	int SetCategoryVolume(float volume) const;
	int SetPosition(float x, float y, float z) const;

	// These answer at once; 0 for a sound that has gone.
	Status GetStatus() const;
	/// The product of all its volumes.
	float GetVolume() const;
	bool IsLoop() const;
	std::int64_t GetPlayTime() const;
	int GetElapsedPlaybackTime() const;
	int PrintDebugInfo() const;

private:
	SoundHandle handle_ = 0;
};
