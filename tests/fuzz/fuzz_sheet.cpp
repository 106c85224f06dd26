#include "engine/base/Log.h"
#include "engine/graphics/Frame.h"
#include "engine/storage/Files.h"

#include <cstdlib>
#include <filesystem>

#include <unistd.h>

using namespace engine;

namespace {

/// A folder with the picture "a.png" that the sheets of the corpus name, gone at the end.
struct Folder {
	const std::string path = std::filesystem::temp_directory_path() / ("velmora-fuzz-" + std::to_string(getpid()));
	Folder() { Image(16, 16).savePng(path + "/a.png"); }
	~Folder() { std::filesystem::remove_all(path); }
};

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	static const Folder folder;
	const std::string sheet = folder.path + "/sheet.json";
	files::write(sheet, {reinterpret_cast<const char*>(data), size});
	const LogCatcher log;
	if (frames::addSheet(sheet) != log.getLines().empty()) // a fault is told, in one line
		std::abort();
	frames::dropAll();
	return 0;
}
