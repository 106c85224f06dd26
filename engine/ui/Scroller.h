// What scroll views and tables have in common, as the layout groups around and inside them see it.
//
// A press that begins on a widget inside a scroller belongs to that widget, but the scrollers around it watch, the
// nearest first: they are told that it began, and hear each later phase before the widget does. One that sees a drag of
// its own begin calls LayoutGroup::takeOver: the widget hears "cancelled", nobody watches any longer, and from the next
// phase on the touch comes to the scroller's own touch operations.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Touch.h"

namespace engine {

class Scroller {
public:
	virtual ~Scroller() = default;

	virtual void watchTouch(Touch& touch, TouchPhase phase) = 0;

	/// What it cuts off touches by, in its children's space; anything outside isn't touched.
	virtual Rect getWindow() const = 0;
};

} // namespace engine
