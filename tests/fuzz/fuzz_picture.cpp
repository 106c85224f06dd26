/*
 * Decodes arbitrary bytes as a picture and aborts if an accepted one is empty or wider than the
 * limit.
 */
#include "engine/graphics/Image.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	const auto image = engine::Image::decode({reinterpret_cast<const char*>(data), size});
	if (image && (image->isEmpty() || image->getWidth() > engine::Image::mostPixelsASide))
		std::abort();
	return 0;
}
