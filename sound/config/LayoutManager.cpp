/*
 * Computes the listener's matrix either from directions or from angles; both ways end in setRows,
 * which fills the upper three rows and leaves the last at 0, 0, 0, 1. The coordinate type is read
 * only when directions are set, so changing it later doesn't alter a matrix already made, and
 * angles ignore it.
 */
#include "sound/config/LayoutManager.h"

#include <atomic>
#include <cmath>

namespace ZORV {

namespace {

using Vector = LayoutManager::Vector;

std::atomic<int> coordinateType = 0;
LayoutManager::Matrix matrix = {{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}};

Vector cross(const Vector& a, const Vector& b)
{
	return {a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]};
}

/// Of length 1; all 0 when it has none.
Vector normalize(const Vector& v)
{
	const float length = std::hypot(v[0], v[1], v[2]);
	return length > 0 ? Vector{v[0] / length, v[1] / length, v[2] / length} : Vector{};
}

void setRows(const Vector& position, const Vector& side, const Vector& up, const Vector& front)
{
	int row = 0;
	for (const Vector& axis : {side, up, front}) {
		// Makes the listener's own position come out as 0: at x = 5 with the axis (1, 0, 0) the
		// shift is -5, and a sound at x = 7 lands at 2.
		const float shift = -(axis[0] * position[0] + axis[1] * position[1] + axis[2] * position[2]);
		matrix[std::size_t(row++)] = {axis[0], axis[1], axis[2], shift};
	}
}

} // namespace

void LayoutManager::SetCoordinateType(int type)
{
	coordinateType = type == 1 ? 1 : 0;
}

int LayoutManager::GetCoordinateType()
{
	return coordinateType;
}

void LayoutManager::SetListener(const Vector& position, const Vector& front, const Vector& up)
{
	const float turn = coordinateType == 0 ? -1 : 1;
	// Type 0 turns the direction half around the y axis: a front of (0, 0, -1) becomes (0, 0, 1),
	// and with (0, 1, 0) as up the side is (1, 0, 0).
	const Vector ahead = normalize({turn * front[0], front[1], turn * front[2]});
	const Vector side = normalize(cross(up, ahead));
	setRows(position, side, cross(ahead, side), ahead);
}

void LayoutManager::SetListener(const Vector& position, const Vector& angles)
{
	const float sa = std::sin(angles[0]), ca = std::cos(angles[0]);
	const float sb = std::sin(angles[1]), cb = std::cos(angles[1]);
	const float sc = std::sin(angles[2]), cc = std::cos(angles[2]);
	setRows(position, {cb * cc, cb * sc, -sb}, {sa * sb * cc - ca * sc, ca * cc + sa * sb * sc, sa * cb},
	        {sa * sc + ca * sb * cc, ca * sb * sc - sa * cc, ca * cb});
}

const LayoutManager::Matrix& LayoutManager::GetListenerMatrix()
{
	return matrix;
}

} // namespace ZORV
