// The local server by itself.
#include "server/LocalServer.h"

#include "device/Folders.h"
#include "engine/base/Strings.h"
#include "engine/storage/FolderLock.h"

#include <algorithm>
#include <csignal>
#include <cstdio>

constexpr char help[] = R"(localserver --content FOLDER [options]

  --content FOLDER     the built sample world: build/release/content
  --memory FOLDER      where the players are kept (localserver/ in the game's data folder)
  --port 8157
  --trouble KIND[:PART OF THE ADDRESS[:TIMES]]
                       fails on purpose: slow, cutOff, silent, badStatus, garbage, empty, maintenance, oldVersion,
                       dataUpdate or fatal; may be given several times
)";

int main(int count, char** words)
{
	if (std::find(words + 1, words + count, std::string_view("--help")) != words + count) {
		std::fputs(help, stdout);
		return 0;
	}
	server::LocalServer::Options options;
	options.memory = device::folders::getData() + "/localserver";
	options.port = 8157; // where a client looks that has been told nothing
	std::vector<server::Trouble> troubles;
	bool isRight = true;
	// Words are taken in pairs: in "--port 9000 --memory x" the options sit at i = 1 and i = 3. A
	// last option without a value gets an empty one.
	for (int i = 1; i < count; i += 2) {
		const std::string option = words[i], value = i + 1 < count ? words[i + 1] : "";
		// Only --trouble is parsed here. A value that does not parse leaves this empty and ends in
		// the last branch, just as an unknown option does.
		const auto trouble = option == "--trouble" ? server::Trouble::parse(value) : std::nullopt;
		if (option == "--content")
			options.content = value;
		else if (option == "--memory")
			options.memory = value;
		else if (option == "--port")
			options.port = engine::parseInt(value);
		else if (trouble)
			troubles.push_back(*trouble);
		else
			isRight = false;
	}
	// The content folder has no default, so leaving it out ends here too.
	if (!isRight || options.content.empty() || options.memory.empty()) {
		std::fputs(help, stderr);
		return 2;
	}

	// Lives until main returns. It is declared before the server and so destroyed after it, which
	// keeps the folder taken for as long as the server exists.
	engine::FolderLock lock;
	if (const std::string problem = lock.take(options.memory); !problem.empty()) {
		std::fprintf(stderr, "localserver: %s. Name another folder: --memory FOLDER, and for a game --data FOLDER\n",
		             problem.c_str());
		return 1;
	}

	// Before any thread starts, so that all of them leave the signals to this one.
	sigset_t ends;
	sigemptyset(&ends);
	sigaddset(&ends, SIGINT);
	sigaddset(&ends, SIGTERM);
	// New threads inherit this mask, and sigwait needs the signals blocked to collect them.
	pthread_sigmask(SIG_BLOCK, &ends, nullptr);

	server::LocalServer server;
	if (!server.start(options))
		return 1;
	for (const server::Trouble& trouble : troubles)
		server.cause(trouble);
	std::printf("localserver: %s is ready. Its players are kept in %s\n", server.getAddress().c_str(),
	            options.memory.c_str());
	// Into a pipe or a file, the line would otherwise stay in the buffer during the wait below.
	std::fflush(stdout);
	int signal = 0;
	sigwait(&ends, &signal);
	return 0;
}
