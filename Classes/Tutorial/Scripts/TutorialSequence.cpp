/*
 * Serves as stage and clock for a script: each tick first carries out a pending jump, then updates
 * the current action and lets go of it once it is done. Actions call back into the stage for
 * backgrounds, talks, taps and the finger, and learn through a callback when a fade or talk has
 * ended. The slots own the actions while the current one is held weakly, so emptying the slots
 * ends the script. There is one callback for fades and one for talks, so each kind must end before
 * the next begins.
 */
#include "Classes/Tutorial/Scripts/TutorialSequence.h"

#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/Tutorial/Scripts/TutoAct.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Action.h"

// Defined here, where the types that the header only declares are complete for the Ref members.
TutorialSequence::TutorialSequence() = default;
TutorialSequence::~TutorialSequence() = default;

Ref<Scene> TutorialSequence::scene(TargetScenes, int)
{
	return TutorialUtil::createScene(create());
}

bool TutorialSequence::init()
{
	static constexpr int windowZ = 10, topZ = 30;
	if (!LayoutGroup::init())
		return false;
	setTouchPriority(touchOrder::beforeAll);
	addChild(backgrounds_ = Layer::create());
	addChild(window_ = TutorialMessage::create(), windowZ);
	// The finger's layer lies above the answers at 20, which in turn lie above the message window
	// at 10.
	addChild(top_ = Layer::create(), topZ);
	return true;
}

void TutorialSequence::onEnter()
{
	LayoutGroup::onEnter();
	scheduleUpdate();
}

void TutorialSequence::onExit()
{
	unscheduleUpdate();
	LayoutGroup::onExit();
	// Releases the actions, so entering again finds nothing to run unless the slots are filled
	// anew.
	slots_.clear();
}

// --- slots -----------------------------------------------------------------------------------------------------------

void TutorialSequence::setAction(int slot, Ref<TutoActBase> action)
{
	slots_[slot] = std::move(action);
}

void TutorialSequence::playAction(int slot)
{
	// Cleared even if the slot is empty. Otherwise isJumping would stay true and hold the running
	// sequence at its step.
	pendingSlot_.reset();
	if (const auto found = slots_.find(slot); found != slots_.end()) {
		current_ = found->second;
		current_->initialize();
	}
}

void TutorialSequence::update(float seconds)
{
	if (pendingSlot_)
		playAction(*pendingSlot_);
	// The local reference keeps the action alive through its own update, even if the slots are
	// emptied meanwhile.
	if (const Ref<TutoActBase> action = current_.get()) {
		action->update(seconds);
		if (action->isDone())
			current_ = nullptr;
	}
}

// --- what actions do -------------------------------------------------------------------------------------------------

void TutorialSequence::setBGWithFade(const std::string& file, float seconds, Callback<> onEnd)
{
	onFadeEnd_ = onEnd;
	incoming_ = Sprite::create(file);
	// A file that can't be loaded gives an empty sprite, so the fade still ends and the script
	// goes on.
	if (!incoming_)
		incoming_ = Sprite::create();
	incoming_->setAnchorPoint(0, 0);
	// The new picture is added over the old one, which stays beneath it until the fade is over.
	backgrounds_->addChild(incoming_);
	if (seconds <= 0)
		return onFadeEnd();
	incoming_->setOpacity(0);
	incoming_->runAction(sequence(fadeIn(seconds), call({this, &TutorialSequence::onFadeEnd})));
}

void TutorialSequence::onFadeEnd()
{
	if (background_)
		background_->removeFromParent();
	background_ = std::exchange(incoming_, nullptr);
	// Called last, when incoming_ is free again for another background.
	onFadeEnd_();
}

void TutorialSequence::setMessage(int talk, int backView, int kind, bool remains, Callback<> onEnd)
{
	onMessageEnd_ = onEnd;
	window_->setID(talk);
	window_->setBackView(backView);
	window_->setViewKind(kind);
	window_->setRemainViewFlag(remains);
	window_->setEndCallback({this, &TutorialSequence::onMessageEnd});
	window_->start();
}

bool TutorialSequence::isTouch()
{
	// The call that reports the tap also ends the swallowing, so later touches get through.
	// isTouched_ itself stays true until resetTouch.
	swallows_ = swallows_ && !isTouched_;
	return isTouched_;
}

bool TutorialSequence::touchBegan(Touch& touch)
{
	LayoutGroup::touchBegan(touch);
	return swallows_;
}

void TutorialSequence::touchEnded(Touch& touch)
{
	LayoutGroup::touchEnded(touch);
	isTouched_ = true;
}

void TutorialSequence::setArrow(ARROW_TYPE type, const std::string& nodeName, Point tip)
{
	// Made on first use and then kept, so later arrow steps move and restyle the same finger.
	if (!arrow_)
		top_->addChild(arrow_ = TutorialArrowLayer::create());
	setArrowNode(nodeName);
	setArrowType(type);
	arrow_->setPosition(tip);
}

void TutorialSequence::setArrowNode(const std::string& nodeName)
{
	arrowNode_ = nodeName;
	if (arrow_ && !nodeName.empty())
		LOG_ERROR("TutorialSequence: the finger can't follow '%s'", nodeName.c_str());
}

void TutorialSequence::setArrowType(ARROW_TYPE type)
{
	static constexpr int captionTag = 100;
	static constexpr Point captionPlace{70, -40};
	if (!arrow_)
		return;
	arrow_->setAnim(type == ARROW_TYPE::tapping || type == ARROW_TYPE::tappingWithCaption ? "loop" : "stop");
	// Removed before the early return, so a change from a captioned type to a plain one leaves no
	// old caption behind.
	arrow_->removeChildByTag(captionTag);
	if (type != ARROW_TYPE::tappingWithCaption && type != ARROW_TYPE::longPress)
		return;
	// If the frame is not found, the finger simply has no caption.
	if (const Ref<Sprite> caption = Sprite::createWithFrameName(
	        type == ARROW_TYPE::longPress ? "marker_long_touch.png" : "marker_letts_touch.png")) {
		caption->setAnchorPoint(0, 0.5f);
		caption->setPosition(captionPlace);
		arrow_->addChild(caption, 1, captionTag);
	}
}
