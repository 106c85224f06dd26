/*
 * Reads the player's win counts from the data pool and chooses the one to show by a word stored
 * beside them.
 */
#include "model/UnionData.h"

#include "net/QVDataPool.h"

int UnionData::dailyWins()
{
	return dataPool().getInt("display_reward.daily_wins");
}

int UnionData::leagueWins()
{
	return dataPool().getInt("display_reward.league_wins");
}

int UnionData::periodWins()
{
	return dataPool().getInt("display_reward.period_wins");
}

int UnionData::displayWins()
{
	// A missing word is an empty optional, which equals none of the names, so it ends in 0 just as
	// an unknown word does.
	const std::optional<std::string> which = dataPool().getString("display_reward.wins_display");
	if (which == "daily")
		return dailyWins();
	if (which == "league")
		return leagueWins();
	if (which == "period")
		return periodWins();
	return 0;
}
