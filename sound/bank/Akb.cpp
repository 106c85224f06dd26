/*
 * Picks the fields of a sound bank out of its bytes, at offsets that depend on the layout. Callers
 * go down step by step: a file gives the address of a sound, a sound that of a material, a
 * material those of its extra and audio data. The layout is tested anew at whatever address comes
 * in. The one state kept here is the key, which `akbSetEncKey` stores and `akbMaterialDecode`
 * applies to audio bytes.
 */
#include "sound/bank/Akb.h"

#include "sound/runtime/Bytes.h"

#include <algorithm>
#include <cstring>
#include <iterator>

namespace {

using ZORV::readBytes;
const auto read8 = readBytes<std::uint8_t>;
const auto read16 = readBytes<std::uint16_t>;
const auto read32 = readBytes<std::uint32_t>;
const auto readFloat = readBytes<float>;

// By version. A file counts as a bank when its header size is exactly the one listed here.
constexpr int akb1HeaderSizes[] = {32, 44, 68, 68};
constexpr int akb2HeaderSizes[] = {16, 24};
// In both tables an entry has its offset at byte 4; in that of materials byte 1 is the random
// value.
constexpr std::uint32_t tableEntrySize = 16;

// Both layouts keep these in the same order, at different places.
constexpr std::size_t akb1Ranges = 44, akb2Ranges = 40;

enum MaterialFlag { randomVolume = 1, randomPitch = 2, randomPan = 4, enciphered = 8 };

// AKB1 has its flags at byte 43, and they count from version 2 on, the cipher flag from 3 on. AKB2
// has them at byte 3, and version 0 knows no cipher.
bool hasFlag(const void* material, MaterialFlag flag)
{
	const int version = akbMaterialGetVersion(material);
	if (akbIsAkb1File(material))
		return version >= (flag == enciphered ? 3 : 2) && (read8(material, 43) & flag);
	return (flag != enciphered || version != 0) && (read8(material, 3) & flag);
}

// Volume, pitch and pan lie in a row, two floats each: pan in AKB2 is at 40 + 2 * 8 = 56. AKB1
// before version 2 gives `without` twice. AKB2 is read whatever its flags say, so ask the flag
// first: `akbFindFault` makes sure of these bytes for flagged materials alone.
AkbRange getRange(const void* material, int which, float without)
{
	const bool old = akbIsAkb1File(material);
	if (old && akbMaterialGetVersion(material) < 2)
		return {without, without};
	const std::size_t offset = (old ? akb1Ranges : akb2Ranges) + std::size_t(which) * sizeof(AkbRange);
	return {readFloat(material, offset), readFloat(material, offset + 4)};
}

/// A number of the extra data; 0 where there is none.
template <class T>
T readExtra(const void* material, std::size_t offset)
{
	// Short extra data is no error: with 14 bytes, a 4-byte number at 12 would end at 16 and reads
	// as 0.
	if (offset + sizeof(T) > akbMaterialGetExtraDataSize(material))
		return 0;
	return readBytes<T>(akbMaterialGetExtraData(material), offset);
}

/// Sounds of an AKB2 file may lack the fields that came later.
template <class T>
T readExtension(const void* sound, std::size_t offset)
{
	// A first byte of 0 marks an AKB2 sound whose record ends before these fields.
	if (read8(sound, 0) == 0)
		return 0;
	if (akbIsAkb1File(sound) && offset + sizeof(T) > std::size_t(akbGetHeaderSize(sound)))
		return 0;
	return readBytes<T>(sound, offset);
}

bool keyIsSet = false;

} // namespace

// ---- The file

bool akbIsAkb1File(const void* file)
{
	// Eight bytes must be readable, whatever they hold. Sounds and materials are asked this too,
	// so an AKB2 record that began like an AKB1 file would be misread; `akbFindFault` refuses such
	// banks.
	const int version = read16(file, 4);
	return std::memcmp(file, "AKB ", 4) == 0 && version <= 3 && read16(file, 6) == akb1HeaderSizes[version];
}

bool akbIsAkb2File(const void* file)
{
	const int version = read8(file, 4);
	return std::memcmp(file, "AKB2", 4) == 0 && version <= 1 && read16(file, 6) == akb2HeaderSizes[version];
}

bool akbIsAkbFile(const void* file)
{
	return akbIsAkb1File(file) || akbIsAkb2File(file);
}

int akbGetVersion(const void* file)
{
	return akbIsAkb1File(file) ? read16(file, 4) : akbIsAkb2File(file) ? read8(file, 4) : 0xFFFF;
}

int akbGetHeaderSize(const void* file)
{
	return akbIsAkbFile(file) ? read16(file, 6) : 0xFFFF;
}

std::uint32_t akbGetFileSize(const void* file)
{
	return akbIsAkbFile(file) ? read32(file, 8) : 0;
}

int akbGetNumSounds(const void* file)
{
	return akbIsAkb1File(file) ? 1 : akbIsAkb2File(file) ? read16(file, 12) : 0;
}

std::uint32_t akbGetSoundOffsetTableSize(const void* file)
{
	return akbIsAkb2File(file) ? std::uint32_t(akbGetNumSounds(file)) * tableEntrySize : 0;
}

// Signed 64 bits keep -1 apart from any 32-bit offset. Behind a 16-byte AKB2 header the entry of
// sound 2 begins at 16 + 2 * 16 = 48, and its offset is read at 52.
std::int64_t akbGetSoundDataOffset(const void* file, int index)
{
	if (index < 0 || index >= akbGetNumSounds(file))
		return -1;
	if (akbIsAkb1File(file))
		return 0;
	return read32(file, std::size_t(akbGetHeaderSize(file)) + std::size_t(index) * tableEntrySize + 4);
}

const std::uint8_t* akbGetSoundData(const void* file, int index)
{
	const std::int64_t offset = akbGetSoundDataOffset(file, index);
	return offset < 0 ? nullptr : static_cast<const std::uint8_t*>(file) + offset;
}

std::uint8_t* akbGetSoundData(void* file, int index)
{
	return const_cast<std::uint8_t*>(akbGetSoundData(static_cast<const void*>(file), index));
}

bool akbGetSoundIsLoop(const void* file, int index)
{
	const void* sound = akbGetSoundData(file, index);
	return sound && akbSoundGetIsLoop(sound);
}

std::int64_t akbGetSoundPlayTime(const void* file, int index)
{
	const void* sound = akbGetSoundData(file, index);
	return sound ? akbSoundGetPlayTime(sound) : 0;
}

// ---- A sound

AkbSoundType akbSoundGetType(const void* sound)
{
	return akbIsAkb1File(sound) ? AkbSoundType::single : AkbSoundType(read8(sound, 1));
}

int akbSoundGetHeaderSize(const void* sound)
{
	return akbIsAkb1File(sound) ? akbGetHeaderSize(sound) : read16(sound, 2);
}

// The AKB1 header of version 0 is 32 bytes long and ends just where the volume would be, so 1 is
// given instead.
float akbSoundGetVolume(const void* sound)
{
	if (akbIsAkb1File(sound))
		return akbGetVersion(sound) >= 1 ? readFloat(sound, 32) : 1.0f;
	return readFloat(sound, 4);
}

std::uint32_t akbSoundGetSoundID(const void* sound)
{
	if (akbIsAkb1File(sound))
		return akbGetVersion(sound) >= 1 ? read32(sound, 36) : ~std::uint32_t(0);
	return read32(sound, 8);
}

int akbSoundGetPriority(const void* sound)
{
	if (akbIsAkb1File(sound))
		return akbGetVersion(sound) >= 1 ? read8(sound, 42) : 0;
	return read8(sound, 14);
}

int akbSoundGetWork(const void* sound)
{
	return akbIsAkb1File(sound) ? akbNoMaterial : read8(sound, 16);
}

// Does nothing for AKB1, where byte 16 belongs to the number of samples: writing there would
// change the length. With a single material there is nothing to remember.
void akbSoundSetWork(void* sound, int material)
{
	if (!akbIsAkb1File(sound))
		static_cast<std::uint8_t*>(sound)[16] = std::uint8_t(material);
}

std::uint32_t akbSoundGetCategory(const void* sound)
{
	return readExtension<std::uint32_t>(sound, 20);
}

float akbSoundGetInnerRange(const void* sound)
{
	return readExtension<float>(sound, 24);
}

float akbSoundGetOuterRange(const void* sound)
{
	return readExtension<float>(sound, 28);
}

std::uint32_t akbSoundGetInteriorFactor(const void* sound)
{
	return readExtension<std::uint32_t>(sound, 32);
}

int akbSoundGetNumMaterials(const void* sound)
{
	return akbIsAkb1File(sound) ? 1 : read8(sound, 15);
}

std::uint32_t akbSoundGetMaterialOffsetTableSize(const void* sound)
{
	return akbIsAkb1File(sound) ? 0 : std::uint32_t(akbSoundGetNumMaterials(sound)) * tableEntrySize;
}

int akbSoundGetRandomValue(const void* sound, int index)
{
	if (akbIsAkb1File(sound) || index < 0 || index >= akbSoundGetNumMaterials(sound))
		return 0;
	return read8(sound, std::size_t(akbSoundGetHeaderSize(sound)) + std::size_t(index) * tableEntrySize + 1);
}

std::int64_t akbSoundGetMaterialDataOffset(const void* sound, int index)
{
	if (index < 0 || index >= akbSoundGetNumMaterials(sound))
		return -1;
	if (akbIsAkb1File(sound))
		return 0;
	return read32(sound, std::size_t(akbSoundGetHeaderSize(sound)) + std::size_t(index) * tableEntrySize + 4);
}

const std::uint8_t* akbSoundGetMaterialData(const void* sound, int index)
{
	const std::int64_t offset = akbSoundGetMaterialDataOffset(sound, index);
	return offset < 0 ? nullptr : static_cast<const std::uint8_t*>(sound) + offset;
}

// The entry size is taken from bytes 2 and 3 of the table's first entry: a 36-byte header and 3
// entries of 16 bytes put the data at 84. Without materials there is no entry to ask.
std::uint32_t akbSoundGetAttributeDataOffset(const void* sound)
{
	const auto header = std::uint32_t(akbSoundGetHeaderSize(sound));
	const int materials = akbSoundGetNumMaterials(sound);
	if (akbIsAkb1File(sound) || materials == 0)
		return header;
	return header + std::uint32_t(materials) * read16(sound, header + 2);
}

const std::uint8_t* akbSoundGetAttributeData(const void* sound)
{
	return static_cast<const std::uint8_t*>(sound) + akbSoundGetAttributeDataOffset(sound);
}

std::uint32_t akbSoundGetAttributeDataSize(const void* sound)
{
	if (akbIsAkb1File(sound))
		return akbGetVersion(sound) >= 1 ? read16(sound, 40) : 0;
	// The layout has no size for it: it ends where the nearest material begins.
	const std::int64_t begin = akbSoundGetAttributeDataOffset(sound);
	// Without materials the size comes out as 0. Otherwise the smallest offset wins, in whatever
	// order the table has them: a begin of 84 and materials at 200 and 140 give 56 bytes.
	std::int64_t end = akbSoundGetNumMaterials(sound) > 0 ? INT64_MAX : begin;
	for (int i = 0; i < akbSoundGetNumMaterials(sound); ++i)
		end = std::min(end, akbSoundGetMaterialDataOffset(sound, i));
	return std::uint32_t(std::max(end - begin, std::int64_t(0)));
}

bool akbSoundGetIsLoop(const void* sound)
{
	for (int i = 0; i < akbSoundGetNumMaterials(sound); ++i)
		if (akbMaterialIsLoopAudio(akbSoundGetMaterialData(sound, i)))
			return true;
	return false;
}

std::int64_t akbSoundGetPlayTime(const void* sound)
{
	std::int64_t longest = 0;
	for (int i = 0; i < akbSoundGetNumMaterials(sound); ++i)
		longest = std::max(longest, akbMaterialGetPlayTime(akbSoundGetMaterialData(sound, i)));
	return longest;
}

// ---- A material

int akbMaterialGetVersion(const void* material)
{
	return read8(material, akbIsAkb1File(material) ? 4 : 0);
}

int akbMaterialGetHeaderSize(const void* material)
{
	return read16(material, akbIsAkb1File(material) ? 6 : 4);
}

AkbFormat akbMaterialGetAudioFormat(const void* material)
{
	return AkbFormat(read8(material, akbIsAkb1File(material) ? 12 : 1));
}

int akbMaterialGetChannel(const void* material)
{
	return read8(material, akbIsAkb1File(material) ? 13 : 2);
}

int akbMaterialGetSampleRate(const void* material)
{
	return read16(material, akbIsAkb1File(material) ? 14 : 6);
}

std::uint32_t akbMaterialGetNumSamples(const void* material)
{
	return read32(material, akbIsAkb1File(material) ? 16 : 12);
}

std::uint32_t akbMaterialGetLoopStart(const void* material)
{
	return read32(material, akbIsAkb1File(material) ? 20 : 16);
}

std::uint32_t akbMaterialGetLoopEnd(const void* material)
{
	return read32(material, akbIsAkb1File(material) ? 24 : 20);
}

// Equal marks, such as 0 and 0, mean no loop.
bool akbMaterialIsLoopAudio(const void* material)
{
	return akbMaterialGetLoopEnd(material) > akbMaterialGetLoopStart(material);
}

// Widened before the multiplication, as 32 bits would overflow from about 4.3 million samples on.
// 66150 samples at 44100 give 1500; fractions are dropped, and a rate of 0 gives 0.
std::int64_t akbMaterialGetPlayTime(const void* material)
{
	const int rate = akbMaterialGetSampleRate(material);
	return rate > 0 ? std::int64_t(akbMaterialGetNumSamples(material)) * 1000 / rate : 0;
}

bool akbMaterialGetEnableRandomVolume(const void* material)
{
	return hasFlag(material, randomVolume);
}

bool akbMaterialGetEnableRandomPitch(const void* material)
{
	return hasFlag(material, randomPitch);
}

bool akbMaterialGetEnableRandomPan(const void* material)
{
	return hasFlag(material, randomPan);
}

bool akbMaterialGetEnableEncryption(const void* material)
{
	return hasFlag(material, enciphered);
}

AkbRange akbMaterialGetRandomVolume(const void* material)
{
	return getRange(material, 0, 1.0f);
}

AkbRange akbMaterialGetRandomPitch(const void* material)
{
	return getRange(material, 1, 1.0f);
}

AkbRange akbMaterialGetRandomPan(const void* material)
{
	return getRange(material, 2, 0.0f);
}

// In AKB1 the sound's attribute data comes first: a 44-byte header and 12 bytes of attributes put
// the extra data at 56. In AKB2 it follows the header at once.
std::uint64_t akbMaterialGetExtraDataOffset(const void* material)
{
	const auto header = std::uint64_t(akbMaterialGetHeaderSize(material));
	return akbIsAkb1File(material) ? header + akbSoundGetAttributeDataSize(material) : header;
}

const std::uint8_t* akbMaterialGetExtraData(const void* material)
{
	return static_cast<const std::uint8_t*>(material) + akbMaterialGetExtraDataOffset(material);
}

std::uint32_t akbMaterialGetExtraDataSize(const void* material)
{
	return read32(material, akbIsAkb1File(material) ? 28 : 24);
}

// In 64 bits, since the extra size may be any 32-bit number: a sum that wrapped could pass the
// bounds test in AkbCheck.cpp.
std::uint64_t akbMaterialGetAudioDataOffset(const void* material)
{
	return akbMaterialGetExtraDataOffset(material) + akbMaterialGetExtraDataSize(material);
}

const std::uint8_t* akbMaterialGetAudioData(const void* material)
{
	return static_cast<const std::uint8_t*>(material) + akbMaterialGetAudioDataOffset(material);
}

std::uint32_t akbMaterialGetAudioDataSize(const void* material)
{
	if (!akbIsAkb1File(material))
		return read32(material, 8);
	// AKB1 has no field for it: the audio goes on to the end of the file, so 1000 bytes with an
	// offset of 100 leave 900. An offset behind the end would make the difference wrap.
	return std::uint32_t(akbGetFileSize(material) - akbMaterialGetAudioDataOffset(material));
}

// The same bytes differ in meaning by format: at 4 lies a number of samples here, a page's place
// for Ogg Vorbis, a block size for ATRAC9. The caller must know the format; this getter doesn't
// ask.
int akbMaterialExtraGetMSAdpcmBlockAlign(const void* material)
{
	return readExtra<std::uint16_t>(material, 2);
}

std::uint32_t akbMaterialExtraGetMSAdpcmNumSamples(const void* material)
{
	return readExtra<std::uint32_t>(material, 4);
}

std::uint32_t akbMaterialExtraGetMSAdpcmLoopStart(const void* material)
{
	return readExtra<std::uint32_t>(material, 8);
}

std::uint32_t akbMaterialExtraGetMSAdpcmLoopEnd(const void* material)
{
	return readExtra<std::uint32_t>(material, 12);
}

// Tests the size itself, because `readExtra` would answer 0 for missing data, and 0 is a possible
// offset.
std::int64_t akbMaterialExtraOggVorbisGetLoopStartOffsetBytes(const void* material)
{
	if (akbMaterialGetAudioFormat(material) != AkbFormat::oggVorbis || akbMaterialGetExtraDataSize(material) < 8)
		return -1;
	return readExtra<std::uint32_t>(material, 4);
}

int akbMaterialExtraGetAtrac9BlockAlign(const void* material)
{
	return readExtra<std::uint16_t>(material, 4);
}

int akbMaterialExtraGetAtrac9SamplesPerBlock(const void* material)
{
	return readExtra<std::uint16_t>(material, 6);
}

std::uint32_t akbMaterialExtraGetAtrac9Config(const void* material)
{
	return readExtra<std::uint32_t>(material, 12);
}

std::uint32_t akbMaterialExtraGetAtrac9NumSamples(const void* material)
{
	return readExtra<std::uint32_t>(material, 16);
}

std::uint32_t akbMaterialExtraGetAtrac9SampleRate(const void* material)
{
	return readExtra<std::uint32_t>(material, 28);
}

std::uint32_t akbMaterialExtraGetAtrac9LoopStart(const void* material)
{
	return readExtra<std::uint32_t>(material, 32);
}

std::uint32_t akbMaterialExtraGetAtrac9LoopEnd(const void* material)
{
	return readExtra<std::uint32_t>(material, 36);
}

// ---- Enciphered materials

std::uint8_t EncKey[akbKeySize] = {};

// Copies the key, so the caller's array needn't last. Call it before enciphered banks are checked,
// for without a key they are refused.
void akbSetEncKey(const std::uint8_t (&key)[akbKeySize])
{
	std::copy(std::begin(key), std::end(key), EncKey);
	keyIsSet = true;
}

bool akbHasEncKey()
{
	return keyIsSet;
}

// XORs each byte with the key byte of its place, and the key repeats every 256 bytes: at offset
// 300 it begins with 300 % 256 = 44. So a piece from the middle can be decoded alone, given its
// true offset. A second pass undoes the first.
void akbMaterialDecode(std::uint64_t offset, void* destination, const void* source, std::size_t length)
{
	const auto* from = static_cast<const std::uint8_t*>(source);
	auto* to = static_cast<std::uint8_t*>(destination);
	for (std::size_t i = 0; i < length; ++i)
		to[i] = from[i] ^ EncKey[(offset + i) % akbKeySize];
}
