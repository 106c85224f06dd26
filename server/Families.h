// What the game does for each request, by family. Requests that only read have no handler: replies.json answers them.
#pragma once

#include "server/Visit.h"

namespace server::families {

extern const Handlers entry;     ///< login, tutorial, settings, take-over, the player's own skills
extern const Handlers formation; ///< decks, card box, fusion, sale
extern const Handlers quests;    ///< quests, helpers, recovery
extern const Handlers social;    ///< guilds, friends, invitations
extern const Handlers war;       ///< guild war
extern const Handlers siege;     ///< castle siege
extern const Handlers territory; ///< the map of castles
extern const Handlers draws;     ///< card draws and boxes
extern const Handlers shops;     ///< exchanges, presents, items, login bonus
extern const Handlers contests;  ///< rankings, missions, votes, special pages

} // namespace server::families
