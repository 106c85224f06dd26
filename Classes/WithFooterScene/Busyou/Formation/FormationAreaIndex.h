// The cells of the formation: three rows of three, row × 3 + column, from the front left on.
#pragma once

namespace FormationAreaIndex {

constexpr int none = -1;
constexpr int side = 3, gridCells = side * side;
/// Beside the grid: where the helper waits until he is placed.
constexpr int helperCell = gridCells;

constexpr bool isInGrid(int cell)
{
	return cell >= 0 && cell < gridCells;
}

} // namespace FormationAreaIndex
