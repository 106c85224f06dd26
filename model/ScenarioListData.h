// One section of a chapter.
#pragma once

#include "model/DataModelBase.h"

class ScenarioListData : public DataModelBase {
public:
	static Ref<ScenarioListData> create(Dictionary* record) { return createModel<ScenarioListData>(record); }
	/// Null when the player has no such section.
	static Ref<ScenarioListData> createWithSectionID(int section);

	int getScenarioType() const { return getInt("scenario_type"); }
	int getScenarioID() const { return getInt("scenario_id"); }
	int getSectionID() const { return getInt("section_id"); }
	int getSectionGraID() const { return getInt("section_gra_id"); }
	std::string getSectionName() const { return getString("section_name"); }
	int getRequestAp() const { return getInt("request_ap"); }
	int getScenarioCostBonus() const { return getInt("scenario_cost_bonus"); }
	int getDispID() const { return getInt("disp_id"); }
	int getNewFg() const { return getInt("new_fg"); }
	int getClearFg() const { return getInt("clear_fg"); }
	int getBalloonInheritance() const { return getInt("balloon_inheritance"); }
	std::string getBalloonText() const { return getString("balloon_text"); }

	// --- campaigns
	int getCampID() const { return getInt("camp_id"); }
	int getCampType() const { return getInt("camp_type"); }
	int getCampTimeLeft() const { return getInt("camp_time_left"); }

	int getIsEndless() const { return getInt("is_endless"); }
	/// Is it an endless quest in its period? Unix seconds; both ends belong to the period.
	bool isOpenEndlessQuest(std::int64_t time) const;
};
