// Fetches pictures in the background while the game goes on, one at a time: those that the server's replies name, and
// cards that screens ask for. What is there already isn't fetched. Each is tried up to three times; the player hears
// nothing of failures.
//
//     ImageDownloadManager::getInstance().addBusyouImageL(card->getGraphicId());
//
// When the server announces a new set of pictures, the old ones are deleted first.
//
// Main thread only, except `getDownloadState`.
#pragma once

#include "util/Game.h"

#include <memory>

namespace engine {
class HttpReply;
class HttpRequest;
class Sprite;
} // namespace engine

class ImageDownloadManager : public Object {
public:
	/// The first call starts the work, and hears the replies of the game server from then on.
	static ImageDownloadManager& getInstance();
	~ImageDownloadManager() override;

	// --- what to fetch -----------------------------------------------------------------------------------------------

	/// A reply's "loading" block: "base_url", "image_list" (paths below it, which are also those in the download
	/// folder) and "version". Null does nothing.
	void addLoadingData(Dictionary* block);
	/// A card's large picture, by picture id. It comes next.
	void addBusyouImageL(int picture);
	/// A card's picture without background.
	void addBusyouImageWin(int picture);

	// --- what is there; paths are relative to the download folder ----------------------------------------------------

	/// Cheap: what was found once is remembered.
	bool isImageExist(const std::string& path);
	/// All of them, given as Texts.
	bool isImagesExist(const Array* paths);
	/// Null when it is missing.
	Ref<Sprite> getSprite(const std::string& path);
	/// Forgets what was found; for a wiped download folder.
	void forgetFiles();

	/// 0 while pictures are queued, else 1. Any thread.
	int getDownloadState() const;

	// --- the application's state -------------------------------------------------------------------------------------

	/// No new picture is begun in the background; one under way is finished.
	void applicationDidEnterBackground();
	void applicationWillEnterForeground();

	/// "" for a path that leads out of the download folder.
	static std::string createAbsolutePath(const std::string& path);
	/// The folder in which the pictures' paths begin, with a final "/".
	static std::string createImageSavePath();
	/// Does nothing.
	void retryRequest() {}

private:
	class Worker;

	ImageDownloadManager();

	void schedule();
	void startVersionUp();
	void startDownload(const std::string& url);
	void callbackHttpRequest(HttpRequest* request, HttpReply* reply);

	std::unique_ptr<Worker> worker_;
	Ref<Dictionary> existenceCache_ = Dictionary::create(); // the keys are the paths
};
