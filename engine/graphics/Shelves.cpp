/*
 * Packs rectangles into shelves stacked from the top of a sheet. Taking room looks for the lowest
 * shelf that fits closely, then opens a new one below, then settles for a taller one; giving back
 * joins free spans and empty shelves again. A spot carries no width, so the caller has to keep it
 * and give back the same one.
 */
#include "engine/graphics/Shelves.h"

#include <algorithm>

namespace engine {

namespace {
/// Shelves have heights in steps, so that pictures of nearly the same height share one.
constexpr int heightStep = 8;
} // namespace

std::optional<Shelves::Spot> Shelves::take(int width, int height)
{
	if (width <= 0 || height <= 0 || width > width_ || height > height_)
		return std::nullopt;
	// Rounds up to a multiple of 8, but not past the sheet: 13 becomes 16, and 1020 on a sheet
	// 1022 high becomes 1022.
	const int rounded = std::min((height + heightStep - 1) / heightStep * heightStep, height_);

	const auto findSpan = [width](Shelf& shelf) {
		return std::find_if(shelf.free.begin(), shelf.free.end(), [width](Span span) { return span.width >= width; });
	};
	const auto findShelf = [&](int highest) {
		Shelf* best = nullptr;
		for (Shelf& shelf : shelves_)
			if (shelf.height >= height && shelf.height <= highest && (!best || shelf.height < best->height) &&
			    findSpan(shelf) != shelf.free.end())
				best = &shelf;
		return best;
	};

	// Up to a quarter of waste is accepted before a new shelf is opened: for 16, shelves up to 20.
	Shelf* shelf = findShelf(rounded + rounded / 4);
	if (!shelf) {
		const int top = shelves_.empty() ? 0 : shelves_.back().y + shelves_.back().height;
		if (top + rounded <= height_)
			shelf = &shelves_.emplace_back(Shelf{top, rounded, {{0, width_}}});
		else
			shelf = findShelf(height_);
	}
	if (!shelf)
		return std::nullopt;

	// An empty shelf that is too tall is split, and the rest follows it directly, so that no gap
	// arises.
	if (isFree(*shelf) && shelf->height > rounded) {
		const Shelf rest{shelf->y + rounded, shelf->height - rounded, {{0, width_}}};
		shelf->height = rounded;
		// The insertion may move all shelves, so the pointer is taken anew: one before the
		// inserted rest.
		shelf = &*shelves_.insert(shelves_.begin() + (shelf - shelves_.data()) + 1, rest) - 1;
	}
	const auto span = findSpan(*shelf);
	const Spot spot{span->x, shelf->y};
	span->x += width;
	span->width -= width;
	if (span->width == 0)
		shelf->free.erase(span);
	return spot;
}

void Shelves::giveBack(Spot spot, int width)
{
	const auto shelf = std::find_if(shelves_.begin(), shelves_.end(), [&](const Shelf& s) { return s.y == spot.y; });
	if (shelf == shelves_.end())
		return;
	std::vector<Span>& free = shelf->free;
	auto next = std::find_if(free.begin(), free.end(), [&](Span span) { return span.x > spot.x; });
	next = free.insert(next, {spot.x, width});
	if (next + 1 != free.end() && next->x + next->width == (next + 1)->x) {
		next->width += (next + 1)->width;
		free.erase(next + 1);
	}
	// The right neighbour was joined first, so the left one takes over both.
	if (next != free.begin() && (next - 1)->x + (next - 1)->width == next->x) {
		(next - 1)->width += next->width;
		free.erase(next);
	}

	// Empty shelves side by side become one, and those at the end go, so that other heights find room.
	if (!isFree(*shelf))
		return;
	// After a join the index stays, so that a third empty shelf joins the same one.
	for (std::size_t i = 1; i < shelves_.size();)
		if (isFree(shelves_[i - 1]) && isFree(shelves_[i])) {
			shelves_[i - 1].height += shelves_[i].height;
			shelves_.erase(shelves_.begin() + std::ptrdiff_t(i));
		} else {
			++i;
		}
	if (isFree(shelves_.back()))
		shelves_.pop_back();
}

} // namespace engine
