/*
 * Checks how the shared battle data controller reads a reply, and which cells the formation codes
 * name. The controller tests go through `hold`, which fills the global data pool and then builds a
 * new controller from it; the cell test needs neither and compares strings of digits.
 */
#include "Classes/battle/Models/FormationCells.h"
#include "tests/Classes/battle/RulesTest.h"

using BattleDataTest = RulesTest;

namespace {

battleDataController& hold(const std::string& reply)
{
	// The old instance has to go first: it keeps what it read when it was made, so a new reply in
	// the pool would not reach it.
	battleDataController::releaseInstance();
	dataPool().clear();
	dataPool().assign(QVJsonParser::parse(reply));
	return *battleDataController::sharedInstance();
}

} // namespace

TEST_F(BattleDataTest, WithoutABattleEverythingIsEmpty)
{
	battleDataController& held = hold("{}");
	EXPECT_FALSE(held.getBattleData() || held.getWaveData() || held.getMapData() || held.getRouteDataForNum(1));
	EXPECT_EQ(held.getTuningParamaterData(96), 0);
	EXPECT_TRUE(held.getBattleTicker()->isEmpty());
	EXPECT_EQ(held.getBattleStartParam_Level(), 1);
}

TEST_F(BattleDataTest, KeepsItsOwnCopyAndTheLeagueOnlyInGuildWars)
{
	for (const auto& [type, streak] : {std::pair{1, 0}, {2, 5}, {4, 0}, {7, 5}, {8, 5}}) {
		battleDataController& held = hold(format(R"({"pc": {"union_win_streak": 5},
			"battle": {"battle_type": %d, "wave": [{"ID": 1}], "tuning_parameter": {"96": {"value": -5000}}}})",
		                                         type));
		// The pool now holds an empty wave list, but the controller made before must still answer
		// with its one wave.
		dataPool().assign(QVJsonParser::parse(R"({"battle": {"wave": []}})"));
		EXPECT_EQ(held.getWinStreak(), streak) << type;
		EXPECT_EQ(held.getWaveData()->size(), 1);
		EXPECT_EQ(held.getTuningParamaterData(96), -5000);
		// The bitwise or is 0 only when both answers are, so neither a negative nor a large index
		// may yield anything.
		EXPECT_EQ(held.getTuningParamaterData(-1) | held.getTuningParamaterData(1000), 0);
	}
}

TEST_F(BattleDataTest, ACastleBelowHalfItsHPHasTheDamagedMap)
{
	// Map 1 names record 2 as its next picture. Exactly half, 500 of 1000, still shows 10, while
	// 499 shows 20; a maximum of 0 counts as undamaged, and type 1 ignores the HP.
	write("jsondata/MapData.json", R"({"1": {"gra_id": 10, "next_gra_id": 2}, "2": {"gra_id": 20}})");
	for (const auto& [type, left, most, picture] :
	     {std::tuple{4, 500, 1000, 10}, {4, 499, 1000, 20}, {4, 0, 0, 10}, {1, 1, 1000, 10}}) {
		battleDataController& held =
		    hold(format(R"({"battle": {"battle_type": %d, "map_id": 1, "raidboss_unit": {"nowhp": %d, "hp": %d}}})",
		                type, left, most));
		EXPECT_EQ(intOf(held.getMapData()->get("gra_id")), picture) << left;
		EXPECT_EQ(held.toFieldPoint({100, 400}), (Point{200, type == 4 ? 290.f : 160.f}));
	}
}

TEST(FormationCells, EachCodeNamesItsCells)
{
	// For a unit on cell 1, 2, … 9.
	const std::pair<int, const char*> codes[] = {{100, "4 5 6 19 28 37 6 5 4"},
	                                             {101, "258 - 149 258 - 149 149 - 258"},
	                                             {102, "367 149 - 367 149 - - 149 367"},
	                                             {103, "23 1 1 56 4 4 9 9 78"},
	                                             {104, "456 456 456 789 789 789 - - -"},
	                                             {105, "- - - 123 123 123 456 456 456"},
	                                             {106, "234 15 16 1569 248 347 69 59 478"},
	                                             {107, "2 - 1 5 - 4 9 - 8"},
	                                             {108, "3 1 - 6 4 - - 9 7"},
	                                             {109, "- - - 1 2 3 6 5 4"},
	                                             {110, "4 5 6 9 8 7 - - -"},
	                                             {40, "1234 125 136 14569 2458 3467 679 589 4789"}};
	const auto list = [](int code, int own) {
		std::string cells;
		// Counting from 0 to 10 looks one past both ends, so a code that strayed off cells 1 to 9
		// would show.
		for (int cell = 0; cell <= 10; ++cell)
			if (formation::Cells::byCode(code, own).has(cell))
				cells += std::to_string(cell);
		return cells.empty() ? "-" : cells;
	};
	for (const auto& [code, expected] : codes) {
		std::string found;
		for (int own = 1; own <= 9; ++own)
			found += (own > 1 ? " " : "") + list(code, own);
		EXPECT_EQ(found, expected) << code;
		EXPECT_EQ(list(code, 0), "-");
	}

	std::string fixed;
	// The third row is numbered backwards: codes 1 to 3 give the columns 2 5 8, 1 4 9 and 3 6 7.
	// Codes 31 to 39 give one cell each, and 0, 30 and 111 none.
	for (const int code : {1, 2, 3, 4, 5, 6, 31, 32, 33, 34, 35, 36, 37, 38, 39, 0, 30, 111})
		fixed += list(code, 5) + " ";
	EXPECT_EQ(fixed, "258 149 367 123 456 789 2 5 8 1 4 9 3 6 7 - - - ");
}
