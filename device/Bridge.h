// The bridge between the client and the phone's own side.
//
// Every method of the phone's side stands once in the tables below, with its class, name and signature, and is called
// like a function:
//
//     if (!device::manager::readUUID())
//         device::activity::launchUrl(address);
//
// On a desktop, Desktop.h answers. A phone's side takes its place: it calls `bridge::clear` and sets functions of its
// own (Method.h). A method that nobody answers gives empty text, none, 0 or false and has no effect.
//
// The way back, from the phone's side into the client, is the table `client` at the end.
// Methods belong to the main thread, except those marked "any thread".
#pragma once

#include "device/Method.h"

namespace device {

using Text = std::string;
using OptionalText = std::optional<std::string>;

/// The application's manager.
namespace manager {

inline constexpr char owner[] = "jp/co/qzn/velmora/QZApplicationManager";

/// A fresh unique id.
inline constexpr Method<Text()> getUUID{owner, "getUUID", "()Ljava/lang/String;"};

/// The body cipher: bytes and an 8-character key. The first never yields a zero byte, the second undoes it and answers
/// empty for what doesn't open. Any thread.
inline constexpr Method<Text(Text, Text)> encryptor2{owner, "encryptor2", "([BLjava/lang/String;)[B"};
inline constexpr Method<Text(Text, Text)> decryptor2{owner, "decryptor2", "([BLjava/lang/String;)[B"};

/// The account key, kept across runs and private; none when there is none, "" when there is one that can't be read.
inline constexpr Method<void(Text)> writeUUID{owner, "writeUUID", "(Ljava/lang/String;)V"};
inline constexpr Method<OptionalText()> readUUID{owner, "readUUID", "()Ljava/lang/String;"};
inline constexpr Method<void()> clearUUID{owner, "clearUUID", "()V"};

/// The download folder without a final "/". Ask `folders::getDownload` instead, which keeps the answer. Any thread.
inline constexpr Method<Text()> downloadWritablePath{owner, "downloadWritablePath", "()Ljava/lang/String;"};
/// Makes a folder with its parents. Any thread.
inline constexpr Method<void(Text)> mkdirs{owner, "mkdirs", "(Ljava/lang/String;)V"};
/// A writable temporary file, which the caller deletes; none when that can't be had. Any thread.
inline constexpr Method<OptionalText()> tempFilePath{owner, "tempFilePath", "()Ljava/lang/String;"};
/// Copies the contents of a packed folder into a folder; above 0 only when all was copied.
inline constexpr Method<int(Text, Text)> copyAllFile{owner, "copyAllFile", "(Ljava/lang/String;Ljava/lang/String;)I"};

/// Plays a film over the client. `client::ndkFinishMovie` hears its end, skipped or not, exactly once.
inline constexpr Method<void(Text)> playOpeningMovie{owner, "playOpeningMovie", "(Ljava/lang/String;)V"};
inline constexpr Method<void()> skipOpeningMovie{owner, "skipOpeningMovie", "()V"};

/// Text, Unix time, id. An equal id replaces.
inline constexpr Method<void(Text, int, int)> addNotification{owner, "addNotification", "(Ljava/lang/String;II)V"};
inline constexpr Method<void()> removeAllLocalNotifications{owner, "removeAllLocalNotifications", "()V"};
inline constexpr Method<void(Text, int)> removeLocalNotificationOne{owner, "removeLocalNotificationOne",
                                                                    "(Ljava/lang/String;I)V"};

/// The machine's address, or "".
inline constexpr Method<OptionalText()> getIPAddress{owner, "getIPAddress", "()Ljava/lang/String;"};

inline constexpr Method<int(Text)> getStringLength{owner, "getStringLength", "(Ljava/lang/String;)I"};
inline constexpr Method<Text(Text, int, int)> substring{owner, "substring", "(Ljava/lang/String;II)Ljava/lang/String;"};
inline constexpr Method<float()> getFreeStorageSize{owner, "getFreeStorageSize", "()F"};

/// The manager's one object, which the methods below take first.
inline constexpr Method<Foreign()> sharedInstance{owner, "sharedInstance",
                                                  "()Ljp/co/qzn/velmora/QZApplicationManager;"};
/// For `filePath::getExternalStorageDirectory`.
inline constexpr Method<Foreign(Foreign)> getApplicationContext{owner, "getApplicationContext",
                                                                "()Landroid/content/Context;"};
inline constexpr Method<Foreign(Foreign)> getActivity{owner, "getActivity", "()Landroid/app/Activity;"};
inline constexpr Method<void(Foreign)> showBackgroundViewJni{owner, "showBackgroundViewJni", "()V"};
inline constexpr Method<void(Foreign)> hideBackgroundViewJni{owner, "hideBackgroundViewJni", "()V"};
/// The busy sign, on and off.
inline constexpr Method<void(Foreign)> startIndicatorJni{owner, "startIndicatorJni", "()V"};
inline constexpr Method<void(Foreign)> stopIndicatorJni{owner, "stopIndicatorJni", "()V"};
inline constexpr Method<bool(Foreign)> isIndicator{owner, "isIndicator", "()Z"};
inline constexpr Method<void(Foreign)> showFinishAppDialogJni{owner, "showFinishAppDialogJni", "()V"};

} // namespace manager

/// The application's activity.
namespace activity {

inline constexpr char owner[] = "jp/co/qzn/velmora/velmora";

inline constexpr Method<Text()> getGameVersion{owner, "getGameVersion", "()Ljava/lang/String;"};

/// What the login tells about the device; an empty one isn't sent.
inline constexpr Method<Text()> getOSVersionString{owner, "getOSVersionString", "()Ljava/lang/String;"};
inline constexpr Method<Text()> getDeviceName{owner, "getDeviceName", "()Ljava/lang/String;"};
inline constexpr Method<Text()> getRegistrationGCMID{owner, "getRegistrationGCMID", "()Ljava/lang/String;"};
/// The query of the address that opened the client, until it is reset.
inline constexpr Method<Text()> getURLSchemeOpenQuery{owner, "getURLSchemeOpenQuery", "()Ljava/lang/String;"};
inline constexpr Method<void()> resetURLSchemeOpenQuery{owner, "resetURLSchemeOpenQuery", "()V"};

/// In pixels.
inline constexpr Method<int()> getDisplayHeight{owner, "getDisplayHeight", "()I"};
/// 1 keeps the screen awake.
inline constexpr Method<void(int)> setSleep{owner, "setSleep", "(I)V"};

/// Opens an address in the browser.
inline constexpr Method<void(Text)> launchUrl{owner, "launchUrl", "(Ljava/lang/String;)V"};
/// Subject, body.
inline constexpr Method<void(Text, Text)> onMailButton{owner, "onMailButton",
                                                       "(Ljava/lang/String;Ljava/lang/String;)V"};
/// A code to the clipboard.
inline constexpr Method<void(Text)> onCodeCopyButton{owner, "onCodeCopyButton", "(Ljava/lang/String;)V"};
/// Each shares a text.
inline constexpr Method<void(Text)> onLineButton{owner, "onLineButton", "(Ljava/lang/String;)V"};
inline constexpr Method<void(Text)> onTweetButton{owner, "onTweetButton", "(Ljava/lang/String;)V"};
inline constexpr Method<void(Text)> onFacebookButton{owner, "onFacebookButton", "(Ljava/lang/String;)V"};
/// Token, secret, text, path of a picture.
inline constexpr Method<void(Text, Text, Text, Text)> onTweetButton2{
    owner, "onTweetButton2", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V"};
/// Another application: its scheme, its web address, its package.
inline constexpr Method<void(Text, Text, Text)> onLobiButton{
    owner, "onLobiButton", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V"};
inline constexpr Method<void(Text, Text, Text)> onAppStartButton{
    owner, "onAppStartButton", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V"};

/// Push messages, with the sender's id.
inline constexpr Method<void(Text)> registerGCM{owner, "registerGCM", "(Ljava/lang/String;)V"};

/// The game service; 1 = signed in.
inline constexpr Method<void()> onGooglePlayLogin{owner, "onGooglePlayLogin", "()V"};
inline constexpr Method<void()> onGooglePlayLogout{owner, "onGooglePlayLogout", "()V"};
inline constexpr Method<int()> isGooglePlaySignIn{owner, "isGooglePlaySignIn", "()I"};
inline constexpr Method<void()> showGooglePlayAchievement{owner, "showGooglePlayAchievement", "()V"};
inline constexpr Method<void(Text)> showGooglePlayLeaderboards{owner, "showGooglePlayLeaderboards",
                                                               "(Ljava/lang/String;)V"};
inline constexpr Method<void(Text, int)> submitGooglePlayLeaderboards{owner, "submitGooglePlayLeaderboards",
                                                                      "(Ljava/lang/String;I)V"};
/// Ids joined by ",".
inline constexpr Method<void(Text)> submitGooglePlayAchievement{owner, "submitGooglePlayAchievement",
                                                                "(Ljava/lang/String;)V"};

/// The crash service, with its key.
inline constexpr Method<void(Text)> startSmartBeat{owner, "startSmartBeat", "(Ljava/lang/String;)V"};
inline constexpr Method<void()> setSmartBeatLog{owner, "setSmartBeatLog", "()V"};
inline constexpr Method<void(Text)> addBreadCrumb{owner, "addBreadCrumb", "(Ljava/lang/String;)V"};
inline constexpr Method<void(Text, Text)> addExtInfo{owner, "addExtInfo", "(Ljava/lang/String;Ljava/lang/String;)V"};

inline constexpr Method<float()> getOSVersion{owner, "getOSVersion", "()F"};
inline constexpr Method<int(Text)> isEmoji{owner, "isEmoji", "(Ljava/lang/String;)I"};

} // namespace activity

/// The second data folder; "" when it is missing.
namespace filePath {

inline constexpr char owner[] = "jp/co/qzn/velmora/FilePath";

inline constexpr Method<Text(Foreign)> getExternalStorageDirectory{owner, "getExternalStorageDirectory",
                                                                   "(Landroid/content/Context;)Ljava/lang/String;"};

} // namespace filePath

/// An account service of the phone's side that the game never calls; a desktop doesn't answer it.
namespace accounts {

inline constexpr char owner[] = "jp/co/qzn/velmora/zedazoza";

inline constexpr Method<void(Text)> launchUrl{owner, "launchUrl", "(Ljava/lang/String;)V"};
inline constexpr Method<void(Text)> launchTermsAndConditions{owner, "launchTermsAndConditions",
                                                             "(Ljava/lang/String;)V"};
inline constexpr Method<void()> launchSCTA{owner, "launchSCTA", "()V"};
inline constexpr Method<void()> launchASF{owner, "launchASF", "()V"};
inline constexpr Method<void()> todayMovie{owner, "todayMovie", "()V"};
inline constexpr Method<Text()> getUUID{owner, "getUUID", "()Ljava/lang/String;"};
inline constexpr Method<Text()> getGameVersion{owner, "getGameVersion", "()Ljava/lang/String;"};
inline constexpr Method<std::int64_t()> getUnixEpoch{owner, "getUnixEpoch", "()J"};
inline constexpr Method<void(Text)> reward{owner, "reward", "(Ljava/lang/String;)V"};
inline constexpr Method<Text(Text)> createGuestUser{owner, "createGuestUser", "(Ljava/lang/String;)Ljava/lang/String;"};
inline constexpr Method<Text(Text)> loginGuest{owner, "loginGuest", "(Ljava/lang/String;)Ljava/lang/String;"};

} // namespace accounts

/// What the phone's side tells the client. The game sets its functions at the start:
///
///     device::client::ndkFinishMovie.set([](int result) { … });
///
/// They run on the main thread in a coming frame, never inside the call that caused them.
namespace client {

/// The program is to end.
inline Entry<> endDirectorJni;
/// The film has ended: 0 = it could not be played.
inline Entry<int> ndkFinishMovie;
inline Entry<> ndkOnSignInSucceeded;
inline Entry<> ndkOnSignInFailed;
/// Token, secret.
inline Entry<Text, Text> ndkTwitterLoginSuccess;
/// The client has no sender id of its own.
inline OptionalText PUSH_1NOTIFICATION_1SENDER_1ID()
{
	return std::nullopt;
}

} // namespace client
} // namespace device
