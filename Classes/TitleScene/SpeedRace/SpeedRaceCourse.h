// The course as numbers: a table of what happens at which distance, and where its two walls stand as the mileage grows.
#pragma once

#include <optional>
#include <vector>

class SpeedRaceCourse {
public:
	enum Type { leftWall = 1, rightWall = 2, loop = 3, mapChange = 4 };

	/// A wall slides to `setX` within `time` mileage; a map change waits for `time` steps; the loop, the last row, says
	/// after which distance all repeats.
	struct Row {
		int distance, type, setX, time;
	};

	/// The downloaded "EventGameMapData.json", or the built-in table.
	static std::vector<Row> loadMapData();

	/// At the start. The rows are in order of distance.
	explicit SpeedRaceCourse(std::vector<Row> rows = loadMapData());
	void initSetMap();

	/// One step. Answers the row of a map change that begins now.
	std::optional<Row> setMileage(int mileage);

	int getLeftWall_PosX() const { return left_.x; }
	int getRightWall_PosX() const { return right_.x; }

private:
	struct Wall {
		int x = 0;
		int lastRow = -1; // its distance
		int start = 0, target = 0, length = 0, startMileage = 0;
	};

	Wall placeWall(Type type, int withoutRow) const;
	void moveWall(Wall& wall, Type type, int mileage) const;
	/// The next row of a type behind the distance of the last one, once the mileage has reached it.
	const Row* takeRow(Type type, int& lastRow, int mileage) const;
	/// The first of a type between two distances, which may lie on both sides of the loop's end; -1 is no upper limit.
	const Row* getMapData_SearchIndexByParams(int from, int to, Type type) const;
	int wrap(int distance) const { return loopLength_ > 0 ? distance % loopLength_ : distance; }

	std::vector<Row> rows_;
	int loopLength_ = 0, lastChange_ = -1;
	Wall left_, right_;
};
