// Keeps objects until the frame has ended, so that code goes on safely after it has removed itself.
#pragma once

#include "engine/base/Object.h"

namespace engine::frameEnd {

/// Holds one more reference until the end of the running frame.
void keep(Ref<Object> object);

/// Lets go of all of them; what their destructors keep in turn goes too. Called by the loop after drawing.
void letGo();

} // namespace engine::frameEnd
