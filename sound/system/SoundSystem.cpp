/*
 * Starts and ends the services of the library, drives them with a regular update and passes the
 * callers' requests on. New sounds go straight to SoundManager, while stopping, suspending and
 * resuming all sounds is queued with ActionManager for the next update. Update is called either by
 * the application or by the thread that CreateUpdateTimer starts, but not by both, since they
 * would share lastUpdate. The plain functions at the end do the same with bare handles.
 */
#include "sound/system/SoundSystem.h"

#include "sound/bank/AkbConvert.h"
#include "sound/config/CategoryManager.h"
#include "sound/config/DriverConfig.h"
#include "sound/mixer/CoreSystem.h"
#include "sound/runtime/DelegateManager.h"
#include "sound/runtime/Log.h"
#include "sound/runtime/Thread.h"
#include "sound/runtime/Timer.h"
#include "sound/system/ActionManager.h"
#include "sound/system/SoundManager.h"

#include <atomic>

using namespace ZORV;

namespace {

constexpr int outputRate = 32000, outputChannels = 2;
constexpr int updateInterval = 16; // milliseconds

std::atomic<bool> isInitialized = false, isSuspended = false;
std::atomic<int> soundLimit = -1;
std::int64_t lastUpdate = 0; // the updating thread's

Thread updateTimer;
std::atomic<bool> isTimerStopping = false;

void runTimer(void*)
{
	while (!isTimerStopping) {
		SoundSystem::Update();
		Thread::Sleep(updateInterval);
	}
}

// Also called after a failed Initialize, so each Release here must cope with a service that was
// never started. Memory was set up first and goes last, after the services that may still hold
// some of it.
void releaseServices()
{
	const auto release = [](const char* name, void (*function)()) {
		SD_INFO("%s::Release...", name);
		function();
		SD_INFO("success");
	};
	release("CategoryManager", CategoryManager::Release);
	release("ActionManager", ActionManager::Release);
	release("DelegateManager", DelegateManager::Release);
	release("SoundManager", SoundManager::Release);
	release("Audio", [] {
		CoreSystem::Release();
		Memory::Release();
	});
}

} // namespace

int SoundSystem::Initialize(const char* configuration)
{
	if (isInitialized) {
		SD_WARNING("ignore call SoundSystem::Initialize. SoundSystem already initialized");
		return -1;
	}
	SD_INFO("sdlibapi lib ver 14.7.25.A");
	Memory::Initialize();
	Timer::Initialize();
	// Reset here because these outlive a Release; a left-over isTimerStopping would end the next
	// update thread at once.
	soundLimit = -1;
	isSuspended = false;
	isTimerStopping = false;

	DriverConfig config;
	if (configuration && config.Analyse(configuration) != 0)
		SD_WARNING("[Error][DriverConfig::Analyse] DriverConfig::Analyse failed");
	const char* failure = nullptr;
	if (CoreSystem::Initialize(outputRate, outputChannels) != 0)
		failure = "[Error][SoundSystem::Initialize] CoreSystem::Initialize failed";
	else if (DelegateManager::Initialize() != 0)
		failure = "DelegateManager::Initialize failed";
	else if (ActionManager::Initialize() != 0)
		failure = "ActionManager::Initialize failed";
	else if (SoundManager::Initialize() != 0)
		failure = "SoundManager::Initialize failed";
	else if (CategoryManager::Initialize(config) != 0)
		failure = "CategoryManager::Initialize failed";
	if (failure) {
		SD_WARNING("%s", failure);
		releaseServices();
		return -1;
	}
	// Set at the very end, so the first pass doesn't count the time spent on starting up. From
	// 5000 here to 5016 in Update gives 16.
	lastUpdate = Timer::GetTime();
	isInitialized = true;
	return 0;
}

int SoundSystem::Release()
{
	if (!isInitialized) {
		SD_WARNING("ignore call SoundSystem::Release. SoundSystem not initialized");
		return -1;
	}
	SD_INFO("SoundSystem::Release...");
	SD_INFO("action clear...");
	// Queued requests go first, or the Update calls below would still carry them out.
	ActionManager::ClearAction();
	SD_INFO("success");
	// The thread must be gone before this one calls Update, since lastUpdate is neither atomic nor
	// locked.
	if (updateTimer.IsActive()) {
		SD_INFO("sound update thread join...");
		isTimerStopping = true;
		updateTimer.Join();
		SD_INFO("success");
	}
	SD_INFO("exist sounds stop... ");
	// One round may not be enough: a stopped sound stays until its voice has finished and no other
	// thread works for it. StopAll is called directly, without the queue.
	while (SoundManager::GetCount() > 0) {
		SD_INFO("stop all");
		SoundManager::StopAll(0);
		Thread::Sleep(10);
		SD_INFO("update");
		Update();
	}
	SD_INFO("success");
	isInitialized = false;
	releaseServices();
	SD_INFO("SoundSystem::Release success");
	return 0;
}

int SoundSystem::Suspend()
{
	// Doesn't nest, unlike the pauses of a single sound: after several Suspends one Resume is
	// enough.
	if (isSuspended) {
		SD_INFO("[SoundSystem::Suspend] already suspended");
		return 0;
	}
	SD_INFO("system suspended");
	if (CoreSystem::Suspend() != 0)
		return -1;
	isSuspended = true;
	return ActionManager::AddAction({ACTION::suspendAll, 0});
}

int SoundSystem::Resume(int fadeIn)
{
	if (!isSuspended) {
		SD_INFO("[SoundSystem::Resume] ignored: the system is not suspended");
		return 0;
	}
	SD_INFO("system resume");
	if (CoreSystem::Resume(fadeIn) != 0)
		return -1;
	isSuspended = false;
	// No fade for the single sounds, since fadeIn already went to CoreSystem.
	return ActionManager::AddAction({ACTION::resumeAll, 0});
}

bool SoundSystem::IsSuspended()
{
	return isSuspended;
}

int SoundSystem::SetMasterVolume(float volume, int time)
{
	if (CoreSystem::SetMasterVolume(volume, time) == 0)
		return 0;
	SD_WARNING("[SoundSystem::SetMasterVolume] set MasterVolume failed");
	return -1;
}

float SoundSystem::GetMasterVolume()
{
	return CoreSystem::GetMasterVolume();
}

int SoundSystem::StopAllSounds(int fadeOut)
{
	// Sounds that haven't begun are ended too and won't be heard.
	return ActionManager::AddAction({ACTION::stopAll, fadeOut});
}

int SoundSystem::CreateSound(Sound& sound, void* bank, int index, const SoundImpl::Options& options)
{
	return SoundManager::CreateSound(sound, bank, index, options);
}

int SoundSystem::CreateSoundWithExternalID(Sound& sound, void* bank, int index, std::uint16_t id)
{
	// An id of 0 counts as given, since the option is then set and not empty.
	return CreateSound(sound, bank, index, {.externalId = id});
}

int SoundSystem::CreateLayoutSound(Sound& sound, void* bank, int index)
{
	// The position starts at 0, 0, 0, so it should be set before the sound plays. Without an outer
	// range in its record the sound stays silent, unless its type is neverPlaced.
	return CreateSound(sound, bank, index, {.isPlaced = true});
}

int SoundSystem::CreateLayoutSoundWithExternalID(Sound& sound, void* bank, int index, std::uint16_t id)
{
	return CreateSound(sound, bank, index, {.externalId = id, .isPlaced = true});
}

int SoundSystem::CreateStreamingSound(Sound& sound, IStreamReader* reader, void* buffer, int size,
                                      const SoundImpl::Options& options)
{
	return SoundManager::CreateStreamingSound(sound, reader, buffer, size, options);
}

int SoundSystem::CreateStreamingSoundWithExternalID(Sound& sound, IStreamReader* reader, void* buffer, int size,
                                                    std::uint16_t id)
{
	return CreateStreamingSound(sound, reader, buffer, size, {.externalId = id});
}

int SoundSystem::CreateStreamingLayoutSound(Sound& sound, IStreamReader* reader, void* buffer, int size)
{
	return CreateStreamingSound(sound, reader, buffer, size, {.isPlaced = true});
}

int SoundSystem::CreateStreamingLayoutSoundWithExternalID(Sound& sound, IStreamReader* reader, void* buffer, int size,
                                                          std::uint16_t id)
{
	return CreateStreamingSound(sound, reader, buffer, size, {.externalId = id, .isPlaced = true});
}

int SoundSystem::SetSoundLimit(int most)
{
	// Takes -1 and everything from 1 up; 0 or -2 is refused and the old limit stays.
	if (most == 0 || most < -1)
		return -1;
	soundLimit = most;
	return 0;
}

int SoundSystem::GetSoundLimit()
{
	return soundLimit;
}

int SoundSystem::GetSoundCount()
{
	return SoundManager::GetCount();
}

void SoundSystem::Update()
{
	const std::int64_t now = Timer::GetTime();
	const auto elapsed = int(now - lastUpdate);
	lastUpdate = now;
	// Actions come first, so that what was asked before this pass already applies when
	// SoundManager moves the sounds on.
	ActionManager::Update(elapsed);
	CategoryManager::Update(elapsed);
	SoundManager::Update(elapsed);
	CoreSystem::Update(elapsed);
}

int SoundSystem::CreateUpdateTimer()
{
	if (updateTimer.IsActive()) {
		SD_WARNING("Update thread already invoked");
		return -1;
	}
	if (updateTimer.Create({runTimer, nullptr}) == 0)
		return 0;
	SD_WARNING("SoundSystem::CreateUpdateTime failed!!");
	return -1;
}

int SoundSystem::GetRequiredMemorySizeToConvertPCM(std::int64_t& size, const void* bank)
{
	// The size is written even on failure, where it is negative. Ask for it before ConvertPCM to
	// know how much room the destination needs.
	size = akbGetConvertedSize(bank);
	return size < 0 ? -1 : 0;
}

int SoundSystem::ConvertPCM(void* destination, const void* bank)
{
	return akbConvertToPcm(destination, bank);
}

// ---- The same as plain functions

int SoundSystem_Initialize()
{
	// Without a configuration Analyse is skipped and DriverConfig keeps its initial values.
	return SoundSystem::Initialize(nullptr);
}

int SoundSystem_Release()
{
	return SoundSystem::Release();
}

int SoundSystem_Suspend()
{
	return SoundSystem::Suspend();
}

int SoundSystem_Resume()
{
	return SoundSystem::Resume(0);
}

int SoundSystem_IsSuspended()
{
	return SoundSystem::IsSuspended();
}

int SoundSystem_CreateSound(SoundHandle& handle, void* bank)
{
	Sound sound;
	// Takes the bank's first sound. If that fails, handle becomes 0, because sound starts with 0
	// and is only assigned on success.
	const int result = SoundSystem::CreateSound(sound, bank, 0);
	handle = sound.getHandle();
	return result;
}

void SoundSystem_Update()
{
	SoundSystem::Update();
}

int SoundSystem_CreateUpdateTimer()
{
	return SoundSystem::CreateUpdateTimer();
}

int SoundSystem_GetRequiredMemorySizeToConvertPCM(std::int64_t& size, const void* bank)
{
	return SoundSystem::GetRequiredMemorySizeToConvertPCM(size, bank);
}

int SoundSystem_ConvertPCM(void* destination, const void* bank)
{
	return SoundSystem::ConvertPCM(destination, bank);
}

int SoundSystem_SetSoundLimit(int most)
{
	return SoundSystem::SetSoundLimit(most);
}

int Sound_Play(SoundHandle handle, int fadeIn, int start)
{
	// A Sound holds nothing but its handle, so a temporary one will do. The result says whether
	// the request was queued, not whether the sound has begun.
	return Sound(handle).Play(fadeIn, start);
}

int Sound_Stop(SoundHandle handle, int fadeOut)
{
	return Sound(handle).Stop(fadeOut);
}

int Sound_PauseOn(SoundHandle handle, int fadeOut)
{
	return Sound(handle).PauseOn(fadeOut);
}

int Sound_PauseOff(SoundHandle handle, int fadeIn)
{
	return Sound(handle).PauseOff(fadeIn);
}

int Sound_SetVolume(SoundHandle handle, float volume, int time)
{
	return Sound(handle).SetVolume(volume, time);
}

int Sound_SetPitch(SoundHandle handle, float pitch, int time)
{
	return Sound(handle).SetPitch(pitch, time);
}

int Sound_GetStatus(SoundHandle handle)
{
	// These are the numbers of Sound::Status, not of SoundImpl::State: ready is 2 here and 1
	// there.
	return Sound(handle).GetStatus();
}
