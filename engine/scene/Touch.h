// One finger on the screen, from its press to its release.
//
// Handlers (Node::listenToTouches) are asked by priority, lower numbers first. One that claims the touch in
// `touchBegan` hears the rest of it; if it also swallows, nobody further is asked. A touch belongs to those who took
// its start: whoever registers later hears nothing of it, and if a claimer leaves the stage the rest is dropped for it.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;

class Touch : public Object {
public:
	explicit Touch(int id, Point world) : id_(id), start_(world), last_(world), now_(world) {}

	/// 0 for the first finger.
	int getId() const { return id_; }

	/// In the world.
	Point getStart() const { return start_; }
	Point getPrevious() const { return last_; }
	Point getLocation() const { return now_; }
	/// Since the last report.
	Point getDelta() const { return now_ - last_; }

	/// In a node's space.
	Point getLocationIn(const Node* node) const;

	void moveTo(Point world) { last_ = now_, now_ = world; }

private:
	int id_;
	Point start_, last_, now_;
};

/// What a widget's full touch callback is told. A release outside the widget is "cancelled".
enum class TouchPhase { began = 0, moved = 1, ended = 2, cancelled = 3 };

} // namespace engine
