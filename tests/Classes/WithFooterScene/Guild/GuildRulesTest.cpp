/*
 * Checks how guild members are ranked and filtered, and which times of war a guild search accepts.
 * The ranking test puts a member list in the data pool and reads it back through PlayerRows and
 * MemberOrder; the search test needs only the conditions object.
 */
#include "Classes/WithFooterScene/Common/PlayerRows.h"
#include "Classes/WithFooterScene/Guild/GuildSearchConditions.h"
#include "Classes/WithFooterScene/Guild/MemberOrder.h"
#include "model/ElapsedTime.h"
#include "tests/model/Pool.h"

namespace {

using GuildRulesTest = PoolTest;

TEST_F(GuildRulesTest, EqualMembersShareARank)
{
	receive(R"({"list": [
		{"player_name": "a", "card_attr": 2, "deck_total_power": 5, "season_union_point": 1, "deck_gvg_extra_effect": 5.5},
		{"player_name": "b", "card_attr": 3, "deck_total_power": 9, "season_union_point": 1},
		{"player_name": "c", "card_attr": 1, "deck_total_power": 5, "season_union_point": 2},
		{"player_name": "d", "card_attr": 3, "deck_total_power": 9, "season_union_point": 1}]})");
	// Writes each row as rank and name. Equal members share a rank and the next one skips: b and d
	// are both 1, so c is 3. Members a and c have the same power, but c has more season points and
	// so ranks before a.
	const auto list = [](std::size_t order, int filter) {
		std::string text;
		for (const auto& [user, values, rank] :
		     MemberOrder::getAll()[order].sortListV2(PlayerRows::filter(PlayerRows::at("list"), filter)))
			text += std::to_string(rank) + user->playerName();
		return text;
	};
	EXPECT_EQ(list(0, 0), "1b1d3c4a");
	EXPECT_EQ(list(2, 0), "1c2b2d4a");
	EXPECT_EQ(list(3, 0), "1a2b2d4c");
	EXPECT_EQ(list(0, 2), "1b1d") << "the archers' button comes before the cavalry's";
	EXPECT_EQ(list(0, 4), "");
	EXPECT_EQ(getUserSortValue(*PlayerRows::at("list")[0], MemberValue::luck), 105);
	EXPECT_EQ(getElapsedTimeText(now + 300), "") << "this device's clock is behind";
}

TEST_F(GuildRulesTest, TwoTimesOfWarAtMost)
{
	// The string has slot 4 at the left and slot 0 at the right. A third slot is refused until one
	// is released: 2, 3, 2, 4 leaves 3 and 4. With `hasOneMorning`, slot 0 is refused while slot 1
	// is set.
	const struct {
		std::vector<std::size_t> pressed;
		bool hasOneMorning;
		const char* slots; // the last first
	} cases[] = {{{2, 3, 4}, true, "01100"},
	             {{2, 2}, true, "00000"},
	             {{1, 0}, true, "00010"},
	             {{1, 0}, false, "00011"},
	             {{2, 3, 2, 4}, true, "11000"}};
	for (const auto& [pressed, hasOneMorning, slots] : cases) {
		GuildSearchConditions conditions;
		for (const std::size_t slot : pressed)
			conditions.toggle(slot, hasOneMorning);
		EXPECT_EQ(conditions.slots.to_string(), slots);
	}
}

} // namespace
