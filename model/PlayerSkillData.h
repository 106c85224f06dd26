// One node of the player's skill tree: skills that are bought with skill points. A type has one tree or several.
//
//     const Ref<Dictionary> trees = PlayerSkillData::createSkillListWithDataPool();
//     const Ref<Array> rows = PlayerSkillData::openList(trees->get<Array>("1")); // in the order of the screen
#pragma once

#include "model/DataModelBase.h"

class PlayerSkillData : public DataModelBase {
public:
	/// A node without links.
	static Ref<PlayerSkillData> create(Dictionary* record);

	// --- trees out of server data
	/// From each skill type, as text, to the roots of its trees.
	static Ref<Dictionary> createSkillListWithDataPool();
	/// The roots of one type's records, which are ordered by ID. A node whose parent has a higher ID is left out.
	static Ref<Array> parseSkillList(const Array* records);
	/// All nodes, each before its children, with their links and all that the screen draws.
	static Ref<Array> openList(const Array* roots);
	/// How many points the player lacks for the cheapest skill out of reach; 9999999 when there is none.
	static int checkNextSkillDiff();

	// --- the skill
	int getID() const { return getInt("ID"); }
	/// 0 for a root, else the place of the parent's ID, counted from 1 for the root's.
	int getParentID() const { return getInt("parent_id"); }
	int type() const { return getInt("type"); }
	std::string name() const { return getString("name"); }
	std::string detailText() const { return getString("description"); }
	int getNeedPoint() const { return getInt("need_point"); }
	int getLevel() const { return getInt("level"); }
	bool isMaxLevel() const { return getBool("is_max"); }
	bool isOpen() const { return getBool("is_open"); }
	bool canLevelUp() const { return getBool("can_levelup"); }

	// --- the tree
	void addChild(PlayerSkillData* node) { children_->append(node); }
	Array* getChildren() const { return children_; }
	/// Appends the node and all below it, and links them to their parents.
	void addList(Array* list, PlayerSkillData* parent);
	/// The node itself or one below it; null when there is none.
	PlayerSkillData* findSkillData(int id);

	// --- set by openList
	PlayerSkillData* getParent() const { return parent_; }
	PlayerSkillData* getPrevious() const { return previous_; }
	PlayerSkillData* getNext() const { return next_; }
	int getDepth() const { return depth_; }
	int getIndex() const { return index_; }
	/// The nodes from this one to its last branch, without that: how many are open, and how many are not.
	int getOpenCount() const { return openCount_; }
	int getClosedCount() const { return closedCount_; }
	/// The line that leads to the node.
	enum Joint { noJoint = 0, branch = 1, lastBranch = 2 };
	Joint getJoint() const { return joint_; }
	/// Is it the next one that the player can afford?
	bool isNext() const { return isNext_; }

private:
	friend class DataModelBase;

	const Ref<Array> children_ = Array::create();
	Weak<PlayerSkillData> parent_, previous_, next_;
	int depth_ = 0, index_ = 0, openCount_ = 0, closedCount_ = 0;
	Joint joint_ = noJoint;
	bool isNext_ = false;
};
