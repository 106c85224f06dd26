#include "engine/storage/PrivateFile.h"

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

#include <cerrno>
#include <cstdlib>
#include <cstring>

#include <fcntl.h>
#include <unistd.h>

namespace engine::files {

/// The names of its files too are on the disk afterwards. Some file systems do that by themselves and refuse.
static bool flushNames(const std::string& folder)
{
	const int opened = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
	const bool isDone = opened >= 0 && (::fsync(opened) == 0 || errno == EINVAL);
	if (opened >= 0)
		::close(opened);
	return isDone;
}

bool writePrivate(std::string_view path, std::string_view bytes)
{
	const std::string folder(path.substr(0, path.rfind('/')));
	makeFolder(folder);
	std::string beside = std::string(path) + ".XXXXXX";
	const int file = ::mkstemp(beside.data()); // with rights for the user alone
	const bool isWhole = file >= 0 && writeAll(file, bytes) && ::fsync(file) == 0;
	if (file >= 0 && ::close(file) == 0 && isWhole && rename(beside, path) && flushNames(folder))
		return true;
	const int reason = errno;
	if (file >= 0)
		remove(beside);
	LOG_WARNING("%s can't be written: %s", std::string(path).c_str(), std::strerror(reason));
	return false;
}

} // namespace engine::files
