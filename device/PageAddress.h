// Addresses as a page uses them.
#pragma once

#include <string>
#include <string_view>

namespace device::pageAddress {

bool isWeb(std::string_view address);
bool isFile(std::string_view address);

/// The whole address of what a page names; whole ones stay.
std::string resolve(const std::string& base, const std::string& named);

/// The path of a "file://…" address, without query and fragment. Both plain and percent-encoded paths are understood.
std::string toPath(std::string_view address);

/// The place within the page that the address asks for: "?show_detail=KEY" or "#KEY"; else "".
std::string getPlace(std::string_view address);

std::string decode(std::string_view text);

/// Does the path lie in the folder, also after "..", or below it?
bool isBelow(const std::string& path, const std::string& folder);

} // namespace device::pageAddress
