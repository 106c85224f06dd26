// The three values that tiles and cells show of a card. The player switches between four sets of them.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "model/CardData.h"

class FormationUtil {
public:
	enum StatusMode { strength = 0, power = 1, manner = 2, growth = 3 };
	struct Line {
		std::string caption, value;
	};
	using Lines = std::array<Line, 3>;

	/// None for an unknown mode. A fallen warlord has no power.
	static std::optional<Lines> getStatusLines(int mode, const CardData& card, bool isDead = false);
	/// Into the labels whose names are these, followed by 1 to 3.
	static void showStatusLines(WidgetTree tree, const std::optional<Lines>& lines, const std::string& captions,
	                            const std::string& values);

	/// Into a tile.
	static void updateSelectBusyouStatusParam(WidgetTree tile, int mode, const CardData& card);
};
