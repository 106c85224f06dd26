/*
 * Rewrites HTML from left to right into a new string that holds only listed elements and
 * attributes. Text and tags are taken in turn off the front of what is left. Open elements stand
 * on a stack, and their end tags are written from it when an element is closed, when a new one
 * ends it, or when the input is used up. The counts of elements, words and style bytes run through
 * the whole page and limit what is written.
 */
#include "device/PageCleaner.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

namespace device {

namespace {

using Names = std::unordered_set<std::string_view>;

const Names elements = {
    "html",  "head",   "body",    "style",   "link",   "base",   "div",    "p",       "span",       "a",
    "b",     "strong", "i",       "em",      "u",      "s",      "strike", "del",     "small",      "big",
    "sub",   "sup",    "br",      "hr",      "h1",     "h2",     "h3",     "h4",      "h5",         "h6",
    "ul",    "ol",     "li",      "dl",      "dt",     "dd",     "table",  "caption", "thead",      "tbody",
    "tfoot", "tr",     "td",      "th",      "img",    "center", "font",   "pre",     "blockquote", "code",
    "nav",   "main",   "section", "article", "header", "footer", "figure", "aside",   "figcaption", "button",
    "label", "mark",   "details", "summary", "address"};
// These have no end tag, so open() doesn't put them on the stack.
const Names empty = {"br", "hr", "img", "link", "base"};
// Dropped with what stands within them. An element in neither this list nor `elements` loses only
// its tags.
const Names withoutText = {"script", "title", "iframe", "object", "textarea", "select", "svg", "template"};
const Names attributes = {"id",      "name",    "class",   "style",  "href",        "src",         "width", "height",
                          "align",   "valign",  "bgcolor", "border", "cellpadding", "cellspacing", "rel",   "type",
                          "colspan", "rowspan", "color",   "size",   "start",       "media",       "lang"};
/// Attributes that set the page's work, with their least and most.
const std::unordered_map<std::string_view, std::pair<int, int>> numbers = {
    {"colspan", {1, 20}}, {"rowspan", {1, 20}}, {"start", {0, 9999}}};
const Names blocks = {"p",  "div", "ul", "ol",  "dl", "table",   "h1",      "h2",     "h3",     "h4",
                      "h5", "h6",  "hr", "pre", "li", "section", "article", "header", "footer", "blockquote"};

/// Elements whose end may be left out: those that end when another one begins.
bool ends(std::string_view last, std::string_view next)
{
	// open() asks again for each new last element, so one tag can end several: with "tr" and "td"
	// open, another "tr" ends the "td" and then the first "tr".
	static const Names parts = {"thead", "tbody", "tfoot"}, notInParagraphs = {"td", "th", "tr", "dt", "dd"};
	if (last == "p")
		return blocks.contains(next) || notInParagraphs.contains(next);
	if (last == "li")
		return next == "li";
	if (last == "dt" || last == "dd")
		return next == "dt" || next == "dd";
	if (last == "td" || last == "th")
		return next == "td" || next == "th" || next == "tr" || parts.contains(next);
	if (last == "tr")
		return next == "tr" || parts.contains(next);
	return parts.contains(last) && parts.contains(next);
}

constexpr std::size_t longestValue = 2000; // of an attribute
// The "/" counts as a blank, so that "<br/>" gives the name "br".
constexpr std::string_view blanks = " \t\r\n\f/";

char toLower(char c)
{
	// Only ASCII letters change, whatever the locale; the bytes of other UTF-8 letters stay whole.
	return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c;
}

std::string takeName(std::string_view& text, std::string_view ends)
{
	// The sign that ended the name stays in `text` for the caller. The name is empty when `text`
	// begins with such a sign.
	const std::size_t length = std::min(text.find_first_of(ends), text.size());
	std::string name(text.substr(0, length));
	std::transform(name.begin(), name.end(), name.begin(), toLower);
	text.remove_prefix(length);
	return name;
}

void skip(std::string_view& text, std::string_view characters)
{
	text.remove_prefix(std::min(text.find_first_not_of(characters), text.size()));
}

/// The value behind a "=", with or without quotes.
std::string_view takeValue(std::string_view& text)
{
	skip(text, " \t\r\n\f");
	if (!text.starts_with('='))
		return {};
	text.remove_prefix(1);
	skip(text, " \t\r\n\f");
	const char quote = text.empty() ? ' ' : text.front();
	const bool isQuoted = quote == '"' || quote == '\'';
	if (isQuoted)
		text.remove_prefix(1);
	const std::size_t length = std::min(isQuoted ? text.find(quote) : text.find_first_of(" \t\r\n\f"), text.size());
	const std::string_view value = text.substr(0, length);
	// isQuoted adds one for the closing quote; min covers a quote that never closes, whose value
	// is all that is left.
	text.remove_prefix(std::min(length + isQuoted, text.size()));
	return value;
}

} // namespace

std::string PageCleaner::clean(std::string_view html)
{
	PageCleaner cleaner(html);
	cleaner.run();
	return std::move(cleaner.clean_);
}

void PageCleaner::run()
{
	// Each turn shortens rest_, since addTag() takes at least the "<"; so the loop ends on any
	// input.
	while (!rest_.empty()) {
		const std::size_t tag = std::min(rest_.find('<'), rest_.size());
		addText(rest_.substr(0, tag));
		rest_.remove_prefix(tag);
		if (!rest_.empty())
			addTag();
	}
	while (!open_.empty())
		closeLast();
}

void PageCleaner::addText(std::string_view text)
{
	for (const char c : text) {
		const auto byte = static_cast<unsigned char>(c);
		// "a b" adds one. A Japanese letter of three bytes also adds one, as only its first byte
		// is 0xE0 or more.
		words_ += byte <= ' ' || byte == '&' || byte >= 0xE0; // a blank, any letter as its number, or a Japanese one
		if (c != '\0' && words_ <= mostWords)
			clean_ += c;
	}
}

/// What lies before `end`, in small letters; all that is left when it doesn't come. Both are taken.
std::string_view PageCleaner::takeUntil(std::string_view end)
{
	const auto found = std::search(rest_.begin(), rest_.end(), end.begin(), end.end(),
	                               [](char c, char wanted) { return toLower(c) == wanted; });
	const auto length = std::size_t(found - rest_.begin());
	const std::string_view taken = rest_.substr(0, length);
	rest_.remove_prefix(std::min(length + end.size(), rest_.size()));
	return taken;
}

/// Up to the ">" that isn't within quotes.
std::string_view PageCleaner::takeTag()
{
	// A quote counts only behind "=" or a blank, so the apostrophe in title=it's doesn't hide the
	// ">" that ends the tag.
	char quote = 0;
	std::size_t length = 0;
	for (; length < rest_.size() && (quote || rest_[length] != '>'); ++length) {
		const char c = rest_[length];
		if (quote)
			quote = c == quote ? 0 : quote;
		else if ((c == '"' || c == '\'') && length > 0 &&
		         std::string_view("= \t\n").find(rest_[length - 1]) != std::string_view::npos)
			quote = c;
	}
	const std::string_view taken = rest_.substr(0, length);
	rest_.remove_prefix(std::min(length + 1, rest_.size()));
	return taken;
}

void PageCleaner::addTag()
{
	rest_.remove_prefix(1);
	if (rest_.starts_with("!--")) {
		takeUntil("-->");
		return;
	}
	const bool isEnd = rest_.starts_with('/');
	// isEnd serves as an offset of 0 or 1, to look at the first letter behind "<" or "</".
	const char first = rest_.size() > isEnd ? toLower(rest_[isEnd]) : ' ';
	// No name follows. Declarations such as "<!DOCTYPE html>" are dropped, while the "<" of "a <
	// b" is written as text and the rest is left to run().
	if (first < 'a' || first > 'z') {
		if (rest_.starts_with('!') || rest_.starts_with('?') || isEnd)
			takeUntil(">");
		else
			clean_ += "&lt;";
		return;
	}

	std::string_view tag = takeTag();
	tag.remove_prefix(isEnd);
	const std::string name = takeName(tag, blanks);
	if (isEnd)
		close(name);
	else if (withoutText.contains(name)) {
		// The first call stops right behind the name, the second takes what is left of the end
		// tag.
		takeUntil("</" + name);
		takeUntil(">");
	} else if (elements.contains(name))
		open(name, tag);
}

void PageCleaner::open(const std::string& name, std::string_view tag)
{
	// Comes before the limits are looked at, since closing makes the stack shorter and may make
	// room for the new element.
	while (!open_.empty() && ends(open_.back(), name))
		closeLast();
	// With 60 elements open, a further "b" gets no tag and isn't put on the stack, but its words
	// are still written.
	if (elements_ >= mostElements || int(open_.size()) >= deepest) {
		if (name == "style")
			takeUntil("</style");
		return;
	}
	++elements_;

	clean_.append("<").append(name);
	// The name may be empty, as before a lone "="; takeValue() then takes that sign, so each turn
	// shortens `tag`.
	for (skip(tag, blanks); !tag.empty(); skip(tag, blanks)) {
		const std::string attribute = takeName(tag, " \t\r\n\f/=");
		std::string_view value = takeValue(tag);
		if (!attributes.contains(attribute))
			continue;
		// Owns the text that `value` points to after a change, so it has to live until the value
		// is written.
		std::string changed;
		if (const auto number = numbers.find(attribute); number != numbers.end()) {
			const auto [least, most] = number->second;
			// A rowspan of 500 is written as 20, a colspan of 0 as 1.
			value = changed = std::to_string(std::clamp(engine::parseInt(value), least, most));
		} else if (attribute == "style") {
			value = changed = StyleCleaner::cleanDeclarations(value.substr(0, longestValue));
		}
		clean_.append(" ").append(attribute).append("=\"");
		// The value is written within double quotes, and one that came in single quotes may hold a
		// double quote, which would end it too early.
		for (const char c : value.substr(0, longestValue))
			if (c == '"')
				clean_ += "&quot;";
			else if (c == '&' && attribute == "style") // it could spell what the cleaner has refused
				clean_ += "&amp;";
			else if (c != '\0')
				clean_ += c;
		clean_ += '"';
	}
	clean_ += '>';

	// addStyle() takes the sheet whole and writes the end tag itself, so "style" doesn't go on the
	// stack.
	if (name == "style")
		addStyle();
	else if (!empty.contains(name))
		open_.push_back(name);
}

void PageCleaner::addStyle()
{
	const std::string_view style = takeUntil("</style");
	takeUntil(">");
	// A sheet that would pass the limit is left out whole, and a smaller one behind it may still
	// fit: after 50000 bytes, one of 20000 is dropped and one of 10000 kept.
	if (style_ + style.size() <= mostStyle) {
		style_ += style.size();
		clean_ += styles_.cleanSheet(style);
	}
	clean_ += "</style>";
}

void PageCleaner::close(const std::string& name)
{
	// What was opened outside a table's cell isn't closed within.
	static const Names tableParts = {"table", "caption", "thead", "tbody", "tfoot", "tr", "td", "th", "body", "html"};
	for (auto each = open_.rbegin(); each != open_.rend(); ++each) {
		if (*each == name) {
			// With html, body, div and b open, "</div>" is found at the second step from the end:
			// kept is 3 - 1 = 2, so b and then div are closed.
			const std::size_t kept = std::size_t(open_.rend() - each) - 1;
			while (open_.size() > kept)
				closeLast();
			return;
		}
		if ((*each == "td" || *each == "th") && !tableParts.contains(name))
			return;
	}
}

void PageCleaner::closeLast()
{
	// The stack must not be empty; each caller sees to that.
	clean_.append("</").append(open_.back()).append(">");
	open_.pop_back();
}

} // namespace device
