/*
 * Checks two readers of battle data from the server. WaveSchedule turns a list of waves into the
 * frames in which its entries are due, along with totals and the time limit. team::read joins the
 * cells of a formation with the player's cards and the skill masters to make the members on the
 * field. Both get small JSON texts, mostly with gaps in them.
 */
#include "Classes/battle/Field/Team.h"
#include "Classes/battle/Field/WaveSchedule.h"
#include "net/QVJsonParser.h"
#include "net/ZKNetConnection.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

WaveSchedule makeSchedule(const char* json)
{
	return WaveSchedule(ZKNetConnection::parseJsonArray(json));
}

std::vector<int> getDue(const WaveSchedule& schedule, int frame)
{
	// begin and end come from two calls, which works only as long as getDue hands out the same
	// lasting storage and not a new container each time.
	return {schedule.getDue(frame).begin(), schedule.getDue(frame).end()};
}

} // namespace

TEST(WaveSchedule, DelaysAddUp)
{
	const WaveSchedule schedule = makeSchedule(R"([
		{"wave_countup_delay": 30, "wave_delay": 10, "enemy_id": 1, "wave_count": 1},
		{"wave_delay": 10, "enemy_id": 2, "wave_count": 3},
		{"wave_countup_delay": 60, "wave_count": 2}])");
	// Countup delays add up over the entries, while wave_delay counts for its own entry alone: 30
	// + 10 = 40 for the first two, 30 + 60 = 90 for the third.
	EXPECT_THAT(getDue(schedule, 40), ElementsAre(0, 1));
	EXPECT_THAT(getDue(schedule, 41), IsEmpty());
	EXPECT_THAT(getDue(schedule, 90), ElementsAre(2));
	// The third entry names no enemy and is not counted.
	EXPECT_EQ(schedule.getEnemyTotal(), 2);
	EXPECT_EQ(schedule.getWaveTotal(), 3);
}

TEST(WaveSchedule, AnEntryNeverOvertakes)
{
	const WaveSchedule schedule = makeSchedule(R"([{"wave_delay": 50}, {"wave_delay": 20}, {"wave_delay": 50}])");
	// Entry 1 would be due at 20 but stands behind one due at 50, so it must not come first; entry
	// 2 is still on time.
	EXPECT_THAT(getDue(schedule, 20), IsEmpty());
	EXPECT_THAT(getDue(schedule, 50), ElementsAre(0, 2));
}

TEST(WaveSchedule, TimeLimit)
{
	// An end entry sets the limit, 600 + 1800 = 2400; without one the countup delays alone do, and
	// the 5 is left out. Of two end entries the second, 300, holds. A sum of 4e9 stops at the
	// largest int, and the 7, which is no wave, is passed over.
	const std::pair<const char*, int> cases[] = {
	    {R"([{"wave_countup_delay": 600}, {"end_time": 1, "wave_delay": 1800}])", 2400},
	    {R"([{"wave_countup_delay": 600, "wave_delay": 5}])", 600},
	    {R"([{"end_time": 1, "wave_delay": 900}, {"end_time": 1, "wave_delay": 300}])", 300},
	    {R"([{"end_time": 1, "wave_delay": 2e9, "wave_countup_delay": 2e9}, 7])", std::numeric_limits<int>::max()}};
	for (const auto& [waves, limit] : cases)
		EXPECT_EQ(makeSchedule(waves).getTimeUpFrame(), limit) << waves;
}

TEST(Team, StandsInTheOrderOfItsCells)
{
	const Ref<Dictionary> battle = QVJsonParser::parse(R"({"my": [
		{"id": 11, "card_id": 1, "helper_id": "0", "passive_id": [0, 7, 9], "passive_id_lvl": [2, 3, 4]},
		{"id": 12, "card_id": 2, "helper_id": "0", "active_id": [5, 6, 0]},
		{"id": 13, "card_id": 3, "helper_id": "friend"}]})");
	const Ref<Dictionary> masters =
	    QVJsonParser::parse(R"({"active_skill_data": {"5": {"ID": 5}}, "passive_skill_data": {"7": {"ID": 7}}})");
	// The index is the place in the deck, the value a cell counted from 0, and -1 an empty place.
	// Places 1, 2 and 5 take the three cards in turn, and the result is sorted by cell.
	const std::vector<team::Member> members =
	    team::read(ZKNetConnection::parseJsonArray("[-1, 4, 0, -1, -1, 8]"), battle, masters);

	std::vector<std::array<int, 6>> rows;
	for (const team::Member& member : members)
		rows.push_back({member.cell, member.routeLine, member.marchDelay, member.deckIndex,
		                intOf(member.unit->get("leader_flag")), intOf(member.unit->get("card_index"))});
	using Row = std::array<int, 6>;
	// Value 0 becomes cell 1, 4 becomes 5 and 8 becomes 9. The helper's card comes out with deck
	// index 6 and card index 0. This must hold before members are picked by index below.
	ASSERT_THAT(rows, ElementsAre(Row{1, 2, 7, 2, 0, 12}, Row{5, 4, 8, 1, 1, 11}, Row{9, 7, 10, 6, 0, 0}));

	EXPECT_EQ(intOf(members[0].unit->get<Dictionary>("special_dat")->get("ID")), 5);
	// Of 0, 7 and 9 only 7 has a master, so one skill is left.
	EXPECT_EQ(members[1].unit->get<Array>("passive_dat")->size(), 1);
	// Skill 7 was second in its list, so it takes the second level, 3, although it is now the
	// first.
	EXPECT_EQ(intOf(members[1].unit->get<Array>("passive_levels")->get(0)), 3) << "the level of its own place";
}
