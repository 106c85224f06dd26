/*
 * Works out a siege's cost, health, time and texts from the records passed in, and keeps no state
 * of its own.
 */
#include "Classes/WithFooterScene/Castle/CastleUtil.h"

#include "model/RaidData.h"
#include "model/Records.h"
#include "util/comController.h"

#include <algorithm>

namespace castle {

int getCost(const RaidData& raid)
{
	return raid.first_attack_flag() == 1 ? 0 : comController::getDictParamInt(raid.raid_boss_data(), "request_ap");
}

int getMostHp(const RaidData& raid)
{
	return comController::getDictParamInt(raid.raid_boss_unit(), "hp");
}

int getHpPercent(const RaidData& raid)
{
	const int most = getMostHp(raid);
	// The product is made in floating point, so large values can't overflow an int. The fraction
	// is cut off: 299 of 300 gives 99, and 1 of 300 gives 0 though the castle still stands.
	return most > 0 ? int(std::clamp(float(raid.hp()) * 100 / float(most), 0.f, 100.f)) : 0;
}

std::string getStrRaidDisclosureRange(int range, bool isShort)
{
	if (range == onlyFinder)
		return "非公開";
	if (range == finderGuild || range == everyone)
		return std::string(range == everyone ? "全体" : "ギルド") + (isShort ? "" : "公開");
	LOG_WARNING("不明な範囲指定:%d", range);
	return "";
}

std::string getTimeText(std::int64_t secondsLeft)
{
	const std::int64_t left = std::max<std::int64_t>(secondsLeft, 0);
	// 7147 seconds give "01:59:07". Hours are not wrapped into days, so 100 hours read
	// "100:00:00".
	return format("%02d:%02d:%02d", int(left / 3600), int(left / 60 % 60), int(left % 60));
}

std::vector<Ref<Dictionary>> getShownSchedules(const Array* schedules)
{
	static constexpr std::size_t lines = 2;
	const auto isOpen = [](const Ref<Dictionary>& siege) {
		return comController::getDictParamInt(siege, "is_closed") == 0;
	};
	std::vector<Ref<Dictionary>> sieges = Records::of(schedules);
	// Closed sieges are dropped only from a list of three or more, and only those ahead of the
	// first open one. Of four with the first two closed, the third and fourth remain; if all are
	// closed, none does. The resize can only shorten the list.
	if (sieges.size() > lines)
		sieges.erase(sieges.begin(), std::ranges::find_if(sieges, isOpen));
	sieges.resize(std::min(sieges.size(), lines));
	return sieges;
}

} // namespace castle
