// One worker thread for what may take time: the reads of streaming sounds.
#pragma once

#include "sound/runtime/Memory.h"

namespace ZORV {

class IDelegate {
public:
	virtual void Invoke() = 0;

protected:
	~IDelegate() = default;
};

class DelegateManager {
public:
	static constexpr int mostDelegates = 16;

	static int Initialize();
	/// Returns when the worker has ended. What is still queued is dropped.
	static void Release();

	/// The newest runs first. -1 when 16 are waiting.
	static int AddDelegate(IDelegate* delegate);
	/// 1 while it waits or runs: it must not be destroyed.
	static int IsExist(const IDelegate* delegate);

	/// Runs all that wait, on this thread; for a library without threads.
	static void runQueued();
};

} // namespace ZORV
