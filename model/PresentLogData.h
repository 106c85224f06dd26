// One present that has been received.
#pragma once

#include "model/PresentContentData.h"

class PresentLogData : public PresentContentData {
public:
	static Ref<PresentLogData> create(Dictionary* record) { return createModel<PresentLogData>(record); }

	/// Unix time, whole seconds.
	double createTime() const { return double(getTime("create_time")); }
	double receiveTime() const { return double(getTime("receive_time")); }
};
