/*
 * Offers the choices of one kind out of a layout that holds the panels of all kinds. After `init`,
 * the caller picks the panel with `setType`, which also binds the buttons to their tags.
 */
#include "Classes/WithFooterScene/Ranking/RankingSelectDialog.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"

bool RankingSelectDialog::init()
{
	if (!build("middle_no_title", notice))
		return false;
	UIWidgetUtil::setVisible(group_, "txt_dialog", false);
	return true;
}

void RankingSelectDialog::setType(int type)
{
	static constexpr int firstPanel = 3;
	static constexpr std::pair<const char*, int> choices[] = {
	    {"btn_group", 0},      {"btn_all", 1},        {"btn_class", 2},    {"btn_top100", 3},   {"btn_self", 4},
	    {"btn_31", 5},         {"btn_32", 6},         {"btn_33", 7},       {"btn_34", 8},       {"btn_35", 9},
	    {"btn_36", 10},        {"btn_class_b", 11},   {"btn_class_a", 12}, {"btn_class_s", 13}, {"btn_class_ss", 14},
	    {"btn_class_own", 15}, {"btn_class_all", 16}, {"btn_61", 6},       {"btn_62", 7},       {"btn_63", 9},
	    {"btn_64", 10},        {"btn_71", 17},        {"btn_72", 18},      {"btn_73", 19},      {"btn_74", 20}};

	// Type 0 belongs to "btn_type_03" and type 4 to "btn_type_07". A type outside 0 to 4 would
	// hide and empty every panel.
	for (int each = types; each <= eventTypes; ++each)
		if (Widget* const panel = group_->getByName(format("btn_type_%02d", firstPanel + each))) {
			panel->setVisible(each == type);
			if (each != type)
				panel->removeAllChildren();
		}
	// Different buttons may share a tag: "btn_32" and "btn_61" both post 6, which is `firstType` +
	// 1.
	for (const auto& [button, tag] : choices)
		bindChoice(button, tag);
}
