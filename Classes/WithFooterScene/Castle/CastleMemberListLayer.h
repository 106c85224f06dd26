// Who has fought at one castle, under siege or fallen, from the reply of QVAPIHelper::callGetRaidDetail.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class CastleMemberListLayer : public ContestPage {
public:
	void onEnterTransitionDidFinish() override;

private:
	void addBoss(Dictionary* raid);
	void addMembers(const Array* members);
	void choose_button_push(Object* notice);
};
