// Reminders that the device shows while the game is in the background: to come back after some days, and that the
// action points are full again. They are cancelled when the game starts or returns, and made anew when it leaves.
#pragma once

#include "util/Game.h"

class LocalNotificationManager {
public:
	static void applicationDidFinishLaunching();
	static void applicationWillEnterForeground();
	static void applicationDidEnterBackground();

	/// The player's switch for the action points; on until he says otherwise.
	static bool getRecoveryEnable();
	static void setRecoveryEnable(bool on);

	/// The reminders of "jsondata/LocalPushList.json" in the download folder, in its order: "id", "d" (days, and the
	/// notification's id), "m" (the text). Empty when the file is missing or broken.
	static Ref<Array> createNotificationList();
	static void removeAllNotifications();
	/// Does nothing.
	static void addNotification(const std::string& text, int time);
};
