// Every format, from memory and streamed, against what another decoder gives (tests/sound/data/*.s16).
#include "tests/sound/Banks.h"

#include "engine/base/Log.h"
#include "sound/bank/AkbConvert.h"
#include "sound/system/SoundSystem.h"
#include "sound/voice/TransferDecoded.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <numeric>
#include <unistd.h>

using bankWriter::writeBank;

namespace {

/// The largest difference between two pieces of audio of the same length; -1 when the lengths differ.
int compare(const std::vector<std::int16_t>& a, const std::vector<std::int16_t>& b)
{
	if (a.size() != b.size())
		return -1;
	int most = 0;
	for (std::size_t i = 0; i < a.size(); ++i)
		most = std::max(most, std::abs(a[i] - b[i]));
	return most;
}

bankWriter::Material read(const char* name)
{
	return bankWriter::readAudioFile(readData(name)).value();
}

enum Road { fromBank, fromBytes, streamed };
constexpr Road allRoads[] = {fromBank, fromBytes, streamed};

int soundsLeft = 0; // after the last `play`

/// Plays the first sound of a bank for so many steps, and gives the left side. Banks decode Vorbis materials
/// once for all; sounds made straight from bytes decode while they play.
std::vector<int> play(std::string bytes, Road road, int steps, int start = 0)
{
	EXPECT_EQ(akbFindFault(bytes.data(), bytes.size()), nullptr);
	const std::string path = std::filesystem::temp_directory_path() / ("velmora-stream-" + std::to_string(getpid()));
	std::ofstream(path, std::ios::binary) << bytes;
	SteppedSound library;
	const BankID bank =
	    road == streamed ? SdSoundSystem_AddStreamDataFromFile(path.c_str()) : SdSoundSystem_AddData(bytes.data());
	Sound sound(road == fromBytes ? 0 : SdSoundSystem_CreateSound(bank, 0));
	if (road == fromBytes)
		SoundSystem::CreateSound(sound, bytes.data(), 0);
	library.step(2); // a stream fills its ring
	library.forget();
	sound.Play(0, start);
	library.step(steps + 2);
	soundsLeft = SdSoundSystem_GetSoundsCount();
	std::filesystem::remove(path);
	std::vector<int> played;
	for (std::size_t i = 0; i < library.getSamples().size(); i += 2)
		played.push_back(library.getSamples()[i]);
	played.erase(played.begin(), played.begin() + 1024); // in flight before
	return played;
}

/// What a loop sounds like: up to its end, and from then on from its start.
std::vector<int> expectLoop(const std::vector<std::int16_t>& samples, std::size_t start, std::size_t end,
                            std::size_t count)
{
	std::vector<int> expected;
	for (std::size_t i = 0; expected.size() < count; i = i + 1 < end ? i + 1 : start)
		expected.push_back(samples[i]);
	return expected;
}

/// At the centre a single channel has this level on each side.
int getMostDifference(const std::vector<int>& played, const std::vector<int>& samples)
{
	int most = played.size() == samples.size() ? 0 : 99999;
	for (std::size_t i = 0; i < std::min(played.size(), samples.size()); ++i)
		most = std::max(most, std::abs(played[i] - int(float(samples[i]) * 0.70710677f)));
	return most;
}

} // namespace

TEST(Decoder, givesWhatAnotherDecoderGives)
{
	for (const char* name : {"mono.adpcm.wav", "stereo.adpcm.wav", "mono.ogg", "stereo.ogg"}) {
		SCOPED_TRACE(name);
		const std::string bank = writeBank({.materials = {read(name)}});
		ASSERT_EQ(akbFindFault(bank.data(), bank.size()), nullptr);
		std::string plain(std::size_t(akbGetConvertedSize(bank.data())), '\0');
		ASSERT_EQ(akbConvertToPcm(plain.data(), bank.data()), 0);
		ASSERT_EQ(akbFindFault(plain.data(), plain.size()), nullptr);
		const std::string audio(reinterpret_cast<const char*>(akbMaterialGetAudioData(plain.data())),
		                        akbMaterialGetAudioDataSize(plain.data()));
		const int difference = compare(toSamples(audio), toSamples(readData(std::string(name) + ".s16")));
		EXPECT_GE(difference, 0);
		EXPECT_LE(difference, 1);
	}
}

// A loop is heard without a gap, wherever the data comes from. What comes before the loop is heard once.
TEST(Decoder, loopsWithoutAGap)
{
	const auto ramp = makePcm(20000, [](std::uint32_t i) { return int(i) - 10000; });
	const struct {
		const char* name;
		bankWriter::Material material;
		std::vector<std::int16_t> samples;
		std::uint32_t start, end;
		Road road;
	} cases[] = {
	    {"PCM", ramp, toSamples(ramp.audio), 100, 1100, fromBank},
	    {"PCM to its end", ramp, toSamples(ramp.audio), 5000, 20000, fromBank},
	    {"PCM streamed", ramp, toSamples(ramp.audio), 5000, 20000, streamed},
	    {"PCM streamed, a short loop", ramp, toSamples(ramp.audio), 19500, 20000, streamed},
	    {"MS-ADPCM", read("mono.adpcm.wav"), toSamples(readData("mono.adpcm.wav.s16")), 1500, 9000, fromBank},
	    {"MS-ADPCM within a block", read("mono.adpcm.wav"), toSamples(readData("mono.adpcm.wav.s16")), 1100, 1900,
	     fromBank},
	    {"MS-ADPCM streamed", read("mono.adpcm.wav"), toSamples(readData("mono.adpcm.wav.s16")), 0, 10120, streamed},
	    {"Vorbis", read("mono.ogg"), toSamples(readData("mono.ogg.s16")), 4000, 9600, fromBank},
	    {"Vorbis decoded meanwhile", read("mono.ogg"), toSamples(readData("mono.ogg.s16")), 4000, 9600, fromBytes},
	    {"Vorbis, an end within", read("mono.ogg"), toSamples(readData("mono.ogg.s16")), 3000, 7000, fromBytes},
	    {"Vorbis streamed", read("mono.ogg"), toSamples(readData("mono.ogg.s16")), 4000, 9600, streamed},
	    {"Vorbis streamed from its start", read("mono.ogg"), toSamples(readData("mono.ogg.s16")), 0, 9600, streamed},
	};
	for (const auto& each : cases) {
		SCOPED_TRACE(each.name);
		bankWriter::Material material = each.material;
		bankWriter::setLoop(material, each.start, each.end);
		const std::vector<int> played = play(writeBank({.materials = {material}}), each.road, 150);
		const std::vector<int> expected = expectLoop(each.samples, each.start, each.end, played.size());
		EXPECT_LE(getMostDifference(played, expected), 2);
	}
}

TEST(Decoder, endsWithItsData)
{
	for (const char* name : {"mono.adpcm.wav", "mono.ogg"})
		for (const Road road : allRoads) {
			SCOPED_TRACE(std::string(name) + " " + std::to_string(road));
			const std::vector<std::int16_t> samples = toSamples(readData(std::string(name) + ".s16"));
			const std::vector<int> played = play(writeBank({.materials = {read(name)}}), road, 30);
			std::vector<int> expected(samples.begin(), samples.end() - 1);
			expected.resize(played.size());
			EXPECT_LE(getMostDifference(played, expected), 2);
		}
}

TEST(Decoder, vorbisGoesOnBeyondItsHeadersCount)
{
	bankWriter::Material understated = read("mono.ogg");
	understated.frames /= 2;
	EXPECT_EQ(play(writeBank({.materials = {understated}}), fromBank, 30),
	          play(writeBank({.materials = {read("mono.ogg")}}), fromBank, 30));
}

// Banks decode ahead of their voices. A start further on than that is decoded by the voice itself.
TEST(Decoder, longMaterialsSoundTheSameOnEveryRoad)
{
	bankWriter::Material melody = read("melody.ogg");
	bankWriter::setLoop(melody, 40000, melody.frames);
	const std::string bank = writeBank({.materials = {melody}});
	for (const int start : {0, 200, 3000, 5000}) {
		const std::vector<int> played = play(bank, fromBank, 400, start);
		EXPECT_EQ(played, play(bank, fromBytes, 400, start)) << start;
		EXPECT_NE(countHeard(played), 0u);
	}
}

// A voice that has caught up with the decoding goes on where it was.
TEST(Decoder, waitsForSamplesThatAreNotThereYet)
{
	const std::string bank = writeBank({.materials = {read("melody.ogg")}});
	const std::uint8_t* material = akbSoundGetMaterialData(akbGetSoundData(bank.data(), 0), 0);
	ZORV::DecodedMaterial decoded(material);
	ZORV::TransferDecoded transfer(material, decoded);
	ASSERT_EQ(transfer.Initialize(0), ZORV::Transfer::ready);
	std::int64_t frames = 0;
	const auto playAll = [&] {
		const void* address;
		int length;
		do {
			transfer.Execute(address, length);
			frames += length / 2;
		} while (length > 0 && !transfer.IsFinished());
	};
	while (decoded.getState() == ZORV::DecodedMaterial::decoding) {
		playAll();
		EXPECT_EQ(frames, decoded.getFrames());
		EXPECT_FALSE(transfer.IsFinished());
		decoded.decode();
	}
	playAll();
	EXPECT_TRUE(transfer.IsFinished());
	EXPECT_EQ(frames, akbMaterialGetNumSamples(material));
}

TEST(Decoder, enciphersAnyFormat)
{
	std::uint8_t key[akbKeySize];
	std::iota(std::begin(key), std::end(key), std::uint8_t(17));
	if (!akbHasEncKey())
		akbSetEncKey(key);
	for (bankWriter::Material material : {makeTone(20000), read("mono.adpcm.wav"), read("mono.ogg")})
		for (const Road road : allRoads) {
			bankWriter::setLoop(material, 0, material.frames);
			material.isEnciphered = false;
			const std::vector<int> plain = play(writeBank({.materials = {material}}), road, 60);
			material.isEnciphered = true;
			EXPECT_EQ(play(writeBank({.materials = {material}}), road, 60), plain)
			    << int(material.format) << " " << road;
			EXPECT_NE(plain.back(), 0);
		}
}

TEST(Decoder, startsWhereItIsTold)
{
	bankWriter::Material ramp = makePcm(3200, [](std::uint32_t i) { return int(i) * 10; });
	EXPECT_NEAR(play(writeBank({.materials = {ramp}}), fromBank, 1, 50)[0], int(16000 * 0.7071), 2);
	EXPECT_EQ(countHeard(play(writeBank({.materials = {ramp}}), fromBank, 1, 100)), 0u) << "over by then";
	bankWriter::setLoop(ramp, 1600, 2400); // and the loop has just begun again
	EXPECT_NEAR(play(writeBank({.materials = {ramp}}), fromBank, 1, 100)[0], int(16000 * 0.7071), 2);

	// Blocks start as a whole.
	const auto adpcm = toSamples(readData("mono.adpcm.wav.s16"));
	EXPECT_NEAR(play(writeBank({.materials = {read("mono.adpcm.wav")}}), fromBank, 1, 50)[0], int(adpcm[1012] * 0.7071),
	            2);
	const auto vorbis = toSamples(readData("mono.ogg.s16"));
	for (const Road road : {fromBank, fromBytes})
		EXPECT_NEAR(play(writeBank({.materials = {read("mono.ogg")}}), road, 1, 50)[0], int(vorbis[1600] * 0.7071), 2);
}

// What could be decoded isn't taken for the whole, by the second voice either.
TEST(Decoder, brokenDataEndsEveryVoice)
{
	bankWriter::Material pages = read("melody.ogg");
	pages.audio[pages.audio.size() / 2] ^= 0x55; // a page that fails its checksum
	bankWriter::setLoop(pages, 0, pages.frames);
	std::string bytes = writeBank({.materials = {pages}});
	engine::LogCatcher log;
	SteppedSound library;
	const BankID bank = SdSoundSystem_AddData(bytes.data());
	for (int voice = 0; voice < 2; ++voice)
		for (const int start : {0, 3900}) {
			Sound(SdSoundSystem_CreateSound(bank, 0)).Play(0, start);
			library.step(400);
			EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 0) << voice << " " << start;
		}
}

TEST(Decoder, brokenDataEndsTheSound)
{
	bankWriter::Material blocks = read("mono.adpcm.wav");
	blocks.audio[512] = 9; // the second block's predictor
	bankWriter::Material pages = read("mono.ogg");
	std::fill(pages.audio.begin() + 4000, pages.audio.end(), 'x');
	bankWriter::setLoop(blocks, 0, blocks.frames);
	bankWriter::setLoop(pages, 0, pages.frames);
	engine::LogCatcher log;
	for (const bankWriter::Material& material : {blocks, pages, makeTone(0)})
		for (const Road road : allRoads) {
			SCOPED_TRACE(std::to_string(int(material.format)) + " " + std::to_string(road));
			EXPECT_LE(countHeard(play(writeBank({.materials = {material}}), road, 60)), 1536u);
			// A stream of nothing never becomes ready; all others have ended by themselves.
			EXPECT_EQ(soundsLeft, road == streamed && material.frames == 0);
		}
}
