/*
 * Formats text under the "C" locale: it switches the calling thread's locale, prints, and switches
 * back before returning.
 */
#include "engine/base/PlainFormat.h"

#include <clocale>
#include <cstdio>
#include <locale.h>

namespace engine {

std::string formatPlainly(const char* pattern, std::va_list arguments)
{
	static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
	const locale_t before = uselocale(plain);

	std::va_list again;
	va_copy(again, arguments);
	char most[256];
	const int length = std::vsnprintf(most, sizeof most, pattern, arguments);
	std::string text;
	if (length > 0 && std::size_t(length) < sizeof most) {
		text.assign(most, std::size_t(length));
	} else if (length > 0) {
		// A length of 256 or more didn't fit with its closing zero, so it is printed again at full
		// size.
		text.resize(std::size_t(length));
		std::vsnprintf(text.data(), text.size() + 1, pattern, again);
	}
	va_end(again);

	uselocale(before);
	return text;
}

} // namespace engine
