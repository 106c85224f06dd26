// Short texts that only the user may read, such as the account key: a file each with mode 0600 in the private folder.
// Never logged. Safe from any thread.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace device::secrets {

/// None when nothing is kept under the name, "" when what was kept can't be read.
std::optional<std::string> read(std::string_view name);

/// After it the text is on the disk; false when that failed. An empty text clears. Names are letters, digits, "_", "-".
bool write(std::string_view name, std::string_view text);
void clear(std::string_view name);

} // namespace device::secrets
