// How many governing points lie in each castle of the conquest map, and how many it takes. Areas and castles count from
// 1; a castle that the table lacks has 0 of 1, and can't be changed.
#pragma once

#include "util/Game.h"

#include <map>

class MapData;

/// How far an area is governed. It is never 0 once a point has been spent, and never 100 while one is missing.
struct AreaPercent {
	static AreaPercent of(std::int64_t used, std::int64_t max);

	bool hasDecimal() const { return perMille % 10 != 0; }
	/// "99.9", "100"
	std::string getText() const;
	/// Hundreds, tens, ones and tenths; blanks before the ones.
	std::string getDigits() const;

	int perMille = 0;
};

class CastleTable {
public:
	static constexpr int areaCount = 12;

	struct Points {
		std::int64_t used = 0, max = 1;

		std::int64_t getCastleNeedPoint() const { return std::max<std::int64_t>(max - used, 0); }
		bool isFull() const { return used >= max; }
		/// "1,200 / 3,000"
		std::string makeNeedPointText() const;
	};

	/// The castles of the master table, with the points of that guild's state.
	void load(const MapData& state);

	Points getCastle(int area, int castle) const;
	Points getArea(int area) const;
	AreaPercent getAreaPercent(int area) const;
	/// Has any point been spent; is every castle full?
	bool isStartBattle() const;
	bool isAllOccupy() const;

	void setUsed(int area, int castle, std::int64_t used);
	void setAllEmpty();
	void setAllFull();

private:
	std::map<std::pair<int, int>, Points> castles_;
};
