/*
 * Follows a bank's header and tables down to its materials and gives the text of the first fault,
 * or null. On the way `has` tests the bounds of each record or table it is asked about and notes
 * the range. `checkWorkBytes` comes last, since it holds all noted ranges against the sounds
 * found. For a stream just the first sound and its first material are followed.
 */
#include "sound/bank/AkbCheck.h"

#include "sound/bank/Akb.h"

#include <algorithm>
#include <vector>

// Comes back as this very pointer, so a caller can compare addresses to tell it from a real fault.
const char* const akbMoreNeeded = "more of it is needed";

namespace {

// How much of a record the functions of Akb.h read.
constexpr std::uint64_t magicSize = 8;
constexpr std::uint64_t soundSize = 20, extendedSoundSize = 36;
constexpr std::uint64_t workByte = 16; // of a sound, see akbSoundSetWork
// 28 ends behind the size of the extra data, which is at 24; 64 ends behind the third range, at 40
// + 3 * 8.
constexpr std::uint64_t materialSize = 28, rangedMaterialSize = 64;
constexpr std::uint32_t msAdpcmExtraSize = 16;
constexpr int msAdpcmBlockHeader = 7; // bytes a channel

class Check {
public:
	Check(const void* file, std::uint64_t loaded, std::uint64_t length, bool onlyFirst)
	    : file_(static_cast<const std::uint8_t*>(file)), loaded_(loaded), length_(length), onlyFirst_(onlyFirst)
	{}

	const char* run()
	{
		if (checkFile())
			checkWorkBytes();
		return fault_;
	}

private:
	struct Range {
		std::uint64_t begin, end;
		bool isSound;
	};

	bool fail(const char* fault)
	{
		fault_ = fault;
		return false;
	}

	/// Are these bytes in memory?
	bool has(std::uint64_t offset, std::uint64_t size, bool isSound = false)
	{
		constexpr std::uint64_t leastRecord = 8; // on average, or else they lie one upon the other
		// Tables may name the same bytes again and again; the limit keeps the work in proportion
		// to the file. 800 loaded bytes allow 101 records.
		if (records_.size() > loaded_ / leastRecord)
			return fail("its records overlap");
		records_.push_back({offset, offset + size, isSound});
		if (offset + size <= loaded_)
			return true;
		// Past the loaded part but within the whole, loading more helps; past the whole nothing
		// does.
		return fail(offset + size <= length_ ? akbMoreNeeded : "it is cut short, or its tables lead out of it");
	}

	bool checkFile()
	{
		if (length_ < magicSize)
			return fail("it is no sound bank");
		if (!has(0, magicSize))
			return false;
		if (!akbIsAkbFile(file_))
			return fail("it is no sound bank");
		if (!has(0, std::uint64_t(akbGetHeaderSize(file_))))
			return false;
		if (akbIsAkb1File(file_)) {
			if (akbGetFileSize(file_) > length_)
				return fail("it is cut short");
			// Bytes behind the size that the file states don't belong to it.
			length_ = akbGetFileSize(file_);
			return checkMaterial(0);
		}
		if (!has(std::uint64_t(akbGetHeaderSize(file_)), akbGetSoundOffsetTableSize(file_)))
			return false;
		const int sounds = akbGetNumSounds(file_);
		if (sounds == 0)
			return fail("there is no sound in it");
		for (int i = 0; i < (onlyFirst_ ? 1 : sounds); ++i)
			if (!checkSound(std::uint64_t(akbGetSoundDataOffset(file_, i))))
				return false;
		return true;
	}

	/// Playing writes to one byte of each sound. What has been checked here mustn't change by that.
	bool checkWorkBytes()
	{
		std::sort(sounds_.begin(), sounds_.end());
		sounds_.erase(std::unique(sounds_.begin(), sounds_.end()), sounds_.end());
		for (const Range& record : records_) {
			// The lowest start of a sound whose work byte isn't before the record; the `max` keeps
			// the subtraction from wrapping below 0. A record from 100 to 150 is hit by sounds
			// that begin at 84 to 133. Only a sound's own record may hold its work byte.
			const std::uint64_t first = std::max(record.begin, workByte) - workByte;
			auto sound = std::lower_bound(sounds_.begin(), sounds_.end(), first);
			for (; sound != sounds_.end() && *sound + workByte < record.end; ++sound)
				if (!record.isSound || *sound != record.begin)
					return fail("its records overlap");
		}
		return true;
	}

	bool checkSound(std::uint64_t offset)
	{
		sounds_.push_back(offset);
		if (!has(offset, soundSize, true))
			return false;
		const std::uint8_t* sound = file_ + offset;
		// Otherwise the functions of Akb.h would read this record by the AKB1 layout.
		if (akbIsAkb1File(sound))
			return fail("one bank lies inside another");
		if (sound[0] != 0 && !has(offset, extendedSoundSize, true))
			return false;
		if (!has(offset + std::uint64_t(akbSoundGetHeaderSize(sound)), akbSoundGetMaterialOffsetTableSize(sound)))
			return false;
		const int materials = akbSoundGetNumMaterials(sound);
		if (onlyFirst_ && materials == 0)
			return fail("there is nothing to stream in it");
		for (int i = 0; i < (onlyFirst_ ? 1 : materials); ++i)
			if (!checkMaterial(offset + std::uint64_t(akbSoundGetMaterialDataOffset(sound, i))))
				return false;
		return true;
	}

	bool checkMaterial(std::uint64_t offset)
	{
		const std::uint8_t* material = file_ + offset;
		// An AKB1 file comes with offset 0, and `checkFile` has looked at its header already.
		if (offset > 0) {
			if (!has(offset, materialSize))
				return false;
			if (akbIsAkb1File(material))
				return fail("one bank lies inside another");
			const bool ranged = akbMaterialGetEnableRandomVolume(material) ||
			                    akbMaterialGetEnableRandomPitch(material) || akbMaterialGetEnableRandomPan(material);
			if (ranged && !has(offset, rangedMaterialSize))
				return false;
		}
		if (!has(offset + akbMaterialGetExtraDataOffset(material), akbMaterialGetExtraDataSize(material)))
			return false;
		const std::uint64_t audio = offset + akbMaterialGetAudioDataOffset(material);
		// Held against the whole length, as a stream may not have loaded its audio yet. The first
		// test keeps the subtraction from wrapping.
		if (audio > length_ || akbMaterialGetAudioDataSize(material) > length_ - audio)
			return fail("its audio data is cut short");
		const auto isBehind = [audio](const Range& record) { return record.end > audio; };
		if (onlyFirst_ && std::any_of(records_.begin(), records_.end(), isBehind))
			return fail("its records lie behind its audio data"); // a stream keeps only what comes before
		return checkAudio(material);
	}

	bool checkAudio(const std::uint8_t* material)
	{
		const AkbFormat format = akbMaterialGetAudioFormat(material);
		if (format != AkbFormat::pcm && format != AkbFormat::msAdpcm && format != AkbFormat::oggVorbis)
			return true; // nothing of it is ever played
		const int channels = akbMaterialGetChannel(material);
		if (channels < 1 || channels > 2)
			return fail("it has neither one nor two channels");
		if (akbMaterialGetSampleRate(material) == 0)
			return fail("it has no sample rate");
		// A block must at least hold its own header: 7 bytes for mono, 14 for stereo.
		if (format == AkbFormat::msAdpcm &&
		    (akbMaterialGetExtraDataSize(material) < msAdpcmExtraSize ||
		     akbMaterialExtraGetMSAdpcmBlockAlign(material) < msAdpcmBlockHeader * channels))
			return fail("its blocks have no size");
		if (akbMaterialGetEnableEncryption(material) && !akbHasEncKey())
			return fail("it is enciphered, and there is no key");
		return true;
	}

	const std::uint8_t* file_;
	std::uint64_t loaded_, length_;
	bool onlyFirst_;
	std::vector<Range> records_;        // all that is read in place
	std::vector<std::uint64_t> sounds_; // where they begin
	const char* fault_ = nullptr;
};

} // namespace

// Loaded and length are the same here, so `akbMoreNeeded` can't come out.
const char* akbFindFault(const void* file, std::size_t size)
{
	return Check(file, size, size, false).run();
}

const char* akbFindStreamFault(const void* file, std::size_t loaded, std::uint64_t length)
{
	return Check(file, std::min<std::uint64_t>(loaded, length), length, true).run();
}
