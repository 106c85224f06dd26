/*
 * Writes a downloaded archive to a temporary file, opens it there and unpacks its members below
 * the download folder. The budget is asked about the whole archive before the first member is
 * written. Files are then written in the archive's order, each held back until the next one
 * begins.
 */
#include "net/UnzipFileTask.h"

#include "engine/base/Log.h"
#include "engine/storage/Archive.h"
#include "engine/storage/Files.h"
#include "net/ArrivingFile.h"
#include "net/DownloadBudget.h"
#include "net/KamoronExt.h"

#include <algorithm>

namespace {

constexpr std::size_t blockSize = 32768;

bool copyMember(Archive& archive, std::size_t member, ArrivingFile& file)
{
	if (!archive.start(member))
		return false;
	char block[blockSize];
	// `left` starts at the size that the member states, which is what the budget was asked for. A
	// member that unpacks to more ends here before the surplus is written: with 40000 stated, a
	// block of 32768 leaves 7232, and a second full one fails.
	std::int64_t count, left = std::int64_t(archive.getMembers()[member].size);
	while ((count = archive.read(block, sizeof block)) > 0)
		if ((left -= count) < 0 || !file.write({block, std::size_t(count)}))
			return false;
	return count == 0;
}

bool isFair(const Archive& archive, DownloadBudget& budget)
{
	const std::vector<Archive::Member>& members = archive.getMembers();
	return std::all_of(members.begin(), members.end(), [&](const Archive::Member& member) {
		// A member without bytes is charged a folder for each slash, so "a/b/" counts two; one
		// with bytes counts none.
		const auto depth = std::count(member.name.begin(), member.name.end(), '/');
		return budget.take(member.size, member.size == 0 ? std::uint64_t(depth) : 0); // only folders make folders
	});
}

bool unpackMembers(Archive& archive, int resource, const std::string& directory)
{
	// Each file waits for the next one: the last must take its place together with the mark.
	std::unique_ptr<ArrivingFile> file;
	const std::vector<Archive::Member>& members = archive.getMembers();
	for (std::size_t i = 0; i < members.size(); ++i) {
		// Without bytes and without a dot in its name, a member is taken for a folder. One without
		// bytes but with a dot fits neither branch and is passed over.
		const auto& [name, packedSize, size, hasSlash] = members[i];
		LOG_DEBUG("zip %s %lu %lu", name.c_str(), (unsigned long)packedSize, (unsigned long)size);
		const std::optional<std::string> path = files::join(downloadWritablePath(), directory + "/" + name);
		if (!path) {
			LOG_ERROR("a member of an archive leads out of the download folder: '%s'", name.c_str());
		} else if (name.find('.') == std::string::npos && packedSize == 0 && size == 0) {
			if (!files::makeFolder(*path))
				return false;
		} else if (packedSize > 0 && size > 0) {
			if (file && !file->takePlace())
				return false;
			file = std::make_unique<ArrivingFile>(*path);
			if (!copyMember(archive, i, *file))
				return false;
		}
	}
	return !file || file->takePlace(resource);
}

} // namespace

bool UnzipFileTask::startUnzip(const std::string& archive, int resource, const std::string& directory,
                               DownloadBudget& budget)
{
	LOG_DEBUG("startUnzip dir?=%s", directory.c_str());
	const std::optional<std::string> path = tempFilePath();
	if (!path)
		return false;
	budget.receive(archive.size());
	bool isUnpacked = false;
	if (files::write(*path, archive)) {
		LOG_DEBUG("tmpwriteok");
		if (const std::unique_ptr<Archive> opened = Archive::open(*path))
			isUnpacked = isFair(*opened, budget) && unpackMembers(*opened, resource, directory);
	}
	// Done after a failure, too. The reader has gone with the block above, so it no longer uses
	// the file.
	files::remove(*path);
	LOG_DEBUG("UnzipTask Finish state=%d", isUnpacked ? 1 : -1);
	return isUnpacked;
}
