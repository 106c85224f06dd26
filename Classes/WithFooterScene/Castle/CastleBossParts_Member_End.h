// A castle whose siege is over, above its members: won or lost, without time and buttons.
#pragma once

#include "Classes/WithFooterScene/Castle/CastleBossParts.h"

class CastleBossParts_Member_End : public CastleBossParts {
public:
	static Ref<CastleBossParts_Member_End> create(Dictionary* raid, bool rare);
	void setParam(Widget* panel, RaidInfoData* raid);
};
