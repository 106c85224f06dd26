// Actions that move a node's anchor. What else moves it meanwhile adds to the way.
#pragma once

#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "util/Game.h"

// Moves a node's anchor by a given way, adding at each step only the share that has come since the
// last one. At parts 0.25 and then 0.6 it adds 0.25 and 0.35 of the way, so that changes made by
// others in between are kept. `start` sets the share back to 0, without which a second run would
// begin with a jump backwards.
class GQAnchorPointMoveBy : public Action {
public:
	static Ref<Action> create(float seconds, Point by) { return new GQAnchorPointMoveBy(seconds, by); }

	void start() override { gone_ = 0; }
	void progress(float part) override
	{
		getNode()->setAnchorPoint(getNode()->getAnchorPoint() + by_ * (part - std::exchange(gone_, part)));
	}
	Ref<Action> copy() const override { return create(duration_, by_); }
	Ref<Action> reversed() const override { return create(duration_, -by_); }

protected:
	GQAnchorPointMoveBy(float seconds, Point by) : Action(seconds), by_(by) {}

	Point by_;

private:
	float gone_ = 0;
};

class GQAnchorPointMoveTo : public GQAnchorPointMoveBy {
public:
	static Ref<Action> create(float seconds, Point to) { return new GQAnchorPointMoveTo(seconds, to); }

	void start() override
	{
		GQAnchorPointMoveBy::start();
		// The way is known only now, as it depends on where the anchor stands when the action
		// starts: from 0.2 to 0.5 it is 0.3.
		by_ = to_ - getNode()->getAnchorPoint();
	}
	Ref<Action> copy() const override { return create(duration_, to_); }

private:
	GQAnchorPointMoveTo(float seconds, Point to) : GQAnchorPointMoveBy(seconds, {}), to_(to) {}

	const Point to_;
};
