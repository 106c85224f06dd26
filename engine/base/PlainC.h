// C's own printing and reading of numbers, as it is in no country: always with a decimal point. `format`, the log and
// the parse functions of Strings.h are made of it.
#pragma once

#include <cstdarg>
#include <string>

namespace engine::plainC {

/// A null text prints as "(null)".
[[gnu::format(printf, 1, 0)]] std::string print(const char* pattern, std::va_list arguments);

/// As C's strtod: infinite when it doesn't fit.
double toDouble(const char* text);

} // namespace engine::plainC
