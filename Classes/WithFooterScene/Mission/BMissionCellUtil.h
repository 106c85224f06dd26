// Makes the cells of the mission pages, and finds their data. The pool's "achievement" is an array of groups; each has
// its goals in "list_data".
#pragma once

#include "Classes/WithFooterScene/Common/PageCell.h"

class BMissionCellUtil {
public:
	/// With the parameters that each reads.
	enum CellType : int {
		topPanel,           // "widget"; the tag is the group's index
		topPanelSupplement, // "title", "value"
		topPanelNothing,
		detailBanner, // "filename"
		detailDesc,   // "text"
		detailPanel   // "widget", "data_id"
	};

	/// Null for an unknown kind.
	static Ref<PageCell> createCellFactory(CellType type, int tag, Dictionary* param,
	                                       ParentLayerBackkeyInterface* page);

	// --- null for what isn't there
	static Array* getDataPoolAchievement();
	static Dictionary* getDataPoolMission(int index);
	static Dictionary* getDataPoolMissionSelectData(int index);
	/// A goal of any group.
	static Dictionary* getDataPoolAchievementData(int goalID);

	/// A text of a record, with real line breaks; "" for none.
	static std::string getDialogText(const Dictionary* record, std::string_view key);
	/// The path of a group's banner; "" for none.
	static std::string getBannerResource(const Dictionary* selectData);
};
