// Turns an "AKB " bank into one whose audio data are plain samples.
#pragma once

#include <cstdint>

/// The bytes of the new bank; -1 when the bank can't be converted.
std::int64_t akbGetConvertedSize(const void* bank);
/// The destination has room for them. 0, or -1 when the bank can't be converted or its audio data is broken.
int akbConvertToPcm(void* destination, const void* bank);
