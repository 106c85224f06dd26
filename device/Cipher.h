// The cipher over the bodies of requests and replies, for the client and for the local server alike.
//
// Sealed bytes can't be read or changed without the key. They are plain ASCII, so no zero byte occurs. The form is our
// own and matches no other server. Safe from any thread.
#pragma once

#include <string>
#include <string_view>

namespace device::cipher {

constexpr std::size_t keyLength = 8;

/// Empty when the key isn't 8 characters long.
std::string seal(std::string_view bytes, std::string_view key);

/// Undoes `seal`. Empty for a wrong key, and for bytes that are cut, changed or foreign.
std::string open(std::string_view sealed, std::string_view key);

} // namespace device::cipher
