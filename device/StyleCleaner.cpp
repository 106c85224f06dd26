/*
 * Rebuilds CSS from the pieces it recognises and drops the rest. Comments go first; then
 * cleanRules cuts the sheet at braces and semicolons, sends the heads of rules to cleanSelectors
 * and their bodies to cleanDeclarations. The cutting is done by takeUntil, which shortens the view
 * it is given, so the callers share one position in the text. Selector budgets belong to the
 * object and shrink from sheet to sheet, while cleanDeclarations is static and has none.
 */
#include "device/StyleCleaner.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <cctype>

namespace device {

using engine::trim;

namespace {

constexpr std::size_t longestValue = 400, longestSelector = 100;

/// Each with the properties that begin with it and a hyphen.
constexpr std::string_view properties[] = {
    "background",  "border",     "clear",          "color",      "display",     "float",      "font",      "height",
    "line-height", "list-style", "margin",         "max-height", "max-width",   "min-height", "min-width", "overflow",
    "padding",     "text",       "vertical-align", "visibility", "white-space", "width",      "box-sizing"};
constexpr std::string_view displays[] = {"none", "block", "inline", "inline-block", "list-item"};
constexpr std::string_view functions[] = {"url", "rgb", "rgba"};
constexpr std::string_view states[] = {"link", "visited", "hover", "active"};

bool isAmong(std::string_view word, const auto& words)
{
	return std::ranges::find(words, word) != std::end(words);
}

std::string toLower(std::string_view text)
{
	std::string lower(text);
	std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return char(std::tolower(c)); });
	return lower;
}

/// Letters, digits, blanks and these signs.
bool hasOnly(std::string_view text, std::string_view signs)
{
	return std::ranges::all_of(text, [&](unsigned char c) {
		return std::isalnum(c) || std::isspace(c) || c >= 0x80 || signs.find(char(c)) != signs.npos;
	});
}

/// Up to the first of these signs, which is answered in `found` and taken too; 0 at the text's end.
std::string_view takeUntil(std::string_view& text, std::string_view signs, char* found = nullptr)
{
	const std::size_t length = std::min(text.find_first_of(signs), text.size());
	const std::string_view taken = text.substr(0, length);
	if (found)
		*found = length < text.size() ? text[length] : '\0';
	text.remove_prefix(std::min(length + 1, text.size()));
	return taken;
}

void skipBlock(std::string_view& text)
{
	// The opening brace has already been taken, hence depth 1. Text that ends early counts as a
	// closing brace and empties the view, so the loop ends either way.
	for (int depth = 1; depth > 0 && !text.empty();) {
		char brace = 0;
		takeUntil(text, "{}", &brace);
		depth += brace == '{' ? 1 : -1;
	}
}

std::string withoutComments(std::string_view text)
{
	std::string plain;
	for (std::size_t start; (start = text.find("/*")) != text.npos;) {
		// A space takes the comment's place, so that the words on both sides of it don't grow
		// together.
		plain.append(text.substr(0, start)) += ' ';
		const std::size_t end = text.find("*/", start + 2);
		text.remove_prefix(end == text.npos ? text.size() : end + 2);
	}
	return plain.append(text);
}

/// Nothing in it can open a comment, a block or a tag, nor leave a bracket or a quotation open.
bool isPlainValue(std::string_view value)
{
	if (value.size() > longestValue || !hasOnly(value, "#%.,()-+/'\":_?=&!~"))
		return false;
	if (std::ranges::count(value, '"') % 2 || std::ranges::count(value, '\'') % 2 ||
	    std::ranges::count(value, '(') != std::ranges::count(value, ')'))
		return false;
	// Looks at the word before each bracket: in "0 url(x)" that is "url". Where no blank or comma
	// precedes it, npos + 1 wraps to 0 and the word starts at the front.
	for (std::size_t at = 0; (at = value.find('(', at)) != value.npos; ++at) {
		const std::string_view before = value.substr(0, at);
		if (!isAmong(toLower(before.substr(before.find_last_of(" \t\r\n,") + 1)), functions))
			return false;
	}
	return true;
}

bool isKnown(std::string_view name)
{
	// "border" admits "border-left" but not "borderless", as a hyphen or the end must follow.
	return hasOnly(name, "-") && std::ranges::any_of(properties, [&](std::string_view known) {
		       return name.starts_with(known) && (name.size() == known.size() || name[known.size()] == '-');
	       });
}

} // namespace

std::string StyleCleaner::cleanDeclarations(std::string_view declarations)
{
	std::string clean;
	const std::string plain = withoutComments(declarations);
	for (std::string_view rest = plain; !rest.empty();) {
		// Quotations and brackets aren't heeded: a semicolon within "url(...)" cuts it in two, and
		// the first half is refused for its open bracket.
		std::string_view declaration = takeUntil(rest, ";");
		// Only the first colon parts name from value, so a web address in the value keeps its own.
		const std::string name = toLower(trim(takeUntil(declaration, ":")));
		const std::string_view value = trim(declaration);
		if (!isKnown(name) || value.empty() || !isPlainValue(value))
			continue;
		// "none !important" is judged by "none". "table-cell" and its like fall out here.
		if (name != "display" || isAmong(toLower(trim(value.substr(0, value.find('!')))), displays))
			clean.append(clean.empty() ? "" : ";").append(name).append(":").append(value);
	}
	return clean;
}

std::string StyleCleaner::cleanSheet(std::string_view sheet)
{
	// The views used below look into this string, which must outlive the walk.
	const std::string plain = withoutComments(sheet);
	std::string_view rest = plain;
	return cleanRules(rest, false);
}

std::string StyleCleaner::cleanRules(std::string_view& rest, bool isInMedia)
{
	std::string clean;
	while (!rest.empty()) {
		char end = 0;
		const std::string head(trim(takeUntil(rest, "{};", &end)));
		if (end == '}' && isInMedia)
			break;
		if (end == ';' && head.starts_with("@import ") && isPlainValue(head.substr(1))) {
			clean += head + ";";
		} else if (end != '{') {
			continue;
		} else if (head.starts_with("@media ") && !isInMedia && hasOnly(head.substr(1), "():,-.")) {
			clean += head + "{" + cleanRules(rest, true) + "}";
		} else if (const std::string selectors = cleanSelectors(head); selectors.empty()) {
			// "@keyframes" ends here too, since no selector may hold an "@"; its inner blocks are
			// skipped with it.
			skipBlock(rest);
		} else {
			clean += selectors + "{" + cleanDeclarations(takeUntil(rest, "}")) + "}";
		}
	}
	return clean;
}

std::string StyleCleaner::cleanSelectors(std::string_view selectors)
{
	std::string clean;
	while (!selectors.empty())
		if (const std::string_view selector = trim(takeUntil(selectors, ",")); admits(selector))
			clean.append(clean.empty() ? "" : ",").append(selector);
	return clean;
}

bool StyleCleaner::admits(std::string_view selector)
{
	if (selector.empty() || selector.size() > longestSelector || !hasOnly(selector, ".#-_>+:*"))
		return false;
	int parts = 0;
	for (std::string_view rest = selector; !rest.empty();) {
		std::string_view part = takeUntil(rest, " \t\r\n\f\v>+");
		parts += !part.empty();
		// What follows the first colon must be a known state; "a::before" leaves ":before", which
		// isn't one.
		if (takeUntil(part, ":"); !part.empty() && !isAmong(part, states))
			return false;
	}
	// A "+" weighs as a further part: "a + b" counts 2 + 1 = 3 and draws on costly_, as does "a b
	// c".
	const auto siblings = std::ranges::count(selector, '+');
	if (parts == 0 || parts + siblings > 3)
		return false;
	int& budget = parts + siblings == 3 ? costly_ : parts == 2 ? nested_ : plain_;
	// Taken from only while something is left, so a spent budget stays at 0 and later selectors of
	// that kind are dropped.
	return budget > 0 && budget--;
}

} // namespace device
