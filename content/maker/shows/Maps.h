// The battlefields: grounds, the things that move on them, and their tables (content/battle/README.md).
#pragma once

#include "content/maker/Look.h"
#include "content/maker/Plan.h"

namespace content {

void addMaps(Plan& plan, const Look& look);

} // namespace content
