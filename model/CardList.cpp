/*
 * Builds the number lists behind the card screens: each record becomes a temporary card, passes
 * the attribute, rarity and purpose filters, and leaves an Item with its number and up to three
 * sort keys. The sorts table decides both how the keys are filled and how they are compared, so
 * setSortParam and sortItems must get the same sort type. Material purposes judge against the base
 * card, which has to be set before the list is created.
 */
#include "model/CardList.h"

#include "model/CardDataZukan.h"
#include "model/CardRules.h"

#include <tuple>

namespace {

template <int boon>
int getBoonValue(const CardData& card)
{
	const auto effect = card.getExtraEffect();
	return effect && effect->type == boon ? effect->value : 0;
}

/// Fodder first, warlords last.
int getMaterialPlace(const CardData& card)
{
	// Indexed by card type: type 1 gets place 1 and comes first, type 5 gets place 2, type 0 gets
	// place 7 and comes last. A type outside the table gets 6, just ahead of type 0.
	static constexpr int places[] = {7, 1, 3, 4, 5, 2};
	const int type = card.getCardType();
	return type >= 0 && type < int(std::size(places)) ? places[type] : 6;
}

int getPower(const CardData& card)
{
	return CardRules::calculatePower(card);
}
template <int (CardData::*getter)() const>
int get(const CardData& card)
{
	return (card.*getter)();
}

/// What a list is sorted by, and what decides between equal cards.
struct Sort {
	enum Order { none, up, down } order;
	int (*key)(const CardData&);
	enum Ties { stay, byPowerThenID, byID } ties = byPowerThenID;
};
// Row n belongs to SORT_TYPE n, so a new sort needs its row at the same position. The assertion
// below checks the number of rows, not their order.
constexpr Sort sorts[] = {
    {Sort::none, get<&CardData::getZukanNo>, Sort::stay},
    {Sort::up, get<&CardData::getZukanNo>, Sort::stay},
    {Sort::down, get<&CardData::getDate>},
    {Sort::up, get<&CardData::getDate>},
    {Sort::down, get<&CardData::getRarity>},
    {Sort::up, get<&CardData::getRarity>},
    {Sort::down, get<&CardData::getLvl>, Sort::stay},
    {Sort::up, get<&CardData::getLvl>, Sort::stay},
    {Sort::down, get<&CardData::getAtk>},
    {Sort::up, get<&CardData::getAtk>},
    {Sort::down, get<&CardData::getCost>},
    {Sort::up, get<&CardData::getCost>},
    {Sort::down, getPower, Sort::byID},
    {Sort::up, getPower, Sort::byID},
    {Sort::up, getMaterialPlace, Sort::byID},
    {Sort::down, get<&CardData::getFavorite>, Sort::stay},
    {Sort::up, get<&CardData::getZukanNo>, Sort::stay},
    {Sort::down, get<&CardData::getDef>},
    {Sort::up, get<&CardData::getDef>},
    {Sort::down, get<&CardData::getHp>},
    {Sort::up, get<&CardData::getHp>},
    {Sort::down, get<&CardData::getSeekRangeType>},
    {Sort::up, get<&CardData::getSeekRangeType>},
    {Sort::down, get<&CardData::getAttackSpeedType>},
    {Sort::up, get<&CardData::getAttackSpeedType>},
    {Sort::down, getBoonValue<CardData::buun>},
    {Sort::down, getBoonValue<CardData::chiun>},
    {Sort::down, getBoonValue<CardData::saiun>},
};
static_assert(std::size(sorts) == CardList::sortTypeCount);

const Sort* findSort(int type)
{
	return type >= 0 && type < CardList::sortTypeCount ? &sorts[type] : nullptr;
}

void sortItems(std::vector<CardList::Item>& items, int type)
{
	const Sort* sort = findSort(type);
	if (!sort)
		return;
	if (sort->order == Sort::none) {
		LOG_ERROR("createCardList: sort type %d is none", type);
		return;
	}
	// Negated keys turn descending order into ascending: for attackDown, attacks of 500 and 300
	// become -500 and -300, and 500 comes first. With stay the later keys are 0 on every item, so
	// the stable sort keeps the table's order.
	std::ranges::stable_sort(items, std::less(), [&](const CardList::Item& item) {
		// In 64 bits every key has its negative.
		const std::int64_t first = item.key1, second = item.key2;
		return std::tuple(sort->order == Sort::down ? -first : first, sort->ties == Sort::byID ? second : -second,
		                  item.key3);
	});
}

} // namespace

Ref<Array> CardList::createCardList(int attribute, int purpose, int rarity, int sort, int cardType) const
{
	std::vector<Item> items;
	CardData::KiraCards kiraCards;
	const auto take = [&](const CardData& card) {
		if (isDispCard(card, attribute, purpose, rarity, kiraCards))
			setSortParam(items.emplace_back(), card, card.getID(), sort);
	};
	// A cardType other than the two known ones leaves both tables null and gives an empty list.
	if (const Dictionary* cards = cardType == ownCards ? CardData::getCardDataAll() : nullptr)
		for (auto entry : *cards)
			if (auto* record = as<Dictionary>(entry.value))
				take(CardData(record));
	if (const Dictionary* kinds = cardType == cardKinds ? CardDataZukan::getZukanDataAll() : nullptr)
		for (auto entry : *kinds)
			if (auto* record = as<Dictionary>(entry.value))
				take(CardDataZukan(record));

	sortItems(items, sort);
	Ref<Array> numbers = Array::create();
	numbers->reserve(int(items.size()));
	for (const Item& item : items)
		numbers->append(Integer::create(item.number));
	return numbers;
}

bool CardList::isDispCard(const CardData& card, int attribute, int purpose, int rarity) const
{
	CardData::KiraCards kiraCards;
	return isDispCard(card, attribute, purpose, rarity, kiraCards);
}

bool CardList::isDispCard(const CardData& card, int attribute, int purpose, int rarity,
                          CardData::KiraCards& kiraCards) const
{
	constexpr int lastAttribute = 6, lastRarity = 5;
	// An attribute outside 0 to 6 rejects every card, while a rarity outside 1 to 5 filters
	// nothing: attribute 7 empties the list, rarity 7 leaves it as it is.
	if (attribute != allAttributes && (attribute < 0 || attribute > lastAttribute || card.getAttribute() != attribute))
		return false;
	if (rarity >= 1 && rarity <= lastRarity && card.getRarity() != rarity)
		return false;
	return isFor(card, purpose, kiraCards);
}

bool CardList::isFor(const CardData& card, int purpose, CardData::KiraCards& kiraCards) const
{
	switch (purpose) {
	case kyoukaBase:
		return card.canKyoukaBase();
	case shinkaBase:
		return card.canShinkaBase(kiraCards);
	case hidenBase:
		return card.canHidenBase();
	case kyoukaMaterial:
		return card.canKyoukaMaterial(&baseCard_);
	case shinkaMaterial:
		return card.canShinkaMaterial(&baseCard_);
	case hidenMaterial:
		return card.canHidenMaterial(&baseCard_);
	case sale:
		return card.canSell();
	case pictureBook:
		return card.isDispZukan();
	case formation:
		return card.canFormation();
	case present:
		return card.canPresent();
	default:
		// allPurposes ends here too, as does any number without a case.
		return true;
	}
}

void CardList::setSortParam(Item& item, const CardData& card, int number, int type)
{
	// Resets all keys, so those that the sort leaves unused are 0 and count as equal.
	item = {.number = number};
	const Sort* sort = findSort(type);
	if (!sort)
		return;
	item.key1 = sort->key(card);
	if (sort->ties == Sort::byID) {
		item.key2 = card.getCardID();
	} else if (sort->ties == Sort::byPowerThenID) {
		// Power is worked out once per card here, not at each comparison.
		item.key2 = CardRules::calculatePower(card);
		item.key3 = card.getCardID();
	}
}
