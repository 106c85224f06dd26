// A soldier. His sheet holds blocks of frames, one for each direction to which he can face, with six actions in a row
// in each. Directions count from up right (0) clockwise over down (3) to up (7); those to the right are the left ones
// in a mirror.
//
// Notices tell the battle what he does, with the unit as their object:
//
//     "EVENT_BATTLEUNIT_ACTION_MOVE_START"     a walk begins, again at each pass of a loop
//     "EVENT_BATTLEUNIT_ACTION_ATTACK_START"   the same for an attack
//     "EVENT_BATTLEUNIT_ATTACKEFFECT_SPAWN"    his blow falls
//     "EVENT_BATTLEUNIT_ACTION_ATTACK_END"     an attack has ended, once for each `setAction`
//     "EVENT_BATTLEUNIT_ACTION_DIE_END"        the same for his death
#pragma once

#include "Classes/kamostudioUtil/AnimeEditerImage.h"

#include <array>

class BattleUnitImage : public AnimeEditerImage {
public:
	enum Action { wait = 0, walk = 1, attack = 2, secondAttack = 3, die = 4, other = 5 };
	static constexpr int actionCount = 6;

	static Ref<BattleUnitImage> create();

	/// The unit's graphic record: "animation_frame_start" (from 1 on), "animation_frame_count",
	/// "attackeffect_attackmovewait".
	void setActionFrameCountData(const Dictionary* record);
	/// Followed weakly.
	void setUnitData(Object* unit) { unit_ = unit; }

	/// From its first frame; anything outside 0 to 5 is ignored.
	void setAction(int action);
	int getAction() const { return action_; }
	/// Turns him without interrupting the action.
	void setVector(int direction);
	int getVector() const { return direction_; }
	void setUnitFripX();

	void frameUpdate() override;

	/// The first frame of an action in a direction.
	int getSpriteFrameCountStart(int action, int direction) const;
	/// Counted from the action's start.
	int getFrameCountByNowAction() const { return current_ - start_; }
	/// 0 for no action.
	int getActionFrameCount(int action) const;

	/// Takes over the sheet's layout, action and direction, not the unit.
	void copy(const BattleUnitImage& other);

private:
	void postStart() const;
	void postEnd() const;

	std::array<int, actionCount> starts_{}, counts_{};
	int blockSize_ = 0;
	int blowFrame_ = 0; // of an attack
	int action_ = wait, direction_ = 0;
	bool hasEnded_ = false;
	Weak<Object> unit_;
};
