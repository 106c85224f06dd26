// The samples of a bank's short Vorbis materials. An effect is heard again and again: it is decoded once, before its
// first voice starts, and costs the output thread no more than plain samples from then on.
#pragma once

#include "sound/runtime/Memory.h"

#include <cstdint>
#include <unordered_map>

namespace ZORV {

class DecodedMaterials {
public:
	/// Longer ones are decoded while they play: four seconds at 32000 Hz.
	static constexpr std::int64_t mostBytes = 256 * 1024;

	struct Samples {
		Buffer<std::int16_t> data; // channels interleaved
		std::int64_t frames = 0;
	};

	/// Null for a material that is too long, of another format or broken. On the update thread.
	const Samples* get(const std::uint8_t* material);

private:
	std::unordered_map<const std::uint8_t*, Samples> materials_;
};

} // namespace ZORV
