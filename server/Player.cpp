#include "server/Player.h"

#include "server/Cards.h"

namespace server {

void fill(const World& world, Player& player, const std::string& sample, std::int64_t now)
{
	const Json samples = world.get("players", now);
	const std::string id = getText(player.pool, "pc.id"), name = getText(player.pool, "pc.name");
	player.pool = samples.value("all", Json::object());
	merge(player.pool, samples.value(sample, Json::object()));
	Json& pool = player.pool;
	const Json list = pool.value("cards", Json::array());
	pool.erase("cards");
	for (const Json& card : list)
		cards::add(world, pool, card.at(0), card.at(1), card.at(2));
	cards::count(pool);
	pool["pc"]["id"] = id;
	if (!name.empty())
		pool["pc"]["name"] = name;
	player.notes = {{"sample", sample}};
}

} // namespace server
