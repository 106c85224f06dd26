/*
 * Plays one page with the robot as a user would: finding and tapping widgets by name, typing into
 * an edit box, pressing back, waiting and saving a picture. The page answers by logging, and the
 * robot's own log is what the checks read.
 */
#include "tests/engine/ui/LayoutFolder.h"

#include "engine/ui/EditBox.h"

namespace engine {
namespace {

struct Page : Layer {
	void push(Widget* button) { LOG_INFO("pushed %d", button->getTag()); }
	void keyBackClicked() override { LOG_INFO("keyBackClicked"); }
};

TEST(Robot, playsAsAPersonWould)
{
	LayoutFolder folder;
	Robot robot;
	const Ref<Page> page(new Page);
	page->setBackKeyEnabled(true);
	for (int i = 1; i <= 3; ++i) {
		const Ref<Widget> root = folder.load("panel root 0,0 640x960\n\tpanel btn 100,100 50x50 touchable");
		root->getByName("btn")->setTag(i);
		root->getByName("btn")->setTap({page, &Page::push});
		// The third panel is on top but hidden, so a search for "btn" has to pass it over and end
		// at the second.
		root->setVisible(i != 3);
		page->addChild(group(root));
	}
	const Ref<EditBox> box = EditBox::create({200, 40});
	box->setPosition(320, 700);
	page->addChild(box);
	robot.show(page);

	EXPECT_EQ(robot.find("btn")->getTag(), 2) << "the topmost that shows";
	EXPECT_TRUE(robot.tap("btn"));
	EXPECT_FALSE(robot.tap("none"));
	EXPECT_TRUE(robot.log().has("pushed 2"));

	box->open();
	robot.type("焔政");
	robot.pressReturn();
	EXPECT_EQ(box->getText(), "焔政");
	EXPECT_FALSE(box->isOpen());
	robot.back();
	EXPECT_EQ(robot.log().count("keyBackClicked"), 1);

	const double start = robot.stage().getSeconds();
	// The condition never holds, so this runs into its limit, measured in the stage's seconds.
	EXPECT_FALSE(robot.until([] { return false; }, 1));
	EXPECT_NEAR(robot.stage().getSeconds() - start, 1, 0.05);
	EXPECT_TRUE(robot.save(folder / "picture.png"));
	EXPECT_EQ(Image::load(folder / "picture.png")->getHeight(), 960);
}

} // namespace
} // namespace engine
