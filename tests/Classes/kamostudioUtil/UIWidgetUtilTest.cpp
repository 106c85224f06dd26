/*
 * Checks the helpers that fill and change widget trees: numbers and dates as text, labels, bars
 * and buttons by name, links, wrapped text, replaced widgets and a card's icon. Several tests
 * write a small layout as text, which show loads and puts on stage, then call a helper with the
 * group and a widget's name and look at the widget. Setters that find no widget of the right name
 * and kind do nothing. Taps go through a Robot on the stage, and card data comes from the shared
 * data pool.
 */
#include "Classes/kamostudioUtil/UIWidgetUtil.h"

#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/org/GQPackingLabelAtlas.h"
#include "engine/base/Clock.h"
#include "engine/scene/Label.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Robot.h"
#include "net/QVDataPool.h"
#include "tests/Classes/ToolkitTest.h"
#include "util/FileResource.h"

#include <limits>

namespace {

class UIWidgetUtilTest : public ToolkitTest {
protected:
	/// A group on stage with this layout.
	Ref<LayoutGroup> show(std::string_view source)
	{
		const Ref<LayoutGroup> group = LayoutGroup::create();
		group->addWidget(loadLayout(source));
		scene->addChild(group);
		return group;
	}
};

class Sender : public Object {
public:
	void push(Widget* widget) { tags.push_back(widget->getTag()); }
	std::vector<int> tags;
};

TEST_F(UIWidgetUtilTest, WritesNumbers)
{
	constexpr std::int64_t least = std::numeric_limits<std::int64_t>::min();
	// The answer is the number of digits divided by 3, without the sign: 999 gives 1 though it has
	// no comma, -12 gives 0, and the 19 digits of the least number give 6. That number has no
	// positive counterpart in 64 bits, so it can't simply be negated.
	const std::tuple<std::int64_t, const char*, int> cases[] = {
	    {0, "0", 0},
	    {999, "999", 1},
	    {1000, "1,000", 1},
	    {-12, "-12", 0},
	    {-123, "-123", 1},
	    {-1234567, "-1,234,567", 2},
	    {least, "-9,223,372,036,854,775,808", 6},
	};
	// The old text must be replaced, not added to.
	std::string text = "what was there";
	for (const auto& [number, expected, answer] : cases) {
		EXPECT_EQ(UIWidgetUtil::longlongToStringComma(number, text), answer) << expected;
		EXPECT_EQ(text, expected);
	}
	UIWidgetUtil::intToStringComma(std::numeric_limits<int>::min(), text, '/');
	EXPECT_EQ(text, "-2/147/483/648");
}

TEST_F(UIWidgetUtilTest, WritesDates)
{
	const auto at = [](clock::Date date) { return clock::toUnixSeconds(date); };
	const std::int64_t time = at({2016, 1, 9, 8, 5, 30});
	const char* const texts[] = {"2016/01/09",
	                             "2016/01/09 08:05",
	                             "2016/01/09 08:05:30",
	                             "1月9日(土)",
	                             "08:05",
	                             "1月9日(土)08:05",
	                             "1月",
	                             "1月9日 08:05",
	                             ""};
	// The index is the type; 8 lies past the last known form and gives an empty text.
	for (int type = 0; type < int(std::size(texts)); ++type)
		EXPECT_EQ(UIWidgetUtil::convEpochToYmd(time, type), texts[type]);
	// For this type a day begins at 5:00, so the early hours of the first still belong to the
	// month before, also across the turn of the year.
	EXPECT_EQ(UIWidgetUtil::convEpochToYmd(at({2016, 3, 1, 4, 59, 59}), epochPeriodMonth), "2月");
	EXPECT_EQ(UIWidgetUtil::convEpochToYmd(at({2016, 3, 1, 5, 0, 0}), epochPeriodMonth), "3月");
	EXPECT_EQ(UIWidgetUtil::convEpochToYmd(at({2016, 1, 1, 3, 0, 0}), epochPeriodMonth), "12月");
}

TEST_F(UIWidgetUtilTest, FillsWhatIsThere)
{
	const Ref<LayoutGroup> group = show(R"(panel root 0,0 640x960
	text txt_name 100,100 size=40,20 text=old
	button btn_ok 300,300 size=80,40 tag=7
	bar bar_hp 100,300 percent=0
	image img 500,500
)");
	auto* const label = group->getByName<TextWidget>("txt_name");
	// No value is not the same as an empty text: the label stays as it is.
	UIWidgetUtil::setLabel(group, "txt_name", std::nullopt);
	EXPECT_EQ(label->getText(), "old");
	UIWidgetUtil::setLabelWithComma(group->getRoot(), "txt_name", 12345, true);
	EXPECT_EQ(label->getText(), "12,345");
	UIWidgetUtil::setLabel(group, "txt_name", "a name that is longer than its box");
	EXPECT_GT(label->getSize().width, 200) << "the size follows the text";
	UIWidgetUtil::setColor(group, "txt_name", 0x102030);
	EXPECT_EQ(label->getColor(), Color(0x10, 0x20, 0x30));
	// The percentage is cut, not rounded: 99.9 gives 99, so a bar that isn't quite full doesn't
	// read 100.
	UIWidgetUtil::setBar(group, "bar_hp", 0.999f);
	EXPECT_EQ(group->getByName<LoadingBar>("bar_hp")->getPercent(), 99);

	// Another kind, a missing name, and no tree at all.
	UIWidgetUtil::setLabel(group, "btn_ok", 5);
	UIWidgetUtil::setImage(group, "txt_name", "x.png");
	UIWidgetUtil::setVisible(group, "btn_no", true);
	UIWidgetUtil::setLabel(static_cast<Widget*>(nullptr), "txt_name", 5);

	auto* const button = UIWidgetUtil::getButtonWidget(group, "btn_ok");
	// Hiding a button also dims it and stops its touches; showing it brings back all three.
	UIWidgetUtil::setVisible(group, "btn_ok", false);
	EXPECT_FALSE(button->isVisible() || button->isBright() || button->isTouchable());
	UIWidgetUtil::setVisible(group, "btn_ok", true);
	EXPECT_TRUE(button->isVisible() && button->isBright() && button->isTouchable());
	UIWidgetUtil::selected(button);
	EXPECT_TRUE(button->isFocused() && !button->isTouchable());
	// Called with the scene, it reaches the button down the tree and takes back what selected did.
	UIWidgetUtil::setEnableButton(scene, true);
	EXPECT_TRUE(!button->isFocused() && button->isTouchable()) << "the normal look again";

	const Ref<Sender> sender(new Sender);
	Robot robot(*stage);
	UIWidgetUtil::setButtonSelector(group, "btn_ok", {sender, &Sender::push});
	robot.tap("btn_ok");
	// Without a tag the layout's 7 stays; the extra argument makes it 8. The new selector replaces
	// the first, or the second tap would add two entries.
	UIWidgetUtil::setButtonSelector(group, "btn_ok", {sender, &Sender::push}, 8);
	robot.tap("btn_ok");
	EXPECT_THAT(sender->tags, testing::ElementsAre(7, 8));
}

TEST_F(UIWidgetUtilTest, MakesLinksThatFollowTheirText)
{
	const Ref<LayoutGroup> group = show("panel root 0,0 640x960\n\ttext txt_link 100,500 anchor=0,0.5 text=リンク\n");
	auto* const label = group->getByName<TextWidget>("txt_link");
	const Ref<Sender> sender(new Sender);
	// The long text comes first, so a link left over from that round would be wider than the short
	// text and would catch the second tap below.
	for (const char* text : {"とても長いお知らせのリンク", "短い"}) {
		UIWidgetUtil::setLabel(group, "txt_link", text);
		UIWidgetUtil::setLabelLinkButton(group, "txt_link", {sender, &Sender::push}, 3);
		EXPECT_EQ(label->getChildrenCount(), 2) << "a row that is filled again keeps one link";
		for (const Ref<Widget>& part : label->getWidgets())
			EXPECT_EQ(part->getSize().width, label->getSize().width);
	}
	Robot robot(*stage);
	robot.tap(Point{110, 500});
	// The text begins at x = 100, so this tap lies 10 beyond its right end and must miss.
	robot.tap(Point{110 + label->getSize().width, 500});
	EXPECT_THAT(sender->tags, testing::ElementsAre(3));
}

TEST_F(UIWidgetUtilTest, WrapsCharacterByCharacter)
{
	const Color brown{80, 40, 0};
	// The height of a line includes the spacing of 4 that make passes on.
	const float size = 20, line = getLineHeight("", size) + 4;
	const auto measure = [&](const char* text) { return Label::create(text, "", size)->getContentSize().width; };
	const auto make = [&](const char* text, float width) {
		return UIWidgetUtil::createMultilineLabelEx(text, width, size, 1, brown, 4);
	};
	// The first child of the result holds the labels, one for each character.
	const auto labels = [](const Ref<Node>& node) { return node->getChildren().front()->getChildren(); };

	EXPECT_EQ(make("", 100)->getContentSize(), Size(0, line));
	const float two = measure("国") * 2;
	EXPECT_EQ(make("国国", two + 1)->getContentSize(), Size(two, line));
	EXPECT_EQ(make("国国", two)->getContentSize(), Size(two / 2, 2 * line)) << "exactly on the width wraps";
	// The stop may not begin a line, so the second 国 goes down with it, which makes the lines 国,
	// 国。 and 国.
	EXPECT_EQ(make("国国。国", two + 1)->getContentSize(), Size(two, 3 * line)) << "a full stop takes one along";
	EXPECT_EQ(make("国\n\n国", 200)->getContentSize().height, 3 * line);

	const auto signs = labels(make("1\u20E3"
	                               "2\uFE0F\u20E3"
	                               "🇯🇵😀国",
	                               600));
	ASSERT_EQ(signs.size(), 5u) << "a key cap and a flag are one character";
	// The first four signs keep the default colour; only the plain character at the end takes the
	// brown.
	for (std::size_t i = 0; i < signs.size(); ++i)
		EXPECT_EQ(signs[i]->getColor(), i < 4 ? Color() : brown) << i;
	// The two bytes at the end are the start of a three-byte character; they make one label of
	// their own.
	EXPECT_EQ(labels(make("国\xE5\x9B", 600)).size(), 2u) << "a text cut inside a character";

	// Four characters fit on a line. In the second text the stop would be the fifth, so the fourth
	// character moves down with it. In the third the character before both marks moves, as neither
	// mark may come first. In the last the marks are more than a line holds, and the break falls
	// between them.
	const std::pair<const char*, const char*> wrapped[] = {
	    {"国国国国国\n\n国", "国国国国|国||国|"},
	    {"国国国国。国", "国国国|国。国|"}, // no mark begins a line
	    {"国国国」。", "国国|国」。|"},
	    {"国国。。。。。。", "国国。。|。。。。|"}, // but where they fill one
	};
	for (const auto& [text, expected] : wrapped) {
		std::string lines;
		for (const Ref<Label>& label : UIWidgetUtil::createMultilineLabelList(text, 2 * two + 1, size, 1, brown))
			lines += label->getText() + "|";
		EXPECT_EQ(lines, expected);
	}
}

TEST_F(UIWidgetUtilTest, ChangesTrees)
{
	// 110 by 12 makes 11 cells of 10: the slash and the ten digits, which follow it in the
	// character set.
	const std::string sheet = writePicture("digits.png", 110, 12);
	const Ref<LayoutGroup> group = show(R"(panel root 0,0 640x960
	text txt_old 100,100 text=old
	digits dg_rank 200,200 anchor=1,0.5 tag=5 z=3 sheet=digits.png cell=10,12 first="/"
	field txt_field 300,400 anchor=0,1 size=200,30 text=焔政 fontSize=22 color=#102030
)");
	Widget* const root = group->getByName("root");

	auto* const digits = group->getByName<DigitWidget>("dg_rank");
	// The widget is only a template: it gets hidden, and a node with its tag and position appears
	// in its parent. The second call replaces the node made by the first.
	UIWidgetUtil::packingLabelAtlas(digits, "1");
	UIWidgetUtil::packingLabelAtlas(digits, "12/345");
	EXPECT_FALSE(digits->isVisible());
	ASSERT_EQ(root->getNodes().size(), 1u) << "it replaces its own";
	EXPECT_EQ(root->getNodeByTag(5)->getPosition(), Point(200, 200));

	const auto* const field = group->getByName<TextField>("txt_field");
	// The factor stretches the height only: 30 * 1.5 = 45.
	const Ref<EditBox> box = UIWidgetUtil::createEditBox(field, 1.5f);
	EXPECT_EQ(box->getContentSize(), Size(200, 45));
	EXPECT_EQ(box->getPosition(), Point(300, 400));
	EXPECT_EQ(box->getAnchorPoint(), Point(0, 1));
	EXPECT_EQ(box->getText(), "焔政");

	const Ref<ImageView> image = ImageView::create();
	UIWidgetUtil::replaceUIWidget(group->getByName("txt_old"), image, 2, true);
	EXPECT_EQ(image->getParent(), nullptr) << "a copy took the place";
	EXPECT_EQ(group->getByName<ImageView>("txt_old")->getPosition(), Point(100, 100));
	EXPECT_EQ(UIWidgetUtil::getTopNode(digits), scene.get());
	EXPECT_EQ(UIWidgetUtil::searchNodeType<DigitWidget>(scene), digits);
	// The type has to match exactly, and txt_old is an image by now.
	EXPECT_FALSE(UIWidgetUtil::isExistNode<TextWidget>(scene)) << "the field is only derived from it";

	const Ref<Node> marker = Node::create();
	// The marker goes into root, at the place of txt_old moved by the offset: 100 + 10 and 100 +
	// 20.
	UIWidgetUtil::addNodeAgency(marker, root, group->getByName("txt_old"), {10, 20}, 1, 99);
	EXPECT_EQ(root->getNodeByTag(99)->getPosition(), Point(110, 120));
	EXPECT_EQ(UIWidgetUtil::getBoundingBox(box, false), (Rect{300, 400, 0, 0})) << "neither widget nor layer";
	// The field is anchored by its top left corner, so its box begins at 400 - 30 = 370.
	EXPECT_EQ(UIWidgetUtil::getBoundingBox(field, true), Rect(300, 370, 200, 30));

	EXPECT_EQ(UIWidgetUtil::createMarkerArea(10, 10), nullptr) << "no layout";
	write("anime/marker_area/marker_area.ExportJson",
	      R"({"root": {"kind": "panel", "children": [{"kind": "image", "tag": 6614, "size": [50, 50]}]}})");
	// A size below 1 is raised to 1, for zero as well as for negative numbers.
	EXPECT_EQ(UIWidgetUtil::createMarkerArea(0, -5)->getSize(), Size(1, 1));
	EXPECT_EQ(UIWidgetUtil::createMarkerArea(80, 20)->getSize(), Size(80, 20));
}

TEST_F(UIWidgetUtilTest, FillsAWarlordsIcon)
{
	// getFace answers a path that includes root, while writePicture takes one relative to it.
	writePicture(FileResource::getFace(12).substr(root.size()), 86, 86);
	const auto record = [](std::initializer_list<std::pair<const char*, double>> numbers) {
		const Ref<Dictionary> dictionary = Dictionary::create();
		for (const auto& [key, number] : numbers)
			dictionary->set(key, number);
		return dictionary;
	};
	const auto inside = [](const char* key, Ref<Object> value) {
		const Ref<Dictionary> dictionary = Dictionary::create();
		dictionary->set(key, std::move(value));
		return dictionary;
	};
	const Ref<Dictionary> master = record({{"face_gra_id", 12}, {"kira_card", 1}, {"rank", 2}});
	master->set("name", "赤嶺");
	// Card 7 is found under st, card_data and then its id as text.
	const Ref<Dictionary> reply = inside("st", inside("card_data", inside("7", master)));
	reply->set("has_new_guild_log", 1.0);
	dataPool().assign(reply);

	const Ref<LayoutGroup> group = show(R"(panel root 0,0 640x960
	text txt_busho_name 0,0
	text txt_busho_lv 0,0
	image img_card 0,0
	image img_evo_0 0,0
	image img_evo_1 0,0
	image img_evo_2 0,0
	button btn_guildlog 0,0
		image img_tip 0,0 !visible
)");
	UIWidgetUtil::settingBusyouInfoIcon(group, record({{"card_id", 7}, {"card_level", 42}}));
	EXPECT_EQ(group->getByName<TextWidget>("txt_busho_lv")->getText(), "42");
	EXPECT_EQ(group->getByName<TextWidget>("txt_busho_name")->getText(), "赤嶺");
	EXPECT_EQ(group->getByName("img_card")->getSize(), Size(86, 86));
	EXPECT_TRUE(KiraIcon::checkIcon(4, group->getRoot(), "img_card"));
	// Rank 2 shows the picture numbered 1, but not the one numbered 2.
	EXPECT_TRUE(group->getByName("img_evo_1")->isVisible());
	EXPECT_FALSE(group->getByName("img_evo_2")->isVisible());

	// The name of the card shown before must not stay when the new id is unknown.
	UIWidgetUtil::settingBusyouInfoIcon(group, record({{"card_id", 8}, {"card_level", 1}}));
	EXPECT_EQ(group->getByName<TextWidget>("txt_busho_name")->getText(), "") << "no such card";

	Widget* const tip = group->getByName("img_tip");
	// Two calls must not stack two blinks on the tip.
	UIWidgetUtil::setGuildLogBlink(group);
	UIWidgetUtil::setGuildLogBlink(group);
	EXPECT_TRUE(tip->isVisible());
	EXPECT_EQ(tip->getActionCount(), 1);
	dataPool().clear();
	// Without the flag the tip is hidden and its blink stopped; the 40 frames give a leftover
	// blink time to show it again.
	UIWidgetUtil::setGuildLogBlink(group);
	stage->runFrames(40);
	EXPECT_FALSE(tip->isVisible()) << "no blink of an earlier call goes on";
}

TEST_F(UIWidgetUtilTest, TellsDoubleTaps)
{
	stage->runFrames(10);
	// The last tap is remembered between the calls, with no object to hold it. A tap 3 frames
	// later makes a double tap, one 5 frames after that doesn't.
	UIWidgetUtil::checkDoubleTap();
	stage->runFrames(3);
	EXPECT_TRUE(UIWidgetUtil::checkDoubleTap());
	stage->runFrames(5);
	EXPECT_FALSE(UIWidgetUtil::checkDoubleTap());
}

} // namespace
