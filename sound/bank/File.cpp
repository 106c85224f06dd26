/*
 * Wraps one C stream for binary reading; while none is open, reads and sizes come out as 0 and
 * seeks as false.
 */
#include "sound/bank/File.h"

#include "sound/runtime/Log.h"

namespace ZORV {

namespace {
std::string assetFolder = ".";
}

void File::SetAssetManager(std::string folder)
{
	assetFolder = std::move(folder);
}

int File::Open(const std::string& path, bool isAsset)
{
	// Replaces the file opened before, which is closed even when the new one can't be opened.
	file_.reset(std::fopen((isAsset ? assetFolder + "/" + path : path).c_str(), "rb"));
	if (file_)
		return 1;
	SD_WARNING("file open error!! %s", path.c_str());
	return 0;
}

int File::Read(void* buffer, int size)
{
	return file_ ? int(std::fread(buffer, 1, std::size_t(size), file_.get())) : 0;
}

bool File::Seek(std::int64_t offset, int origin)
{
	return file_ && std::fseek(file_.get(), long(offset), origin) == 0;
}

std::int64_t File::Size()
{
	// Goes to the end and back to the start, so the earlier position is lost.
	if (!Seek(0, SEEK_END))
		return 0;
	const long size = std::ftell(file_.get());
	Seek(0, SEEK_SET);
	return size;
}

} // namespace ZORV
