/*
 * Ranks a guild's members by three values in turn, and holds the table of orders to choose from.
 * sortListV2 gets the values of an order's keys from getUserSortValue, sorts the rows and has
 * updateRankingList number them. The table is static, so the span from getAll stays valid.
 */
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
	// Indexed by the enum's number, so the labels must keep the order of MemberValue: conquest is
	// 3 and gives 統治P.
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
		// The record holds the difference from 100: an effect of 5 ranks as 105.
		return toInt(comController::getDictParamDouble(user.getRecord(), "deck_gvg_extra_effect") + 100);
	case endless:
		return user.endlessBeforeDefeat();
	}
	return 0;
}

static void updateRankingList(std::vector<MemberOrder::Row>& rows)
{
	// Each row is compared only with the one above it, so the rows must already be sorted.
	for (std::size_t i = 0; i < rows.size(); ++i)
		rows[i].rank = i > 0 && rows[i].values == rows[i - 1].values ? rows[i - 1].rank : int(i) + 1;
}

std::vector<MemberOrder::Row> MemberOrder::sortListV2(const std::vector<Ref<GuildUserData>>& users) const
{
	std::vector<Row> rows;
	for (GuildUserData* const user : users)
		rows.push_back(
		    {user,
		     {getUserSortValue(*user, keys[0]), getUserSortValue(*user, keys[1]), getUserSortValue(*user, keys[2])}});
	// Arrays compare place by place, so a later key counts only when the earlier ones tie. On a
	// full tie the stable sort keeps the order of users.
	std::ranges::stable_sort(rows, std::greater(), &Row::values);
	updateRankingList(rows);
	return rows;
}
