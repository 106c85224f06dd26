/*
 * Fills the inbox with made-up messages, opens it and reads the rows of its table as the player
 * sees them. The helpers go from the page to the table, from there to a cell and to the one plate
 * shown in it, so a test must have opened the inbox before it uses them. The tests cover the order
 * and height of the rows, both tabs, and what a tap does for each type of message.
 */
#include "Classes/WithFooterScene/Etc/MessageListLayer.h"

#include "tests/Classes/WithFooterScene/PageTest.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class MessageListTest : public PageTest {
protected:
	static constexpr int inbox = 23000;

	MessageListTest() { notedPages.insert({70020, 111315}); }

	// The text goes into the JSON as it is, so it must not hold quotes or backslashes. The fixed
	// time is shown as 7/14 and 11:40.
	static std::string message(int type, const std::string& text)
	{
		return R"({"type": )" + std::to_string(type) + R"(, "title": "題", "message": ")" + text +
		       R"(", "from_pcname": "権兵衛", "from_pcid": "20000002", "time": 1500000000})";
	}
	/// The list on the page, and the shown plate of a row.
	static TableView& table()
	{
		for (const Ref<Node>& node : hub().getPage()->getAllBelow())
			if (auto* const found = as<TableView>(node.get()))
				return *found;
		throw std::logic_error("no table");
	}
	static Widget* plate(int row)
	{
		// A cell holds several plates and shows one of them. The result is null if none is
		// visible, and textOn() and tapRow() don't check for that.
		for (const Ref<Widget>& plate :
		     as<LayoutGroup>(table().getCell(row)->getChildByTag(100))->getRoot()->getWidgets())
			if (plate->isVisible())
				return plate.get();
		return nullptr;
	}
	static std::string textOn(int row, const char* label)
	{
		return plate(row)->getByName<TextWidget>(label)->getText();
	}
	void tapRow(int row) { robot.tap(plate(row)->toWorld({0, -61})); }
};

TEST_F(MessageListTest, ShowsTheServersOrderFromTheTop)
{
	know(R"({"message_list": [)" + message(2, "一つ目") + "," + message(3, "二つ目") + "," +
	     message(4, "三つ目の知らせはとても長くて一行には収まらないので折り返されて、三行目になる分はもう表示されないの"
	                "です。ここまで") +
	     R"(], "system_message_list": [)" + message(1, "知らせ") + "]}");
	open(inbox);
	TableView& list = table();
	// The first and last rows are 24 higher than the 132 of a middle row, for the head and the
	// foot of the frame. A single row carries both, hence 132 + 24 + 24 = 180 on the other tab.
	ASSERT_EQ(list.getContentHeight(), 156 + 132 + 156);
	// Cells count from the bottom: the first of three messages is in row 2 and stands highest.
	EXPECT_EQ(textOn(2, "txt_comment_1"), "一つ目");
	EXPECT_GT(plate(2)->toWorld({}).y, plate(0)->toWorld({}).y);
	EXPECT_EQ(textOn(2, "txt_user_name"), "権兵衛");
	EXPECT_EQ(textOn(2, "txt_day") + textOn(2, "txt_time"), "7/1411:40");
	EXPECT_EQ(textOn(2, "txt_comment_2"), "");
	EXPECT_THAT(textOn(0, "txt_comment_1"), HasSubstr("三つ目"));
	EXPECT_LT(plate(0)->getByName("txt_comment_1")->getSize().width, 400);
	EXPECT_THAT(textOn(0, "txt_comment_2"), Not(HasSubstr("ここまで")));

	robot.tap("btn_tab_private");
	EXPECT_EQ(list.getContentHeight(), 180) << "the frame's head and foot on one row";
	EXPECT_EQ(textOn(0, "txt_comment_1"), "知らせ");
	EXPECT_FALSE(robot.find("btn_tab_private")->isTouchable());
	robot.tap("btn_tab_message");
	EXPECT_EQ(list.getContentHeight(), 156 + 132 + 156);
}

TEST_F(MessageListTest, ATapAnswersAMessage)
{
	struct {
		int type;
		std::string paths;
		int page;
	} const cases[]{
	    {2, "friend/getFriendProfile/ ", inbox}, {5, "friend/getFriendProfile/ ", inbox},
	    {6, "friend/getFriendProfile/ ", inbox}, {3, "Guild/listRequest ", 70020},
	    {4, "Guild/scoutingGuilds ", 111315},    {7, "", inbox},
	};
	for (const auto& [type, paths, to] : cases) {
		SCOPED_TRACE(type);
		know(R"({"message_list": [)" + message(type, "文") + "]}");
		open(inbox);
		takeRequests();
		tapRow(0);
		settle();
		EXPECT_EQ(takePaths(), paths);
		EXPECT_EQ(shownPage(), to);
		robot.seconds(0.5);
		// The tap finds a close button only if a profile has opened, and it clears the profile
		// away for the next case.
		EXPECT_EQ(robot.tap("btn_close"), paths.starts_with("friend/")) << "the profile";
	}
	know(R"({"message_list": [)" + message(1, "%s 本文") + "]}");
	open(inbox);
	tapRow(0);
	ASSERT_TRUE(DialogLayer::isShowedPopup());
	// The percent sign must come through unchanged: a message is shown as text and not used as a
	// format.
	EXPECT_EQ(getDialog(), "題|%s 本文");
}

TEST_F(MessageListTest, AnEmptyInbox)
{
	open(inbox);
	// Without rows there is no frame either, so the height is 0 and not that of an empty head and
	// foot.
	EXPECT_EQ(table().getContentHeight(), 0);
	robot.tap("btn_tab_private");
	EXPECT_EQ(table().getContentHeight(), 0);
}

} // namespace
