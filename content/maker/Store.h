// What jobs have made, kept by key, so that another build folder, or a change taken back, needs no drawing.
//
// Files are hard links: an entry costs no room while some build folder uses it, and goes a day after the last one let
// go.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace content {

class Store {
public:
	/// Without a folder it keeps nothing.
	explicit Store(std::filesystem::path folder) : folder_(std::move(folder)) {}

	/// Puts the files of an entry at their places below `output` and names them. None when there is no such entry.
	std::optional<std::vector<std::string>> take(const std::string& key, const std::filesystem::path& output) const;
	void keep(const std::string& key, const std::filesystem::path& output, const std::vector<std::string>& paths) const;
	void removeUnused() const;

private:
	std::filesystem::path folder_;
};

/// Makes `to` the same file as `from`, or a copy where links aren't possible. Both are read-only from then on: whoever
/// wrote into one would change it everywhere.
void link(const std::filesystem::path& from, const std::filesystem::path& to);

} // namespace content
