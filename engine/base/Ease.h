// How the way from one key frame to the next runs, in layouts and in armatures.
#pragma once

#include <cstdint>

namespace engine {

/// In the order of the layouts' words.
enum class Ease : std::uint8_t { linear, in, out, inOut, backOut, step };

/// From 0 to 1, and beyond it on the way for `backOut`.
float ease(Ease ease, float way);

} // namespace engine
