/*
 * Holds the words of a layout in two tables, one for widgets and one for the keys of animations,
 * and checks a layout's JSON against them. findFaults() walks from the root through the children
 * and then through the animations. Each member is looked up with findWord() or findKeyWord() and
 * tested by fits(), and describe() says what would have been right. The walk shares one place and
 * one list of faults, and goes on after a fault where it can. getChoice() and toColor() turn texts
 * into values; toColor() relies on a text that fits() has accepted.
 */
#include "engine/ui/LayoutWords.h"

#include "engine/base/Strings.h"

#include <array>

namespace engine::layouts {

namespace {

using Type = Word::Type;

// The order is that of Kind, because findKind() casts the index to it. A new kind must stand at
// the same place in both.
constexpr std::string_view kindNames[] = {"panel", "button", "image",  "text",  "digits",
                                          "bar",   "check",  "scroll", "field", "slider"};

// One bit for each kind, so that a word can name all its kinds in one number: kinds 0 and 7 give 1
// + 128 = 129.
template <class... Kinds>
constexpr unsigned of(Kinds... kinds)
{
	return ((1u << int(kinds)) | ...);
}
constexpr unsigned all = ~0u;
constexpr unsigned holders = of(Kind::panel, Kind::scroll), texts = of(Kind::text, Kind::field);

// Each entry gives name, type, kinds, then the least and the most value, then the choices. "kind"
// and "children" are left out on purpose of the look-up: Check handles them itself, and the source
// form refuses them as words.
constexpr Word words[] = {
    {"name", Type::text, all},
    {"tag", Type::whole, all, -2e9f, 2e9f},
    {"at", Type::pair, all},
    {"size", Type::size, all},
    {"anchor", Type::pair, all},
    {"z", Type::whole, all},
    {"scale", Type::scale, all},
    {"rotation", Type::number, all},
    {"color", Type::color, all},
    {"opacity", Type::whole, all, 0, 255},
    {"cascade", Type::truth, all},
    {"visible", Type::truth, all},
    {"enabled", Type::truth, all},
    {"bright", Type::truth, all},
    {"touchable", Type::truth, all},

    {"nineSlice", Type::rect, holders | of(Kind::button, Kind::image, Kind::bar)},
    {"picture", Type::picture, holders | of(Kind::image, Kind::bar)},
    {"clip", Type::truth, of(Kind::panel)},
    {"fill", Type::color, holders},
    {"fillOpacity", Type::whole, holders, 0, 255},

    {"normal", Type::picture, of(Kind::button)},
    {"pressed", Type::picture, of(Kind::button)},
    {"disabled", Type::picture, of(Kind::button)},
    {"textColor", Type::color, of(Kind::button)},
    {"zoom", Type::truth, of(Kind::button)},

    {"flipX", Type::truth, of(Kind::image)},
    {"flipY", Type::truth, of(Kind::image)},
    {"blend", Type::choice, of(Kind::image), 0, 0, "normal|add"},

    {"text", Type::text, texts | of(Kind::button, Kind::digits)},
    {"font", Type::text, texts | of(Kind::button)},
    {"fontSize", Type::number, texts | of(Kind::button), 1, 300},
    {"align", Type::choice, texts, 0, 0, "left|center|right"},
    {"verticalAlign", Type::choice, texts, 0, 0, "top|middle|bottom"},
    {"placeholder", Type::text, of(Kind::field)},
    {"longest", Type::whole, of(Kind::field), 0, 1e6f},
    {"masked", Type::truth, of(Kind::field)},

    {"sheet", Type::pictureFile, of(Kind::digits)},
    {"cell", Type::size, of(Kind::digits)},
    {"first", Type::text, of(Kind::digits)},

    {"percent", Type::number, of(Kind::bar, Kind::slider), 0, 100},
    {"fromRight", Type::truth, of(Kind::bar)},

    {"box", Type::picture, of(Kind::check)},
    {"boxPressed", Type::picture, of(Kind::check)},
    {"boxDisabled", Type::picture, of(Kind::check)},
    {"cross", Type::picture, of(Kind::check)},
    {"crossDisabled", Type::picture, of(Kind::check)},
    {"selected", Type::truth, of(Kind::check)},

    {"direction", Type::choice, of(Kind::scroll), 0, 0, "vertical|horizontal|both"},
    {"inner", Type::size, of(Kind::scroll)},
    {"bounce", Type::truth, of(Kind::scroll)},

    {"bar", Type::picture, of(Kind::slider)},
    {"handle", Type::picture, of(Kind::slider)},
};

// The kinds are 0 as findKeyWord() doesn't look at them. A word may differ from its namesake
// above: scale takes a single number here, but one or two at a widget.
constexpr Word keyWords[] = {
    {"frame", Type::whole, 0, 0, 1e6f},
    {"x", Type::number, 0},
    {"y", Type::number, 0},
    {"scale", Type::number, 0},
    {"scaleX", Type::number, 0},
    {"scaleY", Type::number, 0},
    {"rotation", Type::number, 0},
    {"opacity", Type::whole, 0, 0, 255},
    {"color", Type::color, 0},
    {"visible", Type::truth, 0},
    {"ease", Type::choice, 0, 0, 0, "linear|in|out|inOut|backOut|step"},
};

// Both ends belong to the range: a fontSize of 300 passes, 300.5 doesn't.
bool isNumber(const Json& value, float least, float most)
{
	return value.IsNumber() && value.GetDouble() >= double(least) && value.GetDouble() <= double(most);
}

// The length must match exactly, and the range holds for each entry.
bool isList(const Json& value, unsigned length, float least, float most)
{
	if (!value.IsArray() || value.Size() != length)
		return false;
	return std::all_of(value.Begin(), value.End(), [&](const Json& entry) { return isNumber(entry, least, most); });
}

std::string_view getText(const Json& value)
{
	// The value must be a string. The view points into it and is good only as long as the value
	// lives unchanged.
	return {value.GetString(), value.GetStringLength()};
}

/// Collects what is wrong on a walk through the file.
class Check {
public:
	Check(bool alsoUnknownWords, std::vector<std::string>& faults) : strict_(alsoUnknownWords), faults_(faults) {}

	void file(const Json& file)
	{
		if (!file.IsObject())
			return fail("not an object");
		const auto sheets = file.FindMember("sheets");
		if (sheets != file.MemberEnd() && !isListOfTexts(sheets->value))
			fail("sheets takes a list of names");
		const auto root = file.FindMember("root");
		// Without a root the check ends, and the animations aren't looked at.
		if (root == file.MemberEnd())
			return fail("no root");
		widget(root->value, "root");
		const auto animations = file.FindMember("animations");
		if (animations == file.MemberEnd())
			return;
		if (!animations->value.IsArray())
			return fail("animations takes a list");
		for (const Json& animation : animations->value.GetArray())
			checkAnimation(animation);
	}

private:
	// Puts the path in front, as in "root/btn_ok: no kind". At the top of the file the path is
	// empty and the fault stands alone.
	void fail(const std::string& fault) { faults_.push_back(place_.empty() ? fault : place_ + ": " + fault); }

	static bool isListOfTexts(const Json& value)
	{
		return value.IsArray() &&
		       std::all_of(value.Begin(), value.End(), [](const Json& entry) { return entry.IsString(); });
	}

	void checkWord(const Json& value, const Word* word, std::string_view name)
	{
		// A word that exists only for other kinds comes here as null, so it counts as unknown.
		// Unknown words are passed over unless the caller asked for them.
		if (word && !fits(value, *word))
			fail(std::string(name) + " takes " + describe(*word));
		else if (!word && strict_)
			fail("unknown word '" + std::string(name) + "'");
	}

	void widget(const Json& node, const std::string& name)
	{
		// The path is put back here and not in checkWidget(), which has many early returns.
		const std::string outside = place_;
		if (!place_.empty())
			place_ += '/';
		place_ += name;
		checkWidget(node);
		place_ = outside;
	}

	void checkWidget(const Json& node)
	{
		if (!node.IsObject())
			return fail("not an object");
		// Equality makes this one message, however many widgets follow. The line after it then
		// leaves them and their children unvisited.
		if (++widgets_ == mostWidgets + 1)
			fail("too many widgets");
		if (widgets_ > mostWidgets)
			return;
		// Stops before the children are visited, which also bounds the recursion on a deeply
		// nested file.
		if (levels_ == mostLevels)
			return fail("too deep");

		const auto kindName = node.FindMember("kind");
		if (kindName == node.MemberEnd() || !kindName->value.IsString())
			return fail("no kind");
		const std::optional<Kind> kind = findKind(getText(kindName->value));
		if (!kind)
			return fail("unknown kind '" + std::string(getText(kindName->value)) + "'");

		for (const auto& member : node.GetObject())
			if (const std::string_view name = getText(member.name); name != "kind" && name != "children")
				checkWord(member.value, findWord(name, *kind), name);

		const auto children = node.FindMember("children");
		if (children == node.MemberEnd())
			return;
		if (!children->value.IsArray())
			return fail("children takes a list");
		++levels_;
		int place = 0;
		for (const Json& child : children->value.GetArray()) {
			// The empty iterator only fills the other branch; the test for an object in the next
			// line keeps it from being used.
			const auto name = child.IsObject() ? child.FindMember("name") : Json::ConstMemberIterator();
			const bool named = child.IsObject() && name != child.MemberEnd() && name->value.IsString();
			// A child without a usable name is called by its index among all its siblings, from 0:
			// the third one is "child 2".
			widget(child, named ? std::string(getText(name->value)) : format("child %d", place));
			++place;
		}
		--levels_;
	}

	void checkAnimation(const Json& animation)
	{
		const auto name = animation.IsObject() ? animation.FindMember("name") : Json::ConstMemberIterator();
		if (!animation.IsObject() || name == animation.MemberEnd() || !name->value.IsString())
			return fail("an animation without a name");
		// The path becomes "animation ready", and checkTrack() adds the widget to it. It must be
		// cleared at the end, or the next animation without a name would be reported under this
		// one.
		place_.assign("animation ").append(getText(name->value));
		const auto loop = animation.FindMember("loop");
		if (loop != animation.MemberEnd() && !loop->value.IsBool())
			fail("loop takes true or false");
		// Keys may be missing altogether; if they are there, each member is the list of one
		// widget.
		const auto keys = animation.FindMember("keys");
		if (keys != animation.MemberEnd() && !keys->value.IsObject())
			fail("keys takes an object");
		else if (keys != animation.MemberEnd())
			for (const auto& track : keys->value.GetObject())
				checkTrack(track.value, getText(track.name));
		place_.clear();
	}

	void checkTrack(const Json& keys, std::string_view widget)
	{
		const std::string outside = place_;
		place_.append("/").append(widget);
		if (!keys.IsArray())
			fail("not a list of keys");
		else
			for (const Json& key : keys.GetArray()) {
				if (!key.IsObject()) {
					fail("a key is an object");
					continue;
				}
				// The only word that a key must have; the others are checked just when they are
				// present.
				if (!key.HasMember("frame"))
					fail("a key without frame");
				for (const auto& member : key.GetObject())
					checkWord(member.value, findKeyWord(getText(member.name)), getText(member.name));
			}
		place_ = outside;
	}

	bool strict_;
	std::vector<std::string>& faults_;
	std::string place_;
	// The widgets are counted over the whole file, the levels only along the current path, with 0
	// at the root.
	int widgets_ = 0, levels_ = 0;
};

} // namespace

std::optional<Kind> findKind(std::string_view name)
{
	// The index is the kind: "image" is found at 2 and becomes Kind(2). Upper and lower case must
	// match.
	const auto found = std::find(std::begin(kindNames), std::end(kindNames), name);
	return found == std::end(kindNames) ? std::nullopt : std::optional(Kind(found - std::begin(kindNames)));
}

const Word* findWord(std::string_view name, Kind kind)
{
	// Name and kind must both match, so "zoom" is found for a button and is null for an image. The
	// pointer leads into the constant table and stays good.
	const auto found = std::find_if(std::begin(words), std::end(words),
	                                [&](const Word& word) { return word.name == name && (word.kinds & of(kind)); });
	return found == std::end(words) ? nullptr : &*found;
}

const Word* findKeyWord(std::string_view name)
{
	const auto found =
	    std::find_if(std::begin(keyWords), std::end(keyWords), [&](const Word& word) { return word.name == name; });
	return found == std::end(keyWords) ? nullptr : &*found;
}

std::string describe(const Word& word)
{
	// Used for numbers and whole numbers alone, and empty when the word sets no upper bound. For
	// opacity it gives "a whole number from 0 to 255".
	const std::string range =
	    word.most < Word::mostNumber ? format(" from %g to %g", double(word.least), double(word.most)) : "";
	switch (word.type) {
	case Type::text:
		return "a text";
	case Type::picture:
	case Type::pictureFile:
		return "the name of a picture";
	case Type::number:
		return "a number" + range;
	case Type::whole:
		return "a whole number" + range;
	case Type::truth:
		return "true or false";
	case Type::color:
		return "a colour like \"#ff8000\"";
	case Type::pair:
		return "two numbers";
	case Type::size:
		return "a width and a height";
	case Type::rect:
		return "x, y, width and height";
	case Type::scale:
		return "one or two numbers";
	case Type::choice:
		return "one of " + replaceAll(std::string(word.choices), "|", ", ");
	}
	return {};
}

bool fits(const Json& value, const Word& word)
{
	switch (word.type) {
	case Type::text:
	case Type::picture:
	case Type::pictureFile:
		return value.IsString();
	case Type::number:
		return isNumber(value, word.least, word.most);
	case Type::whole:
		// The JSON itself must hold an int: 5 passes, while 5.0 is a double and is refused.
		return value.IsInt() && isNumber(value, word.least, word.most);
	case Type::truth:
		return value.IsBool();
	case Type::color:
		// Seven characters are '#' and six digits; the short form with three digits doesn't pass.
		return value.IsString() && value.GetStringLength() == 7 && value.GetString()[0] == '#' &&
		       getText(value).find_first_not_of("0123456789abcdefABCDEF", 1) == std::string_view::npos;
	case Type::pair:
		return isList(value, 2, word.least, word.most);
	case Type::size:
		// Zero replaces the word's own lower bound, so no size is negative, whatever the table
		// says.
		return isList(value, 2, 0, word.most);
	case Type::rect:
		return isList(value, 4, word.least, word.most);
	case Type::scale:
		return isNumber(value, word.least, word.most) || isList(value, 2, word.least, word.most);
	case Type::choice:
		// Upper and lower case count here too, as the text must equal one of the choices.
		return value.IsString() && getChoice(word, getText(value)) >= 0;
	}
	return false;
}

int getChoice(const Word& word, std::string_view text)
{
	// Gives the place among the choices, or -1: "right" in "left|center|right" is 2. Callers get
	// this number, so changing the order in the table changes its meaning for them.
	const std::vector<std::string> choices = split(word.choices, "|");
	const auto found = std::find(choices.begin(), choices.end(), text);
	return found == choices.end() ? -1 : int(found - choices.begin());
}

Color toColor(std::string_view hex)
{
	// Expects a text that fits() has accepted, since nothing is checked here and an empty one
	// would throw. "#ff8000" becomes 0xff8000. The copy gives strtoul() the closing zero that a
	// view may lack.
	return Color::fromHex(std::uint32_t(std::strtoul(std::string(hex.substr(1)).c_str(), nullptr, 16)));
}

std::vector<std::string> findFaults(const Json& file, bool alsoUnknownWords)
{
	// An empty list means that no fault was found. The faults stand in the order of the walk, the
	// widgets before the animations.
	std::vector<std::string> faults;
	Check(alsoUnknownWords, faults).file(file);
	return faults;
}

} // namespace engine::layouts
