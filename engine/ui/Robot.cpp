/*
 * Drives a stage by input and frames: the input methods run a frame after each step, so that the
 * stage has dealt with it before they return. Time is the stage's own, read from getSeconds.
 * Tapping by name goes through find, and from there on only a point in the world counts.
 */
#include "engine/ui/Robot.h"

#include "engine/scene/Layer.h"
#include "engine/ui/LayoutGroup.h"

#include <cstdlib>

namespace engine {

namespace {

constexpr int returnKey = '\r';

// Unlike isOpenAt this doesn't look at clipping, so a widget that is scrolled out of view still
// counts as shown.
bool isShown(const Node* node)
{
	for (; node; node = node->getParent()) {
		const auto* widget = as<const Widget>(node);
		if (!node->isVisible() || (widget && !widget->isEnabled()))
			return false;
	}
	return true;
}

} // namespace

// Relies on own_ being declared before stage_: the stage must be open before Stage::get is called.
// When one was open already, own_ stays null and the robot leaves that stage open at its end.
Robot::Robot() : own_(Stage::isOpen() ? nullptr : Stage::open(Stage::hidden())), stage_(Stage::get()) {}

Robot::Robot(Stage& stage) : stage_(stage) {}

Robot::~Robot() = default;

void Robot::show(Ref<Scene> scene)
{
	stage_.replaceScene(std::move(scene));
	frames(2); // the second one draws what the first has started
}

void Robot::show(Ref<Node> node)
{
	const Ref<Scene> scene = Scene::create();
	scene->addChild(std::move(node));
	show(scene);
}

void Robot::seconds(double seconds)
{
	// Runs whole frames, so it can go a little past the time; zero or less runs none.
	for (const double end = stage_.getSeconds() + seconds; stage_.getSeconds() < end;)
		frames();
}

bool Robot::until(const std::function<bool()>& test, double mostSeconds)
{
	// Tests before the first frame and after each one, the last included, so a test that comes
	// true just as time runs out still succeeds.
	for (const double end = stage_.getSeconds() + mostSeconds; !test(); frames())
		if (stage_.getSeconds() >= end)
			return false;
	return true;
}

Widget* Robot::find(std::string_view name) const
{
	// Trees in drawing order; one that lies in another comes after it, and is drawn above it.
	std::vector<Widget*> roots;
	if (const Scene* scene = stage_.getRunningScene())
		for (const Ref<Node>& node : scene->getAllBelow())
			if (auto* widget = as<Widget>(node); widget && !is<Widget>(widget->getParent()))
				roots.push_back(widget);
	// Hidden or disabled namesakes are passed over, so they don't stand in the way of a shown one
	// further down.
	for (auto root = roots.rbegin(); root != roots.rend(); ++root)
		for (Widget* widget : (*root)->getAllByName(name))
			if (isShown(widget))
				return widget;
	return nullptr;
}

bool Robot::tap(std::string_view name)
{
	const Widget* widget = find(name);
	if (!widget)
		return false;
	// Only the place is passed on, so something that lies above the widget there can take the
	// touch.
	tap(widget->toWorld(widget->getOwnRect().getCenter()));
	return true;
}

void Robot::tap(Point world)
{
	stage_.press(0, world);
	frames();
	stage_.release(0, world);
	frames();
}

void Robot::drag(Point from, Point to, int frameCount)
{
	stage_.press(0, from);
	frames();
	for (int i = 1; i <= frameCount; ++i) {
		// From x 0 to 100 in 5 frames it moves to 20, 40, 60, 80 and 100, so it has reached the
		// end before the release. A count of 0 gives no moves at all.
		stage_.move(0, from + (to - from) * (float(i) / float(frameCount)));
		frames();
	}
	stage_.release(0, to);
	frames();
}

void Robot::type(std::string_view text)
{
	stage_.type(text);
	frames();
}

void Robot::pressReturn()
{
	stage_.pressKey(returnKey);
	frames();
}

void Robot::back()
{
	stage_.pressBackKey();
	frames();
}

bool Robot::save(std::string_view path)
{
	return stage_.capture().savePng(path);
}

} // namespace engine
