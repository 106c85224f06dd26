// The facade's rules, heard through the library. A frame is two of the library's steps.
#include "sound/SoundManager.h"
#include "tests/sound/Banks.h"

#include "device/Folders.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <string>
#include <unistd.h>

using bankWriter::writeBank;
using namespace engine;

namespace {

/// Music at level 1000 times its id, jingles 10 frames long at 20000, effects at 100 times their id.
class Game : public testing::Test {
protected:
	static constexpr int jingleLevel = 20000;

	Game()
	{
		// The process id keeps test programs that run at the same time out of each other's
		// folders.
		device::folders::setData(std::filesystem::temp_directory_path() /
		                         ("velmora-sound-" + std::to_string(getpid())));
		std::string effects;
		for (int i = 1; i <= 3; ++i) {
			write("B" + std::to_string(i) + ".akb", makeLoop(1000 * i));
			write("S" + std::to_string(i) + ".akb", makeLoop(100 * i));
			effects += "S" + std::to_string(i) + ".akb\n";
		}
		// 10667 frames at 32000 are 333 ms, a little over ten frames of two 16 ms steps.
		write("J1.akb", writeBank({.materials = {makeTone(10667, jingleLevel)}}));
		write("V1.akb", writeBank({.materials = {makeTone(2000, 5000)}}));
		write("bad.akb", makeLoop().substr(0, 100));
		// Spaces, line ends and tabs all separate names. The ids count from 1, so bad.akb is 4 and
		// the path that leaves the folder is 5.
		write("bgmlist", "B1.akb B2.akb\r\n\tB3.akb bad.akb ../gamesoundlist/../../secret.akb");
		write("selist", effects);
		// The same bank twice gives two jingles that differ only in their number.
		write("jinglelist", "J1.akb J1.akb");
		write("voicelist", "V1.akb");
		start();
	}
	~Game() override
	{
		// The shared instance outlives the test, so it has to let go of its sounds while the
		// library member still exists.
		sounds->release();
		// Must come before the folder is reset, or it would delete a different one.
		std::filesystem::remove_all(device::folders::getData());
		device::folders::setData("");
	}

	static void write(const std::string& name, const std::string& bytes)
	{
		files::write(device::folders::getDownload() + "/gamesoundlist/" + name, bytes);
	}
	void start()
	{
		sounds = SoundManager::sharedInstance();
		sounds->initialize();
		run(1);
	}
	void run(int frames)
	{
		for (; frames > 0; --frames) {
			// The facade goes first, so what it asks for is carried out by the steps of the same
			// frame.
			sounds->update(0.0334f);
			library.step(2);
		}
	}
	/// What plays right now, as the level of its bank.
	int listen()
	{
		run(2);
		// The factor undoes the loss of the middle position: 1000 arrives as 707 and is rounded
		// back to 1000.
		return int(std::lround(library.getSamples().back() * std::sqrt(2.0)));
	}

	SteppedSound library;
	SoundManager* sounds = nullptr;
};

} // namespace

TEST_F(Game, musicPlaysUntilOtherMusicIsAskedFor)
{
	LogCatcher log;
	EXPECT_FALSE(sounds->isPlayBGM());
	sounds->playBGM(2);
	EXPECT_NEAR(listen(), 2000, 2);
	EXPECT_TRUE(sounds->isPlayBGM());
	const int banks = SdSoundSystem_GetRegisterBankCount();
	sounds->playBGM(2); // goes on
	EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 1);
	sounds->setBgmVolume(0.5f);
	EXPECT_NEAR(listen(), 1000, 2);
	sounds->playBGM(3);
	// The volume of 0.5 also holds for music started later: 3000 * 0.5.
	EXPECT_NEAR(listen(), 1500, 2);
	EXPECT_EQ(SdSoundSystem_GetRegisterBankCount(), banks) << "the old bank has gone";

	// No list entry, a broken bank, a name that leads elsewhere: silence.
	for (int id : {9, 4, 5, -1}) {
		// Music is started again in each round, so silence proves that a failed request also ends
		// what was playing.
		sounds->playBGM(3);
		sounds->playBGM(id);
		EXPECT_EQ(listen(), 0) << id;
	}
	EXPECT_EQ(log.count("bad.akb is not played: it is cut short"), 1);
	sounds->playBGM(0);
	EXPECT_EQ(listen(), 0);
	EXPECT_EQ(SdSoundSystem_GetRegisterBankCount(), banks - 1);
}

TEST_F(Game, musicComesBackAfterJingles)
{
	sounds->playBGM(1);
	run(2);
	sounds->playJINGLE(1);
	// The jingle alone: with the music beneath it the level would be 21000.
	EXPECT_NEAR(listen(), jingleLevel, 3);
	sounds->playJINGLE(2); // the music is still remembered
	EXPECT_NEAR(listen(), jingleLevel, 3);
	// Longer than the ten frames of the jingle, so the music has had time to return.
	run(12);
	EXPECT_NEAR(listen(), 1000, 2);

	sounds->playJINGLE(1);
	sounds->playBGM(0); // the jingle plays on, and nothing comes after it
	EXPECT_NEAR(listen(), jingleLevel, 3);
	run(12);
	EXPECT_EQ(listen(), 0);

	sounds->playJINGLE(1);
	sounds->playBGM(2); // at once
	EXPECT_NEAR(listen(), 2000, 2);
	run(12);
	EXPECT_NEAR(listen(), 2000, 2);
}

TEST_F(Game, jingleSurvivesTheBackground)
{
	sounds->playBGM(1);
	sounds->playJINGLE(1);
	run(2);
	sounds->soundSystemSuspend();
	library.step(4);
	sounds->soundSystemResume();
	// If this update took the jingle for finished, the music would come back and 1000 would be
	// heard.
	sounds->update(0.0334f); // the first frame comes before the library's next pass
	EXPECT_NEAR(listen(), jingleLevel, 3);
}

TEST_F(Game, effectsKeepThreeFramesApart)
{
	sounds->playSE(1);
	sounds->playSE(2);
	EXPECT_NEAR(listen(), 100, 2);
	sounds->playSE(2);
	EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 1);
	// The third frame since effect 1 started; listen() has run the other two.
	run(1);
	sounds->playSE(2);
	EXPECT_NEAR(listen(), 300, 2);
	const int slot = sounds->getLastEffectSlot();
	sounds->playSEIgnorePlayableCount(3);
	EXPECT_EQ(sounds->getLastEffectSlot(), slot + 1);
	EXPECT_NEAR(listen(), 600, 3);
	// Takes away only the 200 of effect 2 and leaves 100 + 300.
	sounds->stopSE_One(slot);
	EXPECT_NEAR(listen(), 400, 3);
	sounds->setSeVolume(0.5f);
	EXPECT_NEAR(listen(), 200, 3);

	// Silent effects don't start, but keep the others waiting. An unknown one takes no slot.
	run(3);
	sounds->setSeVolume(0);
	sounds->playSE(1);
	sounds->setSeVolume(1);
	// Refused only because of the silent call just before, as three frames had passed.
	sounds->playSE(1);
	EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 2);
	sounds->playSEIgnorePlayableCount(99);
	EXPECT_EQ(sounds->getLastEffectSlot(), slot + 1);
	sounds->stopSE();
	EXPECT_EQ(listen(), 0);
}

TEST_F(Game, slotsAreUsedInTurnAndTheOldestGivesWay)
{
	for (int i = 0; i < SoundManager::slotCount; ++i) {
		sounds->playSEIgnorePlayableCount(1);
		// The first effect goes into slot 1, and slot 0 is filled last.
		EXPECT_EQ(sounds->getLastEffectSlot(), (i + 1) % SoundManager::slotCount);
	}
	EXPECT_NEAR(listen(), 2000, 30);
	sounds->playSEIgnorePlayableCount(2);
	EXPECT_EQ(sounds->getLastEffectSlot(), 1);
	// The new effect has taken the place of the first one in slot 1: 100 less and 200 more.
	EXPECT_NEAR(listen(), 2100, 30);
	EXPECT_EQ(SdSoundSystem_GetSoundsCount(), SoundManager::slotCount);
}

TEST_F(Game, voicesAndSlotJinglesLeaveNothingBehind)
{
	const int banks = SdSoundSystem_GetRegisterBankCount();
	sounds->playBGM(1);
	for (int i = 0; i < 100; ++i) {
		i % 2 ? sounds->playVOICE(1) : sounds->playJINGLEforSE(1);
		run(1);
	}
	EXPECT_EQ(sounds->getLastEffectSlot(), 0);
	sounds->playSE(1);
	EXPECT_EQ(sounds->getLastEffectSlot(), 0) << "voices keep effects waiting too";
	// At most the music's bank and one for each slot may be added, however many voices and jingles
	// were started.
	EXPECT_LE(SdSoundSystem_GetRegisterBankCount(), banks + 1 + SoundManager::slotCount);
	sounds->stopSE();
	sounds->playBGM(0);
	EXPECT_EQ(SdSoundSystem_GetRegisterBankCount(), banks);
}

TEST_F(Game, aVoiceOrSlotJingleStartsOnceInAFrame)
{
	for (int frame = 1; frame <= 2; ++frame) {
		for (int i = 0; i < 5; ++i) {
			sounds->playVOICE(1);
			sounds->playJINGLEforSE(1);
		}
		// One voice and one jingle a frame, out of five requests each. The voice lasts almost four
		// steps, so the one from the first frame still counts in the second.
		EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 2 * frame);
		run(1);
	}
	sounds->playVOICE(1);
	sounds->stopSE();
	sounds->playVOICE(1);
	EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 1) << "a stopped one may start again";
}

TEST_F(Game, aNewStartGivesTheOldBanksBack)
{
	const int banks = SdSoundSystem_GetRegisterBankCount();
	sounds->playSE(1);
	sounds->initialize();
	// The bank that effect 1 had loaded is given back, not kept beside a new one.
	EXPECT_EQ(SdSoundSystem_GetRegisterBankCount(), banks);
}

TEST_F(Game, listsNameTheBanks)
{
	EXPECT_EQ(sounds->getIndexSE("S2.akb"), 2);
	EXPECT_EQ(sounds->getIndexSE("S9.akb"), 0);
	EXPECT_EQ(sounds->getIndexJINGLE("J1.akb"), 1);

	// What isn't a bank has no number of its own; a bank that can't be read keeps its own. Without a list of voices
	// there are the usual ones.
	LogCatcher log;
	// Here readme.txt is skipped, so missing.akb is effect 2 and S3.akb effect 3. If the
	// unreadable bank lost its number, the later ones would move up and play in place of others.
	write("selist", "S1.akb readme.txt missing.akb S3.akb");
	std::filesystem::remove(device::folders::getDownload() + "/gamesoundlist/voicelist");
	sounds->initialize();
	EXPECT_EQ(log.count("サウンドファイルでない"), 1);
	EXPECT_EQ(sounds->getIndexVOICE("V113.akb"), 113);
	sounds->playSEIgnorePlayableCount(2);
	EXPECT_EQ(listen(), 0);
	sounds->playSEIgnorePlayableCount(3);
	EXPECT_NEAR(listen(), 300, 2);
}
