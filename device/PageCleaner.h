// Makes a page from outside fit to be set: only the elements and attributes that a page of text needs, nested properly
// and not too deep. Scripts, frames and forms go, their plain text stays. The page's setter trusts what it gets, and a
// broken or hostile page would otherwise take all memory or never end.
#pragma once

#include "device/StyleCleaner.h"

#include <string>
#include <string_view>
#include <vector>

namespace device {

class PageCleaner {
public:
	static std::string clean(std::string_view html);

	static constexpr int mostElements = 8000, deepest = 60;
	static constexpr std::size_t mostStyle = 60000;  // bytes of style sheets in one page
	static constexpr std::size_t mostText = 1000000; // bytes of the page
	static constexpr int mostWords = 100000;         // each takes a kilobyte or two; what comes after is left out

private:
	explicit PageCleaner(std::string_view html) : rest_(html.substr(0, mostText)) {}

	void run();
	void addText(std::string_view text);
	void addTag();
	void open(const std::string& name, std::string_view attributes);
	void close(const std::string& name);
	void closeLast();
	void addStyle();
	std::string_view takeUntil(std::string_view end);
	std::string_view takeTag();

	std::string_view rest_;
	std::string clean_;
	std::vector<std::string> open_;
	StyleCleaner styles_;
	std::size_t style_ = 0;
	int elements_ = 0, words_ = 0;
};

} // namespace device
