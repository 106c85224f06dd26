// Files with secrets, such as account keys.
#pragma once

#include <string_view>

namespace engine::files {

/// Like `write` (Files.h), but only the user can read the file, at any moment, and it outlasts a power cut.
bool writePrivate(std::string_view path, std::string_view bytes);

} // namespace engine::files
