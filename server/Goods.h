// What a player owns and is: coins, items, cards, points, level. Everything here changes the visit's pool only; say
// `sendPlayer` to tell the client.
#pragma once

#include "server/Visit.h"

namespace server::goods {

/// Kinds of goods, as all tables and replies number them. Every other number is an item too.
enum Kind { coin = 1, item = 2, experience = 5, friendship = 6, money = 7, card = 21 };

int count(const Json& pool, int kind, int id = 0);
/// The index of a new card, else 0.
int give(Visit& visit, int kind, int id, int amount);
/// Refuses with this code when there isn't enough. Of the stones, those that were bought go last.
void take(Visit& visit, int kind, int id, int amount, int code = 1);
/// The present box holds so many; the oldest make room.
inline constexpr std::size_t mostPresents = 300;
/// A present into the box, with its reason.
void sendPresent(Visit& visit, int kind, int id, int amount, const std::string& reason);
/// All of a reward, as the files of content/server write it: "item_type", "item" and "item_num" side by side.
void sendPresents(Visit& visit, const Json& reward, const std::string& reason);
/// The reward of a ranking for that rank, if there is one.
void payRank(Visit& visit, const Json& rewards, int rank, const std::string& reason);
/// How many blossoms the player has found in the running feast, spent ones too.
int countGathered(const Visit& visit);
std::string getName(const World& world, int kind, int id);
/// "銅銭 ×10,000"
std::string describe(const World& world, int kind, int id, int amount);

/// Action points come back one by one from "ap_time" on; this is what the client shows.
int getAp(const Json& pool, std::int64_t now);
void setAp(Visit& visit, int points);

/// Experience and coins of a battle; the reply gets "level_up" for the result screens.
void reward(Visit& visit, int experience, int coins);
/// Works out what follows from the level and the cards.
void refresh(Visit& visit);

/// All single values of "pc", its items and the picture book. Tables of cards and decks are sent by who changes them.
void sendPlayer(Visit& visit);

} // namespace server::goods
