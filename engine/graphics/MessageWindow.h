// A small window of the system's own, for what keeps the game from opening one.
#pragma once

#include <string>

namespace engine {

/// Returns when it has been closed; at once without a display.
void showMessageWindow(const std::string& title, const std::string& text);

} // namespace engine
