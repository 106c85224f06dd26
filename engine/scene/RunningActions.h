// The actions of one node. All of them are stepped once a frame, while their nodes are on stage.
#pragma once

#include "engine/scene/Action.h"

#include <vector>

namespace engine {

class RunningActions {
public:
	explicit RunningActions(Node* node) : node_(node) {}
	~RunningActions();

	void run(Ref<Action> action);
	void stop(Action* action);
	void stopAll();
	Action* find(int tag) const;
	int count() const;

	/// Those of all nodes, in the order in which the nodes began. Called once a frame by the stage.
	static void stepAll(float seconds);

private:
	void step(float seconds);
	void tidy();

	Node* node_;
	Actions actions_; // a stopped one leaves an empty place until `step` has ended
	bool stepping_ = false;
	int place_ = -1; // among those of all nodes
};

} // namespace engine
