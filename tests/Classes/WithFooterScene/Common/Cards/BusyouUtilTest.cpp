/*
 * Checks the helpers that the warlord pages share: battle modes, the saved status mode, downloaded
 * tables and the filling of a layout. Settings and tables are written below the test's own folder.
 * Missing tables, entries and widgets are part of the checks, because callers use the results
 * without asking first.
 */
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"

#include "Classes/SceneController.h"
#include "engine/storage/Files.h"
#include "tests/device/DeviceTest.h"

namespace {

class BusyouUtilTest : public device::DeviceTest {
protected:
	// The member before already holds the old folder when this body runs, so the destructor can
	// put it back.
	BusyouUtilTest() { files::setWritableFolder(folder + "/settings"); }
	~BusyouUtilTest() override { files::setWritableFolder(before); }

private:
	const std::string before = files::getWritableFolder();
};

TEST_F(BusyouUtilTest, TellsBattleModesApart)
{
	// Several selections share a mode: 2, 5 and 7 all give 2. An empty selection counts as 0, as
	// do 3, 6 and 8.
	const std::pair<const char*, int> cases[] = {{"", 0},  {"1", 1}, {"2", 2}, {"3", 0}, {"4", 3},
	                                             {"5", 2}, {"6", 0}, {"7", 2}, {"8", 0}};
	for (const auto& [selected, mode] : cases) {
		SceneController::sharedController().setSelectBattleMode(selected);
		EXPECT_EQ(BusyouUtil::getBattleMode(), mode) << selected;
	}
}

TEST_F(BusyouUtilTest, KeepsTheStatusMode)
{
	// Nothing is saved yet, so loading must leave the caller's value as it is; 7 is no mode that
	// loading could give by itself.
	int mode = 7;
	BusyouUtil::loadSettingDictionaryWithBusyouStatus(mode);
	EXPECT_EQ(mode, 7);
	// What comes back lies between 0 and 3: 9 becomes 3 and -2 becomes 0.
	for (const auto& [saved, loaded] : {std::pair(2, 2), {9, 3}, {-2, 0}}) {
		// A new catcher for each round, or the message of an earlier save would do for a later
		// one.
		const LogCatcher log;
		BusyouUtil::saveSettingDictionaryWithBusyouStatus(saved);
		EXPECT_TRUE(log.has("save success"));
		BusyouUtil::loadSettingDictionaryWithBusyouStatus(mode);
		EXPECT_EQ(mode, loaded);
	}
}

TEST_F(BusyouUtilTest, ReadsDownloadedTables)
{
	const std::string table = device::folders::getDownload() + "/jsondata/UnitTextData.json";
	ASSERT_TRUE(files::write(table, R"({"12": {"description": "槍"}})"));
	// The result is used without a check for null: an unknown id must still give something that
	// can be asked.
	const auto describe = [](std::string_view file, int id) {
		return textOf(BusyouUtil::getJsonDataByID(file, id)->get("description"));
	};
	const LogCatcher log;
	EXPECT_EQ(describe("UnitTextData.json", 12), "槍");
	EXPECT_TRUE(log.getLines().empty());
	EXPECT_EQ(describe("UnitTextData.json", 13), "");
	// An unknown id is logged with its number, while the successful look above leaves the log
	// empty.
	EXPECT_EQ(log.getLines().back(), "BusyouUtil::getJsonDataByID() ERROR!!! ret is NULL id=13");
	EXPECT_TRUE(BusyouUtil::getJsonData("none.json")->isEmpty());
	EXPECT_EQ(log.getLines().back(), "BusyouUtil::getJsonData() ERROR!!! data is NULL");
}

TEST_F(BusyouUtilTest, FillsALayout)
{
	const Ref<Widget> layout = Widget::create();
	// The layout keeps the widget alive, so the plain pointer stays good after the Ref is gone.
	const auto add = [&](Ref<Widget> widget, const char* name) {
		widget->setName(name);
		layout->addChild(widget);
		return widget.get();
	};
	auto* before = as<TextWidget>(add(TextWidget::create(), "before"));
	auto* after = as<TextWidget>(add(TextWidget::create(), "after"));
	Widget* button = add(Button::create(), "button");

	// A higher value afterwards turns red, an equal one is black. Thousands get a comma.
	BusyouUtil::setTextIntBeforeAfter(layout, 999, 1000, "before", "after");
	EXPECT_EQ(before->getText() + " " + after->getText(), "999 1,000");
	EXPECT_EQ(after->getColor(), (Color{255, 0, 0}));
	BusyouUtil::setTextIntBeforeAfter(layout, 5, 5, "before", "after");
	EXPECT_EQ(after->getColor(), (Color{0, 0, 0}));
	// No text at all leaves the old one, here the 5 from the call above.
	BusyouUtil::setTextString(layout, "before", std::nullopt);
	EXPECT_EQ(before->getText(), "5");
	BusyouUtil::setVisibleButton(layout, "button", false);
	EXPECT_FALSE(button->isVisible() || button->isTouchable());
	// A name that isn't in the layout is passed over.
	BusyouUtil::setVisibleButton(layout, "none", false);
	// The raw string holds a backslash and an n; they become real line breaks.
	EXPECT_EQ(BusyouUtil::replaceKaiGyouString(R"(a\n\n)"), "a\n\n");
	EXPECT_EQ(BusyouUtil::TransCoordBattleToMenuX(160), 320);
	EXPECT_EQ(BusyouUtil::TransCoordBattleToMenuY(120), 720);
}

} // namespace
