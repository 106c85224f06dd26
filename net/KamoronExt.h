// What the game asks of the phone's side: the account key, the body cipher, folders, the opening film, notifications,
// the busy sign. What it does for the player stands in DeviceAccess.h.
//
// A function that the phone's side doesn't have answers empty, none, 0 or false and has no effect. Main thread only,
// except those marked "any thread".
#pragma once

#include "util/Game.h"

#include <functional>
#include <memory>

// --- the account -----------------------------------------------------------------------------------------------------

/// A fresh unique id for a device or an account; nothing is stored.
std::string getUUID();
/// The account key; none when there is no account on this device, "" when its key is lost.
std::optional<std::string> readUUID();
/// False when it isn't kept: without it the next start knows no player.
bool writeUUID(const std::string& key);
/// Has the disk room for one? To be asked before the server makes or moves an account.
bool hasRoomForUUID();
void clearUUID();

// --- the bodies of requests and replies ------------------------------------------------------------------------------

/// The key is the server's, see device::options::bodyCipherKey. What can't be opened is empty.
std::string encryptor(const std::string& body, const std::string& key);
std::string decryptor(const std::string& body, const std::string& key);

// --- folders and files -----------------------------------------------------------------------------------------------

/// The download folder without a final "/". The answer is kept. Any thread.
std::string downloadWritablePath();
/// Forgets the kept answer; the folder stays.
void deleteDownloadWritablePath();
/// Where the opening film lies: the download folder.
std::string movieWritablePath();
std::string oldDownloadWritablePath();

/// With its parents. Any thread.
void mkdirs(const std::string& folder);
/// A temporary file, which the caller deletes; none when there can't be one. Any thread.
std::optional<std::string> tempFilePath();
/// From a packed folder; above 0 only when all was copied.
int copyAllFile(const std::string& packedFolder, const std::string& folder);
float getFreeStorageSize();
void checkFolderMove();
void setDownloadPathBackupAttr();

// --- the opening film ------------------------------------------------------------------------------------------------

/// Its end reaches whoever listens (KamoronExt::listen).
void playOpeningMovie(const std::string& file);
void skipOpeningMovie();

// --- notifications ---------------------------------------------------------------------------------------------------

void addLocalNotification(const std::string& message, int unixSeconds, int id);
void removeAllLocalNotifications();
void removeLocalNotificationOne(const std::string& message, int id);

// --- others ----------------------------------------------------------------------------------------------------------

/// The device's address, or ""; none when it can't be asked for.
std::optional<std::string> getIPAddress();
std::string getDeviceToken();
/// Characters as the phone counts them.
int getStringLength(const std::string& text);
std::string substring(const std::string& text, int first, int end);
int debugNextSceneJni();

/// The busy sign of the phone's own.
void startIndicatorJni();
void stopIndicatorJni();
bool isIndicatorJni();
void showBackgroundViewJni();
void hideBackgroundViewJni();
void showFinishAppDialogJni();
/// Objects of the phone's side, to be handed back to it.
std::shared_ptr<const void> getApplicationContextJni();
std::shared_ptr<const void> getActivityJni();

namespace KamoronExt {

/// Lets the client hear the phone's side: the end of the program, social sign-ins, and what the scenes are told here.
/// To be called at launch.
///
/// @param onFinishMovie the film has ended; 0 when it could not be played
/// @param onSignIn the player has signed in to the game service
void listen(std::function<void(int result)> onFinishMovie, std::function<void()> onSignIn);

} // namespace KamoronExt
