// One thread of the library.
#pragma once

#include <thread>

namespace ZORV {

class Thread {
public:
	struct CreateParam {
		void (*function)(void* value) = nullptr;
		void* value = nullptr;
	};

	/// 0, or -1 without a function or when the system refuses.
	int Create(const CreateParam& param);
	/// 1 from `Create` to `Join`.
	int IsActive() const { return thread_.joinable(); }
	void Join();

	static void Sleep(int milliseconds);

	/// Runs the library by hand: while there is a step no thread starts, and whoever would sleep calls the step
	/// instead, so that what it waits for can happen.
	static void setStep(void (*step)());

private:
	std::thread thread_;
};

} // namespace ZORV
