#include "engine/storage/PrivateFile.h"

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

#include <cerrno>
#include <cstdlib>
#include <cstring>

#include <unistd.h>

namespace engine::files {

bool writePrivate(std::string_view path, std::string_view bytes)
{
	makeFolder(path.substr(0, path.rfind('/')));
	std::string beside = std::string(path) + ".XXXXXX";
	const int file = ::mkstemp(beside.data()); // with rights for the user alone
	const bool isWhole = file >= 0 && writeAll(file, bytes) && ::fsync(file) == 0;
	if (file >= 0 && ::close(file) == 0 && isWhole && rename(beside, path))
		return true;
	const int reason = errno;
	if (file >= 0)
		remove(beside);
	LOG_WARNING("%s can't be written: %s", std::string(path).c_str(), std::strerror(reason));
	return false;
}

} // namespace engine::files
