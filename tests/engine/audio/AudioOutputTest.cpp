#include "engine/audio/AudioOutput.h"
#include "engine/audio/DeviceOutput.h"
#include "engine/base/Log.h"
#include "tests/engine/base/Patience.h"
#include "tests/engine/storage/TemporaryFolder.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <thread>

using namespace engine;

namespace {

/// Queues buffers of 512 frames that hold their number: 1, 2, 3…
struct Source {
	AudioOutput& output;
	std::atomic<int> asked = 0;

	AudioOutput::Render get()
	{
		return [this] {
			const std::vector<std::int16_t> samples(512 * 2, std::int16_t(++asked));
			EXPECT_TRUE(output.queue(samples.data(), 512));
		};
	}
};

void wait(int milliseconds)
{
	std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

} // namespace

TEST(BufferOutput, playsTwoSilentBuffersAndThenWhatWasAskedFor)
{
	BufferOutput output;
	Source source{output};
	ASSERT_TRUE(output.open({}, source.get()));
	output.start();
	const std::int16_t one[2] = {7, 7};
	EXPECT_FALSE(output.queue(one, 1)) << "two buffers are in flight";

	output.pull();
	output.pull();
	EXPECT_EQ(output.getSamples(), std::vector<std::int16_t>(512 * 2, 0));
	output.pause();
	output.pull();
	EXPECT_EQ(source.asked, 2);
	output.goOn();
	output.pull();
	EXPECT_EQ(output.getSamples().size(), 1024u * 2);
	EXPECT_EQ(output.getSamples().back(), 1);
	output.close();
	output.pull();
	EXPECT_EQ(source.asked, 3);
}

// With a device, and with the thread that stands in for it, buffers are asked for at the pace of the sound.
TEST(DeviceOutput, asksInRealTimeWithAndWithoutADevice)
{
	const std::string driver = std::getenv("SDL_AUDIODRIVER") ? std::getenv("SDL_AUDIODRIVER") : "dummy";
	for (const char* name : {"dummy", "no such driver"}) {
		SCOPED_TRACE(name);
		setenv("SDL_AUDIODRIVER", name, 1);
		LogCatcher log;
		DeviceOutput output;
		Source source{output};
		ASSERT_TRUE(output.open({}, source.get()));
		EXPECT_EQ(output.isAudible(), std::string(name) == "dummy");
		EXPECT_EQ(log.count("No sound device"), output.isAudible() ? 0 : 1);
		wait(40);
		EXPECT_EQ(source.asked, 0) << "not before the start";

		const auto begin = std::chrono::steady_clock::now();
		output.start();
		while (source.asked < 12)
			wait(1);
		const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - begin;
		EXPECT_GT(passed.count(), 0.08); // 12 buffers are 176 ms of sound; the device may take some ahead

		output.pause();
		const int before = source.asked;
		wait(100);
		EXPECT_LE(source.asked, before + 1) << "no more than was under way";
		output.goOn();
		while (source.asked <= before + 1)
			wait(1);
		output.close();
		const int last = source.asked;
		wait(40);
		EXPECT_EQ(source.asked, last);
	}
	setenv("SDL_AUDIODRIVER", driver.c_str(), 1);
}

// SDL can play into a file. A full one is like a sound server that ends; in its place there soon is another. At times
// the first one comes only after the game.
TEST(DeviceOutput, findsADeviceThatComesLater)
{
	namespace fs = std::filesystem;
	const std::string driver = std::getenv("SDL_AUDIODRIVER") ? std::getenv("SDL_AUDIODRIVER") : "dummy";
	for (const char* atFirst : {"disk", "no such driver"}) {
		SCOPED_TRACE(atFirst);
		const TemporaryFolder folder;
		const std::string device = folder / "device", played = folder / "played";
		setenv("SDL_AUDIODRIVER", atFirst, 1);
		setenv("SDL_DISKAUDIOFILE", device.c_str(), 1);
		fs::create_symlink("/dev/full", device);
		const LogCatcher log;
		DeviceOutput output;
		Source source{output};
		ASSERT_TRUE(output.open({}, source.get()));
		setenv("SDL_AUDIODRIVER", "disk", 1);
		output.start();
		fs::remove(device);
		fs::create_symlink(played, device);
		for (const Patience patience; patience && !(fs::exists(played) && fs::file_size(played) > 0);) {
			SDL_PumpEvents(); // as the game does in each frame
			wait(10);
		}
		EXPECT_TRUE(fs::exists(played));
		output.close();
	}
	setenv("SDL_AUDIODRIVER", driver.c_str(), 1);
}
