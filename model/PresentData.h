// One present in the present box.
#pragma once

#include "model/PresentContentData.h"

// Adds the present's own ID, time and flags to the content getters it inherits, all read by key
// from one record.
class PresentData : public PresentContentData {
public:
	static Ref<PresentData> create(Dictionary* record) { return createModel<PresentData>(record); }

	std::string presentID() const { return getString("presentrec_id"); }
	std::int64_t createTime() const { return getTime("create_time"); }
	// Whatever isn't 0 counts as received, so 2 gives true as well as 1.
	bool isReceive() const { return getInt("isReceive") != 0; }
	int caution() const { return getInt("caution"); }
};
