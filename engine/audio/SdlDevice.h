// One of SDL's sound devices: the machine's own choice. SDL opens them for one thread at a time only, and while the
// game's sound looks for a new one, a film may open its own.
#pragma once

#include <atomic>

struct SDL_AudioSpec;

namespace engine {

class SdlDevice {
public:
	SdlDevice();
	~SdlDevice();
	SdlDevice(const SdlDevice&) = delete;
	SdlDevice& operator=(const SdlDevice&) = delete;

	/// It plays at once. False when there is none; `SDL_GetError` says why. A sound server that has come since the last
	/// time is found.
	bool open(const SDL_AudioSpec& wanted);
	/// Returns when its callback doesn't run any more.
	void close();

	/// 0 while it is closed.
	unsigned getId() const { return id_; }
	/// The machine's device has gone since it was opened.
	bool isLost() const;

private:
	std::atomic<unsigned> id_ = 0;
	std::atomic<int> lossesBefore_ = 0;
};

} // namespace engine
