// The armatures of the draw pages.
#pragma once

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "engine/storage/Files.h"
#include "util/FileResource.h"

namespace GachaShow {

constexpr Point screenCenter{320, 480};

/// The gate and its doors, the blossoms, the mark of a new card, and the prompt to tap.
constexpr char baseArmature[] = "4_4_1_gacha_base", cherryArmature[] = "4_4_1_gacha_cherry",
               newMarkArmature[] = "4_4_1_gacha_new", promptArmature[] = "tap_screen";
constexpr int highestRarity = 5;

inline std::string getCardArmature(int rarity)
{
	return "4_4_1_gacha_rarity" + std::to_string(rarity);
}

/// "anime/<name>/<name>.ExportJson"; "" for a name that leads out of that folder.
inline std::string getFile(const std::string& name)
{
	return files::join(FileResource::getAnimetionFileDirectory(), name + "/" + name + ".ExportJson").value_or("");
}

inline Ref<AnimeLoader> load(const std::string& name)
{
	return AnimeLoader::create(getFile(name));
}

/// Has the files of a draw's show read beside the game, at best while the player makes up his mind. `onGateRead` comes
/// in a later frame, when all but the cards' files are there.
void readAhead(Callback<> onGateRead = {});

} // namespace GachaShow
