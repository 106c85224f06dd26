/*
 * Passes the game's calls on to the phone's side and holds no data between them. Most go straight
 * to a function of device::manager or device::folders; those that need the manager object go
 * through callManager, which looks it up anew each time. The other direction is set up by
 * KamoronExt::listen, which hands the phone's side the handlers for its events.
 */
#include "net/KamoronExt.h"

#include "device/Bridge.h"
#include "device/Folders.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "net/DeviceAccess.h"

namespace {

/// Calls a method of the application manager's one object.
template <class Answer>
Answer callManager(const device::Method<Answer(device::Foreign)>& method)
{
	const device::Foreign manager = device::manager::sharedInstance();
	if (!manager)
		LOG_WARNING("sharedInstanceJni NULL");
	else if (!method.exists())
		LOG_INFO("Failed to get method id of %s", method.name);
	else
		return method(manager);
	// Answer() is false for bool, an empty handle for Foreign, and also valid for void, so one
	// template serves methods with and without an answer.
	return Answer();
}

} // namespace

std::string getUUID()
{
	return device::manager::getUUID();
}

std::optional<std::string> readUUID()
{
	return device::manager::readUUID();
}

bool writeUUID(const std::string& key)
{
	device::manager::writeUUID(key); // which doesn't answer
	// Reading the key back is how a failed write shows. No key at all reads as "", which differs
	// from every non-empty key.
	return readUUID().value_or("") == key;
}

bool hasRoomForUUID()
{
	const std::string trial = tempFilePath().value_or("");
	// Really writes 4096 bytes instead of asking for the free space, so a folder that can't be
	// written to counts as no room as well.
	const bool hasRoom = !trial.empty() && files::write(trial, std::string(4096, ' '));
	// Runs after a failed write too, which may have left part of a file. The result is kept in a
	// variable so that this comes before the return.
	files::remove(trial);
	return hasRoom;
}

void clearUUID()
{
	device::manager::clearUUID();
}

std::string encryptor(const std::string& body, const std::string& key)
{
	return device::manager::encryptor2(body, key);
}

std::string decryptor(const std::string& body, const std::string& key)
{
	return device::manager::decryptor2(body, key);
}

std::string downloadWritablePath()
{
	return device::folders::getDownload();
}

void deleteDownloadWritablePath()
{
	device::folders::forgetDownload();
}

std::string movieWritablePath()
{
	return downloadWritablePath();
}

std::string oldDownloadWritablePath()
{
	return {};
}

void mkdirs(const std::string& folder)
{
	device::manager::mkdirs(folder);
}

std::optional<std::string> tempFilePath()
{
	return device::manager::tempFilePath();
}

int copyAllFile(const std::string& packedFolder, const std::string& folder)
{
	return device::manager::copyAllFile(packedFolder, folder);
}

float getFreeStorageSize()
{
	return device::manager::getFreeStorageSize();
}

// The download folder never moves, and no backup has to be kept away from it.
void checkFolderMove() {}

void setDownloadPathBackupAttr() {}

void playOpeningMovie(const std::string& file)
{
	device::manager::playOpeningMovie(file);
}

void skipOpeningMovie()
{
	device::manager::skipOpeningMovie();
}

void addLocalNotification(const std::string& message, int unixSeconds, int id)
{
	device::manager::addNotification(message, unixSeconds, id);
}

void removeAllLocalNotifications()
{
	device::manager::removeAllLocalNotifications();
}

void removeLocalNotificationOne(const std::string& message, int id)
{
	device::manager::removeLocalNotificationOne(message, id);
}

std::optional<std::string> getIPAddress()
{
	// Tells two cases apart: none when the phone's side lacks the method, "" when the method is
	// there but gave no address.
	if (!device::manager::getIPAddress.exists())
		return std::nullopt;
	return device::manager::getIPAddress().value_or("");
}

std::string getDeviceToken()
{
	return {};
}

int getStringLength(const std::string& text)
{
	return device::manager::getStringLength(text);
}

std::string substring(const std::string& text, int first, int end)
{
	return device::manager::substring(text, first, end);
}

int debugNextSceneJni()
{
	return 0;
}

void startIndicatorJni()
{
	callManager(device::manager::startIndicatorJni);
}

void stopIndicatorJni()
{
	callManager(device::manager::stopIndicatorJni);
}

bool isIndicatorJni()
{
	// Also false when the manager or its method is missing, so false doesn't prove that the sign
	// could be asked for.
	return callManager(device::manager::isIndicator);
}

void showBackgroundViewJni()
{
	callManager(device::manager::showBackgroundViewJni);
}

void hideBackgroundViewJni()
{
	callManager(device::manager::hideBackgroundViewJni);
}

void showFinishAppDialogJni()
{
	callManager(device::manager::showFinishAppDialogJni);
}

device::Foreign getApplicationContextJni()
{
	return callManager(device::manager::getApplicationContext);
}

device::Foreign getActivityJni()
{
	return callManager(device::manager::getActivity);
}

void KamoronExt::listen(std::function<void(int)> onFinishMovie, std::function<void()> onSignIn)
{
	device::client::endDirectorJni.set([] {
		LOG_INFO("endDirector");
		// The phone's side may report the end while no stage is open; the stage is fetched only
		// after this test.
		if (Stage::isOpen())
			Stage::get().end();
	});
	// The handler owns the moved function and may run long after listen has returned, so whatever
	// that function refers to must live as long.
	device::client::ndkFinishMovie.set([onFinishMovie = std::move(onFinishMovie)](int result) {
		LOG_INFO("Java_jp_co_qzn_velmora_QZApplicationManager_ndkFinishMovie result=%d", result);
		// Calling an empty std::function throws, so a caller may pass none and simply hear
		// nothing.
		if (onFinishMovie)
			onFinishMovie(result);
	});
	device::client::ndkOnSignInSucceeded.set([onSignIn = std::move(onSignIn)] {
		LOG_INFO("Java_jp_co_qzn_velmora_QZApplicationManager_ndkOnSignInSucceeded");
		if (onSignIn)
			onSignIn();
	});
	// A failed sign-in is only logged; onSignIn isn't told, so a scene can't wait for an answer in
	// every case.
	device::client::ndkOnSignInFailed.set(
	    [] { LOG_INFO("Java_jp_co_qzn_velmora_QZApplicationManager_ndkOnSignInFailed"); });
	device::client::ndkTwitterLoginSuccess.set([](const std::string& token, const std::string& secret) {
		LOG_INFO("Java_jp_co_qzn_velmora_ndkTwitterLoginSuccess");
		DeviceAccess::onSuccessTwitterLogin(token, secret);
	});
}
