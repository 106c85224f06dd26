// What one download may write, all its files and archives together, so that a little traffic can't fill the disk.
//
//     budget.receive(archive.size());
//     for (const Archive::Member& member : members)
//         if (!budget.take(member.size)) …        // something is wrong with this download
#pragma once

#include <cstdint>

class DownloadBudget {
public:
	/// So much has come over the network, which makes room for more.
	void receive(std::uint64_t bytes) { received_ += bytes; }
	/// Takes the room of one more file or folder, and of the folders that have to be made for it. False, with a log
	/// line, when there is none left for them.
	bool take(std::uint64_t bytes, std::uint64_t newFolders = 0);

private:
	std::uint64_t received_ = 0, taken_ = 0;
};
