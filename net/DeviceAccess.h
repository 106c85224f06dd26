// What the phone does for a player: sharing, opening other programs, the game service, push messages, crash reports.
// See device/Bridge.h for what a desktop answers. Main thread only.
#pragma once

#include "device/Bridge.h"
#include "util/Game.h"

namespace KamoronExt {

class DeviceAccess {
public:
	// --- the device --------------------------------------------------------------------------------------------------

	static std::string getGameVersion() { return device::activity::getGameVersion(); }
	static std::string getDeviceName() { return device::activity::getDeviceName(); }
	static std::string getOSVersionString() { return device::activity::getOSVersionString(); }
	static float getOSVersion() { return device::activity::getOSVersion(); }
	/// In pixels.
	static int getDisplayHeight() { return device::activity::getDisplayHeight(); }
	static bool isSimulator() { return false; }
	static bool isEmoji(const std::string& text) { return device::activity::isEmoji(text) != 0; }
	/// 1 keeps the screen awake, 0 lets it sleep.
	static void setSleep(int awake) { device::activity::setSleep(awake); }

	/// The query of the address that opened the client, until it is reset.
	static std::string getURLSchemeOpenQuery() { return device::activity::getURLSchemeOpenQuery(); }
	static void resetURLSchemeOpenQuery() { device::activity::resetURLSchemeOpenQuery(); }

	// --- other programs, sharing -------------------------------------------------------------------------------------

	static void launchUrl(const std::string& address) { device::activity::launchUrl(address); }
	/// Scheme, web address, package.
	static void onAppStartButton(const std::string& scheme, const std::string& address, const std::string& package)
	{
		device::activity::onAppStartButton(scheme, address, package);
	}
	static void onLobiButton(const std::string& scheme, const std::string& address, const std::string& package)
	{
		device::activity::onLobiButton(scheme, address, package);
	}
	static void onMailButton(const std::string& subject, const std::string& text)
	{
		device::activity::onMailButton(subject, text);
	}
	static void onLineButton(const std::string& text) { device::activity::onLineButton(text); }
	static void onTweetButton(const std::string& text) { device::activity::onTweetButton(text); }
	static void onFacebookButton(const std::string& text) { device::activity::onFacebookButton(text); }
	/// Copies an invitation or take-over code.
	static void onCodeCopyButton(const std::string& code) { device::activity::onCodeCopyButton(code); }

	/// The player's sign-in to a social service, kept where only the user can read it; "" for none.
	static void onSuccessTwitterLogin(const std::string& token, const std::string& secret);
	static std::string getTwitterToken();
	static std::string getTwitterSecret();
	/// Posts with that sign-in: text, path of a picture.
	static void onTweetButton2(const std::string& text, const std::string& picture);

	// --- game service, push messages ---------------------------------------------------------------------------------

	static void onGooglePlayLogin() { device::activity::onGooglePlayLogin(); }
	static void onGooglePlayLogout() { device::activity::onGooglePlayLogout(); }
	static bool isGooglePlaySignIn() { return device::activity::isGooglePlaySignIn() == 1; }
	static void showGooglePlayAchievement() { device::activity::showGooglePlayAchievement(); }
	/// Ids joined by ",".
	static void submitGooglePlayAchievement(const std::string& ids)
	{
		device::activity::submitGooglePlayAchievement(ids);
	}
	static void showGooglePlayLeaderboards(const std::string& id) { device::activity::showGooglePlayLeaderboards(id); }
	static void submitGooglePlayLeaderboards(const std::string& id, int score)
	{
		device::activity::submitGooglePlayLeaderboards(id, score);
	}

	static void registerGCM(const std::string& senderId) { device::activity::registerGCM(senderId); }
	static std::string getRegistrationGCMID() { return device::activity::getRegistrationGCMID(); }

	// --- crash reports -----------------------------------------------------------------------------------------------

	static void startSmartBeat(const std::string& key);
	static void setSmartBeatLog() { device::activity::setSmartBeatLog(); }
	/// Both only after the start.
	static void addBreadCrumb(const std::string& text);
	static void addExtInfo(const std::string& key, const std::string& value);

private:
	static inline bool isCrashReporterStarted_ = false;
};

} // namespace KamoronExt
