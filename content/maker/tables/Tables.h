// The master tables that the client downloads: one file with a table for each file of content/tables.
#pragma once

#include "content/maker/Plan.h"

#include <string>

namespace content {

/// Adds the job that writes "served/jsondata/init_datapool.json", and the quests once more as "ScenarioData.json".
void addTables(Plan& plan);

/// Fails the build for quests whose talks stand before a picture that no job makes. After `Plan::run`.
void checkPictures(Plan& plan);

/// All tables as JSON text, or only the one with this name, from content/tables and warlords.json below the folder.
std::string makeTables(const fs::path& sources, const std::string& only = "");

} // namespace content
