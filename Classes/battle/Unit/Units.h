// Lists of units, the two sides of the field as such lists, and the draws of the rules.
#pragma once

#include "util/Game.h"

#include <functional>

class ZKUnitBase;

/// Cheap to make and to copy. The rules walk copies: a hit may fire a passive skill that changes anything.
using Units = std::vector<Ref<ZKUnitBase>, Memory::Allocator<Ref<ZKUnitBase>>>;

/// The field's enemies or its card units, in the field's order, dead ones too.
Units getSide(bool enemies);

bool contains(const Units& units, const ZKUnitBase* unit);
/// Unless it is null or listed already.
void addOnce(Units& units, ZKUnitBase* unit);
void addOnce(Units& units, const Units& more);
Units getLiving(Units units);

/// Of the units whose measure is below the limit, the first with the lowest; else null.
template <class Number, class Measure>
ZKUnitBase* findLowest(const Units& units, Number limit, Measure measure)
{
	ZKUnitBase* best = nullptr;
	for (const auto& unit : units) {
		if (const Number value = std::invoke(measure, *unit); value < limit) {
			limit = value;
			best = unit;
		}
	}
	return best;
}

/// The same for the highest above 0.
template <class Measure>
ZKUnitBase* findHighest(const Units& units, Measure measure)
{
	return findLowest(units, 0.0, [&](const ZKUnitBase& unit) { return -double(std::invoke(measure, unit)); });
}

/// The rules' next random number, from 0 up to 1.
double drawFraction();
inline int drawBelow(int count)
{
	return int(drawFraction() * count);
}
/// Null, without a draw, from an empty list.
ZKUnitBase* pickAtRandom(const Units& units);
