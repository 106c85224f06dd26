// One step of a script. It is no action of the engine and has no node: its owner calls `update` in every frame until it
// is done. A step starts inside its first `update`, and does that frame's work too.
#pragma once

#include "util/Game.h"

class ActionBase : public Object {
public:
	virtual void update(float)
	{
		if (!std::exchange(isStarted_, true))
			start();
	}
	/// Back to before its start.
	virtual void initialize() { isStarted_ = isDone_ = false; }
	bool isDone() const { return isDone_; }
	/// For whoever a step waits for.
	void done() { isDone_ = true; }

protected:
	virtual void start() {}

private:
	bool isStarted_ = false, isDone_ = false;
};

using ActionList = std::vector<Ref<ActionBase>>;

/// Appends a new step.
template <class Step, class... Args>
void addStep(ActionList& actions, Args&&... args)
{
	actions.emplace_back(new Step(std::forward<Args>(args)...));
}
