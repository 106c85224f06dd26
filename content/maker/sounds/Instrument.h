// The instruments of the sample world. Each is a small model of what sounds: a string, a column of air, something that
// is struck, or moving air.
#pragma once

#include <string_view>
#include <variant>
#include <vector>

namespace content {

inline constexpr int soundRate = 32000; ///< the game mixes at it, so nothing is resampled

struct Note {
	double length = 1;   ///< seconds until it is let go; what rings on comes after
	double pitch = 440;  ///< hertz
	double strength = 1; ///< 0 to about 1.3
	bool glides = false; ///< comes in from below
	unsigned seed = 1;   ///< no two notes are quite the same
};

/// A plucked string: a wave that runs to and fro and loses a little at each turn.
struct PluckedString {
	double ring;       ///< seconds that a middle note sounds
	double brightness; ///< 0 to 1
	double place;      ///< where it is plucked, as a part of its length
	double buzz = 0;   ///< of the string against the neck
	double knock = 0;  ///< of the plectrum on the skin below
};

/// Flutes and reeds, and with several players, bowed strings.
struct Blown {
	std::vector<double> harmonics;
	double breath = 0;
	double attack = 0.06, release = 0.12;
	double vibrato = 0; ///< in half tones, once the note has settled
	int players = 1;
	double scoop = 0; ///< half tones below, at the start
};

/// Drums, bells and wood: a few tones that die away, and the noise of the blow. Each rings for so many seconds.
struct Struck {
	struct Mode {
		double ratio, gain, ring;
	};
	std::vector<Mode> modes;
	double noise = 0, noiseRing = 0.1, noisePitch = 2000;
	double bend = 0, bendTime = 0.05; ///< half tones above (or below), at the start
};

/// Air that moves past: a band of noise that wanders.
struct Air {
	double from, to; ///< hertz
	double width;    ///< 0 is a whistle, 1 a rush
	double peak;     ///< when it is loudest, as a part of its length
};

struct Instrument {
	const char* name;
	double level;
	double pan;       ///< -1 left, 1 right
	double room;      ///< how much of the room is heard
	int octave;       ///< above the one that scores are written in
	double fixed = 0; ///< hertz, for those whose digits mean strength
	std::variant<PluckedString, Blown, Struck, Air> body;
};

/// Null for an unknown name.
const Instrument* findInstrument(std::string_view name);
/// One note with all that rings on.
std::vector<float> play(const Instrument& instrument, const Note& note);

} // namespace content
