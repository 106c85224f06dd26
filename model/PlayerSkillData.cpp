/*
 * Turns the pool's flat skill records into trees, and trees into rows.
 * createSkillListWithDataPool() groups the records by type and lets parseSkillList() link each
 * group's nodes under their roots; openList() then flattens such roots depth-first and sets depth,
 * neighbours and joints. These are stored in the nodes themselves, so a node carries the state of
 * the latest openList() call, which also has to be repeated when the player's points change.
 */
#include "model/PlayerSkillData.h"

#include "model/ModelDataBase.h"
#include "net/QVDataPool.h"
#include "util/AppUtil.h"

namespace {

// The start value of the search in checkNextSkillDiff(), and its result when no skill needs more
// points than the player has.
constexpr int outOfReach = 9999999;

Dictionary* getSkills()
{
	return dataPool().getDictionary("direct_skill.list");
}

int getPlayerPoints()
{
	return dataPool().getInt("pc.direct_point");
}

PlayerSkillData* nodeAt(const Array* list, int index)
{
	return as<PlayerSkillData>(list->get(index));
}

/// The place of the last branch of the node at `first`, or −1 for none. A root's block reaches to the next root.
int findBlockEnd(const Array* list, int first)
{
	const int depth = nodeAt(list, first)->getDepth();
	int end = -1;
	for (int i = first + 1; i < list->size(); ++i) {
		const int below = nodeAt(list, i)->getDepth();
		// For depths 0, 1, 2, 1, 0 the first row gets 4, the next root, while the row at 1 gets 2,
		// its only child.
		if (below == depth + 1 || (below == depth && depth == 0))
			end = i;
		if (below <= depth)
			break;
	}
	return end;
}

} // namespace

Ref<PlayerSkillData> PlayerSkillData::create(Dictionary* record)
{
	AppUtil::logoutObject(record);
	return createModel<PlayerSkillData>(record);
}

Ref<Dictionary> PlayerSkillData::createSkillListWithDataPool()
{
	const Ref<Dictionary> types = Dictionary::create();
	if (const Dictionary* skills = getSkills()) {
		LOG_DEBUG("skillCount=%d", skills->size());
		for (auto entry : *skills)
			if (auto* record = as<Dictionary>(entry.value)) {
				const int type = ModelDataBase::getInt(record, "type");
				LOG_DEBUG("key %s,type %d", entry.key.c_str(), type);
				const std::string key = std::to_string(type);
				if (!types->has(key))
					types->set(key, Array::create());
				types->get<Array>(key)->append(record);
			}
	}
	for (auto entry : *types) {
		LOG_DEBUG("SKLIST %s", entry.key.c_str());
		auto* records = as<Array>(entry.value);
		// The cast holds because only values that passed as Dictionary were put into these arrays.
		const auto idOf = [](const Object* record) {
			return ModelDataBase::getInt(static_cast<const Dictionary*>(record), "ID");
		};
		// parseSkillList() depends on this order: it keeps the ID of the last root and finds only
		// parents that are already linked.
		records->sort([&](const Object* a, const Object* b) { return idOf(a) < idOf(b); });
		types->set(entry.key, parseSkillList(records));
	}
	AppUtil::logoutObject(types);
	return types;
}

Ref<Array> PlayerSkillData::parseSkillList(const Array* records)
{
	const Ref<Array> roots = Array::create(), nodes = createModels<PlayerSkillData>(records);
	int rootID = 0;
	for (int i = 0; i < nodes->size(); ++i) {
		PlayerSkillData* node = nodeAt(nodes, i);
		LOG_DEBUG("id %d,parent_id %d", node->getID(), node->getParentID());
		if (node->getParentID() == 0) {
			roots->append(node);
			rootID = node->getID();
		}
	}
	// A second pass, since the parent IDs can't be worked out before rootID is final.
	for (int i = 0; i < nodes->size(); ++i) {
		PlayerSkillData* node = nodeAt(nodes, i);
		if (node->getParentID() <= 0)
			continue;
		// Parent numbers count from 1 within the tree, with the root as 1: under root 101, parent
		// 3 means ID 103. The sum is made in double so that it can't overflow an int.
		const int parentID = toInt(double(node->getParentID()) + rootID - 1);
		PlayerSkillData* parent = nullptr;
		for (int root = 0; root < roots->size() && !parent; ++root) {
			LOG_DEBUG("find? %d %d,base? %d", node->getID(), parentID, rootID);
			parent = nodeAt(roots, root)->findSkillData(parentID);
		}
		// A node whose parent isn't found stays out of the result.
		if (parent) {
			LOG_DEBUG("%d -> %d", parent->getID(), node->getID());
			parent->addChild(node);
		}
	}
	return roots;
}

Ref<Array> PlayerSkillData::openList(const Array* roots)
{
	const Ref<Array> list = Array::create();
	if (roots)
		for (auto root : *roots)
			if (auto* node = as<PlayerSkillData>(root)) {
				node->depth_ = 0;
				node->addList(list, nullptr);
			}

	// Points plus lacking is the lowest requirement still ahead: with 120 points and skills at
	// 100, 150 and 200, lacking is 30 and the nodes at 150 become next.
	const int points = getPlayerPoints(), lacking = checkNextSkillDiff();
	for (int i = 0; i < list->size(); ++i) {
		PlayerSkillData* node = nodeAt(list, i);
		LOG_DEBUG("name=%s,nest=%d,open=%d", node->name().c_str(), node->depth_, node->isOpen());
		node->index_ = i;
		node->previous_ = nodeAt(list, i - 1);
		node->next_ = nodeAt(list, i + 1);
		node->joint_ = noJoint;
		node->openCount_ = node->closedCount_ = 0;
		node->isNext_ = node->getNeedPoint() == std::int64_t(points) + lacking;
	}

	// Needs its own loop: a row sets the joints of rows further down, which the resets above would
	// otherwise wipe out again.
	for (int i = 0; i < list->size(); ++i) {
		PlayerSkillData* node = nodeAt(list, i);
		const int end = findBlockEnd(list, i);
		for (int j = i + 1; j <= end; ++j)
			if (PlayerSkillData* below = nodeAt(list, j); below->depth_ == node->depth_ + 1) {
				below->joint_ = j == end ? lastBranch : branch;
				LOG_DEBUG("set joint %d %d,type %d", i, j, below->joint_);
			}
		for (int j = i; j < end; ++j)
			++(nodeAt(list, j)->isOpen() ? node->openCount_ : node->closedCount_);
	}
	return list;
}

int PlayerSkillData::checkNextSkillDiff()
{
	const std::int64_t points = getPlayerPoints();
	std::int64_t least = outOfReach;
	if (const Dictionary* skills = getSkills())
		for (auto entry : *skills) {
			// Worked out in 64 bits, so the subtraction can't overflow. Skills already within
			// reach give 0 or less and don't count.
			const std::int64_t lacking = ModelDataBase::getInt(as<Dictionary>(entry.value), "need_point") - points;
			if (lacking > 0)
				least = std::min(least, lacking);
		}
	LOG_DEBUG("MIN_DIFF %d", int(least));
	return int(least);
}

void PlayerSkillData::addList(Array* list, PlayerSkillData* parent)
{
	parent_ = parent;
	list->append(this);
	for (int i = 0; i < children_->size(); ++i) {
		PlayerSkillData* child = nodeAt(children_, i);
		// Set before the recursion, because the child derives its own children's depth from it.
		child->depth_ = depth_ + 1;
		child->addList(list, this);
	}
}

// Searches this node first, then each child's whole subtree in order; null when the ID isn't
// there.
PlayerSkillData* PlayerSkillData::findSkillData(int id)
{
	LOG_DEBUG("findSkillData find=%d,self=%d", id, getID());
	if (getID() == id)
		return this;
	for (int i = 0; i < children_->size(); ++i)
		if (PlayerSkillData* found = nodeAt(children_, i)->findSkillData(id))
			return found;
	return nullptr;
}
