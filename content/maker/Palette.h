// The 256 colours, transparent ones included, that a picture can do with.
#pragma once

#include <cstdint>
#include <vector>

namespace content {

struct Rgba {
	std::uint8_t r = 0, g = 0, b = 0, a = 0;
	bool operator==(const Rgba&) const = default;
};

class Palette {
public:
	/// `weights` say how much each pixel counts. Without them rare colours count for more than their share, or small
	/// eyes and jewels would lose theirs.
	explicit Palette(const std::vector<Rgba>& pixels, const std::vector<float>& weights = {});

	const std::vector<Rgba>& getColors() const { return colors_; }
	/// For each pixel the place of a colour. What a colour lacks is passed on to the pixels beside it, so that soft
	/// changes stay soft.
	std::vector<std::uint8_t> apply(const std::vector<Rgba>& pixels, int width) const;

private:
	std::vector<Rgba> colors_;
};

} // namespace content
