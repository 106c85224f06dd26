#include "device/Secrets.h"

#include "device/Folders.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

#include <cerrno>
#include <cstdlib>

#include <sys/stat.h>
#include <unistd.h>

namespace device::secrets {

namespace {

constexpr std::size_t longest = 1 << 16;

/// "" for a name that isn't one.
std::string getPath(std::string_view name)
{
	const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; };
	if (name.empty() || !std::all_of(name.begin(), name.end(), isPlain))
		return {};
	return folders::getPrivate() + '/' + std::string(name);
}

bool writeWhole(int file, std::string_view text)
{
	return ::write(file, text.data(), text.size()) == ssize_t(text.size()) && ::fsync(file) == 0;
}

} // namespace

std::optional<std::string> read(std::string_view name)
{
	std::optional<std::string> text = engine::files::read(getPath(name), longest);
	return text && !text->empty() ? text : std::nullopt;
}

bool write(std::string_view name, std::string_view text)
{
	const std::string path = getPath(name);
	if (path.empty() || text.size() > longest)
		return false;
	if (text.empty()) {
		clear(name);
		return true;
	}

	const std::string folder = folders::getPrivate();
	engine::files::makeFolder(folder);
	::chmod(folder.c_str(), 0700);

	// mkstemp makes the file for the user alone, so nobody can read it at any moment.
	std::string beside = path + ".XXXXXX";
	const int file = ::mkstemp(beside.data());
	const bool whole = file >= 0 && writeWhole(file, text);
	const bool closed = file >= 0 && ::close(file) == 0;
	if (whole && closed && engine::files::rename(beside, path))
		return true;
	LOG_ERROR("%s can't be written: %s", path.c_str(), std::strerror(errno));
	if (file >= 0)
		engine::files::remove(beside);
	return false;
}

void clear(std::string_view name)
{
	if (const std::string path = getPath(name); !path.empty())
		engine::files::remove(path);
}

} // namespace device::secrets
