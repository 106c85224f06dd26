#include "Classes/WithFooterScene/Gatya/GachaShow.h"

#include "engine/armature/ArmatureData.h"

void GachaShow::readAhead()
{
	const auto read = [](const std::string& name) {
		// The pictures are what takes time, and they stay when the file is dropped.
		armatures::loadInBackground(getFile(name), {});
		armatures::drop(getFile(name));
	};
	for (const char* const name : {baseArmature, cherryArmature, newMarkArmature})
		read(name);
	for (int rarity = 1; rarity <= highestRarity; ++rarity)
		read(getCardArmature(rarity));
}
