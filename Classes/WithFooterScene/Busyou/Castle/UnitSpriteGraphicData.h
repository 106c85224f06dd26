// A table of soldiers' graphic records, by unit id: where each action lies in a soldier's sheet.
#pragma once

#include "util/Game.h"

class UnitSpriteGraphicData {
public:
	struct Frames {
		int start = 0, count = 0;
		bool operator==(const Frames&) const = default;
	};

	/// From a full path. A file that can't be read leaves no table.
	void loadGraphicData(const std::string& path);
	/// None without a record, and for an action that it lacks.
	std::optional<Frames> getFrame(int unit, int action, int direction) const;

private:
	Ref<Dictionary> table_;
};
