#include "server/Waves.h"

#include "server/Goods.h"

#include <algorithm>
#include <random>

namespace server::battle {

namespace {

/// "enemy_rank"
enum Rank { plain = 0, strong = 1, boss = 2, castlePart = 3 };

constexpr int middleLane = 5;
/// The client neither shows nor moves a unit of this id.
constexpr int unseenUnit = 999;
constexpr int experienceItem = 8;

/// A number that grows with the power, given as [at power 0, more for each].
int grow(const Json& line, int power)
{
	return int(line.at(0).get<double>() + line.at(1).get<double>() * power);
}

/// Between the corners of a curve, given as [power, value] in their order; beyond the last it goes on as before.
int follow(const Json& corners, int power)
{
	std::size_t next = 1;
	while (next + 1 < corners.size() && corners.at(next).at(0) < power)
		++next;
	const Json &from = corners.at(next - 1), &to = corners.at(next);
	const int begin = from.at(0), end = to.at(0), low = from.at(1), high = to.at(1);
	return low + (high - low) * (power - begin) / (end - begin);
}

int getClan(const Json& card)
{
	return getInt(card, "unit_id") / 10;
}

class Waves {
public:
	Waves(const World& world, const Plan& plan)
	    : world_(world), rules_(world.getRaw("battle")), plan_(plan), random_(unsigned(plan.power * 31 + plan.map))
	{
		for (const Json& card : world.getTable("card_data"))
			if (getInt(card, "rank") == 1 && getInt(card, "card_type") == 0)
				warlords_.push_back(&card);
		const int leader = plan.rivals.empty() ? getInt(plan.scenario, "boss_card_id") : plan.rivals.front();
		leader_ = world.getRecord("card_data", leader);
		if (!leader_)
			leader_ = &choose([](const Json& card) { return getInt(card, "rarity") >= 4; });
	}

	/// Soldiers in waves of growing size; the boss comes with the last.
	void addQuest()
	{
		const Json& quest = rules_.at("quest");
		const int waves = getInt(quest, "waves"), strength = follow(quest.at("strength"), plan_.power);
		int left = countEnemies(world_, plan_.power) - 1;
		for (wave_ = 1; wave_ <= waves; ++wave_) {
			const int soldiers = left / (waves - wave_ + 1);
			left -= soldiers;
			addSoldiers(soldiers, strength);
			if (wave_ < waves)
				frame_ += getInt(quest, "pause");
		}
		wave_ = waves;
		addWarlord(*leader_, "boss", boss, middleLane, strength);
		addEnd(frame_ + getInt(quest, "time_after_last"));
	}

	/// Each wave is stronger than the one before, until nobody stands it; now and then a warlord leads one.
	void addEndless()
	{
		const Json& endless = rules_.at("endless");
		for (wave_ = 1; wave_ <= getInt(endless, "waves"); ++wave_) {
			const int power = grow(endless.at("power"), wave_ * wave_);
			addSoldiers(grow(endless.at("soldiers"), wave_), power);
			if (wave_ % getInt(endless, "warlord_every") == 0)
				addWarlord(choose([](const Json&) { return true; }), "warlord", plain, middleLane, power);
			frame_ += getInt(endless, "pause");
		}
		wave_ = 1;
		addEnd(frame_);
	}

	/// A vanguard of soldiers, then the rival's warlords.
	void addGuildWar()
	{
		const Json& war = rules_.at("war");
		addSoldiers(getInt(war, "soldiers"), plan_.power);
		frame_ += getInt(war, "pause");
		wave_ = 2;
		for (std::size_t place = 1; const int lane : war.at("lanes")) {
			const Json* const rival =
			    place < plan_.rivals.size() ? world_.getRecord("card_data", plan_.rivals[place]) : nullptr;
			addWarlord(rival ? *rival : choose([](const Json&) { return true; }), "warlord", plain, lane, plan_.power);
			frame_ += place++ % 2 == 0 ? getInt(rules_, "between_ranks") : 0;
		}
		addWarlord(*leader_, "boss", boss, middleLane, plan_.power);
		addEnd(frame_ + getInt(war, "time_after_last"));
	}

	/// The castle can be hit in three places. It sends out defenders, and attacks by itself.
	void addSiege()
	{
		const Json& siege = rules_.at("siege");
		Json part = plan_.more.at("raidboss_unit");
		part.update(Json{{"unit_id", unseenUnit}, {"move_speed", 0}, {"attack_speed", 60}});
		part["attack_power"] = grow(siege.at("attack_power"), plan_.power);
		frame_ = 0;
		for (const int lane : siege.at("part_lanes"))
			addEnemy(part, castlePart, lane);

		const int end = getInt(siege, "time");
		const int beat =
		    getInt(siege, getInt(plan_.more, "raidboss_data.raid_gra_id") != 0 ? "boss_beat" : "castle_beat");
		for (int turn = 1; (frame_ = turn * beat) < end; ++turn) {
			add({{"active_skill", pickOne(siege.at("attacks"))}, {"active_skill_level", 1}});
			if (turn % 2 == 0)
				for (const int lane : pickOne(siege.at("defender_lanes")))
					addEnemy(makeSoldier("soldier", plan_.power), plain, lane);
		}
		addEnd(end);
	}

	void addTalk(int frame, int talk) { add({{"wave_delay", frame}, {"event_id", talk}, {"wave_count", 0}}); }

	Json take()
	{
		std::stable_sort(entries_.begin(), entries_.end(), [](const Json& a, const Json& b) {
			return getInt(a, "wave_delay") < getInt(b, "wave_delay");
		});
		return std::move(entries_);
	}

private:
	const Json& pickOne(const Json& list) { return list.at(random_() % list.size()); }

	/// One of the warlords that pass the test, or of all when none does.
	template <class Test>
	const Json& choose(Test test)
	{
		std::vector<const Json*> passed;
		std::ranges::copy_if(warlords_, std::back_inserter(passed), [&](const Json* card) { return test(*card); });
		const std::vector<const Json*>& cards = passed.empty() ? warlords_ : passed;
		if (cards.empty())
			throw Refusal{1, "確認", "相手がいません。"};
		return *cards[random_() % cards.size()];
	}

	/// A card's way of fighting, with the values of its class of enemy.
	Json makeUnit(const Json& card, const char* kind, int power) const
	{
		static constexpr std::string_view fighting[] = {"attack_area", "attack_range", "attack_speed", "seek_range",
		                                                "give_",       "take_",        "damage_rate"};
		Json unit = pick(card, {"unit_id", "attribute", "gender", "name"});
		for (const auto& [key, value] : card.items())
			if (std::ranges::any_of(fighting, [&key = key](std::string_view start) { return key.starts_with(start); }))
				unit[key] = value;
		const Json& values = rules_.at("enemies").at(kind);
		for (const char* key : {"hp", "attack_power", "defense_power"})
			unit[key] = grow(values.at(key), power);
		unit["move_speed"] = getInt(card, "move_speed") * getInt(values, "speed_percent") / 100;
		// Who shoots stops where he may first attack: far enough down for his name to be clear of the counters.
		const Json& line = rules_.at("attack_line");
		const bool shoots = getInt(card, "attack_range_f") >= getInt(line, "ranged_from");
		unit["attack_line_Y"] = getInt(line, shoots ? "ranged" : "melee");
		return unit;
	}

	/// Of the leader's clan. Now and then it carries coins or experience.
	Json makeSoldier(const char* kind, int power)
	{
		Json unit =
		    makeUnit(choose([this](const Json& card) { return getClan(card) == getClan(*leader_); }), kind, power);
		const Json& drops = rules_.at("drops");
		if (++soldierCount_ % getInt(drops, "every") != 0)
			return unit;
		if (soldierCount_ / getInt(drops, "every") % 2 == 1)
			setDrop(unit, goods::coin, goods::coin, grow(drops.at("coins"), plan_.power));
		else
			setDrop(unit, goods::experience, experienceItem, grow(drops.at("experience"), plan_.power));
		return unit;
	}

	void setDrop(Json& unit, int kind, int id, int amount) const
	{
		if (plan_.type == quest && getInt(plan_.scenario, "is_endless") == 0)
			unit.update(Json{{"get_item_type", kind}, {"get_item_id", id}, {"get_item_vol", amount}});
	}

	/// In ranks that come one after the other; the last soldier of a later wave is a strong one.
	void addSoldiers(int count, int power)
	{
		while (count > 0) {
			for (const int lane : pickOne(rules_.at("ranks"))) {
				if (count-- <= 0)
					break;
				const bool isStrong = count == 0 && wave_ > 1;
				Json unit = makeSoldier(isStrong ? "strong" : "soldier", power);
				if (isStrong) {
					setDrop(unit, goods::item, pickOne(rules_.at("drops").at("items")), 1);
					unit["attack_target_priority"] = wave_ % 4; // each goes for another row of the formation
				}
				addEnemy(unit, isStrong ? strong : plain, lane);
				frame_ += getInt(rules_, "within_rank");
			}
			frame_ += getInt(rules_, "between_ranks");
		}
	}

	void addWarlord(const Json& card, const char* kind, Rank rank, int lane, int power)
	{
		Json unit = makeUnit(card, kind, power);
		unit.update(pick(card, {"face_gra_id", "event_gra_id", "name_battle", "catch_phrase"}));
		if (rank == boss) {
			// A lesser warlord goes over to whoever beats him; a great one leaves one of his officers.
			const auto isLesser = [](const Json& other) { return getInt(other, "rarity") <= 2; };
			const Json& won = isLesser(card) ? card : choose([&](const Json& other) {
				return isLesser(other) && getClan(other) == getClan(card);
			});
			if (isLesser(won))
				setDrop(unit, goods::card, getInt(won, "ID"), 1);
			const Json& passives = rules_.at("boss_passives");
			if (const Json* const passive =
			        passives.empty() ? nullptr : world_.getRecord("passive_skill_data", pickOne(passives)))
				unit["passive_dat"] = Json::array({*passive});
		}
		addEnemy(unit, rank, lane);
	}

	void addEnemy(const Json& unit, Rank rank, int lane)
	{
		add({{"enemy_id", unit["unit_id"]}, {"enemy_rank", rank}, {"use_route_condition", lane}, {"unit", unit}});
	}

	/// It ends the battle, or starts the waves anew in an endless one.
	void addEnd(int frame) { add({{"wave_delay", frame}, {"end_time", 1}}); }

	void add(const Json& parts)
	{
		Json entry = {{"ID", entries_.size() + 1}, {"wave_delay", frame_}, {"wave_count", wave_}};
		entry.update(parts);
		entries_.push_back(world_.makeRow("wave", entry));
	}

	const World& world_;
	const Json& rules_;
	const Plan& plan_;
	std::mt19937 random_;
	std::vector<const Json*> warlords_;
	const Json* leader_ = nullptr;

	Json entries_ = Json::array();
	int frame_ = 15, wave_ = 1, soldierCount_ = 0;
};

} // namespace

int countEnemies(const World& world, int power)
{
	return grow(world.getRaw("battle").at("quest").at("enemies"), power);
}

Json makeWaves(const World& world, const Plan& plan, const Json& talks)
{
	Waves waves(world, plan);
	if (plan.type == castle)
		waves.addSiege();
	else if (plan.type != quest)
		waves.addGuildWar();
	else if (getInt(plan.scenario, "is_endless") != 0)
		waves.addEndless();
	else
		waves.addQuest();
	for (const Json& talk : talks)
		waves.addTalk(talk.at(0), talk.at(1));
	return waves.take();
}

} // namespace server::battle
