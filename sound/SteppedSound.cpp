/*
 * Runs the sound library step by step without threads: the constructor puts a step function, a set
 * clock and a buffer in place of threads, time and device, and the destructor takes them away
 * again.
 */
#include "sound/SteppedSound.h"

#include "sound/SdSoundSystem.h"
#include "sound/mixer/CoreAudioOut.h"
#include "sound/runtime/DelegateManager.h"
#include "sound/runtime/Thread.h"
#include "sound/runtime/Timer.h"
#include "sound/system/UpdateThread.h"

using namespace ZORV;

namespace {

engine::BufferOutput* running = nullptr;

void stepAll()
{
	Timer::setTime(Timer::GetUTime() + UpdateThread::interval * 1000);
	UpdateThread::pass();
	DelegateManager::runQueued();
	running->pull();
}

} // namespace

SteppedSound::SteppedSound(const char* configuration)
{
	SdSoundSystem_Terminate(); // whatever ran with threads
	// Set before anything can step, as `stepAll` pulls through it.
	running = &output_;
	Timer::setTime(0);
	Thread::setStep(stepAll);
	CoreAudioOutUse(&output_);
	SdSoundSystem_Initialize(configuration);
}

SteppedSound::~SteppedSound()
{
	// Ends the library while its output still exists.
	SdSoundSystem_Terminate();
	CoreAudioOutUse(nullptr);
	Thread::setStep(nullptr);
	Timer::setTime(std::nullopt);
	running = nullptr;
}

void SteppedSound::step(int count)
{
	for (; count > 0; --count)
		stepAll();
}
