// UTF-8 by the client's own rules. The end of a text ends its last character too, so a text cut inside a character is
// never read past its end: what is left of it counts as one character and decodes to 0xFFFF.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine::utf8 {

/// What ill-formed bytes decode to.
constexpr std::uint16_t illFormed = 0xFFFF;

/// The length in bytes of the character at `at`, by its first byte, never beyond the end. A stray byte counts as one.
std::size_t getCharacterLength(std::string_view text, std::size_t at);

/// The number of characters.
int count(std::string_view text);
/// The number of characters that lie wholly within the first `bytes`.
int countWithin(std::string_view text, std::size_t bytes);

/// The character at the start of the text as a 16-bit value; one beyond U+FFFF keeps its low 16 bits.
std::uint16_t decode(std::string_view character);
/// All characters as such values: no surrogate pairs.
std::vector<std::uint16_t> toUtf16(std::string_view text);

/// The length of the text in UTF-8, surrogate pairs joined; 0 when a surrogate stands alone.
std::size_t getSizeOfUtf16(const std::uint16_t* units, std::size_t count);
/// "" when a surrogate stands alone.
std::string fromUtf16(const std::uint16_t* units, std::size_t count);

/// The full code point, for drawing; 0xFFFD for what is none.
char32_t decodeFull(std::string_view character);

/// Writes a code point and answers its length, 1 to 6 bytes; 0 for 0x7FFFFFFF and above, which have none. With null for
/// `to` it only measures.
std::size_t encode(char32_t character, char* to);
void append(std::string& text, char32_t character);

/// At most `count` characters from character `first` on.
std::string cut(std::string_view text, int first, int count);

/// A code point that may stand in a text: no surrogate, no value set aside for other uses.
bool isValid(char32_t character);
bool isWhiteSpace(std::uint16_t character);

/// Removes the white space at the end.
void trimEnd(std::vector<std::uint16_t>& text);
/// The place of the last element that differs from the character, or -1.
int findLastNot(const std::vector<std::uint16_t>& text, std::uint16_t character);

} // namespace engine::utf8
