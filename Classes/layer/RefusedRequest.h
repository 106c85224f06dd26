// What the player is told when a request fails whose errors the screen handles itself.
#pragma once

#include "Classes/layer/DialogLayer.h"

namespace RefusedRequest {

inline constexpr char retryText[] = "通信エラーが発生いたしました。\nリトライいたしますか？\n\n"
                                    "※電波の良いところで再度お試しください。\nデータが破損する可能性がございます。";

/// The server's "error_title" and "error_text".
void showServerText();
void showServerTextLarge();
void showNotReached();
/// The server's text, or, if the server wasn't reached, the offer to try again.
void explain(DialogLayer::Answer retry);

} // namespace RefusedRequest
