/*
 * Checks which widget of a layout group gets a touch and what it hears until the finger leaves.
 * The boxes, the layer behind them and the scroller write into one shared list, which takeHeard()
 * empties as it hands it over, so the tests compare names and order at once. A touch stays with
 * the widget it began on; the rest is dropped when that widget leaves the stage, and goes to a
 * scroller that takes it over.
 */
#include "tests/engine/ui/LayoutFolder.h"

#include "engine/ui/Scroller.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// What all boxes have heard, as "a:began", and what happens inside.
std::vector<std::string> heard;

std::vector<std::string> takeHeard()
{
	return std::exchange(heard, {});
}

class Box : public Panel {
public:
	static Ref<Box> create(std::string name, Rect rect)
	{
		const Ref<Box> box = make<Box>();
		box->setName(std::move(name));
		box->setPosition(rect.x, rect.y);
		box->setSize(rect.getSize());
		box->setTouchable(true);
		box->setTouchCallback({box, &Box::hear});
		box->setTap({box, &Box::hearTap});
		return box;
	}

	// A box that refuses doesn't get the touch, and the group asks the next one below.
	bool touchBegan(Touch& touch) override { return !refuses && Panel::touchBegan(touch); }

	bool refuses = false;
	std::function<void()> onTap;

private:
	void hear(Widget*, TouchPhase phase)
	{
		constexpr const char* names[] = {"began", "moved", "ended", "cancelled"};
		heard.push_back(getName() + ":" + names[int(phase)]);
	}
	void hearTap()
	{
		heard.push_back(getName() + ":tap");
		if (onTap)
			onTap();
	}
};

/// Listens below all groups.
class Ground : public Layer {
public:
	static Ref<Ground> create() { return make<Ground>(); }
	void onEnter() override
	{
		listenToTouches(1000);
		Layer::onEnter();
	}
	// Heard only when no widget took the touch, so ground in a list stands for a miss.
	bool touchBegan(Touch&) override
	{
		heard.emplace_back("ground");
		return true;
	}
};

struct LayoutGroupTest : testing::Test {
	LayoutGroupTest()
	{
		// The list outlives a test, so an earlier one may have left something in it.
		takeHeard();
		const Ref<Layer> page = Layer::create();
		page->addChild(Ground::create());
		page->addChild(widgets);
		robot.show(page);
	}

	void press(Point at) { robot.stage().press(0, at); }
	void move(Point at)
	{
		robot.stage().move(0, at);
		robot.frames();
	}
	void release(Point at) { robot.stage().release(0, at); }

	Ref<Box> add(std::string name, Rect rect, int z = 0)
	{
		const Ref<Box> box = Box::create(std::move(name), rect);
		widgets->addWidget(box, z);
		return box;
	}

	Robot robot;
	Ref<LayoutGroup> widgets = LayoutGroup::create();
};

TEST_F(LayoutGroupTest, theTopmostWidgetHasTheTouchAlone)
{
	const Ref<Box> high = add("high", {0, 0, 100, 100}, 5);
	const Ref<Box> low = add("low", {0, 0, 200, 100});
	// Along x, low goes from 0 to 200, inside from 150 to 170 and behind from 100 to 300; inside
	// is only 20 high, so 150,50 misses it.
	const Ref<Box> inside = Box::create("inside", {150, 0, 20, 20}), behind = Box::create("behind", {100, 0, 200, 100});
	low->addChild(inside);
	low->addChild(behind, -1);

	const auto tapped = [&](Point at) {
		robot.tap(at);
		std::vector<std::string> taps = takeHeard();
		std::erase_if(taps, [](const std::string& one) { return !one.ends_with(":tap") && one != "ground"; });
		return taps;
	};
	EXPECT_THAT(tapped({50, 50}), ElementsAre("high:tap"));
	EXPECT_THAT(tapped({160, 10}), ElementsAre("inside:tap"));
	EXPECT_THAT(tapped({150, 50}), ElementsAre("low:tap")) << "what lies behind comes last";
	EXPECT_THAT(tapped({250, 50}), ElementsAre("behind:tap")) << "parents don't clip";
	EXPECT_THAT(tapped({350, 50}), ElementsAre("ground"));

	high->refuses = true;
	EXPECT_THAT(tapped({50, 50}), ElementsAre("low:tap"));
	low->setClipping(true);
	EXPECT_THAT(tapped({250, 50}), ElementsAre("ground")) << "unless they are said to";
	// An untouchable widget lets the touch through itself, but its children go on taking theirs.
	low->setTouchable(false);
	EXPECT_THAT(tapped({50, 50}), ElementsAre("ground"));
	EXPECT_THAT(tapped({160, 10}), ElementsAre("inside:tap"));

	widgets->setTouchEnabled(false);
	EXPECT_THAT(tapped({160, 10}), ElementsAre("ground"));
	widgets->setTouchEnabled(true);
	widgets->getParent()->setVisible(false);
	EXPECT_THAT(tapped({160, 10}), ElementsAre("ground")) << "a plain parent hides it";
}

TEST_F(LayoutGroupTest, phases)
{
	add("box", {0, 0, 100, 100});
	press({10, 10});
	move({50, 50});
	release({60, 60});
	EXPECT_THAT(takeHeard(), ElementsAre("box:began", "box:moved", "box:ended", "box:tap"));

	press({10, 10});
	EXPECT_TRUE(widgets->getByName("box")->isPressed());
	// Leaving the box still counts as a move but ends its pressed state, and letting go outside is
	// a cancel without a tap.
	move({300, 10});
	EXPECT_FALSE(widgets->getByName("box")->isPressed());
	release({300, 10});
	EXPECT_THAT(takeHeard(), ElementsAre("box:began", "box:moved", "box:cancelled"));

	press({10, 10});
	robot.stage().cancelTouches();
	EXPECT_THAT(takeHeard(), ElementsAre("box:began", "box:cancelled"));
}

TEST_F(LayoutGroupTest, aDoubleTapReachesNoWidgetThatItsFirstHalfBroughtOrUncovered)
{
	robot.stage().guardDoubleTaps(true);
	// open lies above close, as it came later at the same z, and both taps at 95 go to it. beside
	// was there all the time, so the quick tap at 105 counts too.
	const Ref<Box> close = add("close", {0, 0, 100, 100}), open = add("open", {0, 0, 100, 100});
	add("beside", {100, 0, 100, 100});
	const auto tap = [&](Point at) {
		press(at);
		robot.frames(2);
		release(at);
		robot.frames();
	};
	tap({95, 50});
	tap({95, 50});
	tap({105, 50});
	EXPECT_THAT(takeHeard(), ElementsAre("open:began", "open:ended", "open:tap", "open:began", "open:ended", "open:tap",
	                                     "beside:began", "beside:ended", "beside:tap"));

	robot.frames(30);
	close->setVisible(false);
	// Each tap swaps the two boxes, so the second half of a double tap would land on the one just
	// shown; it must be lost.
	open->onTap = [&] { open->setVisible(false), close->setVisible(true); };
	close->onTap = [&] { open->setVisible(true), close->setVisible(false); };
	for (const std::string name : {"open", "close"}) {
		tap({50, 50});
		tap({50, 50});
		EXPECT_THAT(takeHeard(), ElementsAre(name + ":began", name + ":ended", name + ":tap"));
		// Lets the guarded time run out before the next round.
		robot.frames(30);
	}
	robot.stage().guardDoubleTaps(false);
}

TEST_F(LayoutGroupTest, handlersDestroyTheirSurroundings)
{
	const Ref<LayoutGroup> doomed = LayoutGroup::create();
	{
		const Ref<Box> box = Box::create("box", {0, 0, 100, 100});
		// Plain pointers, since a Ref to the box in its own callback would keep it alive for good.
		box->onTap = [group = doomed.get(), box = box.get()] {
			group->removeFromParent();
			EXPECT_FALSE(box->isOnStage());
			EXPECT_EQ(box->getName(), "box") << "it lives on until the frame ends";
			box->setTap({});
		};
		doomed->addWidget(box);
	}
	widgets->addChild(doomed);
	const Weak<Widget> box = doomed->getByName("box");
	press({10, 10});
	release({10, 10});
	EXPECT_THAT(takeHeard(), ElementsAre("box:began", "box:ended", "box:tap"));
	// doomed still holds the box. Once it is taken out no one does, and the end of the frame frees
	// it.
	ASSERT_TRUE(box);
	box->removeFromParent();
	robot.frames();
	EXPECT_FALSE(box);
}

TEST_F(LayoutGroupTest, theRestOfATouchIsDroppedForAWidgetThatLeft)
{
	const Ref<Box> box = add("box", {0, 0, 100, 100});
	press({10, 10});
	box->removeFromParent();
	EXPECT_FALSE(box->isPressed());
	// Lies under the finger now, but the touch didn't begin here, so it hears nothing of it.
	add("new", {0, 0, 100, 100});
	move({20, 20});
	release({20, 20});
	EXPECT_THAT(takeHeard(), ElementsAre("box:began"));
}

TEST_F(LayoutGroupTest, canBeFedByHand)
{
	const Ref<Box> box = Box::create("box", {0, 0, 100, 100});
	const Ref<LayoutGroup> offStage = group(box);
	const Ref<Touch> touch(new Touch(3, {50, 50}));
	// A call by hand needs no stage; the answer tells whether a widget was hit.
	EXPECT_TRUE(offStage->touchBegan(*touch));
	offStage->touchEnded(*touch);
	EXPECT_THAT(takeHeard(), ElementsAre("box:began", "box:ended", "box:tap"));
	const Ref<Touch> beside(new Touch(3, {150, 50}));
	EXPECT_FALSE(offStage->touchBegan(*beside));
}

/// Takes a touch over once it has moved up by ten points.
class Belt : public Node, public Scroller {
public:
	Rect getWindow() const override { return {0, 0, 200, 200}; }
	void watchTouch(Touch& touch, TouchPhase) override
	{
		if (touch.getLocation().y - touch.getStart().y >= 10)
			LayoutGroup::takeOver(touch, this);
	}
	void touchMoved(Touch&) override { heard.emplace_back("belt:moved"); }
	void touchEnded(Touch&) override { heard.emplace_back("belt:ended"); }
	void touchCancelled(Touch&) override { heard.emplace_back("belt:cancelled"); }
};

TEST_F(LayoutGroupTest, aScrollerTakesADragOver)
{
	// The box hangs in a group of its own, as rows of a table do.
	const Ref<Belt> belt(new Belt);
	// The box is 400 wide but the belt's window only 200, which counts for the last tap at 300.
	const Ref<LayoutGroup> row = group(Box::create("box", {0, 0, 400, 100}));
	belt->addChild(row);
	widgets->addChild(belt);

	press({10, 10});
	// 5 points are below the belt's 10, so the box keeps the touch and its tap.
	move({10, 15});
	release({10, 15});
	EXPECT_THAT(takeHeard(), ElementsAre("box:began", "box:moved", "box:ended", "box:tap"));

	press({10, 10});
	// 20 points are enough. The box hears a cancel, and the belt gets the next move, not the one
	// that took the touch over.
	move({10, 30});
	EXPECT_THAT(takeHeard(), ElementsAre("box:began", "box:cancelled"));
	move({10, 40});
	release({10, 40});
	EXPECT_THAT(takeHeard(), ElementsAre("belt:moved", "belt:ended"));

	press({10, 10});
	move({10, 30});
	// The touch belongs to the belt by now, so the row it began in may go.
	row->removeFromParent();
	release({10, 30});
	EXPECT_THAT(takeHeard(), ElementsAre("box:began", "box:cancelled", "belt:ended")) << "the drag outlives its row";

	belt->addChild(row);
	robot.tap(Point{300, 50});
	EXPECT_THAT(takeHeard(), ElementsAre("ground")) << "outside the scroller's window";
}

} // namespace
} // namespace engine
