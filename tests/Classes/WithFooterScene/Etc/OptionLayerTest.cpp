/*
 * Opens the real option page with known settings, taps its switches and leaves it by different
 * ways. Changes are collected on the page and sent in one request when the player leaves; the page
 * changes only after the server has accepted them. Switch 0 belongs to the device and is left out
 * of that request, while switches 1 to 5 follow the order of the values in it.
 */
#include "Classes/WithFooterScene/Etc/OptionLayer.h"

#include "Classes/kamostudioUtil/LocalNotificationManager.h"
#include "tests/Classes/WithFooterScene/PageTest.h"

using testing::HasSubstr;

namespace {

class OptionLayerTest : public HubTest {
protected:
	static constexpr int options = 111200;

	OptionLayerTest()
	{
		know(R"({"pc": {"can_dorvel_notification": 1, "can_catle_notification": 0, "can_scout_notification": 1,
		                "can_guild_notification": 0, "can_member_notification": 1}})");
		notedPages.erase(options);
		open(options);
		takePaths();
	}

	/// "101011": the switches, as the buttons show them.
	std::string getSwitches() const
	{
		std::string all;
		for (const char number : std::string("012345")) {
			// Each switch is a pair of buttons of which exactly one has the focus, so both are
			// checked.
			const bool isOn = robot.find(std::string("btn_on_") + number)->isFocused();
			EXPECT_NE(robot.find(std::string("btn_off_") + number)->isFocused(), isOn);
			all += isOn ? '1' : '0';
		}
		return all;
	}
};

TEST_F(OptionLayerTest, SavesWhenThePlayerLeaves)
{
	// The first digit is the device's own switch; the other five are the known values 1, 0, 1, 0
	// and 1.
	EXPECT_EQ(getSwitches(), "110101");
	robot.tap("btn_on_2");
	robot.tap("btn_off_1");
	robot.tap("btn_off_1"); // is chosen already
	EXPECT_EQ(getSwitches(), "101101");
	EXPECT_EQ(takePaths(), "") << "not before";

	robot.tap("btn_gacha");
	// The tap on the footer doesn't change the page at once, as saving comes first.
	EXPECT_EQ(hub().getNowPageID(), options);
	ASSERT_TRUE(until([] { return shownPage() == gacha; }));
	const std::vector<std::string> requests = takeRequests();
	ASSERT_FALSE(requests.empty());
	EXPECT_THAT(requests[0], HasSubstr("can_dorvel_notification=0&can_catle_notification=1&can_scout_notification=1&"
	                                   "can_guild_notification=0&can_member_notification=1"));
	settle();
}

TEST_F(OptionLayerTest, LeavesAtOnceWithoutAChange)
{
	// Switch 3 ends where it began, so there is nothing to save: the final state counts, not the
	// taps.
	robot.tap("btn_off_3");
	robot.tap("btn_on_3");
	robot.tap("btn_off_0"); // this device's own needs no server
	EXPECT_FALSE(LocalNotificationManager::getRecoveryEnable());
	EXPECT_EQ(getSwitches(), "010101");
	robot.tap("btn_back");
	EXPECT_TRUE(hub().isFading());
	ASSERT_TRUE(settle());
	EXPECT_EQ(shownPage(), menu);
	EXPECT_EQ(takePaths(), "");
}

TEST_F(OptionLayerTest, StaysWhenNothingIsSaved)
{
	refuse();
	robot.tap("btn_off_5");
	robot.back();
	// This second way out must not send the settings again: one request is expected below.
	hub().getPage()->touchesFooterButton(gacha, nullptr); // while it is being saved
	ASSERT_TRUE(answer("btn_ok"));
	EXPECT_EQ(takePaths(), "option/setOptions ");
	robot.seconds(0.5);
	EXPECT_EQ(shownPage(), options);
	// A refusal keeps the player's choice on the page, so that leaving again can send it.
	EXPECT_EQ(getSwitches(), "110100");

	setReply(R"({"error_code": 0})");
	robot.back();
	ASSERT_TRUE(until([] { return shownPage() == menu; })) << "the next attempt saves again";
	settle();
}

} // namespace
