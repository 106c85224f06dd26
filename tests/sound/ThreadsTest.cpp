// The library with all its threads, against the machine's own clock. Made for the thread checker.
#include "tests/sound/Banks.h"

#include "engine/base/Log.h"
#include "sound/runtime/DelegateManager.h"
#include "sound/system/Sound.h"

#include <atomic>
#include <chrono>
#include <deque>
#include <filesystem>
#include <thread>
#include <unistd.h>

using bankWriter::writeBank;

namespace {

template <class Test>
bool waitFor(Test test)
{
	for (int i = 0; i < 5000 && !test(); ++i)
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	return test();
}

} // namespace

TEST(Threads, playStopAndRemoveWhileOthersDo)
{
	engine::LogCatcher log;
	ASSERT_EQ(SdSoundSystem_Initialize("CATEGORY 1 6\nEND"), 0);
	const std::string path = std::filesystem::temp_directory_path() / ("velmora-threads-" + std::to_string(getpid()));
	std::ofstream(path, std::ios::binary) << makeLoop();
	std::vector<std::thread> callers;
	for (int caller = 0; caller < 3; ++caller)
		callers.emplace_back([caller, path] {
			bankWriter::Sound plan{.category = 1, .materials = {makeTone(900)}};
			plan.materials.push_back(
			    bankWriter::readAudioFile(readData(caller ? "mono.ogg" : "mono.adpcm.wav")).value());
			plan.type = AkbSoundType::sequential;
			for (int round = 0; round < 12; ++round) {
				// Removing frees the bytes at once: whoever still read them would be caught.
				std::string bytes = writeBank(std::vector<bankWriter::Sound>{plan});
				const BankID bank = SdSoundSystem_AddData(bytes.data());
				const BankID stream = SdSoundSystem_AddStreamDataFromFile(path.c_str());
				for (const BankID each : {bank, bank, stream}) {
					const SoundHandle sound = SdSoundSystem_CreateSound(each, 0);
					SdSoundSystem_SoundCtrl_SetVolume(sound, 0.5f, 20);
					SdSoundSystem_SoundCtrl_Start(sound, 0);
					SdSoundSystem_SoundCtrl_SetPause(sound, round % 2, 0);
					SdSoundSystem_SoundCtrl_GetVolume(sound);
					SdSoundSystem_SoundCtrl_GetElapsedPlaybackTime(sound);
					SdSoundSystem_SoundCtrl_GetPlayTime(sound);
					Sound(sound).PrintDebugInfo();
				}
				SdSoundSystem_CategoryCtrl_SetVolume(1, 0.5f, 10);
				SdSoundSystem_SetMasterVolume(0.5f, 10);
				if (caller == 0 && round % 4 == 0) {
					SdSoundSystem_Suspend();
					SdSoundSystem_Resume();
				}
				std::this_thread::sleep_for(std::chrono::milliseconds(round * 2));
				EXPECT_EQ(SdSoundSystem_RemoveData(bank), 0);
				EXPECT_EQ(SdSoundSystem_RemoveData(stream), 0);
			}
		});
	for (std::thread& caller : callers)
		caller.join();
	std::filesystem::remove(path);
	EXPECT_EQ(SdSoundSystem_GetRegisterBankCount(), 0);
	EXPECT_EQ(SdSoundSystem_GetSoundsCount(), 0);
	SdSoundSystem_Terminate();
}

TEST(Threads, soundsEndByThemselves)
{
	engine::LogCatcher log;
	std::string bytes = writeBank({.materials = {makeTone(3200)}});
	SdSoundSystem_Initialize(nullptr);
	const BankID bank = SdSoundSystem_AddData(bytes.data());
	const SoundHandle sound = SdSoundSystem_CreateSound(bank, 0);
	SdSoundSystem_SoundCtrl_Start(sound, 0);
	EXPECT_TRUE(waitFor([&] { return !SdSoundSystem_SoundCtrl_IsExist(sound); }));
	SdPerformance performance;
	SdSoundSystem_Util_GetPerformance(&performance);
	EXPECT_GE(performance.renderLoad, 0);

	// Whoever waits for a removal doesn't wait for the next regular update.
	SdSoundSystem_SoundCtrl_Start(SdSoundSystem_CreateSound(bank, 0), 0);
	SdSoundSystem_RemoveData(bank);
	SdSoundSystem_Terminate();
	SdSoundSystem_Terminate();
	EXPECT_EQ(SdSoundSystem_IsInitialized(), 0);
}

TEST(Threads, delegatesRunNewestFirst)
{
	struct Task final : ZORV::IDelegate {
		void Invoke() override
		{
			order.push_back(number);
			isRunning = true;
			while (isHeld)
				std::this_thread::yield();
			++done;
		}
		int number = 0;
		std::atomic<bool> isHeld = false, isRunning = false;
		std::vector<int>& order;
		std::atomic<int>& done;
		Task(std::vector<int>& o, std::atomic<int>& d) : order(o), done(d) {}
	};
	engine::LogCatcher log;
	std::vector<int> order;
	std::atomic<int> done = 0;
	std::deque<Task> tasks;
	ZORV::DelegateManager::Initialize();
	for (int i = 0; i < 18; ++i) {
		Task& task = tasks.emplace_back(order, done);
		task.number = i;
		task.isHeld = i == 0;
		const bool isTaken = ZORV::DelegateManager::AddDelegate(&task) == 0;
		EXPECT_EQ(isTaken, i < 17) << "16 wait while one runs";
		if (i == 0) {
			EXPECT_TRUE(waitFor([&] { return task.isRunning.load(); }));
		}
	}
	EXPECT_EQ(ZORV::DelegateManager::IsExist(&tasks[0]), 1);
	tasks[0].isHeld = false;
	EXPECT_TRUE(waitFor([&] { return done == 17; }));
	ZORV::DelegateManager::Release();
	EXPECT_EQ(order[1], 16);
	EXPECT_EQ(order[16], 1);
	EXPECT_EQ(ZORV::DelegateManager::IsExist(&tasks[0]), 0);
	EXPECT_TRUE(log.has("Delegate full!!"));
}
