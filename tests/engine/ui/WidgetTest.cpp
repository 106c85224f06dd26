/*
 * Checks what widgets of different kinds share: where children are placed, what counts as a hit,
 * search by name, attached nodes, cloning and the flags for showing and touching. Most tests build
 * a small tree and ask it directly, without a stage. The last one needs a Robot, since it judges
 * the flags by the drawn picture and by real taps.
 */
#include "tests/engine/ui/LayoutFolder.h"

#include "engine/scene/Sprite.h"
#include "engine/ui/ScrollView.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(Widget, childrenCountFromWhereTheKindSays)
{
	// Gives each kind the same box, 200 × 100 with its middle at (300, 400), and returns where a
	// child at zero lands. That is (300, 400) if children count from the anchor and (200, 350) if
	// they count from the lower left corner.
	const auto place = [](Widget* parent) {
		parent->setSize(200, 100);
		parent->setPosition(300, 400);
		parent->setAnchorPoint(0.5f, 0.5f);
		const Ref<Node> child = Node::create();
		parent->addChild(child);
		return child->toWorld({});
	};
	const Ref<Panel> zeroed = Panel::create();
	EXPECT_EQ(place(Button::create()), (Point{300, 400})); // its anchor
	EXPECT_EQ(place(ImageView::create()), (Point{300, 400}));
	EXPECT_EQ(place(TextWidget::create("text")), (Point{300, 400}));
	EXPECT_EQ(place(Panel::create()), (Point{200, 350})); // its lower left corner
	EXPECT_EQ(place(zeroed), (Point{200, 350}));
	const Ref<ScrollView> view = ScrollView::create({200, 100});
	view->setAnchorPoint(0.5f, 0.5f);
	EXPECT_EQ(place(view), (Point{200, 350}));
	const Ref<Sprite> sprite = Sprite::create();
	sprite->setContentSize(200, 100);
	sprite->setPosition(300, 400);
	EXPECT_EQ(sprite->toWorld({}), (Point{200, 350}));

	// Content size and size are separate. Half of nothing is nothing, so the child moves to the
	// anchor point, while hits still go by 200 × 100, that is x from 200 to 400.
	zeroed->setContentSize(0, 0);
	EXPECT_EQ(zeroed->getChildren()[0]->toWorld({}), (Point{300, 400}));
	for (const Point corner : {Point{201, 351}, {399, 449}})
		EXPECT_TRUE(zeroed->isHit(corner)) << "it is still as large as before";
	EXPECT_FALSE(zeroed->isHit({401, 400}));

	// A later size doesn't bring the content size back: the child stays, and the hit area widens
	// to x from 100 to 500.
	zeroed->setSize(400, 100);
	EXPECT_EQ(zeroed->getChildren()[0]->toWorld({}), (Point{300, 400}));
	EXPECT_TRUE(zeroed->isHit({101, 351}));
}

TEST(Widget, isNotHitWhenScaledToNothing)
{
	const Ref<Panel> panel = Panel::create();
	panel->setSize(100, 100);
	panel->setScale(0);
	// The panel's own position is no hit either: scaled to 0 it covers no area, and its transform
	// has no inverse to bring a point into its coordinates.
	EXPECT_FALSE(panel->isHit({0, 0}));
	EXPECT_FALSE(panel->isHit({50, 50}));
}

TEST(Widget, isFoundByName)
{
	LayoutFolder folder;
	const Ref<Widget> root = folder.load(R"(
panel root
	panel 01_box
		button "btn_kyouka " tag=1
	button "btn_kyouka " tag=2
	text btn_kyouka
)");
	ASSERT_TRUE(root);
	EXPECT_EQ(root->getByName("root"), root);
	EXPECT_EQ(root->getByName("01_box")->getName(), "01_box");
	// The name counts whole, with its trailing space. The button inside the box comes before the
	// one directly under root, so the search goes down a branch before it moves on.
	EXPECT_EQ(root->getByName("btn_kyouka ")->getTag(), 1);
	EXPECT_TRUE(root->getByName<TextWidget>("btn_kyouka"));
	// The name exists, but on a text, and the type asked for must fit too.
	EXPECT_FALSE(root->getByName<Button>("btn_kyouka"));
	EXPECT_FALSE(root->getByName("btn"));
	EXPECT_FALSE(root->getByName(""));

	std::vector<int> tags;
	for (const Widget* widget : root->getAllByName("btn_kyouka "))
		tags.push_back(widget->getTag());
	EXPECT_THAT(tags, ElementsAre(1, 2));
}

TEST(Widget, attachedNodesAreASetOfTheirOwn)
{
	const Ref<Widget> widget = Widget::create();
	const Ref<Widget> child = Button::create();
	const Ref<Node> effect = Node::create(), plain = Node::create();
	widget->addChild(child, 1, 7);
	widget->addChild(plain);
	// The same tag as the child's on purpose: getNodeByTag() and getChildByTag() look in different
	// sets.
	widget->addNode(effect, 0, 7);
	EXPECT_EQ(effect->getParent(), widget);
	EXPECT_EQ(widget->getNodeByTag(7), effect);
	EXPECT_EQ(widget->getChildByTag(7), child);
	EXPECT_THAT(widget->getWidgets(), ElementsAre(child));
	// By z-order, not by time of adding: plain has 0 and child has 1.
	EXPECT_THAT(widget->getChildren(), ElementsAre(plain, child));
	EXPECT_THAT(widget->getAllBelow(), ElementsAre(plain, effect, child)) << "in drawing order";

	widget->removeAllChildren();
	EXPECT_THAT(widget->getNodes(), ElementsAre(effect));
	widget->removeNode(child); // neither attached nor there
	widget->removeAllNodes();
	EXPECT_FALSE(effect->getParent());
	EXPECT_THAT(widget->getNodes(), testing::IsEmpty());
}

struct Ear : Object {
	void hear() { ++heard; }
	int heard = 0;
};

TEST(Widget, cloneIsTheTreeAsItIsNow)
{
	// Counts taps through the button's tap handler. The clone must come without that handler.
	const Ref<Ear> ear(new Ear);
	const Ref<Panel> row = Panel::create();
	row->setSize(600, 80);
	// Set apart from the size, so that a clone which copied one into the other would show.
	row->setContentSize(0, 0);
	const Ref<Button> button = Button::create();
	button->setName("btn");
	button->setTitle("OK");
	button->setPosition(10, 20);
	button->setScale(2, 3);
	button->setOpacity(100);
	button->setColor({1, 2, 3});
	button->setEnabled(false);
	button->setTouchable(false);
	button->setBright(false);
	button->setFocused(true);
	button->setTap({ear, &Ear::hear});
	button->addNode(Sprite::create());
	row->addChild(button, -3, 12);
	const Ref<TextWidget> text = TextWidget::create("before", "", 18);
	text->setVisible(false);
	row->addChild(text);
	// Changed after creation, so a clone built from the first text would be found out.
	text->setText("after");

	const Ref<Widget> copy = row->clone();
	EXPECT_TRUE(isExactly<Panel>(copy));
	EXPECT_EQ(copy->getSize(), (Size{600, 80}));
	EXPECT_EQ(copy->getContentSize(), Size());
	auto* other = copy->getByName<Button>("btn");
	ASSERT_TRUE(other);
	EXPECT_NE(other, button);
	EXPECT_EQ(other->getTitle(), "OK");
	// One comparison for the position (10, 20) and the scale (2, 3).
	EXPECT_EQ(other->getTransform(), button->getTransform());
	EXPECT_EQ(other->getShownOpacity(), 100);
	EXPECT_EQ(other->getShownColor(), (Color{1, 2, 3}));
	EXPECT_EQ(std::tuple(other->isEnabled(), other->isTouchable(), other->isBright(), other->isFocused()),
	          std::tuple(false, false, false, true));
	EXPECT_EQ(std::tuple(other->getZOrder(), other->getTag()), std::tuple(-3, 12));
	// The tap handler and attached nodes stay with the original. Whoever clones a row has to set
	// them again.
	EXPECT_FALSE(other->getTap());
	EXPECT_THAT(other->getNodes(), testing::IsEmpty());
	// The button's z-order of -3 puts it first, so the text is at index 1.
	auto* label = as<TextWidget>(copy->getChildren()[1]);
	ASSERT_TRUE(label);
	EXPECT_EQ(label->getText(), "after");
	EXPECT_EQ(label->getSize(), text->getSize());
	EXPECT_FALSE(label->isVisible());
}

TEST(Widget, fiveFlags)
{
	Robot robot;
	const Ref<Ear> ear(new Ear);
	const Ref<Panel> holder = Panel::create(), child = Panel::create();
	for (const Ref<Panel>& panel : {holder, child})
		panel->setSize(100, 100);
	holder->addChild(child);
	holder->setBackground(Color{255, 0, 0}, 255);
	child->setBackground(Color{0, 255, 0}, 255);
	// The child covers x from 50 to 150 and sticks out of the holder by half. At x = 25 the holder
	// alone is seen, at x = 120 the child alone.
	child->setPosition(50, 0);
	child->setTouchable(true);
	child->setTap({ear, &Ear::hear});
	robot.show(group(holder));

	// What is seen of both, and whether the child can be tapped.
	const auto look = [&] {
		robot.frames();
		const Image image = robot.stage().capture();
		// heard keeps growing from look to look, so a tap shows as a rise over this value.
		const int before = ear->heard;
		robot.tap(Point{120, 50});
		return std::tuple(image.at(25, 900).r > 0, image.at(120, 900).g > 0, ear->heard > before);
	};
	const std::tuple all(true, true, true), nothing(false, false, false);
	EXPECT_EQ(look(), all);

	// None of these reaches the child's taps: a holder's touchable and bright are not handed down,
	// and a child that isn't bright can still be tapped.
	holder->setTouchable(false);
	holder->setBright(false);
	child->setBright(false);
	EXPECT_EQ(look(), all);

	// Unlike those, enabled works downwards and hides the holder together with its child.
	holder->setEnabled(false);
	EXPECT_EQ(look(), nothing);
	holder->setVisible(false);
	holder->setEnabled(true);
	EXPECT_EQ(look(), nothing) << "both must be on";
	holder->setVisible(true);
	EXPECT_EQ(look(), all);

	child->setEnabled(false);
	EXPECT_EQ(look(), std::tuple(true, false, false));
	child->setEnabled(true);
	child->setTouchable(false);
	EXPECT_EQ(look(), std::tuple(true, true, false));

	// A holder that can't be seen itself shows its contents.
	holder->setOpacity(0);
	child->setTouchable(true);
	EXPECT_EQ(look(), std::tuple(false, true, true));
}

} // namespace
} // namespace engine
