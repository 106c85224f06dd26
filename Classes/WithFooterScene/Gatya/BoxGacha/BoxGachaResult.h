// What a draw from the box gave, the same draw once more, and what is left.
#pragma once

#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaBase.h"

class BoxGachaResult : public BoxGachaBase {
public:
	void onEnterTransitionDidFinish() override;

private:
	void setCellOrder() override;
	void addCards();
	void addDrawAgain();
};
