// Where the screens' layouts and armatures lie in the download folder.
#pragma once

#include "net/KamoronExt.h"
#include "util/Game.h"

/// The full path of "12_1_1_dialog/middle". A name without a folder is a file in a folder of the same name.
inline std::string getLayoutFile(std::string_view name)
{
	const std::string folder = downloadWritablePath() + "/systemscenes/";
	const std::string file(name);
	return folder + (file.find('/') == std::string::npos ? file + "/" + file : file) + ".ExportJson";
}

/// The full path of the armature "tap_screen", which lies in a folder of the same name.
inline std::string getAnimeFile(std::string_view name)
{
	const std::string file(name);
	return downloadWritablePath() + "/anime/" + file + "/" + file + ".ExportJson";
}
