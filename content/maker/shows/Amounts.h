// Numbers in sources that stand for many things at once: "12" is the same for all, "0..90" runs evenly from the first
// to the last, "5~9" is by chance, and the same in every build.
#pragma once

#include "engine/base/Strings.h"

#include <random>

namespace content {

class Amounts {
public:
	/// The next numbers are those of one of `count` things.
	void choose(int index, int count) { part_ = count > 1 ? double(index) / (count - 1) : 0; }

	double get(std::string_view text)
	{
		const auto between = [&](std::size_t at, std::size_t length, double part) {
			const double from = engine::parseDouble(text.substr(0, at));
			return from + (engine::parseDouble(text.substr(at + length)) - from) * part;
		};
		if (const std::size_t at = text.find(".."); at != text.npos)
			return between(at, 2, part_);
		if (const std::size_t at = text.find('~'); at != text.npos)
			return between(at, 1, double(chance_()) / double(chance_.max()));
		return engine::parseDouble(text);
	}

private:
	std::mt19937 chance_;
	double part_ = 0;
};

} // namespace content
