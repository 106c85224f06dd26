// Brings the mouse wheel to the list under the pointer.
#pragma once

namespace engine {

/// Scroll views and tables call it when they enter the stage.
void listenToWheel();

} // namespace engine
