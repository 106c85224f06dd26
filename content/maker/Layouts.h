// Layout sources (docs/layouts.md), and the check that all they name is there.
#pragma once

#include "content/maker/Look.h"
#include "content/maker/Plan.h"

namespace content {

/// Adds the job that turns a source in the short form into JSON.
void addLayout(Plan& plan, const Look& look, const std::string& source);

/// Looks for the pictures, sheets and fonts of every layout and adds a failure for each one missing.
void checkLayouts(Plan& plan);

} // namespace content
