// Reading banks in place, and refusing those that can't be.
#include "tests/sound/Banks.h"

#include "sound/bank/AkbConvert.h"

#include <gtest/gtest.h>

#include <cstring>

using bankWriter::writeBank;

namespace {

// Replaces the bytes at an offset by those of the value, whose type decides how many change. The
// bank is a copy, so calls can be nested and the original stays intact. The value must fit within
// the bank; nothing checks that.
template <class T>
std::string put(std::string bank, std::size_t offset, T value)
{
	std::memcpy(bank.data() + offset, &value, sizeof value);
	return bank;
}

std::string findFault(const std::string& bank)
{
	// A std::string keeps a terminator behind its last byte, so reading one byte too far in it
	// would go unnoticed.
	const std::vector<char> exact(bank.begin(), bank.end()); // so that the checkers see its end
	const char* fault = akbFindFault(exact.data(), exact.size());
	return fault ? fault : "";
}

} // namespace

TEST(Akb, knowsBothLayouts)
{
	const std::string small = writeBank({.materials = {makeTone(100)}});
	// 100 frames of two bytes take 200, and the header the other 32.
	EXPECT_EQ(small.size(), 232u);
	EXPECT_EQ(akbGetNumSounds(small.data()), 1);
	EXPECT_EQ(akbSoundGetVolume(small.data()), 1);
	EXPECT_EQ(akbSoundGetSoundID(small.data()), 0xFFFFFFFFu);
	EXPECT_EQ(akbSoundGetAttributeDataSize(small.data()), 0u);
	EXPECT_EQ(akbGetSoundDataOffset(small.data(), 1), -1);
	EXPECT_FALSE(akbIsAkbFile(put(small, 4, std::uint16_t(4)).data()));

	bankWriter::Material longer = makeTone(32000);
	bankWriter::setLoop(longer, 100, 100);
	const std::string large = writeBank(std::vector<bankWriter::Sound>{
	    {.volume = 0.5f, .id = 7, .priority = 3, .category = 2, .materials = {makeTone(100), longer}}, {}});
	const std::uint8_t* sound = akbGetSoundData(static_cast<const void*>(large.data()), 0);
	EXPECT_EQ(akbSoundGetVolume(sound), 0.5f);
	EXPECT_EQ(akbSoundGetSoundID(sound), 7u);
	EXPECT_EQ(akbSoundGetPriority(sound), 3);
	EXPECT_EQ(akbSoundGetCategory(sound), 2u);
	// The second material decides: its 32000 frames at 32000 Hz last 1000 ms, the first one's 100
	// only about 3.
	EXPECT_EQ(akbGetSoundPlayTime(large.data(), 0), 1000);
	EXPECT_FALSE(akbGetSoundIsLoop(large.data(), 0)) << "a loop of no frames is none";
	EXPECT_EQ(akbGetSoundPlayTime(large.data(), 1), 0);
	EXPECT_EQ(akbGetSoundPlayTime(large.data(), 2), 0);
	EXPECT_FALSE(akbIsAkbFile(put(large, 4, std::uint8_t(1)).data())) << "version 1 has a longer header";
}

TEST(Akb, refusesWhatLeadsOutOfTheFile)
{
	const std::string small = writeBank({.materials = {makeTone(100)}});
	const std::string large = writeBank(std::vector<bankWriter::Sound>{{.materials = {makeTone(100)}}});
	const auto adpcm = bankWriter::readAudioFile(readData("mono.adpcm.wav")).value();
	const std::string blocks = writeBank({.materials = {adpcm}});
	for (const std::string& bank : {small, large, blocks}) {
		EXPECT_EQ(findFault(bank), "");
		// Every length up to 300 is tried, then only each hundredth, which keeps long banks quick.
		// Cuts of 16 bytes or fewer aren't covered: the small bank of 232 bytes is tried up to
		// 215.
		for (std::size_t size = 0; size < bank.size() - 16; size += size < 300 ? 1 : 100)
			EXPECT_NE(findFault(bank.substr(0, size)), "") << size;
	}

	// These offsets hold for one sound with one material: the sound is at 32, its materials' table
	// at 80, the material at 96. If writeBank lays banks out differently, they must follow, or the
	// cases damage other fields.
	const std::size_t table = 16, sound = 32, materials = sound + 48, material = materials + 16;
	// Values near the top of their range also catch sums that overflow: 0xFFFFFFF0 plus the 48
	// bytes of a sound wraps to 32 in 32 bits, which lies within the file.
	const struct {
		const char* what;
		std::string bank;
	} cases[] = {
	    {"no bank", "RIFF and so on, and on, and on, for long enough"},
	    {"a larger file", put(small, 8, std::uint32_t(small.size() + 1))},
	    {"a smaller file than its header", put(small, 8, std::uint32_t(20))},
	    {"three channels", put(small, 13, std::uint8_t(3))},
	    {"no channel", put(small, 13, std::uint8_t(0))},
	    {"no rate", put(small, 14, std::uint16_t(0))},
	    {"extra data beyond the end", put(small, 28, std::uint32_t(0xFFFFFFFF))},
	    {"more sounds than there are", put(large, 12, std::uint16_t(60000))},
	    {"no sound", put(large, 12, std::uint16_t(0))},
	    {"a sound beyond the end", put(large, table + 4, std::uint32_t(0xFFFFFFF0))},
	    {"a table beyond the end", put(large, sound + 2, std::uint16_t(0xFFFF))},
	    {"a material beyond the end", put(large, materials + 4, std::uint32_t(0x7FFFFFFF))},
	    {"audio data beyond the end", put(large, material + 8, std::uint32_t(0xFFFFFFFF))},
	    {"a bank as its own sound", put(put(large, sound, small.substr(0, 8)[0]), table + 4, std::uint32_t(0))},
	    {"a material where playing writes", put(large, materials + 4, std::uint32_t(8))},
	    {"blocks without a size", put(blocks, 32 + 2, std::uint16_t(6))},
	    {"blocks without extra data", put(blocks, 28, std::uint32_t(0))},
	};
	for (const auto& each : cases)
		EXPECT_NE(findFault(each.bank), "") << each.what;
}

TEST(Akb, enciphersWithTheKeyThatWasSet)
{
	std::uint8_t key[akbKeySize];
	for (std::size_t i = 0; i < akbKeySize; ++i)
		key[i] = std::uint8_t(i * 7 + 3);
	bankWriter::Material material = makeTone(700);
	material.isEnciphered = true;
	// The key outlives the test that sets it, and DecoderTest.cpp sets one too. The refusal shows
	// only while there is none; the rest holds with whichever key came first.
	if (!akbHasEncKey()) {
		EXPECT_EQ(findFault(writeBank({.materials = {material}})), "it is enciphered, and there is no key");
		akbSetEncKey(key);
	}
	const std::string bank = writeBank({.materials = {material}});
	EXPECT_EQ(findFault(bank), "");
	const std::uint8_t* data = akbMaterialGetAudioData(bank.data());
	std::string plain(material.audio.size(), '\0');
	EXPECT_NE(std::memcmp(data, material.audio.data(), plain.size()), 0);
	akbMaterialDecode(0, plain.data(), data, 500); // in two pieces
	// The position within the audio has to move on together with both pointers; 900 of the 1400
	// bytes are left.
	akbMaterialDecode(500, plain.data() + 500, data + 500, plain.size() - 500);
	EXPECT_EQ(plain, material.audio);
}
