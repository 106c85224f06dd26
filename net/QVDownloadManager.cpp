/*
 * Fetches the version file, the list of resources and then the files themselves, and remembers how
 * far it got. startDownloadJson() leads through callbackHttpRequest() to startDownloadList() and
 * ends at versionTarget. startDownloadFile() is a run of its own over the list: next() skips what
 * is stored, askAhead() queues requests, and onStored() moves on by one file until complete()
 * tells fileTarget. state_ decides how a reply is read, and currentIndex_ and the front of asked_
 * must mean the same file. resources_ has to stay unchanged during a file run.
 */
#include "net/QVDownloadManager.h"

#include "device/Options.h"
#include "engine/base/Clock.h"
#include "engine/net/Http.h"
#include "engine/scene/Scheduler.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "net/ArrivingFile.h"
#include "net/DeviceAccess.h"
#include "net/DownloadBudget.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "net/Screens.h"
#include "net/UnzipFileTask.h"
#include "util/PicoJson.h"

namespace {

/// The last resource stored, once a power cut can't take it away any more.
constexpr char storedKey[] = "DOWNLOAD_UID";
// All requests share this queue, so stop() can drop them with one call.
constexpr char queue[] = "downloads";

constexpr int mostRetries = 3;
constexpr float delaySeconds = 1;
constexpr double connectSeconds = 5, transferSeconds = 50;
constexpr std::size_t largestVersionFile = 1 << 20, largestList = 16 << 20, largestFile = 128 << 20;
constexpr std::ptrdiff_t longestList = 200'000; // lines

/// So many files are asked for ahead that the network needn't wait for the next frame.
constexpr std::size_t mostAsked = 500;

/// After so many files the disk is waited for: a power cut takes no more of them back.
constexpr std::size_t filesASync = 50;

/// The last resource that the settings know. A clock that was decades ahead once led to numbers that no server gives:
/// with one of them nothing would ever be fetched again.
int readStored()
{
	constexpr int highest = 2'000'000'000;
	const int stored = settings::getInt(storedKey, -1);
	return stored > highest ? -1 : stored;
}

/// The last resource stored, also by a run that ended suddenly.
int findStored()
{
	return std::max(readStored(), ArrivingFile::readMark());
}

// Both run away from the main thread, before the next file is begun.

bool store(const std::string& path, int id, DownloadBudget& budget, std::string& body)
{
	budget.receive(body.size());
	const std::string folder = path.substr(0, path.rfind('/'));
	unsigned newFolders = 0;
	// Walks up from the innermost folder and counts those that don't exist yet. For "/a/b/c" it
	// asks about "/a/b/c", "/a/b" and "/a"; if only "/a" is there, the budget is asked for two new
	// folders.
	for (std::size_t end = folder.size(); end > 0 && end != std::string::npos; end = folder.rfind('/', end - 1))
		newFolders += !files::isFolder(folder.substr(0, end));
	const bool hasRoom = !body.empty() && budget.take(body.size(), newFolders);
	if (hasRoom && newFolders > 0)
		mkdirs(folder);
	ArrivingFile file(path);
	LOG_DEBUG("write %lu %s", (unsigned long)body.size(), path.c_str());
	const bool isStored = hasRoom && file.write(body) && file.takePlace(id);
	if (!isStored && !body.empty())
		LOG_ERROR("オープン失敗");
	body = {};
	return isStored;
}

// Takes the body out of the reply, so the archive's memory is gone when this returns and not only
// after the callback.
bool unpack(const std::string& directory, int id, DownloadBudget& budget, std::string& body)
{
	const std::string archive = std::exchange(body, {});
	mkdirs(downloadWritablePath() + directory);
	return UnzipFileTask::startUnzip(archive, id, directory, budget);
}

} // namespace

QVDownloadManager& QVDownloadManager::getInstance()
{
	// The Ref itself is on the heap and never deleted, so the manager isn't destroyed while the
	// program ends.
	static const Ref<QVDownloadManager>& instance = *new Ref<QVDownloadManager>(new QVDownloadManager);
	return *instance;
}

// --- the version step ------------------------------------------------------------------------------------------------

void QVDownloadManager::startDownloadJson(bool keepRetries)
{
	// A second start during a run is turned away. error() therefore clears isRunning_ before it
	// comes back here for a retry.
	if (isRunning())
		return;
	isRunning_ = true;
	stored_ = findStored();
	state_ = DownloadState::versionFile;
	retryCount_ = keepRetries ? retryCount_ : 0;
	get(device::options::loginHost.get() + "/version/" + KamoronExt::DeviceAccess::getGameVersion() + "/version.json",
	    largestVersionFile);
}

// Has no check for a run, as it goes on with the one that startDownloadJson() began. Coming from
// the version file, the count starts at 0, so the list has its own retries.
void QVDownloadManager::startDownloadList(bool keepRetries)
{
	isRunning_ = true;
	state_ = DownloadState::resourceList;
	retryCount_ = keepRetries ? retryCount_ : 0;
	get(getDownloadBaseUrl() + "dllist.txt", largestList);
}

void QVDownloadManager::get(const std::string& url, std::size_t mostBytes)
{
	const Ref<HttpRequest> request = HttpRequest::create();
	request->setUrl(url);
	request->setTimeLimits(connectSeconds, transferSeconds);
	request->setMostBytes(mostBytes);
	request->setQueue(queue);
	request->setReply({this, &QVDownloadManager::callbackHttpRequest});
	http::send(request);
}

void QVDownloadManager::callbackHttpRequest(HttpRequest* request, HttpReply* reply)
{
	// Without a reply there is neither status nor body to look at, so this must come first.
	if (!reply) {
		LOG_ERROR("callbackHttpRequest response==NULL");
		return error(DownloadErrorCode::noResponse);
	}
	LOG_DEBUG("isSucceed=%d,url=%s,code=%d", reply->success, request->getUrl().c_str(), reply->status);
	if (!reply->success) {
		LOG_WARNING("buffer=%lu", (unsigned long)reply->body.size());
		if (state_ == DownloadState::resourceFiles) {
			const DownloadResource& resource = *resources_[currentIndex_];
			LOG_WARNING("errorFile=%s,size=%d", resource.localPath.c_str(), resource.size);
		}
		return error(DownloadErrorCode::transport);
	}
	if (state_ == DownloadState::resourceFiles)
		return onResourceFile(*reply);
	if (state_ == DownloadState::resourceList) {
		// Counted before parsing, so an overlong list is refused before anything is built from it.
		// Exactly 200,000 line breaks still pass.
		if (std::ranges::count(reply->body, '\n') > longestList)
			return error(DownloadErrorCode::badResourceList);
		// The list is kept after the version step; startDownloadFile() works from it.
		resources_ = DownloadResource::parseList(reply->body);
		return complete();
	}
	const Ref<Dictionary> data = PicoJson::parseObject(reply->body);
	if (!data)
		return error(DownloadErrorCode::badVersionFile);
	setVersionData(data);
	startDownloadList();
}

// --- the file run ----------------------------------------------------------------------------------------------------

void QVDownloadManager::startDownloadFile(bool delayed)
{
	LOG_INFO("QVDownloadManager::startDownloadFile() running=%d,delay %d", isRunning(), delayed);
	if (isRunning())
		return;
	isRunning_ = true;
	stored_ = findStored();
	state_ = DownloadState::resourceFiles;
	currentRequestId_ = -1;
	currentIndex_ = 0;
	retryCount_ = 0;
	doneSize_ = totalSize_ = 0;
	// Each run has its own budget. The works hold it too, so one still busy after stop() keeps a
	// valid object.
	budget_ = std::make_shared<DownloadBudget>();
	asked_.clear();

	// Entries with a comment or without a size are not fetched. They must go before the sum below,
	// or the progress would count on bytes that never come.
	std::erase_if(resources_, [](const DownloadResource* each) { return !each->comment.empty() || each->size < 1; });
	LOG_INFO("reloadList %d", int(resources_.size()));
	for (const DownloadResource* resource : resources_)
		totalSize_ += resource->size;
	LOG_INFO("total size %lld", (long long)totalSize_);
	KamoronExt::DeviceAccess::setSleep(1);

	// Nothing to fetch is a success as well: the tables are committed and fileTarget is told.
	if (resources_.empty()) {
		state_ = DownloadState::done;
		complete();
	} else if (delayed) {
		Scheduler::get().once({this, &QVDownloadManager::showConfirmDialogDelay}, delaySeconds);
	} else {
		showConfirmDialog();
	}
}

// A method of its own, so that stop() can name it to the scheduler and cancel the delayed start.
void QVDownloadManager::showConfirmDialogDelay()
{
	showConfirmDialog();
}

void QVDownloadManager::showConfirmDialog()
{
	LOG_INFO("showConfirmDialog");
	next();
}

void QVDownloadManager::next()
{
	// Skipped files count as done. With stored_ at 12, the ids 10, 12 and 15 and the sizes 100,
	// 200 and 300, doneSize_ grows by 300 and 15 is next. On a retry the current file is still
	// newer than stored_, so nothing is added twice.
	for (; currentIndex_ < resources_.size() && resources_[currentIndex_]->id <= stored_; ++currentIndex_)
		doneSize_ += resources_[currentIndex_]->size;
	if (currentIndex_ == resources_.size()) {
		state_ = DownloadState::done;
		return complete();
	}
	askAhead();
	// The current file is newer than stored_, so askAhead() has asked for it at the latest now,
	// and asked_ isn't empty.
	currentRequestId_ = asked_.front().requestId;
}

// Goes on behind the last file asked for and skips each id that isn't above the highest one asked.
// With 10 stored, the ids 13, 12, 14 lead to requests for 13 and 14. next() skips 12 too once 13
// is stored; the two rules must agree, or replies would be taken for the wrong file.
void QVDownloadManager::askAhead()
{
	std::size_t index = currentIndex_;
	int last = stored_;
	if (!asked_.empty()) {
		index = asked_.back().index + 1;
		last = resources_[asked_.back().index]->id;
	}
	for (; index < resources_.size() && asked_.size() < mostAsked; ++index) {
		if (resources_[index]->id <= last)
			continue;
		last = resources_[index]->id;
		asked_.push_back({index, ask(index)});
	}
}

int QVDownloadManager::ask(std::size_t index)
{
	const DownloadResource& resource = *resources_[index];
	const Ref<HttpRequest> request = HttpRequest::create();
	// The path loses its first character and gains the id: "/img/a.png" with id 15 ends in
	// "img/a.png.15". An empty path would make substr() throw.
	request->setUrl(getDownloadBaseUrl() + resource.remotePath.substr(1) + "." + std::to_string(resource.id));
	request->setMostBytes(largestFile);
	request->setQueue(queue);
	request->setReply({this, &QVDownloadManager::callbackHttpRequest});
	HttpRequest::Work work;
	if (resource.isZip())
		work = [directory = resource.getDirectory(), id = resource.id, budget = budget_](std::string& body) {
			return unpack(directory, id, *budget, body);
		};
	else
		work = [path = downloadWritablePath() + resource.localPath, id = resource.id,
		        budget = budget_](std::string& body) { return store(path, id, *budget, body); };
	const bool isSynced = endsWithSync(index);
	if (isSynced)
		work = [work, folder = downloadWritablePath()](std::string& body) {
			// A failed flush makes the whole work fail, so the file isn't counted as stored.
			return work(body) && files::flush(folder);
		};
	request->setWork(std::move(work), isSynced || resource.isZip());
	LOG_DEBUG("DL %s", request->getUrl().c_str());
	http::send(request);
	return request->getId();
}

// True at the indexes 49, 99 and so on, and for the last file that will be fetched: of the ids 13,
// 12, 14, 11 that is 14, since nothing newer follows. ask() and onStored() must get the same
// answer, for the settings may only name a file whose work has flushed the disk.
bool QVDownloadManager::endsWithSync(std::size_t index) const
{
	const auto isNewer = [id = resources_[index]->id](const DownloadResource* each) { return each->id > id; };
	return (index + 1) % filesASync == 0 ||
	       std::none_of(resources_.begin() + std::ptrdiff_t(index) + 1, resources_.end(), isNewer);
}

// Takes the reply for the current file, so it relies on replies coming in the order of the
// requests.
void QVDownloadManager::onResourceFile(const HttpReply& reply)
{
	const DownloadResource& resource = *resources_[currentIndex_];
	if (reply.isWorkDone)
		return onStored();
	LOG_ERROR("ERRROR !!! %s", resource.remotePath.c_str());
	error(resource.isZip() ? DownloadErrorCode::notUnpacked : DownloadErrorCode::notWritten);
}

void QVDownloadManager::onStored()
{
	const DownloadResource& resource = *resources_[currentIndex_];
	stored_ = resource.id;
	if (endsWithSync(currentIndex_)) {
		// Written only after a flushed file. For those in between, findStored() has the mark to go
		// by.
		settings::setInt(storedKey, stored_);
		settings::flush();
	}
	doneSize_ += resource.size;
	++currentIndex_;
	retryCount_ = 0; // each file has its own attempts
	// Goes together with the step of currentIndex_ above, so that the front is again the current
	// file or a later one, if any was asked for.
	asked_.pop_front();
	next();
}

// Tells neither target. The mark is left in place, so that findStored() finds it at the next
// start.
void QVDownloadManager::stop()
{
	if (!isRunning_)
		return;
	http::dropQueue(queue);
	Scheduler::get().stop({this, &QVDownloadManager::showConfirmDialogDelay});
	state_ = DownloadState::none;
	stopped_ = std::exchange(budget_, nullptr);
	rest(); // the next run asks the disk what is stored
}

// --- how a step ends -------------------------------------------------------------------------------------------------

void QVDownloadManager::endStep()
{
	stored_ = std::max(stored_, ArrivingFile::readMark()); // the last reply may not have been heard
	// The mark may go only when the settings know as much and are on disk. With the mark at 120
	// and 100 in the settings it stays, or the files up to 120 would be fetched again.
	if (stored_ <= readStored() && settings::flush())
		ArrivingFile::removeMark();
	rest();
}

// Leaves state_ alone, because complete() and error() still read it afterwards.
void QVDownloadManager::rest()
{
	asked_.clear();
	currentRequestId_ = -1;
	isRunning_ = false;
	KamoronExt::DeviceAccess::setSleep(0);
}

void QVDownloadManager::complete()
{
	// Ends the run first, so that a target can start the next one from its onSuccess().
	endStep();
	if (state_ != DownloadState::done)
		return versionTarget.onSuccess();
	// Before the target is told, so that it finds the new tables in the pool.
	dataPool().commitLocalDP();
	fileTarget.onSuccess();
	// If the target has started another run, the list belongs to that one.
	if (!isRunning_)
		resources_.clear();
}

// Failures on the device's side end at once with the notice about room. Others are retried three
// times, four attempts in all, before a target or the player is asked. Clearing asked_ makes
// next() ask again from the current file on.
void QVDownloadManager::error(DownloadErrorCode code)
{
	LOG_ERROR("DL ERROR code=%d,step=%d", int(code), int(state_));
	asked_.clear();
	if (code == DownloadErrorCode::notWritten || code == DownloadErrorCode::notUnpacked) {
		endStep();
		return Screens::get().showNoRoom(Callback<>(this, &QVDownloadManager::giveUp));
	}
	if (retryCount_ < mostRetries) {
		++retryCount_;
		if (state_ == DownloadState::resourceFiles)
			return next();
		if (state_ == DownloadState::resourceList)
			return startDownloadList(true);
		isRunning_ = false;
		return startDownloadJson(true);
	}

	endStep();
	if (state_ != DownloadState::resourceFiles)
		versionTarget.onError();
	else if (fileTarget.onError)
		fileTarget.onError();
	else
		Screens::get().showYesNo("通信エラー",
		                         "通信エラーが発生いたしました。\nリトライいたしますか？\n\n"
		                         "※電波の良いところで再度お試しください。\nデータが破損する可能性がございます。",
		                         Callback<>(this, &QVDownloadManager::onRetryYes),
		                         Callback<>(this, &QVDownloadManager::giveUp));
}

void QVDownloadManager::giveUp()
{
	isGivenUp_ = true;
	Screens::get().restart();
}

// --- what others ask -------------------------------------------------------------------------------------------------

float QVDownloadManager::getTotalProgress() const
{
	constexpr float whole = 100, most = 99;
	if (state_ == DownloadState::done)
		return whole;
	if (state_ != DownloadState::resourceFiles || totalSize_ <= 0)
		return 0;
	// With 1000 bytes in total, 300 done and 200 of the current file received, this gives 50. The
	// cap keeps 100 for a finished run, even when the bytes received exceed the sizes in the list.
	const std::int64_t size = http::getReceived(currentRequestId_) + doneSize_;
	return std::min(float(double(size) / double(totalSize_) * whole), most);
}

int QVDownloadManager::getDownloadCount() const
{
	// With −1 stored, the ids 0, 5 and 9 count as two.
	const int stored = std::max(stored_, 0); // 0 was never counted
	return int(std::count_if(resources_.begin(), resources_.end(),
	                         [&](const DownloadResource* each) { return each->id > stored; }));
}

bool QVDownloadManager::isDownloadComplete() const
{
	return state_ == DownloadState::done || getDownloadCount() == 0;
}

void QVDownloadManager::resetDownloadProgress()
{
	if (isRunning())
		return;
	// The mark has to go as well, since findStored() takes the higher of the two and would bring
	// the old number back. The files themselves stay on disk.
	ArrivingFile::removeMark();
	stored_ = 0;
	settings::setInt(storedKey, 0);
	settings::flush();
}

std::string QVDownloadManager::getVersionText(const char* key) const
{
	const Object* const value = versionData_ ? versionData_->get(key) : nullptr;
	// Only an exact Text will do, which also makes the cast valid. Without version data or the key
	// the result is "".
	return isExactly<Text>(value) ? static_cast<const Text*>(value)->get() : "";
}

std::string QVDownloadManager::getMovieFileName() const
{
	const std::string name = getVersionText("movie_file_name");
	// A name that join() refuses is treated like none, so getMovieURL() and getMovieSavedPath()
	// never work with it.
	if (name.empty() || files::join("", name))
		return name;
	LOG_ERROR("the movie's path leads out of the download folder: '%s'", name.c_str());
	return "";
}

int QVDownloadManager::getMovieSize() const
{
	return parseInt(getVersionText("movie_file_size"));
}

std::string QVDownloadManager::getMovieURL() const
{
	const std::string name = getMovieFileName();
	return name.empty() ? "" : getDownloadBaseUrl() + name;
}

std::string QVDownloadManager::getMovieSavedPath() const
{
	return files::join(downloadWritablePath(), getMovieFileName()).value_or("");
}

bool QVDownloadManager::hasMovieFile() const
{
	const bool hasFile = files::getSize(getMovieSavedPath()) > 0; // a power cut may have emptied it
	LOG_INFO("hasMovieFile=%d", hasFile);
	return hasFile;
}

// --- without a use ---------------------------------------------------------------------------------------------------

bool QVDownloadManager::unzip(const HttpReply& reply, const DownloadResource& resource)
{
	const double start = clock::getSteadySeconds();
	// A budget just for this call; the one of a running download isn't touched.
	DownloadBudget budget;
	const bool isUnpacked = UnzipFileTask::startUnzip(reply.body, resource.id, resource.getDirectory(), budget);
	LOG_INFO("checktime file %ld", long((clock::getSteadySeconds() - start) * 1000));
	return isUnpacked;
}

void QVDownloadManager::onConfirmYes()
{
	settings::setBool("VELMORA_DEFAULTS_KEY_SHOW_DLDIALOG", true);
}
