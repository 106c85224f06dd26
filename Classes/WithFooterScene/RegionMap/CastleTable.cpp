/*
 * Keeps the points spent and needed for each castle, and derives from them the sums and
 * percentages of the areas. `load` replaces the whole table from the master data and a guild's
 * state; the setters then change only the points spent. Sums and percentages are worked out anew
 * at each call, so they follow such changes at once.
 */
#include "Classes/WithFooterScene/RegionMap/CastleTable.h"

#include "model/MapData.h"
#include "model/RegionMapData.h"
#include "util/comController.h"

AreaPercent AreaPercent::of(std::int64_t used, std::int64_t max)
{
	if (max <= 0 || used <= 0)
		return {0};
	if (used >= max)
		return {1000};
	// Rounds to the nearest tenth of a percent but keeps off both ends. 1 of 100,000 would round
	// to 0 and becomes 1, "0.1"; 99,999 would round to 1000 and becomes 999, "99.9".
	return {std::clamp(int(std::floor(double(used) * 1000 / double(max) + 0.5)), 1, 999)};
}

std::string AreaPercent::getText() const
{
	// 125 gives "12.5" and 120 gives "12".
	return hasDecimal() ? format("%d.%d", perMille / 10, perMille % 10) : std::to_string(perMille / 10);
}

std::string AreaPercent::getDigits() const
{
	// At least two digits in a width of four: 5 gives "  05", 999 gives " 999".
	return format("%4.2d", perMille);
}

std::string CastleTable::Points::makeNeedPointText() const
{
	return comController::addComma(used) + " / " + comController::addComma(max);
}

void CastleTable::load(const MapData& state)
{
	castles_.clear();
	for (const auto& [area, count] : RegionMapData::getCastlesInArea())
		for (int castle = 1; area >= 1 && area <= areaCount && castle <= count; ++castle) {
			const Ref<RegionMapData> master = RegionMapData::createByID(area, castle);
			// A castle without master data needs 1 point, so that it doesn't count as full from
			// the start.
			castles_[{area, castle}] = {state.getCastleUsedPoint(area, castle), master ? master->getPoint() : 1};
		}
}

CastleTable::Points CastleTable::getCastle(int area, int castle) const
{
	const auto found = castles_.find({area, castle});
	return found != castles_.end() ? found->second : Points{};
}

CastleTable::Points CastleTable::getArea(int area) const
{
	// Not the default of 0 of 1, which would add a point to the need. An area without castles
	// stays at 0 of 0, which `AreaPercent::of` takes as 0.
	Points sum{0, 0};
	for (const auto& [place, points] : castles_)
		if (place.first == area) {
			sum.used += points.used;
			sum.max += points.max;
		}
	return sum;
}

AreaPercent CastleTable::getAreaPercent(int area) const
{
	const Points points = getArea(area);
	return AreaPercent::of(points.used, points.max);
}

bool CastleTable::isStartBattle() const
{
	return std::ranges::any_of(castles_, [](const auto& castle) { return castle.second.used > 0; });
}

bool CastleTable::isAllOccupy() const
{
	return std::ranges::all_of(castles_, [](const auto& castle) { return castle.second.isFull(); });
}

void CastleTable::setUsed(int area, int castle, std::int64_t used)
{
	// Looked up with `find`, since `operator[]` would add a castle that the table lacks.
	if (const auto found = castles_.find({area, castle}); found != castles_.end())
		found->second.used = used;
}

void CastleTable::setAllEmpty()
{
	for (auto& [place, points] : castles_)
		points.used = 0;
}

void CastleTable::setAllFull()
{
	for (auto& [place, points] : castles_)
		points.used = points.max;
}
