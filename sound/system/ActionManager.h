// What callers ask of sounds, on its way to the update thread. So callers never wait, and one thread changes sounds.
#pragma once

#include <array>
#include <bit>
#include <cstdint>

struct ACTION {
	enum Code : std::int32_t {
		suspendAll = 1,     // all sounds; the target is the time
		resumeAll,          //
		stopAll,            //
		play,               // the target is a sound. fade-in time, start position
		stop,               // time
		pauseOn,            // time
		pauseOff,           // time
		setVolume,          // value, time
		setPitch,           // value, time
		setPan,             // value, time
		setRandomVolume,    // a, b, time
		setRandomPitch,     // a, b, time
		setCategoryVolume,  // value
		setPosition,        // x, y, z
		setListener,        // position, front, up: the target is the first of nine numbers
		setListenerRotation // position, three angles: the target is the first of six
	};

	ACTION() = default;
	template <class Target, class... Parameters>
	ACTION(Code code, Target target, Parameters... parameters)
	    : code(code), target(std::bit_cast<std::int32_t>(target)), p{std::bit_cast<std::int32_t>(parameters)...}
	{}

	float getFloat(std::size_t index) const { return std::bit_cast<float>(p[index]); }

	std::int32_t code = 0, target = 0;
	std::array<std::int32_t, 8> p{};
};

namespace ZORV {

class ActionManager {
public:
	static constexpr int mostActions = 256;

	static int Initialize();
	static void Release();

	/// -1, and the request is lost, when 256 are waiting.
	static int AddAction(const ACTION& action);
	static void ClearAction();
	/// Carries out all that wait, the oldest first.
	static void Update(int milliseconds);
};

} // namespace ZORV
