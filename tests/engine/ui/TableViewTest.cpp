/*
 * Drives TableView with simulated fingers and wheel turns and checks which rows stand where, who
 * hears of a tap and how far the table scrolls. Owner supplies the rows and records what the table
 * reports. The fixture puts the table on a stage and reads the rows back by their height on
 * screen. Owner's count and buttonPlace take effect when the table asks for rows, so tests set
 * them before show(), or call reload() after a change of count. With the view from y = 200 to 700
 * and rows of 100, five rows fill it.
 */
#include "engine/ui/TableView.h"

#include "engine/scene/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Robot.h"
#include "engine/ui/Widgets.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// Rows of 100 points, each with a group that holds a button named "row<index>".
struct Owner : Object, TableOwner {
	int numberOfCellsInTableView(TableView*) override { return count; }
	Size cellSizeForTable(TableView*) override { return {400, 100}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override
	{
		// A spare cell is taken first, so made counts just those rows for which none was at hand.
		Ref<TableCell> cell = table->takeSpareCell();
		if (!cell) {
			++made;
			cell = TableCell::create();
			const Ref<LayoutGroup> group = LayoutGroup::create();
			group->setTouchPriority(-200); // before everything around the table
			const Ref<Panel> button = Panel::create();
			button->setPosition(buttonPlace.x, buttonPlace.y);
			button->setSize(buttonPlace.getSize());
			button->setTouchable(true);
			button->setTap({this, &Owner::onTap});
			button->setBackground({200, 120, 60}, 255);
			group->addWidget(button);
			// The tag 5 is how the group is found again below when the cell comes back as a spare.
			cell->addChild(group, 0, 5);
		}
		// Set for reused cells too: they still carry the name of the row they showed before, and
		// taps would then report the wrong row.
		cell->getChildByTag<LayoutGroup>(5)->getRoot()->getWidgets()[0]->setName("row" + std::to_string(index));
		return cell;
	}
	void tableCellTouched(TableView*, TableCell* cell, const RowTouch& touch) override
	{
		touched.push_back(cell->getIndex());
		last = touch;
	}
	void scrollViewDidScroll(TableView*) override { ++scrolls; }
	void onTap(Widget* button)
	{
		// The name is recorded before then() runs, because then() may reload the table and give
		// this button to another row.
		taps.push_back(button->getName());
		if (then)
			then();
	}

	int count = 10, made = 0, scrolls = 0;
	// In the row's own coordinates. With the table at x = 100 the button covers x from 400 to 480
	// on screen. It is read when a cell is made, so a later change doesn't reach existing cells.
	Rect buttonPlace{300, 10, 80, 80};
	std::vector<int> touched;
	std::vector<std::string> taps;
	RowTouch last;
	std::function<void()> then;
};

/// 400 × 500 points at (100, 200).
struct TableViewTest : testing::Test {
	void show()
	{
		table = TableView::create(owner, {400, 500});
		table->setPosition(100, 200);
		robot.show(table);
	}
	/// From the top.
	std::vector<int> getRows() const
	{
		// Heights are negated so that the ascending sort puts the highest row first. Rows without
		// a cell at the moment are skipped.
		std::vector<std::pair<float, int>> rows;
		for (int i = 0; i < owner->count; ++i)
			if (const TableCell* cell = table->getCell(i))
				rows.emplace_back(-cell->toWorld({0, 0}).y, i);
		std::sort(rows.begin(), rows.end());
		std::vector<int> indices;
		for (const auto& [y, index] : rows)
			indices.push_back(index);
		return indices;
	}

	Robot robot;
	const Ref<Owner> owner{new Owner};
	Ref<TableView> table;
};

TEST_F(TableViewTest, OpensAtItsTopInBothOrders)
{
	show();
	EXPECT_THAT(getRows(), ElementsAre(9, 8, 7, 6, 5));
	EXPECT_EQ(table->getCell(9)->toWorld({0, 0}), Point(100, 600));
	// 500 of view less 1000 of content. Row 9 then starts at 200 − 500 + 900 = 600, and its top
	// meets the view's top at 700.
	EXPECT_EQ(table->getOffset(), -500);
	EXPECT_EQ(table->getContentHeight(), 1000);
	table->setTopDown(true);
	EXPECT_THAT(getRows(), ElementsAre(0, 1, 2, 3, 4));

	owner->count = 2; // these stand at the top
	table->reload();
	EXPECT_THAT(getRows(), ElementsAre(0, 1));
	EXPECT_EQ(table->getCell(0)->toWorld({0, 0}), Point(100, 600));
	table->setTopDown(false);
	EXPECT_THAT(getRows(), ElementsAre(1, 0));
	EXPECT_EQ(table->getCell(1)->toWorld({0, 0}), Point(100, 600));
	// Two rows fill 200 of the 500 points, so there is nothing to scroll to, and a second after
	// the drag the row is back at 600.
	robot.drag({150, 650}, {150, 400}); // and stay there
	robot.seconds(1);
	EXPECT_EQ(table->getCell(1)->toWorld({0, 0}), Point(100, 600));

	owner->count = 0;
	table->reload();
	EXPECT_THAT(getRows(), IsEmpty());
	EXPECT_EQ(table->getCell(0), nullptr);
	EXPECT_EQ(table->getCell(-1), nullptr);
}

TEST_F(TableViewTest, ShortQuickStrokesAllCountWhateverRowsTheyBring)
{
	constexpr Point start{150, 400}, end{150, 425};
	robot.stage().guardDoubleTaps(true);
	// 30 rows leave 2500 points to scroll, far more than the ten strokes of 25 use, so the end of
	// the table can't be what stops a stroke.
	owner->count = 30;
	show();
	for (int stroke = 1; stroke <= 10; ++stroke) {
		robot.stage().press(0, start);
		robot.frames();
		const float before = table->getOffset();
		robot.stage().move(0, end);
		EXPECT_GT(table->getOffset(), before) << stroke;
		robot.frames();
		robot.stage().release(0, end);
		robot.frames(2);
	}
	robot.stage().guardDoubleTaps(false);
}

TEST_F(TableViewTest, ADoubleTapIsNotForTheRowThatItsFirstHalfMovedUp)
{
	robot.stage().guardDoubleTaps(true);
	show();
	for (const Point place : {Point{150, 450}, Point{440, 450}}) { // a row, and the button on it
		// Counts the taps since the last call, on rows and buttons together, and empties both
		// lists.
		const auto getTaps = [&] {
			return std::exchange(owner->touched, {}).size() + std::exchange(owner->taps, {}).size();
		};
		robot.tap(place);
		robot.tap(place); // nothing has moved: each tap counts
		EXPECT_EQ(getTaps(), 2);
		// With row 9 gone, the rest move up by one: y = 450 lay on row 7 and now lies on row 6. A
		// tap right after that must reach neither, while one a second later counts.
		--owner->count;
		table->reload();
		robot.tap(place);
		EXPECT_EQ(getTaps(), 0);
		robot.seconds(1);
		robot.tap(place);
		EXPECT_EQ(getTaps(), 1);
		robot.seconds(1);
	}
	robot.stage().guardDoubleTaps(false);
}

TEST_F(TableViewTest, MakesRowsOnDemandFromSpareCells)
{
	owner->count = 5000;
	show();
	const int made = owner->made;
	EXPECT_EQ(made, 5);
	const TableCell* first = table->getCell(4999);
	for (int i = 0; i < 100; ++i) {
		table->setOffset(table->getOffset() + 70);
		// A view of 500 touches six rows when its edge cuts through one, so a single cell beyond
		// the first five is enough for the whole way.
		EXPECT_LE(getRows().size(), 6u);
	}
	EXPECT_LE(owner->made, made + 1);
	EXPECT_EQ(table->getCell(4999), nullptr);
	// The cell that showed row 4999 has been given to a lower row rather than dropped.
	EXPECT_LT(first->getIndex(), 4999);
	EXPECT_GE(owner->scrolls, 100);

	// Far beyond the end, so it is held at 0, where the last rows stand at the bottom of the view.
	table->setOffset(1e9);
	EXPECT_EQ(table->getOffset(), 0);
	EXPECT_THAT(getRows(), ElementsAre(4, 3, 2, 1, 0));
	const float before = table->getOffset();
	table->reload(); // shows the top; the place can be set again
	EXPECT_EQ(table->getOffset(), table->getTopOffset());
	table->setOffset(before);
	EXPECT_THAT(getRows(), ElementsAre(4, 3, 2, 1, 0));
	table->reloadCell(2);
	EXPECT_TRUE(table->getCell(2));
	// 250 points hold two whole rows and half of a third.
	table->setViewSize({400, 250});
	EXPECT_EQ(getRows().size(), 3u);
}

TEST_F(TableViewTest, ATouchedRowKnowsItsPlace)
{
	show();
	robot.tap(Point{120, 670}); // 30 below the top of row 9
	EXPECT_THAT(owner->touched, ElementsAre(9));
	// inRow counts from the row's upper left corner downwards: 120 − 100 = 20 across and 700 − 670
	// = 30 down. The world point counts upwards.
	EXPECT_EQ(owner->last.inRow, Point(20, 30));
	EXPECT_EQ(owner->last.world, Point(120, 670));
	robot.tap(Point{120, 100}); // below the view
	// A drag is no touch of the row, so 9 stays the one entry. The table is still moving when the
	// finger has left.
	robot.drag({120, 670}, {120, 640}, 2);
	EXPECT_THAT(owner->touched, ElementsAre(9));
	EXPECT_TRUE(table->isMoving());
	robot.seconds(3);
	EXPECT_FALSE(table->isMoving());

	table->setTouchEnabled(false);
	const float offset = table->getOffset();
	robot.tap(Point{120, 670});
	robot.drag({120, 300}, {120, 600});
	EXPECT_EQ(owner->touched.size(), 1u);
	EXPECT_EQ(table->getOffset(), offset);
	table->setTouchEnabled(true);
	table->setVisible(false);
	robot.tap(Point{120, 670});
	EXPECT_EQ(owner->touched.size(), 1u);
}

TEST_F(TableViewTest, TakesDragsOverFromWidgetsInItsRows)
{
	owner->buttonPlace = {0, 0, 400, 100}; // touchable all over
	show();
	robot.tap(Point{420, 650});
	EXPECT_THAT(owner->taps, ElementsAre("row9"));
	// The row in which it began leaves the view under the finger.
	robot.drag({420, 650}, {420, 660}, 1);
	robot.stage().press(0, {420, 230});
	// The finger travels 870 points but the table can scroll 500, so it is pulled past its end and
	// needs the two seconds below to settle at row 0.
	for (float y = 230; y <= 1100; y += 30, robot.frames())
		robot.stage().move(0, {420, y});
	robot.stage().release(0, {420, 1100});
	robot.seconds(2);
	EXPECT_THAT(getRows(), ElementsAre(4, 3, 2, 1, 0));
	EXPECT_THAT(owner->taps, ElementsAre("row9"));
	EXPECT_THAT(owner->touched, IsEmpty());
	robot.tap(Point{420, 650});
	EXPECT_THAT(owner->taps, ElementsAre("row9", "row4"));
}

TEST_F(TableViewTest, ClipsDrawingAndTouchesWhateverThePriority)
{
	owner->buttonPlace = {0, 0, 400, 100};
	show();
	// Row 9 now spans 650 to 750 and the view ends at 700. The tap at 730 meets the hidden half,
	// the one at 690 the visible half, although the group's priority of -200 puts it ahead of
	// others.
	table->setOffset(-450); // row 9 sticks out of the view by half
	robot.frames();
	robot.tap(Point{300, 730});
	EXPECT_THAT(owner->taps, IsEmpty());
	robot.tap(Point{300, 690});
	EXPECT_THAT(owner->taps, ElementsAre("row9"));
	const Image picture = robot.stage().capture();
	// Picture rows count from the top, so y = 730 is row 229. Red is 200 where the button is drawn
	// and 0 where it is cut off.
	EXPECT_EQ(picture.at(300, 959 - 730).r, 0);
	EXPECT_EQ(picture.at(300, 959 - 690).r, 200);
}

TEST_F(TableViewTest, MayBeReloadedInsideARowsOwnTouch)
{
	show();
	// The reload happens while the button's own tap is still being handled, and the cell that
	// holds the button may go to another row.
	owner->then = [&] {
		owner->count = 3;
		table->reload();
	};
	robot.tap(Point{420, 650});
	EXPECT_THAT(owner->taps, ElementsAre("row9"));
	EXPECT_THAT(getRows(), ElementsAre(2, 1, 0));
	owner->then = [&] { table->removeFromParent(); };
	robot.tap(Point{420, 650});
	EXPECT_THAT(owner->taps, ElementsAre("row9", "row2"));

	struct Reloader : Owner {
		void tableCellTouched(TableView* table, TableCell*, const RowTouch&) override { table->reload(); }
		Ref<TableCell> tableCellAtIndex(TableView* table, int index) override
		{
			// The flag is cleared before the inner reload, which asks for cells again and would
			// otherwise recurse without end.
			if (std::exchange(again, false))
				table->reload(); // foolish, but harmless
			return Owner::tableCellAtIndex(table, index);
		}
		bool again = true;
	};
	const Ref<Reloader> reloader(new Reloader);
	// getRows() looks through owner's count, which the first part left at 3, though this table
	// belongs to reloader.
	owner->count = reloader->count;
	table = TableView::create(reloader, {400, 500});
	robot.show(table);
	robot.tap(Point{50, 450});
	EXPECT_THAT(getRows(), ElementsAre(9, 8, 7, 6, 5));
}

TEST_F(TableViewTest, NodesLieAmongTheRowsAndTheWheelScrolls)
{
	show();
	const Ref<Node> frame = Node::create();
	table->getContent()->addChild(frame, -1);
	const float y = frame->toWorld({0, 0}).y;
	robot.stage().turnWheel({300, 300}, -2);
	robot.frames(10);
	// Two steps of the wheel move the content 200 points, from -500 to -300, and the node goes
	// with it.
	EXPECT_EQ(table->getOffset(), -300);
	EXPECT_EQ(frame->toWorld({0, 0}).y, y + 200);
}

TEST_F(TableViewTest, LivesOnWithoutItsOwner)
{
	Ref<Owner> passing(new Owner);
	table = TableView::create(passing, {400, 500});
	robot.show(table);
	// This was the test's own hold on the owner. The drag, the tap and the reload must now cope
	// with nobody to ask.
	passing = nullptr;
	robot.drag({50, 100}, {50, 400});
	robot.tap(Point{50, 100});
	table->reload();
	EXPECT_EQ(table->getContentHeight(), 0);
}

TEST_F(TableViewTest, ADragOutlivesTheRowOnWhichItBegan)
{
	owner->count = 50;
	show();
	Stage& stage = robot.stage();
	const auto moveTo = [&](float y) { stage.move(0, {440, y}), robot.frames(); };
	stage.press(0, {440, 250});
	moveTo(280);
	table->reload();
	const float top = table->getOffset();
	moveTo(320);
	moveTo(400);
	// The reload returns to the top, but the finger carries on from 280, where it was then: 400 −
	// 280 = 120.
	EXPECT_NEAR(table->getOffset(), top + 120, 1);
	stage.release(0, {440, 400});
	EXPECT_THAT(owner->taps, IsEmpty());
}

TEST_F(TableViewTest, TheTapThatStopsItChoosesNothing)
{
	owner->count = 500;
	// As high as the row, so that x = 440 meets a button wherever the rows have come to a stop.
	owner->buttonPlace = {300, 0, 80, 100};
	show();
	for (const float x : {150.f, 440.f}) {
		robot.drag({150, 250}, {150, 650}, 3);
		ASSERT_TRUE(table->isMoving());
		robot.tap({x, 450});
		EXPECT_FALSE(table->isMoving());
	}
	EXPECT_THAT(owner->touched, IsEmpty());
	EXPECT_THAT(owner->taps, IsEmpty());
	robot.tap({150, 450});
	EXPECT_EQ(owner->touched.size(), 1u);
}

TEST_F(TableViewTest, ABlockerStopsTheWheelToo)
{
	show();
	const float top = table->getOffset();
	const Ref<Layer> blocker = Layer::create();
	robot.stage().getRunningScene()->addChild(blocker);
	blocker->listenToTouches(-10);
	// The second gives the table time to scroll, so an unchanged offset means that the wheel
	// didn't reach it.
	const auto turn = [&] { robot.stage().turnWheel({200, 400}, -1), robot.seconds(1); };
	turn();
	EXPECT_EQ(table->getOffset(), top);
	blocker->removeFromParent();
	turn();
	EXPECT_GT(table->getOffset(), top);
}

} // namespace
} // namespace engine
