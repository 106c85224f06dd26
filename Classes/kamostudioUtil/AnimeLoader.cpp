/*
 * Keeps one armature file loaded for its owner and makes armatures by the name cut out of the
 * path. `file_` is set only by a successful load, so that `releaseFile` drops just what was loaded
 * here.
 */
#include "Classes/kamostudioUtil/AnimeLoader.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/armature/ArmatureData.h"

Ref<AnimeLoader> AnimeLoader::create()
{
	return make<AnimeLoader>();
}

Ref<AnimeLoader> AnimeLoader::create(const std::string& file)
{
	Ref<AnimeLoader> loader = create();
	loader->loadFile(file);
	return loader;
}

AnimeLoader::~AnimeLoader()
{
	releaseFile();
}

void AnimeLoader::loadFile(const std::string& file)
{
	releaseFile();
	if (file.empty())
		return;
	const std::size_t slash = file.rfind('/'), dot = file.rfind('.');
	const std::size_t start = slash == std::string::npos ? 0 : slash + 1;
	// A dot before the file's name belongs to a directory: in "a.b/c" the dot is at 1 and the name
	// starts at 4.
	if (dot == std::string::npos || dot < start) {
		LOG_ERROR("AnimeLoader::loadFile: no armature file: %s", file.c_str());
		return;
	}
	if (armatures::load(file))
		file_ = file;
	// "anim/unit.json" gives "unit". The name is set even when the load failed, which is why
	// `isLoaded` asks for the data as well.
	name_ = file.substr(start, dot - start);
}

void AnimeLoader::releaseFile()
{
	if (!file_.empty())
		armatures::drop(file_);
	file_.clear();
	name_.clear();
}

bool AnimeLoader::isLoaded() const
{
	return !name_.empty() && armatures::has(name_);
}

Ref<Armature> AnimeLoader::createArmature() const
{
	return Armature::create(name_);
}

Ref<Armature> AnimeLoader::createArmatureWithDefaultFrameEvent()
{
	Ref<Armature> armature = createArmature();
	setDefaultFrameEvent(armature);
	return armature;
}

void AnimeLoader::setDefaultFrameEvent(Armature* armature)
{
	if (armature)
		armature->setFrameEvent({this, &AnimeLoader::defaultFrameEvent});
}

void AnimeLoader::defaultFrameEvent(Bone*, const std::string& event, int, int)
{
	UIWidgetUtil::playSoundAnimeEditerFrameEvent(event);
}
