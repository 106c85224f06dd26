/*
 * Checks how a press is judged by its length and by how far the finger strays, with time fed in by
 * hand.
 */
#include "Classes/kamostudioUtil/LongPressHelper.h"

#include <gtest/gtest.h>

namespace {

struct Finger : LongPressHelper {
	std::string heard;
	void shortPressedLP(Object*) override { heard += "tap"; }
	void longPressedLP(Object*) override { heard += "hold"; }
};

} // namespace

TEST(LongPressHelper, TellsTapsFromHolds)
{
	// Up to 0.5 s is a tap and 1.25 s a hold; 0.75 and 1 s are neither. A stray of 33 cancels for
	// good, 32 doesn't, and (0, -11) leaves the rectangle at y = -1.
	const struct {
		int quarterSeconds;
		Point strays;
		const char* heard;
	} presses[] = {{0, {}, "tap"},   {2, {}, "tap"},      {3, {}, ""},      {4, {}, ""},      {5, {}, "hold"},
	               {12, {}, "hold"}, {1, {32, 0}, "tap"}, {1, {33, 0}, ""}, {8, {33, 0}, ""}, {1, {0, -11}, ""}};
	for (const auto& press : presses) {
		const Ref<Object> card = Text::create();
		Finger finger;
		finger.setPressDataLP({10, 10}, {0, 0, 100, 100}, card);
		finger.touchMovedLP(Point{10, 10} + press.strays);
		finger.touchMovedLP({10, 10});
		for (int i = 0; i < press.quarterSeconds; ++i)
			finger.updateLP(0.25f);
		finger.touchEndedLP({10, 10});
		EXPECT_EQ(finger.heard, press.heard) << "press " << &press - presses;
		EXPECT_EQ(card->getOwnerCount(), 1);
	}
}
