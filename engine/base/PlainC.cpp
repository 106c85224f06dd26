/*
 * Prints and parses numbers under the "C" locale, whatever locale the program has set. Both
 * functions share one locale object, made at the first call and kept from then on.
 */
#include "engine/base/PlainC.h"

#include <cstdio>
#include <cstdlib>

#include <locale.h>

namespace engine::plainC {

namespace {
locale_t getPlainLocale()
{
	static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
	return plain;
}
} // namespace

std::string print(const char* pattern, std::va_list arguments)
{
	const locale_t before = uselocale(getPlainLocale()); // of this thread only

	std::va_list again;
	// The first vsnprintf uses up `arguments`, so a second pass for longer results needs its own
	// copy.
	va_copy(again, arguments);
	char most[256];
	const int length = std::vsnprintf(most, sizeof most, pattern, arguments);
	std::string text;
	if (length > 0 && std::size_t(length) < sizeof most) {
		text.assign(most, std::size_t(length));
	} else if (length > 0) {
		text.resize(std::size_t(length));
		std::vsnprintf(text.data(), text.size() + 1, pattern, again);
	}
	va_end(again);

	uselocale(before);
	return text;
}

double toDouble(const char* text)
{
	return strtod_l(text, nullptr, getPlainLocale());
}

} // namespace engine::plainC
