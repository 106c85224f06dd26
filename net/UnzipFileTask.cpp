#include "net/UnzipFileTask.h"

#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "engine/net/Http.h"
#include "engine/storage/Archive.h"
#include "engine/storage/Files.h"
#include "net/ArrivingFile.h"
#include "net/KamoronExt.h"

namespace {

constexpr std::size_t blockSize = 32768;

bool copyMember(Archive& archive, std::size_t member, ArrivingFile& file)
{
	if (!archive.start(member))
		return false;
	char block[blockSize];
	std::int64_t count;
	while ((count = archive.read(block, sizeof block)) > 0)
		if (!file.write({block, std::size_t(count)}))
			return false;
	return count == 0;
}

bool unpackMembers(Archive& archive, int resource, const std::string& directory)
{
	// Each file waits for the next one: the last must take its place together with the mark.
	std::unique_ptr<ArrivingFile> file;
	const std::vector<Archive::Member>& members = archive.getMembers();
	for (std::size_t i = 0; i < members.size(); ++i) {
		const auto& [name, packedSize, size, hasSlash] = members[i];
		LOG_DEBUG("zip %s %lu %lu", name.c_str(), (unsigned long)packedSize, (unsigned long)size);
		const std::optional<std::string> path = files::join(downloadWritablePath(), directory + "/" + name);
		if (!path) {
			LOG_ERROR("a member of an archive leads out of the download folder: '%s'", name.c_str());
		} else if (name.find('.') == std::string::npos && packedSize == 0 && size == 0) {
			if (!files::makeFolder(*path))
				return false;
		} else if (packedSize > 0 && size > 0) {
			if (file && !file->takePlace())
				return false;
			file = std::make_unique<ArrivingFile>(*path);
			if (!copyMember(archive, i, *file))
				return false;
		}
	}
	return !file || file->takePlace(resource);
}

} // namespace

UnzipFileTask& UnzipFileTask::getInstance()
{
	static const Ref<UnzipFileTask> task(new UnzipFileTask); // its thread ends before the program does
	return *task;
}

UnzipFileTask::~UnzipFileTask()
{
	finish();
}

void UnzipFileTask::startUnzip(HttpReply* reply, const DownloadResource* resource, Callback<UnzipFileTask*> onSuccess,
                               Callback<UnzipFileTask*> onError)
{
	const std::string directory = resource->getDirectory();
	LOG_INFO("startUnzip stIsRunning=%d,dir?=%s", isRunning_, directory.c_str());
	if (isRunning_)
		return;
	isRunning_ = true;
	onSuccess_ = std::move(onSuccess);
	onError_ = std::move(onError);
	thread_ = std::thread([this, run = ++run_, archive = std::move(reply->body), id = resource->id, directory] {
		const double start = clock::getSteadySeconds();
		isUnpacked_ = unpack(archive, id, directory);
		LOG_INFO("UnzipTask Finish state=%d,thread=%p", isUnpacked_ ? 1 : -1, static_cast<void*>(this));
		mainThread::post([run, seconds = float(clock::getSteadySeconds() - start)] {
			if (UnzipFileTask& task = getInstance(); task.isRunning_ && task.run_ == run)
				task.update(seconds);
		});
	});
	LOG_INFO("スレッド開始 %p", static_cast<void*>(this));
}

void UnzipFileTask::update(float seconds)
{
	LOG_INFO("UnzipFileTask schedule=%f,thread %p", double(seconds), static_cast<void*>(this));
	const Callback<UnzipFileTask*> onSuccess = onSuccess_, onError = onError_;
	(finish() ? onSuccess : onError)(this);
}

bool UnzipFileTask::finish()
{
	if (!isRunning_)
		return false;
	thread_.join();
	isRunning_ = false;
	onSuccess_ = onError_ = {};
	return isUnpacked_;
}

bool UnzipFileTask::unpack(const std::string& archive, int resource, const std::string& directory)
{
	const std::optional<std::string> path = tempFilePath();
	if (!path)
		return false;
	bool isUnpacked = false;
	if (files::write(*path, archive)) {
		LOG_INFO("tmpwriteok");
		if (const std::unique_ptr<Archive> opened = Archive::open(*path))
			isUnpacked = unpackMembers(*opened, resource, directory);
	}
	files::remove(*path);
	return isUnpacked;
}
