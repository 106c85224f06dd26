/*
 * Wraps the system's file calls and std::filesystem for reading, writing, listing and deleting.
 * Two named folders and a list of removable ones lie in one shared Folders object, behind a mutex
 * and two atomic pointers. Writing goes through a part file and a rename, which may clear an
 * obstacle with makeWay(). Deleting whole trees first compares the real path, with links resolved,
 * to the folders where that is permitted, so these have to be named beforehand.
 */
#include "engine/storage/Files.h"

#include "engine/base/Log.h"

#include <atomic>
#include <cerrno>
#include <climits>
#include <cstring>
#include <deque>
#include <filesystem>
#include <mutex>
#include <utility>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine::files {

namespace {

/// A path as the system wants it, without new memory. What is too long or holds a zero names no file.
class CPath {
public:
	explicit CPath(std::string_view path)
	{
		// The size must stay below the buffer's, which leaves room for the closing zero. Otherwise
		// the text becomes empty, and the system finds no file by an empty path; a shortened path
		// could name a different file.
		const bool fits = path.size() < sizeof text_ && path.find('\0') == std::string_view::npos;
		text_[fits ? path.copy(text_, path.size()) : 0] = '\0';
	}
	operator const char*() const { return text_; }

private:
	char text_[PATH_MAX];
};

/// An open file, closed at the end.
class Descriptor {
public:
	explicit Descriptor(int file) : file_(file) {}
	~Descriptor() { close(); }
	Descriptor(const Descriptor&) = delete;
	Descriptor& operator=(const Descriptor&) = delete;

	operator int() const { return file_; }
	// Gives the file away: the destructor then finds -1 and closes nothing. close() goes through
	// here too, so a second close does no harm to a number that the system has handed out again.
	int release() { return std::exchange(file_, -1); }
	/// True when all that was written has been taken.
	bool close() { return file_ < 0 || ::close(release()) == 0; }

private:
	int file_;
};

/// Opens a regular file for reading and answers its length; -1 as the file when there is none.
int openFile(std::string_view path, std::int64_t& length)
{
	// Without O_NONBLOCK a named pipe would hold us until somebody writes to it.
	Descriptor file(::open(CPath(path), O_RDONLY | O_CLOEXEC | O_NONBLOCK));
	struct stat facts;
	// Asks the open file and not the path, so the facts belong to what will be read even if the
	// path is replaced meanwhile. On failure the Descriptor closes it.
	if (file < 0 || ::fstat(file, &facts) != 0 || !S_ISREG(facts.st_mode))
		return -1;
	length = facts.st_size;
	return file.release();
}

/// The folders that were named. A former name stays, since others may still hold it.
struct Folders {
	// Guards names and removable. The two pointers are atomic, so readers of a folder name don't
	// need it.
	std::mutex mutex;
	// A deque, because emplace_back leaves its elements where they are; in a vector the pointers
	// and the references handed out would dangle. Both pointers start at the same empty name.
	std::deque<std::string> names{""};
	std::atomic<const std::string*> packed = &names[0], writable = &names[0];
	std::vector<std::string> removable;

	void set(std::atomic<const std::string*>& which, std::string folder)
	{
		// Stops at one character, so that "/" itself remains.
		while (folder.size() > 1 && folder.back() == '/')
			folder.pop_back();
		std::error_code error;
		if (!folder.empty())
			folder = std::filesystem::absolute(folder, error).lexically_normal();
		const std::lock_guard lock(mutex);
		which = &names.emplace_back(std::move(folder));
	}
};

Folders& getFolders()
{
	static auto* folders = new Folders; // never destroyed: other threads may ask until the very end
	return *folders;
}

bool liesBelow(const std::filesystem::path& path, const std::filesystem::path& folder)
{
	// Compares whole parts of the path, not letters: "/data/games/x" doesn't lie below
	// "/data/game". A folder counts as lying below itself, so callers that mustn't accept this
	// check it themselves.
	const auto [inFolder, inPath] = std::mismatch(folder.begin(), folder.end(), path.begin(), path.end());
	return inFolder == folder.end();
}

bool liesBelowAny(const std::filesystem::path& path, const std::vector<std::string>& folders)
{
	return std::any_of(folders.begin(), folders.end(), [&](const std::string& each) {
		std::error_code error;
		// Both sides must be real paths for the comparison to hold, so `path` has to come in
		// resolved. A folder that doesn't exist gives an empty path and permits nothing; "/" is
		// left out because it would permit everything.
		const auto real = each.empty() ? std::filesystem::path() : std::filesystem::canonical(each, error);
		return !real.empty() && real != "/" && liesBelow(path, real);
	});
}

std::vector<std::string> getRemovable()
{
	Folders& folders = getFolders();
	const std::lock_guard lock(folders.mutex);
	// A copy, so that the slow look at the file system in liesBelowAny() happens without the lock.
	return folders.removable;
}

bool mayRemoveBelow(const std::filesystem::path& folder)
{
	if (liesBelowAny(folder, getRemovable()) || liesBelowAny(folder, {getWritableFolder()}))
		return true;
	// Of the temporary folder, which is everybody's, only what lies inside.
	std::error_code error;
	const auto temporary = std::filesystem::canonical(std::filesystem::temp_directory_path(error), error);
	return !error && folder != temporary && liesBelow(folder, temporary);
}

/// Removes what stands where something else belongs, if that may be: see `allowRemovalBelow`. A link goes itself, and
/// nothing behind one.
bool makeWay(const std::filesystem::path& obstacle)
{
	std::error_code error;
	// Only the parent is resolved. Resolving the last part too would turn a link into its target
	// and delete that instead.
	const std::filesystem::path folder = std::filesystem::canonical(obstacle.parent_path(), error);
	const std::filesystem::path place = (folder / obstacle.filename()).lexically_normal();
	// The parent is what must lie below a removable folder, so such a folder never gives way
	// itself: for "/dl" the parent is "/". The writable folder doesn't count here, unlike in
	// mayRemoveBelow().
	if (error || !liesBelowAny(place.parent_path(), getRemovable()))
		return false;
	LOG_INFO("%s gives way", place.c_str());
	std::filesystem::remove_all(place, error);
	return !error;
}

/// Calls `use` with the path of each file; a link is neither file nor folder. False when a folder can't be read.
template <class Iterator, class Use>
bool forEachFile(std::string_view folder, Use use)
{
	std::error_code error;
	// The recursive iterator doesn't enter linked folders by default. An error ends the loop, and
	// the paths passed to `use` before it stay valid.
	for (Iterator entry(std::filesystem::path(folder), error), end; !error && entry != end; entry.increment(error)) {
		std::error_code unknown;
		if (std::filesystem::is_regular_file(entry->symlink_status(unknown)))
			use(entry->path());
	}
	return !error;
}

template <class Iterator>
std::vector<std::string> listWith(std::string_view folder)
{
	std::vector<std::string> paths;
	forEachFile<Iterator>(folder, [&](const std::filesystem::path& path) { paths.push_back(path); });
	// Directory order is up to the file system; sorting makes the result repeatable.
	std::sort(paths.begin(), paths.end());
	return paths;
}

} // namespace

void setPackedFolder(std::string folder)
{
	getFolders().set(getFolders().packed, std::move(folder));
}

void setWritableFolder(std::string folder)
{
	getFolders().set(getFolders().writable, std::move(folder));
}

const std::string& getPackedFolder()
{
	// The reference stays valid after the folder is set anew, because former names are kept.
	return *getFolders().packed;
}

const std::string& getWritableFolder()
{
	return *getFolders().writable;
}

std::string getFullPath(std::string_view name)
{
	const std::string& packed = getPackedFolder();
	if (name.starts_with('/') || packed.empty())
		return std::string(name);
	return packed + '/' + std::string(name);
}

std::optional<std::string> join(std::string_view folder, std::string_view outsideName)
{
	const auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
	// Taken as unsigned, so that the bytes of UTF-8 letters, 0x80 and up, aren't mistaken for
	// control characters.
	const auto isBad = [](unsigned char c) { return c < 0x20 || c == 0x7F || c == '\\'; };
	if (std::any_of(outsideName.begin(), outsideName.end(), isBad) ||
	    (outsideName.size() > 1 && isLetter(outsideName[0]) && outsideName[1] == ':'))
		return std::nullopt;

	std::vector<std::string_view> parts;
	// "a//./b/../c" leaves the parts a and c. "a/../../b" is refused at the second "..", where no
	// part is left to take back.
	for (std::size_t at = 0; at < outsideName.size();) {
		const std::size_t end = std::min(outsideName.find('/', at), outsideName.size());
		const std::string_view part = outsideName.substr(at, end - at);
		at = end + 1;
		if (part == "..") {
			if (parts.empty())
				return std::nullopt;
			parts.pop_back();
		} else if (!part.empty() && part != ".") {
			parts.push_back(part);
		}
	}
	constexpr std::size_t deepest = 64; // a walk through folders holds each of them open
	// A first part with a leading dot is refused as well, which keeps names such as ".lock"
	// directly in the folder out of reach. Further down, as in "a/.b", it passes.
	if (parts.empty() || parts.size() > deepest || parts.front().starts_with('.'))
		return std::nullopt;

	std::string path(folder);
	while (path.ends_with('/'))
		path.pop_back();
	for (const std::string_view part : parts)
		path.append("/").append(part);
	return path;
}

bool exists(std::string_view path)
{
	struct stat facts;
	return ::stat(CPath(path), &facts) == 0 && S_ISREG(facts.st_mode);
}

bool isFolder(std::string_view path)
{
	struct stat facts;
	return ::stat(CPath(path), &facts) == 0 && S_ISDIR(facts.st_mode);
}

std::int64_t getSize(std::string_view path)
{
	struct stat facts;
	return ::stat(CPath(path), &facts) == 0 && S_ISREG(facts.st_mode) ? std::int64_t(facts.st_size) : -1;
}

std::optional<std::string> read(std::string_view path, std::size_t most)
{
	const std::unique_ptr<Reader> reader = Reader::open(path);
	if (!reader)
		return std::nullopt;
	// Checked before the memory is taken. The length is the one found at opening.
	if (std::uint64_t(reader->getLength()) > most) {
		LOG_WARNING("%s is too large to read: %lld bytes", std::string(path).c_str(), (long long)reader->getLength());
		return std::nullopt;
	}
	std::string bytes(std::size_t(reader->getLength()), '\0');
	// A file that has become shorter since it was opened gives none, not a string with zeros at
	// its end.
	if (reader->read(bytes.data(), bytes.size()) != bytes.size())
		return std::nullopt;
	return bytes;
}

bool writeAll(int file, std::string_view bytes)
{
	// The system may take only a part: of 10 bytes it may accept 4, and the next round offers the
	// other 6. An interrupted call is repeated; a count of 0 ends it as a failure, since it would
	// otherwise loop forever.
	while (!bytes.empty()) {
		const ssize_t count = ::write(file, bytes.data(), bytes.size());
		if (count < 0 && errno == EINTR)
			continue;
		if (count <= 0)
			return false;
		bytes.remove_prefix(std::size_t(count));
	}
	return true;
}

bool write(std::string_view path, std::string_view bytes)
{
	static std::atomic<unsigned> number = 0;
	const std::size_t slash = path.rfind('/');
	const std::string folder(slash == std::string_view::npos ? "." : path.substr(0, slash + 1));
	// In the same folder as the target, so the rename stays on one file system. Process id and
	// counter keep writers in other processes and threads apart, and O_EXCL refuses a name that is
	// already there.
	const std::string beside = folder + "/.part-" + std::to_string(::getpid()) + '-' + std::to_string(++number);

	const auto create = [&] { return ::open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0644); };
	int opened = create();
	// The folder is made only after a failure, which spares the usual write the extra calls.
	if (opened < 0 && makeFolder(folder))
		opened = create();
	Descriptor file(opened);
	if (file >= 0) {
		const bool whole = writeAll(file, bytes);
		// close() comes first so that the file is closed even when writing failed. Its answer
		// matters, because some file systems report a failed write only then.
		if (file.close() && whole && rename(beside, path))
			return true;
	}
	// Kept before unlink and the log can overwrite it.
	const int reason = errno;
	// Asks `opened`, since `file` is -1 once closed. The part file mustn't stay behind.
	if (opened >= 0)
		::unlink(beside.c_str());
	LOG_WARNING("%s can't be written: %s", std::string(path).c_str(), std::strerror(reason));
	return false;
}

bool makeFolder(std::string_view path)
{
	const std::filesystem::path folder(path);
	std::error_code error;
	const auto make = [&] {
		std::filesystem::create_directories(folder, error);
		return isFolder(path);
	};
	if (make())
		return true;
	// A file may stand where one of the folders belongs: the lowest part that exists.
	std::filesystem::path lowest = folder;
	// With a file at "/d/a" and "/d/a/b/c" wanted, this climbs from c over b to a. The link's own
	// status is asked, so a link that leads nowhere also counts as existing.
	while (lowest.has_relative_path() && !std::filesystem::exists(std::filesystem::symlink_status(lowest, error)))
		lowest = lowest.parent_path();
	// If the lowest part is a folder, nothing stands in the way and the cause is another, such as
	// missing rights; then nothing is removed.
	return !isFolder(lowest.native()) && makeWay(lowest) && make();
}

std::string prepareFolder(const std::string& path)
{
	std::error_code error;
	std::filesystem::create_directories(path, error);
	// Creating a file in a folder takes both the right to write and the right to enter it.
	if (!error && ::access(path.c_str(), W_OK | X_OK) != 0)
		error = std::error_code(errno, std::generic_category());
	return error ? path + " can't be written: " + error.message() : "";
}

bool remove(std::string_view path)
{
	return ::unlink(CPath(path)) == 0;
}

bool rename(std::string_view from, std::string_view to)
{
	const auto move = [&] { return ::rename(CPath(from), CPath(to)) == 0; };
	// The system answers EISDIR when a file is to replace a folder. Only then is the target
	// cleared, and the move tried once more.
	return move() || (errno == EISDIR && makeWay(to) && move());
}

bool flush(std::string_view folder)
{
	const Descriptor opened(::open(CPath(folder), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
	if (opened >= 0 && (::syncfs(opened) == 0 || errno == EINVAL || errno == ENOSYS)) // the latter two can't be asked
		return true;
	LOG_WARNING("%s isn't safely on the disk: %s", std::string(folder).c_str(), std::strerror(errno));
	return false;
}

bool removeAllBelow(std::string_view folder)
{
	std::error_code error;
	// Resolves links first, so the permission is checked for the place where the deleting really
	// happens.
	const std::filesystem::path real = std::filesystem::canonical(std::filesystem::path(folder), error);
	if (error)
		return error == std::errc::no_such_file_or_directory; // then nothing is left below it
	if (!mayRemoveBelow(real)) {
		LOG_ERROR("refused to delete what lies below %s", real.c_str());
		return false;
	}
	// The files first, each by itself: one that stays, or comes meanwhile, mustn't keep the others.
	bool all = true;
	// The list is complete before the first file goes, so deleting doesn't disturb the walk.
	// remove() stands before `all`, or one failure would skip the files after it.
	for (const std::string& path : listBelow(real.native()))
		all = remove(path) && all;
	// Takes what is left: subfolders, links and other entries. The folder itself stays.
	for (std::filesystem::directory_iterator entry(real, error), end; !error && entry != end; entry.increment(error)) {
		std::error_code reason;
		std::filesystem::remove_all(entry->path(), reason);
		all = all && !reason;
	}
	return all && !error;
}

void allowRemovalBelow(std::string folder)
{
	Folders& folders = getFolders();
	const std::lock_guard lock(folders.mutex);
	// Kept as given and resolved at each check, so the folder needn't exist yet. Naming it twice
	// changes nothing.
	if (std::find(folders.removable.begin(), folders.removable.end(), folder) == folders.removable.end())
		folders.removable.push_back(std::move(folder));
}

std::vector<std::string> list(std::string_view folder)
{
	return listWith<std::filesystem::directory_iterator>(folder);
}

std::vector<std::string> listBelow(std::string_view folder)
{
	return listWith<std::filesystem::recursive_directory_iterator>(folder);
}

std::unique_ptr<Reader> Reader::open(std::string_view path)
{
	std::int64_t length = 0;
	const int file = openFile(path, length);
	// From here the Reader owns the open file and closes it in its destructor.
	return std::unique_ptr<Reader>(file < 0 ? nullptr : new Reader(file, length));
}

Reader::~Reader()
{
	::close(file_);
}

std::size_t Reader::read(void* to, std::size_t count)
{
	std::size_t done = 0;
	while (done < count) {
		// Reads at position_ and leaves the file's own offset alone. After an error the bytes read
		// so far still count, and position_ stands right behind them.
		const ssize_t got = ::pread(file_, static_cast<char*>(to) + done, count - done, position_);
		if (got < 0 && errno == EINTR)
			continue;
		if (got <= 0)
			break;
		done += std::size_t(got);
		position_ += got;
	}
	return done;
}

} // namespace engine::files
