/*
 * Keeps one shared counter, made on first use, and raises it while an armature file is loaded.
 */
#include "Classes/kamostudioUtil/loadingCount.h"

#include "engine/armature/ArmatureData.h"

static Ref<loadingCount> instance;

loadingCount* loadingCount::sharedInstance()
{
	if (!instance)
		instance = Ref<loadingCount>(new loadingCount);
	return instance;
}

void loadingCount::releaseInstance()
{
	instance = nullptr;
}

void loadingCount::loadingData(std::string_view file)
{
	// The instance mustn't be released during the load: the pointer is used again afterwards.
	loadingCount* const count = sharedInstance();
	count->add();
	armatures::load(file);
	count->subtract();
}
