// Keeps a folder to one program at a time. The lock is a file in the folder, held open: it goes with the program,
// however that ends, and the file that stays behind locks nothing.
#pragma once

#include <string>

namespace engine {

class FolderLock {
public:
	FolderLock() = default;
	~FolderLock() { release(); }
	FolderLock(const FolderLock&) = delete;
	FolderLock& operator=(const FolderLock&) = delete;

	/// Takes the folder in place of any other, and makes it if it is missing. "" when it is ours, else why not:
	/// "/my/folder is in use by …", "/my/folder can't be written: …". Where the file system knows no locks, as some
	/// network folders, it is ours with a warning in the log.
	std::string take(const std::string& folder);
	void release();

private:
	int file_ = -1;
};

} // namespace engine
