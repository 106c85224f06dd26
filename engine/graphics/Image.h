// Pixels in memory: 8-bit RGBA, top row first, not premultiplied. A plain value that may cross threads.
#pragma once

#include "engine/base/Geometry.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Image {
public:
	/// Larger pictures are refused.
	static constexpr int mostPixelsASide = 8192, mostPixels = 16 << 20;

	Image() = default;
	Image(int width, int height) : width_(width), height_(height), pixels_(std::size_t(width) * std::size_t(height)) {}

	/// PNG or JPEG. None when it is missing, half written or broken; not an error, screens try again until it is there.
	static std::optional<Image> load(std::string_view path);
	static std::optional<Image> decode(std::string_view bytes);
	/// The size of the picture in a file, at a hundredth of the cost of decoding it. None as above, but for a file that
	/// is broken deep inside.
	static std::optional<Size> measure(std::string_view bytes);
	bool savePng(std::string_view path) const;

	int getWidth() const { return width_; }
	int getHeight() const { return height_; }
	bool isEmpty() const { return pixels_.empty(); }

	/// One pixel, its bytes in memory in the order red, green, blue, alpha.
	struct Pixel {
		std::uint8_t r = 0, g = 0, b = 0, a = 0;
		bool operator==(const Pixel&) const = default;
	};
	Pixel* getRow(int y) { return pixels_.data() + std::size_t(y) * std::size_t(width_); }
	const Pixel* getRow(int y) const { return pixels_.data() + std::size_t(y) * std::size_t(width_); }
	Pixel at(int x, int y) const { return getRow(y)[x]; }

	/// The part inside the picture of a rectangle that counts from the top left.
	Image cut(int x, int y, int width, int height) const;

	/// A picture of the mask's size with this one's colours, and its alpha times the mask's. This picture's centre lies
	/// at the mask's centre less `offset` (in points, y up). Either empty gives an empty one.
	Image masked(const Image& mask, Point offset = {}) const;

private:
	int width_ = 0, height_ = 0;
	std::vector<Pixel> pixels_;
};

} // namespace engine
