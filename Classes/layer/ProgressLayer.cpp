/*
 * Builds the curtain once in init and decides in onEnter when it is seen. onExit and onEnter pass
 * a frame number through the file-wide lastSeen, so that one overlay can take over from another
 * without a gap. In the dots style update counts the time and showText rewrites the label; the
 * other styles don't schedule update and leave label_ empty.
 */
#include "Classes/layer/ProgressLayer.h"

#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Stage.h"

/// The frame in which the last one went that could be seen.
static std::optional<unsigned> lastSeen;

Ref<ProgressLayer> ProgressLayer::create(std::string_view text, int style)
{
	return make<ProgressLayer>(text, style);
}

bool ProgressLayer::init(std::string_view text, int style)
{
	static constexpr int seeThrough = 180, opaque = 255;

	text_ = text;
	const bool isSeeThrough = style == dots || style == animation;
	// The plain curtain is opaque and seen at once; the two styles with something on them stay
	// hidden until appear().
	setVisible(!isSeeThrough);
	addChild(ColorLayer::create({0, 0, 0}, isSeeThrough ? seeThrough : opaque));
	if (style == animation) {
		const Ref<Armature> loading = shows::createPlain("loading_anime");
		loading->play("01_loop");
		addChild(loading);
	} else if (style == dots) {
		const Ref<Label> label = Label::create({}, "Courier New", 50);
		label->setAnchorPoint(0, 0.5f);
		addChild(label);
		label_ = label;
		showText();
		scheduleUpdate();
	}
	return true;
}

void ProgressLayer::show()
{
	ui::addToScene(this);
}

void ProgressLayer::removeCurrentProgress()
{
	const Scene* const scene = Stage::isOpen() ? Stage::get().getRunningScene() : nullptr;
	if (!scene)
		return;
	// One call takes away one overlay: with two in the scene, the later one stays and needs a call
	// of its own.
	for (const Ref<Node>& node : scene->getChildren())
		if (is<ProgressLayer>(node))
			return node->removeFromParent();
}

// --- the text --------------------------------------------------------------------------------------------------------

void ProgressLayer::update(float seconds)
{
	static constexpr float secondsADot = 0.7f;
	static constexpr int mostDots = 3;

	elapsed_ += seconds;
	if (elapsed_ > secondsADot) {
		elapsed_ = 0;
		// Runs 0, 1, 2, 3 and back to 0, so a round has four steps.
		dotCount_ = dotCount_ == mostDots ? 0 : dotCount_ + 1;
		showText();
	}
}

void ProgressLayer::showText()
{
	std::string text = text_;
	for (int i = 0; i < dotCount_ && !text_.empty(); ++i)
		text += "・";
	label_->setText(text);
	label_->setPosition(160, 480);
}

// --- the delayed call ------------------------------------------------------------------------------------------------

void ProgressLayer::setDelayCall(Callback<> call, float seconds)
{
	delayed_ = call;
	scheduleOnce({this, &ProgressLayer::callDelayed}, seconds);
}

void ProgressLayer::callDelayed()
{
	// The member is emptied before the call, not after it, so a new setDelayCall from inside the
	// callback isn't wiped out.
	std::exchange(delayed_, {})();
}

// --- coming and going ------------------------------------------------------------------------------------------------

void ProgressLayer::onEnter()
{
	static constexpr float shortWait = 0.3f;

	listenToTouches(touchOrder::beforePopup);
	Layer::onEnter();
	if (lastSeen == Scheduler::get().getFrame()) // one request follows another, and the screen stays dark
		appear();
	else
		scheduleOnce({this, &ProgressLayer::appear}, shortWait);
}

void ProgressLayer::appear()
{
	setVisible(true);
}

void ProgressLayer::onExit()
{
	// An overlay that went before its short wait was over was never seen. It doesn't count, and
	// the next one waits in full.
	if (isVisible())
		lastSeen = Scheduler::get().getFrame();
	Layer::onExit();
}

bool ProgressLayer::touchBegan(Touch&)
{
	LOG_DEBUG("progressaLyaer touchBegan");
	return true;
}
