// A client that is killed at any moment of its downloads.
#include "Downloads.h"

#include "engine/base/Random.h"

#include <csignal>
#include <fstream>
#include <set>

#include <sys/wait.h>

namespace {

/// A resource of the list, with the files that come of it.
struct Published {
	std::string request;
	std::map<std::string, std::string> files; // by path below the download folder
};

class SuddenEndTest : public DownloadTest {
protected:
	/// Some plain files, then an archive, and so on; each round has other bytes in the same places.
	void publishAll(int round)
	{
		constexpr int count = 80, archiveEvery = 10;
		list = "";
		resources.clear();
		for (int i = 0; i < count; ++i) {
			const int id = 1 + round * count + i;
			const std::string folder = format("/folder%d", i % 7);
			const std::string bytes = format("%d ", id) + std::string(std::size_t(i * 313 % 2'000), 'x');
			if (i % archiveEvery != 0) {
				const std::string path = folder + format("/file%d.txt", i);
				publish(id, path, bytes);
				resources.push_back({"/files" + path + format(".%d", id), {{path, bytes}}});
				continue;
			}
			const std::string path = folder + format("/files%d.zip", i), inside = format("in%d/", i);
			publish(id, path, makeArchive({{inside, ""}, {inside + "a.txt", bytes}, {inside + "b.txt", bytes + "b"}}));
			resources.push_back(
			    {"/files" + path + format(".%d", id),
			     {{folder + "/" + inside + "a.txt", bytes}, {folder + "/" + inside + "b.txt", bytes + "b"}}});
		}
		doVersionStep();
		http::stop(); // its thread wouldn't come along into another process
	}

	/// A file run in a process of its own, which ends with 0 when everything is there.
	pid_t startClient()
	{
		server.joinConnections(); // the new process must not find another thread in the middle of something
		const pid_t process = ::fork();
		if (process != 0)
			return process;
		log::level = LogLevel::off;
		settings::reload();
		downloads.startDownloadFile();
		while (downloads.isRunning()) {
			mainThread::run();
			std::this_thread::sleep_for(std::chrono::milliseconds(3));
		}
		::_exit(downloads.getTotalProgress() == 100 ? 0 : 1);
	}

	static bool hasEnded(pid_t client)
	{
		siginfo_t facts{};
		::waitid(P_PID, id_t(client), &facts, WEXITED | WNOHANG | WNOWAIT);
		return facts.si_pid != 0;
	}

	/// The requests for resources that are whole in the folder.
	std::set<std::string> getWhole() const
	{
		std::set<std::string> whole;
		for (const Published& resource : resources)
			if (std::all_of(resource.files.begin(), resource.files.end(), [](const auto& file) {
				    return files::read(downloadWritablePath() + file.first) == file.second;
			    }))
				whole.insert(resource.request);
		return whole;
	}

	std::vector<Published> resources;
};

} // namespace

TEST_F(SuddenEndTest, LosesNothingAndRepeatsNothing)
{
	constexpr int kills = 100, mostRequests = 20, mostMicroseconds = 1000;
	Random random(7);
	std::set<std::size_t> placesOfKills;
	publishAll(0);
	std::set<std::string> before;
	for (int killed = 0, round = 0; killed < kills;) {
		server.takeRequests();
		const pid_t client = startClient();
		// A moment in the work, however fast the machine is.
		const std::size_t requests = 1 + std::size_t(random.nextBelow(mostRequests));
		while (server.getRequestCount() < requests && !hasEnded(client))
			std::this_thread::sleep_for(std::chrono::microseconds(300));
		std::this_thread::sleep_for(std::chrono::microseconds(random.nextBelow(mostMicroseconds)));
		::kill(client, SIGKILL);
		int status = 0;
		::waitpid(client, &status, 0);

		std::set<std::string> after = getWhole();
		for (const std::string& path : server.takeRequests()) {
			ASSERT_FALSE(before.contains(path)) << path << " was whole and is fetched again";
		}
		ASSERT_TRUE(std::includes(after.begin(), after.end(), before.begin(), before.end()));
		if (WIFSIGNALED(status)) {
			++killed;
			placesOfKills.insert(after.size());
		} else {
			ASSERT_EQ(status, 0);
			ASSERT_EQ(after.size(), resources.size());
		}
		if (after.size() == resources.size()) {
			publishAll(++round);
			after.clear();
		}
		before = std::move(after);
	}
	EXPECT_GT(placesOfKills.size(), 20u);

	// The last one may live.
	int status = 0;
	::waitpid(startClient(), &status, 0);
	EXPECT_EQ(status, 0);
	EXPECT_EQ(getWhole().size(), resources.size());
	std::size_t count = 0;
	for (const Published& resource : resources)
		count += resource.files.size();
	EXPECT_EQ(files::listBelow(downloadWritablePath()).size(), count); // nothing half-done lies about
}

TEST_F(SuddenEndTest, FetchesAgainWhatAPowerCutHasEmptied)
{
	constexpr std::size_t safe = 50, late = 70; // the disk is waited for after the former
	publishAll(0);
	std::atomic<pid_t> client = 0;
	server.setTrouble([&](const std::string& path) {
		if (path == resources[late].request) {
			client.wait(0);
			const std::string kept = files::getWritableFolder() + "/settings.plist";
			for (const Patience patience; patience && files::read(kept).value_or("").find(">50<") == std::string::npos;)
				std::this_thread::sleep_for(std::chrono::milliseconds(10));
			::kill(client, SIGKILL);
		}
		return std::optional<std::string>();
	});
	client = startClient();
	client.notify_all();
	::waitpid(client, nullptr, 0);
	server.setTrouble(nullptr);

	// The disk knew the names already, but no bytes yet. Then the machine starts anew.
	std::string start;
	std::ifstream("/proc/sys/kernel/random/boot_id") >> start;
	const std::string mark = downloadWritablePath() + "/.arriving/mark";
	files::write(mark, replaceAll(files::read(mark).value_or(""), start, "another"));
	for (std::size_t i = safe; i < late; ++i)
		for (const auto& [path, bytes] : resources[i].files)
			files::write(downloadWritablePath() + path, "");
	server.takeRequests();
	int status = 0;
	::waitpid(startClient(), &status, 0);
	EXPECT_EQ(status, 0);
	EXPECT_EQ(getWhole().size(), resources.size());
	EXPECT_EQ(server.takeRequests().size(), resources.size() - safe);
}
