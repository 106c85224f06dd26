// A value that goes to its target in a straight line over a time. One thread changes it; others may read it.
#pragma once

#include <atomic>

namespace ZORV {

class DynamicValue {
public:
	explicit DynamicValue(float value) : target_(value) {}

	float GetValue() const
	{
		const int duration = duration_;
		return duration == 0 ? target_.load() : start_ + (target_ - start_) * float(elapsed_) / float(duration);
	}
	float GetTargetValue() const { return target_; }
	int GetRemainTime() const { return duration_ - elapsed_; }
	/// Is it on its way?
	bool NeedUpdate() const { return updating_; }

	/// From where it is now. A time of 0 or less takes effect at once.
	void SetTarget(float target, int milliseconds)
	{
		start_ = GetValue();
		target_ = target;
		duration_ = milliseconds > 0 ? milliseconds : 0;
		elapsed_ = 0;
		updating_ = milliseconds > 0;
	}

	/// True when it has moved.
	bool Update(int milliseconds)
	{
		if (!updating_)
			return false;
		if (milliseconds < GetRemainTime()) {
			elapsed_ += milliseconds;
		} else {
			elapsed_ = duration_ = 0;
			updating_ = false;
		}
		return true;
	}

private:
	std::atomic<float> start_ = 0, target_;
	std::atomic<int> elapsed_ = 0, duration_ = 0;
	std::atomic<bool> updating_ = false;
};

} // namespace ZORV
