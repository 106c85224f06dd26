/*
 * Taps a menu through the robot and collects the tags of the chosen entries. Positions are given
 * from the middle of the 640 × 960 stage, so an entry at (0, 400) is tapped at (320, 880). The
 * tests also cover which picture shows during a press and what keeps an entry from being chosen.
 */
#include "engine/ui/Menu.h"

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/Robot.h"
#include "engine/ui/Widgets.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace engine {
namespace {

struct Ear : Object {
	void hear(Node* entry) { chosen.push_back(entry->getTag()); }
	std::vector<int> chosen;
};

TEST(Menu, entriesCountFromTheCentre)
{
	Robot robot;
	const Ref<Ear> ear(new Ear);
	// The font size is shared and read when an entry is made, so it has to be set before each
	// create. The one set last stays in force for entries made afterwards.
	MenuEntry::setFontSize(36);
	const Ref<MenuEntry> large = MenuEntry::create("閉じる", {ear, &Ear::hear});
	MenuEntry::setFontSize(18);
	const Ref<MenuEntry> small = MenuEntry::create("閉じる", {ear, &Ear::hear});
	MenuEntry::setFontSize(32);
	EXPECT_NEAR(large->getContentSize().width, 2 * small->getContentSize().width, 2);

	const Ref<Node> pressed = Node::create(), disabled = Node::create(), normal = Node::create();
	// The normal picture alone gets a size, and the entry can still be hit, so its area doesn't
	// depend on the other two.
	normal->setContentSize(100, 100);
	const Ref<MenuEntry> pictures = MenuEntry::create(normal, pressed, disabled, {ear, &Ear::hear});
	const Ref<Menu> menu = Menu::create({large, small, pictures});
	large->setTag(1);
	small->setTag(2);
	pictures->setTag(3);
	large->setPosition(0, 400);
	pictures->setPosition(-200, -300);
	robot.show(menu);

	robot.tap(Point{320, 880});
	robot.tap(Point{320, 480});
	robot.tap(Point{120, 180});
	// Nothing lies here, so this tap must add nothing.
	robot.tap(Point{500, 100});
	EXPECT_THAT(ear->chosen, testing::ElementsAre(1, 2, 3));

	const auto shown = [&] { return std::tuple(normal->isVisible(), pressed->isVisible(), disabled->isVisible()); };
	EXPECT_EQ(shown(), std::tuple(true, false, false));
	robot.stage().press(0, {120, 180});
	EXPECT_EQ(shown(), std::tuple(false, true, false));
	// Sliding off the entry brings the normal picture back, and letting go out there chooses
	// nothing: the count at the end is still 3.
	robot.stage().move(0, {320, 180});
	EXPECT_EQ(shown(), std::tuple(true, false, false));
	robot.stage().release(0, {320, 180});
	pictures->setEnabled(false);
	EXPECT_EQ(shown(), std::tuple(false, false, true));
	large->setTouchable(false);
	small->setVisible(false);
	for (const Point at : {Point{320, 880}, {320, 480}, {120, 180}})
		robot.tap(at);
	EXPECT_EQ(ear->chosen.size(), 3u);
}

TEST(Menu, takesNoTapInsideADisabledWidget)
{
	Robot robot;
	const Ref<Ear> ear(new Ear);
	const Ref<Widget> around = Widget::create();
	around->addNode(Menu::create({MenuEntry::create("閉じる", {ear, &Ear::hear})}));
	robot.show(around);
	// The disabled round comes first because the ear is kept: it must hold nothing after that
	// round and one tag after the next.
	for (const bool isEnabled : {false, true}) {
		around->setEnabled(isEnabled);
		robot.tap({320, 480});
		EXPECT_EQ(ear->chosen.size(), isEnabled ? 1u : 0u);
	}
}

} // namespace
} // namespace engine
