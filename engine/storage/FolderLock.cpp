/*
 * Holds a folder by a system lock on a file in it. take() gives up an earlier folder, prepares the
 * new one and asks for the lock without waiting; file_ stays open for as long as the folder is
 * held, since closing it ends the lock.
 */
#include "engine/storage/FolderLock.h"

#include "engine/base/Log.h"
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
	// Comes first, so a take() that fails has still given up the folder held before.
	release();
	if (const std::string problem = files::prepareFolder(folder); !problem.empty())
		return problem;
	file_ = ::open((folder + "/.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600);
	if (file_ < 0)
		return folder + " can't be used: " + std::strerror(errno);
	if (::flock(file_, LOCK_EX | LOCK_NB) == 0)
		return "";
	if (errno == EWOULDBLOCK || errno == EACCES) { // the latter is a Windows share's answer
		release();
		return folder + " is in use by a running game or localserver";
	}
	// The file stays open here although it carries no lock.
	LOG_WARNING("%s can't be locked: %s. Two games in it at once would lose progress", folder.c_str(),
	            std::strerror(errno));
	return "";
}

void FolderLock::release()
{
	if (file_ >= 0)
		::close(std::exchange(file_, -1));
}

} // namespace engine
