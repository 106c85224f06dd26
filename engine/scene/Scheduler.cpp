/*
 * Counts down timers and calls them when due, from two lists: the regular ones, sorted by
 * priority, and the late ones in order of adding. `add` fills the lists, `run` and `runLate` walk
 * them. Calls may schedule and stop others in the middle of a walk, so stopping only marks a
 * timer, and sorting and erasing wait until no walk is under way. A timer made in the current
 * frame is passed over until the frame number changes.
 */
#include "engine/scene/Scheduler.h"

#include "engine/scene/Node.h"

namespace engine {

namespace {
/// Sums of frame times may miss a deadline by a rounding error; they shall not miss a frame by it.
constexpr double tolerance = 1e-6;
} // namespace

struct Scheduler::Timer {
	Callback<float> call;
	Wish wish;
	unsigned frame;    // in which it was asked for
	double left;       // until the next call
	double waited = 0; // since the last one
	bool held = false;
	bool ended = false; // goes when nobody walks the list any more

	bool isFor(const Callback<float>& other, const Node* node) const
	{
		return !ended && wish.node == node && call == other;
	}
};

Scheduler& Scheduler::get()
{
	static auto* scheduler = new Scheduler; // never destroyed: nodes may go after main has returned
	return *scheduler;
}

Scheduler::Scheduler() = default;
Scheduler::~Scheduler() = default;

void Scheduler::add(Callback<float> call, const Wish& wish)
{
	if (!call)
		return;
	if (wish.node)
		wish.node->hasTimers_ = true;
	Timers& timers = wish.late ? lateTimers_ : timers_;
	double left = wish.interval, waited = 0;
	for (const std::unique_ptr<Timer>& timer : timers) {
		if (!timer->isFor(call, wish.node))
			continue;
		if (!wish.once && !timer->wish.once) {
			// With 0.25 left of an interval of 1, a new interval of 2 gives 2 + 0.25 - 1 = 1.25,
			// so the 0.75 already waited counts. A shorter interval may give a negative rest,
			// which makes the timer due at its next turn.
			left += timer->left - timer->wish.interval; // keeps the beat
			waited = timer->waited;
			if (wish.priority == timer->wish.priority) {
				timer->wish.interval = wish.interval;
				timer->left = left;
				return;
			}
		}
		// A new priority needs another place in the order, and a one-off starts afresh, so the old
		// timer ends and a new one is added.
		timer->ended = hasEnded_ = true;
	}
	if (!wish.late && !timers.empty() && wish.priority < timers.back()->wish.priority)
		unsorted_ = true;
	timers.push_back(std::make_unique<Timer>(Timer{std::move(call), wish, frame_, left, waited}));
}

void Scheduler::every(Callback<float> tick, float interval, int priority)
{
	add(std::move(tick), {.interval = interval, .priority = priority});
}

void Scheduler::once(Callback<float> call, float delay)
{
	add(std::move(call), {.interval = delay, .once = true});
}

void Scheduler::everyLate(Callback<float> tick)
{
	add(std::move(tick), {.late = true});
}

template <class Test>
void Scheduler::end(Test test)
{
	for (Timers* timers : {&timers_, &lateTimers_})
		for (const std::unique_ptr<Timer>& timer : *timers)
			if (test(*timer))
				timer->ended = hasEnded_ = true;
}

void Scheduler::stop(const Callback<float>& call)
{
	// Null stands for timers without a node, so a node's own timer with the same callback goes on.
	stop(call, nullptr);
}

void Scheduler::stop(const Callback<float>& call, const Node* node)
{
	end([&](const Timer& timer) { return timer.isFor(call, node); });
}

void Scheduler::stopAll(const Object* target)
{
	end([target](const Timer& timer) { return timer.call.getTarget() == target; });
}

void Scheduler::forget(Node* node)
{
	end([node](const Timer& timer) { return timer.wish.node == node; });
	node->hasTimers_ = false;
}

bool Scheduler::isScheduled(const Callback<float>& call) const
{
	for (const Timers* timers : {&timers_, &lateTimers_})
		for (const std::unique_ptr<Timer>& timer : *timers)
			if (!timer->ended && timer->call == call)
				return true;
	return false;
}

void Scheduler::pause(const Object* target)
{
	// A held timer's countdown stands still as well, so it goes on later with what was left.
	for (Timers* timers : {&timers_, &lateTimers_})
		for (const std::unique_ptr<Timer>& timer : *timers)
			timer->held = timer->held || timer->call.getTarget() == target;
}

void Scheduler::goOn(const Object* target)
{
	for (Timers* timers : {&timers_, &lateTimers_})
		for (const std::unique_ptr<Timer>& timer : *timers)
			timer->held = timer->held && timer->call.getTarget() != target;
}

void Scheduler::startFrame()
{
	++frame_;
	frameStarted_ = true;
}

void Scheduler::run(float seconds)
{
	if (!frameStarted_)
		startFrame();
	frameStarted_ = false;
	run(timers_, seconds);
}

void Scheduler::runLate(float seconds)
{
	run(lateTimers_, seconds);
}

void Scheduler::run(Timers& timers, float seconds)
{
	// Sorting inside a nested run would shift the places under the outer walk. The sort is stable,
	// so equal priorities stay in order of age.
	if (runs_ == 0 && std::exchange(unsorted_, false))
		std::stable_sort(timers_.begin(), timers_.end(),
		                 [](const auto& a, const auto& b) { return a->wish.priority < b->wish.priority; });

	++runs_;
	for (std::size_t i = 0, end = timers.size(); i < end; ++i) {
		Timer& timer = *timers[i]; // stays where it is when the list grows
		if (timer.ended || timer.held || timer.frame == frame_ || (timer.wish.node && !timer.wish.node->isOnStage()))
			continue;
		timer.waited += seconds;
		timer.left -= seconds;
		if (timer.left > tolerance)
			continue;

		// A one-off ends before its call, so that the call may schedule itself again: `add` passes
		// over ended timers and makes a new one. An interval of 1 overrun to -2.3 gets 1 - 0.3 =
		// 0.7 left, which keeps the beat and drops the whole intervals missed.
		if (timer.wish.once)
			timer.ended = hasEnded_ = true;
		else if (const double interval = timer.wish.interval; interval > 0)
			timer.left = interval + std::fmod(timer.left, interval);
		else
			timer.left = 0;
		timer.call(float(std::exchange(timer.waited, 0)));
		if (!timer.call) // the target has gone
			timer.ended = hasEnded_ = true;
	}
	if (--runs_ == 0 && std::exchange(hasEnded_, false))
		for (Timers* all : {&timers_, &lateTimers_})
			std::erase_if(*all, [](const std::unique_ptr<Timer>& timer) { return timer->ended; });
}

} // namespace engine
