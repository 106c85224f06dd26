// A client that is killed at any moment of its downloads.
#include "Downloads.h"

#include "engine/base/Random.h"

#include <csignal>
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
		constexpr int count = 120, archiveEvery = 10;
		list = "";
		resources.clear();
		for (int i = 0; i < count; ++i) {
			const int id = 1 + round * count + i;
			const std::string folder = format("/folder%d", i % 7);
			const std::string bytes = format("%d ", id) + std::string(std::size_t(i * 313 % 20'000), 'x');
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
	}

	/// A whole start of the client in a process of its own, which ends with 0 when everything is there.
	pid_t startClient()
	{
		const pid_t process = ::fork();
		if (process != 0)
			return process;
		log::level = LogLevel::off;
		settings::reload();
		const auto play = [this] {
			while (downloads.isRunning()) {
				mainThread::run();
				std::this_thread::sleep_for(std::chrono::milliseconds(5));
			}
		};
		downloads.startDownloadJson();
		play();
		downloads.startDownloadFile();
		play();
		mainThread::run();
		::_exit(downloads.getTotalProgress() == 100 ? 0 : 1);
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
	constexpr int kills = 100;
	Random random(7);
	int killed = 0, round = 0;
	std::set<int> placesOfKills;
	for (publishAll(round); killed < kills;) {
		const std::set<std::string> before = getWhole();
		server.takeRequests();
		int status = 0;
		const double t0 = clock::getSteadySeconds();
		const pid_t client = startClient();
		const double t1 = clock::getSteadySeconds();
		while (server.countRequests("/files/folder") == 0 && ::waitpid(client, &status, WNOHANG) == 0)
			std::this_thread::sleep_for(std::chrono::microseconds(100));
		const double t2 = clock::getSteadySeconds();
		std::this_thread::sleep_for(std::chrono::microseconds(random.nextBelow(50'000)));
		const double t3 = clock::getSteadySeconds();
		::kill(client, SIGKILL);
		::waitpid(client, &status, 0);
		const double t4 = clock::getSteadySeconds();
		if (killed % 10 == 0) printf("fork %f first %f sleep %f kill %f\n", t1-t0,t2-t1,t3-t2,t4-t3);
		const std::set<std::string> after = getWhole();
		for (const std::string& path : server.takeRequests()) {
			ASSERT_FALSE(before.contains(path)) << path << " was whole and is fetched again";
		}
		ASSERT_TRUE(std::includes(after.begin(), after.end(), before.begin(), before.end()));
		if (WIFSIGNALED(status)) {
			++killed;
			placesOfKills.insert(int(after.size()));
		} else {
			ASSERT_EQ(WEXITSTATUS(status), 0);
			ASSERT_EQ(after.size(), resources.size());
			publishAll(++round);
		}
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
