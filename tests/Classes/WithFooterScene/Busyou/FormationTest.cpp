// The rules of the formation that need no screen.
#include "Classes/WithFooterScene/Busyou/Formation/Formation.h"

#include "Classes/WithFooterScene/Busyou/Formation/CheckPassiveArea.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "util/AppUtil.h"

#include <gtest/gtest.h>

namespace {

/// Cards 1 to 7 are infantry; the first has the passive skill 50.
class FormationTest : public testing::Test {
protected:
	FormationTest()
	{
		// The pool outlives a test, so it is emptied before and after.
		dataPool().clear();
		// The commits add up: all seven cards are known in the end. The 1 in the second place of
		// passive_id is an open slot, which isActive() expects to stay without effect.
		for (int card = 1; card <= 7; ++card)
			know(format(R"({"pc": {"cards": {"%d": {"id": %d, "attribute": 1, "passive_id": [%d, 1, 0]}}}})", card,
			            card, card == 1 ? 50 : 0));
	}
	~FormationTest() override { dataPool().clear(); }

	// ASSERT_TRUE leaves only this function, so a failed commit is reported but the test goes on.
	static void know(const std::string& json) { ASSERT_TRUE(ZKNetConnection::commitDataPool(json)); }
	// The condition under test goes into the second place of each list. The first place has an
	// impact of 0.
	static void knowSkill(int area, int provision, int comparison, int value, int impact = 1, int inBattle = 0)
	{
		know(format(R"({"st": {"passive_skill_data": {"50": {"impactValue": [0, %d], "checkActive": [0, %d],
			"checkPos1": [7, %d], "checkProvision": [0, %d], "checkType": [0, %d], "checkValue": [0, %d]}}}})",
		            impact, inBattle, area, provision, comparison, value));
	}
	/// With the cards from 1 on in these cells.
	static bool isActive(const std::vector<int>& cells)
	{
		// Cards and cells run side by side: {4, 1, 0} puts card 1 in cell 4, card 2 in cell 1 and
		// card 3 in cell 0. The answer is for card 1, which has the skill.
		std::vector<Ref<CardData>> cards;
		for (int card = 1; card <= int(cells.size()); ++card)
			cards.push_back(CardData::create(card));
		CheckPassiveArea passives;
		passives.setCard(cards);
		passives.setPos(cells);
		passives.check();
		EXPECT_FALSE(passives.getSkillActive(0, 1)) << "an open slot";
		return passives.getSkillActive(0, 0);
	}
	static std::string join(const Array* values)
	{
		std::string text;
		AppUtil::getObjectText(values, text);
		return text;
	}
};

} // namespace

TEST_F(FormationTest, AreaCodesNameCells)
{
	// Cells count along the rows of a 3x3 board. Codes from 99 on depend on the card's own cell:
	// 106 from 0 gives its neighbours 1 and 3, 101 from 7 gives the row before it. A card off the
	// board has no such area, so 110 from -1 must not end up in cell 0.
	const struct {
		int code, own;
		const char* cells; // 0 to 8
	} areas[] = {{1, 8, "111000000"},   {3, 0, "000000111"},    {5, 0, "010010010"},   {7, 9, "111111111"},
	             {99, 5, "000001000"},  {100, 3, "000010000"},  {101, 7, "000111000"}, {102, 7, "000000000"},
	             {103, 4, "010000010"}, {104, 0, "010010010"},  {105, 5, "010010010"}, {106, 0, "010100000"},
	             {107, 4, "010000000"}, {108, 4, "000000010"},  {109, 4, "000100000"}, {110, 4, "000001000"},
	             {106, 9, "000000000"}, {110, -1, "000000000"}, {0, 4, "000000000"},   {8, 4, "000000000"}};
	for (const auto& area : areas) {
		std::string cells = CheckPassiveArea::fillArea(area.code, area.own).to_string();
		// A bitset prints its highest bit first, but the table starts with cell 0.
		std::ranges::reverse(cells);
		EXPECT_EQ(cells, area.cells) << "code " << area.code << " from " << area.own;
	}
}

TEST_F(FormationTest, SkillsWorkByPlace)
{
	// Code 106 looks at the neighbours. With the card in 4, cells 1 and 3 hold two, which is more
	// than 1; cells 1 and 0 give only one. An area without a match fails even under "fewer than
	// 2", as {4, 0} shows. Provision 99 asks for the card's own place: in cell 3 it isn't in the
	// first row, whoever stands in 0.
	const struct {
		int area, provision, comparison, value;
		std::vector<int> cells;
		bool isActive;
	} cases[] = {{106, 1, 2, 1, {4, 1, 3}, true}, {106, 1, 2, 1, {4, 1, 0}, false}, {106, 2, 2, 0, {4, 1}, false},
	             {106, 1, 3, 2, {4, 1}, true},    {106, 1, 3, 2, {4, 0}, false},    {7, 1, 1, 2, {4, 0}, true},
	             {7, 11, 1, 1, {4}, true},        {7, 12, 2, 0, {4}, false},        {1, 99, 0, 0, {2}, true},
	             {1, 99, 0, 0, {3, 0}, false},    {0, 0, 0, 0, {4}, true},          {106, 1, 2, 0, {9, 6}, false},
	             {7, 1, 1, 1, {4, 9}, true}};
	for (const auto& one : cases) {
		knowSkill(one.area, one.provision, one.comparison, one.value);
		EXPECT_EQ(isActive(one.cells), one.isActive) << "case " << &one - cases;
	}
	knowSkill(0, 0, 0, 0, 0);
	EXPECT_FALSE(isActive({4})) << "without an effect";
	knowSkill(0, 0, 0, 0, 1, 1);
	EXPECT_FALSE(isActive({4})) << "judged in battle";
}

TEST_F(FormationTest, LoadsAtMostFivePlacedCards)
{
	// Card 99 is unknown, card 2 lies in cell 9 off the board, and 0 is no card. Of the six that
	// remain, card 7 is one too many.
	know(R"({"pc": {"deck": [[1, 99, 2, 3, 0, 4, 5, 6, 7]], "deck_pos": [[0, 1, 9, 3, 4, 5, 6, 7, 8]]}})");
	const Formation::Stored deck = Formation::load(0).getStored();
	EXPECT_EQ(deck.cards, (std::vector{1, 3, 4, 5, 6}));
	EXPECT_EQ(deck.cells, (std::vector{0, 3, 5, 6, 7}));
}

TEST_F(FormationTest, TheHelperStaysLastAndIsNeverStored)
{
	know(R"({"pc": {"deck": [[1, 2]], "deck_pos": [[0, 4]]}})");
	Formation formation = Formation::load(0);
	UnitData helper, third;
	helper.setCard(CardRules::getPcCard(7), true);
	third.setCard(3);
	formation.addCard(helper, FormationAreaIndex::helperCell);
	// Added after the helper but placed before him, which makes the helper number 3 in the next
	// call.
	formation.addCard(third, 8);
	formation.changeArea(3, 2);
	// Five places for the player's own cards, filled up with -1, then the helper's cell.
	EXPECT_EQ(join(formation.createDeckPos()), "[0,4,8,-1,-1,2]");

	// Cards 1 and 3 change places in the order but keep their cells.
	formation.setLeaderCard(2);
	// The new leader moves from 8 to the helper's cell 2, so the helper gets 8 in return.
	formation.changeArea(0, 2);
	EXPECT_EQ(formation.getStored().cards, (std::vector{3, 2, 1, 0, 0}));
	EXPECT_EQ(join(formation.createDeckPos()), "[2,4,0,-1,-1,8]");
	EXPECT_EQ(formation.getExtraEffectPercent(5, true), 0);
}
