// Does a file exist, and where do the device's further folders lie?
#pragma once

#include "util/Game.h"

class FilePath {
public:
	/// Full path, or the name of a packed file.
	static bool existsFile(std::string_view path);
	/// There is none: always "".
	static std::string cacheDirectory();
	/// The second data folder, where developers keep their saved player; "" when it is missing.
	static std::string getExternalStorageDirectory();
};

/// Asks the phone's side.
std::string getExternalStorageDirectoryJni();
