/*
 * Draws SVG sources into pictures with a shared set of colours, parts and warlords. The
 * constructor reads the colours first, because the shared parts already use them, and joins the
 * parts into one piece of SVG. draw() then checks a source's references, fills in colours and
 * figures, inserts the shared parts and hands the result to librsvg. openFonts() sets the fonts
 * for the whole process and so belongs before any drawing with text.
 */
#include "content/maker/Look.h"

#include "content/maker/warlords/Card.h"

#include "engine/base/Strings.h"

#include <cmath>
#include <fontconfig/fontconfig.h>
#include <librsvg/rsvg.h>
#include <sstream>

namespace content {

namespace {

bool isNamePart(char c)
{
	// The cast matters: isalnum() is undefined for negative values, which bytes of UTF-8 text can
	// have as plain char.
	return std::isalnum((unsigned char)c) || c == '_';
}

// `line` is the number of the text's first line; the newlines before `at` are added to it.
std::string getPlace(const std::string& path, std::string_view text, std::size_t at, int line)
{
	return path + ":" + std::to_string(line + std::count(text.begin(), text.begin() + std::ptrdiff_t(at), '\n')) + ": ";
}

/// Where the content of the root element begins.
std::size_t findInside(std::string_view svg, const std::string& path)
{
	// quote holds the mark that opened an attribute's value, or 0 outside of one, so that a '>'
	// inside a value doesn't end the tag. Without "<svg" the loop doesn't run at all.
	std::size_t at = svg.find("<svg");
	char quote = 0;
	for (; at < svg.size(); ++at)
		if (quote)
			quote = svg[at] == quote ? 0 : quote;
		else if (svg[at] == '"' || svg[at] == '\'')
			quote = svg[at];
		else if (svg[at] == '>')
			return at + 1;
	throw Failure(path + ":1: no <svg> element");
}

std::set<std::string, std::less<>> getIds(std::string_view svg)
{
	constexpr std::string_view sign = "id=";
	std::set<std::string, std::less<>> ids;
	for (std::size_t at = 0; (at = svg.find(sign, at)) != std::string_view::npos;) {
		// Steps over the opening quote too; svg[at - 1] is then that quote, and the name ends at
		// the next one of its kind. Both id="leaf" and id='leaf' give leaf.
		at += sign.size() + 1;
		ids.emplace(svg.substr(at, svg.find(svg[at - 1], at) - at));
	}
	return ids;
}

// The package is only for the message when the font is missing.
struct SystemFont {
	const char *name, *package;
};
constexpr SystemFont systemFonts[] = {
    {"Reggae One", "fonts-reggae"},
    {"Noto Sans CJK JP:bold", "fonts-noto-cjk"},
};

/// How letters are drawn, and who stands in for a missing one.
constexpr const char* fontSettings = R"(<fontconfig>
	<match target="pattern"><edit name="family" mode="append_last"><string>Noto Sans CJK JP</string></edit></match>
	<match target="font"><edit name="hintstyle" mode="assign"><const>hintslight</const></edit></match>
</fontconfig>)";

} // namespace

void openFonts(const fs::path& folder)
{
	// Found with the system's settings, used without them: those change from one machine to the next. So does the
	// language, by which some letters are drawn.
	setenv("LC_ALL", "ja_JP.UTF-8", 1);
	FcConfig* const own = FcConfigCreate();
	FcConfigParseAndLoadFromMemory(own, reinterpret_cast<const FcChar8*>(fontSettings), FcTrue);
	if (const fs::path text = folder / "text.otf";
	    !FcConfigAppFontAddFile(own, reinterpret_cast<const FcChar8*>(text.c_str())))
		throw Failure(text.string() + ": no font");
	for (const SystemFont& font : systemFonts) {
		FcPattern* const pattern = FcNameParse(reinterpret_cast<const FcChar8*>(font.name));
		FcObjectSet* const wanted = FcObjectSetBuild(FC_FILE, nullptr);
		// A null configuration means the current one, which is still the system's: own takes its
		// place only at the end, after all fonts are found.
		FcFontSet* const found = FcFontList(nullptr, pattern, wanted);
		FcChar8* file = nullptr;
		const bool isThere = found->nfont > 0 &&
		                     FcPatternGetString(found->fonts[0], FC_FILE, 0, &file) == FcResultMatch &&
		                     FcConfigAppFontAddFile(own, file);
		// file points into found, so the set may go only after the font has been added.
		FcFontSetDestroy(found);
		FcObjectSetDestroy(wanted);
		FcPatternDestroy(pattern);
		if (!isThere)
			throw Failure(std::string("The font '") + font.name + "' is missing (Debian's " + font.package + ")");
	}
	FcConfigSetCurrent(own);
	FcConfigDestroy(own); // it's counted
}

Look::Look(const fs::path& folder, std::vector<Person> people) : people_(std::move(people))
{
	const std::string colorFile = (folder / "colors.txt").string();
	std::istringstream lines(read(colorFile));
	int number = 0;
	for (std::string line; std::getline(lines, line);) {
		++number;
		std::istringstream words(line);
		std::string name, value;
		// Skips empty lines and those that begin with '-'.
		if (!(words >> name) || name[0] == '-')
			continue;
		if (!(words >> value) || value[0] != '#')
			throw Failure(colorFile + ":" + std::to_string(number) + ": a colour is a name and a value like #c33a26");
		colors_[name] = value;
	}
	// Sorted, because a directory is listed in no fixed order, and the order of the files decides
	// that of the parts.
	std::set<fs::path> files;
	for (const auto& entry : fs::directory_iterator(folder))
		if (entry.path().extension() == ".svg")
			files.insert(entry.path());
	for (const fs::path& file : files) {
		const std::string svg = fillColors(read(file), file.string());
		// Keeps only what is inside the root element: the parts go into another document, which
		// has its own.
		const std::size_t from = findInside(svg, file.string());
		parts_ += svg.substr(from, svg.rfind("</svg>") - from);
	}
	// On one line, so that messages about a source name its own lines.
	std::replace(parts_.begin(), parts_.end(), '\n', ' ');
	// Needs all parts joined; checkUses() looks names up here.
	partNames_ = getIds(parts_);
}

const std::string& Look::getColor(const std::string& name) const
{
	auto color = colors_.find(name);
	if (color == colors_.end())
		throw Failure("look/colors.txt: no colour '" + name + "'");
	return color->second;
}

// A name reaches from '$' to the first character that is no letter, digit or underscore: "$red;"
// looks up red and keeps the semicolon. Layout lines come one at a time with their own number, so
// that a message still names the right line.
std::string Look::fillColors(std::string_view text, const std::string& path, int line) const
{
	std::string filled;
	for (std::size_t at = 0; at < text.size();) {
		const std::size_t sign = text.find('$', at);
		// Without another '$' this takes all the rest, as substr() stops at the end of the text.
		filled += text.substr(at, sign - at);
		if (sign == std::string_view::npos)
			break;
		std::size_t end = sign + 1;
		while (end < text.size() && isNamePart(text[end]))
			++end;
		auto color = colors_.find(text.substr(sign + 1, end - sign - 1));
		if (color == colors_.end())
			throw Failure(getPlace(path, text, sign, line) + "no colour '" +
			              std::string(text.substr(sign, end - sign)) + "'");
		filled += color->second;
		at = end;
	}
	return filled;
}

std::string Look::fillFigures(std::string svg, const std::string& path) const
{
	const std::string sign = "\"" + std::string(figureSign);
	for (std::size_t at; (at = svg.find(sign)) != std::string::npos;) {
		const int id = engine::parseInt(std::string_view(svg).substr(at + sign.size(), 12));
		auto person = std::find_if(people_.begin(), people_.end(), [&](const Person& one) { return one.id == id; });
		if (person == people_.end())
			throw Failure(getPlace(path, svg, at, 1) + "no warlord " + std::to_string(id));
		const std::string png = drawWideFigure(*person).toPng();
		// GLib's text has no line breaks, so the places of later messages stay right. The value is
		// replaced together with both quotes, which lets more attributes follow it. The text is
		// GLib's and is freed after it has been copied.
		gchar* text = g_base64_encode(reinterpret_cast<const guchar*>(png.data()), png.size());
		// The element's size is a card's; flags and wings reach out of it on both sides.
		svg.replace(at, svg.find('"', at + 1) + 1 - at,
		            "\"data:image/png;base64," + std::string(text) +
		                "\" preserveAspectRatio=\"xMidYMid slice\" style=\"overflow:visible\"");
		g_free(text);
	}
	return svg;
}

void Look::checkUses(std::string_view svg, const std::string& path) const
{
	const std::set<std::string, std::less<>> own = getIds(svg);
	for (std::size_t at = 0; (at = svg.find('#', at)) != std::string_view::npos; ++at) {
		const std::string_view before = svg.substr(0, at);
		// Only a '#' behind href= or url( is a reference; a colour such as #c33a26 is passed over.
		// From "url(#shade)" comes the name shade.
		if (!before.ends_with("href=\"") && !before.ends_with("href='") && !before.ends_with("url("))
			continue;
		const std::string_view name = svg.substr(at + 1, svg.find_first_of("\"')", at) - at - 1);
		if (!own.contains(name) && !partNames_.contains(name))
			throw Failure(getPlace(path, svg, at, 1) + "no part '#" + std::string(name) + "'");
	}
}

Picture Look::draw(std::string_view source, const std::string& path, double scale) const
{
	// Looks at the source as it was written: after the shared parts are inserted, every id of
	// theirs would count as the source's own.
	checkUses(source, path);
	std::string svg = fillFigures(fillColors(source, path), path);
	for (const std::string sign : {"・", "…"}) // which the brush draws as wedges
		svg = engine::replaceAll(svg, sign, "<tspan style=\"font-family:'Noto Sans CJK JP'\">" + sign + "</tspan>");
	svg.insert(findInside(svg, path), parts_);
	GError* error = nullptr;
	// The handle is released on each way out, also when a failure is thrown below.
	std::unique_ptr<RsvgHandle, void (*)(gpointer)> handle(
	    rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error), g_object_unref);
	if (!handle) {
		const std::string message = error->message;
		g_error_free(error);
		throw Failure(path + ": " + message);
	}
	double width = 0, height = 0;
	// No size in pixels can be had from a width or height in percent, for example.
	if (!rsvg_handle_get_intrinsic_size_in_pixels(handle.get(), &width, &height) || width < 1 || height < 1)
		throw Failure(path + ":1: the <svg> element needs width and height");
	// The size is rounded to whole pixels and the document is drawn into that rounded size: 101
	// wide at a scale of 1.5 is 151.5 and becomes 152.
	Picture picture(int(std::lround(width * scale)), int(std::lround(height * scale)));
	const RsvgRectangle whole{0, 0, double(picture.getWidth()), double(picture.getHeight())};
	if (!rsvg_handle_render_document(handle.get(), picture.getPen(), &whole, &error)) {
		const std::string message = error->message;
		g_error_free(error);
		throw Failure(path + ": " + message);
	}
	return picture;
}

} // namespace content
