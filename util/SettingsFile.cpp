#include "util/SettingsFile.h"

#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"

SettingsFile::SettingsFile(std::string_view name) : path_(files::getWritableFolder() + "/" + std::string(name)) {}

Ref<Dictionary> SettingsFile::read() const
{
	const Ref<Dictionary> values = propertyList::read(path_);
	return values ? values : Dictionary::create();
}

void SettingsFile::write(const Dictionary& values) const
{
	if (propertyList::write(values, path_))
		LOG_INFO("setting save success:%s", path_.c_str());
	else
		LOG_ERROR("setting save failed:%s", path_.c_str());
}
