/*
 * Moves a text through a clipped window and reports when it has left. The window and the text are
 * set before setLabelMoveStart; the callback may set another text and start again.
 */
#include "Classes/battle/Shows/clippingLabel.h"

#include "engine/graphics/Canvas.h"
#include "engine/scene/Action.h"

Ref<clippingLabel> clippingLabel::create(Callback<> onEnd)
{
	const Ref<clippingLabel> made = make<clippingLabel>();
	made->onEnd_ = std::move(onEnd);
	made->label_ = Label::create("", {.size = 26});
	made->addChild(made->label_);
	return made;
}

void clippingLabel::setLabelMoveStart()
{
	constexpr Point aside{640, 0};
	label_->setPosition(middle_ + aside);
	label_->setVisible(true);
	// From start to callback it takes 0.5 + 2 + 0.5 + 0.5 = 3.5 seconds.
	label_->runAction(sequence(engine::moveTo(0.5f, middle_), wait(2), engine::moveTo(0.5f, middle_ - aside),
	                           wait(0.5f), call({this, &clippingLabel::setLabelMoveEnd})));
}

void clippingLabel::setLabelMoveEnd()
{
	// Hidden before the callback, which may start the next text and make the label visible again.
	label_->setVisible(false);
	onEnd_();
}

void clippingLabel::visit(Canvas& canvas)
{
	const Rect window{middle_.x - size_.width / 2, middle_.y - size_.height / 2, size_.width, size_.height};
	canvas.pushClip(getWorldTransform().apply(window));
	Node::visit(canvas);
	canvas.popClip();
}
