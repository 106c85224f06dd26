/*
 * Keeps the social sign-in as two entries in the device's secret store, reads them back for
 * posting, and holds back crash-report details until the reporter has been started.
 */
#include "net/DeviceAccess.h"

#include "device/Secrets.h"

namespace KamoronExt {

static constexpr char tokenKey[] = "MOSSVALER_KEY_DEFAULTS_TWITTER_TOKEN";
static constexpr char secretKey[] = "MOSSVALER_KEY_DEFAULTS_TWITTER_SECRET";

void DeviceAccess::onSuccessTwitterLogin(const std::string& token, const std::string& secret)
{
	device::secrets::write(tokenKey, token);
	device::secrets::write(secretKey, secret);
}

std::string DeviceAccess::getTwitterToken()
{
	return device::secrets::read(tokenKey).value_or("");
}

std::string DeviceAccess::getTwitterSecret()
{
	return device::secrets::read(secretKey).value_or("");
}

void DeviceAccess::onTweetButton2(const std::string& text, const std::string& picture)
{
	// Both parts are read anew for each post; without a stored sign-in they go along as empty
	// texts.
	device::activity::onTweetButton2(getTwitterToken(), getTwitterSecret(), text, picture);
}

void DeviceAccess::startSmartBeat(const std::string& key)
{
	device::activity::startSmartBeat(key);
	// Nothing sets it back, so details pass from here on; those that came earlier were dropped,
	// not kept for later.
	isCrashReporterStarted_ = true;
}

void DeviceAccess::addBreadCrumb(const std::string& text)
{
	if (isCrashReporterStarted_)
		device::activity::addBreadCrumb(text);
}

void DeviceAccess::addExtInfo(const std::string& key, const std::string& value)
{
	if (isCrashReporterStarted_)
		device::activity::addExtInfo(key, value);
}

} // namespace KamoronExt
