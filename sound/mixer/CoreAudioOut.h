// The mixer's way to the sound device: two buffers in flight, and a call for the next one whenever one has been played.
#pragma once

#include "engine/audio/AudioOutput.h"

/// 0, or -1 and a log line; all others alike.
int CoreAudioOutInit(int rate, int channels, void (*render)());
/// Begins with two silent buffers of 256 frames.
int CoreAudioOutKick();
int CoreAudioOutQueueBuffer(const void* address, int bytes);
int CoreAudioOutSuspend();
int CoreAudioOutResume();
/// Returns when nothing is rendered any more.
void CoreAudioOutRelease();

/// From the next `CoreAudioOutInit` on this output is used instead of the machine's device; null for the device again.
void CoreAudioOutUse(engine::AudioOutput* output);
