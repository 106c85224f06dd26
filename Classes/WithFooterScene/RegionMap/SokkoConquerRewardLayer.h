// What the conquest map pays: for so many areas, and for each area. It reads the map's state
// (QVAPIHelper::callMapIndex).
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class SokkoConquerRewardLayer : public ContestPage {
public:
	void onEnterTransitionDidFinish() override;

private:
	/// Answers by how much the list's frame has grown.
	float fillList(int list, const char* path);
	void onCard(Widget* button);
};
