// Hooks for crash reports: who plays, and what the client did last. This client has nothing to tell, so both do
// nothing; the crash service itself is started with KamoronExt::DeviceAccess::startSmartBeat.
#pragma once

#include <string_view>

class SmartBeatManager {
public:
	static void setUserInfo() {}
	static void addBreadCrumb(std::string_view) {}
};
