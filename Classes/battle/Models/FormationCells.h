// The three-by-three formation, and the codes by which healers and skills name parts of it.
//
// A unit knows its grid cell, the number of its route; the codes speak of positions, rows and columns:
//
//     positions      cells
//      1  2  3      2  5  8     row 0
//      4  5  6      1  4  9     row 1
//      7  8  9      3  6  7     row 2
//
// An enemy's cell is its lane.
#pragma once

#include "Classes/battle/Unit/Units.h"

namespace formation {

/// The codes that healers, passive skills and, 1000 higher, special skills have in common.
enum Code {
	firstRow = 1,    // to 3
	firstColumn = 4, // to 6
	everybody = 7,
	firstPosition = 31, // to 39
	cross = 40,         // the unit's own cell and its four neighbours
	itself = 99,
	besideInRow = 100,
	rowBefore = 101,
	rowAfter = 102,
	besideInColumn = 103,
	nextColumn = 104,
	previousColumn = 105,
	neighbours = 106,
	oneRowBefore = 107,
	oneRowAfter = 108,
	oneColumnBefore = 109,
	oneColumnAfter = 110,
};

/// Some of the nine cells.
class Cells {
public:
	/// What a code means for a unit on that cell. None for `everybody`, `itself` and unknown codes.
	static Cells byCode(int code, int ownCell);
	/// From these rows and columns on; what lies outside the formation is left out.
	static Cells block(int row, int column, int rows, int columns);

	bool has(int cell) const { return cell >= 1 && cell <= 9 && (bits_ >> cell & 1); }
	Cells operator|(Cells other) const;

	/// The units that stand there, in the order of the list, dead ones too.
	Units select(const Units& units) const;

private:
	unsigned bits_ = 0;
};

/// The codes that name one cell reach a unit there dead or alive.
constexpr bool namesOneCell(int code)
{
	return (code >= firstPosition && code < cross) || (code >= oneRowBefore && code <= oneColumnAfter);
}

/// The units of a side that a code names, seen from one of them; of rows, columns and neighbours only the living.
Units select(int code, const ZKUnitBase& from, const Units& side);

} // namespace formation
