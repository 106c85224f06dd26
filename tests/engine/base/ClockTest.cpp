/*
 * Checks calendar conversion, random streams, work posted to the main thread and plane geometry
 * against results worked out by hand. Two tests change state that the whole process shares, the TZ
 * variable and the clock's date, and set it back at their end. The main-thread test depends on its
 * order of calls: posting, joining, then running the queue frame by frame.
 */
#include "engine/base/Clock.h"
#include "engine/base/Geometry.h"
#include "engine/base/MainThread.h"
#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <thread>

using namespace engine;

TEST(Clock, CalendarAndBack)
{
	const std::string before = std::getenv("TZ") ? std::getenv("TZ") : "";
	setenv("TZ", "Asia/Tokyo", 1);
	tzset();
	const std::int64_t seconds = 1'400'000'000; // 2014-05-14 01:53:20, a Wednesday in Japan
	const clock::Date date = clock::toDate(seconds);
	EXPECT_EQ(date.year, 2014);
	EXPECT_EQ(date.month, 5);
	EXPECT_EQ(date.day, 14);
	EXPECT_EQ(date.hour, 1);
	EXPECT_EQ(date.weekday, 3);
	EXPECT_EQ(clock::toUnixSeconds(date), seconds);
	// A year this far away does not fit in an int, so the result falls back to 1970.
	EXPECT_EQ(clock::toDate(INT64_MAX).year, 1970);

	setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1); // has daylight saving
	tzset();
	EXPECT_EQ(clock::toUnixSeconds({2014, 7, 1, 12}), 1'404'208'800);
	// With false the hour is read as standard time: noon is 11:00 UTC instead of 10:00, hence 3600
	// seconds more.
	EXPECT_EQ(clock::toUnixSeconds({2014, 7, 1, 12}, false), 1'404'212'400);
	setenv("TZ", before.c_str(), 1);
	tzset();
}

TEST(Clock, TestsSetTheDate)
{
	clock::setUnixSeconds(5);
	EXPECT_EQ(clock::getUnixSeconds(), 5);
	clock::setUnixSeconds(std::nullopt);
	EXPECT_GT(clock::getUnixSeconds(), 1'700'000'000);
	const double start = clock::getSteadySeconds();
	EXPECT_GE(clock::getSteadySeconds(), start);
	EXPECT_GT(clock::getProcessorSeconds(), 0);
}

TEST(Random, StreamsRepeat)
{
	Random first(7), second(7);
	for (int i = 0; i < 1000; ++i) {
		const int number = first.nextInt();
		EXPECT_GE(number, 0);
		// Both streams take one step per round, so the fraction is the same 31-bit number scaled
		// into 0 to just below 1.
		EXPECT_EQ(second.nextFraction(), number * 0x1p-31);
	}
	first.seed(7);
	second.seed(7);
	EXPECT_EQ(first.nextUnsigned() >> 1, std::uint32_t(second.nextInt()));
	EXPECT_EQ(first.nextBelow(0), 0);
	EXPECT_LT(Random::get().nextBelow(3), 3);
}

TEST(MainThread, WorkComesInTheNextFrame)
{
	std::string order;
	std::thread([&] {
		EXPECT_FALSE(mainThread::isHere());
		mainThread::post([&] {
			EXPECT_TRUE(mainThread::isHere());
			order += "a";
			// Posted while run() is working, this waits for the next run(), which is why "c" is
			// missing after the first.
			mainThread::post([&] { order += "c"; });
		});
		mainThread::post([&] { order += "b"; });
	}).join();
	EXPECT_EQ(order, "");
	mainThread::run();
	EXPECT_EQ(order, "ab");
	mainThread::run();
	mainThread::run();
	EXPECT_EQ(order, "abc");
}

TEST(Geometry, RectanglesAndTransforms)
{
	const Rect rect{10, 20, 30, 40};
	EXPECT_TRUE(rect.contains({40, 60}));
	EXPECT_FALSE(rect.contains({40.5f, 60}));
	EXPECT_TRUE(rect.intersects({40, 60, 5, 5}));
	EXPECT_EQ(rect.getIntersection({20, 0, 100, 30}), (Rect{20, 20, 20, 10}));
	EXPECT_EQ(rect.getIntersection({100, 100, 5, 5}).getSize(), Size{});
	EXPECT_EQ((Point{0, 3}).getDistance({4, 0}), 5);

	const Transform quarter{0, -2, 2, 0, 5, 7}; // turned clockwise, twice as large, moved
	EXPECT_EQ(quarter.apply(Point{1, 0}), (Point{5, 5}));
	EXPECT_EQ(quarter.getInverse().apply(quarter.apply(Point{3, 4})), (Point{3, 4}));
	EXPECT_EQ(quarter * quarter.getInverse(), Transform{});
	// The corners land on x 5 and 9 and y 7 and 5; the result is the upright box around them.
	EXPECT_EQ(quarter.apply(Rect{0, 0, 1, 2}), (Rect{5, 5, 4, 2}));
	// Its determinant is 0, so there is no true inverse; the one returned maps the point to the
	// origin.
	const Transform flat{0, 0, 0, 1, 5, 5};
	EXPECT_EQ(flat.getInverse().apply(Point{3, 4}), Point{});
}
