/*
 * Runs the folder lock against a second real process and against a file system without locks. The
 * first test forks a child that takes the lock and is killed; the second one sends flock() into
 * its failing branch through the shared flag.
 */
#include "engine/storage/FolderLock.h"

#include "engine/base/Log.h"
#include "tests/engine/storage/TemporaryFolder.h"

#include <gmock/gmock.h>

#include <csignal>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

/// Stands before the system's own, so that a test can have a file system without locks.
static bool hasLocks = true;
extern "C" int flock(int file, int operation) noexcept
{
	if (hasLocks)
		return int(::syscall(SYS_flock, file, operation));
	errno = ENOLCK;
	return -1;
}

namespace engine {

TEST(FolderLock, GoesWithItsProgramHoweverThatEnds)
{
	const TemporaryFolder temporary;
	const std::string folder = temporary / "new";
	int ready[2];
	ASSERT_EQ(::pipe(ready), 0);
	const pid_t other = ::fork();
	// The child never leaves this branch: it tells over the pipe how its take() went and sleeps
	// until it is killed.
	if (other == 0) {
		FolderLock lock;
		const std::string reason = lock.take(folder);
		::write(ready[1], reason.empty() ? "y" : "n", 1);
		::pause();
	}
	char answer = 0;
	// This waits for the child's answer, so the parent's first take() surely comes second.
	ASSERT_EQ(::read(ready[0], &answer, 1), 1);
	EXPECT_EQ(answer, 'y');

	FolderLock lock;
	EXPECT_THAT(lock.take(folder), testing::HasSubstr("in use"));
	::kill(other, SIGKILL);
	::waitpid(other, nullptr, 0);
	EXPECT_EQ(lock.take(folder), "");
	EXPECT_EQ(lock.take(folder), "") << "its own";
	for (const int end : ready)
		::close(end);
}

TEST(FolderLock, SaysWhyAFolderCannotBeUsed)
{
	const LogCatcher log;
	EXPECT_EQ(FolderLock().take("/dev/null/folder"), "/dev/null/folder can't be written: Not a directory");
	const TemporaryFolder folder;
	hasLocks = false;
	FolderLock lock;
	EXPECT_EQ(lock.take(folder.get()), "");
	hasLocks = true;
	EXPECT_TRUE(log.has("can't be locked"));
}

} // namespace engine
