// A battle on a bare field, without a single picture: card units and enemies that a test describes in a few values, and
// the real loop to step them.
//
// Squads stand at x 160, 320, 480 and y 460, 360, 260. Enemies of lanes 1 to 9 stand at y 900 until they are put
// somewhere; lane 10 leads from there down the middle. Nobody sees anybody unless he is given a range.
#pragma once

#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/PassiveManager.h"
#include "Classes/battle/Skill/SpecialManager.h"
#include "Classes/battle/Unit/ZKEnemy.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/FrameEnd.h"
#include "engine/base/Random.h"
#include "net/QVDataPool.h"
#include "net/QVJsonParser.h"
#include "tests/Classes/ToolkitTest.h"

#include <nlohmann/json.hpp>

class RulesTest : public ToolkitTest {
protected:
	using Json = nlohmann::json;

	enum { swordsman = 1, archer = 2, healer = 3 };
	/// On each target after 6 frames, for 10; the same with an effect that follows; one over the whole field whose hits
	/// come with a second; one of no length.
	enum { plainEffect = 1, lastingEffect = 2, fieldEffect = 3, emptyEffect = 4, missingEffect = 99 };
	static constexpr int walkingLane = 10;

	~RulesTest() override { end(); }

	static Json with(Json base, const Json& changes)
	{
		if (!changes.is_null())
			base.merge_patch(changes);
		return base;
	}
	static Ref<Dictionary> toDictionary(const Json& json) { return QVJsonParser::parse(json.dump()); }

	// --- before `begin` ----------------------------------------------------------------------------------------------

	void tune(int index, int value) { data["tuning_parameter"][std::to_string(index)]["value"] = value; }

	/// At a position from 1 to 9.
	void addCard(int position, const Json& values = {}, const Json& passives = Json::array())
	{
		const Json card = with(soldier, values);
		Json ids = Json::array();
		for (const Json& passive : passives) {
			ids.push_back(masters["passive_skill_data"].size() + 2);
			masters["passive_skill_data"][ids.back().dump()] = passive;
		}
		formation.push_back(position - 1);
		data["my"].push_back({{"id", formation.size()},
		                      {"card_id", 1},
		                      {"card", card},
		                      {"card_power", 1},
		                      {"helper_id", "0"},
		                      {"atk", card["attack_power"]},
		                      {"def", card["defense_power"]},
		                      {"hp", card["hp"]},
		                      {"hp_remain", card.value("hp_remain", 0)},
		                      {"passive_id", ids}});
	}

	void addEnemy(int lane, const Json& values = {}, EnemyRank rank = EnemyRank::plain)
	{
		data["wave"].push_back({{"enemy_id", 1},
		                        {"enemy_rank", rank},
		                        {"use_route_condition", lane},
		                        {"wave_delay", 0},
		                        {"unit", with(with(soldier, {{"attack_line_Y", 0}}), values)}});
	}

	/// Builds the battle, marches in and runs the first frame, in which the enemies come.
	void begin()
	{
		writeTables();
		Json whole = data;
		whole["wave"].push_back({{"end_time", 1}, {"wave_delay", 100000}});
		dataPool().assign(toDictionary({{"battle", whole}, {"formation", formation}, {"st", masters}}));
		battleDataController::sharedInstance()->getRandom().seed(1);
		battle = screenBattle::prepare();
		field = battle->getFieldImage();
		for (int step = 0; step < 80; ++step)
			field->frameUpdateMove();
		tick();
		enemies_ = field->getEnemyUnits();
		std::ranges::sort(enemies_, {}, &ZKEnemy::getUnitNumber);
	}

	/// For the next case of a table.
	void end()
	{
		enemies_.clear();
		screenBattle::releaseInstance();
		battleDataController::releaseInstance();
		frameEnd::letGo();
		dataPool().clear();
		data["my"] = data["wave"] = formation = Json::array();
	}

	// --- afterwards --------------------------------------------------------------------------------------------------

	void tick(int count = 1)
	{
		for (int i = 0; i < count; ++i)
			battle->gameLoop(0.0334f);
	}
	/// Answers how many it took; the most when the test never held.
	template <class Test>
	int tickUntil(Test test, int most = 1000)
	{
		int ticks = 0;
		for (; ticks < most && !test(); ++ticks)
			tick();
		return ticks;
	}
	/// Until the field moves again.
	int tickThroughSkills()
	{
		return tickUntil([this, frame = battle->getFrameCount()] { return battle->getFrameCount() != frame; });
	}

	/// In the order in which they were added.
	ZKUnit& card(int index) const { return **std::ranges::find(field->getUnits(), index + 1, &ZKUnit::getUnitNumber); }
	ZKEnemy& enemy(int index) const { return *enemies_.at(std::size_t(index)); }
	/// Cards as "c0", enemies as "e2".
	static std::string name(const Units& units)
	{
		std::string names;
		for (const ZKUnitBase* unit : units)
			names += format("%s%c%d", names.empty() ? "" : " ", unit->isEnemy() ? 'e' : 'c',
			                unit->getUnitNumber() - !unit->isEnemy());
		return names;
	}
	static void kill(ZKUnitBase& unit) { unit.damage(unit.getHP(), nullptr, DamageKind::fixed, -1, false); }

	const Json soldier = {{"unit_id", swordsman}, {"attribute", 1},       {"hp", 1000},
	                      {"attack_power", 1000}, {"defense_power", 0},   {"attack_speed", 60},
	                      {"move_speed", 200},    {"attack_range_s", 40}, {"attack_range_f", 50}};
	Json data = {{"battle_type", 1}, {"map_id", 1}, {"active_id_base_value", 50}};
	Json formation = Json::array(), masters = {{"passive_skill_data", Json::object()}};
	/// Goes into the graphic records of all three kinds of soldiers.
	Json graphic = Json::object();

	screenBattle* battle = nullptr;
	fieldImage* field = nullptr;
	LogCatcher log; // all pictures are missing

private:
	void writeTables() const
	{
		const auto save = [this](const std::string& table, const Json& json) {
			write("jsondata/" + table + ".json", json.dump());
		};
		const auto route = [](int type, int line, const Json& xs, const Json& ys) {
			return Json{{"type", type}, {"line_num", line}, {"point_x", xs}, {"point_y", ys}};
		};
		Json routes = {{"20", route(0, walkingLane, {160, 160}, {30, 500})},
		               {"100", route(2, 0, {160, 160, 160, 160, 160}, {0, 20, 40, 60, 80})}};
		for (int line = 1; line <= 9; ++line) {
			const int x = 80 * (1 + (line - 1) / 3),
			          y = std::array{300, 250, 350, 300, 250, 350, 350, 250, 300}[std::size_t(line - 1)];
			routes[std::to_string(line)] = route(0, line, {x}, {30});
			routes[std::to_string(10 + line)] = route(1, line, {x, x}, {y + 150, y});
		}
		save("RouteData_1", routes);
		save("MapData", {{"1", {{"use_route_id", 1}, {"gra_id", 1}}}});

		const Json plain = with({{"animation_frame_start", {1, 11, 21, 37, 53, 63}},
		                         {"animation_frame_count", {10, 10, 16, 16, 10, 10}},
		                         {"attackeffect_attackmovewait", 8},
		                         {"attackeffect_hit_frame", 10},
		                         {"attack_area_s", 100},
		                         {"attack_area_f", 100}},
		                        graphic);
		save("GraphicData_battleUnit",
		     {{"1", plain},
		      {"2",
		       with(plain,
		            {{"attackeffect_id", 1}, {"attackeffect_movespeed", 10}, {"attackeffect_object_allframe", 30}})},
		      {"3", with(plain, {{"attack_action_type", 1}, {"attack_factor", 1000}, {"attack_factor_ex", 500}})},
		      {"9", {{"animation_frame_count", {10, 10, 10, 10, 10}}}}});
		save("RaidBoss_PartsListData_9", {{"1", {{"gra_id", 9}, {"parts_id", 1}}}});

		const Json effect = {{"field_effect_graid", 1}, {"effect_frame_num", 10}, {"field_effect_count", 1}};
		save("UnitEffectData",
		     {{"1", effect},
		      {"2", with(effect, {{"nexteffect", plainEffect}})},
		      {"3", with(effect, {{"is_effect_one", 1}, {"effect_position_id", 1}, {"same_time_effect", plainEffect}})},
		      {"4", {{"is_advanced_setting", 1}}}});
	}

	fieldImage::Enemies enemies_;
};
