// The phone's own account service. The game has accounts of its own and asks it nothing; a desktop doesn't have it.
#pragma once

#include "device/Bridge.h"

// Static pass-throughs to device::accounts with no state of their own, so nothing has to be
// created before a call. Arguments and answers go through unchanged.
class InterfaceJNI {
public:
	// This and login don't reach device::accounts: both answer an empty text at once, so a caller
	// can't learn from them whether a player exists.
	static std::string createUser() { return {}; }
	static std::string login() { return {}; }
	static std::string createGuestUser(const std::string& name) { return device::accounts::createGuestUser(name); }
	static std::string loginGuest(const std::string& name) { return device::accounts::loginGuest(name); }

	static std::string getUUID() { return device::accounts::getUUID(); }
	static std::string getGameVersion() { return device::accounts::getGameVersion(); }
	static std::int64_t getUnixEpoch() { return device::accounts::getUnixEpoch(); }

	static void launchUrl(const std::string& address) { device::accounts::launchUrl(address); }
	static void launchTermsAndConditions(const std::string& text) { device::accounts::launchTermsAndConditions(text); }
	static void launchSCTA() { device::accounts::launchSCTA(); }
	static void launchASF() { device::accounts::launchASF(); }
	static void todayMovie() { device::accounts::todayMovie(); }
	static void reward(const std::string& text) { device::accounts::reward(text); }
};
