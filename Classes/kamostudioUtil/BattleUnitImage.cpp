/*
 * Lays a soldier's actions and directions out over one long row of frames and replaces the base's
 * counting. The record fills the tables, `setAction` works out the range from them, and
 * `frameUpdate` walks through it and posts the notices; showing the frame is left to the inherited
 * `viewUpdate`. The data and the record have to be set before `setAction`, since a load puts the
 * range back and the range is not worked out again when the tables change.
 */
#include "Classes/kamostudioUtil/BattleUnitImage.h"

#include "engine/base/Notices.h"
#include "util/comController.h"

/// Of one action. The battle waits for the end of a death, so no table may make it last for ever.
static constexpr int mostFrames = 600;

static bool isAttack(int action)
{
	return action == BattleUnitImage::attack || action == BattleUnitImage::secondAttack;
}

Ref<BattleUnitImage> BattleUnitImage::create()
{
	return make<BattleUnitImage>();
}

void BattleUnitImage::setActionFrameCountData(const Dictionary* record)
{
	const Array* const starts = comController::getDictParamArray(record, "animation_frame_start");
	const Array* const counts = comController::getDictParamArray(record, "animation_frame_count");
	for (int i = 0; i < actionCount; ++i) {
		// The record counts from 1.
		starts_[std::size_t(i)] =
		    std::clamp(comController::getArrayParamInt(starts, i), 1, mostFrames * actionCount) - 1;
		counts_[std::size_t(i)] = std::clamp(comController::getArrayParamInt(counts, i), 0, mostFrames);
	}
	// The last action closes the block: if it starts at 50 and has 10 frames, a block is 60 long.
	// This relies on its being the last in the sheet as well.
	blockSize_ = starts_.back() + counts_.back();
	blowFrame_ = comController::getDictParamInt(record, "attackeffect_attackmovewait");
}

void BattleUnitImage::setAction(int action)
{
	if (action < 0 || action >= actionCount)
		return;
	action_ = action;
	start_ = current_ = getSpriteFrameCountStart(action, direction_);
	// An action without frames shows one, so that it ends.
	end_ = start_ + std::max(1, getActionFrameCount(action)) - 1;
	// Counting begins with the next `frameUpdate`, without a `viewUpdate` in between.
	isStepping_ = true;
	hasEnded_ = false;
}

void BattleUnitImage::setVector(int direction)
{
	direction_ = direction;
	setUnitFripX();
	// The whole range moves by the distance between the two blocks, so he stays at the same point
	// of the action. With blocks of 60, turning from 0 to 3 goes from block 1 to 4 and adds 180.
	const int way = getSpriteFrameCountStart(action_, direction) - start_;
	start_ += way;
	end_ = start_ + std::max(1, getActionFrameCount(action_)) - 1;
	current_ += way;
}

void BattleUnitImage::setUnitFripX()
{
	const bool isMirrored = direction_ >= 0 && direction_ <= 2;
	setScaleX(isMirrored ? -1 : 1);
}

int BattleUnitImage::getSpriteFrameCountStart(int action, int direction) const
{
	static constexpr std::array blocks{1, 2, 3, 4, 3, 2, 1};
	if (action < 0 || action >= actionCount)
		return 0;
	// Direction 7 has no entry and uses block 0, as does any value out of range. With blocks of
	// 60, an action at 10 in direction 2 starts at 3 · 60 + 10 = 190.
	const bool hasBlock = direction >= 0 && direction < int(blocks.size());
	return starts_[std::size_t(action)] + (hasBlock ? blocks[std::size_t(direction)] * blockSize_ : 0);
}

int BattleUnitImage::getActionFrameCount(int action) const
{
	return action >= 0 && action < actionCount ? counts_[std::size_t(action)] : 0;
}

void BattleUnitImage::frameUpdate()
{
	if (!isCounting() || !isStepping_)
		return;
	if (current_ == start_)
		postStart();

	// Taken before the step, so the blow is compared with the frame that is being left.
	const int frame = getFrameCountByNowAction();
	++current_;
	if (isAttack(action_) && frame == blowFrame_ && frame != getActionFrameCount(action_) - 1)
		notices::post("EVENT_BATTLEUNIT_ATTACKEFFECT_SPAWN", unit_.get());

	// An action from 100 with 10 frames ends at 109; the tenth update steps to 110 and counts as
	// the end.
	if (isPastEnd()) {
		current_ = isLooping_ ? start_ : end_;
		if (!std::exchange(hasEnded_, true))
			postEnd();
	}
}

void BattleUnitImage::postStart() const
{
	if (action_ == walk)
		notices::post("EVENT_BATTLEUNIT_ACTION_MOVE_START", unit_.get());
	else if (isAttack(action_))
		notices::post("EVENT_BATTLEUNIT_ACTION_ATTACK_START", unit_.get());
}

void BattleUnitImage::postEnd() const
{
	if (isAttack(action_))
		notices::post("EVENT_BATTLEUNIT_ACTION_ATTACK_END", unit_.get());
	else if (action_ == die)
		notices::post("EVENT_BATTLEUNIT_ACTION_DIE_END", unit_.get());
}

void BattleUnitImage::copy(const BattleUnitImage& other)
{
	starts_ = other.starts_;
	counts_ = other.counts_;
	blockSize_ = other.blockSize_;
	blowFrame_ = other.blowFrame_;
	// The frame range is not taken over: `start_`, `end_` and `current_` stay this image's own
	// until `setAction` or `setVector` works them out from the copied tables.
	action_ = other.action_;
	direction_ = other.direction_;
	hasEnded_ = other.hasEnded_;
	unit_ = nullptr;
}
