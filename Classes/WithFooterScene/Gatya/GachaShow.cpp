#include "Classes/WithFooterScene/Gatya/GachaShow.h"

#include "engine/armature/ArmatureData.h"

void GachaShow::readAhead(Callback<> onGateRead)
{
	const auto read = [](const std::string& name, Callback<> then = {}) {
		// The pictures are what takes time, and they stay when the file is dropped.
		armatures::loadInBackground(getFile(name), std::move(then));
		armatures::drop(getFile(name));
	};
	for (const char* const name : {cherryArmature, newMarkArmature, promptArmature})
		read(name);
	read(baseArmature, std::move(onGateRead)); // files come in their order
	for (int rarity = 1; rarity <= highestRarity; ++rarity)
		read(getCardArmature(rarity));
}
