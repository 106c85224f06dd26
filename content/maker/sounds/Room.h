// A room of wood and paper: the echo of everything that is played in it.
#pragma once

#include <array>
#include <vector>

namespace content {

class Room {
public:
	Room();
	/// The echo of one frame, for the left and the right ear.
	std::array<double, 2> pass(double left, double right);

private:
	/// Eight paths between the walls; each ends where it feeds all others.
	struct Path {
		std::vector<float> air;
		std::size_t at = 0;
		double dull = 0, keep = 0;
	};
	std::array<Path, 8> paths_;
};

} // namespace content
