#include "server/Player.h"

#include "server/Cards.h"
#include "server/Goods.h"

namespace server {

void fill(const World& world, Player& player, const std::string& sample, std::int64_t now)
{
	const Json samples = world.get("players", now);
	const std::string id = getText(player.pool, "pc.id"), name = getText(player.pool, "pc.name");
	Json pool = samples.value("all", Json::object());
	merge(pool, samples.value(sample, Json::object()));
	auto take = [&](const char* key) {
		Json part = pool.value(key, Json::object());
		pool.erase(key);
		return part;
	};
	const Json owned = take("cards"), items = take("items"), presents = take("presents");
	player.notes = take("notes");
	player.pool = std::move(pool);
	Json& pc = player.pool["pc"];
	pc["id"] = id;
	pc["my_invite_code"] = id;
	if (!name.empty())
		pc["name"] = name;

	const Form nothing("");
	Visit visit{world, nothing, now, player.pool, player.notes};
	// Each is its kind, its level, that of its skills, and perhaps experience towards the next level.
	for (const Json& card : owned)
		if (const int index = cards::add(world, player.pool, card.at(0), card.at(1), card.at(2));
		    index > 0 && card.size() > 3)
			cards::grow(world, pc["cards"][std::to_string(index)], card.at(3));
	cards::count(player.pool);
	for (const auto& [item, amount] : items.items())
		goods::give(visit, goods::item, std::stoi(item), amount);
	for (const Json& present : presents)
		goods::sendPresent(visit, present.at(0), present.at(1), present.at(2), present.at(3));
	goods::refresh(visit);
}

} // namespace server
