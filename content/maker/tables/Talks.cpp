#include "content/maker/tables/Talks.h"

#include "content/maker/Plan.h"

#include <algorithm>
#include <array>
#include <set>

namespace content {

namespace {

using Json = nlohmann::ordered_json;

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

Json makeSteps(const Json& lines, const Json& roster)
{
	std::set<std::string> cast;
	for (const Json& line : lines)
		cast.insert(getName(roster, line.at(0)));
	cast.erase("");

	// A newcomer takes the place of whoever has been silent longest. Somebody alone stands in the middle.
	std::vector<int> places = cast.size() == 1 ? std::vector{1} : std::vector{0, 2};
	std::array<int, 3> shown{};
	Json steps = Json::object();
	for (const Json& line : lines) {
		const std::string name = getName(roster, line.at(0));
		std::array<int, 3> lighting{}, emotion{};
		if (!name.empty()) {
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
		if (line.size() > 3)
			step.update(line[3]);
		steps[std::to_string(number)] = std::move(step);
	}
	return steps;
}

} // namespace

Json makeTalks(const Json& talks, const Json& roster)
{
	Json table = Json::object();
	for (const auto& [id, lines] : talks.items())
		try {
			table[id] = makeSteps(lines, roster);
		} catch (const Failure& failure) {
			throw Failure("talk " + id + ": " + failure.what());
		}
	return table;
}

} // namespace content
