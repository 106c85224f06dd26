// Armatures from their short source form (docs/shows.md).
#pragma once

#include "content/maker/Look.h"
#include "content/maker/Plan.h"

namespace content {

/// What decides the outcome of every show, beside its own source.
std::vector<std::string> getShowInputs(const std::string& source);

/// Writes each armature of the text, with its sheet, into a folder of its own name below `folder`. `path` is for
/// messages; "include" looks below `sources`.
void makeShow(Output& output, const Look& look, const fs::path& sources, const std::string& folder,
              const std::string& text, const std::string& path);

/// Adds the job for a ".show" file.
void addShow(Plan& plan, const Look& look, const std::string& source);

} // namespace content
