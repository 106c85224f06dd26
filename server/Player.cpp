#include "server/Player.h"

#include "server/Calendar.h"
#include "server/Cards.h"
#include "server/Goods.h"

namespace server {

void fill(const World& world, Player& player, const std::string& sample, std::int64_t now)
{
	const Json samples = world.get("players", now);
	const std::string name = getText(player.pool, "pc.name");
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
	pc["id"] = player.id;
	pc["my_invite_code"] = player.id;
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

/// What comes once a day has a note of the day on which it came last. The few before it are kept beside that: a clock
/// that goes back and forth brings it once for each date, and one that was ahead for a month doesn't cost the next one.
static void recallDay(Json& notes, const std::string& what, int today)
{
	constexpr std::size_t mostKept = 3;
	const Json* const last = find(notes, what + ".day");
	if (!last || *last == today)
		return;
	Json& had = notes["days_ahead"][what]; // so named by earlier versions, which kept only such
	if (!had.is_array())
		had = Json::array();
	had.erase(std::remove(had.begin(), had.end(), *last), had.end());
	had.push_back(*last);
	if (had.size() > mostKept)
		had.erase(had.begin());
	if (std::count(had.begin(), had.end(), today) > 0)
		notes[what]["day"] = today;
}

void forgetFuture(Visit& visit)
{
	const auto isAhead = [&](const Json* time) { return time && time->is_number() && *time > visit.now; };
	if (isAhead(find(visit.pool, "pc.ap_time"))) {
		const int points = getInt(visit.pool, "pc.ap"); // as they were last seen
		visit.pool["pc"]["ap_time"] = visit.now;
		goods::setAp(visit, points);
	}
	if (isAhead(find(visit.notes, "application.at")))
		visit.notes["application"]["at"] = visit.now;

	constexpr int longest = 86400; // nothing lasts longer
	const auto endInTime = [&](Json& tree, const std::string& path) {
		if (const Json* const end = find(tree, path); end && end->is_number() && *end > visit.now + longest)
			reach(tree, path) = visit.now;
	};
	endInTime(visit.notes, "recommend_at");
	endInTime(visit.notes, "war.combo_end");
	if (const auto castles = visit.notes.find("castles"); castles != visit.notes.end())
		for (Json& castle : *castles)
			endInTime(castle, "limit_time");

	const int today = calendar::getDay(visit.now).number;
	if (getInt(visit.notes, "founded_on") > today)
		visit.notes["founded_on"] = today;
	for (const char* what : {"login", "draws"})
		recallDay(visit.notes, what, today);
}

} // namespace server
