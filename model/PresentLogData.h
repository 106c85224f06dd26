// One present that has been received.
#pragma once

#include "model/PresentContentData.h"

class PresentLogData : public PresentContentData {
public:
	static Ref<PresentLogData> create(Dictionary* record) { return createModel<PresentLogData>(record); }

	/// Unix time, whole seconds.
	double createTime() const { return getInt("create_time"); }
	double receiveTime() const { return getInt("receive_time"); }
};
