// A page that is kept free for the details of a deck. Nothing leads to it.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class CastleDeckDetailLayer : public ContestPage {
public:
	void onEnter() override;
};
