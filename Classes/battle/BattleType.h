// The kinds of battle, by the server's "battle_type".
#pragma once

/// Any other number is played to its end, but has neither a result request nor a result screen.
enum class BattleType { quest = 1, guildWar = 2, castle = 4, secondGuildWar = 7, endlessGuildWar = 8 };

constexpr bool isGuildWar(BattleType type)
{
	return type == BattleType::guildWar || type == BattleType::secondGuildWar || type == BattleType::endlessGuildWar;
}

/// Guild wars and castle battles are fought for points.
constexpr bool hasPoints(BattleType type)
{
	return isGuildWar(type) || type == BattleType::castle;
}
