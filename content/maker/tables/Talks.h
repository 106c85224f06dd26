// Talks from their short form (content/tables/README.md) to the steps that the client plays.
#pragma once

#include <nlohmann/json.hpp>

namespace content {

/// The steps of each talk by their numbers. The roster gives the speakers' names.
nlohmann::ordered_json makeTalks(const nlohmann::ordered_json& talks, const nlohmann::ordered_json& roster);

} // namespace content
