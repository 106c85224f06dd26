// How long ago a player was last seen, in words.
#pragma once

#include "util/Game.h"

/// "59分前", "23時間前", "364日前" or "1年前", by this device's clock; "" for 0 or less.
std::string getElapsedTimeText(std::int64_t unixSeconds);
/// The same of so many seconds that have passed.
std::string getDurationAgoText(std::int64_t seconds);
