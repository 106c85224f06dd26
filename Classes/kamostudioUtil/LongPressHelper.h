// Tells a tap from a hold. A screen with pressable cards takes it as a second base, feeds it the touch and the frames'
// time, and overrides the two answers:
//
//     setTouchEventListenerLP(layout, "img_card", {this, &Shelf::onCardTouch}, tag, true);
//     void Shelf::onCardTouch(Widget* card, TouchPhase phase, Touch* touch) { followTouchLP(card, phase, touch); }
//     void Shelf::update(float seconds) { updateLP(seconds); }
//
// A press that ends after half a second but before the hold is reached is neither.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "util/Game.h"

class LongPressHelper {
public:
	virtual ~LongPressHelper() = default;

	/// A press begins at a point in a rectangle, both in the world. The object comes back with the answer.
	void setPressDataLP(Point start, const Rect& rect, Ref<Object> object = nullptr);
	/// A finger that strays, or leaves the rectangle, gets no answer.
	virtual void touchMovedLP(Point point);
	virtual void touchEndedLP(Point point);
	virtual void touchCancelledLP() { resetTouchLP(); }
	virtual void updateLP(float seconds);
	void resetTouchLP();

	/// While the finger is still down.
	virtual void longPressedLP(Object*) {}
	virtual void shortPressedLP(Object*) {}

	// --- presses on widgets ------------------------------------------------------------------------------------------

	using TouchListener = Callback<Widget*, TouchPhase, Touch*>;
	/// Tags a child of a layout, and reports every phase of its touches together with the finger; nothing when the
	/// child is missing.
	static void setTouchEventListenerLP(WidgetTree parent, std::string_view child, TouchListener listener, int tag,
	                                    bool isTouchable);
	/// Feeds one such report to the functions above; the widget is the pressed object.
	void followTouchLP(Widget* widget, TouchPhase phase, const Touch* touch);

private:
	bool isValid_ = false; // a press is followed, and still counts
	float elapsed_ = 0;
	Point start_;
	Rect rect_;
	Ref<Object> object_;
};
