// What the game does for each request, by family. Requests that only read have no handler: replies.json answers them.
#pragma once

#include "server/Visit.h"

namespace server::families {

extern const Handlers entry; ///< login, tutorial, settings, messages, the player's own skills

} // namespace server::families
