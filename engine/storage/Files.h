// Files and folders, and the three places where the game's files lie:
//
//   packed     what comes with the program, by relative name ("copy/…", "jsondata/…"), read only
//   writable   settings of this player, the program's own
//   download   what came from the server, by full path; its folder is the phone's side's to say (device/)
//
// All functions are safe from any thread.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::files {

/// Folders without a final "/". Set once at the start; tests point them at folders of their own.
void setPackedFolder(std::string folder);
void setWritableFolder(std::string folder);
const std::string& getPackedFolder();
const std::string& getWritableFolder();

/// A full path stays; a relative name is looked for in the packed folder.
std::string getFullPath(std::string_view name);

/// The one way to join a name from outside (a server's list, an archive) to a folder. A leading "/" counts for nothing,
/// "." and ".." are resolved. None for whatever would lead out of the folder or to the folder itself, and for names
/// with a drive letter, a backslash, a control character or more than 64 parts.
std::optional<std::string> join(std::string_view folder, std::string_view outsideName);

/// Cheap; asked every frame. True for a regular file, or a link to one.
bool exists(std::string_view path);
bool isFolder(std::string_view path);
/// -1 when missing.
std::int64_t getSize(std::string_view path);

/// None when the file is missing, can't be read or is larger than `most`.
std::optional<std::string> read(std::string_view path, std::size_t most = std::size_t(1) << 30);

/// Writes beside the place, then renames: the old file stays whole until the new one is. False when it didn't work,
/// also for want of space. Makes the folder if it is missing.
bool write(std::string_view path, std::string_view bytes);
/// To an open file, in as many steps as it takes.
bool writeAll(int file, std::string_view bytes);

/// With its parents. True when the folder stands afterwards.
bool makeFolder(std::string_view path);
/// The same for a folder of the program's own. "" when files can be written there, else why not:
/// "/my/folder can't be written: Read-only file system".
std::string prepareFolder(const std::string& path);
bool remove(std::string_view path);
bool rename(std::string_view from, std::string_view to);
/// After it all that was written on the folder's file system outlasts a power cut; false when that failed. Takes from
/// milliseconds to seconds, by how much waits there, also from other programs.
bool flush(std::string_view folder);

/// Empties a folder; follows no links. Refuses one that doesn't lie inside the writable, the download or the system's
/// temporary folder.
bool removeAllBelow(std::string_view folder);
/// Names a further folder as one of ours, in which files may be deleted (the download folder).
///
/// What lies below it also gives way, since the server may turn a file into a folder and back: `makeFolder` and `write`
/// take away a file where a folder belongs, `rename` and `write` a folder where a file belongs, with all that is in it.
void allowRemovalBelow(std::string folder);

/// Full paths of the files directly in the folder, in order of name; a link is neither file nor folder.
std::vector<std::string> list(std::string_view folder);
/// Full paths of all files below the folder, in order.
std::vector<std::string> listBelow(std::string_view folder);

/// Reads one file, piece by piece.
class Reader {
public:
	/// Null when the file can't be opened.
	static std::unique_ptr<Reader> open(std::string_view path);
	~Reader();

	std::int64_t getLength() const { return length_; }
	std::int64_t getPosition() const { return position_; }
	/// Fewer bytes than asked for at the end, 0 there or after an error.
	std::size_t read(void* to, std::size_t count);

private:
	Reader(int file, std::int64_t length) : file_(file), length_(length) {}
	int file_;
	std::int64_t length_, position_ = 0;
};

} // namespace engine::files
