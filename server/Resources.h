// The files that the client downloads: a list of them, each with a number that rises when the file changes, and the
// files themselves.
//
// Folders of small files travel as one archive. Numbers of unchanged files are kept from one start to the next, so a
// client fetches only what is new.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

class Resources {
public:
	/// `folder` holds the files as the client stores them. `memory` is the file in which the numbers are kept; "" for
	/// none. Without archives every file travels by itself. New numbers lie above `newest`.
	void open(const std::string& folder, const std::string& memory, bool hasArchives, int newest = 0);

	/// "dllist.txt".
	const std::string& getList() const { return list_; }
	/// Changes with any file.
	const std::string& getVersion() const { return version_; }

	/// What stands in the list, by its name there and its number: "publicimg/a.png.12".
	std::optional<std::string> get(const std::string& numberedName) const;

	/// Pictures that the client fetches when it needs them, and so aren't in the list: "/publicimg/c/l/l_101.png".
	const std::vector<std::string>& getLatePictures() const { return latePictures_; }
	const std::string& getLateVersion() const { return lateVersion_; }

private:
	struct File {
		std::string path; ///< below the folder, without a "/" in front
		std::uint32_t check = 0;
		std::size_t size = 0;
	};
	/// One line of the list: a file, or an archive of some.
	struct Entry {
		std::string path;
		std::vector<File> files;
		std::size_t base = 0; ///< how much of the members' paths the archive leaves out
		bool isArchive = false;
		std::size_t getSize() const;
		std::uint32_t getCheck() const;
	};

	void readFiles();
	void pack(std::size_t from, std::size_t to, const std::string& folder);
	void add(std::string path, std::vector<File> files, std::size_t base, bool isArchive);
	void number(const std::string& memory, int newest);
	std::string makeArchive(const Entry& entry) const;

	std::string folder_, list_, version_, lateVersion_;
	std::vector<std::string> latePictures_;
	std::vector<File> files_; // in order of path
	std::vector<Entry> entries_;
	std::map<std::string, std::size_t> byName_; // with its number
};

} // namespace server
