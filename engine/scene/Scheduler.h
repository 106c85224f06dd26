// Calls that come with the frames. Nodes use Node::schedule, whose calls rest while the node is off stage; this is for
// plain objects, whose calls always run, across scene changes too.
//
// An interval timer keeps its remainder and calls at most once a frame; whole intervals missed in a long frame are
// dropped. The first call comes after one interval. The key is (target, member): scheduling again never makes a second
// timer. Order in a frame: by priority, then by age.
#pragma once

#include "engine/base/Callback.h"

#include <memory>

namespace engine {

class Node;

class Scheduler {
public:
	static Scheduler& get();

	/// Interval 0 means every frame.
	void every(Callback<float> tick, float interval = 0, int priority = 0);
	/// At the earliest in the next frame.
	void once(Callback<float> call, float delay);
	void stop(const Callback<float>& call);
	void stopAll(const Object* target);
	bool isScheduled(const Callback<float>& call) const;

	/// Holds back and lets go on all calls of a target.
	void pause(const Object* target);
	void goOn(const Object* target);

	/// Runs everything that is due. Called once a frame by the stage.
	void run(float seconds);

	~Scheduler();

private:
	Scheduler();
	struct Timers;
	std::unique_ptr<Timers> timers_;
};

} // namespace engine
