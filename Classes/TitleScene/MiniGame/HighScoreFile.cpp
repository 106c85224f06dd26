#include "Classes/TitleScene/MiniGame/HighScoreFile.h"

#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"
#include "util/comController.h"

namespace {

constexpr char key[] = "HI";

Ref<Dictionary> readValues(const std::string& path)
{
	const Ref<Dictionary> values = files::exists(path) ? propertyList::read(path) : nullptr;
	return values ? values : Dictionary::create();
}

} // namespace

HighScoreFile::HighScoreFile(std::string_view name) : path_(files::getWritableFolder() + "/" + std::string(name)) {}

int HighScoreFile::getHighScore() const
{
	return std::max(0, comController::getDictParamInt(readValues(path_), key));
}

void HighScoreFile::saveHighScore(int score) const
{
	if (score < 1)
		return;
	const Ref<Dictionary> values = readValues(path_);
	if (comController::getDictParamInt(values, key) < score)
		values->set(key, std::to_string(score));
	if (propertyList::write(*values, path_))
		LOG_INFO("save success:%s", path_.c_str());
	else
		LOG_WARNING("save failed:%s", path_.c_str());
}
