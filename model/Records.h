// The records in a list of server data. What is no record is left out, and a missing list has none.
#pragma once

#include "util/Game.h"

#include <vector>

namespace Records {

std::vector<Ref<Dictionary>> of(const Array* list);
/// The values of a table, in its order.
std::vector<Ref<Dictionary>> of(const Dictionary* table);
/// Of the list or table at a path of the data pool.
std::vector<Ref<Dictionary>> at(std::string_view path);

/// A value of a record, or of a notice's object, as text; "" when there is none. A number of the server's reads "5",
/// where `comController::getDictParamString` makes "5.000000" of it.
std::string getText(const Object* record, std::string_view key);

} // namespace Records
