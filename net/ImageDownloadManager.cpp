/*
 * Fetches pictures in the background and tells which ones are there. Lists from the server and
 * single requests fill a queue; the worker's thread takes its head, has the main thread send the
 * request, gets the bytes back through answer() and writes them to the disk. Each picture is
 * queued three times, which makes the repeats after a failure. When the server names a new
 * version, the worker halts between two pictures until a timer has deleted the old set and let it
 * go on.
 */
#include "net/ImageDownloadManager.h"

#include "engine/base/MainThread.h"
#include "engine/net/Http.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Sprite.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "net/ArrivingFile.h"
#include "net/ImageDownloadFile.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"

#include <condition_variable>
#include <deque>
#include <fstream>
#include <mutex>
#include <thread>

namespace {

constexpr char versionKey[] = "DL_IMAGE_VERSION";
constexpr int attempts = 3;
constexpr float scheduleSeconds = 1;
constexpr double connectSeconds = 5, transferSeconds = 50;

/// Names the pictures that were stored here, a path a line. A new set replaces these only: the resource list brings
/// others to the same folders, and would not bring them again.
std::string getStoredListPath()
{
	return downloadWritablePath() + "/.pictures";
}

/// Before the picture itself, or a sudden end could leave one that is never deleted.
bool enterInStoredList(const std::string& path)
{
	std::ofstream list(getStoredListPath(), std::ios::binary | std::ios::app);
	list << path + "\n";
	// Closing writes out what is still buffered, so a full disk may show only here; the stream is
	// asked afterwards.
	list.close();
	return bool(list);
}

/// A power cut may have emptied it; then it comes anew.
bool isThere(const std::string& place)
{
	return files::getSize(place) > 0;
}

// The list itself goes last: after a sudden end in the middle it still names everything, and the
// deletion can be done again.
void removeStored()
{
	for (const std::string& path : split(files::read(getStoredListPath()).value_or(""), "\n"))
		if (const auto place = files::join(downloadWritablePath(), path))
			files::remove(*place);
	files::remove(getStoredListPath());
}

} // namespace

using FilePointer = std::unique_ptr<ImageDownloadFile>;

/// The queue, and the thread that leads each picture through it: looks whether it is there, has the main thread fetch
/// it, writes it. Holds plain values only.
class ImageDownloadManager::Worker {
public:
	Worker() : thread_([this] { run(); }) { LOG_INFO("スレッド開始 %p", static_cast<void*>(this)); }
	// Without the wake-up a sleeping worker would never see the flag, and join would wait for
	// ever. A write under way is finished; what is still queued is dropped.
	~Worker()
	{
		change([this] { isEnding_ = true; });
		thread_.join();
	}

	/// Three entries in a row, one for each attempt.
	void append(const std::string& baseUrl, const std::string& path, const std::string& place)
	{
		// After a success the other entries find the file there and are merely popped; after a
		// failure the next one tries again at once.
		change([&] {
			for (int i = 0; i < attempts; ++i)
				queue_.push_back(std::make_unique<ImageDownloadFile>(baseUrl, path, place));
		});
	}

	/// The first attempt comes right behind the picture under way, the others at the end.
	void cutIn(const std::string& baseUrl, const std::string& path, const std::string& place)
	{
		// The head may be under way, so the new picture goes in second: A A A B B B becomes A X A
		// A B B B X X.
		change([&] {
			auto file = std::make_unique<ImageDownloadFile>(baseUrl, path, place);
			if (queue_.size() < 2) {
				queue_.push_back(std::move(file));
			} else {
				LOG_INFO("割り込み count=%d", int(queue_.size()));
				// Only the deque's pointers move, not the files they own, so inFlight_ stays
				// valid.
				queue_.insert(queue_.begin() + 1, std::move(file));
			}
			for (int i = 1; i < attempts; ++i)
				queue_.push_back(std::make_unique<ImageDownloadFile>(baseUrl, path, place));
		});
	}

	bool isQueueEmpty()
	{
		const std::lock_guard lock(mutex_);
		return queue_.empty();
	}

	void setRunning(bool isRunning)
	{
		change([&] { isRunning_ = isRunning; });
	}

	// A new set of pictures: announced; the worker stands still for it; the old set is gone.

	void announceVersion(const std::string& version)
	{
		// A further announcement replaces the version and, if the worker was ready, makes it
		// confirm once more.
		change([&] {
			newVersion_ = version;
			versionChange_ = VersionChange::announced;
		});
	}
	/// The new version, once the worker stands still.
	std::optional<std::string> getReadyVersion()
	{
		const std::lock_guard lock(mutex_);
		return versionChange_ == VersionChange::ready ? std::optional(newVersion_) : std::nullopt;
	}
	void finishVersion()
	{
		change([this] { versionChange_ = VersionChange::none; });
	}

	/// The answer to a request of `startDownload`; none for a failure.
	void answer(std::optional<std::string> body)
	{
		// A failure ends the picture right here. A body is only laid down, so that the slow
		// writing happens on the worker's thread.
		change([&] {
			if (!inFlight_)
				return;
			if (body)
				arrived_ = std::move(body);
			else
				endImageWrite(ImageDownloadFile::State::failed);
		});
	}

private:
	enum class VersionChange { none, announced, ready };
	using State = ImageDownloadFile::State;

	// Changes from outside go through here, because the worker sleeps without a time limit and has
	// to be woken. It is woken after the lock is released, so it needn't wait for it.
	template <class Do>
	void change(Do what)
	{
		{
			const std::lock_guard lock(mutex_);
			what();
		}
		changed_.notify_one();
	}

	// Holds the lock except while it sleeps or writes. Bytes that have arrived come first, even
	// during a pause; a pause only keeps step() from being called.
	void run()
	{
		std::unique_lock lock(mutex_);
		while (!isEnding_)
			if (arrived_)
				imageWrite(lock);
			else if (!isRunning_ || !step())
				changed_.wait(lock);
	}

	/// Does one thing, if there is any.
	bool step()
	{
		// Comes before the look at the version, so "ready" means that no request and no write is
		// under way. It also keeps the requests to one at a time.
		if (inFlight_) {
			if (inFlight_->state == State::waiting)
				return false;
			LOG_DEBUG("ダウンロード終了 %s,sureddo=%p", inFlight_->getUrl().c_str(), static_cast<void*>(this));
			if (inFlight_->state == State::failed)
				LOG_WARNING("DL ERROR");
			// Cleared first, as the pop destroys the file that it points to.
			inFlight_ = nullptr;
			queue_.pop_front();
		} else if (versionChange_ != VersionChange::none) {
			if (versionChange_ == VersionChange::ready)
				return false;
			LOG_INFO("versionup %d", int(versionChange_));
			versionChange_ = VersionChange::ready;
		} else if (queue_.empty()) {
			return false;
		} else if (isThere(queue_.front()->getPlace())) {
			LOG_DEBUG("DL済み %s", queue_.front()->getWritePath().c_str());
			queue_.pop_front();
		} else {
			// The entry stays in the queue until its end is marked; the main thread gets only a
			// copy of the address.
			inFlight_ = queue_.front().get();
			mainThread::post([url = inFlight_->getUrl()] { getInstance().startDownload(url); });
		}
		return true;
	}

	// Called with the lock held and bytes in arrived_, and returns with it held. It is released
	// for the disk work, so that others can go on queueing; the head stays alive meanwhile, since
	// only this thread pops.
	void imageWrite(std::unique_lock<std::mutex>& lock)
	{
		const std::string path = inFlight_->getWritePath(), place = inFlight_->getPlace();
		const std::string folder = inFlight_->getDirPath();
		const std::string body = std::move(*std::exchange(arrived_, std::nullopt));
		lock.unlock();
		mkdirs(folder);
		ArrivingFile file(place);
		const bool isWritten = enterInStoredList(path) && file.write(body) && file.takePlace();
		// Picked up at once, before a later call can change errno.
		const int reason = isWritten ? 0 : errno;
		LOG_DEBUG("write %lu,err %s,ok=%d", (unsigned long)body.size(), std::strerror(reason), isWritten);
		if (!isWritten)
			LOG_WARNING("writeerrorr");
		lock.lock();
		// Also when it wasn't written: then the picture's next entry in the queue finds it missing.
		endImageWrite(State::done);
	}

	// Needs the lock. Only marks the picture; the next step() pops it.
	void endImageWrite(State state)
	{
		LOG_DEBUG("endImageWrite %p", static_cast<void*>(inFlight_));
		inFlight_->state = state;
	}

	std::mutex mutex_; // guards all below
	std::condition_variable changed_;
	std::deque<FilePointer> queue_;
	ImageDownloadFile* inFlight_ = nullptr; // the head of the queue, while it is being fetched
	std::optional<std::string> arrived_;    // its bytes, until they are written
	VersionChange versionChange_ = VersionChange::none;
	std::string newVersion_;
	bool isRunning_ = true, isEnding_ = false;
	// Declared last, because it starts during construction and run() uses the members above
	// straight away.
	std::thread thread_;
};

ImageDownloadManager& ImageDownloadManager::getInstance()
{
	static const Ref<ImageDownloadManager> manager(new ImageDownloadManager); // its thread ends before the program does
	return *manager;
}

ImageDownloadManager::ImageDownloadManager() : worker_(new Worker)
{
	// The worker can't call for the deletion itself; it is asked once a second whether it stands
	// still.
	Scheduler::get().every({this, &ImageDownloadManager::schedule}, scheduleSeconds);
	ZKNetConnection::getInstance().onLoading = {this, &ImageDownloadManager::addLoadingData};
}

ImageDownloadManager::~ImageDownloadManager() = default;

// --- what to fetch ---------------------------------------------------------------------------------------------------

void ImageDownloadManager::addLoadingData(Dictionary* block)
{
	if (!block)
		return;
	LOG_DEBUG("ImageDownloadManager::addLoadingData()");
	const Text* const baseUrl = block->get<Text>("base_url");
	const Array* const paths = block->get<Array>("image_list");
	const Text* const version = block->get<Text>("version");
	if (!baseUrl || !paths || !version) {
		LOG_WARNING("loadinglist NULL");
		return;
	}

	const std::string former = settings::getText(versionKey);
	// With no version stored yet there is no old set to replace, so this one is simply noted.
	if (former.empty()) {
		settings::setText(versionKey, version->get());
		settings::flush();
	}
	// Announced before the paths are queued, or the worker could take an old file for the new
	// picture and skip it.
	const bool isNewSet = !former.empty() && former != version->get();
	if (isNewSet)
		worker_->announceVersion(version->get());

	int count = 0;
	for (const Ref<Object>& element : *paths) {
		const Text* const path = as<const Text>(element.get());
		const std::string place = path ? createAbsolutePath(path->get()) : "";
		if (place.empty())
			continue;
		const bool isFound = isImageExist(path->get());
		LOG_DEBUG("dl url=%s,localpath=%s,find %d", (baseUrl->get() + path->get()).c_str(), place.c_str(), isFound);
		// With a new set, pictures that are there are queued as well, since their files may be
		// about to go. Those that survive the deletion are skipped by the worker.
		if (isFound && !isNewSet)
			continue;
		worker_->append(baseUrl->get(), path->get(), place);
		count += attempts;
	}
	LOG_DEBUG("ImageList add=%d", count);
}

void ImageDownloadManager::addBusyouImageL(int picture)
{
	const QVDataPool& pool = dataPool();
	const std::optional<std::string> pattern = pool.getString("loading.card_img_url");
	const std::optional<std::string> baseUrl = pool.getString("loading.base_url");
	if (!pattern || !baseUrl)
		return;
	// The two may name different hosts; only the length counts.
	const std::string url = replaceAll(*pattern, "%d", std::to_string(picture));
	if (url.size() <= baseUrl->size())
		return;
	// With a base of 20 characters the path begins at the 21st, and the first 20 of the picture's
	// own address serve as its base.
	const std::string path = url.substr(baseUrl->size());
	if (const std::string place = createAbsolutePath(path); !place.empty() && !isImageExist(path))
		worker_->cutIn(url.substr(0, baseUrl->size()), path, place);
}

void ImageDownloadManager::addBusyouImageWin(int picture)
{
	const std::optional<std::string> baseUrl = dataPool().getString("loading.base_url");
	// Picture 12 gives "/publicimg/c/win/cu_12.png". It waits at the end of the queue.
	const std::string path = format("/publicimg/c/win/cu_%d.png", picture);
	if (baseUrl && !isImageExist(path))
		worker_->append(*baseUrl, path, createAbsolutePath(path));
}

// --- requests --------------------------------------------------------------------------------------------------------

void ImageDownloadManager::startDownload(const std::string& url)
{
	LOG_DEBUG("download %s", url.c_str());
	const Ref<HttpRequest> request = HttpRequest::create();
	request->setUrl(url);
	request->setTimeLimits(connectSeconds, transferSeconds);
	request->setReply({this, &ImageDownloadManager::callbackHttpRequest});
	http::send(request);
}

void ImageDownloadManager::callbackHttpRequest(HttpRequest*, HttpReply* reply)
{
	LOG_DEBUG("download callbac %lu,スレッド=%p", (unsigned long)reply->body.size(), static_cast<void*>(this));
	// An empty body counts as a failure, because an empty file counts as missing. Both outcomes
	// must be answered, or the picture would stay under way and hold up the queue.
	if (reply->success && !reply->body.empty())
		return worker_->answer(std::move(reply->body));
	LOG_WARNING("DLエラー");
	worker_->answer(std::nullopt);
}

// --- a new set of pictures -------------------------------------------------------------------------------------------

void ImageDownloadManager::schedule()
{
	if (worker_->getReadyVersion())
		startVersionUp();
}

// Runs while the worker stands still, so nothing is written during the deletion. The version is
// stored only afterwards: if the program ends in between, the old one still differs and the set is
// announced again. The cache is emptied before the worker goes on, or deleted pictures would still
// count as there.
void ImageDownloadManager::startVersionUp()
{
	LOG_INFO("startVersionUp1");
	removeStored();
	LOG_INFO("startVersionUp2");
	settings::setText(versionKey, worker_->getReadyVersion().value_or(""));
	LOG_INFO("startVersionUp2.1");
	settings::flush();
	LOG_INFO("startVersionUp2.2");
	LOG_INFO("startVersionUp3");
	forgetFiles();
	worker_->finishVersion();
	LOG_INFO("startVersionUp4");
}

// --- what is there ---------------------------------------------------------------------------------------------------

bool ImageDownloadManager::isImageExist(const std::string& path)
{
	// Only finds are remembered, until forgetFiles(); a missing picture is looked for on the disk
	// each time, as it may have arrived.
	if (existenceCache_->has(path))
		return true;
	if (!isThere(createAbsolutePath(path)))
		return false;
	existenceCache_->set(path, "");
	return true;
}

// True for an empty list; the list itself must not be null.
bool ImageDownloadManager::isImagesExist(const Array* paths)
{
	for (const Ref<Object>& path : *paths)
		if (!isImageExist(textOf(path)))
			return false;
	return true;
}

Ref<Sprite> ImageDownloadManager::getSprite(const std::string& path)
{
	if (!isImageExist(path)) {
		LOG_INFO("getSprite NULL %s", path.c_str());
		return nullptr;
	}
	LOG_INFO("getSprite OK %s", path.c_str());
	return Sprite::create(createAbsolutePath(path));
}

void ImageDownloadManager::forgetFiles()
{
	existenceCache_->clear();
}

// 1 when the queue is empty, else 0. Spare entries count too, so it stays 0 until the last is
// popped.
int ImageDownloadManager::getDownloadState() const
{
	return worker_->isQueueEmpty() ? 1 : 0;
}

// A request already sent isn't called back, and its bytes are still written; only the next step
// waits.
void ImageDownloadManager::applicationDidEnterBackground()
{
	LOG_INFO("applicationDidEnterBackground");
	worker_->setRunning(false);
}

void ImageDownloadManager::applicationWillEnterForeground()
{
	LOG_INFO("applicationWillEnterForeground");
	worker_->setRunning(true);
}

// "" stands both for an empty path and for one that leads out of the folder.
std::string ImageDownloadManager::createAbsolutePath(const std::string& path)
{
	if (path.empty())
		return "";
	const std::optional<std::string> place = files::join(downloadWritablePath(), path);
	if (!place)
		LOG_ERROR("a picture's path leads out of the download folder: '%s'", path.c_str());
	return place.value_or("");
}

std::string ImageDownloadManager::createImageSavePath()
{
	return downloadWritablePath() + "/";
}
