// How an account is made and taken over, with a server that refuses as the test says.
#include "Classes/TitleScene/NewGameScene.h"
#include "Classes/TitleScene/TakeOverCodeScene.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/storage/Files.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Robot.h"
#include "tests/net/Road.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

// Types into the boxes of a scene, presses its buttons, and compares the requests that went out
// with the texts on the screen and the account that was stored.
class BootAccountTest : public RoadTest {
protected:
	BootAccountTest()
	{
		// Found from the executable's own place, so the tests can be started from any folder.
		files::setPackedFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path().string() +
		                       "/content/packed");
		EXPECT_GT(copyAllFile("copy", downloadWritablePath()), 0);
	}

	/// Into the boxes of the screen, in the order in which they lie in the tree.
	void fill(const std::vector<std::string>& texts)
	{
		const std::vector<Ref<EditBox>> boxes = getBoxes();
		// The count has to match, so an empty box needs an empty text. A failed ASSERT leaves this
		// helper but not the test that called it.
		ASSERT_EQ(boxes.size(), texts.size());
		for (std::size_t i = 0; i < texts.size(); ++i)
			boxes[i]->setText(texts[i]);
	}
	std::vector<Ref<EditBox>> getBoxes()
	{
		std::vector<Ref<EditBox>> boxes;
		for (const Ref<Node>& node : robot.stage().getRunningScene()->getAllBelow())
			if (auto* const box = as<EditBox>(node))
				boxes.push_back(box);
		return boxes;
	}
	/// Presses the button once the screen stands, and runs until the server has answered.
	void press(const char* button)
	{
		robot.seconds(1);
		ASSERT_TRUE(robot.tap(button)) << button;
		// Gives the tap time to start its request; otherwise the count below could be 0 too early.
		robot.seconds(0.2);
		// The frames move the game on while the sleep leaves real time for the request. Two more
		// frames follow, in which the screen can act on the answer.
		while (http::getRunningCount() > 0) {
			robot.frames();
			usleep(1000);
		}
		robot.frames(2);
	}
	std::string getText(const char* widget)
	{
		const auto* const text = as<TextWidget>(robot.find(widget));
		return text ? text->getText() : "";
	}
	/// The paths that were asked for since the last time.
	std::vector<std::string> takePaths()
	{
		std::vector<std::string> paths;
		// In "/game/login/createUser ..." the first space is at 22, so 16 characters from 6 on are
		// taken: "login/createUser".
		for (const std::string& request : takeRequests())
			paths.push_back(request.substr(6, request.find(' ') - 6)); // without "/game/"
		return paths;
	}

	Robot robot;
};

TEST_F(BootAccountTest, SaysWhatIsWrongWithANameOrACode)
{
	robot.show(NewGameScene::scene());
	// Nothing has been typed yet, so the name is refused on the device and no request goes out.
	press("btn_ok");
	EXPECT_THAT(getText("txt_cord"), StartsWith("プレイヤー名が入力されていません"));
	EXPECT_THAT(takePaths(), IsEmpty());

	// An error code of the server and how the texts for name and code have to begin then. An empty
	// beginning fits any text; for 3002 it also makes the colour check below look at the code's
	// text instead of the name's.
	const struct {
		int error;
		const char *name, *code;
	} cases[] = {
	    {3000, "入力されたプレイヤー名は使用できません", "※コードをお持ちでない"},
	    {3001, "プレイヤー名は、全角2〜7文字分で", "※コードをお持ちでない"},
	    {3002, "", "入力された招待コードは無効です"},
	    {3005, "入力されたプレイヤー名はすでに使用", "※コードをお持ちでない"},
	};
	// Filled once, as the boxes keep their texts from case to case.
	fill({"一二三四五六七八九十一二三四五六七八九十", "abc"});
	for (const auto& [error, name, code] : cases) {
		setReply(format(R"({"error_code": %d})", error));
		press("btn_ok");
		EXPECT_EQ(getText("txt_title"), "プレイヤー名確認");
		press("btn_yes");
		EXPECT_THAT(takePaths(), ElementsAre("login/createUser"));
		EXPECT_THAT(getText("txt_cord"), StartsWith(name)) << error;
		EXPECT_THAT(getText("txt_cord_warning"), StartsWith(code)) << error;
		EXPECT_EQ(robot.find(*name ? "txt_cord" : "txt_cord_warning")->getColor(), (Color{255, 0, 0})) << error;
	}
	// None of the refusals may leave an account behind.
	EXPECT_FALSE(readUUID());
}

TEST_F(BootAccountTest, MakesTheAccountWithALayoutThatHasNoFieldForACode)
{
	// This layout has one field, so fill gets one text instead of two.
	files::write(getLayoutFile("13_3_input_name"), R"({"root": {"kind": "panel", "size": [640, 960], "children": [
		{"kind": "field", "name": "txt_field_name", "at": [320, 600], "size": [300, 40]},
		{"kind": "button", "name": "btn_ok", "at": [320, 120], "size": [200, 80]}]}})");
	// Purged before the scene is shown, so that it is built from the file just written.
	layouts::purge();
	robot.show(NewGameScene::scene());
	layouts::purge();
	fill({"焔政"});
	setReply([](const std::string& path) {
		return makeHttp(seal(path.ends_with("createUser") ? R"({"error_code": 0})" : R"({"error_code": 5000})"));
	});
	press("btn_ok");
	press("btn_yes");
	EXPECT_THAT(takePaths(), ElementsAre("login/createUser", "login/createPcData"));
	// createUser succeeded and createPcData didn't. The account is stored all the same.
	EXPECT_TRUE(readUUID());
}

TEST_F(BootAccountTest, NeverMakesASecondAccountWhenALaterRequestFails)
{
	robot.show(NewGameScene::scene());
	fill({"焔政", ""});
	setReply([](const std::string& path) {
		return makeHttp(seal(path.ends_with("createPcData")
		                         ? R"({"error_code": 5000, "error_title": "", "error_text": ""})"
		                         : R"({"error_code": 0})"));
	});
	press("btn_ok");
	press("btn_yes");
	EXPECT_THAT(takePaths(), ElementsAre("login/createUser", "login/createPcData"));
	const auto account = readUUID();
	ASSERT_TRUE(account);
	// Answers the error message, after which the player is back on the screen for another try.
	screens.press(&NotedScreens::yes);

	for (const Ref<EditBox>& box : getBoxes())
		EXPECT_FALSE(box->isTouchEnabled()) << "the name is taken, by this player";
	press("btn_ok");
	press("btn_yes");
	// The second try goes on with the request that failed and leaves createUser out.
	EXPECT_THAT(takePaths(), ElementsAre("login/createPcData"));
	EXPECT_EQ(readUUID(), account);
}

TEST_F(BootAccountTest, TakesAnAccountOverOnlyWhenItGetsOne)
{
	robot.show(TakeOverCodeScene::scene());
	fill({"", "secret"});
	press("btn_enter");
	// Without a code the error comes from the device itself; no request is made.
	EXPECT_EQ(getText("txt_title"), "エラー");
	EXPECT_THAT(takePaths(), IsEmpty());
	press("btn_ok");

	fill({"123", "secret"});
	press("btn_enter");
	EXPECT_THAT(takeRequests(), ElementsAre(HasSubstr("code=123&password=secret")));
	EXPECT_EQ(getText("txt_title"), "通信エラー") << "a success without an account is none";
	EXPECT_FALSE(readUUID());
	press("btn_ok");

	setReply(R"({"error_code": 0, "key1": "the-account", "transfer": {"code": "456"}})");
	// A file in the folder's place makes writing there fail. That has to be noticed before the
	// request, because a successful request takes the player away from the old device.
	std::filesystem::remove_all(device::folders::getTemporary());
	files::write(device::folders::getTemporary(), "in the way");
	press("btn_enter");
	EXPECT_THAT(screens.shown, ElementsAre(StartsWith("ok 容量が不足しています")));
	EXPECT_THAT(takePaths(), IsEmpty()) << "the old device has the player still";
	files::remove(device::folders::getTemporary());
	// Emptied so that the next check sees just the message of the next press.
	screens.shown.clear();

	// Now the temporary folder works again and the private one doesn't, which has to give the same
	// message.
	std::filesystem::remove_all(device::folders::getPrivate());
	files::write(device::folders::getPrivate(), "in the way");
	press("btn_enter");
	EXPECT_THAT(screens.shown, ElementsAre(StartsWith("ok 容量が不足しています"))) << "what isn't kept is no success";
	files::remove(device::folders::getPrivate());
	// With both obstacles gone, the texts still in the boxes are enough for another try.
	press("btn_enter");
	EXPECT_EQ(readUUID(), "the-account");
	EXPECT_EQ(settings::getText("transfer_code"), "456");
	// The password that was typed may not turn up in the log.
	EXPECT_FALSE(robot.log().has("secret"));
}

} // namespace
