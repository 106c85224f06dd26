/*
 * Ticks a level bar from one level to another; the whole part of a number is the level, the
 * fraction how full the bar is.
 */
#include "Classes/WithFooterScene/Busyou/Gousei/LevelCountUp.h"

#include <gtest/gtest.h>

TEST(LevelCountUp, FillsTheBarOnceForEachLevel)
{
	// From 3.25 to 5.5 the bar fills in 9 ticks, rests for 6 at level 4, does the same for 5, and
	// takes 9 more to 0.5.
	const struct {
		float from, to;
		int ticks;
		std::vector<int> levels;
		float lastBar;
	} cases[] = {{3.25f, 3.75f, 9, {}, 0.75f},
	             {3.25f, 5.5f, 9 + 6 + 9 + 6 + 9, {4, 5}, 0.5f},
	             {3.25f, 4, 9 + 6, {4}, 1},
	             {3.5f, 1, 9, {}, 0.5f}};
	for (const auto& one : cases) {
		LevelCountUp countUp(one.from, one.to);
		LevelCountUp::Tick tick;
		std::vector<int> levels;
		int ticks = 0;
		// The limit of 100 ends the loop if the count never does.
		for (; !tick.hasEnded && ticks < 100; ++ticks)
			if (tick = countUp.tick(); tick.reachedLevel > 0)
				levels.push_back(tick.reachedLevel);
		EXPECT_EQ(ticks, one.ticks) << one.to;
		EXPECT_EQ(levels, one.levels);
		EXPECT_FLOAT_EQ(tick.bar, one.lastBar);
	}
}

TEST(LevelCountUp, ATapCompletesTheLevel)
{
	LevelCountUp countUp(1, 9);
	countUp.tick();
	// Without it, the level would take nine ticks, not two.
	countUp.hurry();
	EXPECT_EQ(countUp.tick().reachedLevel, 2);
}
