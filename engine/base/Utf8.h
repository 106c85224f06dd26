// UTF-8 by the client's own rules. The end of a text ends its last character too, so a text cut inside a character is
// never read past its end: what is left of it counts as one character and decodes to 0xFFFF.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine::utf8 {

/// The length in bytes of the character at `at`, by its first byte, never beyond the end. A stray byte counts as one.
std::size_t getCharacterLength(std::string_view text, std::size_t at);

/// The number of characters.
int count(std::string_view text);

/// The character at the start of the text as a 16-bit value; one beyond U+FFFF keeps its low 16 bits.
std::uint16_t decode(std::string_view character);
std::vector<std::uint16_t> toUtf16(std::string_view text);
std::string fromUtf16(const std::uint16_t* units, std::size_t count);

/// The full code point, for drawing; 0xFFFD for what is none.
char32_t decodeFull(std::string_view character);
void append(std::string& text, char32_t character);

/// At most `count` characters from character `first` on.
std::string cut(std::string_view text, int first, int count);

} // namespace engine::utf8
