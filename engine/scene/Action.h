// What a node does over time. Actions are made by the functions below, joined, and run:
//
//     popup->runAction(sequence(scaleTo(0.15f, 1), call({this, &Popup::onOpened})));
//
// Steps of a sequence follow without a gap: what is left of a frame goes to the next one. A duration of 0 ends in the
// next frame. An action runs on one node; `copy` gives another one.
#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <initializer_list>
#include <vector>

namespace engine {

class Node;

/// The base, from which the game derives actions of its own: they override `start`, `progress` and `copy`.
class Action : public Object {
public:
	explicit Action(float duration = 0) : duration_(duration) {}

	float getDuration() const { return duration_; }
	void setTag(int tag) { tag_ = tag; }
	int getTag() const { return tag_; }
	Node* getNode() const { return node_; }

	/// The node is known now and stands where the action begins.
	virtual void start() {}
	/// From 0 to 1, 1 exactly once, at the end.
	virtual void progress(float) {}
	/// A fresh action of the same kind, or of the opposite one; null when there is none.
	virtual Ref<Action> copy() const = 0;
	virtual Ref<Action> reversed() const { return nullptr; }

	/// The step behind it all: takes the seconds that have passed and answers how many of them were left over, or a
	/// negative number while it still runs. Only actions that hold other actions replace it.
	virtual float advance(float seconds);
	/// Called by whoever runs it. Starting again begins anew.
	virtual void begin(Node* node);
	/// Called when it has ended or is taken off its node; nothing of it happens any more. Actions that hold others pass
	/// both on to them.
	virtual void leave();

protected:
	/// Changes whenever the action begins or leaves. A step may cause either, so whoever holds other actions compares
	/// it before going on to the next one.
	unsigned getRun() const { return run_; }

	float duration_;
	float elapsed_ = 0;
	bool started_ = false;

private:
	friend class RunningActions;

	Node* node_ = nullptr;
	int tag_ = -1;
	unsigned run_ = 0;
	unsigned frame_ = 0; // in which it was asked for
};

using Actions = std::vector<Ref<Action>>;

Ref<Action> wait(float seconds);
/// In the frame in which the step before it ended. The member may take nothing, or the node. It may remove the node,
/// replace the scene or start the next chain.
Ref<Action> call(Callback<Node*> member);
/// The same with an object of the caller's.
Ref<Action> callWith(Callback<Object*> member, Ref<Object> object);

Ref<Action> sequence(Actions steps);
Ref<Action> together(Actions all);
template <class... More>
Ref<Action> sequence(Ref<Action> first, More... more)
{
	return sequence(Actions{std::move(first), std::move(more)...});
}
template <class... More>
Ref<Action> together(Ref<Action> first, More... more)
{
	return together(Actions{std::move(first), std::move(more)...});
}
Ref<Action> repeat(Ref<Action> action, int times);
Ref<Action> repeatForever(Ref<Action> action);

Ref<Action> removeNode(bool cleanUp = true);
Ref<Action> hide();

// These end exactly on the goal.
Ref<Action> moveTo(float seconds, Point to);
Ref<Action> moveBy(float seconds, Point by);
Ref<Action> scaleTo(float seconds, float to);
Ref<Action> scaleTo(float seconds, float x, float y);
Ref<Action> scaleBy(float seconds, float by);
Ref<Action> scaleBy(float seconds, float x, float y);
Ref<Action> rotateBy(float seconds, float degrees);
Ref<Action> tintTo(float seconds, Color to);
/// From the opacity at the start.
Ref<Action> fadeTo(float seconds, int opacity);
Ref<Action> fadeIn(float seconds);
Ref<Action> fadeOut(float seconds);

/// Toggles the visible flag, never the opacity; ends visible.
Ref<Action> blink(float seconds, int count);
/// `count` jumps on the way, each `height` high.
Ref<Action> jumpBy(float seconds, Point by, float height, int count);
/// A smooth curve through the points (cardinal, tension 0).
Ref<Action> curveThrough(float seconds, std::vector<Point> points);

/// t^rate, and t^(1/rate).
Ref<Action> easeIn(Ref<Action> action, float rate);
Ref<Action> easeOut(Ref<Action> action, float rate);
/// Overshoots the goal and comes back.
Ref<Action> easeBackOut(Ref<Action> action);

} // namespace engine
