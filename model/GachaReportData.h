// One line of the report on rare draws: who drew which card.
#pragma once

#include "model/DataModelBase.h"

class GachaReportData : public DataModelBase {
public:
	static Ref<GachaReportData> create(Dictionary* record) { return createModel<GachaReportData>(record); }

	int id() const { return getInt("id"); }
	std::string pc_id() const { return getString("pc_id"); }
	std::string name() const { return getString("name"); }
	int card_id() const { return getInt("card_id"); }
	int create_time() const { return getInt("create_time"); }
	int card_level() const { return getInt("card_level"); }
	int blessing_cnt() const { return getInt("blessing_count"); }
};
