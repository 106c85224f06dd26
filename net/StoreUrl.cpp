// A part of AppUtil that reads the data pool, which util/ doesn't know.
#include "device/Options.h"
#include "net/QVDataPool.h"
#include "util/AppUtil.h"

std::string AppUtil::createStoreUrl()
{
	const std::optional<std::string> application = dataPool().getString("env.app_id_android");
	return application ? device::options::storePage.get() + *application : "";
}
