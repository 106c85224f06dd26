#include "util/UTF8Util.h"

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"

#include <cstring>

namespace zorv {

namespace utf8 = engine::utf8;

namespace {

bool isGiven(const void* text)
{
	if (!text)
		LOG_WARNING("Illigal Argument, str is NULL");
	return text;
}

/// The text up to its zero, or to the limit.
std::string_view getBytes(const char* text, int limit)
{
	return text ? std::string_view(text, limit < 0 ? std::strlen(text) : ::strnlen(text, std::size_t(limit))) : "";
}

/// The units up to the 0, or to the limit.
std::size_t getUnitCount(const UTF8Util::Unit* text, int limit)
{
	std::size_t count = 0;
	while ((limit < 0 || count < std::size_t(limit)) && text[count])
		++count;
	return count;
}

/// A character's length by its first byte alone.
std::size_t getFullLength(char first)
{
	const char bytes[6] = {first};
	return utf8::getCharacterLength({bytes, sizeof bytes}, 0);
}

} // namespace

int UTF8Util::strlenWithUTF8(const char* text, int limit)
{
	const std::string_view bytes = getBytes(text, limit);
	if (limit < 0 || bytes.size() < std::size_t(limit))
		return utf8::count(bytes);

	// The limit may cut a character that goes on behind it; that one doesn't count.
	int count = 0;
	for (std::size_t at = 0; at < bytes.size() && at + getFullLength(bytes[at]) <= bytes.size(); ++count)
		at += getFullLength(bytes[at]);
	return count;
}

std::unique_ptr<UTF8Util::Unit[]> UTF8Util::convertUTF8ToUTF16(const char* text, int limit, int* count)
{
	const int characters = strlenWithUTF8(text, limit);
	std::unique_ptr<Unit[]> units(new Unit[std::size_t(characters) + 1]());
	std::string_view rest = getBytes(text, limit);
	for (int i = 0; i < characters; ++i) {
		units[std::size_t(i)] = utf8::decode(rest);
		rest.remove_prefix(utf8::getCharacterLength(rest, 0));
	}
	if (count)
		*count = characters;
	return units;
}

UTF8Util::Unit UTF8Util::_convertUTF8CodeToU16Code(const char* character)
{
	return isGiven(character) ? utf8::decode(getBytes(character, 6)) : utf8::illFormed;
}

std::unique_ptr<char[]> UTF8Util::convertUTF16ToUTF8(const Unit* text, int limit, int* unitsRead, int* bytesWritten)
{
	if (!isGiven(text) || _getUtf16ByteSizeWithUTF8(text, limit) == 0)
		return nullptr;
	const std::size_t units = getUnitCount(text, limit);
	const std::string bytes = utf8::fromUtf16(text, units);
	std::unique_ptr<char[]> result(new char[bytes.size() + 1]());
	bytes.copy(result.get(), bytes.size());
	if (unitsRead)
		*unitsRead = int(units);
	if (bytesWritten)
		*bytesWritten = int(bytes.size());
	return result;
}

int UTF8Util::_getUtf16ByteSizeWithUTF8(const Unit* text, int limit)
{
	const std::size_t units = text ? getUnitCount(text, limit) : 0;
	const std::size_t size = units > 0 ? utf8::getSizeOfUtf16(text, units) : 0;
	if (units > 0 && size == 0)
		LOG_WARNING("Illigal Argument, str is not utf16!");
	return int(size);
}

int UTF8Util::_convertUnicodeToUTF8(std::uint32_t character, char* buffer)
{
	return int(utf8::encode(character, buffer));
}

bool UTF8Util::isValidUnicode(std::uint32_t character)
{
	return utf8::isValid(character);
}

bool UTF8Util::isWhiteSpaceOfUnicode(Unit character)
{
	return utf8::isWhiteSpace(character);
}

void UTF8Util::trimWideString(WideString* text)
{
	if (isGiven(text))
		utf8::trimEnd(*text);
}

void UTF8Util::_trimUTF8WithIndex(WideString* text, int index)
{
	if (isGiven(text) && index >= 0 && std::size_t(index) < text->size())
		text->resize(std::size_t(index));
}

int UTF8Util::findLastNotChar(const WideString& text, Unit character)
{
	return utf8::findLastNot(text, character);
}

int UTF8Util::wcslen(const Unit* text)
{
	return isGiven(text) ? int(getUnitCount(text, -1)) : 0;
}

UTF8Util::WideString UTF8Util::createVectorWithUTF16String(const Unit* text)
{
	return isGiven(text) ? WideString(text, text + getUnitCount(text, -1)) : WideString();
}

} // namespace zorv
