/*
 * Checks how skill records become one tree for each type and how openList() flattens a tree into
 * rows. describe() prints the rows for comparison and checks their index and neighbour links on
 * the way. The last test covers the points still missing for the next skill.
 */
#include "model/PlayerSkillData.h"

#include "tests/model/Pool.h"

namespace {

using PlayerSkillDataTest = PoolTest;

/// One line a node: id, depth, joint, open and closed count, and "!" for the next one to buy.
std::string describe(const Array* list)
{
	std::string text;
	for (int i = 0; i < list->size(); ++i) {
		const auto* node = list->get<PlayerSkillData>(i);
		EXPECT_EQ(node->getIndex(), i);
		// At both ends this asks for an index outside the list, so the first and last node must
		// have no neighbour there.
		EXPECT_EQ(node->getPrevious(), list->get(i - 1));
		EXPECT_EQ(node->getNext(), list->get(i + 1));
		text += format("%d %d %d %d/%d%s\n", node->getID(), node->getDepth(), node->getJoint(), node->getOpenCount(),
		               node->getClosedCount(), node->isNext() ? "!" : "");
	}
	return text;
}

TEST_F(PlayerSkillDataTest, GrowsATreeForEachType)
{
	receive(R"({"pc": {"direct_point": 30}, "direct_skill": {"list": {
		"d": {"ID": 103, "parent_id": 2, "type": 1, "need_point": 55},
		"a": {"ID": 100, "parent_id": 0, "type": 1, "need_point": 10, "is_open": 1},
		"b": {"ID": 101, "parent_id": 1, "type": 1, "need_point": 30, "is_open": 1},
		"c": {"ID": 102, "parent_id": 1, "type": 1, "need_point": 40},
		"lost": {"ID": 104, "parent_id": 9, "type": 1},
		"e": {"ID": 7, "type": 2, "need_point": 40}, "broken": 5}}})");
	const Ref<Dictionary> trees = PlayerSkillData::createSkillListWithDataPool();
	EXPECT_EQ(trees->size(), 2);
	// parent_id is a position counted from 1 within the type, not an ID: 1 means skill 100 and 2
	// means 101, though 103 comes first in the JSON. Skill 104 names position 9, which doesn't
	// exist, and is dropped.
	const Ref<Array> list = PlayerSkillData::openList(trees->get<Array>("1"));
	// Children follow their parent directly. The joint is 0 for a root, 1 for a child with a
	// sibling after it and 2 for a last child. Open and closed count add up to the rows down to
	// the last child: 2 + 1 from 100 to 102.
	EXPECT_EQ(describe(list), "100 0 0 2/1\n"
	                          "101 1 1 1/0\n"
	                          "103 2 2 0/0\n"
	                          "102 1 2 0/0!\n");
	EXPECT_EQ(list->get<PlayerSkillData>(2)->getParent(), list->get(1));
	EXPECT_EQ(describe(PlayerSkillData::openList(trees->get<Array>("2"))), "7 0 0 0/0!\n");
}

TEST_F(PlayerSkillDataTest, ARootReachesToTheNextOne)
{
	const Ref<Array> records = Array::create({parse(R"({"ID": 1, "is_open": 1})"), parse(R"({"ID": 2})")});
	// The first root has no children; its count of 1 spans the row to the next root.
	EXPECT_EQ(describe(PlayerSkillData::openList(PlayerSkillData::parseSkillList(records))), "1 0 0 1/0\n"
	                                                                                         "2 0 0 0/0\n");
	EXPECT_TRUE(PlayerSkillData::openList(nullptr)->isEmpty());
}

TEST_F(PlayerSkillDataTest, KnowsWhatThePlayerLacks)
{
	EXPECT_EQ(PlayerSkillData::checkNextSkillDiff(), 9999999);
	receive(
	    R"({"pc": {"direct_point": 30}, "direct_skill": {"list": {"a": {"need_point": 55}, "b": {"need_point": 30}}}})");
	// Skill b needs 30, which the player has, so a decides: 55 − 30 = 25.
	EXPECT_EQ(PlayerSkillData::checkNextSkillDiff(), 25);
}

} // namespace
