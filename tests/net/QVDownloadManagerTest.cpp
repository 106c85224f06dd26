/*
 * Runs the download manager against a local server and checks the requests the server saw, the
 * files on the disk and the stored number. A test publishes entries to a list, a version step
 * fetches the version reply and that list, and a file run then fetches resources numbered above
 * the stored one. The stored number is the id of the last finished resource, so it ties the steps
 * together and decides what a later run skips.
 */
#include "Downloads.h"

#include <csignal>

#include <fcntl.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

using testing::ElementsAre;
using testing::StartsWith;

namespace {

using QVDownloadManagerTest = DownloadTest;

/// No file may grow beyond this, as on a full disk.
class FullDisk {
public:
	// A write past the limit raises SIGXFSZ, which by default kills the process. Ignored, it lets
	// the write fail with an error that the code under test can handle. The signal stays ignored
	// afterwards.
	explicit FullDisk(rlim_t most)
	{
		::signal(SIGXFSZ, SIG_IGN);
		::getrlimit(RLIMIT_FSIZE, &before_);
		// The hard limit is kept, since a process without privileges couldn't raise it again in
		// the destructor.
		const rlimit limit{most, before_.rlim_max};
		::setrlimit(RLIMIT_FSIZE, &limit);
	}
	~FullDisk() { ::setrlimit(RLIMIT_FSIZE, &before_); }

private:
	rlimit before_;
};

} // namespace

TEST_F(QVDownloadManagerTest, ReadsTheListLineByLine)
{
	// Empty fields are skipped and those past the fourth ignored. A written size of 0 refuses the
	// line, while a missing one reads as 0. The path b/../c.png folds to /c.png, but one that
	// climbs above the root, names no file or holds a backslash gives no entry.
	const struct {
		const char* line;
		const char* expected; // "id remote local size", or nothing
	} cases[] = {
	    {"12,/a.png,/b.png,300", "12 /a.png /b.png 300"},
	    {"12,,/a.png,/b.png,300,more", "12 /a.png /b.png 300"},
	    {"12,/a.png,/b.png,300\r", "12 /a.png /b.png 300"},
	    {"12,/a.png,b/../c.png,300", "12 /a.png /c.png 300"},
	    {"12,/a.png,/b.png,0", ""},
	    {"12,/a.png,/b.png,-5", ""},
	    {"-1,/a.png,/b.png,300", ""},
	    {"12,/a.png,/b.png", "12 /a.png /b.png 0"},
	    {"# a comment", "-1   0"},
	    {"", "-1   0"},
	    {"\xff\xfe,,,%s%n,,", "0 %s%n  0"},
	    {"12,/a.png,/../../b.png,300", ""},
	    {"12,/a.png,/b/../,300", ""},
	    {"12,/a.png,/b\\c.png,300", ""},
	};
	const LogCatcher log;
	for (const auto& each : cases) {
		std::string found;
		for (const DownloadResource* file : DownloadResource::parseList(std::string(each.line) + "\n"))
			found += format("%d %s %s %d", file->id, file->remotePath.c_str(), file->localPath.c_str(), file->size);
		EXPECT_EQ(found, each.expected) << each.line;
	}
	EXPECT_EQ(DownloadResource::parseList("1,/a,/a,1\n2,/b,/b,1").size(), 2u); // the last without a line feed
}

TEST_F(QVDownloadManagerTest, FetchesWhatIsNewInOrder)
{
	publish(3, "/a.txt", "a");
	publish(5, "/deep/folder/b.txt", "bb");
	publish(6, "/pack/files.zip", makeArchive({{"in/", ""}, {"in/c.txt", "ccc"}, {"d.txt", "dddd"}}));
	publish(7, "/jsondata/init_datapool.json", R"({"card_data":{"1":{"ID":1}}})");
	// Entry 8 has no size: it isn't requested, and the stored number ends at 7.
	list += "# a comment\n8,/unfinished,/unfinished\n";
	publish(4, "/late.txt", "never fetched: the number is lower than the one before");

	EXPECT_EQ(doVersionStep(), "success;");
	EXPECT_THAT(server.takeRequests(), ElementsAre(versionPath, "/files/dllist.txt"));
	EXPECT_EQ(downloads.getDownloadCount(), 6);
	EXPECT_FALSE(downloads.isDownloadComplete());
	EXPECT_EQ(downloads.getMovieURL(), server.getAddress() + "/files/op.mp4");
	EXPECT_EQ(downloads.getMovieSavedPath(), downloadWritablePath() + "/op.mp4");
	EXPECT_EQ(downloads.getMovieSize(), 1234);
	EXPECT_FALSE(downloads.hasMovieFile());
	EXPECT_EQ(downloads.getLobiWebUrl(), "");

	EXPECT_EQ(doFileRun(), "success;");
	EXPECT_THAT(server.takeRequests(), ElementsAre("/files/a.txt.3", "/files/deep/folder/b.txt.5",
	                                               "/files/pack/files.zip.6", "/files/jsondata/init_datapool.json.7"));
	// An archive is unpacked into the folder it was published in, here /pack, and doesn't remain
	// itself.
	EXPECT_THAT(getFiles(), ElementsAre("/a.txt=a", "/deep/folder/b.txt=bb", StartsWith("/jsondata/init_datapool.json"),
	                                    "/pack/d.txt=dddd", "/pack/in/c.txt=ccc"));
	EXPECT_EQ(dataPool().getInt("st.card_data.1.ID"), 1);
	EXPECT_EQ(downloads.getTotalProgress(), 100);
	// Reading the settings anew shows that the 7 was really saved and isn't just held in memory.
	settings::reload();
	EXPECT_EQ(getStored(), 7);

	// The number decides, not the path: 9 is above the stored 7, so /a.txt is fetched again and
	// replaced.
	publish(9, "/a.txt", "new");
	EXPECT_EQ(doVersionStep(), "success;");
	EXPECT_EQ(downloads.getTotalProgress(), 0);
	EXPECT_EQ(doFileRun(), "success;");
	EXPECT_EQ(server.takeRequests().back(), "/files/a.txt.9");
	EXPECT_EQ(files::read(downloadWritablePath() + "/a.txt"), "new");

	EXPECT_EQ(doBoth(), "success;success;"); // nothing to fetch
	EXPECT_THAT(server.takeRequests(), ElementsAre(versionPath, "/files/dllist.txt"));

	downloads.resetDownloadProgress();
	EXPECT_EQ(getStored(), 0);
}

TEST_F(QVDownloadManagerTest, TriesEachStepFourTimes)
{
	const LogCatcher log;
	// Promises 100 bytes but sends 9, so the transfer is incomplete. The next reply is complete
	// and valid JSON, but an array.
	const std::string cut = "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this";
	const std::string broken = "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\n[1,2]";
	publish(1, "/a.txt", "a");
	publish(2, "/b.txt", std::string(100, 'b'));
	publish(3, "/c.txt", "c");
	// Both strings are captured by value because the server keeps the function after this call has
	// returned. For other paths nullopt leaves the usual answer in place.
	const auto breakPath = [&](const std::string& broken, const std::string& reply) {
		server.setTrouble(
		    [=](const std::string& path) { return path == broken ? std::optional(reply) : std::nullopt; });
	};

	for (const std::string& reply : {cut, broken, std::string()}) {
		breakPath(versionPath, reply);
		EXPECT_EQ(doVersionStep(), "error;");
		EXPECT_THAT(server.takeRequests(), ElementsAre(versionPath, versionPath, versionPath, versionPath));
	}
	const std::string endless = std::string(300'000, '\n');
	for (const std::string& reply :
	     {cut, "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(endless.size()) + "\r\n\r\n" + endless}) {
		breakPath("/files/dllist.txt", reply);
		EXPECT_EQ(doVersionStep(), "error;");
		// One request for the version and four for the list: a failing list doesn't repeat the
		// step before it.
		EXPECT_EQ(server.takeRequests().size(), 5u);
	}

	breakPath("/files/b.txt.2", cut);
	EXPECT_EQ(doVersionStep(), "success;");
	server.takeRequests();
	EXPECT_EQ(doFileRun(), "error;");
	const std::string again = "/files/b.txt.2";
	// The run ends at the resource that fails, so /c.txt is never asked for and the stored number
	// stays at 1.
	EXPECT_THAT(server.takeRequests(), ElementsAre("/files/a.txt.1", again, again, again, again));
	EXPECT_THAT(getFiles(), ElementsAre("/a.txt=a"));
	EXPECT_EQ(getStored(), 1);
	EXPECT_TRUE(screens.shown.empty());

	// With nobody to hear it, the player is asked.
	downloads.fileTarget = {};
	downloads.startDownloadFile();
	waitFor([&] { return !screens.shown.empty(); });
	EXPECT_THAT(screens.shown, ElementsAre(StartsWith("yesno 通信エラー|通信エラーが発生いたしました。\nリトライ")));
	server.setTrouble(nullptr);
	server.takeRequests();
	screens.press(&NotedScreens::yes);
	// The run must count as running as soon as the button is pressed, before the scheduler is
	// moved on.
	EXPECT_TRUE(downloads.isRunning());
	Scheduler::get().run(1.1f);
	waitFor([&] { return !downloads.isRunning(); });
	// The retry goes on after the stored 1, so /a.txt isn't fetched a second time.
	EXPECT_THAT(server.takeRequests(), ElementsAre(again, "/files/c.txt.3"));
	EXPECT_EQ(getStored(), 3);
}

TEST_F(QVDownloadManagerTest, AFullDiskEndsTheRun)
{
	const LogCatcher log;
	const std::string large(200'000, 'x');
	const struct {
		const char* path;
		std::string bytes;
	} cases[] = {
	    {"/large.txt", large},
	    {"/empty.txt", ""}, // nothing written counts as a full disk too
	    {"/files.zip", makeArchive({{"large.txt", large}})},
	    {"/inner.zip", makeArchive({{"small.txt", "small"}, {"missing/file.txt", "its folder has no member"}})},
	};
	// Each round takes three numbers: 1 to 3, then 4 to 6 and so on. The stored number stays at
	// the first of them, so the next round's entries are all newer.
	int id = 1;
	for (const auto& each : cases) {
		list = "";
		publish(id, format("/a%d.txt", id), "a");
		publish(id + 1, each.path, each.bytes);
		publish(id + 2, "/behind.txt", "behind");
		EXPECT_EQ(doVersionStep(), "success;");
		{
			const FullDisk disk(100'000);
			// Neither callback is heard; the dialog checked below takes their place.
			EXPECT_EQ(doFileRun(), "") << each.path;
		}
		EXPECT_EQ(getStored(), id) << each.path;
		id += 3;
		EXPECT_THAT(screens.shown, ElementsAre(StartsWith("ok 容量が不足しています|ストレージ容量が不足")));
		// The only button of an ok dialog is kept under yes. Pressing it clears the notes first,
		// so "restart" stands alone afterwards.
		screens.press(&NotedScreens::yes);
		EXPECT_THAT(std::exchange(screens.shown, {}), ElementsAre("restart"));
	}
	// The member small.txt was unpacked before its neighbour failed, and it stays. Of large.txt
	// nothing is left, not even a part.
	EXPECT_THAT(getFiles(), ElementsAre("/a1.txt=a", "/a10.txt=a", "/a4.txt=a", "/a7.txt=a", "/small.txt=small"));
}

TEST_F(QVDownloadManagerTest, ARightListMendsWhatAWrongOneHasMade)
{
	const std::string wrong = "wrong", right = "right";
	// In each pair a file stands where a folder is needed, or the other way round. The later
	// resource must win, and nothing of the earlier one may remain.
	const struct {
		const char* wrongPath;
		std::string wrongBytes;
		const char* rightPath;
		std::string rightBytes;
		std::string expected;
	} cases[] = {
	    {"/tables/cards.json/x", wrong, "/tables/cards.json", right, "/tables/cards.json=right"},
	    {"/pictures", wrong, "/pictures/deep/a.png", right, "/pictures/deep/a.png=right"},
	    {"/pictures", wrong, "/pictures/a.zip", makeArchive({{"a.png", right}}), "/pictures/a.png=right"},
	    {"/a.zip", makeArchive({{"a/", ""}, {"a/b/", ""}, {"a/b/c", wrong}}), "/b.zip", makeArchive({{"a", right}}),
	     "/a=right"},
	    {"/a.zip", makeArchive({{"a", wrong}}), "/b.zip", makeArchive({{"a/", ""}, {"a/b", right}}), "/a/b=right"},
	    {"/a.zip", makeArchive({{"a", wrong}}), "/a/b", right, "/a/b=right"},
	};
	int id = 0;
	for (const auto& each : cases) {
		SCOPED_TRACE(std::string(each.wrongPath) + ", then " + each.rightPath);
		// Only the files go; the stored number outlives them, so the ids must keep rising from
		// case to case.
		std::filesystem::remove_all(downloadWritablePath());
		list = "";
		publish(++id, each.wrongPath, each.wrongBytes);
		EXPECT_EQ(doBoth(), "success;success;");
		list = "";
		publish(++id, each.rightPath, each.rightBytes);
		EXPECT_EQ(doBoth(), "success;success;");
		EXPECT_THAT(getFiles(), ElementsAre(each.expected));
		EXPECT_EQ(getStored(), id);
	}
	EXPECT_TRUE(screens.shown.empty());
}

TEST_F(QVDownloadManagerTest, StopsAtOnceAndGoesOnLater)
{
	// Large enough that a stop can fall into the work on the archive.
	const std::string archive = makeArchive({{"b.txt", std::string(3'000'000, 'b')}});
	publish(1, "/a.txt", "a");
	publish(2, "/files.zip", archive);
	publish(3, "/c.txt", "c");
	const Ref<Listener> listener(new Listener);
	// The last path comes twice: if /c.txt was finished despite the first stop, the second run has
	// nothing to request and the wait ends through isRunning().
	for (const char* stopAt : {"/files/a.txt.1", "/files/files.zip.2", "/files/c.txt.3", "/files/c.txt.3"}) {
		ASSERT_EQ(doVersionStep(), "success;");
		downloads.fileTarget = {{listener, &Listener::onSuccess}, {listener, &Listener::onError}};
		downloads.startDownloadFile();
		waitFor([&] {
			const std::vector<std::string> paths = server.takeRequests();
			return (!paths.empty() && paths.back() == stopAt) || !downloads.isRunning();
		});
		downloads.stop();
		waitFor([&] { return !downloads.isRunning(); });
		const int stored = getStored();
		// Leaves time for late work to show itself: after a finished stop the number may not
		// change any more.
		std::this_thread::sleep_for(std::chrono::milliseconds(20));
		mainThread::run();
		EXPECT_EQ(getStored(), stored);
		// The file and its number belong together: /c.txt may exist only if 3 is stored.
		EXPECT_EQ(files::exists(downloadWritablePath() + "/c.txt"), stored == 3);
	}
	ASSERT_EQ(doVersionStep(), "success;");
	EXPECT_EQ(doFileRun(), "success;");
	EXPECT_EQ(getStored(), 3);
	EXPECT_EQ(getFiles().size(), 3u);
}

TEST_F(QVDownloadManagerTest, AStopWaitsForNoDisk)
{
	publish(1, "/a.txt", "a");
	ASSERT_EQ(doVersionStep(), "success;");
	// Whoever writes to a pipe waits for a reader, as on a disk that doesn't answer.
	const std::string folder = downloadWritablePath() + "/.arriving", mark = folder + "/mark";
	ASSERT_TRUE(files::makeFolder(folder));
	// Used as a hook: it puts the pipe in place once a request has come in, and the empty optional
	// lets the server answer as usual.
	server.setTrouble([&](const std::string&) {
		::mkfifo(mark.c_str(), 0600);
		return std::optional<std::string>();
	});
	downloads.startDownloadFile();
	waitFor([&] { return !files::list(folder).empty(); }); // a file on its way; the pipe is none

	downloads.stop();
	EXPECT_TRUE(downloads.isRunning());
	// Opened for both directions, a pipe doesn't block on Linux and gains a reader, which frees
	// the waiting writer. It must stay open until the run has ended, or the writer would lose its
	// reader.
	const int reader = ::open(mark.c_str(), O_RDWR | O_CLOEXEC);
	waitFor([&] { return !downloads.isRunning(); });
	::close(reader);
	files::remove(mark);
	EXPECT_THAT(getFiles(), ElementsAre("/a.txt=a"));
}

TEST_F(QVDownloadManagerTest, ANumberThatNoServerGivesCountsAsNone)
{
	publish(1, "/a.txt", "a");
	// Taken at its word, this number would make entry 1 look old and leave nothing to fetch.
	settings::setInt("DOWNLOAD_UID", 2'100'000'000);
	EXPECT_EQ(doVersionStep(), "success;");
	EXPECT_EQ(downloads.getDownloadCount(), 1);
	EXPECT_EQ(doFileRun(), "success;");
	EXPECT_EQ(getStored(), 1);
}

TEST_F(QVDownloadManagerTest, PathsFromOutsideStayInside)
{
	const LogCatcher log;
	server.setFile(versionPath,
	               R"({"movie_file_name":"../op.mp4","download_base_url":")" + server.getAddress() + "/files/\"}");
	publish(1, "/../../out.txt", "out");
	// Seen from /pack, ../beside.txt still lands in the download folder and is kept, while
	// ../../out.txt would leave it and is skipped. The other members are unpacked all the same.
	publish(2, "/pack/files.zip",
	        makeArchive({{"../../out.txt", "out"}, {"../beside.txt", "beside"}, {"in.txt", "in"}}));
	EXPECT_EQ(doBoth(), "success;success;");
	EXPECT_THAT(getFiles(), ElementsAre("/beside.txt=beside", "/pack/in.txt=in"));
	EXPECT_FALSE(files::exists(folder + "/out.txt"));
	EXPECT_EQ(downloads.getMovieFileName() + downloads.getMovieURL() + downloads.getMovieSavedPath(), "");
	EXPECT_FALSE(downloads.hasMovieFile());
}

TEST_F(QVDownloadManagerTest, EachFileHasItsOwnAttempts)
{
	const LogCatcher log;
	for (int id = 1; id <= 6; ++id)
		publish(id, format("/%d.txt", id), "x");
	EXPECT_EQ(doVersionStep(), "success;");
	// The first request for each path fails and the second succeeds. That makes six failures in
	// one run, more than the four attempts a single file has. The set is shared so that copies of
	// the function remember the same paths.
	server.setTrouble([failed = std::make_shared<std::set<std::string>>()](const std::string& path) {
		return failed->insert(path).second ? std::optional<std::string>("HTTP/1.1 503 No\r\nContent-Length: 0\r\n\r\n")
		                                   : std::nullopt;
	});
	EXPECT_EQ(doFileRun(), "success;");
}
