// The enemies of a battle, as the list of wave entries that the client plays. The same plan always gives the same list.
#pragma once

#include "server/Battle.h"

namespace server::battle {

/// Entries with "event_id" that start the talks of a guided battle are given as [frame, talk].
Json makeWaves(const World& world, const Plan& plan, const Json& talks);

} // namespace server::battle
