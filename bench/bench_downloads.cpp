// The file run over 2,000 small files from a server on this machine, with the game's 30 frames a second going on,
// against a bare libcurl loop that stores the same files.
#include "device/Folders.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/net/Http.h"
#include "net/QVDownloadManager.h"
#include "tests/net/FileServer.h"

#include <benchmark/benchmark.h>
#include <curl/curl.h>

#include <cstdio>
#include <filesystem>
#include <set>

namespace {

constexpr int fileCount = 2000;
constexpr int framesASecond = 30;

// The process number keeps two runs at the same time out of each other's files.
const std::string folder = std::filesystem::temp_directory_path() / ("bench-downloads-" + std::to_string(::getpid()));

// Spreads the files over 20 folders: 45 becomes /img/5/45.png, 2000 becomes /img/0/2000.png.
std::string getName(int id)
{
	return "/img/" + std::to_string(id % 20) + "/" + std::to_string(id) + ".png";
}

void fill(FileServer& server)
{
	std::string list;
	for (int id = 1; id <= fileCount; ++id) {
		// Sizes are spread between 500 and 4,499 bytes, the same in each run: file 1 has 537, file
		// 100 has 4,200.
		const std::string bytes(std::size_t(500 + id * 37 % 4000), char(id));
		server.setFile(getName(id) + "." + std::to_string(id), bytes);
		list += format("%d,%s,%s,%zu\n", id, getName(id).c_str(), getName(id).c_str(), bytes.size());
	}
	server.setFile("/dllist.txt", list);
	// Names this same server as the source of the downloads.
	server.setFile("/version/1.5.7/version.json", "{\"download_base_url\":\"" + server.getAddress() + "/\"}");
}

double runBare(const FileServer& server)
{
	std::filesystem::remove_all(folder);
	// fopen creates no folders, so they are made here, before the clock starts.
	for (int i = 0; i < 20; ++i)
		std::filesystem::create_directories(folder + "/img/" + std::to_string(i));
	const double start = clock::getSteadySeconds();
	// One handle for all files lets libcurl keep its connection from one to the next.
	CURL* const handle = curl_easy_init();
	curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, fwrite);
	for (int id = 1; id <= fileCount; ++id) {
		// The address is a temporary; libcurl copies it, so it may end with this statement.
		curl_easy_setopt(handle, CURLOPT_URL, (server.getAddress() + getName(id) + "." + std::to_string(id)).c_str());
		FILE* const file = std::fopen((folder + getName(id)).c_str(), "wb");
		curl_easy_setopt(handle, CURLOPT_WRITEDATA, file);
		if (curl_easy_perform(handle) != CURLE_OK)
			std::abort();
		std::fclose(file);
	}
	curl_easy_cleanup(handle);
	return clock::getSteadySeconds() - start;
}

class Player : public Object {
public:
	void onEnd() { isDone = true; }
	bool isDone = false;
};

/// Runs frames until a step ends; answers how many values the progress had.
std::size_t play(const Player& player)
{
	const QVDownloadManager& downloads = QVDownloadManager::getInstance();
	std::set<float> progress;
	for (double next = clock::getSteadySeconds(); !player.isDone;) {
		mainThread::run();
		progress.insert(downloads.getTotalProgress());
		// The next frame is due a fixed step after the last due time, not after the end of the
		// work, so a late frame shortens the following sleep. If the time has already passed,
		// there is no sleep. An end that comes within a frame is seen only after its sleep, which
		// adds up to 33 ms to the client's time.
		next += 1.0 / framesASecond;
		std::this_thread::sleep_for(std::chrono::duration<double>(next - clock::getSteadySeconds()));
	}
	return progress.size();
}

double runClient(const FileServer& server, std::size_t& steps)
{
	setenv("VELMORA_LOGIN_HOST", server.getAddress().c_str(), 1);
	std::filesystem::remove_all(folder);
	device::folders::setData(folder);
	device::folders::open();
	QVDownloadManager& downloads = QVDownloadManager::getInstance();
	// Each step has its own player, since isDone is never reset. The version step runs first and
	// stays outside the measured time.
	const Ref<Player> boot(new Player), title(new Player);
	downloads.versionTarget = {{boot, &Player::onEnd}, {}};
	downloads.fileTarget = {{title, &Player::onEnd}, {}};
	downloads.startDownloadJson();
	play(*boot);

	const double start = clock::getSteadySeconds();
	downloads.startDownloadFile();
	steps = play(*title);
	const double seconds = clock::getSteadySeconds() - start;
	// A run that left out the last file must not count as a fast one.
	if (!std::filesystem::exists(folder + "/download" + getName(fileCount)))
		std::abort();
	return seconds;
}

/// "ratio" is what counts, at most 2: the best round of each.
void fetchSmallFiles(benchmark::State& state)
{
	log::level = LogLevel::error;
	// libcurl takes proxies from the environment; one of them would stand between the client and
	// the local server.
	for (const char* proxy : {"http_proxy", "HTTP_PROXY", "all_proxy", "ALL_PROXY"})
		unsetenv(proxy);
	FileServer server;
	fill(server);
	// Larger than a round should take, so that the first one replaces them.
	double bare = 1e9, client = 1e9;
	std::size_t steps = 0;
	for (auto _ : state) {
		bare = std::min(bare, runBare(server));
		client = std::min(client, runClient(server, steps));
	}
	http::stop();
	std::filesystem::remove_all(folder);
	state.counters["bare_s"] = bare;
	state.counters["client_s"] = client;
	state.counters["progress_steps"] = double(steps);
	// The two best times may come from different rounds.
	state.counters["ratio"] = client / bare;
}
BENCHMARK(fetchSmallFiles)->Iterations(7)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
