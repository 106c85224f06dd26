// The list of files and the version file: whatever they say, no path leaves the download folder, and whatever a list
// has put there, the next one finds room.
#include "device/Folders.h"
#include "engine/storage/Files.h"
#include "net/QVDownloadManager.h"
#include "util/PicoJson.h"

#include <filesystem>

#include <unistd.h>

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
	static const std::string player =
	    std::filesystem::temp_directory_path() / ("fuzz-downloads-" + std::to_string(::getpid()));
	device::folders::setData(player);
	const std::string folder = device::folders::getDownload();
	check(folder.starts_with(player)); // all in it is deleted below
	int left = 20;
	for (const DownloadResource* resource : DownloadResource::parseList(text)) {
		if (resource->size == 0)
			continue;
		check(resource->size > 0 && resource->id >= 0 && !resource->remotePath.empty());
		check(files::join("", resource->localPath) == resource->localPath);
		check(resource->localPath.starts_with(resource->getDirectory()));
		if (--left >= 0)
			files::write(folder + resource->localPath, "x");
	}
	check(files::write(folder + "/jsondata/init_datapool.json", "{}"));
	check(files::removeAllBelow(folder) && files::listBelow(folder).empty());

	QVDownloadManager& downloads = QVDownloadManager::getInstance();
	downloads.setVersionData(PicoJson::parseObject(text));
	const std::string movie = downloads.getMovieSavedPath();
	check(movie.empty() || (movie.starts_with(folder + "/") && movie.find("/../") == std::string::npos));
	check(downloads.getMovieURL().empty() == downloads.getMovieFileName().empty());
	downloads.getMovieSize();
	std::filesystem::remove_all(player);
	return 0;
}
