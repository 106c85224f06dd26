// Memory that the system hands out anew costs many times what used memory does (seventy times on a virtual machine),
// and each large picture passes through several megabytes of it. So the program keeps what it has had.
#pragma once

namespace engine::heap {

/// From now on freed memory is kept for the next use, and another thread fetches what the first screens will need. For
/// the main thread, before others start; only the first call counts. Nothing under the checkers.
void keepWarm();

} // namespace engine::heap
