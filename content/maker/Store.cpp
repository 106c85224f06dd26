/*
 * Shares finished files between a store folder and output folders through hard links. Each key has
 * a folder of its own, in which the files keep their paths relative to the output. Taking and
 * keeping both go through the same linking step, and clean-up reads the link count to see whether
 * a file is still in use elsewhere.
 */
#include "content/maker/Store.h"

#include <chrono>
#include <system_error>
#include <unistd.h>

namespace content {

namespace fs = std::filesystem;

void link(const fs::path& from, const fs::path& to)
{
	fs::create_directories(to.parent_path());
	// Neither a hard link nor a plain copy can be made over an existing file.
	fs::remove(to);
	std::error_code error;
	fs::create_hard_link(from, to, error);
	if (error)
		fs::copy_file(from, to);
	fs::permissions(to, fs::perms::owner_read | fs::perms::group_read | fs::perms::others_read);
}

std::optional<std::vector<std::string>> Store::take(const std::string& key, const fs::path& output) const
{
	const fs::path entry = folder_ / key;
	if (folder_.empty() || !fs::exists(entry))
		return std::nullopt;
	std::vector<std::string> paths;
	for (const auto& file : fs::recursive_directory_iterator(entry))
		if (file.is_regular_file()) {
			paths.push_back(file.path().lexically_relative(entry).string());
			link(file.path(), output / paths.back());
		}
	return paths;
}

void Store::keep(const std::string& key, const fs::path& output, const std::vector<std::string>& paths) const
{
	if (folder_.empty() || paths.empty())
		return;
	// Under its own name only when it is complete; another build may do the same at this moment.
	const fs::path beside = folder_ / (key + "." + std::to_string(getpid()));
	for (const std::string& path : paths)
		link(output / path, beside / path);
	std::error_code error;
	// Fails when the key already has a filled folder; that entry stays and this one is dropped.
	fs::rename(beside, folder_ / key, error);
	if (error)
		fs::remove_all(beside);
}

void Store::removeUnused() const
{
	if (folder_.empty() || !fs::exists(folder_))
		return;
	const auto dayAgo = fs::file_time_type::clock::now() - std::chrono::hours(24);
	std::vector<fs::path> unused;
	for (const auto& entry : fs::directory_iterator(folder_)) {
		bool used = fs::last_write_time(entry) > dayAgo;
		for (const auto& file : fs::recursive_directory_iterator(entry))
			used = used || (file.is_regular_file() && file.hard_link_count() > 1);
		if (!used)
			unused.push_back(entry);
	}
	// Deleted after the walk, so that the iterator doesn't run over a folder that is changing.
	for (const fs::path& entry : unused)
		fs::remove_all(entry);
}

} // namespace content
