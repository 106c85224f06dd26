// Brings the mouse wheel to the list under the pointer.
#pragma once

#include "engine/base/Geometry.h"

namespace engine {

/// For a node that listens to touches and scrolls in a way of its own.
class WheelListener {
public:
	virtual ~WheelListener() = default;
	/// Positive steps scroll up. False leaves the turn to others.
	virtual bool turnWheel(Point world, float steps) = 0;
};

/// Scroll views, tables and wheel listeners call it when they enter the stage.
void listenToWheel();

} // namespace engine
