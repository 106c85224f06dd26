// The chance in sounds that choose among their materials. Used by the update thread only.
#pragma once

#include <cstdint>

namespace ZORV::random {

/// So that a test hears the same again.
void seed(std::uint32_t seed);
/// 0 to 100, each as likely.
int getPercent();
/// Between `b` and `a`, in hundredths of the way.
float between(float a, float b);

} // namespace ZORV::random
