/*
 * Judges a press by its path and by the time that the frames add up. A press stays valid until it
 * strays, is cancelled or gets its answer. On widgets, an extra child catches the touches and
 * tells a listener, which can pass them on to followTouchLP.
 */
#include "Classes/kamostudioUtil/LongPressHelper.h"

// In seconds, a release at 0.5 is still a tap and one at 0.7 is nothing; the hold needs more than
// 1.
static constexpr float farthestStray = 32, longestTap = 0.5f, holdSeconds = 1;

void LongPressHelper::setPressDataLP(Point start, const Rect& rect, Ref<Object> object)
{
	isValid_ = true;
	elapsed_ = 0;
	start_ = start;
	rect_ = rect;
	object_ = std::move(object);
}

void LongPressHelper::touchMovedLP(Point point)
{
	// The flag isn't set again before the next press, so a finger that comes back stays without an
	// answer.
	if (point.getDistance(start_) > farthestStray || !rect_.contains(point))
		isValid_ = false;
}

void LongPressHelper::touchEndedLP(Point)
{
	const bool isTap = isValid_ && elapsed_ <= longestTap;
	// Kept here because the reset lets go of it. The reset comes first, so that an answer which
	// begins a new press doesn't have it wiped.
	const Ref<Object> object = object_;
	resetTouchLP();
	if (isTap)
		shortPressedLP(object);
}

void LongPressHelper::updateLP(float seconds)
{
	if (!isValid_)
		return;
	elapsed_ += seconds;
	if (elapsed_ <= holdSeconds)
		return;
	const Ref<Object> object = object_;
	// Ends the press before the answer, so the hold is told once and the later release isn't taken
	// for a tap.
	resetTouchLP();
	longPressedLP(object);
}

void LongPressHelper::resetTouchLP()
{
	isValid_ = false;
	object_ = nullptr;
}

// --- presses on widgets ----------------------------------------------------------------------------------------------

namespace {

/// Takes the touches of its parent, whose own callback wouldn't tell where the finger is.
class TouchReporter final : public Widget {
public:
	LongPressHelper::TouchListener listener;

	bool touchBegan(Touch& touch) override
	{
		report(TouchPhase::began, touch);
		return true;
	}
	void touchMoved(Touch& touch) override { report(TouchPhase::moved, touch); }
	void touchEnded(Touch& touch) override { report(TouchPhase::ended, touch); }
	void touchCancelled(Touch& touch) override { report(TouchPhase::cancelled, touch); }

private:
	void report(TouchPhase phase, Touch& touch)
	{
		if (auto* const widget = as<Widget>(getParent()))
			listener(widget, phase, &touch);
	}
};

} // namespace

void LongPressHelper::setTouchEventListenerLP(WidgetTree parent, std::string_view child, TouchListener listener,
                                              int tag, bool isTouchable)
{
	static constexpr char reporterName[] = "touch_reporter";
	Widget* const widget = parent.find(child);
	if (!widget)
		return;
	widget->setTag(tag);
	// Setting up the same widget again replaces the reporter, or each touch would be told twice.
	widget->removeChild(widget->getByName(reporterName));

	const Ref<TouchReporter> reporter = make<TouchReporter>();
	reporter->listener = std::move(listener);
	reporter->setName(reporterName);
	reporter->setAnchorPoint(0, 0);
	reporter->setPosition(widget->getOwnRect().getOrigin());
	reporter->setSize(widget->getSize());
	reporter->setTouchable(isTouchable);
	widget->addChild(reporter);
}

void LongPressHelper::followTouchLP(Widget* widget, TouchPhase phase, const Touch* touch)
{
	switch (phase) {
	case TouchPhase::began:
		// The rectangle is fixed when the press begins; if the widget moves later, the finger is
		// still measured against the old place.
		return setPressDataLP(touch->getLocation(), widget->getWorldTransform().apply(widget->getOwnRect()), widget);
	case TouchPhase::moved:
		return touchMovedLP(touch->getLocation());
	case TouchPhase::ended:
		return touchEndedLP(touch->getLocation());
	case TouchPhase::cancelled:
		return touchCancelledLP();
	}
}
