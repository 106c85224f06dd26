// The desktop's other programs: the browser, the mail composer, the notices.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace device::programs {

/// Starts a program with these arguments, as they are: no shell ever sees them. `onFailure` is called on the main
/// thread, in a coming frame, when there is none, or when it gives up at once: an opener without a browser does.
void start(const std::string& name, const std::vector<std::string>& arguments, std::function<void()> onFailure = {});

/// A web address from outside, fit to be handed on: http and https only, and whatever may not stand in an address
/// percent-encoded. Empty for any other.
std::string toWebAddress(std::string_view outside);

/// With everything encoded that could mean something within an address.
std::string encode(std::string_view text);

} // namespace device::programs
