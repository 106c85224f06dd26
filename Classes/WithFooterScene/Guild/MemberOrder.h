// The orders in which a guild's members are ranked.
#pragma once

#include "model/GuildUserData.h"

#include <array>
#include <span>

enum class MemberValue { totalPower, contribution, leaderPower, conquest, luck, endless };

struct MemberOrder {
	const char* name;
	std::array<MemberValue, 3> keys;    // each the highest first
	std::array<MemberValue, 3> columns; // what a row shows

	/// As the picker offers them; a list begins with the first.
	static std::span<const MemberOrder> getAll();

	struct Row {
		Ref<GuildUserData> user;
		std::array<int, 3> values; // of the keys
		int rank = 0;
	};
	/// The best first. Those who are equal in all three keys share a rank: 1, 1, 3.
	std::vector<Row> sortListV2(const std::vector<Ref<GuildUserData>>& users) const;
};

int getUserSortValue(const GuildUserData& user, MemberValue value);
/// Over its column.
const char* getLabel(MemberValue value);
