/*
 * Computes the samples of a single note from a model of the thing that sounds. The public play
 * picks the overload for the instrument's body; each sizes a buffer for the note and what rings
 * on, then fills it sample by sample at soundRate. Chance comes from one Noise per note, seeded by
 * the note, so adding or moving a draw changes all that follow. The instrument's level, pan and
 * room are not applied here.
 */
#include "content/maker/sounds/Instrument.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace content {

namespace {

constexpr double turnAround = 2 * std::numbers::pi;
constexpr double thousandth = 6.9; // exp(-6.9), where a sound counts as gone

/// From -1 to 1, the same for the same seed on every machine.
class Noise {
public:
	// The product spreads neighbouring seeds apart. The last bit is set because a state of zero
	// would stay zero through all shifts.
	explicit Noise(unsigned seed) : state_(seed * 2654435761u | 1) {}
	double next()
	{
		state_ ^= state_ << 13;
		state_ ^= state_ >> 17;
		state_ ^= state_ << 5;
		return double(state_) / 2147483648.0 - 1;
	}

private:
	std::uint32_t state_;
};

/// A band around a frequency.
class Band {
public:
	double pass(double input, double hertz, double width)
	{
		// The cap, about 4923 hertz, keeps f below 1, where this kind of filter stays steady. The
		// filter remembers its last step, so it wants one call per sample.
		const double f = 2 * std::sin(std::numbers::pi * std::min(hertz, soundRate / 6.5) / soundRate);
		low_ += f * band_;
		band_ += f * (input - low_ - width * band_);
		// The peak grows as the width shrinks; multiplying by the width brings it back to about 1.
		return band_ * width;
	}

private:
	double low_ = 0, band_ = 0;
};

double bend(double hertz, double halfTones)
{
	return hertz * std::exp2(halfTones / 12);
}

std::vector<float> makeSilence(double seconds)
{
	return std::vector<float>(std::size_t(seconds * soundRate) + 1);
}

std::vector<float> play(const PluckedString& string, const Note& note)
{
	const double ring = string.ring * std::pow(260 / note.pitch, 0.45);
	std::vector<float> out = makeSilence(std::min(ring * 1.1, note.length + 1.4));
	Noise noise(note.seed);

	// At first the string is a bow of two straight lines that meet where it was plucked; what is heard is its slope.
	const double period = soundRate / note.pitch;
	std::vector<double> line(std::size_t(period) + 8);
	const double place = string.place * (1 + 0.15 * noise.next());
	const double soft = 1 - string.brightness * (0.55 + 0.4 * note.strength); // a gentle finger is a soft one
	double past = 0, smooth = 0;
	for (std::size_t i = 0; i < std::size_t(period) + 1; ++i) {
		// The two slopes cancel over a period, so the line starts without an offset: plucked at
		// 0.25, a quarter at 4 and three quarters at -1.33.
		const double slope = double(i) < place * period ? 1 / place : -1 / (1 - place);
		past += (1 - std::clamp(soft, 0.05, 0.95)) * (slope * 0.16 + noise.next() * 0.25 - past);
		smooth += 0.6 * (past - smooth);
		line[i] = smooth;
	}

	// The share of the previous sample in each new one, from 0.5 when dull to 0.12 when bright.
	// This averaging delays the wave by about as many samples, so `back` is shortened by it.
	const double damping = 0.5 - 0.38 * string.brightness;
	// The loss of one turn, chosen so that a thousandth is left after `ring` seconds: at 260 hertz
	// and 2 seconds, 0.001 to the power 1/520, about 0.987.
	const double keep = std::pow(0.001, period / soundRate / ring);
	std::size_t head = std::size_t(period) + 1;
	double last = 0, skin = 0;
	const std::size_t letGo = std::size_t(note.length * soundRate);
	for (std::size_t i = 0; i < out.size(); ++i) {
		const double t = double(i) / soundRate;
		const double away = note.glides ? -2 * std::exp(-t / 0.05) : 0.12 * note.strength * std::exp(-t / 0.04);
		// Between four points of the line, where the wave of one turn ago lies.
		const double back = std::clamp(soundRate / bend(note.pitch, away) - damping, 3.0, double(line.size()) - 4);
		const double at = double(head + line.size()) - back;
		const std::size_t whole = std::size_t(at);
		const double x = at - double(whole);
		auto get = [&](std::size_t i) { return line[i % line.size()]; };
		// A period is seldom a whole number of samples, and rounding it would put the note out of
		// tune, so a cubic runs from b at x = 0 to c at x = 1. As `back` is at least 3, d has
		// already been written.
		const double a = get(whole - 1), b = get(whole), c = get(whole + 1), d = get(whole + 2);
		const double now = b + 0.5 * x * (c - a + x * (2 * a - 5 * b + 4 * c - d + x * (3 * (b - c) + d - a)));
		line[head] = keep * (i > letGo ? 0.9985 : 1) * ((1 - damping) * now + damping * last);
		last = now;
		head = (head + 1) % line.size();

		double heard = now;
		if (string.buzz > 0)
			heard += string.buzz * (std::tanh(5 * now + 0.6) - std::tanh(0.6)) * 0.4;
		if (string.knock > 0 && t < 0.06) {
			skin += 0.2 * (noise.next() - skin);
			heard += string.knock * std::exp(-t / 0.009) * (2 * skin + std::sin(turnAround * 210 * t));
		}
		// The end may cut a string that still sounds, so the last 0.4 seconds fade out; the short
		// rise at the start avoids a click.
		const double rest = double(out.size() - i) / soundRate;
		out[i] = float(heard * note.strength * std::min({1.0, t / 0.0015, rest / 0.4}));
	}
	return out;
}

std::vector<float> play(const Blown& air, const Note& note)
{
	std::vector<float> out = makeSilence(note.length + air.release * 4);
	Noise noise(note.seed);
	constexpr std::size_t size = 1024;
	// The extra entry repeats the first, so reading between whole and whole + 1 needs no wrap.
	std::vector<double> wave(size + 1);
	// Overtones near half the sample rate are left out, as they would fold back as false tones; at
	// 440 hertz the 30th is the last. Those above the first grow with strength.
	for (std::size_t n = 0; n < air.harmonics.size(); ++n)
		if (note.pitch * double(n + 1) < soundRate * 0.42)
			for (std::size_t i = 0; i <= size; ++i)
				wave[i] += air.harmonics[n] * (n == 0 ? 1 : 0.6 + 0.4 * note.strength) *
				           std::sin(turnAround * double(n + 1) * double(i) / size);

	struct Player {
		double phase, detune;
	};
	std::vector<Player> players;
	for (int i = 0; i < air.players; ++i)
		players.push_back({(noise.next() + 1) / 2, air.players > 1 ? noise.next() * 0.09 : 0});
	Band near, above;
	double level = 0, wander = 0;
	const double start = note.glides ? 2 : air.scoop, settle = note.glides ? 0.09 : 0.045;
	// A short note gets a quicker attack, so that it can still rise before it is let go.
	const double attack = std::min(air.attack, note.length * 0.6), speed = 5 + 0.4 * noise.next();
	for (std::size_t i = 0; i < out.size(); ++i) {
		const double t = double(i) / soundRate;
		const double goal = t < note.length ? 1 - 0.25 * std::exp(-t / 0.5) : 0;
		// Covers 95 percent of the way to the goal in one attack or release time, as exp(-3) is
		// 0.05; hence four releases of room after the note.
		level += (goal - level) * (1 - std::exp(-3.0 / soundRate / (goal > 0 ? attack : air.release)));
		wander += 0.0004 * (noise.next() - wander);
		const double settled = std::clamp((t - 0.25) / 0.5, 0.0, 1.0);
		const double trembling = air.vibrato * settled * std::sin(turnAround * speed * t);
		const double pitch = bend(note.pitch, trembling + wander * 4 - start * std::exp(-t / settle));
		double sum = 0;
		for (Player& player : players) {
			player.phase += bend(pitch, player.detune) / soundRate;
			player.phase -= std::floor(player.phase);
			const double at = player.phase * size;
			const std::size_t whole = std::size_t(at);
			sum += wave[whole] + (at - double(whole)) * (wave[whole + 1] - wave[whole]);
		}
		// Players out of step add up like noise, by the root of their number: four are divided by
		// 2. There must be at least one.
		sum /= std::sqrt(double(players.size()));
		if (air.breath > 0) {
			const double rush = noise.next();
			const double blow = 1 + 2.5 * std::exp(-t / 0.05); // most of it at the start
			sum += air.breath * blow *
			       (2.2 * near.pass(rush, note.pitch * 1.01, 0.12) + above.pass(rush, note.pitch * 2.6, 0.7));
		}
		out[i] = float(sum * level * (1 + 0.12 * settled * std::sin(turnAround * speed * t + 1)) * note.strength * 0.5);
	}
	return out;
}

std::vector<float> play(const Struck& body, const Note& note)
{
	// The longest ring sets the length; the note's own length plays no part, as nothing damps a
	// struck body.
	double ring = body.noiseRing;
	for (const Struck::Mode& mode : body.modes)
		ring = std::max(ring, mode.ring);
	std::vector<float> out = makeSilence(ring);
	Noise noise(note.seed);
	struct Tone {
		double phase, step, level, keep;
	};
	std::vector<Tone> tones;
	for (const Struck::Mode& mode : body.modes)
		if (note.pitch * mode.ratio < soundRate * 0.45)
			tones.push_back({0, note.pitch * mode.ratio / soundRate, mode.gain * (1 + 0.15 * noise.next()),
			                 std::exp(-thousandth / (mode.ring * soundRate))});
	Band blow;
	for (std::size_t i = 0; i < out.size(); ++i) {
		const double t = double(i) / soundRate;
		// Half tones as a factor that dies away: a bend of 12 starts at twice the pitch.
		const double higher = body.bend == 0 ? 1 : std::exp2(body.bend * std::exp(-t / body.bendTime) / 12);
		double sum = 0;
		for (Tone& tone : tones) {
			tone.phase += tone.step * higher;
			tone.phase -= std::floor(tone.phase);
			sum += tone.level * std::sin(turnAround * tone.phase);
			tone.level *= tone.keep;
		}
		if (body.noise > 0 && t < body.noiseRing)
			sum += body.noise * 1.6 * std::exp(-thousandth * t / body.noiseRing) *
			       blow.pass(noise.next(), body.noisePitch, 0.9);
		out[i] = float(sum * std::min(1.0, t / 0.0008) * note.strength * 0.5);
	}
	return out;
}

std::vector<float> play(const Air& air, const Note& note)
{
	std::vector<float> out = makeSilence(note.length * 1.15);
	Noise noise(note.seed);
	Band band;
	const double height = note.pitch; // 1, unless a score bends it
	for (std::size_t i = 0; i < out.size(); ++i) {
		const double part = double(i) / double(out.size());
		// Rises to 1 at the peak and falls again. Since part stays below 1, a peak of 0 or 1 does
		// not divide by zero.
		const double level = part < air.peak ? part / air.peak : (1 - part) / (1 - air.peak);
		// Moves by equal ratios, so 200 to 800 hertz passes 400 halfway.
		const double hertz = height * air.from * std::pow(air.to / air.from, part);
		// The 0.08 keeps a width of 0 from silencing the band. A narrow band lets less noise
		// through, which the root makes up for.
		out[i] = float(band.pass(noise.next(), hertz, 0.08 + air.width) * level * level * note.strength /
		               std::sqrt(0.08 + air.width));
	}
	return out;
}

} // namespace

std::vector<float> play(const Instrument& instrument, const Note& note)
{
	// Every type in the variant needs its own play above, or this does not compile.
	return std::visit([&](const auto& body) { return play(body, note); }, instrument.body);
}

} // namespace content
