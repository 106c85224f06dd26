/*
 * Turns a code and a unit's own cell into a set of cells, held as bits, and picks from a side the
 * units that stand on them. Codes for fixed rows, columns and positions ignore the own cell; the
 * relative ones are worked out from its row and column. The shapes come from `Cells::block`, which
 * clips at the edges, so callers may ask for row -1 or column 3 and get nothing.
 */
#include "Classes/battle/Models/FormationCells.h"

#include "Classes/battle/Unit/ZKUnitBase.h"

namespace formation {

namespace {

constexpr int size = 3;
// Indexed by row * 3 + column: row 1, column 2 is index 5, cell 9.
constexpr std::array cellAtPosition{2, 5, 8, 1, 4, 9, 3, 6, 7};

Cells at(int row, int column)
{
	return Cells::block(row, column, 1, 1);
}

Cells wholeRow(int row)
{
	return Cells::block(row, 0, 1, size);
}

Cells wholeColumn(int column)
{
	return Cells::block(0, column, size, 1);
}

// The own cell is left out except for `cross`. From cell 2, at row 0 and column 0, `neighbours`
// gives cells 5 and 1.
Cells around(int code, int row, int column)
{
	switch (code) {
	case cross:
		return at(row, column) | around(neighbours, row, column);
	case neighbours:
		return around(besideInRow, row, column) | around(besideInColumn, row, column);
	case besideInRow:
		return at(row, column - 1) | at(row, column + 1);
	case besideInColumn:
		return at(row - 1, column) | at(row + 1, column);
	case rowBefore:
		return wholeRow(row - 1);
	case rowAfter:
		return wholeRow(row + 1);
	case nextColumn:
		return wholeColumn(column + 1);
	case previousColumn:
		return wholeColumn(column - 1);
	case oneRowBefore:
		return at(row - 1, column);
	case oneRowAfter:
		return at(row + 1, column);
	case oneColumnBefore:
		return at(row, column - 1);
	case oneColumnAfter:
		return at(row, column + 1);
	default:
		return {};
	}
}

} // namespace

Cells Cells::byCode(int code, int ownCell)
{
	if (code >= firstRow && code < firstColumn)
		return wholeRow(code - firstRow);
	if (code >= firstColumn && code < everybody)
		return wholeColumn(code - firstColumn);
	// Code 36 is offset 5, so row 1, column 2, cell 9.
	if (code >= firstPosition && code < cross)
		return at((code - firstPosition) / size, (code - firstPosition) % size);

	// An unknown cell is found at the end, position 9, and yields no cells.
	const auto position = int(std::ranges::find(cellAtPosition, ownCell) - cellAtPosition.begin());
	return position < size * size ? around(code, position / size, position % size) : Cells();
}

Cells Cells::block(int row, int column, int rows, int columns)
{
	Cells cells;
	for (int r = std::max(row, 0); r < std::min(row + rows, size); ++r)
		for (int c = std::max(column, 0); c < std::min(column + columns, size); ++c)
			cells.bits_ |= 1u << cellAtPosition[std::size_t(r * size + c)];
	return cells;
}

Cells Cells::operator|(Cells other) const
{
	other.bits_ |= bits_;
	return other;
}

Units Cells::select(const Units& units) const
{
	Units found;
	for (const Ref<ZKUnitBase>& unit : units)
		if (has(unit->getGridNumber()))
			found.push_back(unit);
	return found;
}

Units select(int code, const ZKUnitBase& from, const Units& side)
{
	Units found = Cells::byCode(code, from.getGridNumber()).select(side);
	// `cross` keeps the dead as well, though it spans several cells.
	return namesOneCell(code) || code == cross ? found : getLiving(std::move(found));
}

} // namespace formation
