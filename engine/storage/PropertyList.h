// Dictionaries as property-list text (UTF-8). Leaves are written as texts, truth as 1 or 0, and read as texts. Main
// thread only, since it makes objects.
#pragma once

#include "engine/base/Dictionary.h"

#include <string_view>

namespace engine::propertyList {

/// Null when the file is missing or broken.
Ref<Dictionary> read(std::string_view path);
Ref<Dictionary> parse(std::string_view text);

/// True only when the file stands, whole.
bool write(const Dictionary& dictionary, std::string_view path);

} // namespace engine::propertyList
