/*
 * Looks an option up in the environment, with a built-in fallback.
 */
#include "device/Options.h"

#include <cstdlib>

namespace device {

std::string Option::get() const
{
	const char* const value = std::getenv(variable);
	return value ? value : otherwise;
}

} // namespace device
