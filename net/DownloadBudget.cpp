#include "net/DownloadBudget.h"

#include "engine/base/Log.h"

#include <algorithm>

bool DownloadBudget::take(std::uint64_t bytes, std::uint64_t newFolders)
{
	// Tables shrink to a twentieth, pictures and sounds not at all.
	constexpr std::uint64_t growth = 40, alwaysThere = 32 << 20, most = std::uint64_t(4) << 30;
	constexpr std::uint64_t block = 4096; // of the disk; an empty folder takes one too

	const std::uint64_t room = std::min(alwaysThere + growth * received_, most) - taken_,
	                    blocks = block + block * newFolders;
	if (room < blocks || bytes > room - blocks) {
		LOG_ERROR("a download of %llu bytes holds too much", static_cast<unsigned long long>(received_));
		return false;
	}
	taken_ += bytes + blocks;
	return true;
}
