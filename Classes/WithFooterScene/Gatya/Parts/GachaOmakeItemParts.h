// The bonus items of a draw, in a block that grows downwards with them.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

#include <vector>

class GachaOmakeItemParts : public Widget {
public:
	struct Line {
		std::string name, amount, icon;
	};
	/// The widgets of a block that are copied for each line.
	struct Samples {
		const char *row, *name, *amount, *icon;
	};

	/// Takes the block as its child, and fills it.
	void setParam(Widget* block, const std::vector<Line>& lines);

	/// Fills any such block. Answers how much higher it has become.
	static float setView(Widget& block, const Samples& samples, const std::vector<Line>& lines);
};
