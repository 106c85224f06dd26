// When a passive skill works and how strongly: arrays with one element for each condition or effect, 0 beyond them.
#pragma once

#include "model/DataModelBase.h"

class PassiveSkillData : public DataModelBase {
public:
	static Ref<PassiveSkillData> create(Dictionary* record) { return createModel<PassiveSkillData>(record); }

	int getCheckActive(int index) const { return getArrayInt(getArray("checkActive"), index); }
	int getCheckPos1(int index) const { return getArrayInt(getArray("checkPos1"), index); }
	int getCheckPos2(int index) const { return getArrayInt(getArray("checkPos2"), index); }
	int getCheckProvision(int index) const { return getArrayInt(getArray("checkProvision"), index); }
	int getCheckValue(int index) const { return getArrayInt(getArray("checkValue"), index); }
	int getCheckType(int index) const { return getArrayInt(getArray("checkType"), index); }
	int getImpactValue(int index) const { return getArrayInt(getArray("impactValue"), index); }
};
