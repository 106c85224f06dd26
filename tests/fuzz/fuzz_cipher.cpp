/*
 * Opens arbitrary bytes as if they were sealed, which only has to end without a crash, then seals
 * and opens them again and aborts unless the same bytes come back.
 */
#include "device/Cipher.h"

#include <cstdint>
#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	const std::string_view bytes(reinterpret_cast<const char*>(data), size);
	constexpr std::string_view key = "hinoki57";
	device::cipher::open(bytes, key);
	if (device::cipher::open(device::cipher::seal(bytes, key), key) != bytes)
		std::abort();
	return 0;
}
