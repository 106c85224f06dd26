// The short source form of layouts (docs/layouts.md).
#include "engine/base/Strings.h"
#include "engine/ui/LayoutWords.h"
#include "engine/ui/Layouts.h"

#include <rapidjson/memorystream.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

namespace engine::layouts {

namespace {

// Bounds a single repeat. Repeats inside each other multiply, and there the count of widgets in
// readWidget() sets the limit.
constexpr int mostRepeats = 1000;

/// A line with the lines below it that are indented further.
struct Line {
	// Counted from 1, with blank lines and comments. Copies made by fillIn() keep it, so an error
	// in a copy names the line of the source.
	int number = 0;
	std::string text;
	std::vector<Line> below;
};

struct Error {
	int line;
	std::string what;
};

/// Cuts a line at its blanks, except in quotes. "\n" in quotes breaks the line.
std::vector<std::string> cut(const Line& line)
{
	// A quote may open in the middle of a word, so text="Play now" stays one word and loses its
	// quotes. read() drops blank lines, so callers may rely on a first word.
	std::vector<std::string> words;
	bool inWord = false, inQuotes = false;
	for (std::size_t i = 0; i < line.text.size(); ++i) {
		const char c = line.text[i];
		if (!inQuotes && (c == ' ' || c == '\t')) {
			inWord = false;
			continue;
		}
		// An opening quote starts a word as well, so that "" gives an empty word and not none.
		if (!std::exchange(inWord, true))
			words.emplace_back();
		if (c == '"')
			inQuotes = !inQuotes;
		else if (inQuotes && c == '\\' && i + 1 < line.text.size())
			words.back() += line.text[++i] == 'n' ? '\n' : line.text[i];
		else
			words.back() += c;
	}
	if (inQuotes)
		throw Error{line.number, "a quote isn't closed"};
	return words;
}

bool isUtf8(std::string_view text)
{
	// Validate() takes one character per call and needs somewhere to write it; the copy isn't used
	// otherwise. A sequence cut short by the end of the line fails, as the stream gives zeros from
	// there on.
	rapidjson::MemoryStream from(text.data(), text.size());
	rapidjson::StringBuffer copy;
	while (from.Tell() < text.size())
		if (!rapidjson::UTF8<>::Validate(from, copy))
			return false;
	return true;
}

std::optional<double> toNumber(std::string_view text)
{
	// Plain decimals only: a digit must be there, a sign only in front, and one point at most. So
	// "1e5", "1-2" and "inf" are no numbers, and "+5" is parsed as "5".
	const std::size_t digits = text.find_first_of("0123456789");
	if (digits == std::string_view::npos || text.find_first_not_of("-+.0123456789") != std::string_view::npos ||
	    text.find_first_of("-+", 1) != std::string_view::npos || text.find('.') != text.rfind('.'))
		return std::nullopt;
	return parseDouble(text.front() == '+' ? text.substr(1) : text);
}

/// "640x960", "12,-5": two numbers with something between them.
std::optional<Point> toPair(std::string_view text, char between)
{
	// Splits at the first separator. A second one stays in the second half, where toNumber()
	// refuses it: "1,2,3" is no pair.
	const std::size_t middle = text.find(between);
	if (middle == std::string_view::npos)
		return std::nullopt;
	const auto first = toNumber(text.substr(0, middle)), second = toNumber(text.substr(middle + 1));
	return first && second ? std::optional(Point{float(*first), float(*second)}) : std::nullopt;
}

// Builds the JSON in file_ while it reads. Errors go to the caller's list, and file_ may be
// incomplete as soon as that list has an entry.
class Source {
public:
	Source(std::string_view text, std::vector<std::string>& errors) : errors_(errors)
	{
		file_.SetObject();
		const std::vector<Line> lines = read(text);
		for (const Line& line : lines)
			keep([&] { readTopLine(line); });
		// Only said when nothing else went wrong, because a root that failed to read is missing
		// too.
		if (errors_.empty() && !file_.HasMember("root"))
			errors_.emplace_back("1: no widget");
		// Catches what readWord() never sees, such as a size given by its place: "10x-5" is read
		// as a pair, but a size can't be negative. These faults know no line, hence the 1.
		if (errors_.empty())
			for (const std::string& fault : findFaults(file_, true))
				errors_.push_back("1: " + fault);
	}

	std::string getJson() const
	{
		rapidjson::StringBuffer buffer;
		rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
		// Further decimals are cut off. The float 0.1 is 0.10000000149 as a double and is written
		// as 0.1.
		writer.SetMaxDecimalPlaces(4);
		file_.Accept(writer);
		return {buffer.GetString(), buffer.GetSize()};
	}

private:
	/// Lines by their indentation. Empty ones and comments are left out.
	std::vector<Line> read(std::string_view text)
	{
		std::vector<Line> top;
		// levels[n] is the list that takes a line with n tabs. After a line with n tabs there are
		// n + 2 entries, so the next line may go one step deeper at most.
		std::vector<std::vector<Line>*> levels{&top};
		int number = 0;
		while (!text.empty()) {
			const std::size_t end = std::min(text.find('\n'), text.size());
			std::string_view line = text.substr(0, end);
			text.remove_prefix(std::min(end + 1, text.size()));
			++number;
			if (!line.empty() && line.back() == '\r')
				line.remove_suffix(1);
			// Only tabs count as depth. Blanks after them stay in the text, and cut() skips them.
			const std::size_t tabs = std::min(line.find_first_not_of('\t'), line.size());
			line.remove_prefix(tabs);
			if (trim(line).empty() || line.front() == '#')
				continue;
			// Where char is signed, the bytes of characters beyond ASCII are negative; they pass
			// here and are left to isUtf8().
			const bool isText =
			    std::all_of(line.begin(), line.end(), [](char c) { return c < 0 || c >= ' ' || c == '\t'; });
			const char* const fault = !isText                 ? "a control character"
			                          : !isUtf8(line)         ? "not UTF-8"
			                          : tabs >= levels.size() ? "indented too far"
			                                                  : nullptr;
			if (fault) {
				fail({number, fault});
				continue;
			}
			// Must come before the push: a list that grows may move its lines, and pointers to the
			// lists below them would dangle. The resize has dropped those pointers by then.
			levels.resize(tabs + 1);
			levels.back()->push_back({number, std::string(line), {}});
			levels.push_back(&levels.back()->back().below);
		}
		return top;
	}

	void fail(const Error& error)
	{
		std::string text = std::to_string(error.line) + ": " + error.what;
		if (std::find(errors_.begin(), errors_.end(), text) ==
		    errors_.end()) // each repeat of a line would say it again
			errors_.push_back(std::move(text));
	}

	template <class Step>
	void keep(Step step)
	{
		// Lets reading go on after an error, so that one run reports several. What is lost is the
		// step: one word, one key, or one widget with all below it.
		try {
			step();
		} catch (const Error& error) {
			fail(error);
		}
	}

	// Copies the text into the document's memory, since the words it comes from are gone before
	// the JSON is written.
	Json toJson(std::string_view text) { return Json(text.data(), rapidjson::SizeType(text.size()), memory()); }
	rapidjson::Document::AllocatorType& memory() { return file_.GetAllocator(); }
	Json& list(Json& object, const char* name)
	{
		// The name isn't copied, so it must be a literal. The reference that comes back holds
		// until the object gets another member.
		if (!object.HasMember(name))
			object.AddMember(rapidjson::StringRef(name), Json(rapidjson::kArrayType), memory());
		return object[name];
	}

	void readTopLine(const Line& line)
	{
		const std::vector<std::string> words = cut(line);
		if (words[0] == "sheet") {
			if (words.size() != 2)
				throw Error{line.number, "sheet takes one name"};
			list(file_, "sheets").PushBack(toJson(words[1]), memory());
		} else if (words[0] == "animation") {
			readAnimation(line, words);
		} else if (words[0] == "repeat") {
			throw Error{line.number, "the root can't be repeated"};
		} else {
			if (file_.HasMember("root"))
				throw Error{line.number, "a second root"};
			// The root is level 1, which gives the same limit of depth as the count from 0 in
			// findFaults().
			Json root = readWidget(line, {}, 1);
			file_.AddMember("root", root, memory());
		}
	}

	// --- widgets -----------------------------------------------------------------------------------------------------

	Json readWidget(const Line& line, Point shift, int level)
	{
		const std::vector<std::string> words = cut(line);
		if (words[0] == "use")
			throw Error{line.number, "the content build puts used files in place; this is what is left of it"};
		const std::optional<Kind> kind = findKind(words[0]);
		if (!kind)
			throw Error{line.number, "unknown kind '" + words[0] + "'"};
		// Counts each copy of a repeat. Once the limit is passed every further widget throws, so
		// even nested repeats come to an end soon.
		if (++widgets_ > mostWidgets || level > mostLevels)
			throw Error{line.number, level > mostLevels ? "too deep" : "too many widgets"};

		Json widget(rapidjson::kObjectType);
		widget.AddMember("kind", toJson(words[0]), memory());
		std::size_t next = 1;
		// Name, position and size are known by their order alone. The first word without '=' is
		// the name, even if it looks like a flag or a position: "button zoom" is a button called
		// zoom.
		const auto isPlain = [&] { return next < words.size() && words[next].find('=') == std::string::npos; };
		if (isPlain())
			widget.AddMember("name", toJson(words[next++]), memory());
		std::optional<Point> at, size;
		if (isPlain() && (at = toPair(words[next], ',')))
			++next;
		if (isPlain() && (size = toPair(words[next], 'x')))
			++next;
		// A copy that a repeat has moved gets its "at" here, even if the line gives none. A later
		// at= on that line is then refused as standing twice.
		if (at || shift != Point())
			widget.AddMember("at", pair(at.value_or(Point()) + shift), memory());
		if (size)
			widget.AddMember("size", pair(*size), memory());

		for (; next < words.size(); ++next)
			keep([&] { readWord(widget, words[next], line.number, *kind); });
		readChildren(widget, line.below, level + 1);
		return widget;
	}

	static Json number(double value)
	{
		// Whole values must become ints, or fits() would refuse them for words that take a whole
		// number. The bound keeps the cast within the range of int.
		return value == std::trunc(value) && std::abs(value) < 2e9 ? Json(int(value)) : Json(value);
	}
	Json pair(Point point)
	{
		Json both(rapidjson::kArrayType);
		return std::move(both.PushBack(number(point.x), memory()).PushBack(number(point.y), memory()));
	}

	void readChildren(Json& widget, const std::vector<Line>& lines, int level)
	{
		for (std::size_t i = 0; i < lines.size(); ++i)
			keep([&] {
				if (!lines[i].text.starts_with("repeat "))
					return void(list(widget, "children").PushBack(readWidget(lines[i], {}, level), memory()));
				const Line& repeat = lines[i];
				// Steps on to the repeated widget, so the loop doesn't read it a second time as a
				// plain child. After an error that line is skipped too.
				if (++i == lines.size() || lines[i].text.starts_with("repeat ") || !repeat.below.empty())
					throw Error{repeat.number, "repeat stands before a widget"};
				readRepeat(widget, repeat, lines[i], level);
			});
	}

	/// `repeat 5 dx=10 dy=-64`: so many of the next line, each further on.
	void readRepeat(Json& widget, const Line& repeat, const Line& what, int level)
	{
		const std::vector<std::string> words = cut(repeat);
		const auto count = words.size() > 1 ? toNumber(words[1]) : std::nullopt;
		if (!count || *count < 1 || *count > mostRepeats)
			throw Error{repeat.number, format("repeat takes a count from 1 to %d", mostRepeats)};
		Point step;
		for (std::size_t i = 2; i < words.size(); ++i) {
			const auto way = words[i].size() > 3 ? toNumber(std::string_view(words[i]).substr(3)) : std::nullopt;
			if (!way || !(words[i].starts_with("dx=") || words[i].starts_with("dy=")))
				throw Error{repeat.number, "unknown word '" + words[i] + "'"};
			(words[i][1] == 'x' ? step.x : step.y) = float(*way);
		}
		// With "repeat 3 dx=10 dy=-64" a widget at 100,50 comes out at 100,50, then 110,-14, then
		// 120,-78. An error that leaves readWidget() ends the whole repeat.
		for (int i = 0; i < int(*count); ++i)
			list(widget, "children").PushBack(readWidget(fillIn(what, i), step * float(i), level), memory());
	}

	/// "%d" counts from 1, "%0" from 0.
	static Line fillIn(const Line& line, int index)
	{
		// Works on the uncut text, in quotes too, and on all lines below. With repeats inside each
		// other the outer one fills in first, so "%d" in the inner one gets the outer count.
		Line filled{line.number,
		            replaceAll(replaceAll(line.text, "%d", std::to_string(index + 1)), "%0", std::to_string(index)),
		            {}};
		for (const Line& below : line.below)
			filled.below.push_back(fillIn(below, index));
		return filled;
	}

	// --- words -------------------------------------------------------------------------------------------------------

	/// `word=value`, `word` for true, `!word` for false.
	void readWord(Json& to, const std::string& text, int line, std::optional<Kind> kind)
	{
		// The first '=' divides, so a value may hold more of them. Without a kind the word belongs
		// to a key of an animation.
		const std::size_t equals = text.find('=');
		const bool isNegative = equals == std::string::npos && text.front() == '!';
		const std::string name = isNegative ? text.substr(1) : text.substr(0, equals);
		const Word* word = kind ? findWord(name, *kind) : findKeyWord(name);
		if (!word)
			throw Error{line, "unknown word '" + name + "'"};
		// Also finds a name, position or size that was already given by its order.
		if (to.HasMember(name.c_str()))
			throw Error{line, name + " stands twice"};
		Json value;
		if (equals == std::string::npos) {
			if (word->type != Word::Type::truth)
				throw Error{line, name + " takes " + describe(*word)};
			value.SetBool(!isNegative);
		} else {
			value = readValue(std::string_view(text).substr(equals + 1), *word);
		}
		// The null that readValue() gives for a bad value fits no word, so it ends here as well.
		if (!fits(value, *word))
			throw Error{line, name + " takes " + describe(*word)};
		to.AddMember(toJson(name), value, memory());
	}

	/// Null when it is nothing for that word.
	Json readValue(std::string_view text, const Word& word)
	{
		const auto number = [](std::string_view text) {
			const std::optional<double> value = toNumber(text);
			return value ? Source::number(*value) : Json();
		};
		switch (word.type) {
		case Word::Type::text:
		case Word::Type::picture:
		case Word::Type::pictureFile:
		case Word::Type::color:
		case Word::Type::choice:
			return toJson(text);
		case Word::Type::truth:
			return text == "true" || text == "false" ? Json(text == "true") : Json();
		case Word::Type::number:
		case Word::Type::whole:
			return number(text);
		case Word::Type::scale:
			if (text.find(',') == std::string_view::npos)
				return number(text);
			break;
		case Word::Type::pair:
		case Word::Type::size:
		case Word::Type::rect:
			break;
		}
		// Both size=640x960 and size=640,960 work: what isn't a pair with 'x' goes on to the list
		// below.
		if (const auto size = word.type == Word::Type::size ? toPair(text, 'x') : std::nullopt)
			return pair(*size);
		// A part that is no number becomes null in the list, and fits() then refuses the list, as
		// it does one of the wrong length.
		Json all(rapidjson::kArrayType);
		for (const std::string& part : split(text, ","))
			all.PushBack(number(part), memory());
		return all;
	}

	// --- animations --------------------------------------------------------------------------------------------------

	/// `animation ready loop`, and below it a line for each key: `btn_ok 10 scale=1 ease=backOut`.
	void readAnimation(const Line& line, const std::vector<std::string>& words)
	{
		if (words.size() < 2 || words.size() > 3 || (words.size() == 3 && words[2] != "loop"))
			throw Error{line.number, "animation takes a name, and loop or nothing"};
		Json animation(rapidjson::kObjectType), keys(rapidjson::kObjectType);
		for (const Line& below : line.below)
			keep([&] {
				const std::vector<std::string> words = cut(below);
				const auto frame = words.size() > 1 ? toNumber(words[1]) : std::nullopt;
				if (!frame)
					throw Error{below.number, "a key begins with a widget's name and a frame"};
				if (!below.below.empty())
					throw Error{below.below.front().number, "indented too far"};
				Json key(rapidjson::kObjectType);
				// Going through readWord() gives the frame its check for range, and makes a second
				// frame= on the line an error.
				readWord(key, "frame=" + words[1], below.number, {});
				for (std::size_t i = 2; i < words.size(); ++i)
					readWord(key, words[i], below.number, {});
				// Lines for the same widget gather in one list, in the order of the file.
				if (!keys.HasMember(words[0].c_str()))
					keys.AddMember(toJson(words[0]), Json(rapidjson::kArrayType), memory());
				keys[words[0].c_str()].PushBack(key, memory());
			});
		animation.AddMember("name", toJson(words[1]), memory());
		if (words.size() == 3)
			animation.AddMember("loop", true, memory());
		animation.AddMember("keys", keys, memory());
		list(file_, "animations").PushBack(animation, memory());
	}

	rapidjson::Document file_;
	std::vector<std::string>& errors_;
	int widgets_ = 0;
};

} // namespace

std::optional<std::string> fromSource(std::string_view source, std::vector<std::string>& errors)
{
	// Must be empty before the reading starts, because Source takes any entry for a failure of its
	// own.
	errors.clear();
	const Source read(source, errors);
	return errors.empty() ? std::optional(read.getJson()) : std::nullopt;
}

} // namespace engine::layouts
