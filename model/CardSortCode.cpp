/*
 * Translates the codes of sort buttons into CardList sort types and button texts, by position in
 * one table. Both questions go through getOrder, so an unknown code gets the type and also the
 * text of the newest first.
 */
#include "model/CardSortCode.h"

#include "model/CardList.h"

namespace {

struct Order {
	CardList::SORT_TYPE type;
	const char* name;
};

/// By code.
constexpr Order orders[] = {
    {CardList::dateDown, "最近入手した順"},
    {CardList::dateUp, "昔に入手した順"},
    {CardList::costDown, "コストの高い順"},
    {CardList::costUp, ""},
    {CardList::rarityDown, "レア度の高い順"},
    {CardList::rarityUp, "レア度の低い順"},
    {CardList::levelDown, "レベルの高い順"},
    {CardList::levelUp, "レベルの低い順"},
    {CardList::attackDown, "攻撃力の高い順"},
    {CardList::attackUp, "攻撃力の低い順"},
    {CardList::powerDown, "戦力の高い順"},
    {CardList::powerUp, "戦力の低い順"},
    {CardList::materialOrder, "強化素材優先"},
    {CardList::defenseDown, "防衛力の高い順"},
    {CardList::defenseUp, "防衛力の低い順"},
    {CardList::hpDown, "兵力の高い順"},
    {CardList::hpUp, "兵力の低い順"},
    {CardList::seekRangeDown, "索敵の広い順"},
    {CardList::seekRangeUp, ""},
    {CardList::attackSpeedDown, "攻撃の速い順"},
    {CardList::attackSpeedUp, ""},
    {CardList::boon1Down, "武運の高い順"},
    {CardList::boon2Down, "知運の高い順"},
    {CardList::boon4Down, "祭運の高い順"},
};
// Rows stand in the order of the codes, which differ from the sort types: costDown is code 2 but
// sort type 10. Only their number is checked here. Since codes are stored, a new one belongs at
// the end.
static_assert(std::size(orders) == CardSortCode::saiunDown + 1);

const Order& getOrder(int code)
{
	return orders[code >= 0 && code < int(std::size(orders)) ? code : CardSortCode::newest];
}

} // namespace

int CardSortCode::getSortType(int code)
{
	return getOrder(code).type;
}

const char* CardSortCode::getName(int code)
{
	return getOrder(code).name;
}
