/*
 * Drives edit boxes through a robot that taps, presses keys, types and composes unfinished text,
 * and checks what ends up in them. The page writes the callbacks of its box, the keyboard notices
 * and the button's taps into one list, so the tests can compare their order. An edit runs from
 * OPEN and begin to end, return and CLOSE. Text that an input method is still composing when the
 * box closes must stay in that box and not turn up twice or elsewhere.
 */
#include "engine/ui/EditBox.h"

#include "engine/base/Notices.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Robot.h"

#include <SDL.h>
#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

/// A page with a box of 300 × 60 at (100, 500) and a button "send" below it, which writes down what happens.
struct Page : Layer, EditBoxOwner {
	void build()
	{
		box = EditBox::create({300, 60});
		box->setPosition(100, 500);
		box->setOwner(this);
		addChild(box);
		const Ref<Panel> send = Panel::create();
		send->setName("send");
		send->setPosition(100, 300);
		send->setSize(100, 50);
		send->setTouchable(true);
		send->setTap({this, &Page::onSend});
		const Ref<LayoutGroup> group = LayoutGroup::create();
		group->addWidget(send);
		addChild(group);
		setBackKeyEnabled(true);
		notices::observe("VELMORA_KEYBOARD_EXCLUSION_EVENT_OPEN", {this, &Page::onKeyboardOpen});
		notices::observe("VELMORA_KEYBOARD_EXCLUSION_EVENT_CLOSE", {this, &Page::onKeyboardClose});
	}

	void editBoxEditingDidBegin(EditBox*) override { heard.emplace_back("begin"); }
	void editBoxTextChanged(EditBox* box, const std::string& text) override
	{
		heard.push_back("text " + text);
		// most counts bytes, and 0 is no limit. The shorter text is set from inside the callback,
		// while the box is still reporting its change.
		if (most > 0 && text.size() > most)
			box->setText(text.substr(0, most));
	}
	void editBoxEditingDidEnd(EditBox*) override { heard.emplace_back("end"); }
	void editBoxReturn(EditBox*) override
	{
		heard.emplace_back("return");
		// Emptied before the opening, so that the return of that box doesn't open it once more.
		if (next)
			std::exchange(next, nullptr)->open();
	}
	void onKeyboardOpen() { heard.emplace_back("OPEN"); }
	void onKeyboardClose() { heard.emplace_back("CLOSE"); }
	void onSend() { heard.push_back("send " + box->getText()); }
	void keyBackClicked() override { heard.emplace_back("back"); }

	Ref<EditBox> box, next;
	std::vector<std::string> heard;
	std::size_t most = 0;
};

struct EditBoxTest : testing::Test {
	EditBoxTest()
	{
		page->build();
		robot.show(page);
	}
	std::vector<std::string> takeHeard() { return std::exchange(page->heard, {}); }
	void press(std::initializer_list<int> keys, int modifiers = 0)
	{
		for (const int key : keys)
			robot.stage().pressKey(key, modifiers);
	}

	Robot robot;
	const Ref<Page> page{new Page};
	// Refers to the page's own member, which is still empty here; build() fills it in the
	// constructor.
	const Ref<EditBox>& box = page->box;
};

TEST_F(EditBoxTest, APressOnSendEndsTheTypingAndSends)
{
	robot.tap(Point{200, 530});
	EXPECT_TRUE(box->isOpen());
	EXPECT_EQ(EditBox::getOpen(), box);
	EXPECT_THAT(takeHeard(), ElementsAre("OPEN", "begin"));
	robot.type("焔政");
	robot.type("公");
	EXPECT_THAT(takeHeard(), ElementsAre("text 焔政", "text 焔政公"));
	// The press ends the edit first, so the button's tap already finds it closed and the text
	// complete.
	robot.tap("send");
	EXPECT_THAT(takeHeard(), ElementsAre("end", "return", "CLOSE", "send 焔政公"));
	robot.type("!"); // nobody listens
	EXPECT_EQ(box->getText(), "焔政公");
}

TEST_F(EditBoxTest, EveryEditClosesTheSameWay)
{
	// The removal has to come last, because a box off the stage can't be opened again for another
	// round.
	const std::function<void()> ways[] = {
	    [&] { robot.pressReturn(); },        [&] { robot.back(); },           [&] { box->close(); },
	    [&] { robot.tap(Point{600, 900}); }, [&] { press({SDLK_KP_ENTER}); }, [&] { box->removeFromParent(); },
	};
	for (const auto& close : ways) {
		box->open();
		EXPECT_THAT(takeHeard(), ElementsAre("OPEN", "begin"));
		close();
		EXPECT_FALSE(box->isOpen());
		EXPECT_THAT(takeHeard(), ElementsAre("end", "return", "CLOSE"));
	}
	box->open(); // off stage
	EXPECT_FALSE(box->isOpen());
	robot.back();
	EXPECT_THAT(takeHeard(), ElementsAre("back"));
}

TEST_F(EditBoxTest, OnlyOneIsOpen)
{
	const Ref<EditBox> other = EditBox::create({100, 50});
	other->setOwner(page);
	page->addChild(other);
	box->open();
	other->open();
	EXPECT_THAT(takeHeard(), ElementsAre("OPEN", "begin", "end", "return", "CLOSE", "OPEN", "begin"));
	// The page calls open() at return, which comes before CLOSE, yet OPEN must be heard only after
	// it.
	page->next = box; // opened by the owner while the other one is closing
	robot.pressReturn();
	EXPECT_THAT(takeHeard(), ElementsAre("end", "return", "CLOSE", "OPEN", "begin"));
	EXPECT_EQ(EditBox::getOpen(), box);
}

TEST_F(EditBoxTest, TabAndAPressGoOnToTheNext)
{
	const auto add = [](Node* parent, float y) {
		Ref<EditBox> added = EditBox::create({300, 60});
		added->setPosition(100, y);
		parent->addChild(added);
		return added;
	};
	// From top to bottom the boxes stand at 500, 400, 200 and 100. Tab has to pass over the hidden
	// one and the one in the popup, so from lower it gets back to box.
	const Ref<EditBox> hidden = add(page, 400), lower = add(page, 200);
	hidden->setVisible(false);
	const Ref<Layer> popup = Layer::create();
	page->addChild(popup);
	const Ref<EditBox> above = add(popup, 100);

	box->open();
	robot.tap(Point{200, 230});
	EXPECT_EQ(EditBox::getOpen(), lower);
	press({SDLK_TAB});
	EXPECT_EQ(EditBox::getOpen(), box) << "round and round";
	press({SDLK_TAB}, KMOD_LSHIFT);
	EXPECT_EQ(EditBox::getOpen(), lower);
	above->open();
	press({SDLK_TAB});
	EXPECT_EQ(EditBox::getOpen(), above) << "what lies below a popup isn't of its form";
}

TEST_F(EditBoxTest, ALongTextTakesSeveralLines)
{
	box->setContentSize(100, 70); // four letters by two lines
	box->setFont("", 20);
	box->setWrapping(true);
	box->setText("一二三四五六七八");
	box->open();
	// The caret starts behind the eighth letter and goes up behind the fourth.
	press({SDLK_UP});
	robot.type("-");
	EXPECT_EQ(box->getText(), "一二三四-五六七八");
	robot.tap(Point{100 + 10 + 21, 500 + 15}); // in the lower line
	robot.type("+");
	EXPECT_EQ(box->getText(), "一二三四-五+六七八");
}

TEST_F(EditBoxTest, KeysEditTheText)
{
	// The middle letter is three pictures with two joiners, 18 bytes in all, and one backspace has
	// to remove the whole of it.
	box->setText("一👨‍👩‍👧三");
	box->open();
	press({SDLK_LEFT, SDLK_BACKSPACE}); // a family is one letter
	EXPECT_EQ(box->getText(), "一三");
	robot.type("二");
	EXPECT_EQ(box->getText(), "一二三");
	press({SDLK_HOME, SDLK_DELETE, SDLK_DELETE, SDLK_END, SDLK_DELETE});
	EXPECT_EQ(box->getText(), "三");
	press({SDLK_BACKSPACE, SDLK_BACKSPACE, SDLK_LEFT, SDLK_RIGHT});
	EXPECT_EQ(box->getText(), "");

	box->setText("abcdef");
	press({SDLK_LEFT, SDLK_LEFT}, KMOD_LSHIFT);
	press({SDLK_x}, KMOD_LCTRL);
	EXPECT_EQ(box->getText(), "abcd");
	press({SDLK_HOME});
	press({SDLK_v}, KMOD_LCTRL);
	EXPECT_EQ(box->getText(), "efabcd");
	press({SDLK_a, SDLK_c}, KMOD_LCTRL);
	robot.type("x");
	EXPECT_EQ(box->getText(), "x");
	press({SDLK_v, SDLK_v}, KMOD_LCTRL);
	EXPECT_EQ(box->getText(), "xefabcdefabcd");
	SDL_SetClipboardText(""); // as with a picture
	// Everything is selected here, and a paste without text must not remove it.
	press({SDLK_a, SDLK_v}, KMOD_LCTRL);
	EXPECT_EQ(box->getText(), "xefabcdefabcd");
}

TEST_F(EditBoxTest, HoldsToItsLimits)
{
	// Counts letters, not bytes: the three that fit take nine bytes.
	box->setLongest(3);
	box->open();
	robot.type("一二三四五");
	EXPECT_EQ(box->getText(), "一二三");
	press({SDLK_a}, KMOD_LCTRL);
	robot.type("\xE5"); // half a character
	robot.type("a\nb\tc");
	box->setLongest(0);
	box->setText("");
	box->setInput(EditBox::Input::url);
	// In this mode spaces and line ends are dropped and full-width signs become plain ones: １Ｚ～
	// turns into 1Z~, while あ has no plain form and stays.
	robot.type(" http://a b\n１Ｚ～あ");
	EXPECT_EQ(box->getText(), "http://ab1Z~あ");

	// The owner may write a shorter text back.
	box->setInput(EditBox::Input::any);
	box->setText("");
	page->most = 4;
	robot.type("abcdef");
	EXPECT_EQ(box->getText(), "abcd");
	press({SDLK_BACKSPACE});
	EXPECT_EQ(box->getText(), "abc");
}

TEST_F(EditBoxTest, InputMethodsWork)
{
	box->setText("ab");
	box->open();
	press({SDLK_LEFT});
	takeHeard();
	robot.stage().compose("のぶ", 1);
	robot.frames();
	EXPECT_EQ(box->getText(), "ab");      // not finished
	press({SDLK_BACKSPACE, SDLK_RETURN}); // the input method's own
	EXPECT_TRUE(box->isOpen());
	robot.stage().compose("", 0);
	robot.type("信");
	EXPECT_THAT(takeHeard(), ElementsAre("text a信b"));
	robot.stage().compose("なが", 2);
	// The press makes なが part of the text before b and puts the caret behind b. The same なが handed
	// on afterwards must be dropped, and c goes to the end.
	robot.tap(Point{350, 530}); // behind all of it
	robot.stage().compose("", 0);
	robot.type("なが"); // some hand it on once more
	robot.type("c");
	EXPECT_EQ(box->getText(), "a信ながbc");
	robot.pressReturn();
	EXPECT_FALSE(box->isOpen());
}

TEST_F(EditBoxTest, AnUnfinishedTextStaysInItsBox)
{
	const Ref<EditBox> other = EditBox::create({300, 60});
	other->setPosition(100, 700);
	page->addChild(other);
	const std::function<void()> ways[] = {
	    [&] { robot.tap("send"); },
	    [&] {
		    robot.tap(Point{200, 730});
	    },
	    [&] { other->open(); },
	    [&] { box->removeFromParent(), page->addChild(box); },
	    [&] {
		    SDL_Event event{};
		    event.type = SDL_WINDOWEVENT;
		    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
		    SDL_PushEvent(&event);
		    robot.frames();
	    },
	};
	for (const auto& leave : ways)
		for (const bool isHandedOn : {true, false}) { // input methods differ
			SCOPED_TRACE(&leave - ways);
			box->setText("出");
			box->open();
			robot.stage().compose("じんのあいずをまっています", 13);
			leave();
			EXPECT_EQ(box->getText(), "出じんのあいずをまっています");
			other->open();
			robot.stage().compose("", 0);
			// The text has stayed in box already, so pieces handed on later must not reach other;
			// the first has ten letters of three bytes, 30 in all.
			if (isHandedOn)
				for (const char* piece : {"じんのあいずをまって", "います"}) // 31 bytes at most
					robot.type(piece);
			EXPECT_EQ(other->getText(), "");
			// The new text begins like the old one. Without a handing on before, it must not be
			// taken for the old one coming late.
			robot.stage().compose("じん", 2);
			robot.type("じん");
			EXPECT_EQ(other->getText(), "じん");
			other->setText("");
		}
	EXPECT_THAT(takeHeard(), Contains("send 出じんのあいずをまっています"));
}

TEST_F(EditBoxTest, InALongFrameAnUnfinishedTextComesBehindThePress)
{
	box->open();
	SDL_Event press{}, unfinished{};
	press.type = SDL_MOUSEBUTTONDOWN;
	press.button.button = SDL_BUTTON_LEFT;
	unfinished.type = SDL_TEXTEDITING_EXT;
	// The receiver frees this text with SDL_free(), so it needs memory from SDL.
	unfinished.editExt.text = SDL_strdup("じん");
	SDL_PushEvent(&press);
	SDL_PeepEvents(&unfinished, 1, SDL_ADDEVENT, 0, 0); // where SDL 2 runs on SDL 3, it can't be pushed
	// Both events come in this one frame: the press closes the box, and the unfinished text behind
	// it still has to reach it.
	robot.frames();
	EXPECT_FALSE(box->isOpen());
	EXPECT_EQ(box->getText(), "じん");
}

TEST_F(EditBoxTest, AnUnfinishedTextIsKnownWhenItComesLater)
{
	// Only the whole text without a key before it is taken for the one the box has kept already. A
	// part of it, twice the text or the same after a key is new typing.
	const struct {
		const char* typed;
		bool isByKey;
		const char* expected;
	} cases[] = {{"はい", false, ""}, {"は", false, "は"}, {"はいはい", false, "はいはい"}, {"はい", true, "はい"}};
	for (const auto& [typed, isByKey, expected] : cases) {
		SCOPED_TRACE(typed);
		box->open();
		robot.stage().compose("はい", 2);
		box->close();
		box->setText("");
		robot.seconds(10);
		box->open();
		if (isByKey)
			press({SDLK_h});
		robot.type(typed);
		EXPECT_EQ(box->getText(), expected);
		box->close();
	}
}

TEST_F(EditBoxTest, TheTextCanBeSetWhileTyping)
{
	box->open();
	robot.type("送る");
	box->setText("");
	robot.type("次");
	EXPECT_EQ(box->getText(), "次");
	box->setText("焔政公"); // the caret was at the end
	robot.type("!");
	EXPECT_EQ(box->getText(), "焔政公!");
	// Puts the caret behind the first letter, three bytes in, where the next text has only two;
	// typing goes on at its end.
	press({SDLK_HOME, SDLK_RIGHT});
	box->setText("ab"); // it was inside a letter of this one
	robot.type("-");
	EXPECT_EQ(box->getText(), "ab-");
}

TEST_F(EditBoxTest, APressPutsTheCaretAndOnlyShownBoxesOpen)
{
	box->setFont("", 20);
	box->setText("一二三四");
	box->open();
	// 151 less 100 for the box and 10 for its margin is 41, just past two letters of 20.
	robot.tap(Point{100 + 10 + 41, 530}); // between the second and the third
	robot.type("-");
	EXPECT_EQ(box->getText(), "一二-三四");
	// Keeps the next tap from being the second half of a double tap with the last one.
	robot.frames(20);
	robot.tap(Point{399, 530});
	robot.tap(Point{399, 530}); // twice takes all
	robot.type("x");
	EXPECT_EQ(box->getText(), "x");
	box->close();

	box->setVisible(false);
	robot.tap(Point{200, 530});
	EXPECT_FALSE(box->isOpen());
	box->setVisible(true);
	box->setTouchEnabled(false);
	robot.tap(Point{200, 530});
	EXPECT_FALSE(box->isOpen());
	box->setTouchEnabled(true);
	robot.drag({200, 530}, {200, 800}); // let go elsewhere
	EXPECT_FALSE(box->isOpen());
	robot.tap(Point{200, 530});
	EXPECT_TRUE(box->isOpen());
}

} // namespace
} // namespace engine
