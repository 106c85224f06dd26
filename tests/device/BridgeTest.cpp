/*
 * Checks the functions through which game and device call each other, in three states: with nobody
 * to answer, with an answer put in by the test, and with news for the client. Calls to the client
 * wait in the main thread's queue until it is run. DeviceTest puts the desktop's answers back
 * after each test, so a test may clear or replace them.
 */
#include "tests/device/DeviceTest.h"

#include "engine/base/MainThread.h"

namespace device {

using BridgeTest = DeviceTest;

TEST_F(BridgeTest, AnswersEmptyForAMissingMethod)
{
	bridge::clear();
	EXPECT_FALSE(manager::getUUID.exists());
	EXPECT_EQ(manager::getUUID(), "");
	EXPECT_EQ(manager::readUUID(), std::nullopt);
	EXPECT_EQ(manager::copyAllFile("copy", folder), 0);
	EXPECT_EQ(manager::getFreeStorageSize(), 0);
	EXPECT_FALSE(manager::isIndicator(nullptr));
	EXPECT_EQ(manager::sharedInstance(), nullptr);
	activity::launchUrl("https://example.com/");
	EXPECT_TRUE(Desktop::get().getOpenedAddresses().empty());
	EXPECT_EQ(accounts::getUnixEpoch(), 0);
}

TEST_F(BridgeTest, LetsAPhoneAnswerInTheDesktopsPlace)
{
	bridge::clear();
	std::vector<std::string> asked;
	activity::onMailButton.set([&](const std::string& subject, const std::string& text) { asked = {subject, text}; });
	activity::onMailButton("subject", "text");
	EXPECT_EQ(asked, (std::vector<std::string>{"subject", "text"}));

	// The signature names a text and two ints, which arrive in that order in values. The last is a
	// length and no end: 2 letters from index 3 of "warlord" are "lo".
	bridge::set(manager::owner, "substring", "(Ljava/lang/String;II)Ljava/lang/String;",
	            [](std::span<const Value> values) -> Value {
		            return std::get<std::string>(values[0]).substr(std::size_t(std::get<int>(values[1])),
		                                                           std::size_t(std::get<int>(values[2])));
	            });
	EXPECT_EQ(manager::substring("warlord", 3, 2), "lo");
}

TEST_F(BridgeTest, TellsTheClientLaterAndOnTheMainThread)
{
	// Empties the queue first, so that nothing left from before is counted.
	engine::mainThread::run();
	std::vector<int> results;
	client::ndkFinishMovie.set([&](int result) {
		results.push_back(result);
		// A call from inside the handler has to wait for the next run. The condition keeps the
		// handler from calling itself for ever.
		if (results.size() == 1)
			client::ndkFinishMovie(8);
	});
	// The thread has ended before the check, so empty results mean that the call is waiting and
	// not that it is still to come.
	std::jthread([] { client::ndkFinishMovie(7); }).join();
	EXPECT_TRUE(results.empty());
	engine::mainThread::run();
	EXPECT_EQ(results, std::vector{7});
	engine::mainThread::run();
	EXPECT_EQ(results, (std::vector{7, 8}));

	client::ndkFinishMovie.set(nullptr);
	client::ndkFinishMovie(9);
	engine::mainThread::run();
	EXPECT_EQ(client::PUSH_1NOTIFICATION_1SENDER_1ID(), std::nullopt);
}

} // namespace device
