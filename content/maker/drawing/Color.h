// A colour to draw with.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>

namespace content {

struct Color {
	double r = 0, g = 0, b = 0, a = 1;

	constexpr Color() = default;
	constexpr Color(std::uint32_t rgb, double alpha = 1)
	    : r((rgb >> 16 & 255) / 255.0), g((rgb >> 8 & 255) / 255.0), b((rgb & 255) / 255.0), a(alpha)
	{}

	/// The way from this colour to another, 0 to 1.
	constexpr Color towards(const Color& other, double part) const
	{
		Color mixed = *this;
		mixed.r += (other.r - r) * part;
		mixed.g += (other.g - g) * part;
		mixed.b += (other.b - b) * part;
		mixed.a += (other.a - a) * part;
		return mixed;
	}
	constexpr Color withAlpha(double alpha) const
	{
		Color thin = *this;
		thin.a = alpha;
		return thin;
	}
	/// In the shadow: darker, and a little towards indigo, as a printer would cut a second block.
	constexpr Color shaded(double part = 0.35) const { return towards(Color(0x1d1a3a).withAlpha(a), part); }
	/// In the light: towards warm white.
	constexpr Color lit(double part = 0.35) const { return towards(Color(0xfff3d6).withAlpha(a), part); }

	double getBrightness() const { return 0.3 * r + 0.59 * g + 0.11 * b; }
};

namespace colors {
inline constexpr Color ink = 0x2a1f1b, paper = 0xf3e9d2, vermilion = 0xc53a26, indigo = 0x24406b, gold = 0xd9a63a,
                       white = 0xf7f1e3;
}

} // namespace content
