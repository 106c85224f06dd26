/*
 * Turns scroll positions into the size and place of a thumb, which fades when the list rests. A
 * scroll view's event and a table's callback both end in show, which sets the idle clock back to
 * 0; update runs that clock and starts the fade.
 */
#include "Classes/org/ScrollBar.h"

#include "engine/scene/Action.h"

Ref<ScrollBar> ScrollBar::create(ScrollView* view, float height)
{
	Ref<ScrollBar> bar = createWithSize(height);
	if (view)
		view->setEvent({bar, &ScrollBar::scrolled});
	return bar;
}

Ref<ScrollBar> ScrollBar::createWithSize(float height)
{
	return make<ScrollBar>(height);
}

bool ScrollBar::init(float height)
{
	height_ = height;
	thumb_ = ColorLayer::create({150, 150, 150}, 0, {width, height});
	thumb_->setAnchorPoint(0, 0);
	addChild(thumb_);
	scheduleUpdate();
	return true;
}

void ScrollBar::scrolled(ScrollView* view)
{
	show(view->getSize().height, view->getInnerSize().height, view->getInner()->getPositionY());
}

void ScrollBar::scrollViewDidScroll(const TableView* table)
{
	if (table)
		show(table->getViewSize().height, table->getContentHeight(), table->getOffset());
}

void ScrollBar::show(float viewHeight, float contentHeight, float contentY)
{
	// A fade still running would go on lowering the opacity set below.
	thumb_->stopAllActions();
	// With nothing to scroll the thumb hides, and the division below never meets a difference of
	// 0.
	isFaded_ = viewHeight >= contentHeight;
	if (isFaded_) {
		thumb_->setOpacity(0);
		return;
	}
	// Drawn beyond its ends, the list leaves the thumb at the end.
	const float way = std::clamp(-contentY / (contentHeight - viewHeight), 0.f, 1.f);
	// Bar 100, view 200, content 800 and contentY -300 give a way of 0.5, a thumb 25 high and a
	// position of 37.5.
	const float thumbHeight = height_ * viewHeight / contentHeight;
	thumb_->setContentSize(width, thumbHeight);
	thumb_->setPositionY((height_ - thumbHeight) * way);
	thumb_->setOpacity(255);
	idleSeconds_ = 0;
}

void ScrollBar::update(float seconds)
{
	static constexpr float shownSeconds = 0.8f, fadeSeconds = 0.5f;
	if (isFaded_)
		return;
	idleSeconds_ += seconds;
	if (idleSeconds_ <= shownSeconds)
		return;
	// Set as the fade begins, so that the action is started only once.
	isFaded_ = true;
	thumb_->runAction(fadeTo(fadeSeconds, 0));
}
