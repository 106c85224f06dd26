// All mutexes of the library are recursive. Whoever takes several takes them in this order:
//
//     banks > categories > sound list > action queue        callers and the update thread
//     capture reader > capture ring                         callers; the output thread takes the second alone
//     a source's render > its state                         whoever destroys it, and the output thread
//     a stream's counters                                   alone
//
// None of those that callers take is held while a file is read or audio is decoded.
#pragma once

#include <condition_variable>
#include <mutex>

namespace ZORV {

using Mutex = std::recursive_mutex;
using Lock = std::lock_guard<Mutex>;
using Condition = std::condition_variable_any;

} // namespace ZORV
