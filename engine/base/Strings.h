// Text helpers that behave the same in every locale.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Like C's printf, always with a decimal point. The format is the program's own, never received text.
[[gnu::format(printf, 1, 2)]] std::string format(const char* pattern, ...);

/// The leading number, the rest ignored; 0 for none. What doesn't fit saturates.
int parseInt(std::string_view text);
std::int64_t parseInt64(std::string_view text);
double parseDouble(std::string_view text);

std::vector<std::string> split(std::string_view text, std::string_view separator);
/// Without white space at both ends.
std::string_view trim(std::string_view text);
std::string replaceAll(std::string text, std::string_view what, std::string_view with);

} // namespace engine
