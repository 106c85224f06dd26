/*
 * Runs the steps of a script in order: waits, taps and movements. The sequence updates its current
 * step in every frame and goes on once that step's `done` has been called, either by the step
 * itself or from a callback.
 */
#include "Classes/WithFooterScene/RegionMap/Script/ActionSteps.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/AnyTouchLayer.h"
#include "util/comController.h"

void ActionSeq::update(float seconds)
{
	ActionBase::update(seconds);
	// A finished step makes way for the next in the same frame, which gets the same `seconds`.
	// `index_` stays on an unfinished one.
	for (; index_ < actions_.size(); ++index_) {
		ActionBase& step = *actions_[index_];
		if (!step.isDone())
			step.update(seconds);
		if (!step.isDone())
			return;
	}
	done();
}

void ActionSeq::initialize()
{
	ActionBase::initialize();
	for (const Ref<ActionBase>& step : actions_)
		step->initialize();
}

void ActionDelay::update(float seconds)
{
	left_ -= seconds;
	if (left_ <= 0)
		done();
}

void ActionTouch::start()
{
	static constexpr float deafSeconds = 0.3f;
	const Ref<AnyTouchLayer> catcher = AnyTouchLayer::create(priority_, deafSeconds);
	catcher->setTouchCallback({this, &ActionTouch::onTap});
	if (asks_) {
		static constexpr float aboveTheFooter = 130;
		const Ref<Armature> prompt = UIWidgetUtil::createTapScreen();
		prompt->setPosition(comController::getUsableScreenCenter() + Point{0, aboveTheFooter});
		catcher->addChild(prompt);
	}
	ui::addToScene(catcher);
	catcher_ = catcher.get();
}

void ActionTouch::onTap()
{
	removeCatcher();
	done();
}

// The scene holds the catcher. A step that is destroyed before the tap must take it away, or the
// callback would reach a dead object.
void ActionTouch::removeCatcher()
{
	if (catcher_)
		catcher_->removeFromParent();
}

void ActionAnimeEnd::start()
{
	const std::vector<std::string> known = armature_ ? armature_->getMovementNames() : std::vector<std::string>{};
	if (std::ranges::find(known, movement_) != known.end()) {
		armature_->play(movement_);
	} else {
		LOG_WARNING("not animation !!! : %s", movement_.c_str());
		done();
	}
}

void ActionAnimeEnd::update(float seconds)
{
	ActionBase::update(seconds);
	// An armature that vanishes midway ends the wait too, so the script can't hang on it.
	if (!armature_ || armature_->isComplete())
		done();
}

void ActionAnimePlay::start()
{
	ActionAnimeEnd::start();
	done();
}
