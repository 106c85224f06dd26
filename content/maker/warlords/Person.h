// One warlord of the table: who it is, and of which drawn parts the portrait is made.
#pragma once

#include "content/maker/drawing/Color.h"

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace content {

/// The parts of a look by kind: "woman young eyes:bright hair:long". A word alone is a flag.
class Parts {
public:
	Parts() = default;
	explicit Parts(std::string_view words);

	bool has(std::string_view flag) const { return words_.count(flag) > 0; }
	/// The part of a kind, or `usual`.
	std::string get(std::string_view kind, std::string_view usual = "") const;
	bool is(std::string_view kind, std::string_view part) const { return get(kind) == part; }

private:
	std::map<std::string, std::string, std::less<>> words_;
};

/// The first word of a look that names no part, or "".
std::string findUnknownPart(std::string_view look);

/// What a table has for the name of a part; its first row is for all other names.
template <class Value, std::size_t count>
const Value& choose(const std::pair<std::string_view, Value> (&table)[count], std::string_view name)
{
	for (const auto& [its, value] : table)
		if (its == name)
			return value;
	return table[0].second;
}

struct Clan {
	std::string name, mon;
	Color main, second, lacing;
};

/// Ranks of all warlords but those who serve as material, and from the id of one rank's card and pictures to the
/// next's.
inline constexpr int highestRank = 3, rankStep = 20000;

struct Person {
	int id = 0;
	std::string name;
	Clan clan;
	int attribute = 1, rarity = 1; ///< 0 for who has no card
	int ranks = 1;                 ///< that this one can reach by evolving
	int rank = 1;                  ///< the one to draw
	Parts parts;
	std::string rows; ///< as they stand in the table, to tell what has changed
};

} // namespace content
