/*
 * Wraps one `std::thread`, or starts none while a step is set.
 */
#include "sound/runtime/Thread.h"

#include <chrono>
#include <system_error>

namespace ZORV {

namespace {
void (*stepByHand)() = nullptr;
}

int Thread::Create(const CreateParam& param)
{
	if (!param.function)
		return -1;
	// Answers success without a thread, so `IsActive` stays 0 and `Join` has nothing to wait for.
	if (stepByHand)
		return 0;
	try {
		thread_ = std::thread(param.function, param.value);
	} catch (const std::system_error&) {
		return -1;
	}
	return 0;
}

void Thread::Join()
{
	// Joining a thread that never started would throw.
	if (thread_.joinable())
		thread_.join();
}

void Thread::Sleep(int milliseconds)
{
	if (stepByHand)
		stepByHand();
	else
		std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

void Thread::setStep(void (*step)())
{
	stepByHand = step;
}

} // namespace ZORV
