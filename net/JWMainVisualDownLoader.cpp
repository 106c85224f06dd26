/*
 * Works in two rounds of requests: first the JSON list of addresses, then, if the list or a file
 * on disk differs, the pictures themselves. The replies come back as callbacks, and doneCount_
 * counts them up to the size of urls_, which posts the end. urls_ and index_ are built together
 * from the list, while images_ grows with each file that was written. saveVersionFile compares
 * these, so it belongs after the end.
 */
#include "net/JWMainVisualDownLoader.h"

#include "device/Options.h"
#include "engine/base/Notices.h"
#include "engine/graphics/Texture.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"
#include "net/KamoronExt.h"
#include "net/QVDownloadManager.h"
#include "util/AppUtil.h"

namespace {

constexpr double connectSeconds = 5, transferSeconds = 50;
constexpr int mostPictures = 50;           // the title shows one after another
// 6 << 20 is 6,291,456 bytes, so fifty pictures at this limit come to 300 MiB.
constexpr std::size_t mostBytes = 6 << 20; // of each; all may come at once

/// Is every text of the first also in the second, and nothing else?
bool isSameDictionary(const Dictionary* fetched, const Dictionary* saved)
{
	// Keys are unique, so with equal sizes it is enough to look in one direction. A null on either
	// side counts as different.
	if (!fetched || !saved || fetched->size() != saved->size())
		return false;
	for (const auto& entry : *fetched)
		if (!saved->get(entry.id) || textOf(saved->get(entry.id)) != textOf(entry.value))
			return false;
	return true;
}

} // namespace

Ref<JWMainVisualDownLoader> JWMainVisualDownLoader::create()
{
	return new JWMainVisualDownLoader;
}

// --- the list --------------------------------------------------------------------------------------------------------

void JWMainVisualDownLoader::downloadInfo()
{
	// netConnectionError reads this flag: while it is false, a failure ends the whole run instead
	// of counting as one picture.
	isFetchingImages_ = false;
	const QVDownloadManager& downloads = QVDownloadManager::getInstance();
	const Dictionary* const version = downloads.getVersionData();
	const std::string named = downloads.getImageJsonUrl();
	const std::string url = version ? named : device::options::titlePicturesAddress.get();
	LOG_INFO("JWMainVisualDownLoader::downloadInfo() CHK A %s", version ? textOf(version->get("version")).c_str() : "");
	LOG_INFO("JWMainVisualDownLoader::downloadInfo() CHK B %s", named.c_str());
	LOG_INFO("JWMainVisualDownLoader::downloadInfo() CHK C %s", url.c_str());
	get(url, "REQUESTTAG_IMGJSON", {this, &JWMainVisualDownLoader::onHttpRequestImageJsonCompleted});
}

void JWMainVisualDownLoader::get(const std::string& url, const char* tag, Callback<HttpRequest*, HttpReply*> reply)
{
	const Ref<HttpRequest> request = HttpRequest::create();
	request->setUrl(url);
	request->setTag(tag);
	request->setTimeLimits(connectSeconds, transferSeconds);
	request->setMostBytes(mostBytes);
	request->setReply(std::move(reply));
	http::send(request);
}

bool JWMainVisualDownLoader::isReceived(const HttpReply* reply)
{
	if (!reply)
		LOG_WARNING("JWMainVisualDownLoaderonHttpRequestImageJsonCompleted response is null");
	else if (!reply->success)
		LOG_WARNING("JWMainVisualDownLoaderonHttpRequestImageJsonCompleted response failed");
	// The branches above only log, so null has to be tested once more before success is read.
	return reply && reply->success;
}

void JWMainVisualDownLoader::onHttpRequestImageJsonCompleted(HttpRequest*, HttpReply* reply)
{
	if (!isReceived(reply))
		return netConnectionError();

	urls_ = Array::create();
	images_ = Array::create();
	index_ = Dictionary::create();
	// A body that isn't a JSON array leaves the list empty; the end is then still posted, without
	// pictures.
	if (const Ref<Array> list = as<Array>(AppUtil::decodeJson(reply->body)))
		for (const Ref<Object>& url : *list) {
			if (urls_->size() == mostPictures)
				break;
			// The key is the size before the append, so the first address gets "0" and the
			// fiftieth "49".
			index_->set(std::to_string(urls_->size()), textOf(url));
			urls_->append(Text::create(textOf(url)));
		}

	if (isDownloadImageFiles()) {
		// Must be 0 before the first request goes out, because the first picture's reply takes it
		// as the sign to empty the folder.
		doneCount_ = 0;
		notices::post(infoFinished);
		return downloadVisuals();
	}
	// The saved files still hold, so all count as done. Without a folder this branch is taken too,
	// and images_ stays empty.
	doneCount_ = urls_->size();
	for (const Ref<Object>& url : *urls_)
		if (auto path = convertUrlToCacheDir(textOf(url)))
			images_->append(Text::create(std::move(*path)));
	notices::post(infoFinished);
	notices::post(imagesFinished, this);
}

bool JWMainVisualDownLoader::isDownloadImageFiles() const
{
	if (getMainVisualDirectoryPath().empty())
		return false;
	// The files are looked at before the lists: a saved list may match although a picture is gone.
	for (const Ref<Object>& url : *urls_)
		if (files::getSize(convertUrlToCacheDir(textOf(url)).value_or("")) <= 0) // a power cut may have emptied it
			return true;
	return !isSameDictionary(index_, propertyList::read(getMainVisualVersionFilePath()));
}

void JWMainVisualDownLoader::saveVersionFile() const
{
	// After a complete run with a new list this is still true, since the saved one is old. With
	// five addresses and four files written, the sizes differ and nothing is saved.
	if (!isDownloadImageFiles())
		LOG_INFO("JWMainVisualDownLoader::saveVersionFile()　isDownloadImageFiles NG");
	else if (!urls_->isEmpty() && images_->size() == urls_->size())
		propertyList::write(*index_, getMainVisualVersionFilePath());
}

// --- the pictures ----------------------------------------------------------------------------------------------------

void JWMainVisualDownLoader::downloadVisuals()
{
	isFetchingImages_ = true;
	// With no request there is no reply to count, so the end has to be posted here.
	if (urls_->isEmpty())
		notices::post(imagesFinished, this);
	for (const Ref<Object>& url : *urls_)
		get(textOf(url), "REQUESTTAG_IMGFILE", {this, &JWMainVisualDownLoader::onHttpRequestImageCompleted});
}

void JWMainVisualDownLoader::onHttpRequestImageCompleted(HttpRequest* request, HttpReply* reply)
{
	if (!isReceived(reply))
		return netConnectionError();
	LOG_INFO("%s completed", request->getTag().c_str());
	// Only the first answer finds 0 here, so later pictures don't erase earlier ones. The saved
	// list lies in the same folder and goes too, so a run cut short after this leaves no list
	// behind.
	if (doneCount_ == 0) {
		eraseFileNamesAtDirectoryPath(getMainVisualDirectoryPath());
		textures::dropAll();
	}
	writeImageFile(request->getUrl(), reply->body);
	// Counted after writing, because the last count posts the end and observers then read images_.
	countImage();
}

void JWMainVisualDownLoader::writeImageFile(const std::string& url, const std::string& bytes)
{
	if (std::optional<std::string> path = convertUrlToCacheDir(url); path && files::write(*path, bytes))
		images_->append(Text::create(std::move(*path)));
}

void JWMainVisualDownLoader::eraseFileNamesAtDirectoryPath(const std::string& folder)
{
	if (!folder.empty())
		files::removeAllBelow(folder);
}

void JWMainVisualDownLoader::countImage()
{
	if (++doneCount_ == urls_->size())
		notices::post(imagesFinished, this);
}

void JWMainVisualDownLoader::netConnectionError()
{
	LOG_INFO("~JWMainVisualDownLoader::netConnectionError()");
	if (isFetchingImages_)
		return countImage();
	// The list itself failed. Empty urls_ also keep saveVersionFile from writing; infoFinished
	// isn't posted on this way.
	urls_ = Array::create();
	images_ = Array::create();
	doneCount_ = 0;
	notices::post(imagesFinished, this);
}

// --- where they lie --------------------------------------------------------------------------------------------------

std::string JWMainVisualDownLoader::getMainVisualDirectoryPath()
{
	const std::string folder = downloadWritablePath() + "/mainvisuals";
	return files::isFolder(folder) || files::makeFolder(folder) ? folder : "";
}

std::string JWMainVisualDownLoader::getMainVisualVersionFilePath()
{
	const std::string folder = getMainVisualDirectoryPath();
	return folder.empty() ? "" : folder + "/image.json";
}

std::optional<std::string> JWMainVisualDownLoader::convertUrlToCacheDir(const std::string& url)
{
	const std::string folder = getMainVisualDirectoryPath();
	// From "a/b.png" this takes "b.png". Without a "/" rfind gives npos, and adding 1 wraps to 0,
	// so the whole text is the name. Addresses with the same last part share one file.
	return folder.empty() ? std::nullopt : files::join(folder, url.substr(url.rfind('/') + 1));
}
