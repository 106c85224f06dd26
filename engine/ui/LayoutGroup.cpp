#include "engine/ui/LayoutGroup.h"

#include "engine/base/Log.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TouchRounds.h"
#include "engine/ui/OpenAt.h"
#include "engine/ui/Scroller.h"

namespace engine {

namespace {

/// A running touch that something in a group has taken.
struct Hold {
	Weak<LayoutGroup> group;
	int touch;
	Weak<Node> holder;
	bool watched = true; // by the scrollers around the holder
	Point at;
};

/// Of all groups: a scroller takes touches over from groups that it doesn't know. There are as many as fingers.
std::vector<Hold>& getHolds()
{
	static auto* holds = new std::vector<Hold>;
	return *holds;
}

Hold* findHold(const LayoutGroup* group, const Touch& touch)
{
	for (Hold& hold : getHolds())
		if (hold.touch == touch.getId() && hold.group.get() == group)
			return &hold;
	return nullptr;
}

void forgetHold(const LayoutGroup* group, const Touch& touch)
{
	std::erase_if(getHolds(), [&](const Hold& hold) {
		return !hold.group || (hold.touch == touch.getId() && hold.group.get() == group);
	});
}

bool isBelow(const Node* node, const Node* above)
{
	while (node && node != above)
		node = node->getParent();
	return node != nullptr;
}

/// "pnl_menu/btn_message": the widget with those around it, as far as they have names.
std::string getPath(const Widget* widget)
{
	std::string path = widget->getName();
	while ((widget = as<const Widget>(widget->getParent())))
		if (!widget->getName().empty())
			path = widget->getName() + "/" + path;
	return path;
}

/// Tells the scrollers around the one that holds the touch, until one of them takes it over. False if one did.
bool tellWatchers(const LayoutGroup* group, Touch& touch, TouchPhase phase)
{
	const Hold* hold = findHold(group, touch);
	std::vector<Ref<Node>> around;
	if (hold && hold->watched && hold->holder)
		for (Node* node = hold->holder->getParent(); node; node = node->getParent())
			if (dynamic_cast<Scroller*>(node))
				around.emplace_back(node);
	for (const Ref<Node>& scroller : around) {
		dynamic_cast<Scroller&>(*scroller).watchTouch(touch, phase);
		hold = findHold(group, touch);
		if (!hold || !hold->watched)
			return false;
	}
	return true;
}

} // namespace

Ref<LayoutGroup> LayoutGroup::create()
{
	return make<LayoutGroup>();
}

LayoutGroup::LayoutGroup() = default;

bool LayoutGroup::init()
{
	root_ = Widget::create();
	root_->setAnchorPoint(0, 0);
	root_->setSize(Stage::isOpen() ? Stage::get().getDesignSize() : Screen::Options().designSize);
	addChild(root_);
	return true;
}

void LayoutGroup::addWidget(Ref<Widget> widget, int z)
{
	if (root_ && widget)
		root_->addChild(std::move(widget), z);
}

Widget* LayoutGroup::getByName(std::string_view name) const
{
	return root_ ? root_->getByName(name) : nullptr;
}

// --- touches ---------------------------------------------------------------------------------------------------------

void LayoutGroup::listen()
{
	if (widgetsTouchable_)
		listenToTouches(touchPriority_, true);
	else
		stopListeningToTouches();
}

void LayoutGroup::setTouchPriority(int priority)
{
	touchPriority_ = priority;
	setTouchHandlerPriority(priority);
}

void LayoutGroup::setTouchEnabled(bool on)
{
	if (std::exchange(widgetsTouchable_, on) != on)
		listen();
}

void LayoutGroup::onEnter()
{
	listen(); // before the children, so that the groups among them are asked first
	Layer::onEnter();
}

void LayoutGroup::onExit()
{
	// A list that replaces its rows under a finger goes on with the touch; whoever else took one over from outside the
	// group would wait for its end.
	std::vector<Hold> left;
	for (const Hold& hold : getHolds())
		if (hold.group.get() == this)
			left.push_back(hold);
	std::erase_if(getHolds(), [this](const Hold& hold) { return !hold.group || hold.group.get() == this; });
	for (const Hold& hold : left) {
		const Ref<Node> holder(hold.holder.get());
		Node* heir = holder;
		while (heir && (isBelow(heir, this) || !dynamic_cast<Scroller*>(heir)))
			heir = heir->getParent();
		if (heir && heir->isOnStage()) {
			TouchRounds::get().handOver(this, heir);
		} else if (holder && !isBelow(holder, this)) {
			const Ref<Touch> touch(new Touch(hold.touch, hold.at));
			holder->touchCancelled(*touch);
		}
	}
	Layer::onExit();
}

bool LayoutGroup::touchBegan(Touch& touch)
{
	const Point at = touch.getLocation();
	if (!widgetsTouchable_ || !isOpenAt(this, at))
		return false;

	const Ref<LayoutGroup> self(this);
	std::vector<Ref<Widget>> under;
	Widget::collectTouchable(*this, getWorldTransform(), at, under);
	for (const Ref<Widget>& widget : under) {
		// One that refused may have changed what lies below it.
		if (!widget->isTouchable() || !isBelow(widget, this) || !widget->isShownAt(at))
			continue;
		if (!TouchRounds::get().mayAsk(touch, widget.get(), [&](Point place) { return widget->isShownAt(place); }))
			return false;
		forgetHold(this, touch);
		getHolds().push_back({this, touch.getId(), widget.get(), true, at});
		if (widget->touchBegan(touch)) {
			LOG_INFO("touch on the widget %s", getPath(widget).c_str());
			tellWatchers(this, touch, TouchPhase::began);
			return true;
		}
		forgetHold(this, touch);
	}
	return false;
}

void LayoutGroup::touchMoved(Touch& touch)
{
	const Ref<LayoutGroup> self(this);
	if (Hold* hold = findHold(this, touch))
		hold->at = touch.getLocation();
	if (!tellWatchers(this, touch, TouchPhase::moved))
		return;
	const Hold* hold = findHold(this, touch);
	if (const Ref<Node> holder(hold ? hold->holder.get() : nullptr); holder && holder->isOnStage() == isOnStage())
		holder->touchMoved(touch);
}

void LayoutGroup::touchEnded(Touch& touch)
{
	const Ref<LayoutGroup> self(this);
	if (!tellWatchers(this, touch, TouchPhase::ended))
		return forgetHold(this, touch);
	const Hold* hold = findHold(this, touch);
	const Ref<Node> holder(hold ? hold->holder.get() : nullptr);
	forgetHold(this, touch);
	if (holder && holder->isOnStage() == isOnStage())
		holder->touchEnded(touch);
}

void LayoutGroup::touchCancelled(Touch& touch)
{
	const Ref<LayoutGroup> self(this);
	tellWatchers(this, touch, TouchPhase::cancelled);
	const Hold* hold = findHold(this, touch);
	const Ref<Node> holder(hold ? hold->holder.get() : nullptr);
	forgetHold(this, touch);
	if (holder && holder->isOnStage() == isOnStage())
		holder->touchCancelled(touch);
}

void LayoutGroup::takeOver(Touch& touch, Node* by)
{
	TouchRounds::get().setDrag(touch);
	for (Hold& hold : getHolds()) {
		if (hold.touch != touch.getId() || !isBelow(hold.holder, by))
			continue;
		const Ref<Node> before(hold.holder.get());
		hold.holder = by;
		hold.watched = false;
		if (before != by)
			before->touchCancelled(touch);
		return; // what the widget did may have changed the list
	}
}

} // namespace engine
