// Memory that the system hands out anew in small pages costs many times what used memory does (seventy times on a
// virtual machine), and each large picture passes through several megabytes of it. So the program gets it in large
// pages, as it needs it, and keeps what it has had.
#pragma once

namespace engine::heap {

/// For the main thread, before others start; only the first call counts. Takes no memory by itself. Nothing under the
/// checkers.
void useLargePages();

} // namespace engine::heap
