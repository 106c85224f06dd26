/*
 * Folds everything that is drawn in a cell into one hash and compares the hashes of two frames. A
 * frame is begin, then add in the order of drawing, then end, which keeps the hashes for the next
 * one. After forget or a change of size there is nothing to compare with, and the whole window is
 * returned.
 */
#include "engine/graphics/ChangedCells.h"

#include <algorithm>

namespace engine {

static constexpr int side = 16; // of a cell

ChangedCells::Area ChangedCells::Area::getIntersection(const Area& other) const
{
	return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
	        std::min(bottom, other.bottom)};
}

void ChangedCells::begin(int width, int height)
{
	if (width != width_ || height != height_)
		forget();
	width_ = width;
	height_ = height;
	columns_ = (width + side - 1) / side;
	rows_ = (height + side - 1) / side;
	cells_.assign(std::size_t(columns_) * std::size_t(rows_), 0);
}

void ChangedCells::add(const Area& area, std::uint64_t what)
{
	constexpr std::uint64_t spread = 0x9E3779B97F4A7C15; // odd, with its bits well mixed
	const Area inside = area.getIntersection({0, 0, width_, height_});
	if (inside.isEmpty())
		return;
	// The far edges are outside the area, so 0 to 16 touches only the first cell.
	for (int row = inside.top / side; row <= (inside.bottom - 1) / side; ++row)
		for (int column = inside.left / side; column <= (inside.right - 1) / side; ++column) {
			std::uint64_t& cell = cells_[std::size_t(row * columns_ + column)];
			// Multiplying makes the order count, and an odd factor keeps different values
			// different.
			cell = (cell ^ what) * spread;
		}
}

std::vector<ChangedCells::Area> ChangedCells::end()
{
	std::swap(cells_, last_);
	if (cells_.size() != last_.size())
		return {{0, 0, width_, height_}};
	std::vector<Area> areas;
	bool isOpen = false; // the last area: rows that follow each other share one
	for (int row = 0; row < rows_; ++row) {
		// A row without changes keeps these values, which give it a right edge of 0 and so an
		// empty area.
		int first = columns_, last = -1;
		for (int column = 0; column < columns_; ++column)
			if (const auto i = std::size_t(row * columns_ + column); cells_[i] != last_[i])
				first = std::min(first, column), last = column;
		const Area changed{first * side, row * side, std::min((last + 1) * side, width_),
		                   std::min((row + 1) * side, height_)};
		if (!changed.isEmpty()) {
			if (!isOpen)
				areas.push_back(changed);
			Area& area = areas.back();
			area = {std::min(area.left, changed.left), area.top, std::max(area.right, changed.right), changed.bottom};
		}
		isOpen = !changed.isEmpty();
	}
	return areas;
}

} // namespace engine
