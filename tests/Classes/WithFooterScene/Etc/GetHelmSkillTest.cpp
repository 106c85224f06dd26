/*
 * Opens the page of helm skills with 3 points and the first skill cleared, and gets another one
 * through its dialog. getStates() sums up the list in one letter per skill, so a change in one
 * skill and its effect on others show at once. The state lies in the connection's shared data and
 * must be there before the page opens.
 */
#include "Classes/WithFooterScene/Etc/GetHelmSkillLayer.h"

#include "engine/base/Notices.h"
#include "engine/storage/Files.h"
#include "engine/ui/ScrollView.h"
#include "tests/Classes/WithFooterScene/PageTest.h"

using testing::ElementsAre;

namespace {

class GetHelmSkillTest : public PageTest {
protected:
	static constexpr int skills = 50110;

	GetHelmSkillTest()
	{
		files::setPackedFolder("content/packed");
		const Ref<Dictionary> state = ZKNetConnection::parseJson(R"({"helm_point": "3", "clearIDList": ["1"]})");
		connection.workingRoot->set("helmskill", state);
	}
	~GetHelmSkillTest() override
	{
		// Shared with later tests, like the packed folder, so both are reset.
		connection.workingRoot->clear();
		files::setPackedFolder("");
	}

	/// A letter for each skill: cleared, getable or locked.
	static std::string getStates()
	{
		std::string states;
		// A hidden button means cleared. A visible one can be got if it takes touches, otherwise
		// it is locked.
		for (const Ref<Node>& node : hub().getPage()->getAllBelow())
			if (const auto* const button = as<Button>(node.get()); button && button->getName() == "btn_get")
				states += !button->isVisible() ? 'c' : button->isTouchable() ? 'g' : 'l';
		return states;
	}
	static void press(int skill)
	{
		const Ref<Dictionary> which = Dictionary::create();
		which->set("ID", skill);
		// Sends the button's notice directly, so two presses can follow each other without a frame
		// between them.
		notices::post("EVENT_GETHELMSKILL_GETBUTTON", which);
	}
};

TEST_F(GetHelmSkillTest, UnlocksOneSkillAfterTheOther)
{
	open(skills);
	EXPECT_EQ(getText("txt_total_point"), "3");
	EXPECT_EQ(getStates(), "cgglglgl") << "the second builds on the first; the last costs too much";
	auto* const list = as<ScrollView>(robot.find("Scroll_layer"));
	EXPECT_EQ(list->getInnerSize().height, 838 + 8 * 152 - 826 + 108);

	press(3);
	press(5); // the first question is still open
	robot.seconds(0.5);
	EXPECT_EQ(getText("txt_dialog2"), "剛力の采配 Lv.1\n部隊の攻撃力が上がります。\nこの技能を獲得しますか？\n\n"
	                                  "  所持采配技能ポイント:3pt");
	robot.tap("btn_cancel");
	robot.seconds(0.7);
	// After a cancel nothing has changed.
	EXPECT_EQ(getStates(), "cgglglgl");

	press(3);
	robot.seconds(0.7);
	ASSERT_TRUE(robot.tap("btn_ok"));
	robot.seconds(0.7);
	EXPECT_FALSE(robot.find("btn_ok"));
	// The third skill is cleared, and the fourth, locked until now, can be got.
	EXPECT_EQ(getStates(), "cgcgglgl");
	EXPECT_EQ(getText("txt_total_point"), "3") << "points are not spent";
}

} // namespace
