// One stage of a section.
#pragma once

#include "model/DataModelBase.h"

// Gives typed access to one stage's record. Each getter reads a single key, and the class adds no
// state, checks or defaults of its own.
class QuestListData : public DataModelBase {
public:
	static Ref<QuestListData> create(Dictionary* record) { return createModel<QuestListData>(record); }

	// This key is in capitals, unlike the lower-case keys of the other getters here.
	int getID() const { return getInt("ID"); }
	int getSectionID() const { return getInt("section_id"); }
	std::string getStageName() const { return getString("stage_name"); }
	int getRequestAp() const { return getInt("request_ap"); }
	int getScenarioCostBonus() const { return getInt("scenario_cost_bonus"); }
	int getPlayCnt() const { return getInt("play_cnt"); }
	int getWinCnt() const { return getInt("win_cnt"); }
	int getScore() const { return getInt("score"); }
	int getEnemyNum() const { return getInt("enemy_num"); }
	std::string getBossName() const { return getString("boss_name"); }
	int getBossAttribute() const { return getInt("boss_attribute"); }
	// Comes from the record, whereas QuestEventStatusData chooses among fixed texts.
	std::string getBalloonText() const { return getString("balloon_text"); }
};
