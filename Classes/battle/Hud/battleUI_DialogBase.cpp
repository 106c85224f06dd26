/*
 * Opens and closes a dialog by scaling its layout over a dimmed screen. A derived class calls
 * loadLayout first, since the other methods use layout_ unchecked; setDialog then shows it, and
 * the fades end in fadeinend and fadeoutend.
 */
#include "Classes/battle/Hud/battleUI_DialogBase.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Action.h"
#include "util/comController.h"

static constexpr float fadeSeconds = 0.1f;

LayoutGroup* battleUI_DialogBase::loadLayout(std::string_view name)
{
	layout_ = ui::loadGroup(name);
	layout_->setTouchPriority(touchOrder::talk);
	addChild(layout_);
	setVisible(false);
	return layout_;
}

void battleUI_DialogBase::setDialog()
{
	setVisible(true);
	setFadeIn();
}

void battleUI_DialogBase::close_button_push()
{
	ui::playTap();
	setFadeOut();
}

void battleUI_DialogBase::setFadeIn()
{
	layout_->setScale(0);
	layout_->runAction(sequence(scaleTo(fadeSeconds, 1), call({this, &battleUI_DialogBase::fadeinend})));
}

void battleUI_DialogBase::setFadeOut()
{
	// A second tap while it closes must not start the fade again, or fadeoutend would be put off.
	if (std::exchange(isLeaving_, true))
		return;
	layout_->setTouchEnabled(false);
	// Stops an opening that is still running, so that fadeinend isn't called during the closing.
	layout_->stopAllActions();
	layout_->runAction(sequence(scaleTo(fadeSeconds, 0), call({this, &battleUI_DialogBase::fadeoutend})));
}

void battleUI_DialogBase::draw(Canvas& canvas)
{
	const Point corner = comController::getUsableScreenOffset();
	const Size size = comController::getUsableScreenSize();
	canvas.fillRect({corner.x, corner.y, size.width, size.height}, {0, 0, 0, 0.6f});
}

void battleUI_DialogBase::onExit()
{
	// The actions call back into this dialog, so none may outlast its exit.
	layout_->stopAllActions();
	setVisible(false);
	Node::onExit();
}
