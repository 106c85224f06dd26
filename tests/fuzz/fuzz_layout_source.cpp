// A layout in the short form from anywhere: it becomes a file that loads, or there is an error with a line.
#include "engine/ui/Layouts.h"

#include <cstdlib>

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	std::vector<std::string> errors;
	const auto json = layouts::fromSource({reinterpret_cast<const char*>(data), size}, errors);
	if (!json) {
		for (const std::string& error : errors)
			if (std::atoi(error.c_str()) < 1)
				std::abort();
		return errors.empty() ? std::abort(), 0 : 0;
	}
	if (!layouts::getNeeds(*json, errors))
		std::abort();
	return 0;
}
