// C's formatted printing as it is in no country: what `format` and the log are made of.
#pragma once

#include <cstdarg>
#include <string>

namespace engine {

/// Always with a decimal point; a null text prints as "(null)".
[[gnu::format(printf, 1, 0)]] std::string formatPlainly(const char* pattern, std::va_list arguments);

} // namespace engine
