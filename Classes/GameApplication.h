// The life of the program: what is started with it, and what rests while its window is out of sight.
//
//     GameApplication application;              // once the stage is open
//     application.applicationDidFinishLaunching();
//     stage->run();
#pragma once

#include "util/Game.h"

class GameApplication {
public:
	/// Every address that the environment doesn't name (device/Options.h) leads to this server, "http://host:port".
	static void setServer(const std::string& address);

	/// Listens to the window, to the phone's side and to what the request road wants to show.
	GameApplication();
	~GameApplication();

	/// Starts the services and runs the maker's logo. Always true.
	bool applicationDidFinishLaunching();
	void applicationDidEnterBackground();
	void applicationWillEnterForeground();
	/// For a phone's side that tells these two apart from the background.
	void applicationWillResignActive();
	void applicationDidBecomeActive();

private:
	/// The window's pictures were lost and are back.
	static void onContextLost();
};
