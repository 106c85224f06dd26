/*
 * Feeds battles with extreme numbers and checks that they keep moving. Each of the sixty rounds
 * spoils tuning values, graphics, units, skills and passives at random, starts a battle and fires
 * the cards' skills in turn. Progress is measured by the battle's frame count, which has to
 * advance within a bounded number of ticks unless the battle asks to end.
 */
#include "tests/Classes/battle/RulesTest.h"

using AbsurdDataTest = RulesTest;

// Run under the checkers, this finds overflows and bad indices; by itself, a battle that stops moving.
TEST_F(AbsurdDataTest, NoNumberStopsTheBattle)
{
	// The fixed seed makes every run draw the same battles, so the round printed on failure points
	// to the same data again.
	Random random(7);
	const auto pick = [&](std::initializer_list<double> numbers) {
		return numbers.begin()[random.nextBelow(int(numbers.size()))];
	};
	// Every fifth number, in lists too.
	const auto spoil = [&](Json record) {
		// The record is a copy, so the caller's own, such as soldier, stays whole. The loops go
		// two levels deep: a member that is a list has its elements replaced, not the list itself.
		for (Json& member : record)
			for (Json& number : member) // a number is a list of itself
				if (random.nextBelow(5) == 0)
					number = pick({0, -1, 1, 999, -5000, 2147483647, -2147483648.0, 1e30});
		return record;
	};
	const auto kind = [&] { return pick({1, 2, 3, 4, 5, 6, 8, 9, 10, 21, 31, 41, 42, 101}); };
	const auto passives = [&] {
		return Json::array({spoil({{"useEffectID", {pick({1, 2, 3, 4})}},
		                           {"checkActive", {pick({0, 1, 2, 3})}},
		                           {"checkPos1", {7}},
		                           {"checkProvision", {pick({21, 31, 32, 33})}},
		                           {"checkValue", {5}},
		                           {"checkRange1", {pick({7, 11, 12, 41, 106})}},
		                           {"changeParam", {kind()}},
		                           {"impactType", {0}},
		                           {"impactValue", {pick({3000, -3000})}},
		                           {"impactLevelValue", {1}}})});
	};
	const auto unit = [&] {
		Json values = spoil(with(soldier, {{"unit_id", pick({swordsman, archer, healer})},
		                                   {"unit_number", 3},
		                                   {"hp_remain", 900},
		                                   {"seek_range_s", 300},
		                                   {"seek_range_f", 900},
		                                   {"attack_range_f", 300},
		                                   {"attack_area", 2},
		                                   {"attack_line_Y", 999},
		                                   {"give_all", 0},
		                                   {"take_all", 0},
		                                   {"active_level", 1}}));
		// The skill is added after the unit has been spoiled, and spoiled by itself. Inside the
		// unit it would lie a level deeper, and its lists would be replaced whole by single
		// numbers. The enemies' passive_dat is merged in late in the same way.
		values["special_dat"] = spoil({{"use_effect_id", pick({1, 2, 3, 4})},
		                               {"use_skill_num", 9},
		                               {"impact_time", {30}},
		                               {"impact_range", pick({0, 1, 3, 13, 40, 47, 1106})},
		                               {"impact_num", {3, 3}},
		                               {"skill_type", {pick({0, 0, 5, 6, 7}), 0}},
		                               {"change_param", {kind(), kind()}},
		                               {"impact_type", {0, 1}},
		                               {"impact_value", {3000, -300}},
		                               {"impact_level_value", {1, 1}}});
		return values;
	};

	for (int round = 0; round < 60; ++round) {
		// Tuning values and graphics are set anew in each round before begin(), so that what one
		// round spoiled does not carry over into the next.
		for (const int index : {61, 62, 78, 93, 94, 96})
			data["tuning_parameter"][std::to_string(index)] = spoil({{"value", 5}});
		graphic = spoil({{"animation_frame_start", {1, 11, 21, 37, 53, 63}},
		                 {"animation_frame_count", {10, 10, 16, 16, 10, 10}},
		                 {"attackeffect_id", 1},
		                 {"attackeffect_vector_count", 15},
		                 {"attackeffect_slashwait", 3},
		                 {"attackhiteffect_id", 1},
		                 {"hitteffect_frame", 5},
		                 {"attackeffect_hit_frame", 10},
		                 {"attack_hit_pos_type", 7},
		                 {"attackeffect_object_frame", 4}});
		for (const int position : {2, 4, 5}) {
			addCard(position, unit(), passives());
			// Lane -1 and rank -7 are drawn on purpose: no lane or rank may be taken for a valid
			// index.
			addEnemy(int(pick({walkingLane, 5, -1})), with(unit(), {{"passive_dat", passives()}}),
			         EnemyRank(pick({0, 1, 3, 4, -7})));
		}
		begin();
		for (int turn = 0; turn < 6 && !battle->isEndRequested(); ++turn) {
			const int goal = battle->getFrameCount() + 40;
			// Six turns over three cards, numbered from 1, tap each card twice.
			battle->charaTapEx(1 + turn % 3);
			battle->actionStartSkillInstruct();
			// Forty frames may take more than forty ticks, because the field stands still during
			// skills; a thousand leaves ample room and still catches a battle that is stuck.
			ASSERT_LT(tickUntil([&] { return battle->getFrameCount() >= goal || battle->isEndRequested(); }), 1000)
			    << round;
		}
		end();
	}
}
