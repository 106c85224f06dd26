// One of a castle's besiegers, with his battles and his share.
#pragma once

#include "Classes/WithFooterScene/Castle/CastleParts.h"

class CastleMemberListParts : public CastleParts {
public:
	/// An element of a raid's "battle_list".
	void setParam(Dictionary* record);
};
