// The folder in which a mini-game has its layouts, armatures and pictures. What is missing there is left out.
#pragma once

#include "engine/armature/Armature.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class GameFolder {
public:
	/// The slicing game comes with the program; the race is downloaded.
	static GameFolder slicing();
	static GameFolder racing();

	std::string getPath(std::string_view file) const { return folder_ + std::string(file); }
	/// Takes a panel out of a layout ("sr_start/button") and puts it into the group, untouchable, so that taps beside
	/// its buttons reach the game. Null when it is missing.
	Widget* addPanel(LayoutGroup& group, std::string_view layout, std::string_view panel) const;
	/// From the folder of its own name, which may lie `below` another ("hitanime/"). Never null.
	Ref<Armature> createArmature(const std::string& name, const std::string& below = {}) const;

private:
	explicit GameFolder(std::string folder) : folder_(std::move(folder)) {}

	std::string folder_;
};

/// A new, empty group in the parent.
Ref<LayoutGroup> addLayoutGroup(Node& parent, int z, int tag = -1);
