/*
 * Roams by repeating one random act and one pause, then looks for the way home with a narrower set
 * of acts. Targets come from the touch listeners, weighted by what covers them and how often they
 * were tapped. Presses and pauses let time pass through `wait`, which decides whether frames run
 * on while a request is open. Going home first cures the server, then either moves the tutorial on
 * or tries steps until the footer works. One seeded generator makes the choices, so adding or
 * reordering a draw changes what a seed plays.
 */
#include "tour/RandomPlayer.h"

#include "Classes/GameApplication.h"
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Clock.h"
#include "engine/net/Http.h"
#include "engine/scene/TouchRounds.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/OpenAt.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widgets.h"
#include "tour/TutorialSteps.h"

using server::Trouble;

namespace {

constexpr Rect screen{0, 0, 640, 960};

Point getMiddle(const Node& node)
{
	static constexpr Point inARow{200, 40}; // which needn't have a size
	return node.toWorld(is<TableCell>(&node) ? inARow : node.getOwnRect().getCenter());
}

/// What a listener hands its touches to.
void collectTouchable(Node& node, std::vector<Node*>& found)
{
	const auto* const widget = as<Widget>(&node);
	// A hidden or disabled node takes everything below it out of the choice too.
	if (!node.isVisible() || (widget && !widget->isEnabled()))
		return;
	if (widget ? widget->isTouchable() : is<EditBox>(&node) || is<TableCell>(&node))
		found.push_back(&node);
	// Children with a listener of their own are left out here, since `drawTarget` meets them in
	// their own turn; otherwise they would count twice, and with the wrong reach.
	for (const Ref<Node>& child : node.getChildren())
		if (!child->isListeningToTouches())
			collectTouchable(*child, found);
}

bool isInView(const Node& node)
{
	const Point middle = getMiddle(node);
	return screen.contains(middle) && isOpenAt(&node, middle);
}

/// The one around it, if that is in view.
const ScrollView* getScrollView(const Node& node)
{
	const auto* const widget = as<const Widget>(&node);
	const ScrollView* const view = widget ? widget->getScrollView() : nullptr;
	return view && isInView(*view) ? view : nullptr;
}

bool coversScreen(const Node* node)
{
	const auto* const widget = as<const Widget>(node);
	// Two opposite corners of the 640 by 960 screen, each 10 inside the edge, stand for the whole.
	return widget && widget->isHit({10, 10}) && widget->isHit({630, 950});
}

/// "layout/widget".
std::string getFullName(const Node& node)
{
	const auto* const widget = as<const Widget>(&node);
	if (!widget)
		return node.getClassName();
	std::string layout;
	// Climbs through the parent widgets and keeps the last name met, so the outermost named one
	// wins. A widget without named parents gets its own name twice, as in "btn_ok/btn_ok".
	for (const Widget* each = widget; each; each = as<Widget>(each->getParent()))
		if (!each->getName().empty())
			layout = each->getName();
	return layout + "/" + widget->getName();
}

bool isFighting()
{
	const screenBattle* const battle = screenBattle::sharedInstance();
	return battle && battle->getPhase() == screenBattle::BattlePhase::fighting && !battle->isOutcomeShown();
}

} // namespace

// --- roaming ---------------------------------------------------------------------------------------------------------

int RandomPlayer::roam(int mostActs)
{
	static constexpr int lengths[] = {20, 50, 100, 200, 400};
	// With at most 60 acts, a drawn 20 or 50 stays and the longer lengths become 60.
	const int acts = std::min(mostActs, lengths[draw(std::size(lengths))]);
	isGoingHome_ = false;
	// Decided once for the whole roam.
	isServerLate_ = hasBadServer && draw(2);
	for (int i = 0; i < acts; ++i)
		act();
	return acts;
}

void RandomPlayer::act()
{
	if (hasBadServer && draw(60) == 0)
		causeTrouble();
	// Of a hundred acts, about 72 tap a target, 9 tap anywhere, 3 hold, 9 drag, 2 type, 4 press
	// the back key and 1 minimises.
	const int choice = draw(100);
	if (choice < 72) {
		tap(drawTarget());
	} else if (choice < 81) {
		tap({"anywhere", drawPlace()});
	} else if (choice < 84) {
		const Target target = drawTarget();
		press("hold", target, target.place, 25);
	} else if (choice < 93) {
		const Target from = draw(2) ? drawTarget() : Target{"anywhere", drawPlace()};
		const Point to = draw(2) ? drawTarget().place : drawPlace();
		press("drag", from, to, 2 + draw(8));
	} else if (choice < 95) {
		type();
	} else if (choice < 99) {
		pressBackKey();
	} else {
		minimise();
	}
	// Often the next act falls into whatever this one has begun. A fight is worth watching for a while.
	static constexpr int pauses[] = {0, 1, 2, 4, 8, 15, 15, 30, 30, 60};
	wait(pauses[draw(std::size(pauses))] * (isFighting() ? 4 : 1));
}

RandomPlayer::Target RandomPlayer::drawTarget()
{
	std::vector<Node*> nodes;
	std::vector<double> likings;
	double reach = 1; // how likely a touch is to come this far
	for (const auto& [listener, swallows] : TouchRounds::get().getListeners()) {
		std::vector<Node*> touchable;
		collectTouchable(*listener, touchable);
		// A listener that swallows touches but offers nothing to tap shuts off those after it.
		// Groups and tables are excepted, as they may merely be empty.
		const bool isBlocker = swallows && touchable.empty() && !is<LayoutGroup>(listener) && !is<TableView>(listener);
		const bool hasCover = std::erase_if(touchable, coversScreen) > 0;
		for (Node* const node : touchable)
			if (isInView(*node) || (reach == 1 && getScrollView(*node))) {
				nodes.push_back(node);
				// An untouched button weighs 4, and after three taps 1, as much as another
				// untouched widget. Behind one cover each weighs a thousandth of that: unlikely,
				// but not impossible.
				likings.push_back(reach * (is<Button>(node) ? 4 : 1) / (1 + taps_[getFullName(*node)]));
			}
		if (isBlocker || hasCover)
			reach /= 1000;
	}
	if (nodes.empty())
		return {"anywhere", drawPlace()};
	// Held by a reference, because scrolling runs frames in which the game may remove the node.
	const Ref<Node> node(nodes[std::discrete_distribution(likings.begin(), likings.end())(random_)]);
	const std::string name = getFullName(*node);
	++taps_[name];
	scrollTo(*node);
	return {name, getMiddle(*node)};
}

void RandomPlayer::scrollTo(const Node& node)
{
	static constexpr int mostDrags = 6;
	static constexpr float longestDrag = 400;
	// The node may leave the stage or its view may get covered between drags, so everything is
	// asked anew each time. It may still be out of view at the end, and is tapped at its place all
	// the same.
	for (int i = 0; i < mostDrags && node.isOnStage() && !isInView(node) && getScrollView(node); ++i) {
		const Point from = getMiddle(*getScrollView(node)), way = from - getMiddle(node);
		// Drags the node towards the middle of its view, by 400 at most: one that is 1000 away
		// takes a first drag of 400, one that is 150 away a drag of 150.
		press("drag", {"scroll view", from}, from + way * std::min(1.f, longestDrag / way.getDistance({})), 12);
		wait(10);
	}
}

void RandomPlayer::press(const char* how, const Target& from, Point to, int frames)
{
	note(format("%s %s %.0f,%.0f", how, from.name.c_str(), from.place.x, from.place.y));
	Stage& stage = walk_.getStage();
	stage.press(0, from.place);
	for (int i = 1; i <= frames; ++i) {
		// The last move lands exactly on the goal. A tap is the same with one frame and no
		// distance, a hold with 25.
		stage.move(0, from.place + (to - from.place) * (float(i) / float(frames)));
		wait(1);
	}
	if (!isGoingHome_ && draw(50) == 0) // with the finger still down
		pressBackKey();
	stage.release(0, to);
}

void RandomPlayer::pressBackKey()
{
	note("back");
	walk_.getStage().pressBackKey();
}

void RandomPlayer::type()
{
	static constexpr const char* texts[] = {
	    "赤嶺焔政", "a",  "%s%n%d",  "😀🇯🇵",
	    "12345678", "  ", "<b>&\"'", "いろはにほへとちりぬるをわかよたれそつねならむうゐのおくやまけふこえて"};
	// If no field is taking text, he taps an edit box first. Where there is none he types all the
	// same, which the game has to bear.
	if (const EditBox* const box = walk_.find<EditBox>(); box && !walk_.getStage().onText)
		tap({"EditBox", getMiddle(*box)});
	const char* const text = texts[draw(std::size(texts))];
	note(format("type %s", text));
	walk_.getRobot().type(text);
	if (draw(4))
		walk_.getRobot().pressReturn();
}

void RandomPlayer::minimise()
{
	note("minimise");
	walk_.getStage().cancelTouches();
	walk_.getApplication().applicationDidEnterBackground();
	wait(2);
	walk_.getApplication().applicationWillEnterForeground();
}

void RandomPlayer::causeTrouble()
{
	using enum Trouble::Kind;
	// Not `oldVersion`: that popup is meant to have no way out but the store.
	static constexpr Trouble::Kind kinds[] = {cutOff, cutOff,      badStatus, garbage,
	                                          empty,  maintenance, fatal,     dataUpdate};
	// A third of the draws cause one of the listed troubles, with `cutOff` twice as likely as the
	// others. Half refuse a request, and the remaining sixth give the bare success.
	const int choice = draw(3 * std::size(kinds));
	if (choice < std::ssize(kinds))
		walk_.getServer().cause({kinds[choice], draw(4) ? "/protocol/" : "", 1 + draw(2)});
	else if (draw(4))
		walk_.refuseNext("/protocol/");
	else
		walk_.answerNext("/protocol/", R"({"error_code": 0})"); // a success that brings nothing
}

void RandomPlayer::wait(int frames)
{
	for (int i = 0; i < frames; ++i)
		if (isServerLate_ && http::isWorking()) { // the game's time goes on, so his acts fall between request and reply
			walk_.getStage().setDrawing(false);
			walk_.getStage().runFrame();
		} else {
			walk_.frames();
		}
}

// --- the way home ----------------------------------------------------------------------------------------------------

void RandomPlayer::goHome()
{
	static constexpr int mostSteps = 1500; // enough for the longest battle
	// The search ends only when both the steps and the real time are used up, since frames can run
	// much faster than the clock.
	const double realEnd = clock::getSteadySeconds() + Walk::leastRealSeconds;
	isGoingHome_ = true;
	isServerLate_ = false;
	walk_.getServer().cure();
	// In the tutorial the footer can't be the goal, so a changed step counts as arrival.
	if (walk_.getPlayer("pc.is_tutorial") != "0")
		return reachNextTutorialStep();
	for (int step = 0; step < mostSteps || clock::getSteadySeconds() < realEnd; ++step) {
		// Seeing the home page isn't enough: going to another page and back proves that the footer
		// answers. If either trip fails, another step homeward follows.
		if (isHome() && takesFooterTo("btn_busho", FooterPageID::warlordTop) &&
		    takesFooterTo("btn_mypage", FooterPageID::home))
			return;
		stepHomeward();
	}
	walk_.giveUp("a way home");
}

bool RandomPlayer::isHome() const
{
	return walk_.getPageID() == FooterPageID::home && WithFooterScene::getBackKeyEnable() && !walk_.shows("txt_dialog");
}

bool RandomPlayer::takesFooterTo(const char* button, int pageID)
{
	static constexpr int mostFrames = 150;
	const std::vector<Widget*> buttons = walk_.findAll(button);
	if (buttons.empty())
		return false;
	tap({button, getMiddle(*buttons.back())});
	// The page's number alone doesn't count as arrival while the scene is still waiting. Both must
	// hold within 150 frames.
	for (int i = 0; i < mostFrames; ++i, wait(1))
		if (walk_.getPageID() == pageID && !WithFooterScene::isWaiting())
			return true;
	return false;
}

void RandomPlayer::reachNextTutorialStep()
{
	// Who only follows the finger doesn't close what this one may have opened, nor does he know the title.
	const std::string step = walk_.getPlayer("pc.tutorial_id");
	tutorial::followUntil(walk_, [&] {
		// Three times in four he only follows; otherwise one to four homeward steps come first, to
		// close whatever is in the way.
		for (int steps = draw(4) ? 0 : 1 + draw(4); steps > 0; --steps)
			stepHomeward();
		note("follow");
		return walk_.getPlayer("pc.tutorial_id") != step;
	});
}

void RandomPlayer::stepHomeward()
{
	static constexpr const char* onward[] = {"btn_ok",     "btn_yes",  "btn_no",     "btn_close",
	                                         "btn_close2", "btn_skip", "btn_mypage", "btn_next",
	                                         "btn_start",  "btn_back", "btn_back_1"};
	std::vector<Target> buttons;
	// Buttons that lie under something else are left out, as a tap wouldn't reach them.
	for (const Ref<Node>& node : walk_.getNodes())
		if (const auto* const widget = as<Widget>(node);
		    widget && std::ranges::count(onward, widget->getName()) > 0 && isInView(*widget))
			buttons.push_back({widget->getName(), getMiddle(*widget)});
	// Choices 6 to 9 press an onward button if one shows. The rest, including 1 without an edit
	// box, fall back to any target, so that an unknown page can't hold him for good.
	if (const int choice = draw(10); choice == 0)
		pressBackKey();
	else if (choice == 1 && walk_.find<EditBox>())
		type();
	else if (choice == 2)
		tap({"anywhere", drawPlace()});
	else if (choice == 3) // to the top of a list
		press("drag", {"anywhere", {320, 700}}, {320, 200}, 4);
	else
		tap(choice > 5 && !buttons.empty() ? buttons[draw(int(buttons.size()))] : drawTarget());
	wait(isFighting() ? 90 : 10);
}

// --- the diary -------------------------------------------------------------------------------------------------------

void RandomPlayer::note(const std::string& what)
{
	if (!keepsDiary)
		return;
	if (log_) {
		// These lines came after the previous note, so they print below the act that caused them.
		// A line is marked when its text equals a warning's.
		const std::vector<std::string> warnings = log_->getWarnings();
		for (const std::string& line : log_->getLines())
			std::printf("  %c %s\n", std::ranges::count(warnings, line) > 0 ? '!' : ' ', line.c_str());
	}
	// A fresh catcher, so the next note prints only what follows this one.
	log_.emplace();
	std::printf("%s scene %d page %d: %s\n", isGoingHome_ ? "homeward" : "roaming",
	            int(SceneController::sharedController().getTargetScene()), walk_.getPageID(), what.c_str());
	// Without the flush, a crash would swallow the very act that led to it.
	std::fflush(stdout);
}
