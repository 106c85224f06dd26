/*
 * Renders sound in blocks when the output calls for them: sources are added into a float mix,
 * which goes to the capture, is clipped into one of two sample buffers and queued. Callers steer
 * it through the source list and the master volume, each with its own lock; the render reads the
 * volume from an atomic copy. Initialize has to come before CreateSource, which uses the output's
 * rate and channels.
 */
#include "sound/mixer/CoreSystem.h"

#include "sound/mixer/AudioCapture.h"
#include "sound/mixer/CoreAudioOut.h"
#include "sound/runtime/DynamicValue.h"
#include "sound/runtime/Log.h"
#include "sound/runtime/Timer.h"

#include <algorithm>
#include <atomic>
#include <list>
#include <memory>

namespace ZORV {

namespace {

constexpr float fullScale = 32767;

int outputRate = 0, outputChannels = 0;

Mutex masterMutex; // guards the next two
DynamicValue master(1);
float masterAfterSuspension = 1;
std::atomic<float> masterVolume = 1; // what the output thread reads

Mutex sourcesMutex; // held to step through the list, not while a source mixes
std::list<std::unique_ptr<CoreSource>> sources;

Buffer<float> mix;
Buffer<std::int16_t> outputs[2]; // one may still be on its way to the device
int nextOutput = 0;

std::atomic<float> peaks[2] = {0, 0};
std::atomic<std::int64_t> renderTime = 0;
AudioCapture capture;

void mixSources()
{
	std::unique_lock lock(sourcesMutex);
	for (auto each = sources.begin(); each != sources.end();) {
		if ((*each)->isDestroyed()) {
			each = sources.erase(each);
			continue;
		}
		// Lets CreateSource add to the list during the mixing. `each` stays valid, since adding to
		// a std::list moves nothing and sources are erased only here or once the output is closed.
		lock.unlock();
		(*each)->RenderMix(mix.get(), CoreSystem::framesAtOnce, masterVolume);
		lock.lock();
		++each;
	}
}

void raise(std::atomic<float>& peak, float level)
{
	float before = peak;
	// A failed exchange loads the present peak into `before`, so the level still counts when
	// GetPeakLevels sets 0 in between.
	while (before < level && !peak.compare_exchange_weak(before, level)) {
	}
}

void convert(std::int16_t* to)
{
	const int samples = CoreSystem::framesAtOnce * outputChannels;
	// 1.5 is cut to 1 and becomes 32767.
	for (int i = 0; i < samples; ++i)
		to[i] = std::int16_t(std::max(-1.0f, std::min(1.0f, mix[i])) * fullScale);
	for (int c = 0; c < outputChannels; ++c) {
		float loudest = 0;
		// Measured before clipping, so a peak can be above 1.
		for (int i = c; i < samples; i += outputChannels)
			loudest = std::max(loudest, std::abs(mix[i]));
		raise(peaks[c], loudest);
	}
}

/// Called by the output for each buffer that it has played.
void render()
{
	const std::int64_t start = Timer::GetUTime();
	std::fill_n(mix.get(), CoreSystem::framesAtOnce * outputChannels, 0.0f);
	mixSources();
	capture.write(mix.get(), CoreSystem::framesAtOnce);
	// The buffer queued last may still be playing, so this render fills the other one.
	std::int16_t* output = outputs[nextOutput].get();
	nextOutput ^= 1;
	convert(output);
	CoreAudioOutQueueBuffer(output, CoreSystem::framesAtOnce * outputChannels * int(sizeof(std::int16_t)));
	renderTime = Timer::GetUTime() - start;
}

} // namespace

int CoreSystem::Initialize(int rate, int channels)
{
	if (channels < 1 || channels > 2)
		return -1;
	outputRate = rate;
	outputChannels = channels;
	master.SetTarget(1, 0);
	masterVolume = 1;

	const std::size_t samples = std::size_t(framesAtOnce * channels);
	mix = makeBuffer<float>(samples);
	if (!mix) {
		SD_WARNING("CoreAPI create render buffer failed!! heap memory insufficient");
		return -1;
	}
	for (auto& output : outputs) {
		output = makeBuffer<std::int16_t>(samples);
		if (!output) {
			SD_WARNING("CoreAPI create output buffer failed!! heap memory insufficient");
			return -1;
		}
	}
	capture.initialize(rate, channels);
	for (auto& peak : peaks)
		peak = 0;
	// Comes last, because `render` uses the buffers and the capture as soon as the output runs.
	// After a failure here nothing is rendered.
	if (CoreAudioOutInit(rate, channels, render) == 0)
		CoreAudioOutKick();
	return 0;
}

void CoreSystem::Release()
{
	capture.EndAudioCapture();
	// Rendering has to end before the sources and buffers it uses are freed. Pointers from
	// CreateSource are invalid after the next line.
	CoreAudioOutRelease();
	sources.clear(); // destroyed ones are otherwise freed by the next render
	mix.reset();
	for (auto& output : outputs)
		output.reset();
}

int CoreSystem::CreateSource(CoreSource*& source, int rate, int channels, ICoreSourceCallback* callback)
{
	std::unique_ptr<CoreSource> created(new CoreSource);
	if (!created) {
		SD_WARNING("Create CoreSource failed!! heap memory insufficient");
		return -1;
	}
	if (created->Initialize(outputRate, outputChannels, rate, channels, callback) != 0)
		return -1;
	// Taken before the move empties `created`. The source is listed only once it is set up, as a
	// render may reach it at once.
	source = created.get();
	const Lock lock(sourcesMutex);
	sources.push_back(std::move(created));
	return 0;
}

int CoreSystem::GetOutputSampleRate()
{
	return outputRate;
}

int CoreSystem::GetOutputChannels()
{
	return outputChannels;
}

int CoreSystem::SetMasterVolume(float volume, int milliseconds)
{
	// Written as a negation so that NaN is refused too.
	if (!(volume >= 0 && volume <= 1)) {
		SD_WARNING("CoreSource setMasterVolume failed!");
		return -1;
	}
	const Lock lock(masterMutex);
	master.SetTarget(volume, milliseconds);
	masterVolume = master.GetValue();
	return 0;
}

float CoreSystem::GetMasterVolume()
{
	return masterVolume;
}

int CoreSystem::Suspend()
{
	{
		const Lock lock(masterMutex);
		// The target, not the present value, so a fade cut off here still reaches its goal after
		// Resume.
		masterAfterSuspension = master.GetTargetValue();
		master.SetTarget(0, 0);
		masterVolume = 0;
	}
	return CoreAudioOutSuspend();
}

int CoreSystem::Resume(int milliseconds)
{
	{
		const Lock lock(masterMutex);
		master.SetTarget(masterAfterSuspension, milliseconds);
		masterVolume = master.GetValue();
	}
	return CoreAudioOutResume();
}

void CoreSystem::Update(int milliseconds)
{
	const Lock lock(masterMutex);
	master.Update(milliseconds);
	masterVolume = master.GetValue();
}

void CoreSystem::GetPerformance(std::int64_t& time, float& load)
{
	time = renderTime;
	// At a rate of 48000 a block lasts 10667 microseconds, so a render of 1067 gives 0.1.
	load = float(time) / (float(framesAtOnce) / float(outputRate) * 1'000'000);
}

void CoreSystem::GetPeakLevels(float* levels)
{
	// Each peak is read and reset in one step. `levels` needs two places even for one channel.
	for (int c = 0; c < 2; ++c)
		levels[c] = peaks[c].exchange(0);
}

AudioCapture& CoreSystem::getCapture()
{
	return capture;
}

} // namespace ZORV
