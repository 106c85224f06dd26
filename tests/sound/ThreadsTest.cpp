// The library with all its threads, against the machine's own clock. Made for the thread checker.
#include "tests/engine/base/Patience.h"
#include "tests/sound/Banks.h"

#include "engine/base/Log.h"
#include "sound/mixer/CoreSystem.h"
#include "sound/runtime/DelegateManager.h"
#include "sound/system/SoundSystem.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <deque>
#include <filesystem>
#include <thread>
#include <unistd.h>

using bankWriter::writeBank;

namespace {

// Tries the test about once a millisecond until it holds or the patience runs out. The last call
// decides the result, so a condition that turns true just as time ends still counts. A test that
// succeeded is therefore run a second time and must give the same answer again.
template <class Test>
bool waitFor(Test test)
{
	for (const Patience patience; patience && !test();)
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	return test();
}

// Only the checkers' own allocator can tell; in other builds there is nobody to ask.
extern "C" [[gnu::weak]] int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, std::size_t),
                                                                       void (*)(const volatile void*));

// Unless they are aligned, mold 1.10 may place them a page before all that it loads, and the program doesn't start.
alignas(void*) thread_local bool isOutputThread = false, isForSdl = false;
// Atomic because the hook that counts runs on whichever thread allocates.
std::atomic<int> allocations = 0;

/// SDL 3 makes its own queue longer on that thread, when the machine is busy.
template <auto allocate, class... Arguments>
void* allocateForSdl(Arguments... arguments)
{
	// The hook runs inside allocate, so the flag has to be up before the call and down after it.
	// Being thread_local, it hides nothing that another thread allocates meanwhile.
	isForSdl = true;
	void* const memory = allocate(arguments...);
	isForSdl = false;
	return memory;
}

/// A source without buffers is asked for one at each render: that tells the output's thread from others.
struct Marker final : ZORV::ICoreSourceCallback {
	void OnBufferEnd() override { isOutputThread = true; }
};

} // namespace

TEST(Threads, theOutputThreadAllocatesNothing)
{
	if (!__sanitizer_install_malloc_and_free_hooks)
		GTEST_SKIP() << "no checker";
	engine::LogCatcher log;
	SdSoundSystem_Initialize(nullptr);
	Marker marker;
	ZORV::CoreSource* source = nullptr;
	ASSERT_EQ(ZORV::CoreSystem::CreateSource(source, 32000, 1, &marker), 0);
	source->Start();
	// Until the first render has called the marker, the output's thread is not known as such and
	// nothing it allocates would be counted.
	std::this_thread::sleep_for(std::chrono::milliseconds(50));
	// Exchanged before the hook goes in, so that SDL's own requests already carry their mark when
	// the counting begins.
	SDL_SetMemoryFunctions(allocateForSdl<std::malloc>, allocateForSdl<std::calloc>, allocateForSdl<std::realloc>,
	                       std::free);
	// The hooks are plain function pointers, so the lambdas capture nothing and use the variables
	// above. The condition adds 1 for an allocation on the output's thread outside SDL and 0 for
	// the rest.
	__sanitizer_install_malloc_and_free_hooks(
	    [](const volatile void*, std::size_t) { allocations += isOutputThread && !isForSdl; },
	    [](const volatile void*) {});

	// A deque leaves its elements where they are when it grows at the end. A vector could move the
	// strings and leave the playing sounds with dangling pointers from data().
	std::deque<std::string> banks;
	// The process number keeps runs at the same time from writing each other's files.
	const std::string path = std::filesystem::temp_directory_path() / ("velmora-output-" + std::to_string(getpid()));
	for (const char* name : {"melody.ogg", "mono.ogg", "stereo.ogg", "mono.adpcm.wav"}) {
		bankWriter::Material material = bankWriter::readAudioFile(readData(name)).value();
		// Looped over its whole length, so that the sound doesn't end before the wait below is
		// over.
		bankWriter::setLoop(material, 0, material.frames);
		banks.push_back(writeBank({.materials = {material}}));
		// The stream is a temporary: it is flushed and closed at the end of this statement, before
		// the file is opened for streaming.
		std::ofstream(path + name, std::ios::binary) << banks.back();
		Sound sound;
		SoundSystem::CreateSound(sound, banks.back().data(), 0); // decodes while it plays
		sound.Play(0, 0);
		Sound(SdSoundSystem_CreateSound(SdSoundSystem_AddStreamDataFromFile((path + name).c_str()), 0)).Play(0, 0);
	}
	// All eight sounds, four from memory and four from files, play together while the hook counts.
	std::this_thread::sleep_for(std::chrono::milliseconds(1500));
	EXPECT_EQ(allocations, 0);
	for (const char* name : {"melody.ogg", "mono.ogg", "stereo.ogg", "mono.adpcm.wav"})
		std::filesystem::remove(path + name);
	// The source holds a pointer to marker, which lies on this stack, so it has to go before the
	// test returns.
	source->Destroy();
	SdSoundSystem_Terminate();
}

TEST(Threads, playStopAndRemoveWhileOthersDo)
{
	engine::LogCatcher log;
	ASSERT_EQ(SdSoundSystem_Initialize("CATEGORY 1 6\nEND"), 0);
	const std::string path = std::filesystem::temp_directory_path() / ("velmora-threads-" + std::to_string(getpid()));
	std::ofstream(path, std::ios::binary) << makeLoop();
	std::vector<std::thread> callers;
	// Each caller has its own copy of the path and its own banks, but category 1, the master
	// volume and the library's tables are shared by the three.
	for (int caller = 0; caller < 3; ++caller)
		callers.emplace_back([caller, path] {
			bankWriter::Sound plan{.category = 1, .materials = {makeTone(900)}};
			plan.materials.push_back(
			    bankWriter::readAudioFile(readData(caller ? "mono.ogg" : "mono.adpcm.wav")).value());
			// With two materials of different formats in sequence, one bank leads through more
			// than one decoder.
			plan.type = AkbSoundType::sequential;
			for (int round = 0; round < 12; ++round) {
				// Removing frees the bytes at once: whoever still read them would be caught.
				std::string bytes = writeBank(std::vector<bankWriter::Sound>{plan});
				const BankID bank = SdSoundSystem_AddData(bytes.data());
				const BankID stream = SdSoundSystem_AddStreamDataFromFile(path.c_str());
				// The memory bank comes twice, so two sounds read the same bytes when the bank is
				// removed.
				for (const BankID each : {bank, bank, stream}) {
					const SoundHandle sound = SdSoundSystem_CreateSound(each, 0);
					SdSoundSystem_SoundCtrl_SetVolume(sound, 0.5f, 20);
					SdSoundSystem_SoundCtrl_Start(sound, 0);
					// Odd rounds pause their sounds, even ones don't, so removal meets both
					// states.
					SdSoundSystem_SoundCtrl_SetPause(sound, round % 2, 0);
					SdSoundSystem_SoundCtrl_GetVolume(sound);
					SdSoundSystem_SoundCtrl_GetElapsedPlaybackTime(sound);
					SdSoundSystem_SoundCtrl_GetPlayTime(sound);
					Sound(sound).PrintDebugInfo();
				}
				SdSoundSystem_CategoryCtrl_SetVolume(1, 0.5f, 10);
				SdSoundSystem_SetMasterVolume(0.5f, 10);
				// One caller does this, in rounds 0, 4 and 8, while the other two go on creating
				// and removing.
				if (caller == 0 && round % 4 == 0) {
					SdSoundSystem_Suspend();
					SdSoundSystem_Resume();
				}
				// The wait grows from 0 to 22 milliseconds, so the removal hits the sounds at
				// different stages, from hardly started to well under way.
				std::this_thread::sleep_for(std::chrono::milliseconds(round * 2));
				EXPECT_EQ(SdSoundSystem_RemoveData(bank), 0);
				EXPECT_EQ(SdSoundSystem_RemoveData(stream), 0);
			}
		});
	for (std::thread& caller : callers)
		caller.join();
	std::filesystem::remove(path);
	// No sound was destroyed by hand. The zeros show that removing a bank takes its sounds along,
	// whichever thread did it.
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
	// Nobody stops the sound: its handle has to become invalid after the tone has run out.
	EXPECT_TRUE(waitFor([&] { return !SdSoundSystem_SoundCtrl_IsExist(sound); }));
	SdPerformance performance;
	SdSoundSystem_Util_GetPerformance(&performance);
	EXPECT_GE(performance.renderLoad, 0);

	// Whoever waits for a removal doesn't wait for the next regular update.
	SdSoundSystem_SoundCtrl_Start(SdSoundSystem_CreateSound(bank, 0), 0);
	SdSoundSystem_RemoveData(bank);
	SdSoundSystem_Terminate();
	// Terminating what is already terminated must change nothing.
	SdSoundSystem_Terminate();
	EXPECT_EQ(SdSoundSystem_IsInitialized(), 0);
}

TEST(Threads, delegatesRunNewestFirst)
{
	// The tasks share order without a lock: they run one after another on the manager's thread,
	// and the test reads the list after the atomic done has reached its final count.
	struct Task final : ZORV::IDelegate {
		void Invoke() override
		{
			order.push_back(number);
			isRunning = true;
			// Keeps the manager's thread busy, so that later tasks pile up in the queue until the
			// test lets go.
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
	// A Task holds atomics and references and can't be moved. The deque builds it in place and
	// keeps its address, which the manager is given.
	std::deque<Task> tasks;
	ZORV::DelegateManager::Initialize();
	for (int i = 0; i < 18; ++i) {
		Task& task = tasks.emplace_back(order, done);
		task.number = i;
		// Set before the task is handed over, since it may start at once.
		task.isHeld = i == 0;
		const bool isTaken = ZORV::DelegateManager::AddDelegate(&task) == 0;
		EXPECT_EQ(isTaken, i < 17) << "16 wait while one runs";
		if (i == 0) {
			// Task 0 must have left the queue before the others come, or it could still take one
			// of the 16 places. Then tasks 1 to 16 fill the queue and task 17 is refused.
			EXPECT_TRUE(waitFor([&] { return task.isRunning.load(); }));
		}
	}
	EXPECT_EQ(ZORV::DelegateManager::IsExist(&tasks[0]), 1);
	tasks[0].isHeld = false;
	// 17 of the 18 run; the refused one is not counted.
	EXPECT_TRUE(waitFor([&] { return done == 17; }));
	ZORV::DelegateManager::Release();
	// Task 0 ran first because nothing else was there. Of those that waited, 16 came last and runs
	// next, and 1 runs at the very end.
	EXPECT_EQ(order[1], 16);
	EXPECT_EQ(order[16], 1);
	EXPECT_EQ(ZORV::DelegateManager::IsExist(&tasks[0]), 0);
	EXPECT_TRUE(log.has("Delegate full!!"));
}
