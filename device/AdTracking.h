// The ad-tracking service. A desktop has none: the calls do nothing and say so once.
#pragma once

#include <string_view>

namespace device::adTracking {

void sendConversion(std::string_view name);
void startSession();
void endTutorial(int event);

} // namespace device::adTracking
