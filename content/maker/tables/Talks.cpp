/*
 * Turns each talk's short lines into numbered steps: who is shown at which place, who is lit, the
 * mood, the name and the text. `makeTalks` hands each talk to `makeSteps`, which goes through the
 * lines twice, first to check them and gather the speakers, then to build the steps. The seating
 * depends on the number of speakers, so it can't be settled before the first pass ends, and the
 * second pass relies on ids that the first has already looked up.
 */
#include "content/maker/tables/Talks.h"

#include "content/maker/Plan.h"

#include "engine/base/Strings.h"
#include "engine/base/Utf8.h"

#include <algorithm>
#include <array>
#include <set>

namespace content {

namespace {

using Json = JsonSource::Json;

/// Empty for the narrator, 0. All moods of the guide have one name.
std::string getName(const Json& roster, int id)
{
	if (id == 0)
		return "";
	for (const char* group : {"warlords", "guides"})
		for (const Json& person : roster.at(group))
			if (person.at("id") == id)
				return person.at("name");
	throw Failure("nobody has the id " + std::to_string(id));
}

/// The window cuts what has no room, and shows nothing for a balloon that isn't drawn.
void checkLine(const Json& line)
{
	constexpr int balloons = 6;
	const int balloon = line.size() > 2 ? line[2].get<int>() : 0,
	          size = line.size() > 3 ? line[3].value("font_size", 0) : 0;
	if (balloon < 0 || balloon > balloons)
		throw Failure(engine::format("no balloon %d: there are 1 to %d", balloon, balloons));
	const std::size_t mostLines = size == 1 ? 2 : size == 2 ? 1 : 3;
	const int mostCharacters = size == 1 ? 13 : size == 2 ? 6 : 20;
	const std::vector<std::string> lines = engine::split(line.at(1).get<std::string>(), "\n");
	if (lines.size() > mostLines)
		throw Failure(engine::format("%zu lines, and there is room for %zu", lines.size(), mostLines));
	for (const std::string& words : lines) {
		// Placeholders count as sample names of 7 and 2 characters, so "<PLAYERNAME>です" makes 9
		// characters, not the 14 of the raw text.
		const std::string filled =
		    engine::replaceAll(engine::replaceAll(words, "<PLAYERNAME>", "七文字の名前だ"), "<AREANAME>", "蝦夷");
		if (const int count = engine::utf8::count(filled); count > mostCharacters)
			throw Failure(
			    engine::format("%d characters, and there is room for %d: %s", count, mostCharacters, words.c_str()));
	}
}

Json makeSteps(const JsonSource& source, const std::string& id, const Json& lines, const Json& roster)
{
	std::set<std::string> cast;
	for (std::size_t i = 0; i < lines.size(); ++i)
		try {
			checkLine(lines[i]);
			cast.insert(getName(roster, lines[i].at(0)));
		} catch (const std::exception& error) {
			source.fail({"talks", id, i}, "talk " + id + ": " + getReason(error));
		}
	// The narrator takes no place, so one person and the narrator still count as somebody alone.
	cast.erase("");

	// A newcomer takes the place of whoever has been silent longest. Somebody alone stands in the middle.
	std::vector<int> places = cast.size() == 1 ? std::vector{1} : std::vector{0, 2};
	std::array<int, 3> shown{};
	Json steps = Json::object();
	for (const Json& line : lines) {
		const std::string name = getName(roster, line.at(0));
		std::array<int, 3> lighting{}, emotion{};
		if (!name.empty()) {
			// `places` runs from the longest silent to the latest speaker. With A, B and C in
			// turn, A takes 0, B takes 2, and C replaces A at 0. Whoever is already shown keeps
			// the place, even under the id of another mood, because names are compared and not
			// ids.
			const auto own = std::ranges::find_if(places, [&](int at) { return getName(roster, shown[at]) == name; });
			const auto taken = own != places.end() ? own : places.begin();
			std::rotate(taken, taken + 1, places.end());
			shown[places.back()] = line.at(0);
			lighting[places.back()] = 1;
			emotion[places.back()] = line.size() > 2 ? line[2].get<int>() : 0;
		}
		std::string message = line.at(1);
		for (std::size_t at; (at = message.find('\n')) != std::string::npos;)
			message.replace(at, 1, "\\n");

		const std::size_t number = steps.size() + 1;
		Json step = {{"ID", number},       {"chara_id", shown}, {"lighting", lighting},
		             {"emotion", emotion}, {"name", name},      {"message", message}};
		// Comes last, so that a line's own fields override the computed ones.
		if (line.size() > 3)
			step.update(line[3]);
		steps[std::to_string(number)] = std::move(step);
	}
	return steps;
}

} // namespace

Json makeTalks(const JsonSource& source, const Json& roster)
{
	Json table = Json::object();
	for (const auto& [id, lines] : source.get().at("talks").items())
		table[id] = makeSteps(source, id, lines, roster);
	return table;
}

} // namespace content
