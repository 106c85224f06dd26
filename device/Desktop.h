// The desktop that answers the bridge in a phone's place, and what was asked of it.
//
// What a desktop doesn't have (push, game service, crash service, posting) is "not there": one log line, never success,
// and a short message when the player has asked for it.
// Addresses open, notifications appear and texts reach the system's clipboard only while the game has a window that can
// be seen. Otherwise they are noted here and nothing else happens, so tests disturb nobody.
#pragma once

#include "device/Reminders.h"

#include <memory>
#include <string>
#include <vector>

namespace device {

class BusySign;

class Desktop {
public:
	static Desktop& get();

	/// The version of this build, as the servers know it.
	static constexpr char version[] = "1.5.7";

	using Notification = Reminders::Notification;
	/// Those that wait for their time, the next one first.
	std::vector<Notification> getNotifications() const { return reminders_.getWaiting(); }

	/// The addresses that were opened, the oldest first. A refused one doesn't stand here.
	const std::vector<std::string>& getOpenedAddresses() const { return opened_; }

	/// The text that was last copied or shared.
	const std::string& getClipboard() const { return clipboard_; }

	struct Share {
		std::string way; // the bridge's method, such as "onLineButton"
		std::string text;

		bool operator==(const Share&) const = default;
	};
	const std::vector<Share>& getShares() const { return shares_; }

	bool isBusySignShown() const { return busySign_ != nullptr; }
	bool isKeptAwake() const { return awake_; }

	/// The query of the address with which the program was started, for the login.
	void setLaunchQuery(std::string query) { launchQuery_ = std::move(query); }

	/// Forgets all that was asked, and ends what is going on: a film, the busy sign, waiting notifications. For tests,
	/// and for the program's end.
	void reset();

	/// Puts the desktop's functions into the bridge; bridge::restoreDesktop does it.
	static void answerBridge();

private:
	Desktop();
	~Desktop();

	void open(std::string_view outsideAddress);
	void copy(std::string text);
	void share(const char* way, const std::string& text);
	void mail(const std::string& subject, const std::string& text);
	void setAwake(bool awake);
	void setBusy(bool busy);

	Reminders reminders_;
	std::vector<std::string> opened_;
	std::vector<Share> shares_;
	std::string clipboard_, launchQuery_;
	std::unique_ptr<BusySign> busySign_;
	bool awake_ = false;
};

} // namespace device
