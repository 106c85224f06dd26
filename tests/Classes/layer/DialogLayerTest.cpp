/*
 * Drives dialogs as a player would: a static create call builds one around a popup, show() puts it
 * into the running scene, open() lets it finish growing, and a tap on a button comes back through
 * the callback given at creation. The shared owner notes the first answer as "1" and the second as
 * "2", so calls tells which came and in what order. Texts, sizes and positions are read from the
 * popup's widgets instead. The tests of the request road go through Screens, which is installed
 * first and unset at the end.
 */
#include "Classes/layer/DialogLayer.h"

#include "Classes/GameScreens.h"
#include "Classes/kamostudioUtil/TouchEffect.h"
#include "engine/scene/Label.h"
#include "engine/ui/ScrollView.h"
#include "util/AppUtil.h"

#include "PopupTest.h"

namespace {

using testing::IsEmpty;

class DialogLayerTest : public PopupTest {
protected:
	DialogLayer::Answer first() const { return {owner, &Owner::first}; }
	DialogLayer::Answer second() const { return {owner, &Owner::second}; }

	static std::string getText(const DialogLayer* dialog, const char* name)
	{
		return as<TextWidget>(dialog->getPopup()->getDialogPartsWidget(name))->getText();
	}
	/// The wrapped message, drawn by single characters: what it measures tells it apart.
	static Size getMessageSize(const DialogLayer* dialog)
	{
		// The text is drawn by the first node attached to the label's parent, not by the label.
		// at() throws if the dialog has no such node.
		const Widget* const label = dialog->getPopup()->getDialogPartsWidget("txt_dialog");
		return as<Widget>(label->getParent())->getNodes().at(0)->getContentSize();
	}
	/// The window that closes up around what it shows.
	void addWindow() const
	{
		// The layout is rewritten, so a dialog has to be created after this call to get the
		// window. If the layout had no title line, find() would give npos and insert() would
		// throw.
		std::string layout(dialogLayout);
		layout.insert(layout.find("\ttext txt_title"), "\timage img_window 320,480 600x760\n");
		writeLayout("12_1_1_dialog/12_1_1_dialog", layout);
	}
};

TEST_F(DialogLayerTest, EachKindHasItsButtons)
{
	using Create = Ref<DialogLayer> (*)(std::string_view, std::string_view, DialogLayer::Answer, DialogLayer::Answer);
	// One signature serves all kinds: creators with a single button are wrapped in lambdas that
	// drop the second answer. The order of the names matters, as the first button has to give the
	// first answer.
	struct {
		Create create;
		std::vector<std::string> buttons;
	} const cases[]{
	    {[](auto t, auto m, auto a, auto) { return DialogLayer::createOK(t, m, a); }, {"btn_ok"}},
	    {[](auto t, auto m, auto a, auto) { return DialogLayer::createCloseMiddle(t, m, a); }, {"btn_close"}},
	    {DialogLayer::createYesNo, {"btn_yes", "btn_no"}},
	    {DialogLayer::createYesNoSwapMiddle, {"btn_yes", "btn_no"}},
	    {DialogLayer::createOkCancelMiddle, {"btn_yes", "btn_no"}},
	    {DialogLayer::createOkClose, {"btn_ok", "btn_x"}},
	};
	// A press closes its dialog, so each button gets a fresh one: ten dialogs for the six kinds.
	for (const auto& [create, buttons] : cases)
		for (std::size_t pressed = 0; pressed < buttons.size(); ++pressed) {
			SCOPED_TRACE(buttons[pressed]);
			const Ref<DialogLayer> dialog = create("t", "m", first(), second());
			dialog->show();
			open();
			// Filled in the order of the names below, so the lists in cases must keep that order
			// too.
			std::vector<std::string> shown;
			for (const char* name : {"btn_ok", "btn_yes", "btn_no", "btn_x", "btn_close"})
				if (is<Button>(robot.find(name)))
					shown.push_back(name);
			EXPECT_EQ(shown, buttons);
			owner->calls.clear();
			robot.tap(buttons[pressed]);
			EXPECT_EQ(owner->calls, pressed == 0 ? "1" : "2");
			EXPECT_FALSE(dialog->getParent());
		}

	DialogLayer::createYesNoSwapMiddle("t", "m", first(), second())->show();
	open();
	owner->calls.clear();
	// Taps a place, not a name, because only the place shows the swap: Yes otherwise stands at x
	// 200.
	robot.tap({440, 150}); // where No stands otherwise
	EXPECT_EQ(owner->calls, "1");
}

/// Answers one dialog with the next, as screens do.
struct Chain : Object {
	// Holding the closed dialogs keeps them alive, so the test can still ask for their parent.
	std::vector<Ref<DialogLayer>> dialogs;
	int answers = 0;

	void showNext()
	{
		// The direct call that starts the chain counts too, so answers is 1 before any button is
		// pressed.
		++answers;
		dialogs.push_back(DialogLayer::createYesNoMiddle("t", "m", {this, &Chain::showNext}, {}));
		dialogs.back()->show();
	}
};

TEST_F(DialogLayerTest, IsAnsweredByTheNextOneFrameByFrame)
{
	const Ref<Chain> chain(new Chain);
	chain->showNext();
	EXPECT_TRUE(DialogLayer::isShowedPopup()) << "within the call";
	const Point yes{200, 150};

	for (int frame = 0; frame < 4; ++frame) { // 0.15 s
		stage->press(0, yes);
		stage->release(0, yes);
		stage->runFrame();
	}
	EXPECT_EQ(chain->answers, 1) << "no button is heard while the popup grows";
	// With the four frames above this makes six, 0.2 s at thirty a second, enough for the popup to
	// stop growing.
	stage->runFrames(2);

	stage->press(0, yes);
	stage->runFrame();
	EXPECT_EQ(chain->answers, 1);
	// The release, not the press, gives the answer. It closes the first dialog and shows the
	// second from within the callback, so a count of 3 would mean that one press had answered
	// both.
	stage->release(0, yes);
	stage->runFrame();
	ASSERT_EQ(chain->answers, 2) << "the new dialog doesn't hear the press that made it";
	EXPECT_FALSE(chain->dialogs[0]->getParent());
	EXPECT_EQ(chain->dialogs[1]->getParent(), scene.get());
	EXPECT_TRUE(DialogLayer::isShowedPopup());
	EXPECT_EQ(AppUtil::searchPopup(scene), chain->dialogs[1].get());

	open();
	robot.tap(yes);
	EXPECT_EQ(chain->answers, 3) << "but the next one";
}

TEST_F(DialogLayerTest, HearsOnlyItsOwnButtons)
{
	const Ref<Owner> below(new Owner);
	const Ref<DialogLayer> lower = DialogLayer::createYesNo("t", "m", {below, &Owner::first}, {below, &Owner::second});
	lower->setTag(7);
	lower->show();
	// Once it has a tag of its own, the dialog is found by that tag only and isShowedPopup()
	// passes it over.
	EXPECT_TRUE(DialogLayer::isShowedPopupByTag(7));
	EXPECT_FALSE(DialogLayer::isShowedPopup());
	open();
	DialogLayer::createOK("t", "m", first())->show();
	open();
	robot.tap("btn_ok");
	EXPECT_EQ(owner->calls, "1");
	EXPECT_EQ(below->calls, "");
	EXPECT_TRUE(lower->getParent());

	robot.back();
	EXPECT_TRUE(lower->getParent()) << "the back key does nothing";
	EXPECT_TRUE(robot.log().has("back"));
	// On a yes/no dialog this notice stands for No, hence the second answer.
	notices::post("EVENT_KAMOSTUDIOBASEPOPUP_PUSHBTN2"); // without a sender it is for everybody
	EXPECT_EQ(below->calls, "2");
}

TEST_F(DialogLayerTest, ShowsOneTouchEffectWhereverAFingerIs)
{
	writeArmature("anime/", "touch_effect");
	const Ref<DialogLayer> dialog = DialogLayer::createOK("t", "m");
	dialog->show();
	open();
	robot.tap({50, 60});
	robot.tap({70, 90});
	const auto* const effect = scene->getChildByTag<TouchEffect>(2222);
	ASSERT_TRUE(effect);
	EXPECT_EQ(effect->getPosition(), Point(70, 90));
	// The dialog and one effect: the second tap moved the effect instead of adding another. The
	// effect is a child of the scene, yet it has to go when the dialog goes.
	EXPECT_EQ(scene->getChildrenCount(), 2);
	dialog->removeFromParent();
	EXPECT_EQ(scene->getChildrenCount(), 0);
}

TEST_F(DialogLayerTest, TakesItsTextsFromTheTable)
{
	// In this raw string two backslashes and an n are JSON for a backslash followed by an n. In a
	// message from the table that pair becomes a line break; in a title it stays as it is.
	write("jsondata/DialogMessageData.json", R"({
		"0": {"dialog_type": 1, "title": "unknown", "message": "?"},
		"3": {"dialog_type": 2, "title": "a\\nb", "message": "<N>\\n<N>"},
		"4": {"dialog_type": 3, "title": "t", "message": "m"}})");

	const Ref<Dictionary> names = Dictionary::create();
	// The replacement contains its own key, so replacing must go on behind the inserted text;
	// starting over would find the key again without end.
	names->set("<N>", "<N>焔政");
	const Ref<DialogLayer> question = DialogLayer::createByDataID(3, first(), second(), names, {4.9f, -30});
	EXPECT_EQ(getText(question, "txt_title"), "a\\nb");
	const Ref<DialogLayer> same = DialogLayer::createYesNo("t", "<N>焔政\n<N>焔政", {}, {});
	const Ref<DialogLayer> kept = DialogLayer::createYesNo("t", "<N>焔政\\n<N>焔政", {}, {});
	EXPECT_EQ(getMessageSize(question), getMessageSize(same));
	EXPECT_NE(getMessageSize(question), getMessageSize(kept)) << "given directly, a backslash and an n stay";
	question->show();
	open();
	robot.tap("btn_no");
	EXPECT_EQ(owner->calls, "2");

	// 99 has no entry, so entry 0 steps in with its title.
	EXPECT_EQ(getText(DialogLayer::createByDataID_Large(99), "txt_title"), "unknown");
	EXPECT_EQ(DialogLayer::createByDataID(4), nullptr) << "a type that doesn't exist";
	// Without an entry 0 there is nothing to fall back on, and the id that worked above gives
	// null.
	write("jsondata/DialogMessageData.json", "{}");
	EXPECT_EQ(DialogLayer::createByDataID(3), nullptr);
}

TEST_F(DialogLayerTest, ListsColouredLines)
{
	const Ref<Dictionary> large = DialogLayer::makeMessageListLineWhite("4");
	large->set("size", 40);
	// The fifth element isn't a line, but it still takes up a child; the colours below cover only
	// the first four.
	const Ref<Array> lines =
	    Array::create({DialogLayer::makeMessageListLineWhite("1"), DialogLayer::makeMessageListLineRed("2"),
	                   DialogLayer::makeMessageListLineYellow("3"), large, Text::create("no line")});
	const Ref<DialogLayer> dialog = DialogLayer::createYesNoMiddleMessageList("t", lines, first(), second());
	const Widget* const place = dialog->getPopup()->getDialogPartsWidget("txt_dialog");
	EXPECT_TRUE(place->isVisible());
	const std::vector<Ref<Node>> labels = place->getChildren();
	ASSERT_EQ(labels.size(), 5u);
	const Color colors[]{{255, 255, 255}, {255, 0, 0}, {255, 255, 0}, {255, 255, 255}};
	for (std::size_t i = 0; i < std::size(colors); ++i) {
		EXPECT_EQ(labels[i]->getColor(), colors[i]);
		// Lines step down by 30 whatever their size: 0, -30, -60 and -90, the last one being the
		// line of size 40.
		EXPECT_EQ(labels[i]->getPosition(), Point(0, -30.f * float(i)));
		EXPECT_EQ(as<Label>(labels[i])->getStyle().size, i == 3 ? 40 : 24);
	}
	EXPECT_THAT(DialogLayer::createOKMessageList("t", Array::create())
	                ->getPopup()
	                ->getDialogPartsWidget("txt_dialog")
	                ->getChildren(),
	            IsEmpty());
}

TEST_F(DialogLayerTest, ShowsItems)
{
	const std::string picture = writePicture("item.png", 12, 12);
	const Ref<Dictionary> item = Dictionary::create();
	item->set("filename", picture);
	item->set("text", "米");
	item->set("text2", "3俵");
	const Ref<DialogLayer> dialog = DialogLayer::createOKItems("t", "獲得！\n二行目", Array::create({item}));
	const kamostudioBasePopup* const popup = dialog->getPopup();
	EXPECT_TRUE(popup->getDialogPartsWidget("img_item")->isVisible());
	EXPECT_EQ(as<ImageView>(popup->getDialogPartsWidget("img_item1"))->getFrame().rect.width, 12);
	// Joined into one string, so the check doesn't depend on how the pieces are shared out among
	// the three fields.
	EXPECT_EQ(getText(dialog, "txt_item1") + getText(dialog, "txt_item11") + getText(dialog, "txt_item12"), "米3俵");
	// A line break is added at the end, so two lines given measure as three, more than 2 * 24.
	EXPECT_EQ(getText(dialog, "txt_dialog"), "獲得！\n二行目\n");
	EXPECT_GT(popup->getDialogPartsWidget("txt_dialog")->getSize().height, 2 * 24) << "not cut to the layout's box";
	for (const char* name : {"img_base2", "img_item2", "txt_item2", "txt_item21", "txt_item22"})
		EXPECT_EQ(popup->getDialogPartsWidget(name), nullptr) << name;
	EXPECT_EQ(popup->getDialogPartsWidget("img_base1")->getPositionX(), 320) << "alone in its row";
}

TEST_F(DialogLayerTest, ClosesUpAroundWhatItShows)
{
	addWindow();

	/// Where the first and the last character stand on the screen, and how high the window is.
	struct Look {
		Point first, last;
		float height;
	};
	const auto show = [&](std::string_view message) {
		const Ref<DialogLayer> dialog = DialogLayer::createOK("t", message);
		dialog->show();
		open();
		const Widget* const text = dialog->getPopup()->getDialogPartsWidget("txt_dialog");
		std::vector<Ref<Node>> characters = as<Widget>(text->getParent())->getNodes().at(0)->getAllBelow();
		// Containers are among the nodes as well; only the labels are characters. front() and
		// back() need at least one of them, so the message can't be empty.
		std::erase_if(characters, [](const Ref<Node>& node) { return !is<Label>(node); });
		// From the left edge of the first character to the right edge of the last, so for a single
		// line the mean of both is its middle.
		const Look look{characters.front()->toWorld({}),
		                characters.back()->toWorld({characters.back()->getContentSize().width, 0}),
		                dialog->getPopup()->getDialogPartsWidget("img_window")->getSize().height};
		dialog->removeFromParent();
		return look;
	};

	const Look sentence = show("投票しました。");
	EXPECT_LT(sentence.height, 400);
	EXPECT_NEAR((sentence.first.x + sentence.last.x) / 2, 320, 2);

	const Look lines = show("長い一行のあとに、\n短い行");
	// The last line has three characters of 26 each, 78 in all; centred on 320, it ends at 320 +
	// 39 = 359.
	EXPECT_NEAR(lines.last.x, 320 + 3 * 26 / 2, 2) << "each line stands in the middle";

	const Look list = show("■一\n長い説明の行\n■二\n行");
	// The last line is a single character 24 wide. Its right edge lies 24 from the left edge of
	// the first line only if both lines begin at the same x.
	EXPECT_NEAR(list.last.x - list.first.x, 24, 1) << "a list keeps its left edge";

	std::string text = "1";
	for (int count = 2; count <= 20; ++count) {
		text += "\n" + std::to_string(count);
		if (count < 15)
			continue;
		const Look tall = show(text);
		EXPECT_GT(tall.height, lines.height + 300);
		// The window is centred on 480. At a height of 700 its top is at 830 and its bottom at
		// 130, so the text has to stay between 782 and 260.
		EXPECT_LT(tall.first.y, 480 + tall.height / 2 - 48) << count << " lines: clear of the title";
		EXPECT_GT(tall.last.y, 480 - tall.height / 2 + 130) << count << " lines: clear of the buttons";
	}
}

TEST_F(DialogLayerTest, ScrollsLongTexts)
{
	addWindow();
	std::string text = "一行";
	const Ref<DialogLayer> low = DialogLayer::createClose("t", "");
	low->setScrollText(text, 0);
	const auto* scroll = as<ScrollView>(low->getPopup()->getDialogPartsWidget("scroll_contents"));
	const Ref<Node> label = scroll->getNodes().at(0);
	// The view is 300 high and y grows upwards: a label 30 high has to sit at 270 for its top to
	// meet the view's.
	EXPECT_EQ(label->getPosition(), Point(0, 300 - label->getContentSize().height)) << "at the top";

	for (int i = 0; i < 30; ++i)
		text += "\n次の行";
	const Ref<DialogLayer> tall = DialogLayer::createClose("t", "");
	tall->setScrollText(text, 0);
	tall->show();
	open();
	scroll = as<ScrollView>(tall->getPopup()->getDialogPartsWidget("scroll_contents"));
	EXPECT_EQ(scroll->getInnerSize(), Size(530, scroll->getNodes().at(0)->getContentSize().height));
	const Widget* const window = tall->getPopup()->getDialogPartsWidget("img_window");
	EXPECT_NEAR(scroll->toWorld({0, 150}).y, window->toWorld({}).y, 60)
	    << "what is scrolled out of sight doesn't count";
	const float top = scroll->getInner()->getPositionY();
	robot.drag(scroll->toWorld({300, 100}), scroll->toWorld({300, 200}));
	EXPECT_GT(scroll->getInner()->getPositionY(), top);
}

TEST_F(DialogLayerTest, AnswersTheRequestRoad)
{
	GameScreens::install();
	std::string calls;
	Screens::get().showYesNo("t", "m", [&] { calls += "yes "; }, {});
	open();
	robot.tap("btn_yes");
	// Neither answer has a function here, so pressing No must simply close the dialog and leave
	// calls alone.
	Screens::get().showYesNo("t", "m", {}, {});
	open();
	robot.tap("btn_no");
	Screens::get().showOk("t", "m", [&] { calls += "ok"; });
	open();
	robot.tap("btn_ok");
	EXPECT_EQ(calls, "yes ok");
	Screens::set(nullptr);
}

TEST_F(DialogLayerTest, AQuestionOfTheRequestRoadStaysUntilItIsAnswered)
{
	GameScreens::install();
	std::string calls;
	Screens::get().showYesNo("t", "m", [&] { calls += "yes "; }, {});
	Screens::get().showOk("t", "m", [&] { calls += "ok "; });
	for (int i = 0; i < 3; ++i) {
		stage->replaceScene(Scene::create(), 0.1f);
		// The first change gets one frame of its 0.1 s, so the second begins in the middle of it;
		// eight frames then let each of the others finish.
		stage->runFrames(i == 0 ? 1 : 8);
	}
	open();
	robot.tap("btn_ok");
	robot.tap("btn_yes");
	EXPECT_EQ(calls, "ok yes ");
	// Both questions are answered by now, so the new scene must not bring them back.
	stage->replaceScene(Scene::create());
	open();
	EXPECT_FALSE(DialogLayer::isShowedPopup());

	Screens::get().showOk("t", "m", {});
	Screens::get().restart();
	open();
	EXPECT_FALSE(DialogLayer::isShowedPopup()) << "the game begins anew";
	Screens::set(nullptr);
}

} // namespace
