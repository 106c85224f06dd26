// The master tables that the client downloads: one file with a table for each file of content/tables.
#pragma once

#include "content/build/Plan.h"

#include <string>

namespace content {

/// Adds the job that writes "served/jsondata/init_datapool.json".
void addTables(Plan& plan);

/// The tables as JSON text, from content/tables and warlords.json below the folder.
std::string makeTables(const fs::path& sources);

} // namespace content
