#include "net/ArrivingFile.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/storage/Files.h"
#include "net/KamoronExt.h"

#include <atomic>
#include <cerrno>
#include <csignal>
#include <cstring>
#include <fstream>

#include <fcntl.h>
#include <unistd.h>

namespace {

/// In the download folder, so that a rename is enough to put a file in its place. No name from outside
/// reaches one that begins with a dot.
std::string getFolder()
{
	return downloadWritablePath() + "/.arriving";
}

/// Four lines: the resource's number, where its last file came from and where it belongs, and the machine's start. What
/// follows is the rest of a longer mark before it.
std::string getMarkPath()
{
	return getFolder() + "/mark";
}

/// Another text after each start of the machine.
const std::string& getMachineStart()
{
	static const std::string start = [] {
		std::string id;
		std::ifstream("/proc/sys/kernel/random/boot_id") >> id;
		return id;
	}();
	return start;
}

int create(const std::string& path, int mode)
{
	int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | mode, 0644);
	if (file < 0 && errno == ENOENT && files::makeFolder(getFolder()))
		file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | mode, 0644);
	return file;
}

/// In one piece, so that the program can't end in the middle.
bool writeMark(const std::string& text)
{
	const int mark = create(getMarkPath(), 0);
	const bool isWritten = mark >= 0 && files::writeAll(mark, text);
	return mark >= 0 && ::close(mark) == 0 && isWritten;
}

/// The process's number comes first, so that two clients never write to the same file.
std::string makePath()
{
	static std::atomic<unsigned> number = 0;
	return getFolder() + format("/%d-%u", int(::getpid()), ++number);
}

/// Deletes what clients that have ended left behind.
void tidy()
{
	for (const std::string& path : files::list(getFolder())) {
		const int process = parseInt(path.substr(path.rfind('/') + 1));
		if (process > 0 && ::kill(process, 0) != 0 && errno == ESRCH)
			files::remove(path);
	}
}

} // namespace

ArrivingFile::ArrivingFile(std::string place)
    : place_(std::move(place)), path_(makePath()), file_(create(path_, O_EXCL)), isWhole_(file_ >= 0)
{}

ArrivingFile::~ArrivingFile()
{
	close();
	files::remove(path_);
}

bool ArrivingFile::write(std::string_view bytes)
{
	isWhole_ = isWhole_ && files::writeAll(file_, bytes);
	return isWhole_;
}

bool ArrivingFile::close()
{
	if (file_ >= 0)
		isWhole_ = ::close(std::exchange(file_, -1)) == 0 && isWhole_;
	return isWhole_;
}

bool ArrivingFile::takePlace()
{
	return close() && files::rename(path_, place_);
}

bool ArrivingFile::takePlace(int resource)
{
	if (!close())
		return false;
	const std::string former = files::read(getMarkPath()).value_or("");
	if (writeMark(format("%d\n%s\n%s\n%s\n", resource, path_.c_str(), place_.c_str(), getMachineStart().c_str())) &&
	    takePlace())
		return true;
	if (former.empty() || !writeMark(former))
		removeMark();
	return false;
}

int ArrivingFile::readMark()
{
	const std::string path = getMarkPath();
	int resource = -1;
	if (files::exists(path))
		if (const std::vector<std::string> lines = split(files::read(path).value_or(""), "\n");
		    lines.size() > 4 && lines[3] == getMachineStart()) {
			// Either it has taken its place already, or it is whole and can do so now.
			files::rename(lines[1], lines[2]);
			if (files::exists(lines[2]))
				resource = parseInt(lines[0]);
		}
	tidy();
	return resource;
}

void ArrivingFile::removeMark()
{
	files::remove(getMarkPath());
}
