// Sound as a score ends in: samples from -1 to 1 at soundRate.
#pragma once

#include <string>
#include <vector>

namespace content {

struct Piece;

struct Wave {
	std::vector<float> left, right; ///< `right` is empty for one channel
	int getChannels() const { return right.empty() ? 1 : 2; }
	std::size_t getLength() const { return left.size(); }
};

/// Plays a piece in its room. What still rings at the end of a looping one is heard at its start. `loudness` is what it
/// comes to, in LUFS: of the whole for music, of its loudest moment for what is short.
Wave render(const Piece& piece, int channels, double loudness);

/// How loud it is, in LUFS, by the measure of ITU-R BS.1770: all but the quiet passages, or the loudest fifth of a
/// second.
double getLoudness(const Wave& wave, bool isShort);

/// As files: WAV with 16 bits, and Ogg Vorbis with a quality from 0 to 10.
std::string toWav(const Wave& wave);
std::string toOgg(const Wave& wave, double quality);

} // namespace content
