#include "util/FilePath.h"

#include "device/Bridge.h"
#include "engine/storage/Files.h"

bool FilePath::existsFile(std::string_view path)
{
	return files::exists(files::getFullPath(path));
}

std::string FilePath::cacheDirectory()
{
	return {};
}

std::string FilePath::getExternalStorageDirectory()
{
	return getExternalStorageDirectoryJni();
}

std::string getExternalStorageDirectoryJni()
{
	using namespace device;
	return filePath::getExternalStorageDirectory(manager::getApplicationContext(manager::sharedInstance()));
}
