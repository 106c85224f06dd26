/*
 * Turns a table of rows, sorted by distance, into the places of two walls and the moments of map
 * changes. setMileage is called with the growing mileage; each wall and the map changes remember
 * the distance of the last row they took, and takeRow searches behind it. A loop row makes the
 * distances repeat, so the searches wrap their limits into one lap.
 */
#include "Classes/TitleScene/SpeedRace/SpeedRaceCourse.h"

#include "engine/storage/Files.h"
#include "model/DataController.h"
#include "net/KamoronExt.h"
#include "util/comController.h"

namespace {

constexpr int usualLeft = 80, usualRight = 560;
constexpr int limit = 10'000'000; // for numbers of the file: beyond any race, and exact as a float

} // namespace

std::vector<SpeedRaceCourse::Row> SpeedRaceCourse::loadMapData()
{
	const std::string path = downloadWritablePath() + "/jsondata/EventGameMapData.json";
	const Ref<Dictionary> table = files::exists(path) ? DataController::jsonDataLoad(path) : Dictionary::create();
	std::vector<Row> rows;
	for (int number = 1; number <= table->size(); ++number)
		if (const auto json = comController::getDictParamString(table, std::to_string(number))) {
			const Ref<Dictionary> row = DataController::convartPICOJSONSTR2CCDICTIONARY(*json);
			const auto get = [&](const char* key) {
				return std::clamp(comController::getDictParamInt(row, key), -limit, limit);
			};
			rows.push_back({get("start_distance"), get("type"), get("set_x"), get("setting_time")});
		}
	if (!rows.empty())
		return rows;
	return {{0, leftWall, usualLeft, 0},
	        {0, rightWall, usualRight, 0},
	        {9600, mapChange, 1, 60},
	        {19200, mapChange, 1, 60},
	        {20000, loop, 0, 0}};
}

SpeedRaceCourse::SpeedRaceCourse(std::vector<Row> rows) : rows_(std::move(rows))
{
	// loopLength_ is still 0 during this search, so nothing is wrapped yet. It has to be known
	// before initSetMap.
	if (const Row* const end = getMapData_SearchIndexByParams(0, -1, loop))
		loopLength_ = end->distance;
	initSetMap();
}

void SpeedRaceCourse::initSetMap()
{
	left_ = placeWall(leftWall, usualLeft);
	right_ = placeWall(rightWall, usualRight);
	lastChange_ = -1;
}

SpeedRaceCourse::Wall SpeedRaceCourse::placeWall(Type type, int withoutRow) const
{
	const Row* const first = getMapData_SearchIndexByParams(0, -1, type);
	const int x = first ? first->setX : withoutRow;
	return {.x = x, .start = x, .target = x};
}

std::optional<SpeedRaceCourse::Row> SpeedRaceCourse::setMileage(int mileage)
{
	moveWall(left_, leftWall, mileage);
	moveWall(right_, rightWall, mileage);
	const Row* const change = takeRow(mapChange, lastChange_, mileage);
	return change ? std::optional(*change) : std::nullopt;
}

void SpeedRaceCourse::moveWall(Wall& wall, Type type, int mileage) const
{
	// 64 bits, because the product below can exceed an int. A wall that slides from 80 to 180
	// within 200, begun at mileage 1000, stands at 80 + 100 * 50 / 200 = 105 when the mileage is
	// 1050.
	const std::int64_t driven = mileage - wall.startMileage;
	if (wall.length < driven)
		wall.x = wall.target;
	else if (wall.length != 0)
		wall.x = wall.start + int((wall.target - wall.start) * driven / wall.length);

	// Looked up after the move, so a new row shows its effect from the next step on.
	if (const Row* const row = takeRow(type, wall.lastRow, mileage)) {
		wall.start = std::exchange(wall.target, row->setX);
		wall.length = row->time;
		wall.startMileage = mileage;
	}
}

const SpeedRaceCourse::Row* SpeedRaceCourse::takeRow(Type type, int& lastRow, int mileage) const
{
	// For a car that stands right on the last row, the search would go once around the whole loop.
	if (wrap(mileage) == lastRow)
		return nullptr;
	const Row* const row = getMapData_SearchIndexByParams(lastRow + 1, mileage, type);
	if (row)
		lastRow = row->distance;
	return row;
}

const SpeedRaceCourse::Row* SpeedRaceCourse::getMapData_SearchIndexByParams(int from, int to, Type type) const
{
	const auto findBetween = [&](int low, int high) -> const Row* {
		for (const Row& row : rows_) {
			if (high != -1 && row.distance > high)
				break;
			if (row.distance >= low && row.type == type)
				return &row;
			// Rows behind the loop are out of reach. The type is tested first, so that the loop
			// row itself can be found.
			if (row.type == loop)
				break;
		}
		return nullptr;
	};
	// An upper limit of -1 stays -1 in a lap of 20000, and as it lies below from, it leads to the
	// open search.
	from = wrap(from);
	to = wrap(to);
	if (from <= to)
		return findBetween(from, to);
	const Row* const beforeEnd = findBetween(from, -1);
	// With a lap of 20000, a last row at 19200 and a mileage of 20100, the first search covers
	// 19201 to the loop and this one 1 to 100. Rows at distance 0 are left out here.
	return beforeEnd || loopLength_ <= 0 ? beforeEnd : findBetween(1, to);
}
