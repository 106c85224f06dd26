// Finds out which parts of a window a frame changes. The window is divided into cells, and each remembers what was
// drawn in it, and in which order, as one number.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

class ChangedCells {
public:
	/// In pixels, y down, without the right and lower edge.
	struct Area {
		int left = 0, top = 0, right = 0, bottom = 0;
		bool isEmpty() const { return left >= right || top >= bottom; }
		Area getIntersection(const Area& other) const;
	};

	/// The window no longer shows what was drawn: everything counts as changed.
	void forget() { last_.clear(); }

	/// Begins a frame, in a window of that size.
	void begin(int width, int height);
	/// Something is drawn in the area; `what` tells it from everything else that could be.
	void add(const Area& area, std::uint64_t what);
	/// Areas that don't overlap and hold all that differs from the last frame.
	std::vector<Area> end();

private:
	int width_ = 0, height_ = 0, columns_ = 0, rows_ = 0;
	std::vector<std::uint64_t> cells_, last_;
};

} // namespace engine
