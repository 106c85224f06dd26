// The categories that the driver configuration has declared.
#pragma once

#include "sound/config/CategoryImpl.h"
#include "sound/runtime/Mutex.h"

namespace ZORV {

class DriverConfig;

class CategoryManager {
public:
	static int Initialize(const DriverConfig& config);
	static void Release();
	static void Update(int milliseconds);

	/// Numbers start at 1. Null where there is none, or where it may play no sound at all.
	static CategoryImpl* GetCategory(int number);
	/// Has any been declared?
	static bool isConfigured();

	static Mutex& getMutex();
};

} // namespace ZORV
