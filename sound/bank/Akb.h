// Reading a sound bank, the bytes of one ".akb" file, in place.
//
// A bank holds sounds, a sound holds materials, a material is one piece of encoded audio. There are two layouts:
//
//     "AKB2"   header, table of sounds; each sound: record, table of materials, attribute data; each material: record,
//              extra data, audio data
//     "AKB "   one sound with one material: header, attribute data, extra data, audio data. File, sound record and
//              material record begin at the same byte, so one address serves for all three.
//
// These functions trust the bytes. Banks come from outside: ask `akbFindFault` (AkbCheck.h) before any of them.
#pragma once

#include <cstddef>
#include <cstdint>

enum class AkbFormat { empty = 0, pcm = 1, msAdpcm = 2, oggVorbis = 5, atrac9 = 7 };

/// How a sound chooses its material.
enum class AkbSoundType { empty = 0, single = 1, random = 2, sequential = 3, neverPlaced = 4 };

/// In the work byte: no material has been chosen yet.
constexpr int akbNoMaterial = 255;

// ---- The file

bool akbIsAkb1File(const void* file);
bool akbIsAkb2File(const void* file);
bool akbIsAkbFile(const void* file);
/// These two are 0xFFFF for a file that is no bank.
int akbGetVersion(const void* file);
int akbGetHeaderSize(const void* file);
std::uint32_t akbGetFileSize(const void* file);

int akbGetNumSounds(const void* file);
std::uint32_t akbGetSoundOffsetTableSize(const void* file);
/// From the start of the file; -1 for an index that isn't in it.
std::int64_t akbGetSoundDataOffset(const void* file, int index);
/// Null for an index that isn't in the file.
std::uint8_t* akbGetSoundData(void* file, int index);
const std::uint8_t* akbGetSoundData(const void* file, int index);

/// Does any material of the sound loop?
bool akbGetSoundIsLoop(const void* file, int index);
/// Milliseconds of the longest material.
std::int64_t akbGetSoundPlayTime(const void* file, int index);

// ---- A sound

AkbSoundType akbSoundGetType(const void* sound);
int akbSoundGetHeaderSize(const void* sound);
float akbSoundGetVolume(const void* sound);
std::uint32_t akbSoundGetSoundID(const void* sound);
/// Larger is more important.
int akbSoundGetPriority(const void* sound);
/// The material chosen last, or `akbNoMaterial`. The one byte of a bank that playing changes.
int akbSoundGetWork(const void* sound);
void akbSoundSetWork(void* sound, int material);

/// 0 for none.
std::uint32_t akbSoundGetCategory(const void* sound);
float akbSoundGetInnerRange(const void* sound);
float akbSoundGetOuterRange(const void* sound);
std::uint32_t akbSoundGetInteriorFactor(const void* sound);

int akbSoundGetNumMaterials(const void* sound);
std::uint32_t akbSoundGetMaterialOffsetTableSize(const void* sound);
/// 0 to 100: a random sound takes the first material whose value is not below the draw.
int akbSoundGetRandomValue(const void* sound, int index);
/// From the start of the sound's record; -1 for an index that isn't in it.
std::int64_t akbSoundGetMaterialDataOffset(const void* sound, int index);
const std::uint8_t* akbSoundGetMaterialData(const void* sound, int index);

/// The rules by which the sound gets on with others (AttributeSystem.h), and how many bytes there are for them.
std::uint32_t akbSoundGetAttributeDataOffset(const void* sound);
const std::uint8_t* akbSoundGetAttributeData(const void* sound);
std::uint32_t akbSoundGetAttributeDataSize(const void* sound);

bool akbSoundGetIsLoop(const void* sound);
std::int64_t akbSoundGetPlayTime(const void* sound);

// ---- A material

int akbMaterialGetVersion(const void* material);
int akbMaterialGetHeaderSize(const void* material);
AkbFormat akbMaterialGetAudioFormat(const void* material);
int akbMaterialGetChannel(const void* material);
int akbMaterialGetSampleRate(const void* material);
std::uint32_t akbMaterialGetNumSamples(const void* material);
std::uint32_t akbMaterialGetLoopStart(const void* material);
std::uint32_t akbMaterialGetLoopEnd(const void* material);
bool akbMaterialIsLoopAudio(const void* material);
/// Milliseconds.
std::int64_t akbMaterialGetPlayTime(const void* material);

bool akbMaterialGetEnableRandomVolume(const void* material);
bool akbMaterialGetEnableRandomPitch(const void* material);
bool akbMaterialGetEnableRandomPan(const void* material);
bool akbMaterialGetEnableEncryption(const void* material);

struct AkbRange {
	float a, b;
};
AkbRange akbMaterialGetRandomVolume(const void* material);
AkbRange akbMaterialGetRandomPitch(const void* material);
AkbRange akbMaterialGetRandomPan(const void* material);

// All offsets are from the start of the material's record.
std::uint64_t akbMaterialGetExtraDataOffset(const void* material);
const std::uint8_t* akbMaterialGetExtraData(const void* material);
std::uint32_t akbMaterialGetExtraDataSize(const void* material);
std::uint64_t akbMaterialGetAudioDataOffset(const void* material);
const std::uint8_t* akbMaterialGetAudioData(const void* material);
std::uint32_t akbMaterialGetAudioDataSize(const void* material);

// What the extra data says, by format. In frames, unless they say otherwise.
int akbMaterialExtraGetMSAdpcmBlockAlign(const void* material);
std::uint32_t akbMaterialExtraGetMSAdpcmNumSamples(const void* material);
std::uint32_t akbMaterialExtraGetMSAdpcmLoopStart(const void* material);
std::uint32_t akbMaterialExtraGetMSAdpcmLoopEnd(const void* material);
/// The byte of the audio data at which the Ogg page begins from which a stream goes on at the loop start; -1 for none.
std::int64_t akbMaterialExtraOggVorbisGetLoopStartOffsetBytes(const void* material);
int akbMaterialExtraGetAtrac9BlockAlign(const void* material);
int akbMaterialExtraGetAtrac9SamplesPerBlock(const void* material);
std::uint32_t akbMaterialExtraGetAtrac9Config(const void* material);
std::uint32_t akbMaterialExtraGetAtrac9NumSamples(const void* material);
std::uint32_t akbMaterialExtraGetAtrac9SampleRate(const void* material);
std::uint32_t akbMaterialExtraGetAtrac9LoopStart(const void* material);
std::uint32_t akbMaterialExtraGetAtrac9LoopEnd(const void* material);

// ---- Enciphered materials

/// The key that the program shares with whoever writes enciphered banks. It isn't part of the program.
constexpr std::size_t akbKeySize = 256;
extern std::uint8_t EncKey[akbKeySize];
void akbSetEncKey(const std::uint8_t (&key)[akbKeySize]);
bool akbHasEncKey();
/// `offset` is the place of the first byte within the material's audio data. Source and destination may be the same.
void akbMaterialDecode(std::uint64_t offset, void* destination, const void* source, std::size_t length);
