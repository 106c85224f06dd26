// All the sieges in which the player took part.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class CastleHistroyLayer : public ContestPage {
public:
	void onEnterTransitionDidFinish() override;
};
