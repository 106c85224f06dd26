// Random play, for a short while. For longer, and for other chances:
//
//     VELMORA_ACTS=50000 VELMORA_SEED=7 build/debug/walks RandomPlay
#include "tour/RandomPlayer.h"

#include <unistd.h>

namespace {

int getSetting(const char* variable, int otherwise)
{
	const char* const value = std::getenv(variable);
	return value ? parseInt(value) : otherwise;
}

void playAtRandom(Walk& walk, bool hasBadServer, int actsAway)
{
	static constexpr int usualActs = 500;
	const int acts = getSetting("VELMORA_ACTS", usualActs);
	if (acts > usualActs)
		alarm(0);          // a walk's limit of time
	walk.allowWarning(""); // he does what can't be done
	RandomPlayer player(walk, unsigned(getSetting("VELMORA_SEED", 1) * 2 + hasBadServer));
	player.hasBadServer = hasBadServer;
	for (int act = 1; act <= acts; ++act) {
		player.act();
		if (act % actsAway == 0) {
			player.goHome();
			walk.getServer().takeRequests();
		}
	}
}

} // namespace

WALK(RandomPlay, SamplePlayer)
{
	beginAtHome();
	playAtRandom(*this, false, 125);
}

WALK(RandomPlay, SamplePlayerWithABadServer)
{
	beginAtHome();
	playAtRandom(*this, true, 125);
}

WALK(RandomPlay, PlayerWithoutAGuild)
{
	makePlayer("fresh");
	beginAtHome();
	playAtRandom(*this, false, 125);
}
