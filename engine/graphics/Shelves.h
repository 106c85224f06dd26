// Finds room for rectangles on a sheet of fixed size, and takes it back.
#pragma once

#include <optional>
#include <vector>

namespace engine {

class Shelves {
public:
	Shelves(int width, int height) : width_(width), height_(height) {}

	struct Spot {
		int x, y;
	};
	/// None when there is no room.
	std::optional<Spot> take(int width, int height);
	/// What was taken, with its width.
	void giveBack(Spot spot, int width);

	bool isEmpty() const { return shelves_.empty(); }

private:
	struct Span {
		int x, width;
	};
	/// A row across the sheet, with its free spans from left to right.
	struct Shelf {
		int y, height;
		std::vector<Span> free;
	};
	bool isFree(const Shelf& shelf) const { return shelf.free.size() == 1 && shelf.free[0].width == width_; }

	int width_, height_;
	std::vector<Shelf> shelves_; // from the top, without gaps
};

} // namespace engine
