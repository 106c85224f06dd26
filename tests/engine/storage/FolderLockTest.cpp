#include "engine/storage/FolderLock.h"

#include "tests/engine/storage/TemporaryFolder.h"

#include <gmock/gmock.h>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

namespace engine {

TEST(FolderLock, GoesWithItsProgramHoweverThatEnds)
{
	const TemporaryFolder temporary;
	const std::string folder = temporary / "new";
	int ready[2];
	ASSERT_EQ(::pipe(ready), 0);
	const pid_t other = ::fork();
	if (other == 0) {
		FolderLock lock;
		const std::string reason = lock.take(folder);
		::write(ready[1], reason.empty() ? "y" : "n", 1);
		::pause();
	}
	char answer = 0;
	ASSERT_EQ(::read(ready[0], &answer, 1), 1);
	EXPECT_EQ(answer, 'y');

	FolderLock lock;
	EXPECT_THAT(lock.take(folder), testing::HasSubstr("in use"));
	::kill(other, SIGKILL);
	::waitpid(other, nullptr, 0);
	EXPECT_EQ(lock.take(folder), "");
	EXPECT_EQ(lock.take(folder), "") << "its own";
	EXPECT_THAT(FolderLock().take("/dev/null/folder"), testing::HasSubstr("Not a directory"));
	for (const int end : ready)
		::close(end);
}

} // namespace engine
