// A file that banks are streamed from: one of the system's, or one that comes with the program.
#pragma once

#include <cstdint>
#include <cstdio>
#include <memory>
#include <string>

namespace ZORV {

class File {
public:
	/// The folder of the files that come with the program.
	static void SetAssetManager(std::string folder);

	/// 1, or 0 and a log line. `isAsset`: the path starts at the program's folder.
	int Open(const std::string& path, bool isAsset);
	void Close() { file_.reset(); }
	/// The bytes read.
	int Read(void* buffer, int size);
	/// `origin` as in `fseek`.
	bool Seek(std::int64_t offset, int origin);
	/// 0 when none is open.
	std::int64_t Size();

private:
	std::unique_ptr<std::FILE, int (*)(std::FILE*)> file_{nullptr, std::fclose};
};

} // namespace ZORV
