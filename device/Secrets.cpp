/*
 * Maps a name to a file in the private folder and reads, replaces or removes it there. All three
 * calls go through getPath, whose empty answer for a malformed name makes write fail and clear do
 * nothing.
 */
#include "device/Secrets.h"

#include "device/Folders.h"
#include "engine/storage/Files.h"
#include "engine/storage/PrivateFile.h"

#include <algorithm>

#include <sys/stat.h>

namespace device::secrets {

namespace {

constexpr std::size_t longest = 1 << 16;

/// "" for a name that isn't one.
std::string getPath(std::string_view name)
{
	// Dots and slashes are refused, so a name can't lead out of the folder.
	const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; };
	if (name.empty() || !std::all_of(name.begin(), name.end(), isPlain))
		return {};
	return folders::getPrivate() + '/' + std::string(name);
}

} // namespace

std::optional<std::string> read(std::string_view name)
{
	const std::string path = getPath(name);
	return engine::files::exists(path) ? engine::files::read(path, longest).value_or("") : std::optional<std::string>();
}

bool write(std::string_view name, std::string_view text)
{
	const std::string path = getPath(name);
	// A text of exactly 65536 bytes still passes; read is given the same limit.
	if (path.empty() || text.size() > longest)
		return false;
	if (text.empty()) {
		clear(name);
		return true;
	}

	const std::string folder = folders::getPrivate();
	// The mode is set at each write, so a folder that already exists gets 0700 as well.
	engine::files::makeFolder(folder);
	::chmod(folder.c_str(), 0700);

	return engine::files::writePrivate(path, text);
}

void clear(std::string_view name)
{
	if (const std::string path = getPath(name); !path.empty())
		engine::files::remove(path);
}

} // namespace device::secrets
