/*
 * Reads clans and people from one JSON text and stops at the first row that doesn't hold together.
 * Both readers run inside readTable, which parses the text and hands them `way`; they keep it at
 * the current row, so that a failure can be placed. readRoster calls readClans first, because each
 * person gets a copy of the clan.
 */
#include "content/maker/warlords/Roster.h"

#include "content/maker/JsonSource.h"
#include "content/maker/Plan.h"
#include "content/maker/warlords/Mon.h"

#include <algorithm>
#include <picojson.h>
#include <set>
#include <sstream>

namespace content {

namespace {

/// Runs what reads the table, and turns whatever goes wrong into one kind of message. `read` says at which row it is.
template <class Read>
auto readTable(const std::string& json, const std::string& path, Read read)
{
	picojson::value table;
	if (!picojson::parse(table, json).empty())
		JsonSource(path, json); // fails at the line
	// Lives outside the try block, so that the handler below still knows how far the reader came.
	JsonSource::Way way;
	try {
		return read(table, way);
	} catch (const Failure&) {
		// A Failure already has its own message. This handler must stay ahead of the general one,
		// which would replace that message.
		throw;
	} catch (const std::exception&) {
		JsonSource(path, json).fail(way, "this row lacks something, or has words for a number");
	}
}

} // namespace

std::vector<ClanRow> readClans(const std::string& json, const std::string& path)
{
	return readTable(json, path, [&](const picojson::value& table, JsonSource::Way& way) {
		std::vector<ClanRow> clans;
		for (const picojson::value& row : table.get("clans").get<picojson::array>()) {
			// Set before a field is read. The size is the index of this row, since each earlier
			// row has added exactly one clan.
			way = {"clans", clans.size()};
			auto text = [&](const char* key) { return row.get(key).get<std::string>(); };
			auto check = [&](bool isRight, const char* key) {
				if (!isRight)
					failAt(path, json, '"' + text(key) + '"', text("name") + ": no " + key + " '" + text(key) + "'");
			};
			auto color = [&](const char* key) {
				const std::string value = text(key);
				// Has to come before the conversion: strtoul stops at the first letter it can't
				// use and returns what it has so far. "#c0392b" passes and becomes 0xc0392b.
				check(value.size() == 7 && value[0] == '#' &&
				          value.find_first_not_of("0123456789abcdefABCDEF", 1) == std::string::npos,
				      key);
				return Color(std::uint32_t(std::strtoul(value.c_str() + 1, nullptr, 16)));
			};
			// Without this an unknown sign would be drawn as the four stones, with no complaint.
			check(isMon(text("sign")), "sign");
			ClanRow clan{int(row.get("id").get<double>()),
			             {text("name"), text("sign"), color("main"), color("second"), color("lacing")},
			             {},
			             row.serialize()};
			std::istringstream arms(text("arms"));
			for (std::string& weapon : clan.arms)
				arms >> weapon;
			clans.push_back(std::move(clan));
		}
		return clans;
	});
}

std::vector<Person> readRoster(const std::string& json, const std::string& path)
{
	std::map<int, ClanRow> clans;
	for (ClanRow& clan : readClans(json, path))
		clans.emplace(clan.id, std::move(clan));
	return readTable(json, path, [&](const picojson::value& table, JsonSource::Way& way) {
		std::vector<Person> people;
		std::set<int> ids, numbers;
		// The highest number in the table plus one, for the message below: 1, 2 and 7 give 8. It
		// takes a pass of its own because the message may be needed at the first row.
		int free = 1;
		for (const picojson::value& row : table.get("warlords").get<picojson::array>())
			if (row.contains("number"))
				free = std::max(free, int(row.get("number").get<double>()) + 1);
		// Both lists share `ids`, so a guide can't have the id of a warlord.
		for (const char* list : {"warlords", "guides"}) {
			int index = 0;
			for (const picojson::value& row : table.get(list).get<picojson::array>()) {
				way = {list, index++};
				// A missing key counts as 0, so a row without a rarity is one without a card.
				auto number = [&](const char* key) { return row.contains(key) ? int(row.get(key).get<double>()) : 0; };
				const std::string name = row.get("name").get<std::string>(), look = row.get("look").get<std::string>();
				const bool hasCard = number("rarity") > 0;
				// A copied line still has the other's look, and all moods of a guide have one name.
				auto check = [&](bool isRight, const std::string& message) {
					if (!isRight)
						failAt(path, json, '"' + (hasCard ? name : look) + '"', name + ": " + message);
				};
				const std::string unknown = findUnknownPart(look);
				check(unknown.empty(), "unknown '" + unknown + "'");
				check(ids.insert(number("id")).second, "somebody else has the id " + std::to_string(number("id")));
				// Stops at !hasCard, so a row without a card needs no number and takes none.
				check(!hasCard || (number("number") > 0 && numbers.insert(number("number")).second),
				      "needs a number that nobody has, such as " + std::to_string(free));
				// Comes before at(), whose exception would end up as the general message of
				// readTable.
				check(clans.contains(number("clan")), "no clan " + std::to_string(number("clan")));
				const ClanRow& clan = clans.at(number("clan"));
				// The values follow the order of the fields in Person. The text of the clan is
				// joined to that of the row, so that a change in either one shows.
				people.push_back({number("id"), name, clan.clan, number("attribute"), number("rarity"),
				                  hasCard && !row.contains("material") ? highestRank : 1, 1, Parts(look),
				                  row.serialize() + clan.text});
			}
		}
		return people;
	});
}

} // namespace content
