/*
 * Splits text without copying it: lines and words are views into the caller's characters, which
 * must outlive them. readLine cuts a line off as a reader of its own, so that reading words from
 * it can't run into the next line.
 */
#include "sound/config/TextReader.h"

#include <algorithm>
#include <charconv>

namespace ZORV {

namespace {

bool isBlank(char c)
{
	// Unsigned, so that bytes above 127 count as parts of words. A carriage return is a blank.
	return static_cast<unsigned char>(c) < '!';
}

char toLower(char c)
{
	return c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c;
}

} // namespace

bool TextReader::readLine(TextReader& line)
{
	if (rest_.empty())
		return false;
	const std::size_t end = std::min(rest_.find('\n'), rest_.size());
	line = TextReader(rest_.substr(0, end));
	// A last line without a line break has its end at the size, and one more would be too far.
	rest_.remove_prefix(std::min(end + 1, rest_.size()));
	return true;
}

std::string_view TextReader::peek()
{
	const auto begin = std::find_if_not(rest_.begin(), rest_.end(), isBlank);
	rest_.remove_prefix(std::size_t(begin - rest_.begin()));
	return rest_;
}

std::string_view TextReader::readWord()
{
	const std::string_view all = peek();
	const auto end = std::find_if(all.begin(), all.end(), isBlank);
	const std::string_view word = all.substr(0, std::size_t(end - all.begin()));
	rest_.remove_prefix(word.size());
	return word;
}

bool startsWith(std::string_view text, std::string_view start)
{
	return text.size() >= start.size() && std::equal(start.begin(), start.end(), text.begin(),
	                                                 [](char a, char b) { return toLower(a) == toLower(b); });
}

bool isSame(std::string_view a, std::string_view b)
{
	return a.size() == b.size() && startsWith(a, b);
}

int toInt(std::string_view word)
{
	int value = 0;
	// Leaves `value` at 0 when there is no number or it doesn't fit an int; "12ab" gives 12.
	std::from_chars(word.data(), word.data() + word.size(), value);
	return value;
}

} // namespace ZORV
