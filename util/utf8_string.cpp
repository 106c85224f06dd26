#include "util/utf8_string.h"

namespace {

std::size_t getLength(unsigned char first)
{
	if (first < 0x80)
		return 1;
	if (first >= 0xC0 && first <= 0xFB)
		return first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF8 ? 4 : 5;
	return 6;
}

} // namespace

utf8_string::utf8_string(std::string_view text) : text_(text)
{
	starts_.reserve(text.size() + 1);
	for (std::size_t at = 0; at < text.size(); at += getLength(static_cast<unsigned char>(text[at])))
		starts_.push_back(at);
	starts_.push_back(text.size());
}

std::string_view utf8_string::operator[](int index) const
{
	if (index < 0 || index >= size())
		return {};
	const std::size_t place = std::size_t(index);
	return std::string_view(text_).substr(starts_[place], starts_[place + 1] - starts_[place]);
}

std::string utf8_string::substr(int first, int count) const
{
	first = std::clamp(first, 0, size());
	count = std::clamp(count, 0, size() - first);
	const std::size_t from = starts_[std::size_t(first)];
	return text_.substr(from, starts_[std::size_t(first + count)] - from);
}
