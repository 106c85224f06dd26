// Lets through only the CSS that pages of text need, within budgets. The page's setter would crash or never end on
// variables, long selectors, or a table's parts outside a table.
#pragma once

#include <string>
#include <string_view>

namespace device {

class StyleCleaner {
public:
	/// A style sheet. The sheets that one cleaner sees share its budgets.
	std::string cleanSheet(std::string_view sheet);
	/// What stands in a rule's braces, or in a "style" attribute.
	static std::string cleanDeclarations(std::string_view declarations);

private:
	std::string cleanRules(std::string_view& rest, bool isInMedia);
	std::string cleanSelectors(std::string_view selectors);
	bool admits(std::string_view selector);

	// Selectors still to be had, by what it costs to try one on an element.
	int plain_ = 400;  // "p.date"
	int nested_ = 100; // ".links a": once for each element around it
	int costly_ = 8;   // three parts, or a sibling
};

} // namespace device
