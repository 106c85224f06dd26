/*
 * Unpacks archives built in memory and checks that a broken one is refused, that what stays on
 * disk is whole, and that the temporary folder ends up empty. The second test turns to the limits:
 * an archive that claims a huge size, one with a great many folders, and a budget that several
 * downloads share. The first test makes a new budget for each case, so that no case uses up what
 * another needs.
 */
#include "Downloads.h"

#include "net/DownloadBudget.h"
#include "net/UnzipFileTask.h"

namespace {

class UnzipFileTaskTest : public device::DeviceTest {
protected:
	UnzipFileTaskTest() { device::folders::open(); }
};

} // namespace

TEST_F(UnzipFileTaskTest, BrokenArchivesFailAndLeaveNoHalfFiles)
{
	const std::string text(100'000, 't');
	const std::string good = makeArchive({{"a.txt", text}, {"b.txt", text}});
	std::string changed = good;
	// The index must lie inside the archive, so makeArchive may not shrink the texts below it.
	changed[50'000] = 'x';
	const struct {
		std::string archive;
		bool isGood;
	} cases[] = {
	    {good, true},
	    {makeArchive({{"a.txt", text}, {"empty.txt", ""}, {"with.dot/", ""}}), true}, // both are left out
	    {makeArchive({{"a.txt", text}, {"b.txt", text}}, 1), false},                  // longer than it is
	    {makeArchive({{"a.txt", text}, {"b.txt", text}}, -1), false},
	    {makeArchive({{"a.txt", text}}, 2'000'000'000), false},
	    {changed, false},
	    {good.substr(0, good.size() / 2), false},
	    {"no archive", false},
	    {"", false},
	};
	const LogCatcher log;
	for (const auto& each : cases) {
		std::filesystem::remove_all(downloadWritablePath());
		files::makeFolder(downloadWritablePath() + "/in");
		DownloadBudget budget;
		EXPECT_EQ(UnzipFileTask::startUnzip(each.archive, 1, "/in", budget), each.isGood) << each.archive.size();
		// A refused archive may leave files that were complete before the failure; a cut one would
		// differ from the text, and so would an empty one.
		for (const std::string& path : files::listBelow(downloadWritablePath() + "/in")) {
			EXPECT_EQ(files::read(path), text) << path;
		}
		EXPECT_EQ(files::listBelow(device::folders::getTemporary()).size(), 0u);
	}
}

TEST_F(UnzipFileTaskTest, RefusesWhatWouldFillTheDisk)
{
	const LogCatcher log;
	DownloadBudget budget;
	EXPECT_FALSE(UnzipFileTask::startUnzip(makeArchive({{"a.txt", "small"}}, 200'000'000), 1, "/in", budget));
	EXPECT_TRUE(log.has("holds too much"));

	std::vector<std::pair<std::string, std::string>> folders;
	// Each path has 61 levels and shares none with another, so 600 entries ask for 36,600 folders
	// without holding a byte.
	for (int i = 0; i < 600; ++i) {
		std::string deep = std::to_string(i) + "/";
		for (int level = 0; level < 60; ++level)
			deep += "a/";
		folders.emplace_back(deep, "");
	}
	EXPECT_FALSE(UnzipFileTask::startUnzip(makeArchive(folders), 1, "/in", budget));

	// Many that are harmless each share one budget.
	DownloadBudget shared;
	int taken = 0;
	for (; taken < 1000 && shared.take(4 << 20); ++taken)
		shared.receive(4000);
	EXPECT_LT(taken, 20);
	shared.receive(100 << 20);
	// What was received raises what may be taken: after 4000 bytes a time the budget ran out
	// within 20 takes of 4 MiB.
	EXPECT_TRUE(shared.take(100 << 20));
}
