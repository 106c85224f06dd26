// A text cut into its characters. The first byte alone says how long a character is; the last one ends with the text.
// A byte that can't begin a character counts as the first of six.
#pragma once

#include "util/Game.h"

class utf8_string {
public:
	explicit utf8_string(std::string_view text);

	int size() const { return int(starts_.size()) - 1; }
	/// The bytes of a character, valid as long as this object; "" outside.
	std::string_view operator[](int index) const;

	/// `count` characters from `first` on, or what there is of them.
	std::string substr(int first, int count) const;

private:
	std::string text_;
	std::vector<std::size_t> starts_; // of each character, and the end
};
