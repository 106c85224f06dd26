// The list of files and the version file: whatever they say, no path leaves the download folder.
#include "device/Folders.h"
#include "engine/storage/Files.h"
#include "net/QVDownloadManager.h"
#include "util/PicoJson.h"

namespace {

void check(bool truth)
{
	if (!truth)
		std::abort();
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	log::level = LogLevel::off;
	const std::string_view text(reinterpret_cast<const char*>(data), size);
	for (const DownloadResource* resource : DownloadResource::parseList(text)) {
		if (resource->size == 0)
			continue;
		check(resource->size > 0 && resource->id >= 0 && !resource->remotePath.empty());
		check(files::join("", resource->localPath) == resource->localPath);
		check(resource->localPath.starts_with(resource->getDirectory()));
	}

	QVDownloadManager& downloads = QVDownloadManager::getInstance();
	downloads.setVersionData(PicoJson::parseObject(text));
	const std::string folder = device::folders::getDownload() + "/", movie = downloads.getMovieSavedPath();
	check(movie.empty() || (movie.starts_with(folder) && movie.find("/../") == std::string::npos));
	check(downloads.getMovieURL().empty() == downloads.getMovieFileName().empty());
	downloads.getMovieSize();
	return 0;
}
