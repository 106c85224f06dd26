// Stands apart from what writes files, so that programs which play the game can measure it too.
#include "content/maker/sounds/Instrument.h"
#include "content/maker/sounds/Wave.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace content {

namespace {

/// Two poles and two zeros.
struct Filter {
	// The last two inputs and outputs live here between calls, so samples must come in order and
	// each channel needs a Filter of its own.
	double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
	double pass(double x)
	{
		const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
		x2 = x1, x1 = x, y2 = y1, y1 = y;
		return y;
	}
};

/// The ear's two filters: the head makes high tones louder, and very low ones count less.
Filter makeHead()
{
	const double k = std::tan(std::numbers::pi * 1681.974450955533 / soundRate), q = 0.7071752369554196;
	const double high = std::pow(10, 3.999843853973347 / 20), band = std::pow(high, 0.4996667741545416);
	const double a0 = 1 + k / q + k * k;
	return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
	        2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

Filter makeLow()
{
	const double k = std::tan(std::numbers::pi * 38.13547087602444 / soundRate), q = 0.5003270373238773;
	const double a0 = 1 + k / q + k * k;
	// The three b add up to 0, so a constant offset fades to nothing.
	return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

double toLoudness(double power)
{
	// The floor keeps log10 finite in silence, where the result is about -120.7.
	return -0.691 + 10 * std::log10(std::max(power, 1e-12));
}

} // namespace

double getLoudness(const Wave& wave, bool isShort)
{
	const std::size_t hop = soundRate / 10, blocks = isShort ? 2 : 4;
	// One more than the full hops, because the samples after the last of them still land in
	// powers[i / hop].
	std::vector<double> powers(wave.getLength() / hop + 1);
	for (const std::vector<float>* side : {&wave.left, &wave.right}) {
		Filter head = makeHead(), low = makeLow();
		for (std::size_t i = 0; i < side->size(); ++i) {
			const double heard = low.pass(head.pass((*side)[i]));
			powers[i / hop] += heard * heard / double(hop);
		}
	}
	std::vector<double> windows;
	// The test for 0 gives even the shortest sound one window; blocks it lacks count as silence.
	for (std::size_t i = 0; i == 0 || i + blocks <= powers.size(); ++i) {
		double sum = 0;
		for (std::size_t j = i; j < std::min(i + blocks, powers.size()); ++j)
			sum += powers[j] / double(blocks);
		windows.push_back(sum);
	}
	if (isShort)
		return toLoudness(*std::max_element(windows.begin(), windows.end()));

	auto getMean = [&](double least) {
		double sum = 0, many = 0;
		for (double power : windows)
			if (toLoudness(power) > least)
				sum += power, many += 1;
		return many > 0 ? toLoudness(sum / many) : -70.0;
	};
	// The inner call drops windows at or below -70, the outer one those 10 or more below that
	// mean. Windows of -20, -20 and -50 first give about -21.8, so -50 falls out and -20 remains.
	return getMean(getMean(-70) - 10);
}

} // namespace content
