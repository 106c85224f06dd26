// The software mixer. Whenever the output needs a buffer, 512 frames are rendered: every playing source is resampled
// and added to a float mix, which is then clipped and handed on as 16-bit samples.
#pragma once

#include "sound/mixer/CoreSource.h"

#include <cstdint>

namespace ZORV {

class AudioCapture;

class CoreSystem {
public:
	static constexpr int framesAtOnce = 512;

	/// Opens the output and starts it. A machine without sound is no failure. At most 2 channels.
	static int Initialize(int rate, int channels);
	/// Closes the output and frees all sources.
	static void Release();

	/// The source is the mixer's; give it back with its `Destroy`.
	static int CreateSource(CoreSource*& source, int rate, int channels, ICoreSourceCallback* callback);
	static int GetOutputSampleRate();
	static int GetOutputChannels();

	/// 0 to 1; -1 for any other.
	static int SetMasterVolume(float volume, int milliseconds);
	static float GetMasterVolume();
	/// Silence at once, and nothing is rendered until the system resumes.
	static int Suspend();
	/// The master volume comes back over the time.
	static int Resume(int milliseconds);
	/// Moves the master volume.
	static void Update(int milliseconds);

	/// How long the last render took, in microseconds, and which part that is of the time its frames last.
	static void GetPerformance(std::int64_t& time, float& load);
	/// The loudest of each side since the last call; 1 is full scale.
	static void GetPeakLevels(float* levels);

	static AudioCapture& getCapture();
};

} // namespace ZORV
