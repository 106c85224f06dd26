// Fills the data pool with a reply, at a server time that stands still, and empties it at the end of the test.
#pragma once

#include "engine/base/Clock.h"
#include "net/QVDataPool.h"
#include "net/QVJsonParser.h"

#include <gtest/gtest.h>

/// The JSON object as the reply reader gives it.
inline Ref<Dictionary> parse(std::string json)
{
	Ref<Dictionary> reply = QVJsonParser::parse(std::move(json));
	EXPECT_TRUE(reply) << "the test's own JSON is broken";
	return reply;
}

class PoolTest : public testing::Test {
protected:
	static constexpr std::int64_t now = 1'500'000'000;

	PoolTest()
	{
		clock::setUnixSeconds(now);
		dataPool().clear();
	}
	~PoolTest() override
	{
		dataPool().clear();
		clock::setUnixSeconds({});
	}

	static void receive(std::string reply) { dataPool().assign(parse(std::move(reply))); }

	/// The numbers of an array.
	static std::vector<int> numbers(const Array* array)
	{
		std::vector<int> all;
		for (int i = 0; array && i < array->size(); ++i)
			all.push_back(intOf(array->get(i)));
		return all;
	}
};
