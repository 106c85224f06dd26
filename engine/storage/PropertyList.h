// Dictionaries as property-list text (UTF-8). Leaves are written as texts.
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
