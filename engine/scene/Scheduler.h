// Calls that come with the frames. Nodes use Node::schedule, whose calls rest while the node is off stage; this is for
// plain objects, whose calls always run, across scene changes too.
//
// An interval timer keeps its remainder and calls at most once a frame; whole intervals missed in a long frame are
// dropped. The first call comes after one interval. The key is (target, member): scheduling again never makes a second
// timer. Order in a frame: by priority, then by age. Whatever is scheduled during a frame starts with the next one.
#pragma once

#include "engine/base/Callback.h"

#include <memory>
#include <vector>

namespace engine {

class Node;

class Scheduler {
public:
	static Scheduler& get();

	/// Interval 0 means every frame. Scheduling again keeps the beat and takes the new interval.
	void every(Callback<float> tick, float interval = 0, int priority = 0);
	/// At the earliest in the next frame. Scheduling it again starts the delay anew.
	void once(Callback<float> call, float delay);
	/// Every frame, after the actions and before drawing: for what follows the nodes, such as armatures.
	void everyLate(Callback<float> tick);
	/// Harmless when it doesn't run, and allowed inside the call itself.
	void stop(const Callback<float>& call);
	void stopAll(const Object* target);
	bool isScheduled(const Callback<float>& call) const;

	/// Holds back and lets go on all calls that a target has now.
	void pause(const Object* target);
	void goOn(const Object* target);

	// --- for the stage -----------------------------------------------------------------------------------------------

	/// Begins a frame: what is asked for from now on waits for the next one.
	void startFrame();
	/// Which frame it is. Actions keep the number of the frame in which they were asked for.
	unsigned getFrame() const { return frame_; }
	/// Runs everything that is due. Begins the frame when nobody did.
	void run(float seconds);
	void runLate(float seconds);

private:
	friend class Node;

	struct Wish {
		Node* node = nullptr; // whose stage time counts; null = always
		float interval = 0;
		int priority = 0;
		bool once = false, late = false;
	};
	struct Timer;
	using Timers = std::vector<std::unique_ptr<Timer>>;

	Scheduler();
	~Scheduler();
	void add(Callback<float> call, const Wish& wish);
	void stop(const Callback<float>& call, const Node* node);
	/// The node's own ones.
	void forget(Node* node);
	void run(Timers& timers, float seconds);
	template <class Test>
	void end(Test test);

	Timers timers_, lateTimers_;
	unsigned frame_ = 0;
	bool frameStarted_ = false, unsorted_ = false, hasEnded_ = false;
	int runs_ = 0; // under way
};

} // namespace engine
