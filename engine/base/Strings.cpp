/*
 * Formats, parses and cuts text without regard to the program's locale. Parsing first strips
 * leading white space and a plus sign, then lets from_chars read as much as forms a number, so
 * trailing text is ignored. Only a double out of range takes a second way, through plainC.
 */
#include "engine/base/Strings.h"

#include "engine/base/PlainC.h"

#include <algorithm>
#include <charconv>
#include <cstdarg>
#include <limits>

namespace engine {

namespace {

constexpr std::string_view whiteSpace = " \t\n\v\f\r";

/// The text from its number on, without white space and a plus sign.
std::string_view toNumber(std::string_view text)
{
	text.remove_prefix(std::min(text.find_first_not_of(whiteSpace), text.size()));
	// from_chars takes a minus but no plus. "+5" becomes "5", while "+-5" keeps its plus and so
	// parses as 0.
	if (text.size() > 1 && text[0] == '+' && text[1] != '-')
		text.remove_prefix(1);
	return text;
}

template <class T>
T parseWhole(std::string_view text)
{
	text = toNumber(text);
	T number = 0;
	const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
	// Out of range means that digits were found, so text[0] exists: "-99999999999" as an int gives
	// the minimum.
	if (error == std::errc::result_out_of_range)
		return text[0] == '-' ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
	return number;
}

} // namespace

std::string format(const char* pattern, ...)
{
	std::va_list arguments;
	va_start(arguments, pattern);
	std::string text = plainC::print(pattern, arguments);
	va_end(arguments);
	return text;
}

int parseInt(std::string_view text)
{
	return parseWhole<int>(text);
}

std::int64_t parseInt64(std::string_view text)
{
	return parseWhole<std::int64_t>(text);
}

double parseDouble(std::string_view text)
{
	text = toNumber(text);
	// "nan" and "inf" are words here, no numbers.
	const std::size_t first = text.starts_with('-') ? 1 : 0;
	if (first >= text.size() || !(text[first] == '.' || (text[first] >= '0' && text[first] <= '9')))
		return 0;

	double number = 0;
	const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
	if (error != std::errc::result_out_of_range)
		return number;
	// Too large or too small; C tells which.
	constexpr double most = std::numeric_limits<double>::max();
	// from_chars leaves `number` untouched here, so strtod decides: "1e999" is infinite and gets
	// clamped to the largest double, "1e-999" ends at or next to 0.
	return std::clamp(plainC::toDouble(std::string(text.data(), end).c_str()), -most, most);
}

std::vector<std::string> split(std::string_view text, std::string_view separator)
{
	std::vector<std::string> pieces;
	// An empty separator would be found at 0 forever, so the text then stays one piece. "a,,b"
	// split by "," gives "a", "" and "b".
	while (!separator.empty()) {
		const std::size_t end = text.find(separator);
		if (end == std::string_view::npos)
			break;
		pieces.emplace_back(text.substr(0, end));
		text.remove_prefix(end + separator.size());
	}
	pieces.emplace_back(text);
	return pieces;
}

std::string_view trim(std::string_view text)
{
	const std::size_t first = text.find_first_not_of(whiteSpace);
	return first == std::string_view::npos ? std::string_view()
	                                       : text.substr(first, text.find_last_not_of(whiteSpace) - first + 1);
}

std::string replaceAll(std::string text, std::string_view what, std::string_view with)
{
	std::size_t at = what.empty() ? std::string::npos : text.find(what);
	if (at == std::string::npos)
		return text;
	std::string result;
	std::size_t from = 0;
	// Searches only the original text, so a `with` that contains `what` isn't replaced again.
	for (; at != std::string::npos; at = text.find(what, from)) {
		result.append(text, from, at - from).append(with);
		from = at + what.size();
	}
	return result.append(text, from);
}

} // namespace engine
