/*
 * Drives a scroll view by calls, drags and wheel turns and reads the result from the y of its
 * inner panel. In the fixture that y runs from 300 - 1000 = -700 at the top of the list to 0 at
 * its bottom, so a growing y means scrolling down. The listener collects events and touch phases
 * as plain numbers, which the tests take away between steps. Later tests cover nested views and a
 * listener that removes the view.
 */
#include "engine/ui/ScrollView.h"

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Robot.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// A view of 200 × 300 at (100, 100) onto a panel of 1000 points, and what it tells.
struct ScrollViewTest : testing::Test {
	struct Listener : Object {
		void onScroll(ScrollView*, ScrollView::Event event)
		{
			// Repeats in a row are stored once, so a long drag leaves a single 4, whatever its
			// number of moves. As the tests show, 4 is movement, 0 to 3 are the arrivals at top,
			// bottom, left and right, and 5 is being pulled beyond the top.
			if (events.empty() || events.back() != int(event))
				events.push_back(int(event));
		}
		void onTap(Widget*) { ++taps; }
		void onTouch(Widget*, TouchPhase phase) { phases.push_back(int(phase)); }
		std::vector<int> events, phases;
		int taps = 0;
	};

	ScrollViewTest()
	{
		view->setPosition(100, 100);
		view->setInnerSize({200, 1000});
		view->setEvent({listener, &Listener::onScroll});
		group->addWidget(view);
		robot.show(group);
	}

	// The rectangle is in the inner panel's coordinates. With the list at its top, a button at y
	// 700 shows at 100 - 700 + 700 = 100 on screen.
	Ref<Panel> addButton(Rect rect)
	{
		const Ref<Panel> button = Panel::create();
		button->setPosition(rect.x, rect.y);
		button->setSize(rect.getSize());
		button->setTouchable(true);
		button->setTap({listener, &Listener::onTap});
		button->setTouchCallback({listener, &Listener::onTouch});
		view->addChild(button);
		return button;
	}
	float getY() const { return view->getInner()->getPositionY(); }
	std::vector<int> takeEvents() { return std::exchange(listener->events, {}); }

	Robot robot;
	const Ref<Listener> listener{new Listener};
	const Ref<LayoutGroup> group = LayoutGroup::create();
	const Ref<ScrollView> view = ScrollView::create({200, 300});
};

TEST_F(ScrollViewTest, AListAtItsTopStaysThereAndChildrenKeepTheirPlaces)
{
	const Ref<Panel> child = addButton({10, 250, 50, 50});
	EXPECT_EQ(getY(), -700); // opens at its top
	view->setInnerSize({200, 1200});
	// 300 - 1200: a list that stands at its top is kept there when it grows.
	EXPECT_EQ(getY(), -900);
	EXPECT_EQ(child->getPositionY(), 250);
	EXPECT_EQ(child->toWorld({0, 0}), Point(110, 100 - 900 + 250));

	view->getInner()->setPositionY(-500); // written directly
	// A few frames pass to show that the view doesn't pull the panel back to a position of its
	// own.
	robot.frames(3);
	EXPECT_EQ(getY(), -500);
	view->setInnerSize({200, 1000});
	EXPECT_EQ(getY(), -300);        // 400 from the top, as before
	view->setInnerSize({100, 100}); // never smaller than the view
	EXPECT_EQ(view->getInnerSize(), Size(200, 300));
	EXPECT_EQ(getY(), 0);
	view->setSize(200, 400);
	EXPECT_EQ(view->getInnerSize(), Size(200, 400));
	// Changes of size move the panel but tell the listener nothing.
	EXPECT_THAT(takeEvents(), IsEmpty());
}

TEST_F(ScrollViewTest, TakesWhateverIsAdded)
{
	const Ref<Panel> button = addButton({0, 0, 10, 10});
	button->setName("inside");
	button->setTag(3);
	const Ref<Node> node = Node::create();
	view->addNode(node, 0, 7);
	EXPECT_EQ(button->getParent(), view->getInner());
	EXPECT_EQ(node->getParent(), view->getInner());
	// Plain nodes and widgets are counted apart: the node is found by getNodeByTag and isn't part
	// of the children's count of 1.
	EXPECT_EQ(view->getNodeByTag(7), node);
	EXPECT_EQ(view->getChildrenCount(), 1);
	EXPECT_EQ(view->getChildByTag(3), button);
	EXPECT_EQ(view->getByName("inside"), button);
	EXPECT_EQ(button->getScrollView(), view);
	// The question is about a view around the widget, so a view doesn't name itself.
	EXPECT_EQ(view->getScrollView(), nullptr);

	view->getInner()->setPositionY(-123);
	const Ref<Widget> copy = view->clone();
	const auto* same = as<ScrollView>(copy);
	ASSERT_TRUE(same);
	EXPECT_EQ(same->getInnerSize(), view->getInnerSize());
	EXPECT_EQ(same->getInner()->getPositionY(), -123);
	EXPECT_TRUE(same->getByName("inside"));

	view->removeAllChildren();
	EXPECT_EQ(button->getParent(), nullptr);
	EXPECT_EQ(node->getParent(), view->getInner()); // a set of its own
	// Emptying the view must spare the inner panel, which is its own part and not a child somebody
	// added.
	ASSERT_TRUE(view->getInner()->getParent());
}

TEST_F(ScrollViewTest, JumpsAndScrollsToAPercent)
{
	view->jumpToBottom();
	EXPECT_EQ(getY(), 0);
	EXPECT_THAT(takeEvents(), ElementsAre(4, 1));
	view->jumpToTop();
	EXPECT_EQ(getY(), -700);
	EXPECT_THAT(takeEvents(), ElementsAre(4, 0));
	view->jumpToPercent(25);
	// A quarter of the 700 points from the top: -700 + 175. Percents beyond 100 are cut to the
	// bottom, as the next jump shows.
	EXPECT_EQ(getY(), -525);
	view->jumpToPercent(1000);
	EXPECT_EQ(getY(), 0);

	view->jumpToTop();
	takeEvents();
	view->scrollToPercent(50, 1);
	float before = getY(), fastest = 1000;
	// Thirty frames cover the one second of the motion. The step of one frame is the limit for the
	// next, which is how the slowing down is checked.
	for (int i = 0; i < 30; ++i) {
		robot.frames();
		const float way = getY() - before;
		EXPECT_LE(way, fastest + 1e-2f); // slows down toward the end
		EXPECT_GE(way, 0);
		before += way, fastest = way;
	}
	EXPECT_EQ(getY(), -350);
	// The motion ends halfway, so no arrival at an end is told.
	EXPECT_THAT(takeEvents(), ElementsAre(4));
	view->scrollToPercent(100, 1);
	robot.frames(3);
	view->stopMotion();
	before = getY();
	robot.frames(10);
	EXPECT_EQ(getY(), before);

	view->setDirection(ScrollView::Direction::horizontal);
	view->setInnerSize({500, 300});
	EXPECT_EQ(view->getInner()->getPositionX(), 0);
	takeEvents();
	view->jumpToPercent(100);
	// 200 - 500 = -300. Sideways, percent 0 is the left end, and y stays out of it.
	EXPECT_EQ(view->getInner()->getPosition(), Point(-300, 0));
	EXPECT_THAT(takeEvents(), ElementsAre(4, 3));
	view->jumpToPercent(0);
	EXPECT_THAT(takeEvents(), ElementsAre(4, 2));
}

TEST_F(ScrollViewTest, ADragTakesThePressOverFromTheWidgetBelow)
{
	addButton({0, 700, 200, 100});      // in the middle of what shows
	// Nine points still count as a tap, while the twelve further down are a drag.
	robot.drag({200, 150}, {200, 159}); // not far enough
	EXPECT_EQ(listener->taps, 1);
	EXPECT_EQ(getY(), -700);
	listener->phases.clear();

	robot.stage().press(0, {200, 150});
	robot.stage().move(0, {200, 162});
	// The button has seen the press begin (0) and then be cancelled (3). Nothing more may reach
	// it, not even the release.
	EXPECT_THAT(listener->phases, ElementsAre(0, 3));
	// The full twelve points are applied, including those spent before the drag was recognised.
	EXPECT_EQ(getY(), -688);
	robot.frames();
	robot.stage().move(0, {200, 262});
	EXPECT_EQ(getY(), -588);
	// Resting takes the speed out of the finger, so the release doesn't set off a glide.
	robot.frames(20); // the finger rests
	robot.stage().release(0, {200, 262});
	robot.frames(5);
	EXPECT_EQ(getY(), -588);
	EXPECT_EQ(listener->taps, 1);
	EXPECT_THAT(listener->phases, ElementsAre(0, 3));

	// Across the direction it is no drag.
	robot.drag({120, 260}, {180, 260});
	// The list has moved by 112, so the button now covers 212 to 312 on screen, and the sideways
	// drag begins and ends on it.
	EXPECT_EQ(listener->taps, 2);
	view->setTouchable(false);
	// With the view untouchable, forty points along its direction are no drag either, and the
	// button gets its tap.
	robot.drag({200, 250}, {200, 290});
	EXPECT_EQ(listener->taps, 3);
	EXPECT_EQ(getY(), -588);
}

TEST_F(ScrollViewTest, GlidesOnAndStopsAtTheEnd)
{
	robot.drag({200, 150}, {200, 250});
	const float released = getY();
	EXPECT_TRUE(robot.until([&] { return getY() > released + 50; }, 1));
	float before = 0;
	// This compares the y of the check before with the present one, so it ends at the first frame
	// without movement.
	EXPECT_TRUE(robot.until([&] { return std::exchange(before, getY()) == getY(); }, 3));
	EXPECT_LT(getY(), 0);
	const float rest = getY();
	robot.frames(10);
	EXPECT_EQ(getY(), rest);

	for (int i = 0; i < 3; ++i)
		robot.drag({200, 110}, {200, 390}, 3);
	robot.seconds(3);
	EXPECT_EQ(getY(), 0); // without bouncing never beyond
	EXPECT_THAT(takeEvents(), ElementsAre(4, 1));

	// A press holds a gliding list.
	robot.drag({200, 390}, {200, 300}, 3);
	// The list must still be gliding when the press comes, or the check would prove nothing.
	robot.frames(2);
	robot.stage().press(0, {200, 200});
	before = getY();
	robot.frames(5);
	EXPECT_EQ(getY(), before);
	robot.stage().release(0, {200, 200});
}

TEST_F(ScrollViewTest, BouncesBack)
{
	view->setBounce(true);
	robot.stage().press(0, {200, 390});
	robot.stage().move(0, {200, 290});
	EXPECT_LT(getY(), -700);
	// The finger went 100 points beyond the top, but the panel follows by less than that.
	EXPECT_GT(getY(), -800); // held back
	EXPECT_THAT(takeEvents(), ElementsAre(4, 5));
	robot.frames(10);
	robot.stage().release(0, {200, 290});
	robot.seconds(1);
	EXPECT_EQ(getY(), -700);

	for (int i = 0; i < 4; ++i)
		robot.drag({200, 110}, {200, 390}, 2);
	float farthest = 0;
	// The farthest point is watched frame by frame, since the list has to pass the end and be back
	// at 0 when the loop is over.
	for (int i = 0; i < 60; ++i, robot.frames())
		farthest = std::max(farthest, getY());
	EXPECT_GT(farthest, 0);
	EXPECT_EQ(getY(), 0);
}

TEST_F(ScrollViewTest, TheWheelScrollsWhatLiesUnderThePointer)
{
	// One turn is worth 100 points, and a negative one goes toward the bottom: -700 becomes -600.
	robot.stage().turnWheel({200, 200}, -1);
	robot.frames(10);
	EXPECT_EQ(getY(), -600);
	robot.stage().turnWheel({200, 200}, -1);
	robot.frames(1);
	robot.stage().turnWheel({200, 200}, -1); // turns add up
	robot.frames(10);
	// The second of these turns arrives while the first is still moving. It must add to the goal
	// and not to the present position, so two turns make the full 200.
	EXPECT_EQ(getY(), -400);
	robot.stage().turnWheel({200, 500}, -1); // beside it
	robot.stage().turnWheel({200, 200}, 100);
	robot.frames(10);
	EXPECT_EQ(getY(), -700);

	const Ref<Panel> popup = Panel::create();
	popup->setSize(640, 960);
	popup->setTouchable(true);
	group->addWidget(popup, 10);
	robot.stage().turnWheel({200, 200}, -1); // covered
	robot.frames(10);
	EXPECT_EQ(getY(), -700);
	popup->setVisible(false);

	// One that has nothing to scroll leaves it to the one around.
	const Ref<ScrollView> inner = ScrollView::create({200, 300});
	inner->setPosition(0, 700);
	view->addChild(inner);
	robot.stage().turnWheel({200, 200}, -1);
	robot.frames(10);
	EXPECT_EQ(getY(), -600);
}

TEST_F(ScrollViewTest, AListInAListTakesTheDragsOfItsOwnDirection)
{
	const Ref<ScrollView> strip = ScrollView::create({200, 100}, ScrollView::Direction::horizontal);
	strip->setInnerSize({600, 100});
	strip->setPosition(0, 800);
	view->addChild(strip);
	robot.drag({250, 250}, {150, 250});
	// A bound and not an exact value, because a glide may follow the release.
	EXPECT_LE(strip->getInner()->getPositionX(), -100);
	EXPECT_EQ(getY(), -700);
	const float x = strip->getInner()->getPositionX();
	// Without this the strip could still be gliding, and its x would say nothing about the next
	// drag.
	strip->stopMotion();
	// The press lands on the strip, which covers 200 to 300 on screen, but goes upward, so the
	// list around it has to take it.
	robot.drag({200, 250}, {200, 290});
	EXPECT_GE(getY(), -670);
	EXPECT_NEAR(strip->getInner()->getPositionX(), x, 50);
	robot.seconds(2);
	robot.stage().turnWheel({200, 150}, -1); // nobody waits for the end of another's drag
	const float before = getY();
	robot.frames(10);
	EXPECT_NEAR(getY(), before + 100, 0.5);
}

TEST_F(ScrollViewTest, AListenerMayTakeTheViewAway)
{
	struct Remover : Object {
		void remove(ScrollView* view) { view->removeFromParent(); }
	};
	const Ref<Remover> remover(new Remover);
	view->setEvent({remover, &Remover::remove});
	// The view goes at the first event, in the middle of the drag. The rest of the moves and the
	// release still follow, and the fixture's reference keeps the object alive for the check.
	robot.drag({200, 150}, {200, 250});
	EXPECT_EQ(view->getParent(), nullptr);
}

} // namespace
} // namespace engine
