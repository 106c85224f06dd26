/*
 * Leads all three ad-tracking calls to one helper that takes no arguments, so names and event
 * numbers don't reach the log.
 */
#include "device/AdTracking.h"

#include "engine/base/Log.h"

namespace device::adTracking {

namespace {

void sayNotThere()
{
	engine::log::writeOnce(engine::LogLevel::info, "ad tracking: not there on a desktop");
}

} // namespace

void sendConversion(std::string_view)
{
	sayNotThere();
}

void startSession()
{
	sayNotThere();
}

void endTutorial(int)
{
	sayNotThere();
}

} // namespace device::adTracking
