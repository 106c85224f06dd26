// Keeps the downloaded files in step with the server. Almost everything that the client shows comes this way.
//
// The version step, at each start: fetches the version file, which names the server's addresses, and then the list of
// all files.
//
//     downloads.versionTarget = {{this, &BootLayer::onDownloadJsonSuccess}, {this, &BootLayer::onDownloadJsonError}};
//     downloads.startDownloadJson();
//
// The file run, later: fetches and stores each file of the list that is newer than the last one stored, in the list's
// order, and then reads the master tables anew.
//
//     downloads.fileTarget = {{this, &TitleLayer::downloadSuccess}, {this, &TitleLayer::downloadError}};
//     downloads.startDownloadFile();
//
// What fails on its way is tried again three times. A run may end at any moment, also with the program: the next one
// goes on behind the last file that was stored. Files count for good once the disk has them, which is seen to now and
// then, never on the main thread; a power cut takes the next run back to the last time.
#pragma once

#include "net/DownloadResource.h"

#include <deque>
#include <memory>

namespace engine {
class HttpReply;
class HttpRequest;
} // namespace engine

class DownloadBudget;

enum class DownloadState { none = 0, resourceFiles = 10, done = 100, versionFile = 200, resourceList = 210 };

enum class DownloadErrorCode {
	noResponse = 1,
	notWritten = 2, // these two mean that the disk is full: a dialog, then the boot scene
	notUnpacked = 3,
	badVersionFile = 4,
	badResourceList = 5,
	transport = 6,
};

class QVDownloadManager : public Object {
public:
	static QVDownloadManager& getInstance();

	/// Who hears how a step ended; {} for nobody. Then a file run that failed asks the player itself.
	struct Target {
		Callback<> onSuccess, onError;
	};
	Target versionTarget, fileTarget;

	// --- steps; a start is ignored while one is under way ------------------------------------------------------------

	/// The version step. `keepRetries` goes on counting failures.
	void startDownloadJson(bool keepRetries = false);
	/// Its second half.
	void startDownloadList(bool keepRetries = false);
	/// The file run; `delayed` waits a second first.
	void startDownloadFile(bool delayed = false);
	/// Ends what is under way and tells nobody; what is stored stays counted. Never waits: `isRunning` tells when the
	/// disk is done with the file or archive in work. The boot scene begins with it.
	void stop();
	bool isRunning() const { return isRunning_ || !stopped_.expired(); }
	/// For a player who won't wait for a failing download any longer, of the movie too: starts the game anew.
	void giveUp();
	/// Has he, since the last call? Then the title shows its buttons before it tries again, as he may want a repair.
	bool takeGivenUp() { return std::exchange(isGivenUp_, false); }

	// --- how far it is -----------------------------------------------------------------------------------------------

	/// Percent of the file run's bytes, 100 only at the end.
	float getTotalProgress() const;
	/// How many files of the list are newer than the last one stored.
	int getDownloadCount() const;
	bool isDownloadComplete() const;
	/// The next run fetches everything anew. Ignored while one is under way.
	void resetDownloadProgress();

	// --- the version file; "" for what it doesn't say ----------------------------------------------------------------

	/// Null before the first version step.
	Dictionary* getVersionData() const { return versionData_; }
	/// The version step does this.
	void setVersionData(Ref<Dictionary> data) { versionData_ = std::move(data); }
	std::string getProtocolBaseUrl() const { return getVersionText("protocol_base_url"); }
	std::string getDownloadBaseUrl() const { return getVersionText("download_base_url"); }
	std::string getImageJsonUrl() const { return getVersionText("image_json_url"); }
	std::string getIosInfoUrl() const { return getVersionText("ios_info_url"); }
	std::string getAndroidInfoUrl() const { return getVersionText("android_info_url"); }
	std::string getZorvBridgeUrl() const { return getVersionText("zorv_bridge_url"); }
	std::string getLobiWebUrl() const { return getVersionText("lobi_web_url"); }

	// --- the opening movie, which isn't in the list ------------------------------------------------------------------

	/// "" when there is none, or when its name leads out of the download folder. Then there is no address and no path.
	std::string getMovieFileName() const;
	int getMovieSize() const;
	std::string getMovieURL() const;
	std::string getMovieSavedPath() const;
	bool hasMovieFile() const;

	// --- without a use -----------------------------------------------------------------------------------------------

	int getProgress() const { return 0; }
	void start() {}
	/// Unpacks at once, on this thread.
	static bool unzip(const HttpReply& reply, const DownloadResource& resource);
	/// Notes that the player has agreed to a download.
	static void onConfirmYes();

private:
	/// A file that has been asked for.
	struct Asked {
		std::size_t index;
		int requestId;
	};

	QVDownloadManager() = default;

	std::string getVersionText(const char* key) const;
	void get(const std::string& url, std::size_t mostBytes);
	void callbackHttpRequest(HttpRequest* request, HttpReply* reply);

	void showConfirmDialogDelay();
	void showConfirmDialog();
	void next();
	void askAhead();
	int ask(std::size_t index);
	/// Is the disk waited for after this file?
	bool endsWithSync(std::size_t index) const;
	void onResourceFile(const HttpReply& reply);
	void onStored();

	void endStep();
	void rest();
	void complete();
	void error(DownloadErrorCode code);
	void onRetryYes() { startDownloadFile(true); }

	bool isRunning_ = false, isGivenUp_ = false;
	DownloadState state_ = DownloadState::none;
	int retryCount_ = 0;
	int stored_ = -1; // the last resource stored; all up to it count as stored
	Ref<Dictionary> versionData_;

	std::vector<Ref<DownloadResource>> resources_;
	std::int64_t totalSize_ = 0, doneSize_ = 0; // bytes, as the list says
	std::shared_ptr<DownloadBudget> budget_;    // of the file run; its work away from the main thread shares it
	std::weak_ptr<DownloadBudget> stopped_;     // of a run that was stopped: there as long as its work
	std::size_t currentIndex_ = 0;
	int currentRequestId_ = -1; // of the file at currentIndex_
	std::deque<Asked> asked_;   // that file and those behind it
};
