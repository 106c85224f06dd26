// Memory that the system hands out anew in small pages costs many times what used memory does (seventy times on a
// virtual machine), and each large picture passes through several megabytes of it. So the program gets it in large
// pages, as it needs it, and keeps what it has had. Large blocks lie apart from small ones, which come to stay and
// would break the room of a picture up.
//
// `new` takes its memory here. Libraries that let theirs be chosen are given the four functions.
#pragma once

#include <cstddef>

namespace engine::heap {

/// For the main thread, before others start; only the first call counts. Takes no memory by itself. Nothing under the
/// checkers.
void useLargePages();

/// As malloc, calloc, realloc and free.
void* take(std::size_t size);
void* takeZeros(std::size_t count, std::size_t size);
void* resize(void* memory, std::size_t size);
void give(void* memory);

/// By all of the program, for measurements.
std::size_t getSizeInUse();

} // namespace engine::heap
