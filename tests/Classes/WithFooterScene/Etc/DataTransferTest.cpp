/*
 * Walks through moving a player's data to another device: fetch a code, set a password, read both
 * again and copy them as a mail. Replies are set before the tap that causes the request. The code
 * is kept in the settings only when a password belongs to it, which both tests check.
 */
#include "Classes/WithFooterScene/Etc/DataTransferInheritCodeLayer.h"
#include "Classes/WithFooterScene/Etc/DataTransferPasswordLayer.h"
#include "Classes/WithFooterScene/Etc/DataTransferTopLayer.h"
#include "device/Desktop.h"
#include "engine/storage/Settings.h"
#include "tests/Classes/WithFooterScene/PageTest.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class DataTransferTest : public PageTest {
protected:
	static constexpr int top = 110910, password = 110920, code = 110940;

	DataTransferTest() { notedPages.erase(top); }

	void typePassword(const char* text)
	{
		// The field is found by its place on the screen, not by a name.
		robot.tap(Point{320, 640});
		robot.type(text);
		robot.pressReturn();
	}
};

TEST_F(DataTransferTest, FromTheCodeToTheMail)
{
	open(top);
	// A code with an empty password leads to the password page.
	setReply(R"({"error_code": 0, "transfer": {"code": "CODE77", "password": ""}})");
	ASSERT_TRUE(robot.tap("btn_inherit"));
	settle();
	EXPECT_EQ(takePaths(), "Transfer/index ");
	ASSERT_EQ(shownPage(), password);
	EXPECT_EQ(settings::getText("transfer_code"), "") << "not without a password";

	// Nothing is typed yet: the page complains by itself, and the empty list of paths below shows
	// that no request was made.
	robot.tap("btn_set");
	robot.seconds(0.5);
	EXPECT_EQ(getDialog(), "エラー|パスワードを入力してください");
	answer("btn_ok");
	robot.seconds(0.5);
	EXPECT_EQ(takePaths(), "");

	// Wide letters and digits are turned into plain ones before sending, so "ａｂｃ１２3" goes out as
	// abc123.
	typePassword("ａｂｃ１２3"); // from an input method
	setReply(R"({"error_code": 0, "transfer": {"password": "abc123"}})");
	robot.tap("btn_set");
	ASSERT_TRUE(until([] { return DialogLayer::isShowedPopup(); }));
	EXPECT_THAT(takeRequests(), ElementsAre(HasSubstr("password=abc123")));
	EXPECT_EQ(getDialog(), "設定完了|引き継ぎコード  CODE77パスワード  abc123");
	EXPECT_EQ(settings::getText("transfer_code"), "CODE77");
	answer("btn_ok");
	robot.seconds(0.5);

	robot.tap("btn_code");
	settle();
	ASSERT_EQ(shownPage(), code);
	EXPECT_EQ(getText("txt_confirm3") + getText("txt_confirm4"), "CODE77abc123");
	robot.tap("btn_mail");
	// The mail's text lands on the clipboard, with real line breaks and no tags.
	const std::string& mail = device::Desktop::get().getClipboard();
	EXPECT_THAT(mail, AllOf(HasSubstr("CODE77"), HasSubstr("abc123\n"), Not(HasSubstr("\\n")), Not(HasSubstr("<"))));
	EXPECT_FALSE(robot.log().has("abc123")) << "nobody writes it down";

	// Going back retraces the way, one page at a time.
	for (const int page : {password, top, menu}) {
		robot.back();
		settle();
		EXPECT_EQ(shownPage(), page);
	}
}

TEST_F(DataTransferTest, ARefusedPasswordStaysOnThePage)
{
	open(password);
	typePassword("a");
	refuse();
	robot.tap("btn_set");
	// Either sign will do: a new screen or a dialog shows that the refusal has arrived.
	ASSERT_TRUE(until([&] { return !screens.shown.empty() || DialogLayer::isShowedPopup(); }));
	EXPECT_EQ(shownPage(), password);
	EXPECT_EQ(settings::getText("transfer_code"), "");
}

} // namespace
