// Unpacks a downloaded archive into its folder. Any thread.
#pragma once

#include <string>

class DownloadBudget;

class UnzipFileTask {
public:
	/// `directory` is below the download folder and exists. Each file is whole or not there, and with the last one the
	/// resource of this number counts as stored (ArrivingFile). False when anything can't be read or written: the
	/// archive is broken, or the disk or the budget is full.
	///
	/// Members that lead out of the download folder are left out, and so are empty files. A folder needs a member of
	/// its own, before those of its files.
	static bool startUnzip(const std::string& archive, int resource, const std::string& directory,
	                       DownloadBudget& budget);
};
