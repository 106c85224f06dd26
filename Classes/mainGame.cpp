// The game. It brings its own small server, so that it can be played with nothing else: ./play
#include "Classes/GameApplication.h"
#include "device/Desktop.h"
#include "device/Folders.h"
#include "engine/base/Heap.h"
#include "engine/graphics/MessageWindow.h"
#include "engine/net/Http.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "engine/storage/FolderLock.h"
#include "engine/storage/Settings.h"
#include "server/LocalServer.h"
#include "sound/SoundManager.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <iostream>

#include <unistd.h>

namespace {

constexpr char help[] =
    R"(velmora [options]

  --size 640x960       the window's size; the game is shown whole in it
  --data FOLDER        where this player's files lie; another folder is another player
  --server ADDRESS     a game server, such as http://127.0.0.1:8157, in place of the game's own
  --content FOLDER     the built sample world (beside the program)
  --log info           says in the terminal what the game does; "debug" says more
  --help

Left mouse button: finger. Escape, or the mouse's back button: back.
)";

struct Words {
	Screen::Options screen;
	std::string data, server, content;
};

/// None, with a line for the player, when they can't be understood.
std::optional<Words> read(int count, char** words)
{
	Words read;
	// Options come in pairs of name and value, hence steps of two. A name left alone at the end
	// has no value and is refused.
	for (int i = 1; i < count; i += 2) {
		const std::string_view option = words[i];
		if (i + 1 == count) {
			std::cerr << "velmora: " << option << " can't be understood. See velmora --help\n";
			return {};
		}
		const std::string value = words[i + 1];
		// Both numbers must be read and be above 0. "640x0" fails here, matches no later branch
		// either and so ends in the refusal below.
		if (option == "--size" && std::sscanf(value.c_str(), "%5dx%5d", &read.screen.width, &read.screen.height) == 2 &&
		    read.screen.width > 0 && read.screen.height > 0)
			continue;
		else if (option == "--data")
			read.data = value;
		else if (option == "--server" && http::readServer(value))
			read.server = *http::readServer(value);
		else if (option == "--content")
			read.content = value;
		else if (option == "--log" && (value == "info" || value == "debug"))
			engine::log::level = value == "info" ? LogLevel::info : LogLevel::debug;
		else {
			std::cerr << "velmora: " << option << " " << value << " can't be understood. See velmora --help\n";
			return {};
		}
	}
	return read;
}

/// False when there is something wrong with a folder; the player hears of it.
bool isUsable(const std::string& problem)
{
	const std::string advice = "Another folder is another player: velmora --data FOLDER";
	if (problem.empty())
		return true;
	std::cerr << "velmora: " << problem << ". " << advice << '\n';
	if (!::isatty(STDERR_FILENO)) // nobody reads it there
		showMessageWindow("Velmora", problem + ".\n" + advice);
	return false;
}

int play(const Words& words)
{
	// Declared before the application, the stage is destroyed after it, and only when sound,
	// desktop and network have been shut down below.
	const std::unique_ptr<Stage> stage = Stage::open(words.screen);
	if (!stage) {
		std::cerr << "velmora: there is no display here. Pictures of the game's screens can be had without one:\n"
		             "    ./play --pictures FOLDER\n";
		return 1;
	}
	GameApplication application;
	application.applicationDidFinishLaunching();
	stage->run();
	SoundManager::sharedInstance()->release();
	device::Desktop::get().reset();
	http::stop();
	return 0;
}

} // namespace

int main(int count, char** arguments)
{
	// Looked for before the pairs are read, because read() would refuse a lone --help. It counts
	// anywhere, even in the place of another option's value.
	if (std::find(arguments + 1, arguments + count, std::string_view("--help")) != arguments + count) {
		std::cout << help;
		return 0;
	}
	// Words that can't be understood end the program with 2; trouble with folders, server or
	// display ends it with 1.
	std::optional<Words> words = read(count, arguments);
	if (!words)
		return 2;

	// On Linux this link names the running program, so the content is found beside it whatever the
	// current folder is.
	if (words->content.empty())
		words->content = std::filesystem::read_symlink("/proc/self/exe").parent_path().string() + "/content";
	files::setPackedFolder(words->content + "/packed");

	// A relative folder is resolved now, against the folder the program was started in.
	if (!words->data.empty())
		device::folders::setData(std::filesystem::absolute(words->data));
	// The own server's memory lies inside the player's folder, so another --data also means other
	// progress on that server.
	const std::string data = device::folders::getData(), memory = data + "/server";
	// Two programs in one folder would overwrite each other's progress. Until both are ours, nothing is touched.
	FolderLock dataLock, memoryLock;
	// The order counts: || stops at the first problem, so the folders are opened only once the
	// locks are held. With --server the memory isn't used and its lock is not taken. Both locks
	// are locals of main and last until after server.stop().
	if (!isUsable(dataLock.take(data)) || (words->server.empty() && !isUsable(memoryLock.take(memory))) ||
	    !isUsable(device::folders::open()))
		return 1;

	heap::useLargePages(); // before the server's threads
	server::LocalServer server;
	// The own server starts only without --server. The settings are read here, after the player's
	// folder has been chosen and opened.
	if (words->server.empty() &&
	    !server.start({.content = words->content, .memory = memory, .newestFile = settings::getInt("DOWNLOAD_UID")}))
		return 1;
	// Must come before play(), which launches the application.
	GameApplication::setServer(words->server.empty() ? server.getAddress() : words->server);

	const int result = play(*words);
	// Reached with --server too, so stop() has to cope with a server that was never started.
	server.stop();
	return result;
}
