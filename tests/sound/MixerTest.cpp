// Sources, the mix, and who records it.
#include "tests/sound/Banks.h"

#include "engine/base/Log.h"
#include "sound/mixer/CoreSource.h"

#include <gtest/gtest.h>

#include <deque>

using namespace ZORV;
using bankWriter::writeBank;

namespace {

/// Queues pieces of a ramp, a new one for each that has been used up.
struct Ramp final : ICoreSourceCallback {
	Ramp(int rate, int channels, std::deque<int> sizes) : sizes(std::move(sizes)), channels(channels)
	{
		// The value rises by 8 a frame and ends at 3999 * 8 = 31992, which still fits 16 bits. The
		// sizes handed to the constructor must not add up to more than these 4000 frames.
		for (int i = 0; i < 4000; ++i)
			samples.insert(samples.end(), std::size_t(channels), std::int16_t(i * 8));
		source.Initialize(32000, 2, rate, channels, this);
	}
	void OnBufferEnd() override
	{
		++asked;
		if (sizes.empty())
			return;
		const int size = sizes.front();
		sizes.pop_front();
		if (size == 0)
			return; // nothing there for the moment
		// The position is kept in frames but the queue takes bytes: 3 stereo frames are 3 * 2 * 2
		// = 12 bytes.
		EXPECT_EQ(source.QueueBuffer(samples.data() + next * channels, size * channels * 2), 0);
		next += size;
	}
	std::vector<float> render(int frames)
	{
		// The mix starts as zeros, so frames that the source leaves alone read as silence.
		std::vector<float> mix(std::size_t(frames) * 2);
		source.RenderMix(mix.data(), frames, 1);
		return mix;
	}

	CoreSource source;
	std::vector<std::int16_t> samples;
	std::deque<int> sizes;
	int channels, next = 0, asked = 0;
};

} // namespace

// Whatever the rate and however the buffers are cut, the source goes on evenly.
TEST(CoreSource, resamplesAcrossBuffers)
{
	for (const int channels : {1, 2})
		for (const int rate : {8000, 16000, 32000, 44100, 48000, 64000}) {
			SCOPED_TRACE(rate);
			// The pieces hold 2907 frames, and at 64000 the 1200 rendered frames use about 2400 of
			// them. The tiny pieces put several seams side by side, where one output frame can
			// step over a whole piece.
			Ramp ramp(rate, channels, {500, 1, 2, 3, 700, 800, 900, 1});
			ramp.source.SetPan(-1); // two channels stay as they are
			ramp.source.Start();
			for (int part = 0; part < 4; ++part) {
				const std::vector<float> mix = ramp.render(300);
				for (int i = 0; i < 300; ++i) {
					// At 16000, output frame 301 lies at input frame 150.5, halfway between 1200
					// and 1208, so 1204 / 32767 is expected.
					const double expected = double(part * 300 + i) * rate / 32000 * 8 / 32767;
					ASSERT_NEAR(mix[std::size_t(i) * 2], expected, 2e-4) << i;
					ASSERT_NEAR(mix[std::size_t(i) * 2 + 1], channels == 2 ? expected : 0, 2e-4) << i;
				}
			}
		}
}

TEST(CoreSource, goesOnWhereItRanDry)
{
	// The two zeros leave two requests unanswered. The first render asks twice, the second once in
	// vain, and the third gets the other 100 frames but begins with frame 99, which had been kept
	// back.
	Ramp ramp(32000, 1, {100, 0, 0, 100});
	ramp.source.SetPan(-1);
	ramp.source.Start();
	std::vector<float> mix = ramp.render(200);
	EXPECT_NEAR(mix[98 * 2], 98 * 8 / 32767.0, 1e-5);
	EXPECT_EQ(mix[99 * 2], 0) << "the last frame waits for the one after it";
	EXPECT_EQ(ramp.asked, 2);
	mix = ramp.render(50);
	EXPECT_EQ(mix[0], 0);
	EXPECT_EQ(ramp.asked, 3) << "once a render";
	mix = ramp.render(50);
	EXPECT_NEAR(mix[0], 99 * 8 / 32767.0, 1e-5);

	// These are 8 bytes, two stereo frames; 6 bytes would be one and a half. Nothing is rendered
	// between the calls, so the queue only grows.
	const std::int16_t frames[4] = {};
	Ramp stereo(32000, 2, {});
	EXPECT_EQ(stereo.source.QueueBuffer(frames, 6), -1) << "no whole number of frames";
	EXPECT_EQ(stereo.source.QueueBuffer(frames, 8), 0);
	EXPECT_EQ(stereo.source.QueueBuffer(frames, 8), 0);
	EXPECT_EQ(stereo.source.QueueBuffer(frames, 8), -1) << "two are enough";
}

TEST(Mixer, clipsAndTellsPeaks)
{
	// Declared before the library and so destroyed after it, because AddData is given a bare
	// pointer.
	std::string bytes = makeLoop(30000);
	SteppedSound library;
	const BankID bank = SdSoundSystem_AddData(bytes.data());
	const auto start = [bank] { SdSoundSystem_SoundCtrl_Start(SdSoundSystem_CreateSound(bank, 0), 0); };
	start();
	library.step(4);
	float peaks[2];
	SdSoundSystem_Util_GetPeakLevels(peaks);
	EXPECT_NEAR(peaks[0], 30000 * 0.7071 / 32767, 1e-4);
	start();
	library.step(4);
	// Two sounds add up to about 42426, which is clipped in the samples but reported in full as a
	// peak of 1.29.
	EXPECT_EQ(library.getSamples().back(), 32767);
	SdSoundSystem_Util_GetPeakLevels(peaks);
	EXPECT_NEAR(peaks[1], 2 * 30000 * 0.7071 / 32767, 1e-4);
	// Reading the peaks clears them, so a second reading without a step in between gives 0.
	SdSoundSystem_Util_GetPeakLevels(peaks);
	EXPECT_EQ(peaks[0], 0);
}

TEST(Mixer, isCapturedAtAnyRate)
{
	std::string bytes = writeBank({.materials = {makePcm(16000, [](std::uint32_t i) { return int(i); })}});
	for (const int rate : {0, 16000, 20000, 48000}) {
		SCOPED_TRACE(rate);
		SteppedSound library;
		const SoundHandle sound = SdSoundSystem_CreateSound(SdSoundSystem_AddData(bytes.data()), 0);
		SdSoundSystem_SoundCtrl_SetPanning(sound, -1, 0);
		SdSoundSystem_SoundCtrl_Start(sound, 0);
		// The rate goes in and comes back: 0 is replaced by 32000, which is why the sums below
		// divide by captureRate and not by rate.
		int captureRate = rate, channels = 0, kind = 2;
		ASSERT_EQ(SdSoundSystem_StartAudioCapture(&captureRate, &channels, &kind), 0);
		EXPECT_EQ(captureRate, rate == 0 ? 32000 : rate);
		EXPECT_EQ(channels, 2);
		EXPECT_EQ(SdSoundSystem_StartAudioCapture(&captureRate, &channels, &kind), -1);
		library.step(8);
		const int ready = SdSoundSystem_GetReadyAudioBytes();
		// A step is 512 frames of 4 bytes at 32000, so at 48000 eight steps give 24576 bytes. The
		// tolerance is one stereo frame.
		EXPECT_NEAR(ready, 8 * 512 * 4.0 * captureRate / 32000, 4);
		std::vector<std::int16_t> samples(100000);
		int bytesRead = 0;
		for (int count; (count = SdSoundSystem_ReadAudioCaptureData(samples.data() + bytesRead / 2, 400)) > 0;)
			bytesRead += count;
		EXPECT_NEAR(bytesRead, ready, 16);
		for (int i = 0; i < bytesRead / 4; ++i)
			ASSERT_NEAR(samples[std::size_t(i) * 2], double(i) * 32000 / captureRate, 2) << i;

		engine::LogCatcher log;
		library.step(70); // more than a second
		EXPECT_TRUE(log.has("audio capture failed.. buffer full!!!"));
		EXPECT_EQ(SdSoundSystem_ResetAudioCaptureData(), 0);
		EXPECT_EQ(SdSoundSystem_GetReadyAudioBytes(), 0);
		SdSoundSystem_EndAudioCapture();
		EXPECT_EQ(SdSoundSystem_ResetAudioCaptureData(), -1);
	}
}
