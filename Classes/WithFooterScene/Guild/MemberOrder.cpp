#include "Classes/WithFooterScene/Guild/MemberOrder.h"

#include "model/CardRules.h"
#include "util/comController.h"

using enum MemberValue;

std::span<const MemberOrder> MemberOrder::getAll()
{
	static constexpr MemberOrder orders[] = {
	    {"総戦力順", {totalPower, contribution, leaderPower}, {totalPower, contribution, conquest}},
	    {"統治P順", {conquest, totalPower, leaderPower}, {conquest, totalPower, contribution}},
	    {"貢献P順", {contribution, totalPower, leaderPower}, {contribution, totalPower, conquest}},
	    {"武運順", {luck, totalPower, leaderPower}, {luck, totalPower, conquest}},
	    {"ほろ記撃破数順", {endless, totalPower, leaderPower}, {endless, totalPower, conquest}}};
	return orders;
}

const char* getLabel(MemberValue value)
{
	static constexpr const char* labels[] = {"総戦力", "貢献P", "部隊長の武将戦力", "統治P", "武運", "ほろ記撃破数"};
	return labels[int(value)];
}

int getUserSortValue(const GuildUserData& user, MemberValue value)
{
	switch (value) {
	case totalPower:
		return user.mainTotalPower();
	case contribution:
		return user.seasonUnionPoint();
	case leaderPower:
		if (Dictionary* const record = user.getDictionary("card")) {
			const Ref<CardData> card = CardData::create(record);
			return CardRules::calculatePower(*card);
		}
		return 0;
	case conquest:
		return user.mapPoint();
	case luck:
		return toInt(comController::getDictParamDouble(user.getRecord(), "deck_gvg_extra_effect") + 100);
	case endless:
		return user.endlessBeforeDefeat();
	}
	return 0;
}

std::vector<MemberOrder::Row> MemberOrder::rank(const std::vector<Ref<GuildUserData>>& users) const
{
	struct Entry {
		std::array<int, 3> values;
		GuildUserData* user;
	};
	std::vector<Entry> entries;
	for (GuildUserData* const user : users)
		entries.push_back(
		    {{getUserSortValue(*user, keys[0]), getUserSortValue(*user, keys[1]), getUserSortValue(*user, keys[2])},
		     user});
	std::ranges::stable_sort(entries, std::greater(), &Entry::values);

	std::vector<Row> rows;
	for (std::size_t i = 0; i < entries.size(); ++i) {
		const bool isTied = i > 0 && entries[i].values == entries[i - 1].values;
		rows.push_back({entries[i].user, isTied ? rows.back().rank : int(i) + 1});
	}
	return rows;
}
