#include "content/maker/sounds/Room.h"

#include "content/maker/sounds/Instrument.h"

#include <cmath>

namespace content {

namespace {

constexpr double ring = 1.5;                                               // seconds until the echo is a thousandth
constexpr int lengths[] = {887, 1049, 1201, 1361, 1543, 1733, 1973, 2203}; // primes, so that no tone stands out

} // namespace

Room::Room()
{
	for (std::size_t i = 0; i < paths_.size(); ++i) {
		paths_[i].air.resize(std::size_t(lengths[i]));
		paths_[i].keep = std::pow(0.001, lengths[i] / (ring * soundRate));
	}
}

std::array<double, 2> Room::pass(double left, double right)
{
	std::array<double, 8> ends{};
	double sum = 0;
	for (std::size_t i = 0; i < paths_.size(); ++i) {
		Path& path = paths_[i];
		path.dull += 0.55 * (double(path.air[path.at]) - path.dull); // walls keep the high tones
		ends[i] = path.dull;
		sum += path.dull;
	}
	for (std::size_t i = 0; i < paths_.size(); ++i) {
		Path& path = paths_[i];
		path.air[path.at] = float(path.keep * (ends[i] - sum / 4) + (i % 2 == 0 ? left : right));
		path.at = (path.at + 1) % path.air.size();
	}
	return {ends[0] + ends[2] - ends[4] + ends[6], ends[1] - ends[3] + ends[5] + ends[7]};
}

} // namespace content
