// The library's lines in the program's log carry its tag.
#pragma once

#include "engine/base/Log.h"

#define SD_INFO(...) LOG_INFO("zorvsdlib: " __VA_ARGS__)
#define SD_WARNING(...) LOG_WARNING("zorvsdlib: " __VA_ARGS__)
