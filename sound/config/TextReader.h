// Walks through a configuration text word by word. Words are parted by blanks, which are all characters below "!".
#pragma once

#include <string_view>

namespace ZORV {

class TextReader {
public:
	explicit TextReader(std::string_view text) : rest_(text) {}

	/// The next line, without its end; false at the end of the text.
	bool readLine(TextReader& line);
	/// Empty at the end.
	std::string_view readWord();
	/// All from the next word on; doesn't move.
	std::string_view peek();

private:
	std::string_view rest_;
};

/// Without regard to case.
bool isSame(std::string_view a, std::string_view b);
bool startsWith(std::string_view text, std::string_view start);

/// The leading number, 0 for none.
int toInt(std::string_view word);

} // namespace ZORV
