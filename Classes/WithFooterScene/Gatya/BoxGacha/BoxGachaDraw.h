// One of the ways to draw from the box that is shown ("box_gacha_info").
#pragma once

#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"

struct BoxGachaDraw {
	enum Kind { elevenDraw, singleDraw, itemDraw };

	/// Which of three keys of the box is this draw's: of eleven cards, of one, or paid with tickets. The last one names
	/// a list, with an element for each kind of ticket.
	std::string getPath(const char* ofEleven, const char* ofSingle, const char* ofItems) const
	{
		return kind == itemDraw ? format("%s[%d]", ofItems, itemIndex) : kind == elevenDraw ? ofEleven : ofSingle;
	}
	std::string getName() const { return GachaCellUtil::getText(getPath("name_11", "name_1", "name_item")); }
	/// What the draw is paid with, and how much of it.
	int getItemID() const
	{
		static constexpr int stones = 7;
		return kind == itemDraw ? GachaCellUtil::getInt(format("item_id[%d]", itemIndex)) : stones;
	}
	int getPrice() const { return GachaCellUtil::getInt(getPath("point_11", "point_1", "item_use_num")); }

	Kind kind = elevenDraw;
	int itemIndex = 0; // which tickets
};
