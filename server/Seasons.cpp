#include "server/Seasons.h"

#include "server/Calendar.h"
#include "server/Families.h"

namespace server::seasons {

namespace {

struct Season {
	const char* name;
	calendar::Period (*get)(std::int64_t time);
	/// Each gets the number of days, weeks or months since then, 1 for the last.
	std::vector<void (*)(Visit& visit, int ago)> ends;
};

/// What a battle brings counts for the moment at which it has begun, if nothing has ended since: a midnight comes after
/// it.
void goBackToBattle(Visit& visit)
{
	const std::int64_t begin = getTime(visit.notes, "battle.begin");
	if (begin > 0 && visit.form.getInt("battle_result_id") == getInt(visit.notes, "battle.id") &&
	    calendar::getDay(begin).number == getInt(visit.notes, "here.day"))
		visit.now = begin;
}

/// A clock that has lost its date comes right with a leap. Nothing has ended by that: the player goes on from where he
/// was before it, and the presents that have come since aren't old.
void passOverLostDate(Visit& visit)
{
	Json& here = reach(visit.notes, "here");
	const int today = calendar::getDay(visit.now).number, last = getInt(here, "day");
	if (today < last) {
		here["presents"] = getInt(visit.notes, "presents"); // the last one's number
		visit.notes.emplace("here_before", here);
	}
	if (today <= last)
		return;
	const Json before = visit.notes.value("here_before", Json());
	visit.notes.erase("here_before");
	if (!before.is_object() || today <= last + 1 || today < getInt(before, "day"))
		return;
	here = before;
	for (auto& [number, present] : reach(visit.pool, "present.present_list").items())
		if (std::stoi(number) > getInt(before, "presents"))
			present["create_time"] = visit.now;
}

} // namespace

void turn(Visit& visit)
{
	if (calendar::getDay(visit.now).number != getInt(visit.notes, "here.day"))
		goBackToBattle(visit);
	passOverLostDate(visit);
	using namespace families;
	static const Season all[] = {{"day", calendar::getDay, {endBeginnerDay, endWarDay, endDrawDay, endPresentDay}},
	                             {"week", calendar::getWeek, {endSiegeWeek, endEndlessWeek, endWarWeek}},
	                             {"month", calendar::getMonth, {endEventMonth, endShopMonth, endDrawMonth}}};
	for (const auto& [name, get, ends] : all) {
		Json& last = visit.notes["here"][name];
		const int now = get(visit.now).number, ago = last.is_number() ? now - last.get<int>() : 0;
		// Who has travelled west may be back in the evening before. What has ended then doesn't end again.
		if (ago == -1 && get != calendar::getDay)
			continue;
		last = now; // also for a player who hasn't been counted yet, and after a clock that was ahead
		if (ago > 0)
			for (const auto end : ends)
				end(visit, ago);
	}
}

} // namespace server::seasons
