// Banks come from outside. What passes here can be read in place by Akb.h without leaving the bytes.
#pragma once

#include <cstddef>
#include <cstdint>

/// Says for a log line why a bank can't be used; null when it can.
const char* akbFindFault(const void* file, std::size_t size);

/// The same for a stream of `length` bytes, of which only the first `loaded` are in memory. Only its first sound and
/// that sound's first material are looked at; the audio data may lie beyond what is loaded. `akbMoreNeeded` when too
/// little is there to tell.
extern const char* const akbMoreNeeded;
const char* akbFindStreamFault(const void* file, std::size_t loaded, std::uint64_t length);
