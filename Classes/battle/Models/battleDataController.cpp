/*
 * Holds a private copy of the pool's "battle" and serves master data from the download folder,
 * read on demand. `getTable` caches tables by name and `getRecord` caches parsed records by table
 * and id; most getters are thin calls on these two, and the raw pointers they return belong to the
 * caches. `init` fixes the battle type, tuning values and map shift that later calls rely on.
 * Routes need `getRouteDataForNum` first, since `findRoute` searches only what that parsed. The
 * level-up getters are apart: they read the pool itself, not the copy.
 */
#include "Classes/battle/Models/battleDataController.h"

#include "Classes/battle/Sprite/BattleArmature.h"
#include "engine/base/Random.h"
#include "engine/storage/Files.h"
#include "model/DataController.h"
#include "model/GQJson.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "util/AppUtil.h"
#include "util/comController.h"

namespace {

Ref<battleDataController> instance;

constexpr float mapHeight = 480; // in the halves that the tables count
constexpr int damagedBelowPercent = 50;

std::string getTablePath(const std::string& name)
{
	return downloadWritablePath() + "/jsondata/" + name + ".json";
}

// The lists are stored as JSON text inside the record. A missing one becomes an empty array, so
// loops over it simply don't run.
Ref<Array> readList(const Dictionary* record, std::string_view key)
{
	const auto* const json = record->get<Text>(key);
	return json ? DataController::convartPICOJSONSTR2CCARRAY(json->get()) : Array::create();
}

// Looks in the pool at each call, so it sees a reply that came after `init`.
int readLevelUp(std::string_view key)
{
	return comController::getDictParamInt(dataPool().getDictionary("level_up"), key);
}

} // namespace

battleDataController* battleDataController::sharedInstance()
{
	if (!instance)
		instance = make<battleDataController>();
	return instance;
}

void battleDataController::releaseInstance()
{
	instance = nullptr;
}

battleDataController::~battleDataController() = default;

bool battleDataController::init()
{
	// Made before the early return below, because `getRandom` dereferences it even when there is
	// no battle.
	random_ = std::make_unique<Random>(Random::get().nextUnsigned());
	const QVDataPool& pool = dataPool();
	const Dictionary* const battle = pool.getDictionary("battle");
	if (!battle)
		return true;
	// The copy has to be deep: a shallow one would still share its nested dictionaries with the
	// pool.
	battle_ = AppUtil::deepCopy(battle);
	LOG_INFO("戦闘前データ取得成功");

	// Must come before the map and guild-war checks below, which go by the type.
	type_ = BattleType(comController::getDictParamInt(battle_, "battle_type"));
	for (std::size_t i = 0; i < tuning_.size(); ++i)
		tuning_[i] = comController::getDictParamInt(battle_, "tuning_parameter", std::to_string(i), "value");
	// `getMapData` needs both the type and the copied battle. For a castle the map isn't read
	// here, as the first test already decides. `toFieldPoint` depends on this flag, so it must
	// stand before routes are parsed.
	isTallMap_ = isCastleBattle() || comController::getDictParamInt(getMapData(), "is_map_scroll") > 0;
	if (isGuildWar()) {
		winStreak_ = pool.getInt("pc.union_win_streak");
		guildCombo_ = pool.getInt("union_battle.ally.combo");
		guildPoint_ = pool.getInt("union_battle.ally.point");
	}
	return true;
}

// --- the battle ------------------------------------------------------------------------------------------------------

Array* battleDataController::getWaveData() const
{
	return comController::getDictParamArray(battle_, "wave");
}

Ref<Array> battleDataController::getBattleTicker() const
{
	Array* const messages = comController::getDictParamArray(battle_, "ticker_messages");
	return messages ? Ref(messages) : Array::create();
}

int battleDataController::getTuningParamaterData(int index) const
{
	// The cast turns a negative index into a huge one, so a single comparison guards both ends.
	return std::size_t(index) < tuning_.size() ? tuning_[std::size_t(index)] : 0;
}

// --- the map ---------------------------------------------------------------------------------------------------------

Dictionary* battleDataController::getMapData()
{
	const int id = comController::getDictParamInt(battle_, "map_id");
	LOG_DEBUG("mapid = %d", id);
	Dictionary* const map = getMapDataForNum(id);
	if (!isCastleBattle())
		return map;

	const int left = comController::getDictParamInt(battle_, "raidboss_unit", "nowhp");
	const int most = comController::getDictParamInt(battle_, "raidboss_unit", "hp");
	// The test for 0 keeps the division from running without a maximum. With 49 of 100 HP left the
	// castle counts as damaged, with 50 of 100 it doesn't.
	const bool isDamaged = most != 0 && toInt(float(left) / float(most) * 100) < damagedBelowPercent;
	const int damagedMap = comController::getDictParamInt(map, "next_gra_id");
	// A map without a damaged counterpart has 0 here and stays in use.
	return isDamaged && damagedMap != 0 ? getMapDataForNum(damagedMap) : map;
}

Dictionary* battleDataController::getMapDataForNum(int id)
{
	return getRecord("MapData", id);
}

Dictionary* battleDataController::getMapObjectDataForNum(int id)
{
	return getTable(format("MapObjectListData_%d", id));
}

// Doubles the table's units and flips the y axis. The table point (100, 400) becomes (200, 160),
// or (200, 290) on a tall map.
Point battleDataController::toFieldPoint(Point mapPoint) const
{
	return {2 * mapPoint.x, 2 * (mapHeight - mapPoint.y) + getMapShift()};
}

// Loads a route table and parses its entries into field points, replacing those of the route table
// before. The map shift is worked into the points here, not when a route is looked up.
Dictionary* battleDataController::getRouteDataForNum(int id)
{
	routes_ = getTable(format("RouteData_%d", id));
	// Cleared before the null check, so that a failed load doesn't leave the previous routes
	// behind.
	routeEntries_.clear();
	if (!routes_)
		return nullptr;
	for (const auto entry : *routes_) {
		const Ref<Dictionary> record = DataController::convartPICOJSONSTR2CCDICTIONARY(textOf(entry.value));
		const Ref<Array> xs = readList(record, "point_x"), ys = readList(record, "point_y");
		Route points;
		// The shorter list sets the length; a coordinate without its partner is dropped.
		for (int i = 0; i < std::min(xs->size(), ys->size()); ++i)
			points.push_back(toFieldPoint({float(intOf(xs->get(i))), float(intOf(ys->get(i)))}));
		routeEntries_.push_back({entry.key, RouteType(comController::getDictParamInt(record, "type")),
		                         comController::getDictParamInt(record, "line_num"), std::move(points)});
	}
	return routes_;
}

// The first entry with this type and line wins. The caller gets a copy, which a later change of
// routes doesn't touch.
battleDataController::Route battleDataController::findRoute(RouteType type, int line) const
{
	for (const RouteEntry& entry : routeEntries_)
		if (entry.type == type && entry.line == line)
			return entry.points;
	return {};
}

battleDataController::Route battleDataController::findRoute(std::string_view name) const
{
	const auto entry = std::ranges::find(routeEntries_, name, &RouteEntry::name);
	return entry == routeEntries_.end() ? Route() : entry->points;
}

// --- master records --------------------------------------------------------------------------------------------------

Dictionary* battleDataController::getTable(const std::string& name)
{
	if (!battle_)
		return nullptr;
	// A reference to the slot in the map, so the assignment below fills the cache itself.
	Ref<Dictionary>& table = tables_[name];
	if (!table)
		table = DataController::jsonDataLoad(getTablePath(name));
	return table;
}

// Parses one record out of its table and keeps the result. The key holds the table's name too,
// since the same id can occur in several tables. An id that the table lacks is kept as an empty
// dictionary, so it is looked up only once.
Dictionary* battleDataController::getRecord(const std::string& table, int id)
{
	if (!battle_)
		return nullptr;
	Ref<Dictionary>& record = records_[{table, id}];
	if (!record) {
		const auto* const json = getTable(table)->get<Text>(std::to_string(id));
		record = json ? DataController::convartPICOJSONSTR2CCDICTIONARY(json->get()) : Dictionary::create();
	}
	return record;
}

Dictionary* battleDataController::getUnitDataForNum(int id)
{
	return getRecord("UnitData", id);
}

// Parses the whole file at once, apart from `getTable`, whose entries stay JSON texts until
// `getRecord` parses them. If the result is no dictionary an empty one is kept, and the file isn't
// read again.
Dictionary* battleDataController::getGraphic_unitDataEx()
{
	if (battle_ && !graphics_) {
		const std::string json = files::read(getTablePath("GraphicData_battleUnit")).value_or("");
		graphics_ = as<Dictionary>(GQJson::JSONObjectWithString(json));
		if (!graphics_)
			graphics_ = Dictionary::create();
	}
	return graphics_;
}

Dictionary* battleDataController::getGraphic_unitDataForNum(int id)
{
	return getRecord("GraphicData_battleUnit", id);
}

// During a battle, null means that no skill is set, while an id the table lacks gives an empty
// dictionary. Callers have to handle both.
Dictionary* battleDataController::getPassiveDataForNum(int id)
{
	return id == 0 ? nullptr : getRecord("PassiveSkillData", id);
}

Dictionary* battleDataController::getSpecialDataForNum(int id)
{
	return id == 0 ? nullptr : getRecord("ActiveSkillData", id);
}

Dictionary* battleDataController::getUnitEffectDataForNum(int id)
{
	return id == 0 ? nullptr : getRecord("UnitEffectData", id);
}

Dictionary* battleDataController::getCastleBossAtkEffect(int id)
{
	return getTable(format("RaidBoss_PartsListData_%d", id));
}

// The cache goes by name alone; the folder matters only when that name is first asked for. Unlike
// the tables, this works without a battle.
BattleArmature* battleDataController::getArmature(std::string_view folder, const std::string& name)
{
	Ref<BattleArmature>& armature = armatures_[name];
	if (!armature)
		armature = new BattleArmature(
		    downloadWritablePath() + "/" + std::string(folder) + name + "/" + name + ".ExportJson", name);
	return armature;
}

// --- the player before and after -------------------------------------------------------------------------------------

int battleDataController::getBattleStartParam_Level()
{
	return dataPool().getDictionary("level_up") ? readLevelUp("before_level") : 1;
}

int battleDataController::getBattleStartParam_Exp()
{
	return readLevelUp("before_exp");
}

int battleDataController::getBattleStartParam_Coin()
{
	return readLevelUp("before_coin");
}

int battleDataController::getBattleEndParam_Coin()
{
	return readLevelUp("after_coin");
}

int battleDataController::getBattleStartParam_APMax()
{
	return readLevelUp("before_ap_max");
}

int battleDataController::getBattleStartParam_Cost()
{
	return readLevelUp("before_deck_cost_max");
}
