// Counts and converts UTF-8 by the client's own rules, which are those of engine/base/Utf8.h: a character becomes one
// 16-bit value, one beyond U+FFFF keeps its low 16 bits, ill-formed bytes become 0xFFFF.
//
// Texts end at their zero. A negative limit means no other end.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace zorv {

class UTF8Util {
public:
	using Unit = std::uint16_t;
	using WideString = std::vector<Unit>;

	/// The characters that lie wholly within the first `limit` bytes.
	static int strlenWithUTF8(const char* text, int limit = -1);

	/// That many values, and a 0.
	static std::unique_ptr<Unit[]> convertUTF8ToUTF16(const char* text, int limit = -1, int* count = nullptr);
	/// The first character's value.
	static Unit _convertUTF8CodeToU16Code(const char* character);

	/// Surrogate pairs are joined; none for an empty text, or one with a surrogate that stands alone.
	static std::unique_ptr<char[]> convertUTF16ToUTF8(const Unit* text, int limit = -1, int* unitsRead = nullptr,
	                                                  int* bytesWritten = nullptr);
	/// The size in UTF-8, or 0 when a surrogate stands alone.
	static int _getUtf16ByteSizeWithUTF8(const Unit* text, int limit = -1);
	/// Writes a code point, with null only measures it. The length is 0 for 0x7FFFFFFF and above, which have none.
	static int _convertUnicodeToUTF8(std::uint32_t character, char* buffer = nullptr);

	static bool isValidUnicode(std::uint32_t character);
	static bool isWhiteSpaceOfUnicode(Unit character);

	/// Removes the white space at the end.
	static void trimWideString(WideString* text);
	/// Removes everything from the place on; one outside removes nothing.
	static void _trimUTF8WithIndex(WideString* text, int index);
	/// The place of the last value that differs, or -1.
	static int findLastNotChar(const WideString& text, Unit character);

	static int wcslen(const Unit* text);
	static WideString createVectorWithUTF16String(const Unit* text);
};

} // namespace zorv
