// Random play, for a short while. For longer, with a diary on the terminal, and for other chances:
//
//     VELMORA_ACTS=50000 VELMORA_SEED=7 build/debug/walks RandomPlay
#include "device/Movie.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "tour/RandomPlayer.h"

#include <unistd.h>

namespace {

enum class Server { good, bad };

int getSetting(const char* variable, int otherwise)
{
	const char* const value = std::getenv(variable);
	return value ? parseInt(value) : otherwise;
}

/// So that he doesn't spend his time on being told what he lacks.
void supply(Walk& walk)
{
	walk.changePlayer("pc.ap_time", "0");
	walk.changePlayer("pc.bp", "50");
	walk.changePlayer("pc.coin", "350000");
	walk.changePlayer("pc.real_money_point", "1200");
}

/// The guild war, the siege and the vote have other pages at other times, and so has a guild's leader.
void changeTimes(Walk& walk)
{
	const auto any = [](std::initializer_list<const char*> values) {
		return values.begin()[Random::get().nextBelow(int(values.size()))];
	};
	walk.changeWorld("war.top.league_type", any({"0", "0", "1", "2"}));
	walk.changeWorld("war.top.league_entry_status", any({"0", "0", "0", "0", "2", "3", "4", "12"}));
	walk.changeWorld("siege.top.location_state", any({"1", "1", "1", "0"}));
	walk.changeWorld("replies.election/index.reply.event_period.is_last_period", any({"0", "1"}));
	if (walk.getPlayer("notes.guild").starts_with("\"100")) // one of the sample world's
		walk.changePlayer("notes.role", any({"1", "2"}));
}

/// After a minute, some days or a month, or once the clock has been put back. Half the time the game was closed.
void comeBackLater(Walk& walk)
{
	static constexpr std::int64_t hour = 60 * 60, day = 24 * hour,
	                              absences[] = {60, hour, 6 * hour, day, day, 3 * day, 7 * day, 31 * day, -3 * day};
	clock::setUnixSeconds(clock::getUnixSeconds() + absences[Random::get().nextBelow(int(std::size(absences)))]);
	if (Random::get().nextBelow(2))
		walk.restartAtTitle();
}

void playAtRandom(Walk& walk, Server server)
{
	static constexpr int usualActs = 400, roamsForASupply = 6;
	const int acts = getSetting("VELMORA_ACTS", usualActs);
	const auto seed = unsigned(getSetting("VELMORA_SEED", 1) * 2 + int(server));
	if (server == Server::bad)
		walk.allowWarning("");          // of all that fails
	walk.onFrame = device::Movie::skip; // each of its frames would have to be drawn
	Random::get().seed(seed);
	RandomPlayer player(walk, seed);
	player.hasBadServer = server == Server::bad;
	if (acts > usualActs) {
		alarm(0); // a walk's limit of time
		walk.drawsEvery = 250;
		player.keepsDiary = true;
	}
	for (int left = acts, roams = 1; left > 0; ++roams) {
		left -= player.roam(left);
		player.goHome();
		comeBackLater(walk);
		player.goHome();
		if (player.keepsDiary)
			std::printf("%d acts, and home again\n", acts - left);
		walk.getServer().takeRequests();
		if (roams % roamsForASupply == 0 && walk.getPlayer("pc.is_tutorial") == "0") {
			supply(walk);
			changeTimes(walk);
		}
	}
}

} // namespace

WALK(RandomPlay, NewPlayer)
{
	beginFresh();
	playAtRandom(*this, Server::good);
}

WALK(RandomPlay, BadServerForTheNewPlayer)
{
	beginFresh();
	playAtRandom(*this, Server::bad);
}

WALK(RandomPlay, SamplePlayer)
{
	beginAtHome();
	playAtRandom(*this, Server::good);
}

WALK(RandomPlay, BadServerForTheSamplePlayer)
{
	beginAtHome();
	playAtRandom(*this, Server::bad);
}

WALK(RandomPlay, PlayerWithoutAGuild)
{
	makePlayer("fresh");
	beginAtHome();
	playAtRandom(*this, Server::good);
}
