// One chapter of the story.
#pragma once

#include "model/DataModelBase.h"

class ChapterListData : public DataModelBase {
public:
	static Ref<ChapterListData> create(Dictionary* record) { return createModel<ChapterListData>(record); }
	/// Null when the player has no such chapter.
	static Ref<ChapterListData> createWithChapterID(int chapter);
	/// Does the player have the chapter, and is it open?
	static bool isChapterEnable(int chapter);

	int getChapterID() const { return getInt("chapter_id"); }
	std::string getChapterName() const { return getString("chapter_name"); }
	int getSectionGraID() const { return getInt("section_gra_id"); }
	int getGeriraFlag() const { return getInt("gerira_flag"); }
	int getNewFg() const { return getInt("new_fg"); }
	int getClearFg() const { return getInt("clear_fg"); }
	int getOpenFg() const { return getInt("open_fg"); }
};
