// Counts what a measurement allocates. For the programs that are linked with Allocations.cpp.
#pragma once

#include <atomic>

extern std::atomic<long> allocations;
