// The head of a box page, with the cards that are left of each rarity.
#pragma once

#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"

#include <algorithm>

class TitleDescCell : public GachaCellBase {
public:
	enum Tag { ofBox, ofResult, remainingOnly, ofChoice };

	void updateLayer() override;

private:
	void initLayer() override;
	Tag getMode() const { return Tag(std::clamp<int>(getTag(), ofBox, ofChoice)); }
	void updateLayerBusyouLeft();
	void onHowToBoxGacha();
	void onBoxGachaTop();
};
