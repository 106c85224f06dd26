// A texture reaches the machine when it is first drawn, and a large one holds that frame up.
#pragma once

namespace engine::textures {

/// Brings all textures of the store there now, for a moment in which nobody minds the wait. Nothing without a screen.
void uploadAll();

} // namespace engine::textures
