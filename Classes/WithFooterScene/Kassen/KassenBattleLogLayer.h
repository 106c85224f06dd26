// All attacks of the current war. Whoever opens the page has fetched them (QVAPIHelper::callUnionLog).
#pragma once

#include "Classes/WithFooterScene/Kassen/KassenPage.h"

class KassenBattleLogLayer : public KassenPage {
public:
	void onEnterTransitionDidFinish() override;
};
