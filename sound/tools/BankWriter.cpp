/*
 * Turns audio files into materials and packs these into banks held in a string. readAudioFile
 * recognises the container and fills a Material, setLoop may then add the loop to it and to its
 * extra data, and one of the writeBank functions lays out the records. All records are built with
 * Bytes: put writes at fixed offsets, append adds at the current end, so a record must have its
 * full length before anything is appended. Sizes and offsets that depend on later data are filled
 * in once they are known.
 */
#include "sound/tools/BankWriter.h"

#include "sound/runtime/Bytes.h"

#include <algorithm>
#include <cstring>

namespace bankWriter {

using ZORV::readBytes;

namespace {

/// Grows to wherever something is put.
class Bytes {
public:
	template <class T>
	void put(std::size_t offset, T value)
	{
		// Never shrinks, and bytes skipped over become zero; fields that no put touches are
		// therefore 0 in the bank.
		resize(std::max(text.size(), offset + sizeof value));
		std::memcpy(text.data() + offset, &value, sizeof value);
	}
	void resize(std::size_t size) { text.resize(size); }
	std::size_t size() const { return text.size(); }
	void append(std::string_view more) { text += more; }
	/// Fills up to a multiple.
	void align(std::size_t size) { resize((text.size() + size - 1) / size * size); }

	std::string text;
};

// ---- WAV

constexpr int wavPcm = 1, wavMsAdpcm = 2;

std::string_view findChunk(std::string_view wav, std::string_view name)
{
	// The chunks start after the 12 bytes of "RIFF", size and "WAVE".
	for (std::size_t at = 12; at + 8 <= wav.size();) {
		// A size that reaches past the end of the file is cut to what is there, so a truncated
		// file still gives its data.
		const std::size_t size =
		    std::min<std::size_t>(readBytes<std::uint32_t>(wav.data(), at + 4), wav.size() - at - 8);
		if (wav.substr(at, 4) == name)
			return wav.substr(at + 8, size);
		// Chunks are padded to an even length: one of 5 bytes at 12 is followed by one at 26.
		at += 8 + size + size % 2;
	}
	return {};
}

std::optional<Material> readWav(std::string_view wav)
{
	const std::string_view format = findChunk(wav, "fmt "), data = findChunk(wav, "data"),
	                       fact = findChunk(wav, "fact");
	if (format.size() < 16)
		return std::nullopt;
	const int kind = readBytes<std::uint16_t>(format.data(), 0);
	const int blockAlign = readBytes<std::uint16_t>(format.data(), 12);
	Material material;
	material.channels = readBytes<std::uint16_t>(format.data(), 2);
	material.rate = int(readBytes<std::uint32_t>(format.data(), 4));
	material.audio = data;
	// The bank keeps the rate in 16 bits, hence the upper limit.
	if (material.channels < 1 || material.channels > 2 || material.rate < 1 || material.rate > 0xFFFF)
		return std::nullopt;

	if (kind == wavPcm && readBytes<std::uint16_t>(format.data(), 14) == 16) {
		material.frames = std::uint32_t(data.size() / std::size_t(2 * material.channels));
		return material;
	}
	// A compressed file doesn't show its number of frames by its size, so the fact chunk is
	// required. Each block begins with 7 bytes of header per channel, and a smaller block can't be
	// valid.
	if (kind != wavMsAdpcm || fact.size() < 4 || blockAlign < 7 * material.channels)
		return std::nullopt;
	material.format = AkbFormat::msAdpcm;
	material.frames = readBytes<std::uint32_t>(fact.data(), 0);
	Bytes extra;
	extra.put(2, std::uint16_t(blockAlign));
	extra.put(4, material.frames);
	// Start at 8 and end at 12, both 0 until setLoop writes them.
	extra.put(8, std::uint64_t(0)); // the loop
	material.extra = extra.text;
	return material;
}

// ---- Ogg Vorbis

struct Page {
	std::size_t offset;
	std::int64_t end; // the frame at which its last packet ends
};

std::vector<Page> findPages(std::string_view ogg)
{
	// The fixed part of a page header; its last byte, at 26, counts the segments, and a table with
	// one length byte for each follows. Two segments of 255 and 45 bytes make a page of 27 + 2 +
	// 300 = 329 bytes.
	constexpr std::size_t headerSize = 27;
	std::vector<Page> pages;
	for (std::size_t at = 0; at + headerSize <= ogg.size() && ogg.substr(at, 4) == "OggS";) {
		const auto segments = static_cast<unsigned char>(ogg[at + 26]);
		std::size_t size = headerSize + segments;
		if (at + size > ogg.size())
			break;
		for (std::size_t i = 0; i < segments; ++i)
			size += static_cast<unsigned char>(ogg[at + headerSize + i]);
		pages.push_back({at, readBytes<std::int64_t>(ogg.data(), at + 6)});
		at += size;
	}
	return pages;
}

/// The first packet of the stream, which says what it is.
std::string_view getIdentification(std::string_view ogg)
{
	// The first page holds just this packet, in one segment, so it starts after 27 bytes of header
	// and one of table. The min keeps substr from throwing on a shorter file.
	constexpr std::size_t offset = 28, size = 30;
	const std::string_view packet = ogg.substr(std::min(offset, ogg.size()), size);
	return packet.size() == size && packet.substr(0, 7) == "\1vorbis" ? packet : std::string_view();
}

std::optional<Material> readOgg(std::string_view ogg)
{
	const std::string_view identification = getIdentification(ogg);
	const std::vector<Page> pages = findPages(ogg);
	if (identification.empty() || pages.empty() || pages.back().end <= 0)
		return std::nullopt;
	Material material;
	material.format = AkbFormat::oggVorbis;
	material.channels = identification[11];
	material.rate = int(readBytes<std::uint32_t>(identification.data(), 12));
	// Pages carry a running frame count, so the last one gives the length of the whole piece
	// without decoding.
	material.frames = std::uint32_t(pages.back().end);
	material.audio = ogg;
	if (material.channels < 1 || material.channels > 2 || material.rate < 1 || material.rate > 0xFFFF)
		return std::nullopt;
	return material;
}

/// The last page from which decoding has got going by the time the loop starts.
std::uint32_t findLoopPage(std::string_view ogg, std::int64_t loopStart)
{
	const std::vector<Page> pages = findPages(ogg);
	// The upper four bits of this byte are the exponent of the long block size: 0xB8 gives 11, so
	// 2048 frames.
	const std::int64_t longestBlock = 1 << (static_cast<unsigned char>(getIdentification(ogg)[28]) >> 4);
	std::size_t found = 0;
	while (found < pages.size() && pages[found].end == 0) // the headers
		++found;
	// Page i starts about where page i - 1 ends, and one long block must fit between there and the
	// loop start. With a loop at 10000, blocks of 2048 and pages ending at 4096, 8192 and 12288,
	// the second is taken: 4096 + 2048 fits, 8192 + 2048 doesn't.
	for (std::size_t i = found + 1; i + 1 < pages.size() && pages[i - 1].end + longestBlock <= loopStart; ++i)
		found = i;
	return found < pages.size() ? std::uint32_t(pages[found].offset) : 0;
}

// ---- Banks

enum MaterialFlag { hasRandomVolume = 1, hasRandomPitch = 2, isEnciphered = 8 };

int getFlags(const Material& material)
{
	return (material.randomVolume ? hasRandomVolume : 0) | (material.randomPitch ? hasRandomPitch : 0) |
	       (material.isEnciphered ? isEnciphered : 0);
}

void putRanges(Bytes& bytes, std::size_t offset, const Material& material)
{
	// Three ranges, eight bytes apart, close the record in both layouts: 40 + 24 = 64 for a
	// material, 44 + 24 = 68 for the small bank's header. A missing range becomes 1 to 1.
	bytes.put(offset, material.randomVolume.value_or(AkbRange{1, 1}));
	bytes.put(offset + 8, material.randomPitch.value_or(AkbRange{1, 1}));
	bytes.put(offset + 16, AkbRange{0, 0});
}

std::string getAudio(const Material& material)
{
	// Works on a copy, so the material keeps its plain audio for setLoop and further banks. The
	// length stays the same, which is why the records can use audio.size().
	std::string audio = material.audio;
	if (material.isEnciphered)
		akbMaterialDecode(0, audio.data(), audio.data(), audio.size());
	return audio;
}

constexpr std::size_t tableEntrySize = 16, alignment = 16;

void appendMaterial(Bytes& bank, const Material& material)
{
	constexpr std::size_t recordSize = 64;
	const std::size_t at = bank.size();
	bank.put(at, std::uint8_t(1));
	bank.put(at + 1, std::uint8_t(material.format));
	bank.put(at + 2, std::uint8_t(material.channels));
	bank.put(at + 3, std::uint8_t(getFlags(material)));
	bank.put(at + 4, std::uint16_t(recordSize));
	bank.put(at + 6, std::uint16_t(material.rate));
	bank.put(at + 8, std::uint32_t(material.audio.size()));
	bank.put(at + 12, material.frames);
	bank.put(at + 16, material.loopStart);
	bank.put(at + 20, material.loopEnd);
	bank.put(at + 24, std::uint32_t(material.extra.size()));
	// Brings the record to its 64 bytes; the extra data and the audio are appended right behind
	// it.
	putRanges(bank, at + 40, material);
	bank.append(material.extra);
	bank.append(getAudio(material));
	// The padding isn't part of the stored audio size. With 16 bytes of extra data and 1000 of
	// audio, the material ends at 1080 and the next starts at 1088 from its beginning.
	bank.align(alignment);
}

void appendSound(Bytes& bank, const Sound& sound)
{
	constexpr std::size_t recordSize = 48;
	const std::size_t at = bank.size(), table = at + recordSize;
	bank.put(at, std::uint8_t(1)); // with category and ranges
	bank.put(at + 1, std::uint8_t(sound.type));
	bank.put(at + 2, std::uint16_t(recordSize));
	bank.put(at + 4, sound.volume);
	bank.put(at + 8, sound.id);
	bank.put(at + 14, std::uint8_t(sound.priority));
	// One byte, so a sound can hold at most 255 materials.
	bank.put(at + 15, std::uint8_t(sound.materials.size()));
	bank.put(at + 16, std::uint8_t(akbNoMaterial));
	bank.put(at + 20, sound.category);
	bank.put(at + 24, sound.innerRange);
	bank.put(at + 28, sound.outerRange);
	// Reserves the table before attributes and materials go behind it; the entries are filled in
	// the loop below.
	bank.resize(table + sound.materials.size() * tableEntrySize);
	bank.append(sound.attributes);
	bank.align(alignment);
	for (std::size_t i = 0; i < sound.materials.size(); ++i) {
		const std::size_t entry = table + i * tableEntrySize;
		bank.put(entry + 1, std::uint8_t(sound.materials[i].randomValue));
		bank.put(entry + 2, std::uint16_t(tableEntrySize));
		// Counted from the start of the sound, not of the bank, and taken before the material is
		// appended. With two materials and no attributes, the first lies at 48 + 32 = 80.
		bank.put(entry + 4, std::uint32_t(bank.size() - at));
		appendMaterial(bank, sound.materials[i]);
	}
}

} // namespace

std::optional<Material> readAudioFile(std::string_view bytes)
{
	if (bytes.substr(0, 4) == "RIFF" && bytes.size() >= 12 && bytes.substr(8, 4) == "WAVE")
		return readWav(bytes);
	return readOgg(bytes);
}

// The audio must already be in place, as the page search for Ogg Vorbis reads it. For that format
// `end` must be at least 1: frames 0 to 48000 are stored with 47999 as the end.
void setLoop(Material& material, std::uint32_t start, std::uint32_t end)
{
	material.loopStart = start;
	material.loopEnd = end;
	Bytes extra{material.extra};
	if (material.format == AkbFormat::msAdpcm) {
		extra.put(8, start);
		extra.put(12, end);
	} else if (material.format == AkbFormat::oggVorbis) {
		material.loopEnd = end - 1; // here it is the last frame that is played
		extra.put(0, std::uint32_t(0));
		extra.put(4, findLoopPage(material.audio, start));
	}
	material.extra = extra.text;
}

std::string writeBank(const Sound& sound)
{
	// There must be at least one material, and only the first is written. The sound's type,
	// category and ranges and the material's randomValue have no field in this layout.
	const Material& material = sound.materials.front();
	// The short header of 32 bytes has no room for these values; any that differs from its default
	// calls for the one of 68.
	const bool isPlain = sound.volume == 1 && sound.id == 0 && sound.priority == 0 && sound.attributes.empty() &&
	                     getFlags(material) == 0;
	Bytes bank;
	bank.append("AKB ");
	bank.put(4, std::uint16_t(isPlain ? 0 : 3));
	bank.put(6, std::uint16_t(isPlain ? 32 : 68));
	bank.put(12, std::uint8_t(material.format));
	bank.put(13, std::uint8_t(material.channels));
	bank.put(14, std::uint16_t(material.rate));
	bank.put(16, material.frames);
	bank.put(20, material.loopStart);
	bank.put(24, material.loopEnd);
	bank.put(28, std::uint32_t(material.extra.size()));
	if (!isPlain) {
		bank.put(32, sound.volume);
		bank.put(36, sound.id);
		bank.put(40, std::uint16_t(sound.attributes.size()));
		bank.put(42, std::uint8_t(sound.priority));
		bank.put(43, std::uint8_t(getFlags(material)));
		putRanges(bank, 44, material);
	}
	bank.append(sound.attributes);
	bank.append(material.extra);
	bank.append(getAudio(material));
	// Comes last, when the total length is known; until then the field holds zeros.
	bank.put(8, std::uint32_t(bank.size()));
	return bank.text;
}

std::string writeBank(const std::vector<Sound>& sounds)
{
	constexpr std::size_t headerSize = 16;
	Bytes bank;
	bank.append("AKB2");
	bank.put(6, std::uint16_t(headerSize));
	bank.put(12, std::uint16_t(sounds.size()));
	bank.resize(headerSize + sounds.size() * tableEntrySize);
	for (std::size_t i = 0; i < sounds.size(); ++i) {
		// Counted from the start of the bank. With three sounds the table ends at 16 + 48 = 64,
		// where the first sound begins.
		bank.put(headerSize + i * tableEntrySize + 4, std::uint32_t(bank.size()));
		appendSound(bank, sounds[i]);
	}
	bank.put(8, std::uint32_t(bank.size()));
	return bank.text;
}

} // namespace bankWriter
