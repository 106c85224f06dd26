// Loads sheets that are described by a property list. Each frame gets an offset that lines it up with the sheet's frame
// "…0000", and a prefix, so that two units may have frames of the same name.
#pragma once

#include "util/Game.h"

#include <set>

class charaImage {
public:
	/// Once for each path and prefix. The frames are named "<prefix>_<name>", or "<name>" with prefix −1. A sheet above
	/// 0 names one of the unit's own pictures in place of the list's.
	static void JW_addSpriteFramesWithFile(const std::string& path, int prefix, int sheet);
	static void JW_addSpriteFramesWithDictionary(const Dictionary* list, const std::string& texture, int prefix);

	/// The offset of the frame "…0000".
	static Point getFirstFrameOfs(const Dictionary* frames);
	/// Where a loaded frame is to be drawn.
	static Point getFrameOffset(const std::string& frame);

	static bool checkLoadedFile(const std::string& key);
	static void addLoadedFile(const std::string& key);
	static void releaseLoadedFile(const std::string& key);
	static std::set<std::string>& getloadedFilenames();
};
