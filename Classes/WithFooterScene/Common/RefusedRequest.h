// What the player is told when a purchase fails whose errors the screen handles itself.
#pragma once

#include "Classes/layer/DialogLayer.h"

namespace RefusedRequest {

/// The server's "error_title" and "error_text".
void showServerText();
/// The same, or, if the server wasn't reached, the offer to try again.
void explain(DialogLayer::Answer retry);

} // namespace RefusedRequest
