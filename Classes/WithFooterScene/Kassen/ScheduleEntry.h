// One battle of a league's schedule. The server sends it as an array whose places have the meanings below.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"

struct ScheduleEntry {
	ScheduleEntry() = default;
	explicit ScheduleEntry(const Array* entry);

	/// What the schedule's page and the top page's rows show alike: stage, opponent and his rank.
	void show(WidgetTree row) const;
	void showPoints(WidgetTree row, bool hasWon) const;

	std::int64_t begin = 0, end = 0;
	std::string rivalName, rivalID, battleID;
	/// Below 0 when they aren't known.
	std::int64_t ownPoints = -1, rivalPoints = -1;
	int stage = 0, rivalRank = 0;
	bool isFinished = false;
	/// Whether the player wants to fight in the vanguard, once he has said so.
	std::optional<bool> isVanguard;
};

/// A tie counts, unless nobody has scored.
inline bool isWarWon(std::int64_t ownPoints, std::int64_t rivalPoints)
{
	return ownPoints >= rivalPoints && ownPoints != 0;
}
