/*
 * Moves an inner panel behind a clipping window. Drags, wheel turns and timed scrolls go through
 * two ScrollAxis objects, one for each direction: a drag gets its new place from them at once, the
 * others through `update` as time passes. Drags, jumps and updates all end in `moveInner`, which
 * tells the listener, whereas `fit` places the content without events. A touch arrives directly or
 * is watched on a widget inside; either way `startDrag` has to hold the axes before `drag` and
 * `letGo` can measure a speed and glide.
 */
#include "engine/ui/ScrollView.h"

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Wheel.h"

namespace engine {

Ref<ScrollView> ScrollView::create(Size size, Direction direction)
{
	Ref<ScrollView> view = make<ScrollView>();
	view->setSize(size);
	view->setDirection(direction);
	return view;
}

ScrollView::ScrollView()
{
	setClipping(true);
	setTouchable(true);
	inner_ = Panel::create();
	// Named through Panel, because the `addChild` of this class would put the inner panel into
	// itself.
	Panel::addChild(inner_, 0, -1);
}

// --- the content -----------------------------------------------------------------------------------------------------

void ScrollView::addChild(Ref<Node> child, int z, int tag)
{
	inner_->addChild(std::move(child), z, tag);
}

void ScrollView::removeChild(Node* child, bool cleanUp)
{
	inner_->removeChild(child, cleanUp);
}

void ScrollView::removeAllChildren(bool cleanUp)
{
	inner_->removeAllChildren(cleanUp);
}

void ScrollView::setSize(Size size)
{
	const Size before = getSize();
	Panel::setSize(size);
	fit(before, getInnerSize());
}

void ScrollView::setInnerSize(Size size)
{
	fit(getSize(), size);
}

void ScrollView::fit(Size before, Size inner)
{
	const Size view = getSize();
	// Taken with the old sizes, so it has to come before the resize. With a view of 300, a content
	// of 1000 and y at -700 it is 0; when the content grows to 1200, the least y becomes -900 and
	// y follows it.
	const float fromTop = inner_->getPositionY() - (before.height - getInnerSize().height);
	inner_->setSize(Size{std::max(inner.width, view.width), std::max(inner.height, view.height)});
	const ScrollAxis::Range x = getRangeX(), y = getRangeY();
	inner_->setPosition(Point{x.clamp(inner_->getPositionX()), y.clamp(y.least + fromTop)});
}

ScrollAxis::Range ScrollView::getRangeX() const
{
	// A view of 300 over a content of 1000 gives -700 to 0. `fit` keeps the content at least as
	// large as the view, so the least isn't above 0 then.
	return {getSize().width - getInnerSize().width, 0, bounce_};
}

ScrollAxis::Range ScrollView::getRangeY() const
{
	return {getSize().height - getInnerSize().height, 0, bounce_};
}

ScrollView* Widget::getScrollView() const
{
	// Starts at the parent, so a scroll view inside another one gets the outer one.
	for (Node* node = getParent(); node; node = node->getParent())
		if (auto* view = as<ScrollView>(node))
			return view;
	return nullptr;
}

// --- moving it -------------------------------------------------------------------------------------------------------

void ScrollView::moveInner(Point to)
{
	const Point from = inner_->getPosition();
	// `update` comes here at rest too; without this the listener would hear of scrolling that
	// didn't happen.
	if (from == to)
		return;
	inner_->setPosition(to);

	const ScrollAxis::Range x = getRangeX(), y = getRangeY();
	const auto isInside = [&](Point at) { return at.x == x.clamp(at.x) && at.y == y.clamp(at.y); };
	// Negative is inside, positive beyond. With the least y at -700, a step from -690 to -705
	// gives -10 and 5 for the top, which tells both top and bounceTop. On the way back `was` is
	// positive and that end stays silent. All values are taken before the first call, so a
	// listener that moves the content doesn't change what is told of this step.
	const struct {
		float was, is; // how far beyond the end
		Event reached, bounced;
	} ends[] = {
	    {y.least - from.y, y.least - to.y, Event::top, Event::bounceTop},
	    {from.y - y.most, to.y - y.most, Event::bottom, Event::bounceBottom},
	    {from.x - x.most, to.x - x.most, Event::left, Event::bounceLeft},
	    {x.least - from.x, x.least - to.x, Event::right, Event::bounceRight},
	};
	// A listener may drop the last reference to the view while more events are still to be told.
	const Ref<ScrollView> self(this);
	const auto tell = [this](Event what) {
		const auto listener = event_; // it may set another one
		listener(this, what);
	};
	if (isInside(from) || isInside(to))
		tell(Event::scrolling);
	for (const auto& end : ends) {
		if (end.was < 0 && end.is >= 0)
			tell(end.reached);
		if (end.was <= 0 && end.is > 0)
			tell(end.bounced);
	}
}

void ScrollView::jump(Point to)
{
	// Otherwise a running glide or slide would carry the content off again at the next `update`.
	x_.stop();
	y_.stop();
	moveInner(to);
}

void ScrollView::jumpToTop()
{
	jump({inner_->getPositionX(), getRangeY().least});
}

void ScrollView::jumpToBottom()
{
	jump({inner_->getPositionX(), getRangeY().most});
}

Point ScrollView::getPlace(float percent) const
{
	const float way = std::clamp(percent, 0.f, 100.f) / 100;
	Point to = inner_->getPosition();
	// A direction that doesn't scroll keeps its place. With a least of -700, 25 percent is -525
	// for y, which starts at its least, but -175 for x, which starts at 0.
	if (direction_ != Direction::horizontal)
		to.y = getRangeY().least * (1 - way);
	if (direction_ != Direction::vertical)
		to.x = getRangeX().least * way;
	return to;
}

void ScrollView::jumpToPercent(float percent)
{
	jump(getPlace(percent));
}

void ScrollView::scrollToPercent(float percent, float seconds)
{
	if (seconds <= 0)
		return jumpToPercent(percent);
	const Point from = inner_->getPosition(), to = getPlace(percent);
	x_.slide(from.x, to.x, seconds);
	y_.slide(from.y, to.y, seconds);
}

void ScrollView::stopMotion()
{
	const auto stop = [](ScrollAxis& axis, float at, const ScrollAxis::Range& range) {
		// Beyond an end the axis has to go on gliding, since that is what pulls the content back.
		if (axis.isMoving() && at == range.clamp(at))
			axis.stop();
	};
	stop(x_, inner_->getPositionX(), getRangeX());
	stop(y_, inner_->getPositionY(), getRangeY());
}

bool ScrollView::scrollByWheel(float steps)
{
	if (!isTouchable())
		return false;
	const bool isVertical = direction_ != Direction::horizontal;
	const ScrollAxis::Range range = isVertical ? getRangeY() : getRangeX();
	if (range.isEmpty())
		return false;
	// Up leads to the top, where y is least: one step from -500 aims at -600. For x it leads to
	// the left end at 0, hence the other sign. This sets just the goal; `update` does the moving.
	const float way = steps * ScrollAxis::wheelStep;
	if (isVertical)
		y_.turn(inner_->getPositionY(), -way, range);
	else
		x_.turn(inner_->getPositionX(), way, range);
	return true;
}

void ScrollView::onEnter()
{
	scheduleUpdate();
	listenToWheel();
	Panel::onEnter();
}

void ScrollView::update(float seconds)
{
	const Point at = inner_->getPosition();
	// A held axis answers the same place, but turns what was dragged since the last frame into the
	// speed that `letGo` needs.
	moveInner({x_.advance(at.x, seconds, getRangeX()), y_.advance(at.y, seconds, getRangeY())});
}

// --- touches ---------------------------------------------------------------------------------------------------------

bool ScrollView::isDrag(const Touch& touch) const
{
	// Measured from the start of the press, so that a slow drag counts too, and in the view's own
	// space, so that its scale is allowed for.
	const Point way = toNode(touch.getLocation()) - toNode(touch.getStart());
	const bool vertical = direction_ != Direction::horizontal && !getRangeY().isEmpty();
	const bool horizontal = direction_ != Direction::vertical && !getRangeX().isEmpty();
	return (vertical && std::abs(way.y) >= dragStart) || (horizontal && std::abs(way.x) >= dragStart);
}

void ScrollView::startDrag(Touch& touch)
{
	dragging_ = true;
	x_.hold();
	y_.hold();
	// Only the latest step is moved; counting from the start of the press would make the content
	// leap by the whole `dragStart` distance.
	finger_ = touch.getPrevious();
	LayoutGroup::takeOver(touch, this);
	drag(touch);
}

void ScrollView::drag(const Touch& touch)
{
	// Both places are converted now, with the same transform, so a view that has itself moved adds
	// no false step.
	const Point by = toNode(touch.getLocation()) - toNode(finger_);
	finger_ = touch.getLocation();
	Point to = inner_->getPosition();
	if (direction_ != Direction::horizontal)
		to.y = y_.drag(to.y, by.y, getRangeY());
	if (direction_ != Direction::vertical)
		to.x = x_.drag(to.x, by.x, getRangeX());
	moveInner(to);
}

void ScrollView::letGo()
{
	dragging_ = false;
	// An axis that is no longer held, as after a jump during the drag, ignores this and doesn't
	// glide.
	x_.letGo(inner_->getPositionX(), getRangeX());
	y_.letGo(inner_->getPositionY(), getRangeY());
}

void ScrollView::watchTouch(Touch& touch, TouchPhase phase)
{
	if (!isTouchable())
		return;
	// The widget keeps its press even if it stopped a glide.
	if (phase == TouchPhase::began)
		stopMotion();
	else if (phase == TouchPhase::moved && isDrag(touch))
		startDrag(touch);
}

bool ScrollView::touchBegan(Touch& touch)
{
	stopMotion();
	return Panel::touchBegan(touch);
}

void ScrollView::touchMoved(Touch& touch)
{
	if (dragging_)
		return drag(touch);
	if (!isTouchable() || !isDrag(touch))
		return Panel::touchMoved(touch);
	const Ref<ScrollView> self(this);
	Panel::touchCancelled(touch); // its own press was none
	startDrag(touch);
}

void ScrollView::touchEnded(Touch& touch)
{
	if (!dragging_)
		return Panel::touchEnded(touch);
	const Ref<ScrollView> self(this);
	// The release may lie further on than the last move, and this step has to count before `letGo`
	// settles the speed.
	drag(touch);
	letGo();
}

void ScrollView::touchCancelled(Touch& touch)
{
	if (!dragging_)
		return Panel::touchCancelled(touch);
	letGo();
}

// --- copies ----------------------------------------------------------------------------------------------------------

Ref<Widget> ScrollView::createSame() const
{
	return ScrollView::create();
}

void ScrollView::copyFrom(const Widget& other)
{
	Panel::copyFrom(other);
	if (const auto* view = as<const ScrollView>(&other)) {
		direction_ = view->direction_;
		bounce_ = view->bounce_;
		// Set without `fit`, so the place is taken over unclamped. The listener and any running
		// motion aren't copied here.
		inner_->setSize(view->getInnerSize());
		inner_->setPosition(view->inner_->getPosition());
	}
}

} // namespace engine
