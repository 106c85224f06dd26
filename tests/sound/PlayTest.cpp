// The library as its callers use it: banks are added, sounds made, and what comes out is listened to.
#include "tests/sound/Banks.h"

#include "engine/base/Log.h"
#include "sound/runtime/Memory.h"
#include "sound/runtime/Random.h"

#include <gtest/gtest.h>

#include <array>
#include <optional>

using bankWriter::writeBank;

using engine::LogCatcher;

namespace {

// A level of 16384 in the middle is multiplied by the square root of one half, 0.7071, which gives
// 11585 on both sides.
constexpr int centre = 11585; // of 16384, on each side

/// The library with one bank in it.
class Play : public testing::Test {
protected:
	void add(std::string bytes, const char* configuration = nullptr)
	{
		bytes_ = std::move(bytes);
		ASSERT_EQ(akbFindFault(bytes_.data(), bytes_.size()), nullptr);
		// A library from an earlier call is destroyed before the new one is built, so a test can
		// call this several times and starts each time with no sounds or banks.
		library_.emplace(configuration);
		bank = SdSoundSystem_AddData(bytes_.data());
		library_->step(2);
	}
	SoundHandle start(int index = 0)
	{
		const SoundHandle sound = SdSoundSystem_CreateSound(bank, index);
		// This only files a request, which is carried out by a later step. Tests that look at the
		// sound's state have to step first.
		SdSoundSystem_SoundCtrl_Start(sound, 0);
		return sound;
	}
	void step(int count = 1) { library_->step(count); }
	/// The last sample of a side.
	int listen(int side = 0)
	{
		library_->step(3); // two buffers are in flight
		// The samples alternate between left and right. After three steps of 512 frames in an
		// empty list there are 3072, so the left one is at 3070 and the right one at 3071.
		return library_->getSamples()[library_->getSamples().size() - 2 + std::size_t(side)];
	}
	/// What has been played since the last call.
	std::vector<int> hear()
	{
		std::vector<int> left;
		for (std::size_t i = 0; i < library_->getSamples().size(); i += 2)
			left.push_back(library_->getSamples()[i]);
		// Forgetting the samples lets the next call begin at index 0 with whatever the following
		// steps produce.
		library_->forget();
		return left;
	}

	BankID bank = 0;

private:
	// Has to stand before the library: members are destroyed in reverse order, and the library was
	// given a pointer into these bytes.
	std::string bytes_;
	std::optional<SteppedSound> library_;
};

/// One sound with several materials, which are told apart by their level: 1000, 2000…
std::string makeChoice(AkbSoundType type, const std::vector<int>& randomValues)
{
	bankWriter::Sound sound{.type = type};
	for (const int value : randomValues) {
		// In the middle 1414 comes out as 1000, 2828 as 2000. The 600 frames are chosen to fit
		// listen(): its last sample is frame 511 of a sound just started, and three more steps see
		// the sound out.
		sound.materials.push_back(makeTone(600, 1414 * int(sound.materials.size() + 1)));
		sound.materials.back().randomValue = value;
	}
	return writeBank(std::vector<bankWriter::Sound>{sound});
}

} // namespace

TEST_F(Play, oneShotIsHeardOnceAndGoes)
{
	std::string bytes = writeBank({.materials = {makeTone(1500)}});
	// A library of its own, since getPlayed needs the object itself and the fixture keeps its one
	// private.
	SteppedSound library;
	bank = SdSoundSystem_AddData(bytes.data());
	const SoundHandle sound = SdSoundSystem_CreateSound(bank, 0);
	ASSERT_NE(sound, 0);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_GetBankID(sound), bank);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_Start(sound, 0), 0);
	// Ten steps are 5120 frames, enough for two buffers of delay, the 1500 frames of the sound and
	// its removal.
	library.step(10);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsExist(sound), 0);
	EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 0);
	for (int side : {0, 1}) {
		const std::vector<int> played = getPlayed(library, side);
		EXPECT_EQ(countHeard(played), 1499u); // the last frame only serves to reach it
		EXPECT_NEAR(played[0], centre, 1);
		EXPECT_NEAR(played[1498], centre, 1);
	}
	EXPECT_EQ(SdSoundSystem_RemoveData(bank), 0);
}

TEST_F(Play, volumesMoveInStraightLines)
{
	add(makeLoop());
	const SoundHandle sound = start();
	EXPECT_NEAR(listen(), centre, 1);
	// A step is 512 frames at 32000, or 16 ms. Five steps are 80 of the 160 ms, so the volume is
	// halfway from 1 to 0.5; the twenty after that show that it stays at its goal.
	SdSoundSystem_SoundCtrl_SetVolume(sound, 0.5f, 160);
	step(5);
	EXPECT_FLOAT_EQ(SdSoundSystem_SoundCtrl_GetVolume(sound), 0.75f);
	step(20);
	EXPECT_FLOAT_EQ(SdSoundSystem_SoundCtrl_GetVolume(sound), 0.5f);

	const SoundHandle fading = SdSoundSystem_CreateSound(bank, 0);
	// Halfway from 0.2 to 1 is 0.6.
	SdSoundSystem_SoundCtrl_StartFadeIn(fading, 160, 0.2f, 1, 0);
	step(5);
	EXPECT_NEAR(SdSoundSystem_SoundCtrl_GetVolume(fading), 0.6f, 0.01f);

	// The stop takes over while the fade-in is still under way. 320 ms are 20 steps, so the sound
	// is still there after 19 and has gone after 21.
	SdSoundSystem_SoundCtrl_Stop(fading, 320);
	step(19);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsExist(fading), 1);
	EXPECT_GT(SdSoundSystem_SoundCtrl_GetVolume(fading), 0);
	step(2);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsExist(fading), 0);

	EXPECT_EQ(SdSoundSystem_SetMasterVolume(1.5f, 0), -1);
	EXPECT_EQ(SdSoundSystem_SetMasterVolume(0.5f, 0), 0);
	// The refused 1.5 has changed nothing. What is left is the first sound at 0.5 under a master
	// volume of 0.5, a quarter of the centre level.
	EXPECT_NEAR(listen(), centre / 4, 1);
}

TEST_F(Play, pitchAndPan)
{
	bankWriter::Material ramp = makePcm(16000, [](std::uint32_t i) { return int(i); });
	add(writeBank({.materials = {ramp}}));
	SoundHandle sound = SdSoundSystem_CreateSound(bank, 0);
	SdSoundSystem_SoundCtrl_SetPanning(sound, -1, 0);
	SdSoundSystem_SoundCtrl_SetPitch(sound, 1.5f, 0);
	SdSoundSystem_SoundCtrl_Start(sound, 0);
	// Drops what the steps in add() produced, so that index 0 below is the first frame after the
	// start.
	hear();
	step(4);
	const std::vector<int> played = hear();
	// The first 1024 frames are the two buffers that were already in flight. From there on, output
	// frame 3 is input position 4.5, and the tolerance of 1 allows for rounding it to 4 or 5.
	for (std::size_t i = 1024; i < played.size(); ++i)
		EXPECT_NEAR(played[i], double(i - 1024) * 1.5, 1) << i; // between the samples, and over the buffers' seams
	EXPECT_EQ(listen(1), 0);
	SdSoundSystem_SoundCtrl_SetPanning(sound, 1, 0);
	EXPECT_GT(listen(1), 0);
	EXPECT_EQ(listen(0), 0);
}

TEST_F(Play, pausesNest)
{
	add(makeLoop());
	const SoundHandle sound = start();
	step();
	// The fade takes 10 steps: after 5 the sound doesn't count as paused yet, after 13 it does.
	SdSoundSystem_SoundCtrl_SetPause(sound, 1, 160);
	step(5);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsPaused(sound), 0) << "it fades first";
	step(8);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsPaused(sound), 1);
	EXPECT_EQ(listen(), 0);
	const int elapsed = SdSoundSystem_SoundCtrl_GetElapsedPlaybackTime(sound);
	// A second pause on top of the first. One release therefore leaves the sound silent and its
	// elapsed time unchanged, although listen() moves the library on by three steps; only the
	// second release lets it play.
	SdSoundSystem_SoundCtrl_SetPause(sound, 1, 0);
	SdSoundSystem_SoundCtrl_SetPause(sound, 0, 0);
	EXPECT_EQ(listen(), 0);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_GetElapsedPlaybackTime(sound), elapsed);
	SdSoundSystem_SoundCtrl_SetPause(sound, 0, 0);
	EXPECT_NEAR(listen(), centre, 1);

	// Paused before it starts, and stopped while paused.
	const SoundHandle other = SdSoundSystem_CreateSound(bank, 0);
	SdSoundSystem_SoundCtrl_SetPause(other, 1, 0);
	SdSoundSystem_SoundCtrl_Start(other, 0);
	// Only the first sound is heard. If the pause before the start had been lost, the level would
	// be twice as high.
	EXPECT_NEAR(listen(), centre, 1);
	// A fade of 1000 ms would take more than 60 steps. A paused sound has nothing to fade and is
	// gone within two.
	SdSoundSystem_SoundCtrl_Stop(other, 1000);
	step(2);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsExist(other), 0);
}

TEST_F(Play, suspensionStopsEverything)
{
	LogCatcher log;
	add(makeLoop());
	start();
	step(3);
	EXPECT_EQ(SdSoundSystem_Suspend(), 0);
	EXPECT_EQ(SdSoundSystem_Suspend(), 0);
	EXPECT_EQ(log.count("already suspended"), 1);
	hear();
	const SoundHandle later = start();
	step(5);
	// While suspended the library delivers no samples at all, not even zeros.
	EXPECT_TRUE(hear().empty());
	EXPECT_EQ(SdSoundSystem_SoundCtrl_GetElapsedPlaybackTime(later), 0);
	// Suspensions don't nest as pauses do: this one call ends both. The master volume rises from 0
	// and is at one half after 5 of the 10 steps.
	EXPECT_EQ(SdSoundSystem_ResumeFadeIn(160), 0);
	step(5);
	EXPECT_FLOAT_EQ(SdSoundSystem_GetMasterVolume(), 0.5f);
	step(5);
	EXPECT_NEAR(listen(), 2 * centre, 2) << "the later one has started too";
	EXPECT_EQ(SdSoundSystem_Resume(), 0);
}

TEST_F(Play, choosesItsMaterial)
{
	add(makeChoice(AkbSoundType::sequential, {0, 0, 0}));
	// The fourth start wraps round to the first material. The random values of 0 play no part in
	// this type.
	for (const int expected : {1000, 2000, 3000, 1000}) {
		start();
		EXPECT_NEAR(listen(), expected, 1);
		step(3);
	}

	// No material twice in a row; the last one is above no draw.
	ZORV::random::seed(1);
	// The values are rising limits and not weights: 30, 70 and 100 divide the draws into shares of
	// 30, 40 and 30, before repeats are ruled out.
	add(makeChoice(AkbSoundType::random, {30, 70, 100}));
	std::array<int, 4> counts{};
	for (int i = 0, last = 0; i < 300; ++i) {
		start();
		// Rounds to the nearest thousand, so 1999 becomes material 2. Silence becomes 0, which the
		// check of counts[0] would find.
		const int material = (listen() + 500) / 1000;
		EXPECT_NE(material, last);
		++counts[std::size_t(last = material)];
		step(3);
	}
	EXPECT_EQ(counts[0], 0);
	for (int material : {1, 2, 3})
		EXPECT_GT(counts[std::size_t(material)], 50) << material;

	add(makeChoice(AkbSoundType::random, {0}));
	int heard = 0;
	for (int i = 0; i < 50; ++i) {
		start();
		heard += listen() != 0;
		step(3);
	}
	EXPECT_LT(heard, 5) << "a draw above all values plays nothing";

	LogCatcher log;
	// The type decides, not the contents: the sound has a material, yet it ends at the first step
	// with a message.
	add(makeChoice(AkbSoundType::empty, {100}));
	start();
	step();
	EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 0);
	EXPECT_TRUE(log.has("empty!!!"));
}

TEST_F(Play, namesOfBanksAndSoundsAreNeverUsedAgain)
{
	add(makeLoop());
	std::vector<BankID> banks = {bank};
	// The same bytes are added again and again. Each call makes a bank with a name of its own.
	std::string bytes = makeLoop();
	for (int i = 1; i < 40; ++i) // more than there are places at first
		banks.push_back(SdSoundSystem_AddData(bytes.data()));
	EXPECT_EQ(SdSoundSystem_GetRegisterBankCount(), 40);
	// The low 16 bits are the bank's place, counted from 0. The bits above them tell apart the
	// banks that have used the same place, so a kept name of a removed bank doesn't lead to its
	// successor.
	EXPECT_EQ(banks[39] & 0xFFFF, 39);
	EXPECT_EQ(SdSoundSystem_RemoveData(banks[7]), 0);
	const BankID again = SdSoundSystem_AddData(bytes.data());
	EXPECT_EQ(again & 0xFFFF, 7);
	EXPECT_NE(again, banks[7]);
	EXPECT_EQ(SdSoundSystem_BankCtrl_IsExist(banks[7]), 0);
	EXPECT_EQ(SdSoundSystem_BankCtrl_IsExist(banks[39]), 1);

	LogCatcher log;
	EXPECT_EQ(SdSoundSystem_CreateSound(banks[7], 0), -1);
	EXPECT_TRUE(log.has("SdSoundSystem_CreateSound failed! bank not found"));
	// The two failures differ: -1 for a bank that can't be used, 0 for an index that the bank
	// doesn't have.
	EXPECT_EQ(SdSoundSystem_CreateSound(again, 1), 0) << "no such sound";
}

TEST_F(Play, banksWaitForTheirSounds)
{
	LogCatcher log;
	add(makeLoop());
	const SoundHandle sound = start();
	step(2);
	// The call doesn't get its way while a sound still plays, but it marks the bank as being
	// removed, and from then on no new sounds can be made from it.
	EXPECT_EQ(SdSoundSystem_RemoveDataSync(bank, 0), -1);
	EXPECT_EQ(SdSoundSystem_CreateSound(bank, 0), -1);
	EXPECT_TRUE(log.has("SdSoundSystem_CreateSound failed! bank removing now!"));
	// This one succeeds and takes the playing sound with it, without a step from the test.
	EXPECT_EQ(SdSoundSystem_RemoveData(bank), 0);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsExist(sound), 0);
	EXPECT_EQ(SdSoundSystem_GetRegisterBankCount(), 0);
}

TEST_F(Play, requestsAreLostWhenTheQueueIsFull)
{
	add(makeLoop());
	const SoundHandle sound = start();
	// The start has taken the first of 256 places and these 255 requests take the rest. No step
	// may come in between, as it would empty the queue.
	for (int i = 1; i < 256; ++i)
		EXPECT_EQ(SdSoundSystem_SoundCtrl_SetVolume(sound, float(i) / 256, 0), 0);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_SetVolume(sound, 0, 0), -1);
	step();
	// The last accepted value counts. Had the refused request got through, the volume would be 0.
	EXPECT_FLOAT_EQ(SdSoundSystem_SoundCtrl_GetVolume(sound), 255.0f / 256);

	LogCatcher log;
	SdSoundSystem_SoundCtrl_Stop(sound, -5);
	EXPECT_TRUE(log.has("SdSoundSystem_SoundCtrl_Stop invalid transTimeMSec -5!!! set transTime = 0"));
	step();
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsExist(sound), 0);
}

TEST_F(Play, theLimitRefusesLaterSounds)
{
	add(makeLoop(1000));
	EXPECT_EQ(SdSoundSystem_SetSoundsLimit(0), -1);
	EXPECT_EQ(SdSoundSystem_SetSoundsLimit(3), 0);
	for (int i = 0; i < 5; ++i) {
		start();
		// Each sound has to be under way before the next is started, so that it counts towards the
		// limit.
		step();
	}
	EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 3);
	// A limit of -1 lifts it, whereas 0 was refused above.
	SdSoundSystem_SetSoundsLimit(-1);
	start();
	step();
	EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 4);
}

// Every single request for memory fails once. Nothing may crash or hang, and the library can start again.
TEST_F(Play, livesWithoutMemory)
{
	LogCatcher log;
	std::string bytes = writeBank({.materials = {bankWriter::readAudioFile(readData("mono.adpcm.wav")).value()}});
	for (int failing = 0; failing < 60; ++failing) {
		// Set before the library is built, so the early rounds fail in its start-up and the later
		// ones further on, one request later each time.
		ZORV::Memory::failAfter(failing);
		SteppedSound library;
		// The results go on unchecked, so in some rounds the following calls are handed names that
		// stand for nothing and have to cope with them.
		const BankID added = SdSoundSystem_AddData(bytes.data());
		const SoundHandle sound = SdSoundSystem_CreateSound(added, 0);
		SdSoundSystem_SoundCtrl_Start(sound, 0);
		const BankID stream = SdSoundSystem_AddStreamDataFromFile("tests/sound/data/none");
		SdSoundSystem_SoundCtrl_Start(SdSoundSystem_CreateSound(stream, 0), 0);
		library.step(3);
		// Switched off before the library is destroyed at the end of the round.
		ZORV::Memory::failAfter(-1);
	}
	EXPECT_TRUE(log.has("heap memory insufficient"));
}
