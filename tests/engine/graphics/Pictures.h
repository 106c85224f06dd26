// What the tests of pictures share.
#pragma once

#include "engine/graphics/Image.h"

#include <gtest/gtest.h>

#include <ostream>

namespace engine {

constexpr Image::Pixel red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255}, white{255, 255, 255, 255},
    black{0, 0, 0, 255}, clear{};

inline void PrintTo(const Image::Pixel& pixel, std::ostream* out)
{
	*out << '(' << int(pixel.r) << ", " << int(pixel.g) << ", " << int(pixel.b) << ", " << int(pixel.a) << ')';
}

inline Image fill(int width, int height, Image::Pixel pixel)
{
	Image image(width, height);
	std::fill_n(image.getRow(0), width * height, pixel);
	return image;
}

/// Four squares of one colour each: red and green above, blue and white below.
inline Image makeQuarters(int side)
{
	Image image(side, side);
	for (int y = 0; y < side; ++y)
		for (int x = 0; x < side; ++x)
			image.getRow(y)[x] = y < side / 2 ? (x < side / 2 ? red : green) : (x < side / 2 ? blue : white);
	return image;
}

} // namespace engine
