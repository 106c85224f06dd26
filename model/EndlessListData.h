// The period of an endless quest, and the player's record in it.
#pragma once

#include "model/DataModelBase.h"

class EndlessListData : public DataModelBase {
public:
	static Ref<EndlessListData> create(Dictionary* record) { return createModel<EndlessListData>(record); }
	/// Answers 0 for a scenario without one.
	static Ref<EndlessListData> create(int scenario);

	std::int64_t getBegin() const { return getTime("begin"); }
	std::int64_t getEnd() const { return getTime("end"); }
	int getStatus() const { return getInt("status"); }
	int getMaxRank() const { return getInt("max_rank"); }
	int getMaxDefeat() const { return getInt("max_defeat"); }
};
