#include "engine/storage/FolderLock.h"

#include "engine/storage/Files.h"

#include <cerrno>
#include <cstring>
#include <utility>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine {

std::string FolderLock::take(const std::string& folder)
{
	release();
	files::makeFolder(folder);
	file_ = ::open((folder + "/.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600);
	if (file_ >= 0 && ::flock(file_, LOCK_EX | LOCK_NB) == 0)
		return "";
	const int reason = errno;
	release();
	return folder + (reason == EWOULDBLOCK ? " is in use by a running game or localserver"
	                                       : std::string(" can't be used: ") + std::strerror(reason));
}

void FolderLock::release()
{
	if (file_ >= 0)
		::close(std::exchange(file_, -1));
}

} // namespace engine
