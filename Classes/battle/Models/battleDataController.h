// All that one battle reads: its own copy of the server's "battle", the tuning table, and the master tables of the
// download folder. It lives from the loading door to the end of the battle and never hears of later replies.
//
// A table is read when it is first asked for and kept, so every pointer stays good until `releaseInstance`. The members
// of a record are JSON texts, to be read with comController. What is missing is an empty dictionary; without a battle
// in the pool everything is null or 0.
#pragma once

#include "Classes/battle/BattleType.h"
#include "Classes/battle/Models/TuningParameter.h"
#include "util/Game.h"

#include <array>
#include <map>
#include <memory>

class BattleArmature;
namespace engine {
class Random;
}

class battleDataController final : public Object {
public:
	static battleDataController* sharedInstance();
	/// The next `sharedInstance` reads the pool anew.
	static void releaseInstance();
	~battleDataController() override;

	// --- the battle --------------------------------------------------------------------------------------------------

	Dictionary* getBattleData() const { return battle_; }
	Array* getWaveData() const;
	/// Never null.
	Ref<Array> getBattleTicker() const;
	/// 0 for what the table lacks.
	int getTuningParamaterData(int index) const;

	/// Battle types 2, 7 and 8.
	bool isGuildWar() const { return ::isGuildWar(type_); }
	bool isCastleBattle() const { return type_ == BattleType::castle; }
	/// The league's counters before this battle; 0 outside guild wars.
	int getWinStreak() const { return winStreak_; }
	int getGuildCombo() const { return guildCombo_; }
	int getGuildPoint() const { return guildPoint_; }

	/// Every draw that can change the outcome comes from here, and no other: the same seed and inputs give the same
	/// battle. What is only for show draws from `Random::get`.
	Random& getRandom() { return *random_; }

	// --- the map -----------------------------------------------------------------------------------------------------

	/// The battle's own; the damaged one for a castle below half its HP.
	Dictionary* getMapData();
	Dictionary* getMapDataForNum(int id);
	Dictionary* getMapObjectDataForNum(int id);

	/// On a scrolling map, and in every castle battle, the field begins this far below the screen.
	static constexpr float tallMapShift = 130;
	bool isTallMap() const { return isTallMap_; }
	/// `tallMapShift`, or 0.
	float getMapShift() const { return isTallMap_ ? tallMapShift : 0; }
	/// From a point of the route tables, which count in halves and from the top.
	Point toFieldPoint(Point mapPoint) const;

	/// Makes these the routes of the battle.
	Dictionary* getRouteDataForNum(int id);
	/// Null before that.
	Dictionary* getRouteData() const { return routes_; }

	/// Waypoints on the field; none when there is no such route.
	using Route = std::vector<Point>;
	enum class RouteType { enemy = 0, ownUnit = 1 };
	Route findRoute(RouteType type, int line) const;
	Route findRoute(std::string_view entry) const;

	// --- master records ----------------------------------------------------------------------------------------------

	Dictionary* getUnitDataForNum(int id);
	/// The whole table, parsed to its leaves.
	Dictionary* getGraphic_unitDataEx();
	Dictionary* getGraphic_unitDataForNum(int id);
	/// These three are null for id 0.
	Dictionary* getPassiveDataForNum(int id);
	Dictionary* getSpecialDataForNum(int id);
	Dictionary* getUnitEffectDataForNum(int id);
	/// The parts of a raid boss.
	Dictionary* getCastleBossAtkEffect(int id);

	/// The armature "<folder><name>/<name>.ExportJson" of the download folder.
	BattleArmature* getArmature(std::string_view folder, const std::string& name);

	// --- the player before and after, from the reply to the result request -------------------------------------------

	/// 1 before that reply.
	static int getBattleStartParam_Level();
	static int getBattleStartParam_Exp();
	static int getBattleStartParam_Coin();
	static int getBattleEndParam_Coin();
	static int getBattleStartParam_APMax();
	static int getBattleStartParam_Cost();

	bool init();

private:
	struct RouteEntry {
		std::string name;
		RouteType type;
		int line;
		Route points;
	};

	Dictionary* getTable(const std::string& name);
	Dictionary* getRecord(const std::string& table, int id);

	Ref<Dictionary> battle_, graphics_, routes_;
	BattleType type_{};
	bool isTallMap_ = false;
	int winStreak_ = 0, guildCombo_ = 0, guildPoint_ = 0;
	std::array<int, 100> tuning_{};
	std::unique_ptr<Random> random_;
	std::vector<RouteEntry> routeEntries_;
	std::map<std::string, Ref<Dictionary>> tables_;
	std::map<std::pair<std::string, int>, Ref<Dictionary>> records_;
	std::map<std::string, Ref<BattleArmature>> armatures_;
};
