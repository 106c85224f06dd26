// The sound library's face: plain functions over numbers.
//
//     SdSoundSystem_Create(nullptr);
//     const BankID bank = SdSoundSystem_AddData(bytes);
//     const SoundHandle sound = SdSoundSystem_CreateSound(bank, 0);
//     SdSoundSystem_SoundCtrl_Start(sound, 0);
//
// Unless a function says otherwise it answers 0, or -1 when it failed. Times are in milliseconds; a change with a
// `transTimeMSec` takes that long, 0 is at once. What is asked of a sound is queued and done by the library's own
// thread within 16 ms. All functions may be called from any thread.
#pragma once

#include "sound/runtime/Ids.h"

#include <cstdint>

// ---- Life

/// The text declares categories (config/DriverConfig.h); null for none. 0 also when it runs already.
int SdSoundSystem_Initialize(const char* configuration);
int SdSoundSystem_Create(const char* configuration);
int SdSoundSystem_IsInitialized();
/// Stops all sounds and drops all banks. The program's end does it too.
void SdSoundSystem_Terminate();
void SdSoundSystem_Release();

/// Everything stands still, until a resume.
int SdSoundSystem_Suspend();
int SdSoundSystem_Resume();
int SdSoundSystem_ResumeFadeIn(int time);

/// These have no effect: the library has a clock of its own.
void SdSoundSystem_StartTimerMSEC(int, int);
void SdSoundSystem_StartTimerVSYNC(int, int);

/// Kept for the phone's side.
void SdSoundSystem_SetJavaVM(void* javaVM);
/// The folder of the files that come with the program, for `SdSoundSystem_AddStreamDataFromPath`.
void SdSoundSystem_SetAssetManager(const char* folder);
/// Has no effect here.
void SdSoundSystem_SetAssetManagerFromJava(void* assetManager);

// ---- Banks. 0 is no bank; half of all ids are negative.

/// The bytes are used where they lie, and one of them is written to, until the bank has been removed. They must have
/// passed `akbFindFault` (bank/AkbCheck.h).
BankID SdSoundSystem_AddData(void* bank);
/// A bank that is read while it plays: one of the program's own files, or any.
BankID SdSoundSystem_AddStreamDataFromPath(const char* path);
BankID SdSoundSystem_AddStreamDataFromFile(const char* path);
/// Stops the bank's sounds and returns when they have gone, at most two updates later.
int SdSoundSystem_RemoveData(BankID bank);
/// Without waiting: -1 while the bank has sounds. It makes no more of them, and can be removed later.
int SdSoundSystem_RemoveDataSync(BankID bank, int wait);
int SdSoundSystem_GetRegisterBankCount();

int SdSoundSystem_BankCtrl_IsExist(BankID bank);
// Banks that are streamed answer 0.
int SdSoundSystem_BankCtrl_IsLoop(BankID bank, int index);
int SdSoundSystem_BankCtrl_GetPlayTime(BankID bank, int index);
void SdSoundSystem_BankCtrl_StopSounds(BankID bank, int transTimeMSec);
// Straight from a bank's bytes.
int SdSoundSystem_Akb_GetSoundPlayTime(const void* bank, int index);
int SdSoundSystem_Akb_GetSoundIsLoop(const void* bank, int index);

// ---- Sounds

/// A new sound that waits for its start. 0 when the bank has none of that index, -1 when there is no such bank or it is
/// being removed; both name no sound.
SoundHandle SdSoundSystem_CreateSound(BankID bank, int index);
/// The id is for the bank's rules about sounds that meet.
SoundHandle SdSoundSystem_CreateSoundWithExternalID(BankID bank, int index, std::uint16_t externalID);
/// Placed in space: heard by its distance and direction from the listener.
SoundHandle SdSoundSystem_CreateLayoutSound(BankID bank, int index);
SoundHandle SdSoundSystem_CreateLayoutSoundWithExternalID(BankID bank, int index, std::uint16_t externalID);
int SdSoundSystem_GetSoundsCount();
void SdSoundSystem_StopAllSounds(int transTimeMSec);

int SdSoundSystem_SoundCtrl_Start(SoundHandle sound, int startPosition);
int SdSoundSystem_SoundCtrl_StartFadeIn(SoundHandle sound, int transTimeMSec, float startVolume, float endVolume,
                                        int startPosition);
int SdSoundSystem_SoundCtrl_Stop(SoundHandle sound, int transTimeMSec);
/// 1 until the sound has ended and gone.
int SdSoundSystem_SoundCtrl_IsExist(SoundHandle sound);
int SdSoundSystem_SoundCtrl_SetPause(SoundHandle sound, int pause, int transTimeMSec);
int SdSoundSystem_SoundCtrl_IsPaused(SoundHandle sound);

int SdSoundSystem_SoundCtrl_SetVolume(SoundHandle sound, float volume, int transTimeMSec);
/// A factor somewhere between the two.
int SdSoundSystem_SoundCtrl_SetRandomVolume(SoundHandle sound, float a, float b, int transTimeMSec);
/// The product of all volumes that the sound has.
float SdSoundSystem_SoundCtrl_GetVolume(SoundHandle sound);
/// A factor for the speed.
int SdSoundSystem_SoundCtrl_SetPitch(SoundHandle sound, float pitch, int transTimeMSec);
int SdSoundSystem_SoundCtrl_SetRandomPitch(SoundHandle sound, float a, float b, int transTimeMSec);
/// -1 left, 1 right.
int SdSoundSystem_SoundCtrl_SetPanning(SoundHandle sound, float pan, int transTimeMSec);
int SdSoundSystem_SoundCtrl_SetPosition(SoundHandle sound, float x, float y, float z);
int SdSoundSystem_SoundCtrl_MovePosition(SoundHandle sound, float x, float y, float z);

int SdSoundSystem_SoundCtrl_IsLoop(SoundHandle sound);
int SdSoundSystem_SoundCtrl_GetPlayTime(SoundHandle sound);
/// With the start position, without pauses.
int SdSoundSystem_SoundCtrl_GetElapsedPlaybackTime(SoundHandle sound);
/// The bank that has made the sound, as long as the sound exists.
BankID SdSoundSystem_SoundCtrl_GetBankID(SoundHandle sound);

/// These two have no effect.
void SdSoundSystem_SoundCtrl_SetRandomPanning(SoundHandle sound, float value);
void SdSoundSystem_SoundCtrl_SetLowPass(SoundHandle sound, float value);
// Always 0, and the last one -1.
int SdSoundSystem_SoundCtrl_GetCategoryNumber(SoundHandle sound);
int SdSoundSystem_SoundCtrl_GetPriority(SoundHandle sound);
int SdSoundSystem_SoundCtrl_IsReverbEnabled(SoundHandle sound);
int SdSoundSystem_SoundCtrl_Get3DRangeOuter(SoundHandle sound);
int SdSoundSystem_SoundCtrl_Get3DRangeInner(SoundHandle sound);
int SdSoundSystem_SoundCtrl_GetPosition(SoundHandle sound);

// ---- Categories, which the configuration has declared. Numbers start at 1; setters answer -1, getters 0 for any
// other.

int SdSoundSystem_CategoryCtrl_GetSoundsCount(int category);
int SdSoundSystem_CategoryCtrl_GetMaxSounds(int category);
/// Always 0.
int SdSoundSystem_CategoryCtrl_IsAdapted3D(int category);
int SdSoundSystem_CategoryCtrl_SetVolume(int category, float volume, int transTimeMSec);
float SdSoundSystem_CategoryCtrl_GetVolume(int category);
int SdSoundSystem_CategoryCtrl_Stop(int category, int transTimeMSec);
int SdSoundSystem_CategoryCtrl_SetPause(int category, int pause, int transTimeMSec);

// ---- All together

/// 0 to 1; -1 for any other.
int SdSoundSystem_SetMasterVolume(float volume, int transTimeMSec);
float SdSoundSystem_GetMasterVolume();
/// At most so many sounds are active, later ones are refused; -1 for no limit.
int SdSoundSystem_SetSoundsLimit(int most);

/// Always 0.
int SdSoundSystem_Util_IsHardwareMute();
struct SdPerformance {
	std::uint32_t renderTime; // of the last 512 frames, in microseconds
	float renderLoad;         // that time by the time which the frames last
	std::uint32_t updateTime; // of the last update
	float updateLoad;         // that time by 16 ms
};
void SdSoundSystem_Util_GetPerformance(SdPerformance* performance);
/// The loudest of the left and right side since the last call; 1 is full scale.
void SdSoundSystem_Util_GetPeakLevels(float* levels);

/// 0: the z axis points at the viewer, 1: away.
void SdSoundSystem_Layout_SetCoordinateType(int type);
/// Position, direction of view, direction of up.
int SdSoundSystem_Layout_SetListener(float x, float y, float z, float frontX, float frontY, float frontZ, float upX,
                                     float upY, float upZ);
/// Position and the angles around the axes, in radians.
int SdSoundSystem_Layout_SetListenerRotation(float x, float y, float z, float angleX, float angleY, float angleZ);

// ---- Volumes by name, for the program's own use (config/VolumeConfigSystem.h). From one thread only.

int SdSoundSystem_VolumeConfigSystem_Initialize(int busCapacity, int labelCapacity);
void SdSoundSystem_VolumeConfigSystem_Release();
int SdSoundSystem_VolumeConfigSystem_Load(const char* text);
int SdSoundSystem_VolumeConfigSystem_GetData(char* text);
int SdSoundSystem_VolumeConfigSystem_GetDataSize();
float SdSoundSystem_VolumeConfigSystem_GetBusVolume(const char* bus);
int SdSoundSystem_VolumeConfigSystem_SetBusVolume(const char* bus, float volume);
float SdSoundSystem_VolumeConfigSystem_GetLabelVolume(const char* label);
int SdSoundSystem_VolumeConfigSystem_SetLabelVolume(const char* label, float volume);
float SdSoundSystem_VolumeConfigSystem_GetVolume(const char* label);
float SdSoundSystem_VolumeConfigSystem_GetMasterVolume();
void SdSoundSystem_VolumeConfigSystem_SetMasterVolume(float volume);

// ---- Recording the mix

/// Rate and channels, 0 for the mix's own; kind 2 for 16-bit samples, 3 for floats, 1 for whatever comes easiest. What
/// was chosen is written back.
int SdSoundSystem_StartAudioCapture(int* rate, int* channels, int* kind);
/// The bytes written, at most as many as asked for; a second of sound is kept.
int SdSoundSystem_ReadAudioCaptureData(void* buffer, int bytes);
void SdSoundSystem_EndAudioCapture();
int SdSoundSystem_ResetAudioCaptureData();
int SdSoundSystem_GetReadyAudioBytes();
/// Always -1; the second has no effect.
int SdSoundSystem_InitKamcordAudioCaptureIOS();
void SdSoundSystem_ReleaseKamcordAudioCaptureIOS();
