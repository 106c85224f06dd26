// Fetches the pictures of the title screen, which the server may change at any time. When its list differs from the one
// saved after the last complete download, all are fetched again.
//
//     notices::observe(JWMainVisualDownLoader::imagesFinished, {this, &BootLayer::onTitlePictures});
//     loader = JWMainVisualDownLoader::create();
//     loader->downloadInfo();
//
// The end always comes, whatever fails; then the boot scene calls `saveVersionFile` and lets the downloader go.
#pragma once

#include "util/Game.h"

namespace engine {
class HttpReply;
class HttpRequest;
} // namespace engine

class JWMainVisualDownLoader : public Object {
public:
	static Ref<JWMainVisualDownLoader> create();

	/// Posted when the list has been fetched and compared.
	static constexpr char infoFinished[] = "WVJWMainVisualDownLoader_mainVisualDownloadInfoFinished";
	/// Posted at the end, with the downloader.
	static constexpr char imagesFinished[] = "WVJWMainVisualDownLoader_mainVisualDownloadImagesFinished";

	void downloadInfo();
	/// Remembers the list, if all of its pictures were fetched and written in this run.
	void saveVersionFile() const;

	/// Does the fetched list differ from the saved one? False also when the folder can't be made.
	bool isDownloadImageFiles() const;
	/// Texts: the paths of the pictures that were written, or of all when the saved ones still hold.
	Array* getMainVisualImageList() const { return images_; }

	// --- where they lie ----------------------------------------------------------------------------------------------

	/// Made when it is missing; "" when that fails.
	static std::string getMainVisualDirectoryPath();
	/// The saved list: a property list with the addresses under "0", "1", …
	static std::string getMainVisualVersionFilePath();
	/// A picture's path by its address, of which the last part counts; none for a bad name, or without the folder.
	static std::optional<std::string> convertUrlToCacheDir(const std::string& url);

private:
	JWMainVisualDownLoader() = default;

	void get(const std::string& url, const char* tag, Callback<HttpRequest*, HttpReply*> reply);
	static bool isReceived(const HttpReply* reply);
	void onHttpRequestImageJsonCompleted(HttpRequest* request, HttpReply* reply);
	void downloadVisuals();
	void onHttpRequestImageCompleted(HttpRequest* request, HttpReply* reply);
	void writeImageFile(const std::string& url, const std::string& bytes);
	static void eraseFileNamesAtDirectoryPath(const std::string& folder);
	void countImage();
	void netConnectionError();

	Ref<Array> urls_ = Array::create(), images_ = Array::create();
	Ref<Dictionary> index_ = Dictionary::create(); // the addresses under "0", "1", …
	int doneCount_ = 0;                            // pictures answered, well or not
	bool isFetchingImages_ = false;
};
