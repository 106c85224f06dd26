/*
 * Checks how presses, moves, releases and the back key travel from the stage to the nodes that
 * listen. A press goes round the handlers by rising priority, the latest registered first among
 * equals; whoever claims it hears the rest of that touch, and whoever also swallows it ends the
 * round. Layers can instead hear what the round has left over. Handlers may leave, join or open
 * others inside their own calls. Most tests move finger 0 and compare the shared record, which is
 * emptied each time it is taken.
 */
#include "engine/scene/Touch.h"

#include "tests/engine/scene/OnStage.h"

#include <SDL.h>

namespace engine {
namespace {

class Touches : public OnStage {
protected:
	// claims is the handler's answer to a press, swallow whether a claimed press stops there.
	// Entering is recorded too, so takeHeard clears the record at the end; when this is called
	// inside a callback, that also drops what was heard just before.
	Ref<Recorder<>> addHandler(const char* name, int priority, bool claims = true, bool swallow = true)
	{
		const auto node = record(name);
		node->claims = claims;
		scene->addChild(node);
		node->listenToTouches(priority, swallow);
		takeHeard();
		return node;
	}
	// Returns everything heard since the record was last taken, not only the answer to this press.
	// Tests therefore call release even where they expect nothing, to end the touch and empty the
	// record.
	std::string press(Point at = {10, 10})
	{
		stage->press(0, at);
		return takeHeard();
	}
	std::string move(Point at)
	{
		stage->move(0, at);
		return takeHeard();
	}
	std::string release(Point at = {10, 10})
	{
		stage->release(0, at);
		return takeHeard();
	}
};

TEST_F(Touches, AsksByPriorityAndTheLatestFirst)
{
	const auto first = addHandler("1", -128), second = addHandler("2", -128), page = addHandler("page", 0);
	// Claims without swallowing, so it hears the whole touch while the round goes on to the next
	// handler.
	const auto effect = addHandler("effect", -10000, true, false);
	first->setZOrder(100); // where it is drawn doesn't matter
	EXPECT_EQ(press(), "effect:began 2:began");
	EXPECT_EQ(move({11, 10}), "effect:moved 2:moved");
	EXPECT_EQ(release(), "effect:ended 2:ended");

	second->claims = false;
	EXPECT_EQ(press(), "effect:began 2:began 1:began");
	EXPECT_EQ(release(), "effect:ended 1:ended");

	second->claims = true;
	first->listenToTouches(-128); // counts as new
	EXPECT_EQ(press(), "effect:began 1:began");
	release();
	first->setTouchHandlerPriority(-127); // keeps its age
	EXPECT_EQ(press(), "effect:began 2:began");
	release();
	// Back at -128 it still counts as newer than second and goes first again: a change of priority
	// leaves the age alone, listening anew doesn't.
	first->setTouchHandlerPriority(-128);
	EXPECT_EQ(press(), "effect:began 1:began");
	release();

	first->setTouchHandlerSwallow(false);
	second->stopListeningToTouches();
	second->stopListeningToTouches();
	EXPECT_EQ(press(), "effect:began 1:began page:began");
	release();
}

TEST_F(Touches, ANodeRegistersBeforeItsChildrenWhenItEnters)
{
	const auto group = record("group"), table = record("table"), row = record("row");
	// Off stage no handler is registered yet. That comes with entering, parents first, so row is
	// the latest and is asked first, whatever the order here. None of them claims, so the press
	// reaches all three.
	for (const auto& node : {row, table, group}) // built from the inside, before they are shown
		node->listenToTouches(0);
	table->addChild(row);
	group->addChild(table);
	EXPECT_EQ(press(), "");
	release();
	scene->addChild(group);
	takeHeard();
	EXPECT_EQ(press(), "row:began table:began group:began");
	release();
	group->removeFromParent();
	scene->addChild(group);
	takeHeard();
	EXPECT_EQ(press(), "") << "leaving ends a registration";
	release();
}

TEST_F(Touches, BelongToThoseWhoTookTheStart)
{
	const auto below = addHandler("below", 0);
	const auto button = addHandler("button", -1, true, false);
	button->onTouch = [&] { addHandler("popup", 5); }; // it would come later in this very round
	// The button was asked first, but addHandler in its callback emptied the record, so its line
	// is missing here.
	EXPECT_EQ(press(), "below:began");
	button->onTouch = nullptr;
	// Leaves in the middle of a move, which below must still get. The next move falls into the
	// same frame, is held back, and then reaches only below.
	button->onMove = [&] { button->removeFromParent(); };
	EXPECT_EQ(move({20, 20}), "button:moved button:exit below:moved");
	EXPECT_EQ(move({30, 20}), "");
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "below:moved");
	EXPECT_EQ(release(), "below:ended");
}

TEST_F(Touches, AHandlerMayLeaveWithAllAroundInItsOwnCall)
{
	const auto popup = addHandler("popup", -128), page = addHandler("page", 0);
	const auto button = record("button");
	button->claims = true;
	button->listenToTouches(-129);
	popup->addChild(button);
	takeHeard();
	// The press counts as taken although its taker is gone: page isn't asked this time, and the
	// release finds nobody.
	button->onTouch = [&] { popup->removeFromParent(); };
	EXPECT_EQ(press(), "button:began popup:exit button:exit") << "it has taken the press all the same";
	EXPECT_EQ(release(), "");
	EXPECT_EQ(press(), "page:began");
	EXPECT_EQ(release(), "page:ended");
}

TEST_F(Touches, MovesComeOnceAFrame)
{
	const auto node = addHandler("a", 0);
	press();
	EXPECT_EQ(move({20, 0}), "a:moved");
	EXPECT_EQ(move({30, 0}), "");
	EXPECT_EQ(move({40, 0}), "");
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "a:moved");
	// The move held back before has used up this frame's turn, so this one waits as well, and the
	// release drops it.
	EXPECT_EQ(move({50, 0}), "");
	EXPECT_EQ(release({50, 0}), "a:ended");
}

TEST_F(Touches, KnowTheirPlacesInAnySpace)
{
	const Ref<Node> node = Node::create();
	node->setPosition(100, 0);
	node->setScale(2);
	Touch touch(0, {110, 10});
	touch.moveTo({120, 20});
	touch.moveTo({140, 20});
	// (140 - 100) / 2 = 20 and 20 / 2 = 10. The delta is taken from the place just before, 140 -
	// 120 = 20, not from the start.
	EXPECT_EQ(touch.getLocationIn(node), Point(20, 10));
	EXPECT_EQ(touch.getDelta(), Point(20, 0));
}

TEST_F(Touches, OneFingerUntilTwoAreAsked)
{
	const auto node = addHandler("a", 0);
	press();
	stage->press(1, {5, 5});
	stage->release(1, {5, 5});
	EXPECT_EQ(takeHeard(), "");
	stage->setMostTouches(2);
	stage->press(1, {5, 5});
	stage->release(1, {5, 5});
	EXPECT_EQ(takeHeard(), "a:began a:ended");
	stage->cancelTouches();
	EXPECT_EQ(takeHeard(), "a:cancelled");
	EXPECT_EQ(release(), "");
	stage->setMostTouches(1);
}

TEST_F(Touches, ADoubleTapIsNotForWhatItsFirstHalfOpenedOrUncovered)
{
	constexpr Point beside{20, 15}, elsewhere{200, 10};
	stage->guardDoubleTaps(true);
	const auto ring = addHandler("ring", -10000, true, false);
	const auto page = addHandler("page", 0);
	// Runs a frame before the press as well as before the release, so a change made just before
	// the tap is a frame old when the finger comes down.
	const auto tap = [&](Point at) {
		stage->runFrame();
		stage->press(0, at);
		stage->runFrame();
		stage->release(0, at);
		return takeHeard();
	};
	const std::string toPage = "ring:began page:began ring:ended page:ended";
	const std::string toPopup = "ring:began popup:began ring:ended popup:ended";

	for (const bool opens : {true, false}) {
		SCOPED_TRACE(opens ? "opens" : "closes");
		Ref<Recorder<>> popup = opens ? nullptr : addHandler("popup", -128);
		stage->runFrame(1);
		EXPECT_EQ(tap({10, 10}), opens ? toPage : toPopup);
		if (opens)
			popup = addHandler("popup", -128);
		else
			popup->removeFromParent();
		const std::string& after = opens ? toPopup : toPage;
		// Searched and not compared, because a popup that was closed has left its exit in the
		// record. beside is about 11 away from the first tap and is held off; elsewhere is 190
		// away and gets through.
		EXPECT_EQ(tap(beside).find(opens ? "popup" : "page"), std::string::npos);
		EXPECT_EQ(tap(elsewhere), after);
		stage->runFrame(1);
		EXPECT_EQ(tap({10, 10}), after);
		EXPECT_EQ(tap({10, 10}), after); // nothing has changed: each tap counts
		popup->removeFromParent();
	}

	page->onTouch = [&] { addHandler("popup", -128); };
	tap({10, 10});
	EXPECT_EQ(tap(beside), "ring:began ring:ended") << "opened by the press already";
	page->onTouch = nullptr;
	tap(elsewhere);
	addHandler("second popup", -128);
	stage->runFrame(1);
	// Unlike tap, press runs no frame of its own. The long second therefore counts as the time in
	// which the popup was built, and the guard still holds.
	EXPECT_EQ(press(elsewhere), "ring:began") << "the finger came down while the popup was built";
	stage->guardDoubleTaps(false);
}

// Writes capitals for touchesBegan and its kin, so the record shows whether a touch came as a
// leftover or, in small letters, in the round of handlers.
class TouchLayer : public Recorder<Layer> {
public:
	using Recorder<Layer>::Recorder;
	void touchesBegan(Touch&) override { hear(name, "BEGAN"); }
	void touchesMoved(Touch&) override { hear(name, "MOVED"); }
	void touchesEnded(Touch&) override { hear(name, "ENDED"); }
	void touchesCancelled(Touch&) override { hear(name, "CANCELLED"); }
	void keyBackClicked() override
	{
		hear(name, "back");
		if (onBack)
			onBack();
	}
	std::function<void()> onBack;
};

Ref<TouchLayer> makeLayer(const char* name)
{
	return new TouchLayer(name);
}

TEST_F(Touches, LayersHearTheRestOrTakePartInTheRound)
{
	const auto field = makeLayer("field");
	// Without the one-by-one switch the layer stands outside the round and comes after a handler
	// even as late as 500.
	field->setTouchEnabled(true);
	scene->addChild(field);
	const auto button = addHandler("button", 500);
	EXPECT_EQ(press(), "button:began");
	EXPECT_EQ(release(), "button:ended");
	button->claims = false;
	EXPECT_EQ(press(), "button:began field:BEGAN");
	EXPECT_EQ(move({1, 1}), "field:MOVED");
	EXPECT_EQ(release(), "field:ENDED");

	field->setTouchOneByOne(true);
	field->claims = true;
	EXPECT_EQ(press(), "field:began");
	EXPECT_EQ(release(), "field:ended");
	field->removeFromParent();
	scene->addChild(field); // the switch is still on
	takeHeard();
	EXPECT_EQ(press(), "field:began");
	field->setTouchEnabled(false);
	EXPECT_EQ(release(), "") << "switched off, the rest is dropped";
}

TEST_F(Touches, TheBackKeyReachesAllTheLongestListeningFirst)
{
	const auto list = makeLayer("list"), popup = makeLayer("popup"), off = makeLayer("off"), late = makeLayer("late");
	popup->setBackKeyEnabled(true); // off stage: counts from entering
	scene->addChild(list);
	list->setBackKeyEnabled(true);
	scene->addChild(popup);
	scene->addChild(off);
	scene->addChild(late);
	off->setBackKeyEnabled(true);
	off->setBackKeyEnabled(false);
	takeHeard();
	// late joins while the key is going round and must wait for the next one, so that one key
	// can't reach what it has just opened.
	list->onBack = [&] { late->setBackKeyEnabled(true); };
	popup->onBack = [&] { popup->removeFromParent(); };
	stage->pressBackKey();
	EXPECT_EQ(takeHeard(), "list:back popup:back popup:exit");
	stage->pressKey(SDLK_ESCAPE);
	EXPECT_EQ(takeHeard(), "list:back late:back");
	stage->pressKey(SDLK_a);
	EXPECT_EQ(takeHeard(), "");
}

TEST_F(Touches, TheBackKeyEndsATouchThatIsHeld)
{
	const auto button = addHandler("button", 0);
	press();
	stage->pressBackKey();
	EXPECT_EQ(takeHeard(), "button:cancelled");
	EXPECT_EQ(release(), "");
}

TEST_F(Touches, OneBackKeyClosesThePopupAndNotTheListBelow)
{
	const auto list = makeLayer("list"), popup = makeLayer("popup");
	for (const auto& layer : {list, popup}) {
		layer->setBackKeyEnabled(true);
		scene->addChild(layer);
	}
	// Works because list is asked first, while popup is still up. In the other order popup would
	// be gone by then and one key would close both.
	list->onBack = [&] {
		if (!popup->isOnStage())
			list->removeFromParent();
	};
	popup->onBack = [&] { popup->removeFromParent(); };
	stage->pressBackKey();
	EXPECT_FALSE(popup->isOnStage());
	EXPECT_TRUE(list->isOnStage());
	stage->pressBackKey();
	EXPECT_FALSE(list->isOnStage());
}

TEST_F(Touches, AnOpenTextEntryComesFirst)
{
	const auto layer = makeLayer("layer");
	layer->setBackKeyEnabled(true);
	scene->addChild(layer);
	const auto button = addHandler("button", -10000);

	bool takes = true;
	std::string typed;
	stage->onPress = [&](Point) { return takes; };
	stage->onText = [&](const TextInput& input) {
		typed += input.kind == TextInput::Kind::key ? "<" + std::to_string(input.key) + ">" : std::string(input.text);
		return takes;
	};
	// Once the press is taken by the text entry, the move and the release of that touch must not
	// reach the button either.
	EXPECT_EQ(press() + move({1, 1}) + release(), "");
	stage->type("焔政");
	stage->pressBackKey();
	// The back key arrives here as SDL's escape key, 27, and being taken it doesn't get to the
	// layer.
	EXPECT_EQ(typed, "焔政<27>");
	EXPECT_EQ(takeHeard(), "");

	takes = false;
	stage->pressBackKey();
	EXPECT_EQ(press(), "layer:back button:began");
	release();
	// Both callbacks refer to locals of this test, while the stage belongs to the fixture and
	// outlives them.
	stage->onPress = nullptr;
	stage->onText = nullptr;
}

TEST_F(Touches, TheMouseGoesTheSameRoad)
{
	const auto node = addHandler("a", 0);
	const auto layer = makeLayer("layer");
	layer->setBackKeyEnabled(true);
	scene->addChild(layer);
	takeHeard();

	Point pressed;
	// Stores the place, then answers false, so the press goes on to the nodes.
	stage->onPress = [&](Point at) { return pressed = at, false; };
	const Point pixel = stage->getScreen().toPixel({200, 300});
	const auto push = [&](Uint32 type, Uint8 button, float dx) {
		SDL_Event event{};
		event.type = type;
		if (type == SDL_MOUSEMOTION) {
			event.motion.x = int(pixel.x + dx);
			event.motion.y = int(pixel.y);
		} else {
			event.button.button = button;
			event.button.x = int(pixel.x + dx);
			event.button.y = int(pixel.y);
		}
		SDL_PushEvent(&event);
	};
	push(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, 0);
	push(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 0);
	push(SDL_MOUSEMOTION, 0, 3);
	// A second motion in the same frame is held back and then dropped by the release, so just one
	// move is heard.
	push(SDL_MOUSEMOTION, 0, 6);
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "a:began a:moved");
	// The event carries whole pixels, so a fraction of the place is lost on the way.
	EXPECT_LT(pressed.getDistance({200, 300}), 1.5f);
	push(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 6);
	push(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_X1, 0);
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "a:ended layer:back");
	stage->onPress = nullptr;
}

} // namespace
} // namespace engine
