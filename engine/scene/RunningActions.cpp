/*
 * Steps the actions of each node and keeps a list of the nodes that have some. `run` enters a
 * node's object in that list, `stepAll` walks it once a frame, and objects left without actions
 * drop out after the walk. An advancing action may start or stop others, so stopped ones leave
 * empty places until the step has ended.
 */
#include "engine/scene/RunningActions.h"

#include "engine/scene/Node.h"
#include "engine/scene/Scheduler.h"

namespace engine {

namespace {
/// Empty places belong to nodes that have gone.
std::vector<RunningActions*>& getAll()
{
	static auto* all = new std::vector<RunningActions*>; // never destroyed: nodes may go after main has returned
	return *all;
}
} // namespace

RunningActions::~RunningActions()
{
	stopAll();
	if (place_ >= 0)
		getAll()[std::size_t(place_)] = nullptr;
}

void RunningActions::run(Ref<Action> action)
{
	if (Node* before = action->getNode())
		before->stopAction(action);
	// Keeps the action out of a step in this same frame; its first advance comes in a later one.
	action->frame_ = Scheduler::get().getFrame();
	action->begin(node_);
	actions_.push_back(std::move(action));
	if (place_ < 0) {
		place_ = int(getAll().size());
		getAll().push_back(this);
	}
}

void RunningActions::stop(Action* action)
{
	if (!action)
		return;
	const auto at = std::find(actions_.begin(), actions_.end(), action);
	if (at == actions_.end())
		return;
	// Out of the list before `leave`, so that a nested `stop` no longer finds it; the local
	// reference keeps it alive.
	const Ref<Action> stopped = std::move(*at);
	*at = nullptr;
	stopped->leave();
	tidy();
}

void RunningActions::stopAll()
{
	for (std::size_t i = 0; i < actions_.size(); ++i)
		if (const Ref<Action> stopped = std::move(actions_[i]))
			stopped->leave();
	tidy();
}

void RunningActions::tidy()
{
	if (!stepping_)
		std::erase(actions_, nullptr);
}

Action* RunningActions::find(int tag) const
{
	for (const Ref<Action>& action : actions_)
		if (action && action->getTag() == tag)
			return action;
	return nullptr;
}

int RunningActions::count() const
{
	return int(std::count_if(actions_.begin(), actions_.end(), [](const Ref<Action>& action) { return bool(action); }));
}

void RunningActions::step(float seconds)
{
	const unsigned frame = Scheduler::get().getFrame();
	bool hasGaps = false;
	stepping_ = true;
	for (std::size_t i = 0, end = actions_.size(); i < end && node_->isActing(); ++i) {
		// A copy, since advancing may stop the action and empty its place; the comparison below
		// then keeps `leave` from running twice.
		const Ref<Action> action = actions_[i];
		if (action && action->frame_ != frame && action->advance(seconds) >= 0 && actions_[i] == action)
			actions_[i] = nullptr, action->leave();
		hasGaps = hasGaps || !actions_[i];
	}
	stepping_ = false;
	if (hasGaps)
		tidy();
}

void RunningActions::stepAll(float seconds)
{
	std::vector<RunningActions*>& all = getAll();
	for (std::size_t i = 0, end = all.size(); i < end; ++i)
		if (RunningActions* actions = all[i]; actions && actions->node_->isActing())
			actions->step(seconds);

	// Closes the gaps in order: A, null, B without actions, C becomes A, C at places 0 and 1. B
	// gets -1, so that its next `run` enters it again.
	std::size_t kept = 0;
	for (RunningActions* actions : all) {
		if (!actions)
			continue;
		if (actions->actions_.empty()) {
			actions->place_ = -1;
			continue;
		}
		actions->place_ = int(kept);
		all[kept++] = actions;
	}
	all.resize(kept);
}

} // namespace engine
