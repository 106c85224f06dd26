// The server's data: JSON with keys in their written order, as the client reads them.
#pragma once

#include <nlohmann/json.hpp>

namespace server {

using Json = nlohmann::ordered_json;

} // namespace server
