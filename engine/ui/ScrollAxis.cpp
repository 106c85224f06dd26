#include "engine/ui/ScrollAxis.h"

#include <cmath>

namespace engine {
namespace {

constexpr float framesASecond = 30;
constexpr float resistance = 0.5f;    // of a content that is drawn beyond its end
constexpr float newest = 0.6f;        // how much the last frame counts for the speed of a finger
constexpr float friction = 2.5f;      // a glide loses this share of its speed in a second, and ever less
constexpr float slowest = 20;         // points a second; below it a glide has ended
constexpr float leastFlick = 80;      // a finger that is slower lets go of a content at rest
constexpr float spring = 14;          // how hard the ends pull back
constexpr float wheelSeconds = 0.15f; // a turn of the wheel moves smoothly too

} // namespace

void ScrollAxis::hold()
{
	state_ = State::held;
	speed_ = dragged_ = 0;
}

float ScrollAxis::drag(float at, float by, const Range& range)
{
	float to = at + by;
	const float end = range.clamp(to);
	if (!range.bounces) {
		to = end;
	} else if (to != end && (by > 0) == (to > end)) {
		const float free = by > 0 ? std::max(end - at, 0.f) : std::min(end - at, 0.f);
		to = at + free + (by - free) * resistance;
	}
	dragged_ += to - at;
	return to;
}

void ScrollAxis::letGo(float at, const Range& range)
{
	if (state_ != State::held)
		return;
	if (dragged_ != 0)
		speed_ += (dragged_ * framesASecond - speed_) * newest;
	if (std::abs(speed_) < leastFlick)
		speed_ = 0;
	const bool comesBack = range.bounces && at != range.clamp(at);
	state_ = speed_ != 0 || comesBack ? State::gliding : State::resting;
}

void ScrollAxis::slide(float from, float goal, float seconds)
{
	state_ = State::sliding;
	from_ = from;
	goal_ = goal;
	slid_ = 0;
	slideSeconds_ = seconds;
}

void ScrollAxis::turn(float at, float by, const Range& range)
{
	if (state_ != State::held)
		slide(at, range.clamp((state_ == State::sliding ? goal_ : at) + by), wheelSeconds);
}

void ScrollAxis::stop()
{
	state_ = State::resting;
	speed_ = 0;
}

float ScrollAxis::advance(float at, float seconds, const Range& range)
{
	if (seconds <= 0)
		return at;
	switch (state_) {
	case State::resting:
		return at;

	case State::held:
		speed_ += (dragged_ / seconds - speed_) * newest;
		dragged_ = 0;
		return at;

	case State::sliding: {
		slid_ += seconds;
		if (slid_ >= slideSeconds_) {
			stop();
			return goal_;
		}
		const float left = 1 - slid_ / slideSeconds_;
		return goal_ + (from_ - goal_) * left * left * left;
	}

	case State::gliding:
		if (const float end = range.clamp(at); at != end && range.bounces) {
			// A damped spring that doesn't swing.
			const float beyond = at - end, pull = speed_ + spring * beyond, fade = std::exp(-spring * seconds);
			const float rest = (beyond + pull * seconds) * fade;
			speed_ = (speed_ - spring * pull * seconds) * fade;
			if (std::abs(rest) > 0.5f && (rest > 0) == (beyond > 0))
				return end + rest;
			stop();
			return end;
		}
		const float slower = speed_ * std::exp(-friction * seconds);
		float to = at + (speed_ - slower) / friction;
		speed_ = slower;
		if (const float end = range.clamp(to); end != to && !range.bounces) {
			to = end;
			speed_ = 0;
		}
		if (std::abs(speed_) < slowest && to == range.clamp(to))
			stop();
		return to;
	}
	return at;
}

} // namespace engine
