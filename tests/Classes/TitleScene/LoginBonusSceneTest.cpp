/*
 * Feeds made-up login bonuses to the scene through the data pool and taps through them like a
 * player. Each sheet stamps its day, then shows a window for today's item and one for the next,
 * and waits for a tap after each; a sheet of total days waits once. When the list is used up the
 * hub opens, which is how the tests know the end.
 */
#include "Classes/TitleScene/LoginBonusScene.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "tests/Classes/WithFooterScene/HubTest.h"

namespace {

class LoginBonusSceneTest : public HubTest {
protected:
	/// A sheet of so many days, with the same item on each.
	static std::string makeSheet(int days, int count, const char* more = "")
	{
		// The first day's number is 0 and the others' 1500: three days give "1,1,1" and
		// "0,1500,1500". What is passed as more follows the last field, so it must begin with a
		// comma.
		std::string ids = "1", numbers = "0";
		for (int i = 1; i < days; ++i) {
			ids += ",1";
			numbers += ",1500";
		}
		return format(R"({"num": %d, "count": %d, "item_id": [%s], "item_num": [%s], "item_type": [], "gra_id": [1],
			"reward_item": {"id": 1, "num": 1500}, "next_reward_item": {"id": 1, "num": 5} %s})",
		              days, count, ids.c_str(), numbers.c_str(), more);
	}
	void show(const std::string& bonuses)
	{
		know(R"({"st": {"item_data": {"1": {"name": "銭", "count_name": "枚", "gra_id": 1}}}, "login_bonus": [)" +
		     bonuses + "]}");
		robot.show(LoginBonusScene::scene());
	}
	void tap() { robot.tap(Point(320, 40)); }
	/// The prompt has come.
	bool waits()
	{
		return until([] {
			for (const Ref<Node>& node : stage->getRunningScene()->getAllBelow())
				if (const auto* const armature = as<Armature>(node))
					if (armature->getMovement() == "04_action_login_bonus")
						return true;
			return false;
		});
	}
	Widget* day(int day) { return robot.find(format("img_frame_%d", day)); }
	// The index counts from 0, so the third day is 2. The stamp is the first node in the item's
	// picture; a picture without nodes counts as not stamped.
	bool isStamped(int index)
	{
		const std::vector<Ref<Node>> stamps = day(index)->getByName("img_item")->getNodes();
		return !stamps.empty() && stamps.front()->isVisible();
	}
	std::string shownWindow() { return getText("txt_frame_title") + " " + getText("txt_item_num"); }
	bool isOver()
	{
		return until([] { return WithFooterScene::getInstance() != nullptr; });
	}
};

TEST_F(LoginBonusSceneTest, StampsTheDayAndShowsTheItems)
{
	show(makeSheet(7, 3));
	// With a count of 3 the two earlier days are stamped from the start, and the third gets its
	// stamp before the first prompt.
	EXPECT_TRUE(isStamped(0) && isStamped(1));
	EXPECT_FALSE(isStamped(2) || isStamped(3));
	EXPECT_EQ(day(7), nullptr);
	tap();
	EXPECT_TRUE(robot.log().has("phase:0"));

	ASSERT_TRUE(waits());
	EXPECT_TRUE(isStamped(2));
	EXPECT_FALSE(isStamped(3));
	tap();
	// This second tap falls into the slide and must not skip today's window, which is checked
	// next.
	tap();
	EXPECT_TRUE(robot.log().has("phase:3")) << "it slides";
	ASSERT_TRUE(waits());
	EXPECT_EQ(shownWindow(), "本日の獲得アイテム 1,500枚");
	EXPECT_EQ(getText("txt_login_bonus"), "3日目のログインボーナス");
	tap();
	ASSERT_TRUE(waits());
	EXPECT_EQ(shownWindow(), "次回獲得アイテム 5枚");
	tap();
	EXPECT_TRUE(isOver());
	// A shown bonus leaves the pool, so it cannot be shown twice.
	EXPECT_TRUE(dataPool().getArray("login_bonus")->isEmpty());
}

TEST_F(LoginBonusSceneTest, ShowsOneBonusAfterAnother)
{
	show(R"({"num": 7, "item_id": [0], "reward_item": {"id": 1}},)"   // no items
	     R"({"num": 7, "item_id": [1], "reward_item": {"id": 0}},)" + // no reward
	     makeSheet(10, 99) +
	     "," + // the day lies outside the sheet
	     makeSheet(12, 1, R"(, "is_event": 1, "begin": 1451574000, "end": 1452178800)") + "," +
	     makeSheet(3, 20, R"(, "is_total": 1)"));
	ASSERT_TRUE(waits());
	EXPECT_EQ(robot.find("img_date"), nullptr);
	// Three prompts a sheet: the taps lead to today's window, to the next item's, and to the first
	// prompt of the following sheet, here the event's with its date.
	for (int i = 0; i < 3; ++i) {
		tap();
		ASSERT_TRUE(waits()) << "its phases go on";
	}
	EXPECT_NE(robot.find("img_date"), nullptr);
	EXPECT_NE(day(9), nullptr) << "a size without a sheet of its own has ten days";
	for (int i = 0; i < 3; ++i) {
		tap();
		ASSERT_TRUE(waits());
	}
	EXPECT_EQ(getText("txt_total_login_days"), "累計ログイン日数：20日");
	tap();
	EXPECT_TRUE(isOver());
}

TEST_F(LoginBonusSceneTest, LeavesAtOnceWithoutABonus)
{
	show("");
	EXPECT_TRUE(isOver());
}

TEST_F(LoginBonusSceneTest, DaysCloseUpAndNoPlaceholderStays)
{
	show(R"({"num": 3, "count": 1, "item_id": [1, 0, 1], "item_num": [5, 0, 7], "item_type": [], "gra_id": [1],
		"reward_item": {"id": 1, "num": 5}})");
	ASSERT_TRUE(day(1));
	// The middle day has item 0 and drops out, so the third moves up to index 1 with its 7.
	EXPECT_EQ(day(1)->getByName<TextWidget>("txt_number")->getText(), "7枚");
	for (int i = 2; i < 10; ++i)
		EXPECT_EQ(day(i), nullptr) << i;
}

} // namespace
