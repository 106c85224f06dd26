/*
 * Tries small display helpers one at a time: a digit label, filled rectangles, a key frame player,
 * a stack of cells and a scroll bar. The tests share nothing but the toolkit's stage and scene.
 * Places are read from the nodes, while the rectangles are judged by the pixels of a captured
 * frame.
 */
#include "Classes/org/GQPackingLabelAtlas.h"
#include "Classes/org/GQSpriteRect.h"
#include "Classes/org/ScrollBar.h"
#include "Classes/org/UIWidgetCell.h"
#include "Classes/org/ViewAnimation.h"
#include "Classes/org/WidgetRect.h"
#include "tests/Classes/ToolkitTest.h"

namespace {

class SmallNodesTest : public ToolkitTest {};

TEST_F(SmallNodesTest, PacksDigits)
{
	const Ref<Dictionary> sheet =
	    GQPackingLabelAtlas::getSetPropertyDict(writePicture("digits.png", 100, 12), 10, 12, "0");
	const Ref<Dictionary> widths = Dictionary::create();
	widths->set("default", "10");
	widths->set("1", "6");
	const Ref<GQPackingLabelAtlas> label = GQPackingLabelAtlas::create();
	// Lists the visible digits with their places, then where their holder stands. Slots run from
	// the last digit to the left: in "214" the 4 stands at 0, the 1 at -10 and, as a 1 is 6 wide,
	// the 2 at -16.
	const auto places = [&] {
		std::string text;
		for (const Ref<Node>& slot : label->getChildren().front()->getChildren())
			if (slot->isVisible())
				text += as<DigitLabel>(slot)->getText() + "@" + std::to_string(int(slot->getPositionX())) + " ";
		return text + "+" + std::to_string(int(label->getChildren().front()->getPositionX()));
	};
	label->setString("1"); // before there is any data
	label->setAnchorPoint(1, 0);
	label->setData("214", sheet, widths);
	EXPECT_EQ(places(), "4@0 1@-10 2@-16 +0");
	label->setAnchorPoint(0, 0);
	// With the anchor on the left the holder moves to 10, which brings the 3 at -10 to 0.
	label->setString("30");
	EXPECT_EQ(places(), "0@0 3@-10 +10");
	// The last argument leaves only the last two digits, 5 and 4.
	label->setData("12345", sheet, nullptr, 2);
	EXPECT_EQ(places(), "5@0 4@0 +0") << "without widths all stand in one place";
}

TEST_F(SmallNodesTest, FillsRectangles)
{
	// The capture counts rows from the top, the stage from the bottom: y = 120 is row 839.
	const auto red = [&](int x, int y) { return int(stage->capture().at(x, 959 - y).r); };
	const Ref<Node> parent = Node::create();
	parent->setPosition(100, 100);
	scene->addChild(parent);
	const Ref<GQSpriteRect> curtain = GQSpriteRect::spriteWithSize({50, 50});
	curtain->setColor4f(1, 0, 0, 0.5f);
	// This doesn't move what is drawn: the square begins at the parent's 100, so 120 is red and
	// 100 + 300 + 20 = 420 stays black.
	curtain->setPosition(300, 0);
	curtain->setVisible(false);
	parent->addChild(curtain);
	stage->runFrame();
	EXPECT_EQ(curtain->getOpacity(), 127);
	EXPECT_NEAR(red(120, 120), 127, 1) << "in the parent's space, also while it is invisible";
	EXPECT_EQ(red(420, 120), 0);
	// Being invisible doesn't stop the drawing, so opacity has to clear the place for the checks
	// below.
	curtain->setOpacity(0);

	const Ref<WidgetRect> bar = WidgetRect::spriteWithSize({50, 50});
	bar->setColor4f(1, 0, 0, 1);
	bar->setPosition(200, 0);
	parent->addChild(bar);
	parent->addChild(bar->clone());
	parent->getChildren().back()->setPosition(200, 100);
	// Set after the copy was made, so the bar fades to 100 and the copy stays at 255.
	bar->setOpacity(100);
	stage->runFrame();
	EXPECT_EQ(red(120, 120), 0);
	EXPECT_NEAR(red(320, 120), 100, 1) << "its opacity fades it";
	EXPECT_EQ(red(320, 220), 255) << "a copy looks the same";
}

TEST_F(SmallNodesTest, MovesAlongKeyFrames)
{
	const Ref<Sprite> sprite = Sprite::create();
	const Ref<ViewAnimation> animation = ViewAnimation::create(sprite);
	animation->start();
	EXPECT_FALSE(animation->update()) << "no key frames";
	animation->setAnimation(0, 0, 100, 0, 1, 1, 0, 0);
	animation->allSkip();
	// Values run evenly between frames 0 and 10: after five updates x is 150, y is 25, and the
	// opacity is half of 255, cut to 127. The eleventh update finds nothing left to do and returns
	// false.
	animation->setAnimation(10, 0, 200, 50, 2, 1, 90, 1);
	animation->start();
	EXPECT_EQ(sprite->getPosition(), Point(100, 0));
	EXPECT_FALSE(sprite->isVisible());
	for (int i = 0; i < 5; ++i)
		EXPECT_TRUE(animation->update());
	EXPECT_EQ(sprite->getPosition(), Point(150, 25));
	EXPECT_EQ(sprite->getOpacity(), 127);
	for (int i = 0; i < 5; ++i)
		EXPECT_TRUE(animation->update());
	EXPECT_EQ(sprite->getScaleX(), 2);
	EXPECT_FALSE(animation->update());
	animation->start();
	animation->allSkip();
	EXPECT_EQ(sprite->getRotation(), 90);
	EXPECT_FALSE(animation->update());
}

TEST_F(SmallNodesTest, StacksCells)
{
	const Ref<ScrollView> view = ScrollView::create({100, 200});
	UIWidgetCell::Cells cells{UIWidgetCell::create()}; // without a node
	for (int i = 0; i < 3; ++i) {
		const Ref<Widget> row = Widget::create();
		row->setSize(100, 30);
		// A cell doesn't keep its node alive, so the view has to hold the row.
		view->addChild(row);
		cells.push_back(UIWidgetCell::create(row, 5, 5));
	}
	const auto places = [&] {
		std::vector<float> y;
		for (std::size_t i = 1; i < cells.size(); ++i)
			y.push_back(cells[i]->getNode()->getPositionY());
		return y;
	};
	// A row of 30 with 5 above and below takes 40. The first stands at 200 - 5 = 195 and each next
	// one 40 lower; the cell without a node takes no room.
	UIWidgetCell::placeOrder(cells, {0, 0}, 0, view);
	EXPECT_THAT(places(), testing::ElementsAre(195, 155, 115)) << "a short list stands at the top";
	cells[1]->getNode()->setContentSize(0, 0);
	as<Widget>(cells[1]->getNode())->setSize(100, 150);
	const Ref<ImageView> outer = ImageView::create();
	// The first row now takes 160, so 160 + 40 + 40 and the extra 20 make 260. The 20 lies at the
	// top: 260 - 20 - 5 = 235.
	UIWidgetCell::placeOrder(cells, {0, 0}, 20, view, outer);
	EXPECT_THAT(places(), testing::ElementsAre(235, 75, 35));
	EXPECT_EQ(view->getInnerSize().height, 260);
	EXPECT_EQ(outer->getSize(), view->getSize());

	const LogCatcher log;
	const Ref<Widget> row = Widget::create();
	row->setSize(100, 30);
	row->addChild(Node::create());
	EXPECT_EQ(UIWidgetCell::create(row)->getHeight(), 0) << "its first child is no widget";
	UIWidgetCell::placeOrder(cells, {0, 0}, 0, row);
	EXPECT_EQ(log.count("未確認"), 2);
	const Ref<UIWidgetCell> cell = UIWidgetCell::create(Widget::create());
	EXPECT_EQ(cell->getNode(), nullptr) << "nobody else holds it";
}

TEST_F(SmallNodesTest, ScrollBarShowsWhileTheListMoves)
{
	const Ref<ScrollView> view = ScrollView::create({100, 200});
	view->setInnerSize({100, 800});
	// The thumb's share of the bar is the view's share of the list: 160 * 200 / 800 = 40. That
	// leaves 120 to travel, with 0 at the bottom.
	const Ref<ScrollBar> bar = ScrollBar::create(view, 160);
	scene->addChild(view);
	scene->addChild(bar);
	const Node* const thumb = bar->getChildren().front();
	EXPECT_EQ(thumb->getOpacity(), 0);
	view->jumpToBottom();
	EXPECT_EQ(thumb->getPositionY(), 0);
	view->jumpToTop();
	EXPECT_EQ(thumb->getPositionY(), 120);
	EXPECT_EQ(thumb->getContentSize(), Size(4, 40));
	EXPECT_EQ(thumb->getOpacity(), 255);
	stage->runFrames(22);
	EXPECT_EQ(thumb->getOpacity(), 255);
	stage->runFrames(20);
	EXPECT_EQ(thumb->getOpacity(), 0);
	view->jumpToBottom();
	EXPECT_EQ(thumb->getOpacity(), 255);
}

TEST_F(SmallNodesTest, ScrollBarFollowsATable)
{
	class Owner : public Object, public TableOwner {
	public:
		int numberOfCellsInTableView(TableView*) override { return rows; }
		Size cellSizeForTable(TableView*) override { return {100, 40}; }
		Ref<TableCell> tableCellAtIndex(TableView*, int) override { return TableCell::create(); }
		int rows = 20;
	};
	const Ref<Owner> owner(new Owner);
	const Ref<TableView> table = TableView::create(owner, {100, 200});
	const Ref<ScrollBar> bar = ScrollBar::createWithSize(160);
	scene->addChild(table);
	const Node* const thumb = bar->getChildren().front();
	bar->scrollViewDidScroll(table);
	EXPECT_EQ(thumb->getPositionY(), 120);
	EXPECT_EQ(thumb->getOpacity(), 255);
	// Five rows of 40 fill the 200 exactly, where twenty made 800.
	owner->rows = 5;
	table->reload();
	bar->scrollViewDidScroll(table);
	EXPECT_EQ(thumb->getOpacity(), 0) << "nothing to scroll any more";
}

} // namespace
