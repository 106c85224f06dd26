// Where the screens' layouts and armatures lie in the download folder.
#pragma once

#include <string>
#include <string_view>

/// The full path of "12_1_1_dialog/middle". A name without a folder is a file in a folder of the same name.
std::string getLayoutFile(std::string_view name);

/// The full path of the armature "tap_screen", which lies in a folder of the same name.
std::string getAnimeFile(std::string_view name);
