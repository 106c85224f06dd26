/*
 * Works out combat power from a card's fighting values and skills, adds it up for a deck, and
 * answers which boons and event periods count now. calculateTotalPower runs each card through
 * calculatePower, whereas the totals for living cards are read from the data pool. The boon
 * questions build on each other: event number, bit mask, then the yes or no of canExtraType.
 */
#include "model/CardRules.h"

#include "model/DeckData.h"
#include "model/UnitData.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

namespace {

/// As whole numbers first, and then in single precision.
float multiply(int a, int b)
{
	return float(toInt(double(a) * b));
}

/// A sum of powers is cut after every addition.
void add(int& sum, int power)
{
	// Single precision holds every whole number only up to 16777216: there, adding 1 changes
	// nothing. Adding in another order or in int can thus give another sum.
	sum = toInt(float(sum) + float(power));
}

} // namespace

// The server and other players see the same numbers, and lists sort by them: the order of the steps, and which of them
// are in single and which in double precision, are part of the rule.
int CardRules::calculatePower(const CardData& card)
{
	const int attackSpeed = card.getAttackSpeed(), range = card.getSeekRangeType();
	const float seek = float(range);
	const float pace = card.getSpeedType() == 0 ? float(104.0 - card.getMoveSpeed() / 100.0) : 90.f;
	const float far = range <= 2 ? 1.f : 0.66f;
	const float area = card.getAttackArea() == 0 ? 0.01f : 0.007f;
	const double hpDivisor = 100.0 - seek * 10.0, attackDivisor = seek + 99.f, defenseDivisor = 115.0 - seek * 15.0;
	// Keeps the divisions below from a zero or negative divisor. A seek range of 7 leaves a
	// defense divisor of 10; 8 makes it -5 and the power 0.
	if (attackSpeed <= 0 || pace <= 0 || hpDivisor <= 0 || attackDivisor <= 0 || defenseDivisor <= 0)
		return 0;

	const float hp = float(card.getHp() * 100.0 / hpDivisor * 100.0 / pace * 0.5);
	const float attack = float(card.getAtk() * 30.0 / attackSpeed / area / far / attackDivisor);
	const float defense = float(card.getDef() * 100.0 / pace * 100.0 / defenseDivisor * 0.75);
	const float strength = hp + attack + defense;

	float passive = 0;
	for (int slot = 0; slot < CardData::passiveSlots; ++slot)
		if (card.getPassiveID(slot) > 1)
			passive += multiply(card.getPassiveSkillAssessment(slot), card.getPassiveIDLvl(slot));
	const float active = multiply(card.getActiveSkillAssessment(), card.getActiveIDLvl());
	// Skill points raise the strength by their share of 100000: an active assessment of 2000 at
	// level 5 and no passives give 110000 / 100000, a factor of 1.1.
	const float skills = (active + 100000.f + passive) / 100000.f;
	return toInt(strength * skills);
}

PowerTotals CardRules::calculateTotalPower(const Array* cards)
{
	PowerTotals totals;
	int* const byAttribute[] = {&totals.infantry, &totals.cavalry, &totals.archers, &totals.special};
	for (int i = 0; cards && i < cards->size(); ++i)
		if (const auto* card = cards->get<CardData>(i)) {
			const int power = calculatePower(*card), attribute = card->getAttribute();
			// A card of another attribute counts in the total alone, so the total can exceed the
			// sum of the four.
			if (attribute >= 1 && attribute <= 4)
				add(*byAttribute[attribute - 1], power);
			add(totals.total, power);
		}
	return totals;
}

PowerTotals CardRules::calculateTotalPowerOnlyLiving(int kind)
{
	static constexpr const char* paths[] = {"pc.pc_power", "pc.pc_power_corr", "pc.pc_power_diff"};
	PowerTotals totals;
	if (kind >= 0 && kind < int(std::size(paths))) {
		const Array* powers = dataPool().getArray(paths[kind]);
		const auto at = [&](int index) { return ModelDataBase::getInt(powers, index); };
		// The pool's array holds the total first, then the unit types in the order of PowerTotals.
		totals = {at(0), at(1), at(2), at(3), at(4)};
	}
	LOG_DEBUG("type = %d total %d,歩兵 %d,騎兵 %d,弓兵 %d,特殊兵 %d", kind, totals.total, totals.infantry,
	          totals.cavalry, totals.archers, totals.special);
	return totals;
}

std::array<int, 5> CardRules::calcExtraPercent(const std::vector<UnitData>& units)
{
	std::array<int, 5> percents = {};
	for (const UnitData& unit : units) {
		const auto boon = unit.getCardData() ? unit.getCardData()->getExtraEffect() : std::nullopt;
		if (!boon)
			continue;
		if (boon->type >= int(percents.size())) {
			LOG_ERROR("extra type error %s:%d", __FILE__, __LINE__);
			continue;
		}
		int& percent = percents[std::size_t(boon->type)];
		// Boons of one type add up: 10 from a guild member and 20 from an outsider give 10 + 10 =
		// 20.
		percent = toInt(double(percent) + (unit.isGuildMember() ? boon->value : boon->value / 2));
	}
	return percents;
}

int CardRules::getExtraType()
{
	const int type = comController::getDictParamInt(dataPool().getPoolDictionary(), "extra_effect_type");
	LOG_DEBUG("BusyouUtil::getExtraType() type:%d", type);
	return type;
}

int CardRules::getExtraTypeBit()
{
	// Event type 3 sets two bits: 5 is binary 101. Shifted by 2 for boon type 3 it leaves 1, a
	// yes; shifted by 1 for boon type 2 it leaves 2, whose lowest bit is 0, a no.
	static constexpr int bits[] = {0, 1, 2, 5, 8};
	const int type = getExtraType();
	return type >= 0 && type < int(std::size(bits)) ? bits[type] : 0;
}

bool CardRules::canExtraType(int type)
{
	return type > CardData::noBoon && type <= CardData::saiun && (getExtraTypeBit() >> (type - 1) & 1);
}

bool CardRules::isEventPeriod(std::int64_t now, std::int64_t begin, std::int64_t end)
{
	// The zero tests matter: with begin 0, end 200 and now 100 the bare range would fit, yet the
	// answer is false.
	return begin != 0 && end != 0 && begin <= now && now <= end;
}

bool CardRules::isEventPeriod(std::int64_t now, const Dictionary* record, std::string_view beginKey,
                              std::string_view endKey)
{
	return isEventPeriod(now, ModelDataBase::getInt(record, beginKey), ModelDataBase::getInt(record, endKey));
}

Dictionary* CardRules::getPcCard(int cardIndex)
{
	return dataPool().getDictionary(format("pc.cards.%d", cardIndex));
}

std::set<int> CardRules::getUseCards()
{
	return DeckData::getUseCards(true);
}

int CardRules::getCardFaceGraID(int card)
{
	return dataPool().getInt(format("st.card_data.%d.face_gra_id", card));
}

int CardRules::getCardKiraCard(int card)
{
	return dataPool().getInt(format("st.card_data.%d.kira_card", card));
}
