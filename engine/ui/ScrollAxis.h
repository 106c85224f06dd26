// How a content moves along one direction under a finger: it follows, glides on, slows down, and comes back from beyond
// its ends. What scroll views and tables share.
#pragma once

#include <algorithm>

namespace engine {

class ScrollAxis {
public:
	/// Points along the direction that turn a press into a drag.
	static constexpr float dragStart = 10;
	/// Points for a step of the mouse wheel.
	static constexpr float wheelStep = 100;

	/// Where the content may rest.
	struct Range {
		float least = 0, most = 0;
		bool bounces = false; // may be drawn beyond, and comes back

		bool isEmpty() const { return most <= least; }
		float clamp(float at) const { return std::clamp(at, least, std::max(least, most)); }
	};

	/// A finger comes down; whatever moved stops.
	void hold();
	/// The finger moves it; answers where it lies then.
	float drag(float at, float by, const Range& range);
	void letGo(float at, const Range& range);
	/// To a goal within the time, slowing down.
	void slide(float from, float goal, float seconds);
	/// A step further with the wheel; several turns add up.
	void turn(float at, float by, const Range& range);
	void stop();

	/// Moves on as time passes; answers where it lies then.
	float advance(float at, float seconds, const Range& range);

	bool isHeld() const { return state_ == State::held; }
	bool isMoving() const { return state_ == State::gliding || state_ == State::sliding; }

private:
	enum class State { resting, held, gliding, sliding };

	State state_ = State::resting;
	float speed_ = 0;   // points a second
	float dragged_ = 0; // since the last frame
	float from_ = 0, goal_ = 0, slid_ = 0, slideSeconds_ = 0;
};

} // namespace engine
