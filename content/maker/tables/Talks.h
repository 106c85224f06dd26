// Talks from their short form (content/tables/README.md) to the steps that the client plays.
#pragma once

#include "content/maker/JsonSource.h"

namespace content {

/// The steps of each talk by their numbers. The roster gives the speakers' names.
JsonSource::Json makeTalks(const JsonSource& source, const JsonSource::Json& roster);

} // namespace content
