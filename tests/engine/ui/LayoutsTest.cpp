/*
 * Follows a layout from its short text form to widgets on stage. The first tests turn the short
 * form into JSON, check the line numbers in its complaints and gather the files a layout asks for.
 * The later ones write pictures and layouts into a folder, load them through layouts::load and
 * compare the widgets with what the text said. The sizes of the generated pictures come back as
 * widget sizes, so the two must change together. Frames and warnings outlast a single load, which
 * is why some tests load the same path twice.
 */
#include "tests/engine/ui/LayoutFolder.h"

#include "engine/ui/ScrollView.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// --- the short form --------------------------------------------------------------------------------------------------

TEST(LayoutSource, becomesJson)
{
	// The repeat case shows the counting: %d runs from 1 and %0 from 0, and dy is added once per
	// copy after the first. Two copies of "pnl_%d 5,100 tag=%0" with dy=-64 thus give pnl_1 at
	// 5,100 with tag 0 and pnl_2 at 5,36 with tag 1. The placeholders hold for widgets inside the
	// repeated one too, so txt_%d1 becomes txt_11 and txt_21.
	const struct {
		std::string_view source, json;
	} cases[] = {
	    {"panel root", R"({"root":{"kind":"panel","name":"root"}})"},
	    {"sheet a.json\nsheet b.json\n\n# a comment\nimage \"btn x \" 12.5,-3 640x960 touchable !visible\n",
	     R"({"sheets":["a.json","b.json"],"root":{"kind":"image","name":"btn x ","at":[12.5,-3],"size":[640,960],)"
	     R"("touchable":true,"visible":false}})"},
	    {"text t text=\"a = \\\"b\\\"\\nc\" color=#01Af09 align=right fontSize=28 anchor=0,1 scale=2",
	     R"({"root":{"kind":"text","name":"t","text":"a = \"b\"\nc","color":"#01Af09","align":"right","fontSize":28,)"
	     R"("anchor":[0,1],"scale":2}})"},
	    {"panel r\n\trepeat 2 dy=-64\n\tpanel pnl_%d 5,100 tag=%0\n\t\ttext txt_%d1 text=%d",
	     R"({"root":{"kind":"panel","name":"r","children":[)"
	     R"({"kind":"panel","name":"pnl_1","at":[5,100],"tag":0,"children":[{"kind":"text","name":"txt_11","text":"1"}]},)"
	     R"({"kind":"panel","name":"pnl_2","at":[5,36],"tag":1,"children":[{"kind":"text","name":"txt_21","text":"2"}]}]}})"},
	    {"panel r\nanimation ready loop\n\tr 0 scale=0\n\tr 10 scale=1 ease=backOut",
	     R"({"root":{"kind":"panel","name":"r"},"animations":[{"name":"ready","loop":true,"keys":)"
	     R"({"r":[{"frame":0,"scale":0},{"frame":10,"scale":1,"ease":"backOut"}]}}]})"},
	};
	for (const auto& [source, json] : cases) {
		std::vector<std::string> errors;
		// The text is compared whole, so the order of the keys counts as well: kind and name
		// first, then the words, and the children last.
		EXPECT_EQ(layouts::fromSource(source, errors), json);
		EXPECT_THAT(errors, testing::IsEmpty());
	}
}

TEST(LayoutSource, errorsNameTheLine)
{
	// Blank lines count, so the text two lines below "panel r" is reported at 3. A bad line
	// doesn't end the reading: 'buton' and 'txet' come out of one pass. A fault inside a repeated
	// widget is told once and not once per copy, as the case with "repeat 3" shows.
	const std::pair<std::string_view, std::vector<std::string>> cases[] = {
	    {"", {"1: no widget"}},
	    {"panel r\n\tbuton b\n\ttext t txet=x", {"2: unknown kind 'buton'", "3: unknown word 'txet'"}},
	    {"panel r\n\n\t\ttext t", {"3: indented too far"}},
	    {"panel r\npanel s", {"2: a second root"}},
	    {"text t text=\"a", {"1: a quote isn't closed"}},
	    {"text t text", {"1: text takes a text"}},
	    {"text t align=middle", {"1: align takes one of left, center, right"}},
	    {"text t fontSize=1000", {"1: fontSize takes a number from 1 to 300"}},
	    {"bar b percent=much", {"1: percent takes a number from 0 to 100"}},
	    {"panel r color=red", {"1: color takes a colour like \"#ff8000\""}},
	    {"panel r anchor=1", {"1: anchor takes two numbers"}},
	    {"panel r tag=1 tag=2", {"1: tag stands twice"}},
	    {"panel r\n\trepeat 3", {"2: repeat stands before a widget"}},
	    {"panel r\n\trepeat 3\n\ttext t txet", {"3: unknown word 'txet'"}},
	    {"panel r\nanimation a\n\tr scale=1", {"3: a key begins with a widget's name and a frame"}},
	};
	for (const auto& [source, expected] : cases) {
		std::vector<std::string> errors;
		// One error is enough to withhold the JSON, even if the other lines were understood.
		EXPECT_FALSE(layouts::fromSource(source, errors)) << source;
		EXPECT_EQ(errors, expected) << source;
	}
}

TEST(LayoutSource, tellsWhatALayoutNeeds)
{
	std::vector<std::string> errors;
	// bg.png stands here twice, as the panel's picture and as the button's disabled one, but is
	// expected once. The digits' sheet is a plain picture and belongs to the pictures, while the
	// sheet line at the top names a file of frames.
	const auto json = layouts::fromSource("sheet s.json\n"
	                                      "panel r picture=bg.png\n"
	                                      "\tbutton b normal=b.png disabled=bg.png font=copy/x.ttf\n"
	                                      "\tdigits d sheet=d.png",
	                                      errors);
	// getNeeds reads JSON and not the short form, so it can also be asked about a layout written
	// by hand, as happens below.
	const auto needs = layouts::getNeeds(*json, errors);
	ASSERT_TRUE(needs);
	EXPECT_THAT(needs->sheets, ElementsAre("s.json"));
	EXPECT_THAT(needs->pictures, ElementsAre("bg.png", "b.png", "d.png"));
	EXPECT_THAT(needs->fonts, ElementsAre("copy/x.ttf"));

	EXPECT_FALSE(
	    layouts::getNeeds(R"({"root":{"kind":"panel","children":[{"kind":"text","name":"t","txet":1}]}})", errors));
	// The list has been handed to all the calls above, so finding a single entry also proves that
	// the good layout added none. With no line to name, the complaint gives the path of the
	// widget, where the nameless root counts as "root".
	EXPECT_THAT(errors, ElementsAre("root/t: unknown word 'txet'"));
}

// --- loading ---------------------------------------------------------------------------------------------------------

constexpr std::string_view everyKind = R"(
panel root 0,0 640x960 fill=#30465a
	panel pnl_paper 40,40 560x880 fill=#e8dcc0 clip
		text txt_title 280,850 align=center fontSize=34 text="お知らせ" color=#3b2a1a
		button btn_ok 140,760 normal=red.png text=OK fontSize=28 tag=7
		button btn_dim 420,760 normal=red.png text="灰色" fontSize=28 !bright
		image img_wide 280,560 500x60 picture=frame.png nineSlice=8,8,8,8
		image img_tint 90,460 picture=frame.png color=#40c0ff opacity=128 flipX rotation=10 scale=2,1.5 z=3
		text txt_wrapped 280,380 300x90 align=center verticalAlign=middle text="長い文章は、箱の幅で折り返されます。😀"
		digits num_gold 280,300 sheet=digits.png cell=12x16 text=12,345
		bar bar_exp 280,250 picture=wide.png percent=60
		bar bar_right 280,220 picture=wide.png percent=30 fromRight
		check chk_on 100,160 box=frame.png cross=tick.png selected
		slider sld 380,160 bar=wide.png handle=tick.png percent=25
		field fld_name 280,90 300x40 text="名前" placeholder="なし" longest=8 masked
		scroll scr_list 40,400 100x50 fill=#a0a0f0 inner=100x200 bounce
			text txt_row 50,180 text=Row
		image img_hidden 560,40 picture=red.png !visible
)";

// Googletest builds the fixture anew for each test, so files written by one test aren't in the
// object another one gets. What the engine keeps globally, such as frames, isn't covered by that.
class LayoutsTest : public testing::Test {
protected:
	LayoutsTest()
	{
		// The sizes matter more than the colours: a button without a size of its own takes 200 ×
		// 64 from red.png, and digits.png is cut into cells of 12 × 16.
		folder.addPicture("red.png", 200, 64, {190, 40, 30});
		folder.addPicture("frame.png", 40, 40, {250, 240, 200});
		folder.addPicture("tick.png", 24, 24, {40, 160, 60});
		folder.addPicture("wide.png", 300, 20, {230, 170, 40});
		folder.addPicture("digits.png", 120, 16, {90, 60, 200});
	}

	Robot robot;
	LayoutFolder folder;
};

TEST_F(LayoutsTest, everyKindComesThrough)
{
	const Ref<Widget> root = folder.load(everyKind);
	ASSERT_TRUE(root);

	const auto* paper = root->getByName<Panel>("pnl_paper");
	EXPECT_TRUE(paper->isClipping());
	// The layout says nothing about touch here, so this is the default of a panel. The button
	// below gets the opposite default, and the anchor points differ in the same way: the corner
	// for a panel, the centre for a button.
	EXPECT_FALSE(paper->isTouchable());
	EXPECT_EQ(paper->getAnchorPoint(), Point());
	EXPECT_EQ(paper->getContentSize(), (Size{560, 880}));

	const auto* ok = root->getByName<Button>("btn_ok");
	EXPECT_EQ(ok->getPosition(), (Point{140, 760}));
	EXPECT_EQ(ok->getSize(), (Size{200, 64}));
	EXPECT_EQ(ok->getAnchorPoint(), (Point{0.5f, 0.5f}));
	EXPECT_EQ(ok->getTag(), 7);
	EXPECT_EQ(ok->getTitle(), "OK");
	EXPECT_TRUE(ok->isTouchable() && ok->isBright());
	// The "!" before a word turns it off, here "!bright" and further down "!visible".
	EXPECT_FALSE(root->getByName("btn_dim")->isBright());

	const auto* tint = root->getByName<ImageView>("img_tint");
	EXPECT_EQ(std::tuple(tint->getScaleX(), tint->getScaleY(), tint->getRotation()), std::tuple(2.f, 1.5f, 10.f));
	EXPECT_EQ(std::tuple(tint->getZOrder(), tint->getOpacity()), std::tuple(3, 128));
	EXPECT_EQ(tint->getColor(), (Color{0x40, 0xC0, 0xFF}));
	EXPECT_FALSE(root->getByName("img_hidden")->isVisible());

	const auto* wrapped = root->getByName<TextWidget>("txt_wrapped");
	EXPECT_EQ(wrapped->getSize(), (Size{300, 90}));
	EXPECT_TRUE(wrapped->isBoxKept());
	const auto* digits = root->getByName<DigitWidget>("num_gold");
	EXPECT_EQ(digits->getSheet(), folder / "digits.png");
	// "12,345" has six characters, the comma included, and each takes one cell: 6 × 12 = 72 wide
	// and 16 high.
	EXPECT_EQ(digits->getSize(), (Size{72, 16}));
	EXPECT_EQ(root->getByName<LoadingBar>("bar_exp")->getPercent(), 60);
	EXPECT_TRUE(root->getByName<CheckBox>("chk_on")->isSelected());
	const auto* field = root->getByName<TextField>("fld_name");
	EXPECT_EQ(std::tuple(field->getText(), field->getPlaceholder(), field->getLongest(), field->isMasked()),
	          std::tuple("名前", "なし", 8, true));
	const auto* scroll = root->getByName<ScrollView>("scr_list");
	EXPECT_EQ(scroll->getInnerSize(), (Size{100, 200}));
	// The inner panel is 200 high in a view of 50, so its lower edge has to lie at 50 - 200 = -150
	// for the upper edges to meet.
	EXPECT_EQ(scroll->getInner()->getPositionY(), -150) << "it opens at its top";
	// The text was written as a child of the scroll view but lives in its inner panel. Both the
	// search by name and the way back to the view must cope with that level between them.
	EXPECT_EQ(root->getByName("txt_row")->getScrollView(), scroll);

	// A copy of what is on stage looks the same, down to the last pixel.
	const auto draw = [this](Ref<Widget> widget) {
		// Showing the next widget replaces the one before it, so the two captures are taken one
		// after the other on the same stage.
		robot.show(group(std::move(widget)));
		return robot.stage().capture();
	};
	// These changes come before the clone on purpose: text, focus and scroll position are no
	// longer what the file said, so a copy made from the file alone would look different.
	root->getByName<TextWidget>("txt_title")->setText("変更");
	root->getByName("btn_dim")->setFocused(true);
	scroll->getInner()->setPositionY(-100);
	const Ref<Widget> copy = root->clone();
	const Image before = draw(root), after = draw(copy);
	for (int y = 0; y < before.getHeight(); ++y)
		ASSERT_TRUE(std::equal(before.getRow(y), before.getRow(y) + before.getWidth(), after.getRow(y))) << "row " << y;
}

TEST_F(LayoutsTest, brokenFilesGiveNothingButALine)
{
	// A hundred thousand objects opened and never closed, all on one line. The reader must give up
	// with an ordinary line number and not exhaust the stack.
	std::string deep = R"({"root":)";
	for (int i = 0; i < 100000; ++i)
		deep += R"({"kind":"panel","children":[)";
	// With the last one added below, the root has 30001 children. The depth is harmless here, it's
	// the number of widgets that is refused.
	std::string wide = R"({"root":{"kind":"panel","children":[)";
	for (int i = 0; i < 30000; ++i)
		wide += R"({"kind":"panel"},)";
	wide += R"({"kind":"panel"}]}})";
	// Seventy panels around the innermost one, properly closed. The JSON itself is valid, so the
	// complaint has to be about depth and can't be a line number.
	std::string nested = R"({"kind":"panel"})";
	for (int i = 0; i < 70; ++i)
		nested = R"({"kind":"panel","name":"p","children":[)" + nested + "]}";

	// Each case pairs a file's content with a part of the line it must log. Faults of the JSON are
	// told by line, faults of the layout by the path to the widget or the animation key.
	const std::pair<std::string, std::string> cases[] = {
	    {"", "line 1"},
	    {"{\"root\":\n{", "line 2"},
	    {"[]", "not an object"},
	    {"{}", "no root"},
	    {R"({"root":5})", "root: not an object"},
	    {R"({"root":{"name":"x"}})", "root: no kind"},
	    {R"({"root":{"kind":"buton"}})", "unknown kind 'buton'"},
	    {R"({"root":{"kind":"panel","size":[1e30,5]}})", "root: size takes a width and a height"},
	    {R"({"root":{"kind":"text","text":"x","fontSize":100000}})", "fontSize takes a number from 1 to 300"},
	    {R"({"root":{"kind":"panel","children":[{"kind":"text","name":"t","at":"x"}]}})",
	     "root/t: at takes two numbers"},
	    {R"({"root":{"kind":"panel"},"animations":[{"name":"a","keys":{"b":[{"x":1}]}}]})",
	     "animation a/b: a key without frame"},
	    {"{\"root\":{\"kind\":\"text\",\"text\":\"\xff\"}}", "line 1"},
	    {deep, "line 1"},
	    {R"({"root":)" + nested + "}", "too deep"},
	    {wide, "too many widgets"},
	};
	for (const auto& [json, line] : cases) {
		folder.write("broken.ExportJson", json);
		// A catcher per case keeps the lines of earlier cases out of the count.
		const LogCatcher log;
		EXPECT_FALSE(layouts::load(folder / "broken.ExportJson"));
		// Exactly one line, however broken the file is. It's an ASSERT because the next check
		// reads the first element.
		ASSERT_THAT(log.getLines(), ElementsAre(HasSubstr("broken.ExportJson: "))) << line;
		EXPECT_THAT(log.getLines()[0], HasSubstr(line));
	}
	const LogCatcher log;
	EXPECT_FALSE(layouts::load(folder / "missing.ExportJson"));
	EXPECT_THAT(log.getLines(), ElementsAre(HasSubstr("missing.ExportJson: no such layout")));
}

TEST_F(LayoutsTest, picturesComeFromFramesThenFiles)
{
	// The catcher spans both of the first loads, so the counts below show that a missing picture
	// or sheet is reported once, though late.png is asked for by two widgets and the path is
	// loaded twice.
	LogCatcher log;
	const std::string_view source = "sheet none.json\n"
	                                "panel root\n"
	                                "\timage img_frame picture=red.png\n"
	                                "\timage img_above picture=../common/up.png\n"
	                                "\timage img_away picture=../../../etc/x.png\n"
	                                "\timage img_late 5x5 picture=late.png\n"
	                                "\timage img_late2 picture=late.png";
	// The folder already has a red.png of 200 × 64 at its top. This one of 10 × 10 lies beside the
	// layout and must win, as names are looked up from the layout's own folder.
	folder.addPicture("page/red.png", 10, 10, {});
	folder.addPicture("common/up.png", 20, 10, {});
	const std::string path = folder.add("page/page.ExportJson", source);

	const auto getSize = [](const Ref<Widget>& root, const char* name) { return root->getByName(name)->getSize(); };
	Ref<Widget> root = layouts::load(path);
	ASSERT_TRUE(root);
	EXPECT_EQ(getSize(root, "img_frame"), (Size{10, 10}));
	EXPECT_EQ(getSize(root, "img_above"), (Size{20, 10}));
	// Without a size of its own the widget has nothing to go by while the picture is missing, so
	// it stays at zero.
	EXPECT_EQ(getSize(root, "img_late2"), Size());
	layouts::load(path);
	EXPECT_EQ(log.count("no picture late.png"), 1);
	EXPECT_EQ(log.count("no picture ../../../etc/x.png"), 1);
	EXPECT_EQ(log.count("none.json"), 1);

	// What has arrived or changed meanwhile shows in the next copy, and only there.
	folder.addPicture("page/late.png", 30, 30, {});
	folder.addPicture("other.png", 50, 50, {});
	// The file page/red.png is still there, but a frame of the same name goes before it, so the
	// next load gives 50 × 50 and not 10 × 10.
	frames::set("red.png", Frame::of(textures::load(folder / "other.png")));
	const Ref<Widget> next = layouts::load(path);
	EXPECT_EQ(getSize(next, "img_frame"), (Size{50, 50}));
	// A size written in the layout holds whether the picture is there or not. img_late2 has none
	// and grows to 30 × 30 once the file exists.
	EXPECT_EQ(getSize(next, "img_late"), (Size{5, 5}));
	EXPECT_EQ(getSize(next, "img_late2"), (Size{30, 30}));
	EXPECT_EQ(getSize(root, "img_frame"), (Size{10, 10}));
}

TEST_F(LayoutsTest, sheetsAreKnownAfterwards)
{
	folder.write("sheet.json", R"({"picture":"red.png","frames":{"part.png":[0,0,30,20]}})");
	// There is no file called part.png, so the size of 30 × 20 can come from nowhere but the
	// sheet's frame.
	const std::string path = folder.add("a.ExportJson", "sheet sheet.json\nimage root picture=part.png");
	EXPECT_EQ(layouts::load(path)->getSize(), (Size{30, 20}));
	EXPECT_TRUE(frames::has("part.png"));

	// The layout has been loaded before, yet its frames are gone now. A load that skipped the
	// sheet because it had been read once would leave the image without a size.
	frames::dropAll();
	EXPECT_EQ(layouts::load(path)->getSize(), (Size{30, 20}));
	EXPECT_TRUE(frames::has("part.png")) << "the next load brings it back";
}

} // namespace
} // namespace engine
