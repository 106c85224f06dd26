/*
 * Keeps each parsed layout file as a template and hands out clones of its widget tree. load finds
 * the template by path, brings back dropped sheet frames, reads the file anew when it is unknown
 * or its pictures are out of date, then clones the root and ties the file's animations to that
 * clone. getNeeds builds no widgets and only walks the JSON for names. Both go through parse,
 * whose check has to pass first, because the code after it reads members without testing their
 * types.
 */
#include "engine/ui/Layouts.h"

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/storage/JsonReader.h"
#include "engine/ui/LayoutAnimations.h"
#include "engine/ui/LayoutBuilder.h"

#include <rapidjson/error/en.h>

namespace engine::layouts {

namespace {

// 16 << 20 is 16 * 1,048,576 = 16,777,216 bytes. files::read gets it as its limit.
constexpr std::size_t mostBytes = 16 << 20;

/// Iterative, so that no nesting can exhaust the stack.
void parse(std::string_view json, rapidjson::Document& to, bool alsoUnknownWords, std::vector<std::string>& errors)
{
	const rapidjson::ParseResult result = json::parse(json, to);
	if (result.IsError()) {
		const auto line = 1 + std::count(json.begin(), json.begin() + std::ptrdiff_t(result.Offset()), '\n');
		errors.push_back("line " + std::to_string(line) + ": " + rapidjson::GetParseError_En(result.Code()));
	} else {
		// Replaces the list where the branch above adds to it, so whatever the caller had in it
		// doesn't count as a fault of a file that parses.
		errors = findFaults(to, alsoUnknownWords);
	}
}

/// A file as it was read, with the tree of which copies are made.
struct Template {
	// Pictures are looked for from the layout's own folder: "ui/shop/main.json" gives "ui/shop".
	explicit Template(std::string_view path) : pictures(std::string(path.substr(0, path.rfind('/')))) {}

	LayoutPictures pictures;
	std::vector<std::string> sheets; // full paths
	Ref<Widget> root;
	std::shared_ptr<const Animations> animations; // null when it has none

	/// Brings the sheets' frames back when they have been dropped.
	void addSheets() const
	{
		// A missing sheet is only a warning and the layout still loads without its frames.
		for (const std::string& sheet : sheets)
			if (files::exists(sheet))
				frames::addSheet(sheet);
			else
				log::writeOnce(LogLevel::warning, "no sheet %s", sheet.c_str());
	}
};

std::unique_ptr<Template> read(std::string_view path)
{
	const std::string name(path);
	const std::optional<std::string> bytes = files::read(path, mostBytes);
	if (!bytes) {
		LOG_WARNING("%s: %s", name.c_str(), files::exists(path) ? "can't be read, or is too large" : "no such layout");
		return nullptr;
	}
	rapidjson::Document file;
	std::vector<std::string> errors;
	parse(*bytes, file, false, errors);
	// All faults are collected, but just the first is logged, which keeps load's promise of one
	// line for each failure.
	if (!errors.empty()) {
		LOG_WARNING("%s: %s", name.c_str(), errors.front().c_str());
		return nullptr;
	}

	auto made = std::make_unique<Template>(path);
	if (file.HasMember("sheets"))
		for (const Json& sheet : file["sheets"].GetArray())
			made->sheets.push_back(made->pictures.getPath({sheet.GetString(), sheet.GetStringLength()}));
	// Has to come before the build, so that the sheets' frames are known by the time the widgets
	// are made.
	made->addSheets();
	made->root = LayoutBuilder(made->pictures).build(file["root"]);
	// An empty list counts as none: the pointer stays null and load doesn't call setActors.
	if (file.HasMember("animations") && !file["animations"].Empty())
		made->animations = std::make_shared<Animations>(file["animations"], *made->root);
	return made;
}

// With is_transparent here and std::equal_to<> in the map, find takes a string_view without
// building a std::string for each lookup.
struct Hash {
	using is_transparent = void;
	std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
using Templates = std::unordered_map<std::string, std::unique_ptr<Template>, Hash, std::equal_to<>>;

Templates& getTemplates()
{
	static auto* templates = new Templates; // never destroyed, like the textures that it holds
	return *templates;
}

} // namespace

Ref<Widget> load(std::string_view path)
{
	Templates& templates = getTemplates();
	auto found = templates.find(path);
	if (found != templates.end())
		found->second->addSheets();
	// Pictures arrive late, and the game puts others behind their names: what is loaded from then on shows them.
	if (found == templates.end() || !found->second->pictures.isStillRight()) {
		// A failed read stores nothing, so the next call for this path can try again.
		std::unique_ptr<Template> made = read(files::getFullPath(path));
		if (!made)
			return nullptr;
		// Replaces an outdated template. Trees loaded from it earlier are clones and don't hang on
		// it.
		found = templates.insert_or_assign(std::string(path), std::move(made)).first;
	}

	const Template& file = *found->second;
	Ref<Widget> copy = file.root->clone();
	// Animations go by the file name alone: "ui/shop/main.json" becomes "main.json". Without a
	// slash, rfind gives npos, npos + 1 is 0, and the whole path is the name.
	if (file.animations)
		setActors(path.substr(path.rfind('/') + 1), file.animations, *copy);
	return copy;
}

void purge()
{
	getTemplates().clear();
}

std::optional<Needs> getNeeds(std::string_view json, std::vector<std::string>& errors)
{
	rapidjson::Document file;
	// Unlike load, this asks for unknown words too, so a misspelt word that the game would read
	// over gives no result here.
	parse(json, file, true, errors);
	if (!errors.empty())
		return std::nullopt;

	Needs needs;
	// Leaves out empty names and repeated ones; the rest stay in the order in which they are first
	// met.
	const auto add = [](std::vector<std::string>& names, const Json& name) {
		std::string text(name.GetString(), name.GetStringLength());
		if (!text.empty() && std::find(names.begin(), names.end(), text) == names.end())
			names.push_back(std::move(text));
	};
	// A lambda can't name itself, so it is handed itself as `self`. The recursion counts on the
	// check in parse having refused trees that are nested too deeply.
	const auto collect = [&](const auto& self, const Json& node) -> void {
		// Dereferenced without a test: a kind that findKind doesn't know must have been reported
		// by parse before.
		const Kind kind = *findKind(node["kind"].GetString());
		for (const auto& member : node.GetObject()) {
			const std::string_view name = member.name.GetString();
			const Word* word = findWord(name, kind);
			if (word && (word->type == Word::Type::picture || word->type == Word::Type::pictureFile))
				add(needs.pictures, member.value);
			else if (name == "font")
				add(needs.fonts, member.value);
			else if (name == "children")
				for (const Json& child : member.value.GetArray())
					self(self, child);
		}
	};
	collect(collect, file["root"]);
	// Names stay as the file writes them, whereas read turns them into full paths.
	if (file.HasMember("sheets"))
		for (const Json& sheet : file["sheets"].GetArray())
			add(needs.sheets, sheet);
	return needs;
}

} // namespace engine::layouts
