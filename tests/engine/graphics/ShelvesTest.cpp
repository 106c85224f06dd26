/*
 * Packs random rectangles into a square, gives some back in between, and checks that none overlap
 * and that the room is whole again at the end.
 */
#include "engine/graphics/Shelves.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

TEST(Shelves, NothingOverlapsAndAllRoomComesBack)
{
	struct Taken {
		Shelves::Spot spot;
		int width, height;
	};
	constexpr int side = 256;
	Shelves shelves(side, side);
	std::vector<Taken> taken;
	// A fixed seed gives the same sequence in every run.
	std::mt19937 random(1);
	for (int i = 0; i < 3000; ++i) {
		if (random() % 5 < 3) {
			const int width = int(random() % 60) + 1, height = int(random() % 60) + 1;
			const auto spot = shelves.take(width, height);
			if (!spot)
				continue;
			ASSERT_LE(spot->x + width, side);
			ASSERT_LE(spot->y + height, side);
			for (const Taken& other : taken)
				ASSERT_TRUE(spot->x + width <= other.spot.x || other.spot.x + other.width <= spot->x ||
				            spot->y + height <= other.spot.y || other.spot.y + other.height <= spot->y);
			taken.push_back({*spot, width, height});
		} else if (!taken.empty()) {
			// Swapping with the last lets a random one go without moving the others.
			std::swap(taken[random() % taken.size()], taken.back());
			shelves.giveBack(taken.back().spot, taken.back().width);
			taken.pop_back();
		}
	}
	EXPECT_GT(taken.size(), 20u);
	for (const Taken& each : taken)
		shelves.giveBack(each.spot, each.width);
	EXPECT_TRUE(shelves.isEmpty());
	// The full square fits only if the emptied shelves have become one room again.
	EXPECT_TRUE(shelves.take(side, side));
	EXPECT_FALSE(shelves.take(1, 1));
}
