/*
 * Converts between UTF-8, code points and 16-bit units, and counts and cuts text by characters.
 * Steps through UTF-8 go by the first byte alone, in getCharacterLength, while decodeWhole also
 * checks the bytes that follow; a character can thus be stepped over whole and still decode as
 * ill-formed. In the other direction, joinPairs turns surrogate pairs into code points and encode
 * turns those into bytes.
 */
#include "engine/base/Utf8.h"

#include <algorithm>

namespace engine::utf8 {

namespace {

/// How a character of each length begins: the marker in its first byte, and the first code point too large for it.
struct Form {
	unsigned char marker;
	char32_t end;
};
// `end` rises from entry to entry, so the first one that exceeds a code point gives its shortest
// form.
constexpr Form forms[] = {{0x00, 0x80},     {0xC0, 0x800},     {0xE0, 0x10000},
                          {0xF0, 0x200000}, {0xF8, 0x4000000}, {0xFC, 0x7FFFFFFF}};
constexpr char32_t none = 0xFFFFFFFF;

// A stray continuation byte, 0x80 to 0xBF, counts as one, as do 0xFE and 0xFF, so that a walk
// still moves on.
constexpr std::size_t getLength(unsigned char first)
{
	return first < 0xC0   ? 1
	       : first < 0xE0 ? 2
	       : first < 0xF0 ? 3
	       : first < 0xF8 ? 4
	       : first < 0xFC ? 5
	       : first < 0xFE ? 6
	                      : 1;
}

constexpr bool isContinuation(unsigned char byte)
{
	return (byte & 0xC0) == 0x80;
}

char32_t decodeWhole(std::string_view text)
{
	if (text.empty())
		return 0; // as the zero that ends a text
	const unsigned char first = text[0];
	const std::size_t length = getLength(first);
	if (isContinuation(first) || first >= 0xFE || length > text.size())
		return none;
	// Keeps the payload bits of the first byte. For length 3 the mask is 0x7F >> 3 = 0x0F, so E2
	// 82 AC gives 2, then 0x82, then 0x20AC.
	char32_t character = length == 1 ? first : first & (0x7F >> length);
	for (std::size_t i = 1; i < length; ++i) {
		if (!isContinuation(text[i]))
			return none;
		character = character << 6 | (text[i] & 0x3F);
	}
	return character;
}

bool isHighSurrogate(char32_t unit)
{
	return unit >= 0xD800 && unit < 0xDC00;
}

bool isLowSurrogate(char32_t unit)
{
	return unit >= 0xDC00 && unit < 0xE000;
}

/// Calls `use` with each code point; false, at once, when a surrogate stands alone.
template <class Use>
bool joinPairs(const std::uint16_t* units, std::size_t count, Use use)
{
	for (std::size_t i = 0; i < count; ++i) {
		char32_t character = units[i];
		// Each half carries ten bits: D83D DE00 gives 0x10000 + 0x3D * 0x400 + 0x200 = 0x1F600.
		// The index moves on past the low half.
		if (isHighSurrogate(character) && i + 1 < count && isLowSurrogate(units[i + 1]))
			character = 0x10000 + (character - 0xD800) * 0x400 + (units[++i] - 0xDC00);
		else if (isHighSurrogate(character) || isLowSurrogate(character))
			return false;
		use(character);
	}
	return true;
}

} // namespace

std::size_t getCharacterLength(std::string_view text, std::size_t at)
{
	return at < text.size() ? std::min(getLength(text[at]), text.size() - at) : 0;
}

int count(std::string_view text)
{
	return countWithin(text, text.size());
}

int countWithin(std::string_view text, std::size_t bytes)
{
	int characters = 0;
	for (std::size_t at = 0; at < text.size(); ++characters) {
		at += getCharacterLength(text, at);
		// A character that begins within `bytes` but ends beyond them isn't counted, as the break
		// skips the increment: "aé" with 2 bytes gives 1.
		if (at > bytes)
			break;
	}
	return characters;
}

std::uint16_t decode(std::string_view character)
{
	const char32_t whole = decodeWhole(character);
	return whole == none ? illFormed : std::uint16_t(whole);
}

std::vector<std::uint16_t> toUtf16(std::string_view text)
{
	std::vector<std::uint16_t> units;
	units.reserve(text.size());
	for (std::size_t at = 0; at < text.size(); at += getCharacterLength(text, at))
		units.push_back(decode(text.substr(at)));
	return units;
}

std::size_t getSizeOfUtf16(const std::uint16_t* units, std::size_t count)
{
	std::size_t size = 0;
	return joinPairs(units, count, [&](char32_t character) { size += encode(character, nullptr); }) ? size : 0;
}

std::string fromUtf16(const std::uint16_t* units, std::size_t count)
{
	std::string text;
	return joinPairs(units, count, [&](char32_t character) { append(text, character); }) ? text : std::string();
}

char32_t decodeFull(std::string_view character)
{
	constexpr char32_t replacement = 0xFFFD;
	const char32_t whole = decodeWhole(character);
	// `none` is above 0x10FFFF too, so ill-formed bytes also end here.
	return whole > 0x10FFFF || isHighSurrogate(whole) || isLowSurrogate(whole) ? replacement : whole;
}

std::size_t encode(char32_t character, char* to)
{
	std::size_t length = 1;
	for (const Form& form : forms) {
		if (character < form.end) {
			if (to) {
				// Fills from the last byte backwards, six bits at a time, until only the first
				// byte's bits are left: 0x20AC gives AC, 82, then E0 | 2 = E2.
				for (std::size_t i = length - 1; i > 0; --i, character >>= 6)
					to[i] = char(0x80 | (character & 0x3F));
				to[0] = char(form.marker | character);
			}
			return length;
		}
		++length;
	}
	return 0;
}

void append(std::string& text, char32_t character)
{
	char bytes[6];
	text.append(bytes, encode(character, bytes));
}

std::string cut(std::string_view text, int first, int count)
{
	std::size_t from = 0;
	// A `first` below 1 starts at the beginning; one past the end gives "".
	for (; first > 0 && from < text.size(); --first)
		from += getCharacterLength(text, from);
	std::size_t end = from;
	for (; count > 0 && end < text.size(); --count)
		end += getCharacterLength(text, end);
	return std::string(text.substr(from, end - from));
}

bool isValid(char32_t character)
{
	// The last test refuses the two top values of each plane, such as 0xFFFE and 0x1FFFF, by
	// masking out the lowest bit.
	return character < 0x110000 && !(character >= 0xD800 && character < 0xE000) &&
	       !(character >= 0xFDD0 && character <= 0xFDEF) && (character & 0xFFFE) != 0xFFFE;
}

bool isWhiteSpace(std::uint16_t character)
{
	switch (character) {
	case 0x20:
	case 0x85:
	case 0xA0:
	case 0x1680:
	case 0x2028:
	case 0x2029:
	case 0x202F:
	case 0x205F:
	case 0x3000:
		return true;
	default:
		return (character >= 0x09 && character <= 0x0D) || (character >= 0x2000 && character <= 0x200A);
	}
}

void trimEnd(std::vector<std::uint16_t>& text)
{
	while (!text.empty() && isWhiteSpace(text.back()))
		text.pop_back();
}

int findLastNot(const std::vector<std::uint16_t>& text, std::uint16_t character)
{
	int at = int(text.size()) - 1;
	while (at >= 0 && text[std::size_t(at)] == character)
		--at;
	return at;
}

} // namespace engine::utf8
