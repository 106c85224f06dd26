/*
 * Moves a sprite between neighbouring key frames. start puts it on the first one; each update
 * counts step_ up to current_.frames, then takes the next key frame, and applyStep blends
 * previous_ and current_. Key frames must be added before start, which does nothing without them.
 * If the sprite is gone, the steps still count.
 */
#include "Classes/org/ViewAnimation.h"

#include "util/AppUtil.h"

Ref<ViewAnimation> ViewAnimation::create(Node* sprite)
{
	return make<ViewAnimation>(sprite);
}

bool ViewAnimation::initWithView(Node* sprite)
{
	sprite_ = sprite;
	keyFrames_.clear();
	isRunning_ = false;
	// An empty state has opacity 0, which hides the sprite.
	apply({});
	return true;
}

void ViewAnimation::setAnimation(int frames, int easing, float x, float y, float scaleX, float scaleY, float rotation,
                                 float opacity)
{
	setAnimation(KeyFrame{frames, easing, x, y, scaleX, scaleY, rotation, opacity});
}

const ViewAnimation::KeyFrame* ViewAnimation::getAnimation(int index) const
{
	return index >= 0 && index < int(keyFrames_.size()) ? &keyFrames_[std::size_t(index)] : nullptr;
}

void ViewAnimation::start()
{
	if (keyFrames_.empty())
		return;
	isRunning_ = true;
	next_ = 1;
	previous_ = current_ = keyFrames_.front();
	// The first key frame counts as already reached, whatever its frames, so the first update
	// heads for the second.
	step_ = current_.frames;
	apply(current_);
}

bool ViewAnimation::update()
{
	if (!isRunning_)
		return false;
	// A key frame of 10 frames takes ten updates, steps 1 to 10; the eleventh moves on, or ends
	// the run and leaves the sprite where it is.
	if (step_ >= current_.frames) {
		if (next_ >= keyFrames_.size()) {
			isRunning_ = false;
			return false;
		}
		previous_ = current_;
		current_ = keyFrames_[next_++];
		step_ = 0;
	}
	++step_;
	applyStep();
	return true;
}

void ViewAnimation::allSkip()
{
	if (keyFrames_.size() < 2)
		return;
	previous_ = keyFrames_[keyFrames_.size() - 2];
	current_ = keyFrames_.back();
	// A full step and next_ past the end make the following update return false, which also ends a
	// run in progress.
	step_ = current_.frames;
	next_ = keyFrames_.size();
	applyStep();
}

void ViewAnimation::applyStep()
{
	// A pointer to the member lets one formula serve all six values.
	const auto between = [this](float KeyFrame::*value) {
		return AppUtil::calcPosNum(previous_.*value, current_.*value, step_, current_.frames, current_.easing);
	};
	apply({0, 0, between(&KeyFrame::x), between(&KeyFrame::y), between(&KeyFrame::scaleX), between(&KeyFrame::scaleY),
	       between(&KeyFrame::rotation), between(&KeyFrame::opacity)});
}

void ViewAnimation::apply(const KeyFrame& state)
{
	if (!sprite_)
		return;
	const int opacity = toInt(state.opacity * 255);
	sprite_->setPosition(state.x, state.y);
	sprite_->setScale(state.scaleX, state.scaleY);
	sprite_->setRotation(state.rotation);
	sprite_->setOpacity(opacity);
	sprite_->setVisible(opacity != 0);
}
