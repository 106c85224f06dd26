#include "content/maker/warlords/Roster.h"

#include "content/maker/Plan.h"

#include <picojson.h>
#include <sstream>

namespace content {

namespace {

Color parseColor(const std::string& text)
{
	return Color(std::uint32_t(std::strtoul(text.c_str() + 1, nullptr, 16)));
}

/// Runs what reads the table, and turns whatever goes wrong into one kind of message.
template <class Read>
auto readTable(const std::string& json, const std::string& path, Read read)
{
	picojson::value table;
	if (const std::string error = picojson::parse(table, json); !error.empty())
		throw Failure(path + ":1: " + error);
	try {
		return read(table);
	} catch (const std::exception&) {
		throw Failure(path + ":1: a row lacks something, or names a clan that isn't there");
	}
}

} // namespace

std::vector<ClanRow> readClans(const std::string& json, const std::string& path)
{
	return readTable(json, path, [](const picojson::value& table) {
		std::vector<ClanRow> clans;
		for (const picojson::value& row : table.get("clans").get<picojson::array>()) {
			auto text = [&](const char* key) { return row.get(key).get<std::string>(); };
			ClanRow clan{int(row.get("id").get<double>()),
			             {text("name"), text("sign"), parseColor(text("main")), parseColor(text("second")),
			              parseColor(text("lacing"))},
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
	return readTable(json, path, [&](const picojson::value& table) {
		std::vector<Person> people;
		for (const char* list : {"warlords", "guides"})
			for (const picojson::value& row : table.get(list).get<picojson::array>()) {
				auto number = [&](const char* key) { return row.contains(key) ? int(row.get(key).get<double>()) : 0; };
				const ClanRow& clan = clans.at(number("clan"));
				people.push_back({number("id"), row.get("name").get<std::string>(), clan.clan, number("attribute"),
				                  number("rarity"), number("rarity") > 0 && !row.contains("material") ? highestRank : 1,
				                  1, Parts(row.get("look").get<std::string>()), row.serialize() + clan.text});
			}
		return people;
	});
}

} // namespace content
