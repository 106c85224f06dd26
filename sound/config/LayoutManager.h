// Where the listener stands and looks, for sounds that are placed in space.
#pragma once

#include <array>

namespace ZORV {

class LayoutManager {
public:
	using Vector = std::array<float, 3>;
	/// Turns a place into one seen by the listener: sideways, up and ahead. The last column shifts.
	using Matrix = std::array<std::array<float, 4>, 4>;

	/// 0: the z axis points at the viewer, 1: away. Any other means 0.
	static void SetCoordinateType(int type);
	static int GetCoordinateType();

	// On the update thread, like whoever reads the matrix.
	static void SetListener(const Vector& position, const Vector& front, const Vector& up);
	/// Angles around the x, y and z axis, in radians.
	static void SetListener(const Vector& position, const Vector& angles);
	static const Matrix& GetListenerMatrix();
};

} // namespace ZORV
