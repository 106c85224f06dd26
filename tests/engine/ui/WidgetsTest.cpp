/*
 * Checks the separate kinds of widget: pictures, buttons, text, digits, loading bars, check boxes
 * and sliders. The fixture writes small pictures of one colour each, so a single pixel tells which
 * one is shown. Tests of looks go through look(), which shows the widget and samples its middle.
 * Tests of touch put the widget on the stage and move a finger, and the rest read sizes and values
 * directly.
 */
#include "tests/engine/ui/LayoutFolder.h"

namespace engine {
namespace {

using testing::ElementsAre;

class WidgetsTest : public testing::Test {
protected:
	WidgetsTest()
	{
		folder.addPicture("small.png", 20, 10, {255, 0, 0});
		folder.addPicture("large.png", 60, 40, {0, 0, 255});
		// A named frame cut from the blue picture, 30 × 30 where the whole is 60 × 40, so the size
		// tells them apart.
		frames::set("frame", {textures::load(large), {0, 0, 30, 30}});
	}

	/// What is shown of a widget, in its middle.
	Image::Pixel look(const Ref<Widget>& widget)
	{
		widget->setPosition(320, 480);
		robot.show(group(widget));
		const Image image = robot.stage().capture();
		// Taken from the widget's own rectangle, so it is the middle wherever the anchor is.
		const Point middle = widget->toWorld(widget->getOwnRect().getCenter());
		// Picture rows count from the top, world points from the bottom.
		return image.at(int(middle.x), int(960 - middle.y));
	}

	Robot robot;
	LayoutFolder folder;
	// Must stay below folder: members are initialized in the order of their declaration, and these
	// two use it.
	const std::string small = folder / "small.png", large = folder / "large.png";
};

TEST_F(WidgetsTest, imageViewFollowsItsPicture)
{
	const Ref<ImageView> image = ImageView::create(small);
	const Ref<Node> child = Node::create();
	image->setPosition(100, 100);
	image->addChild(child);
	EXPECT_EQ(image->getSize(), (Size{20, 10}));
	image->setPicture(large);
	EXPECT_EQ(image->getSize(), (Size{60, 40}));
	EXPECT_EQ(child->toWorld({}), (Point{100, 100})) << "a larger picture never moves what hangs on it";
	image->setPicture("frame", PictureFrom::frame);
	EXPECT_EQ(image->getSize(), (Size{30, 30}));

	// Neither a missing file nor a missing frame name may replace what is shown.
	image->setPicture(folder / "missing.png");
	image->setPicture("missing", PictureFrom::frame);
	EXPECT_EQ(image->getFrame(), frames::find("frame")) << "a missing one leaves the old";
	image->setPicture("");
	EXPECT_FALSE(image->getFrame()) << "an empty name shows nothing";

	// With the size fixed, a new picture no longer sets it: 7 × 7 stays, not 60 × 40.
	image->setSizeFixed(true);
	image->setSize(7, 7);
	image->setPicture(large);
	EXPECT_EQ(image->getSize(), (Size{7, 7}));
}

TEST_F(WidgetsTest, buttonLooks)
{
	folder.addPicture("pressed.png", 20, 10, {0, 255, 0});
	const Ref<Button> button = Button::create(small);
	button->setPressedZoom(false);
	const Image::Pixel normal = look(button);
	EXPECT_EQ(normal, (Image::Pixel{255, 0, 0, 255}));

	button->setBright(false);
	const Image::Pixel grey = look(button);
	EXPECT_TRUE(grey.r == grey.g && grey.g == grey.b && grey.r > 50) << "without a picture of its own it is grey";
	button->setDisabledPicture(large);
	EXPECT_EQ(look(button).b, 255);

	button->setBright(true);
	button->setNormalPicture(large);
	// Brings the picture's blue down from 255 to about 100. At full blue the lit button couldn't
	// be any brighter and the comparison would fail.
	button->setColor({200, 200, 100});
	const int before = look(button).b;
	button->setFocused(true);
	EXPECT_GT(look(button).b, before) << "without a picture of its own it is lit";
	button->setPressedPicture(folder / "pressed.png");
	// The green picture under the same colour gives about 200.
	EXPECT_GT(look(button).g, 150);
}

TEST_F(WidgetsTest, buttonGrowsWhileHeld)
{
	const Ref<Button> button = Button::create(large);
	button->setPosition(320, 480);
	robot.show(group(button));
	// Measures the drawn width by counting the blue pixels in a row through the button's middle.
	// The ten frames first let the growth take place.
	const auto getWidth = [&] {
		robot.frames(10);
		const Image image = robot.stage().capture();
		int width = 0;
		for (int x = 0; x < image.getWidth(); ++x)
			width += image.at(x, 480).b > 0;
		return width;
	};
	EXPECT_EQ(getWidth(), 60);
	robot.stage().press(0, {320, 480});
	EXPECT_GT(getWidth(), 61);
	// Switched off while the finger is still down, which must bring the button back to 60 at once.
	button->setPressedZoom(false);
	EXPECT_EQ(getWidth(), 60);
	EXPECT_EQ(button->getScale(), 1) << "screens read it";
}

TEST_F(WidgetsTest, textKeepsItsBoxUntilTold)
{
	const std::string_view longText = "長い文章は箱の幅で折り返されます";
	const Ref<TextWidget> text = TextWidget::create("短い", "", 20);
	// The size of the short text with no box set. The checks below compare with it.
	const Size free = text->getSize();
	EXPECT_GT(free.width, 30);
	text->setText(longText);
	EXPECT_GT(text->getSize().width, free.width);
	EXPECT_EQ(text->getSize().height, free.height);

	text->setSize(100, 80);
	text->setText("短い");
	EXPECT_EQ(text->getSize(), (Size{100, 80}));
	// A height of 0 leaves the width at 100 and lets the long text wrap, so the box gets taller
	// than one line.
	text->setSize(100, 0);
	text->setText(longText);
	EXPECT_EQ(text->getSize().width, 100);
	EXPECT_GT(text->getSize().height, free.height) << "the height follows";

	text->setBoxKept(false);
	text->setText("短い");
	EXPECT_EQ(text->getSize(), free);
	// Keeps the box at the size it has now, that of the short text, whatever text or font size
	// follows.
	text->setBoxKept(true);
	text->setText(longText);
	EXPECT_EQ(text->getSize(), free);
	text->setFontSize(40);
	EXPECT_EQ(text->getSize(), free);
	text->setText("");
	EXPECT_EQ(text->getSize(), free);
}

TEST_F(WidgetsTest, digitsFollowTheirText)
{
	const Ref<DigitWidget> digits = DigitWidget::create("12", large, 6, 8, '0');
	EXPECT_EQ(digits->getSize(), (Size{12, 8}));
	digits->setText("1,234");
	// Each character takes one cell, the comma too: 5 × 6 = 30. With cells of 10 the same text
	// takes 50.
	EXPECT_EQ(digits->getSize(), (Size{30, 8}));
	digits->setSheet(small, 10, 10, '/');
	EXPECT_EQ(digits->getSize(), (Size{50, 10}));
	EXPECT_EQ(
	    std::tuple(digits->getSheet(), digits->getCellWidth(), digits->getCellHeight(), digits->getFirstCharacter()),
	    std::tuple(small, 10, 10, '/'));
}

TEST_F(WidgetsTest, barShowsItsPart)
{
	const Ref<LoadingBar> bar = LoadingBar::create(large);
	// Percentages are held between 0 and 100, and a value that is no number becomes 0.
	for (const auto& [given, kept] : {std::pair(-5.f, 0.f), {33.5f, 33.5f}, {1000.f, 100.f}, {NAN, 0.f}}) {
		bar->setPercent(given);
		EXPECT_EQ(bar->getPercent(), kept);
	}
	// 40 percent of 60 points is 24, short of the middle at 30 from either side. 60 percent is 36
	// and covers it, also from the right.
	bar->setPercent(40);
	EXPECT_EQ(look(bar).b, 0);
	bar->setFromRight(true);
	EXPECT_EQ(look(bar).b, 0);
	bar->setPercent(60);
	EXPECT_EQ(look(bar).b, 255);
	EXPECT_EQ(bar->getSize(), (Size{60, 40}));
}

struct Ear : Object {
	void hear(CheckBox* box, CheckBox::Event event)
	{
		// By the time the event arrives the box must already be in its new state.
		EXPECT_EQ(box->isSelected(), event == CheckBox::Event::selected);
		events.push_back(int(event));
	}
	std::vector<int> events;
};

TEST_F(WidgetsTest, checkBoxTellsOnlyOfFingers)
{
	const Ref<Ear> ear(new Ear);
	const Ref<CheckBox> box = CheckBox::create();
	box->setPictures(large, small);
	box->setPosition(100, 100);
	box->setEvent({ear, &Ear::hear});
	// Done with the listener in place, yet it leaves no event: the list below holds the two taps
	// alone.
	box->setSelected(true);
	robot.show(group(box));
	robot.tap(Point{100, 100});
	robot.tap(Point{100, 100});
	// The finger is lifted 200 points away from the box, so the box doesn't change.
	robot.drag({100, 100}, {300, 100});
	EXPECT_TRUE(box->isSelected());
	EXPECT_THAT(ear->events, ElementsAre(1, 0));
	box->setTouchable(false);
	robot.tap(Point{100, 100});
	EXPECT_TRUE(box->isSelected());
}

TEST_F(WidgetsTest, sliderFollowsTheFinger)
{
	const Ref<Slider> slider = Slider::create();
	slider->setPictures(large, small);
	slider->setPosition(100, 100);
	robot.show(group(slider));
	robot.drag({100, 100}, {115, 100});
	// The slider is 60 wide around x = 100, so it runs from 70 to 130, and 115 gives 45 / 60 = 75
	// percent. A finger beyond the end gives 100.
	EXPECT_EQ(slider->getPercent(), 75);
	robot.drag({100, 100}, {500, 100});
	EXPECT_EQ(slider->getPercent(), 100);
}

} // namespace
} // namespace engine
