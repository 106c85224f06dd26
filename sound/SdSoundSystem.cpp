/*
 * Offers the sound engine as flat functions that take plain numbers, handles and pointers and pass
 * them to the classes behind. Initialize brings the parts up and Terminate takes them down, with
 * one flag between them. A bank is registered first and yields a BankID; a sound made from that id
 * and an index yields a SoundHandle, which the SoundCtrl calls wrap in a short-lived Sound.
 * Categories are addressed by number in the same way, and named volumes by text. Some functions do
 * nothing or give a fixed answer, so that their callers still have something to call.
 */
#include "sound/SdSoundSystem.h"

#include "sound/bank/Akb.h"
#include "sound/bank/BankRegistry.h"
#include "sound/bank/OnMemoryBank.h"
#include "sound/bank/StreamingBank.h"
#include "sound/config/LayoutManager.h"
#include "sound/config/VolumeConfigSystem.h"
#include "sound/mixer/AudioCapture.h"
#include "sound/mixer/CoreSystem.h"
#include "sound/runtime/Log.h"
#include "sound/system/ActionManager.h"
#include "sound/system/Category.h"
#include "sound/system/SoundSystem.h"
#include "sound/system/UpdateThread.h"

#include <atomic>
#include <cstdlib>

using namespace ZORV;

namespace {

// Raised only after all parts have started and lowered only after they have been released. A
// failed Initialize leaves it false, so a later call can try again.
std::atomic<bool> isInitialized = false;
void* storedJavaVM = nullptr;

// Turns a negative fade time into 0, an immediate change, and logs the name of the public function
// that received it. So -50 gives a warning and 0, while 0 and 250 come back unchanged.
int checkTime(const char* function, int time)
{
	if (time >= 0)
		return time;
	SD_WARNING("%s invalid transTimeMSec %d!!! set transTime = 0", function, time);
	return 0;
}

// The four public ways to create a sound end here and differ only in the options. The result is -1
// if the bank is unknown or on its way out, and otherwise whatever the bank's own CreateSound
// returns.
SoundHandle createSound(BankID id, int index, const SoundImpl::Options& options)
{
	constexpr SoundHandle none = -1;
	// Starts as the "not found" message because the lambda runs only when the bank is found. Once
	// it runs, it replaces the message with the "removing" one or with null, so afterwards the
	// pointer alone tells the three cases apart.
	const char* fault = "SdSoundSystem_CreateSound failed! bank not found";
	const SoundHandle sound = BankRegistry::with(id, none, [&](BankImpl& bank) {
		fault = bank.isBeingRemoved ? "SdSoundSystem_CreateSound failed! bank removing now!" : nullptr;
		return fault ? none : bank.CreateSound(index, options);
	});
	// Covers the two bank faults only. If the bank was found but could not make the sound, fault
	// is null and nothing is logged here.
	if (fault)
		SD_WARNING("%s %d", fault, id);
	return sound;
}

} // namespace

// ---- Life

int SdSoundSystem_Initialize(const char* configuration)
{
	// A repeated call succeeds without doing anything, so its configuration is ignored. To apply
	// another one, terminate first.
	if (isInitialized)
		return 0;
	SD_INFO("sdlibapi api ver 14.11.27.A");
	Memory::Initialize();
	BankRegistry::initialize();
	if (SoundSystem::Initialize(configuration) != 0) {
		Memory::Release();
		return -1;
	}
	// Started after the system and the registry are up, and stopped before either is released,
	// because it works on them.
	UpdateThread::start();
	isInitialized = true;
	// A program that ends without a word must not leave threads at work on what is being destroyed.
	[[maybe_unused]] static const int atEnd = std::atexit(SdSoundSystem_Terminate);
	return 0;
}

int SdSoundSystem_Create(const char* configuration)
{
	return SdSoundSystem_Initialize(configuration);
}

int SdSoundSystem_IsInitialized()
{
	return isInitialized;
}

void SdSoundSystem_Terminate()
{
	if (!isInitialized)
		return;
	// The reverse of the order in Initialize: first the thread, then what it uses, and last the
	// memory beneath them all. Changing this order could leave a part working on something already
	// released.
	UpdateThread::stop();
	SoundSystem::Release();
	BankRegistry::release();
	Memory::Release();
	SD_INFO("SdSoundSystem_Terminate success");
	isInitialized = false;
}

void SdSoundSystem_Release()
{
	SdSoundSystem_Terminate();
}

int SdSoundSystem_Suspend()
{
	return SoundSystem::Suspend();
}

int SdSoundSystem_Resume()
{
	return SoundSystem::Resume(0);
}

// The time goes on as given, without checkTime; plain Resume is the same call with 0.
int SdSoundSystem_ResumeFadeIn(int time)
{
	return SoundSystem::Resume(time);
}

// Neither timer call has any effect. Initialize starts the update thread itself, so no timer has
// to be set up by the caller.
void SdSoundSystem_StartTimerMSEC(int, int) {}

void SdSoundSystem_StartTimerVSYNC(int, int) {}

void SdSoundSystem_SetJavaVM(void* javaVM)
{
	storedJavaVM = javaVM;
}

void SdSoundSystem_SetAssetManager(const char* folder)
{
	File::SetAssetManager(folder);
}

void SdSoundSystem_SetAssetManagerFromJava(void*) {}

// ---- Banks

BankID SdSoundSystem_AddData(void* bank)
{
	// The registry takes ownership of the new bank object. A bank in memory is described by its
	// pointer alone, while the two streaming versions below pass null there and a path instead.
	return BankRegistry::add(std::unique_ptr<BankImpl>(new OnMemoryBank), {bank, {}, {}});
}

BankID SdSoundSystem_AddStreamDataFromPath(const char* path)
{
	// Differs from the FromFile version only in this last value, which marks the path as an asset
	// and not as a plain file.
	return BankRegistry::add(std::unique_ptr<BankImpl>(new StreamingBank), {nullptr, path, INIT_PARAM::asset});
}

BankID SdSoundSystem_AddStreamDataFromFile(const char* path)
{
	return BankRegistry::add(std::unique_ptr<BankImpl>(new StreamingBank), {nullptr, path, INIT_PARAM::file});
}

int SdSoundSystem_RemoveData(BankID bank)
{
	// The 1 asks for the waiting form; call RemoveDataSync with 0 to remove without waiting.
	return SdSoundSystem_RemoveDataSync(bank, 1);
}

int SdSoundSystem_RemoveDataSync(BankID bank, int wait)
{
	return BankRegistry::remove(bank, wait != 0);
}

int SdSoundSystem_GetRegisterBankCount()
{
	return BankRegistry::getCount();
}

int SdSoundSystem_BankCtrl_IsExist(BankID id)
{
	// The lambda only runs for a bank that is found, so its 1 means found and the fallback 0 means
	// not. A bank being removed can still be found, so 1 here does not promise that CreateSound
	// will accept it.
	return BankRegistry::with(id, 0, [](BankImpl&) { return 1; });
}

int SdSoundSystem_BankCtrl_IsLoop(BankID id, int index)
{
	// An unknown bank also gives 0, the same answer as a sound that does not loop. Use IsExist
	// where the difference matters.
	return BankRegistry::with(id, 0, [=](BankImpl& bank) { return bank.IsLoop(index); });
}

int SdSoundSystem_BankCtrl_GetPlayTime(BankID id, int index)
{
	return BankRegistry::with(id, 0, [=](BankImpl& bank) { return bank.GetPlayTime(index); });
}

void SdSoundSystem_BankCtrl_StopSounds(BankID id, int transTimeMSec)
{
	// Checked before the lookup, so a negative time is logged even when the bank does not exist.
	const int time = checkTime("SdSoundSystem_BankCtrl_StopSounds", transTimeMSec);
	BankRegistry::with(id, 0, [=](BankImpl& bank) {
		bank.StopBelongSounds(time);
		// The lookup has to return a value of the fallback's type; this one is discarded.
		return 0;
	});
}

int SdSoundSystem_Akb_GetSoundPlayTime(const void* bank, int index)
{
	// Reads the bank's data directly through the pointer, so the bank need not be registered. The
	// pointer must stay valid during the call.
	return int(akbGetSoundPlayTime(bank, index));
}

int SdSoundSystem_Akb_GetSoundIsLoop(const void* bank, int index)
{
	return akbGetSoundIsLoop(bank, index);
}

// ---- Sounds

SoundHandle SdSoundSystem_CreateSound(BankID bank, int index)
{
	return createSound(bank, index, {});
}

SoundHandle SdSoundSystem_CreateSoundWithExternalID(BankID bank, int index, std::uint16_t externalID)
{
	return createSound(bank, index, {.externalId = externalID});
}

SoundHandle SdSoundSystem_CreateLayoutSound(BankID bank, int index)
{
	return createSound(bank, index, {.isPlaced = true});
}

SoundHandle SdSoundSystem_CreateLayoutSoundWithExternalID(BankID bank, int index, std::uint16_t externalID)
{
	return createSound(bank, index, {.externalId = externalID, .isPlaced = true});
}

int SdSoundSystem_GetSoundsCount()
{
	return SoundSystem::GetSoundCount();
}

void SdSoundSystem_StopAllSounds(int transTimeMSec)
{
	SoundSystem::StopAllSounds(checkTime("SdSoundSystem_StopAllSounds", transTimeMSec));
}

int SdSoundSystem_SoundCtrl_Start(SoundHandle sound, int startPosition)
{
	// Kept in a variable so that the wake comes after Play, when there is already a start for the
	// thread to find, and the caller still gets Play's result.
	const int result = Sound(sound).Play(0, startPosition);
	UpdateThread::wake(); // a tap is heard up to 16 ms sooner
	return result;
}

int SdSoundSystem_SoundCtrl_StartFadeIn(SoundHandle handle, int transTimeMSec, float startVolume, float endVolume,
                                        int startPosition)
{
	const int time = checkTime("SdSoundSystem_SoundCtrl_StartFadeIn", transTimeMSec);
	const Sound sound(handle);
	// The order matters: the start volume is set at once, the slide to the end volume follows, and
	// only then does the sound play. From 0 to 0.8 in 500 ms this is SetVolume(0, 0),
	// SetVolume(0.8, 500), Play. The first failure skips the remaining steps, so a sound whose
	// volume could not be set is not started by this call.
	const bool isQueued = sound.SetVolume(startVolume, 0) == 0 && sound.SetVolume(endVolume, time) == 0 &&
	                      sound.Play(0, startPosition) == 0;
	return isQueued ? 0 : -1;
}

int SdSoundSystem_SoundCtrl_Stop(SoundHandle sound, int transTimeMSec)
{
	return Sound(sound).Stop(checkTime("SdSoundSystem_SoundCtrl_Stop", transTimeMSec));
}

int SdSoundSystem_SoundCtrl_IsExist(SoundHandle sound)
{
	// Existence is read from the status, so a paused sound still exists.
	return Sound(sound).GetStatus() != Sound::none;
}

int SdSoundSystem_SoundCtrl_SetPause(SoundHandle sound, int pause, int transTimeMSec)
{
	const int time = checkTime("SdSoundSystem_SoundCtrl_SetPause", transTimeMSec);
	// Any value but 0 pauses. The time applies in both directions, to the pause and to the
	// resumption.
	return pause ? Sound(sound).PauseOn(time) : Sound(sound).PauseOff(time);
}

int SdSoundSystem_SoundCtrl_IsPaused(SoundHandle sound)
{
	return Sound(sound).GetStatus() == Sound::paused;
}

int SdSoundSystem_SoundCtrl_SetVolume(SoundHandle sound, float volume, int transTimeMSec)
{
	return Sound(sound).SetVolume(volume, checkTime("SdSoundSystem_SoundCtrl_SetVolume", transTimeMSec));
}

int SdSoundSystem_SoundCtrl_SetRandomVolume(SoundHandle sound, float a, float b, int transTimeMSec)
{
	return Sound(sound).SetRandomVolume(a, b, checkTime("SdSoundSystem_SoundCtrl_SetRandomVolume", transTimeMSec));
}

float SdSoundSystem_SoundCtrl_GetVolume(SoundHandle sound)
{
	return Sound(sound).GetVolume();
}

int SdSoundSystem_SoundCtrl_SetPitch(SoundHandle sound, float pitch, int transTimeMSec)
{
	return Sound(sound).SetPitch(pitch, checkTime("SdSoundSystem_SoundCtrl_SetPitch", transTimeMSec));
}

int SdSoundSystem_SoundCtrl_SetRandomPitch(SoundHandle sound, float a, float b, int transTimeMSec)
{
	return Sound(sound).SetRandomPitch(a, b, checkTime("SdSoundSystem_SoundCtrl_SetRandomPitch", transTimeMSec));
}

int SdSoundSystem_SoundCtrl_SetPanning(SoundHandle sound, float pan, int transTimeMSec)
{
	return Sound(sound).SetPan(pan, checkTime("SdSoundSystem_SoundCtrl_SetPanning", transTimeMSec));
}

int SdSoundSystem_SoundCtrl_SetPosition(SoundHandle sound, float x, float y, float z)
{
	return Sound(sound).SetPosition(x, y, z);
}

int SdSoundSystem_SoundCtrl_MovePosition(SoundHandle sound, float x, float y, float z)
{
	// The same call as SetPosition. No time is passed, so a gradual movement has to come from
	// calling this repeatedly.
	return Sound(sound).SetPosition(x, y, z);
}

int SdSoundSystem_SoundCtrl_IsLoop(SoundHandle sound)
{
	return Sound(sound).IsLoop();
}

int SdSoundSystem_SoundCtrl_GetPlayTime(SoundHandle sound)
{
	return int(Sound(sound).GetPlayTime());
}

int SdSoundSystem_SoundCtrl_GetElapsedPlaybackTime(SoundHandle sound)
{
	return Sound(sound).GetElapsedPlaybackTime();
}

BankID SdSoundSystem_SoundCtrl_GetBankID(SoundHandle sound)
{
	// A handle does not carry its bank here; the registry is searched for the owner.
	return BankRegistry::findOwner(sound);
}

// From here to GetPosition the handle is ignored: the setters change nothing and the getters
// return constants, even for a sound that does not exist.
void SdSoundSystem_SoundCtrl_SetRandomPanning(SoundHandle, float) {}

void SdSoundSystem_SoundCtrl_SetLowPass(SoundHandle, float) {}

int SdSoundSystem_SoundCtrl_GetCategoryNumber(SoundHandle)
{
	return 0;
}

int SdSoundSystem_SoundCtrl_GetPriority(SoundHandle)
{
	return 0;
}

int SdSoundSystem_SoundCtrl_IsReverbEnabled(SoundHandle)
{
	return 0;
}

int SdSoundSystem_SoundCtrl_Get3DRangeOuter(SoundHandle)
{
	return 0;
}

int SdSoundSystem_SoundCtrl_Get3DRangeInner(SoundHandle)
{
	return 0;
}

int SdSoundSystem_SoundCtrl_GetPosition(SoundHandle)
{
	// Answers -1 where its neighbours answer 0, and hands back no coordinates.
	return -1;
}

// ---- Categories

int SdSoundSystem_CategoryCtrl_GetSoundsCount(int category)
{
	return Category(category).GetUsingCount();
}

int SdSoundSystem_CategoryCtrl_GetMaxSounds(int category)
{
	return Category(category).GetMaxCount();
}

int SdSoundSystem_CategoryCtrl_IsAdapted3D(int)
{
	return 0;
}

int SdSoundSystem_CategoryCtrl_SetVolume(int category, float volume, int transTimeMSec)
{
	// Category calls pass the time on as given; checkTime is applied only to sounds and banks.
	return Category(category).SetVolume(volume, transTimeMSec);
}

float SdSoundSystem_CategoryCtrl_GetVolume(int category)
{
	return Category(category).GetVolume();
}

int SdSoundSystem_CategoryCtrl_Stop(int category, int transTimeMSec)
{
	return Category(category).Stop(transTimeMSec);
}

int SdSoundSystem_CategoryCtrl_SetPause(int category, int pause, int transTimeMSec)
{
	return pause ? Category(category).PauseOn(transTimeMSec) : Category(category).PauseOff(transTimeMSec);
}

// ---- All together

int SdSoundSystem_SetMasterVolume(float volume, int transTimeMSec)
{
	return SoundSystem::SetMasterVolume(volume, transTimeMSec);
}

float SdSoundSystem_GetMasterVolume()
{
	return SoundSystem::GetMasterVolume();
}

int SdSoundSystem_SetSoundsLimit(int most)
{
	return SoundSystem::SetSoundLimit(most);
}

int SdSoundSystem_Util_IsHardwareMute()
{
	return 0;
}

void SdSoundSystem_Util_GetPerformance(SdPerformance* performance)
{
	std::int64_t renderTime;
	// The load is written straight into the caller's structure, which must therefore exist. The
	// time goes through a 64-bit local because the structure's field is narrower.
	CoreSystem::GetPerformance(renderTime, performance->renderLoad);
	performance->renderTime = std::uint32_t(renderTime);
	performance->updateTime = std::uint32_t(UpdateThread::getPassTime());
	// The share of the update interval that a pass takes up. The factor 1000 brings the interval
	// to the unit of the pass time: with an interval of 16, a pass time of 4000 gives 4000 / 16000
	// = 0.25. Above 1, a pass takes longer than its interval.
	performance->updateLoad = float(UpdateThread::getPassTime()) / float(1000 * UpdateThread::interval);
}

void SdSoundSystem_Util_GetPeakLevels(float* levels)
{
	CoreSystem::GetPeakLevels(levels);
}

void SdSoundSystem_Layout_SetCoordinateType(int type)
{
	// Set directly, whereas the two listener calls below go through the action manager.
	LayoutManager::SetCoordinateType(type);
}

int SdSoundSystem_Layout_SetListener(float x, float y, float z, float frontX, float frontY, float frontZ, float upX,
                                     float upY, float upZ)
{
	// The values follow the action's kind by position: place, front, up, three numbers each.
	// Whatever carries out the action has to read them in this same order.
	return ActionManager::AddAction({ACTION::setListener, x, y, z, frontX, frontY, frontZ, upX, upY, upZ});
}

int SdSoundSystem_Layout_SetListenerRotation(float x, float y, float z, float angleX, float angleY, float angleZ)
{
	return ActionManager::AddAction({ACTION::setListenerRotation, x, y, z, angleX, angleY, angleZ});
}

// ---- Volumes by name

int SdSoundSystem_VolumeConfigSystem_Initialize(int busCapacity, int labelCapacity)
{
	return VolumeConfigSystem::Initialize(busCapacity, labelCapacity);
}

void SdSoundSystem_VolumeConfigSystem_Release()
{
	VolumeConfigSystem::Release();
}

int SdSoundSystem_VolumeConfigSystem_Load(const char* text)
{
	return VolumeConfigSystem::Load(text);
}

int SdSoundSystem_VolumeConfigSystem_GetData(char* text)
{
	// No buffer size is passed, so the caller must ask GetDataSize first and provide enough room.
	return VolumeConfigSystem::GetData(text);
}

int SdSoundSystem_VolumeConfigSystem_GetDataSize()
{
	return int(VolumeConfigSystem::GetDataSize());
}

float SdSoundSystem_VolumeConfigSystem_GetBusVolume(const char* bus)
{
	return VolumeConfigSystem::GetBusVolume(bus);
}

int SdSoundSystem_VolumeConfigSystem_SetBusVolume(const char* bus, float volume)
{
	return VolumeConfigSystem::SetBusVolume(bus, volume);
}

float SdSoundSystem_VolumeConfigSystem_GetLabelVolume(const char* label)
{
	return VolumeConfigSystem::GetLabelVolume(label);
}

int SdSoundSystem_VolumeConfigSystem_SetLabelVolume(const char* label, float volume)
{
	return VolumeConfigSystem::SetLabelVolume(label, volume);
}

float SdSoundSystem_VolumeConfigSystem_GetVolume(const char* label)
{
	return VolumeConfigSystem::GetVolume(label);
}

float SdSoundSystem_VolumeConfigSystem_GetMasterVolume()
{
	// Kept by the volume configuration and reached separately from SdSoundSystem_GetMasterVolume,
	// which asks the sound system.
	return VolumeConfigSystem::GetMasterVolume();
}

void SdSoundSystem_VolumeConfigSystem_SetMasterVolume(float volume)
{
	VolumeConfigSystem::SetMasterVolume(volume);
}

// ---- Recording the mix

int SdSoundSystem_StartAudioCapture(int* rate, int* channels, int* kind)
{
	// All three pointers are dereferenced here, so none may be null. This and the four calls below
	// work on the same capture object, owned by the core system.
	return CoreSystem::getCapture().StartAudioCapture(*rate, *channels, *kind);
}

int SdSoundSystem_ReadAudioCaptureData(void* buffer, int bytes)
{
	return CoreSystem::getCapture().ReadAudioCaptureData(buffer, bytes);
}

void SdSoundSystem_EndAudioCapture()
{
	CoreSystem::getCapture().EndAudioCapture();
}

int SdSoundSystem_ResetAudioCaptureData()
{
	return CoreSystem::getCapture().ResetAudioCaptureData();
}

int SdSoundSystem_GetReadyAudioBytes()
{
	return CoreSystem::getCapture().GetReadyAudioBytes();
}

int SdSoundSystem_InitKamcordAudioCaptureIOS()
{
	// Always refuses, so there is nothing for the matching release to undo.
	return -1;
}

void SdSoundSystem_ReleaseKamcordAudioCaptureIOS() {}
