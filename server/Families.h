// What the game does for each request, by family. Requests that only read have no handler: replies.json answers them.
#pragma once

#include "server/Visit.h"

namespace server::families {

extern const Handlers entry;     ///< login, settings, take-over, the player's own skills
extern const Handlers tutorial;  ///< a new player's first steps, the lessons on siege and war
extern const Handlers formation; ///< decks, card box, fusion, sale
extern const Handlers quests;    ///< quests, helpers, recovery
extern const Handlers social;    ///< guilds, friends, invitations
extern const Handlers war;       ///< guild war
extern const Handlers siege;     ///< castle siege
extern const Handlers territory; ///< the map of castles
extern const Handlers draws;     ///< card draws and boxes
extern const Handlers shops;     ///< exchanges, presents, items, login bonus
extern const Handlers contests;  ///< rankings, missions, votes, special pages

// What a login tells of the other families.

/// Whoever still has items that the game has no longer gets their heirs, also in his presents.
void replaceItems(Visit& visit);
/// New cards are announced once to each player.
void announceCards(Visit& visit);
/// A beginner in a guild is refreshed, and so are the others.
void cheerBeginner(Visit& visit);
/// Since the player's last day here each friend has taken his leader along as a helper, and thanks him with friendship.
void thankForHelp(Visit& visit);
/// A sample leader takes a minute to approve the player's application.
void answerApplication(Visit& visit);
/// Is the player in the middle of a series of wins in the endless league?
bool hasOpenSeries(const Visit& visit);

// The signs at the client's buttons.

/// All of them, after whatever the player has done.
void sendSigns(Visit& visit);
/// Of missions that are done, in groups that are open.
int countWaitingRewards(const Visit& visit);
bool hasUnreadMessages(const Visit& visit);
/// To this player.
bool isSiegeOpen(const Visit& visit);

// What ends with a day, a week or a month (server/Seasons.h): so many of them ago, 1 for the last.

void endBeginnerDay(Visit& visit, int daysAgo);
void endDrawDay(Visit& visit, int daysAgo);
void endPresentDay(Visit& visit, int daysAgo);
void endWarDay(Visit& visit, int daysAgo);
void endWarWeek(Visit& visit, int weeksAgo);
void endSiegeWeek(Visit& visit, int weeksAgo);
void endEndlessWeek(Visit& visit, int weeksAgo);
void endEventMonth(Visit& visit, int monthsAgo);
void endShopMonth(Visit& visit, int monthsAgo);
void endDrawMonth(Visit& visit, int monthsAgo);

} // namespace server::families
