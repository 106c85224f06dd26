// All warlords of content/warlords.json.
#pragma once

#include "content/maker/warlords/Person.h"

#include <array>
#include <string>
#include <vector>

namespace content {

struct ClanRow {
	int id;
	Clan clan;
	std::array<std::string, 4> arms; ///< the weapon of its troops by attribute, 1 first
	std::string text;                ///< the row as it stands in the table
};

/// Throws a Failure, with `path` in it, for a table that doesn't hold together.
std::vector<ClanRow> readClans(const std::string& json, const std::string& path);
/// With the guides, who talk to the player but have no card.
std::vector<Person> readRoster(const std::string& json, const std::string& path);

} // namespace content
