// A player's cards: how they are made, grow and change. All take the player's pool and leave it consistent: stats
// belong to the level, "card_num" to the table.
#pragma once

#include "server/World.h"

namespace server::cards {

/// A card of this kind as a player owns it, or a null value when there is no such kind.
Json make(const World& world, int index, int kind, int level = 1, int skillLevel = 1);

/// Gives the player a new card and answers its index; 0 when there is no such kind.
int add(const World& world, Json& pool, int kind, int level = 1, int skillLevel = 1);

/// Null for an index that the player doesn't own.
Json* find(Json& pool, int index);
bool isInDeck(const Json& pool, int index);
/// The card must exist.
void remove(Json& pool, int index);
void count(Json& pool);

/// Of a skill of "active_skill_data" or "passive_skill_data"; 1 for one that isn't there.
int getLastSkillLevel(const World& world, const char* table, int skill);
/// Takes levels of skills back to the last one that the skill has.
void limitSkills(const World& world, Json& card);

/// Adds experience, up to the highest level of its kind.
void grow(const World& world, Json& card, int experience);
/// What experience a level begins with.
int getExperience(int level);

/// Its strength, to the point as the client works it out.
int getPower(const World& world, const Json& card);

/// Experience as material, and coins at a sale, by the client's own rules.
int getWorth(const Json& card);
int getPrice(const Json& card);

} // namespace server::cards
