// What a present is and why it was given; the same in the present box and in the log of received presents.
#pragma once

#include "model/DataModelBase.h"

class PresentContentData : public DataModelBase {
public:
	std::string causeText() const { return getString("cause_text"); }
	int type() const { return getInt("type"); }
	int cause() const { return getInt("cause"); }
	int causeRank() const { return getInt("cause_rank"); }
	int presentNum() const { return getInt("present_num"); }
	int messageCode() const { return getInt("message_code"); }
	int cardID() const { return getInt("card_id"); }
	int cardLevel() const { return getInt("card_level"); }
	int cardSkillLevel() const { return getInt("card_skill_level"); }
	std::string presentText() const { return getString("present_text"); }
	int gra_id() const { return getInt("gra_id"); }
};
