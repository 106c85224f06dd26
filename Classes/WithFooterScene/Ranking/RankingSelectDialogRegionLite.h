// Chooses between all regions and the player's own.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingPicker.h"

class RankingSelectDialogRegionLite : public RankingPicker {
public:
	static constexpr char notice[] = "EVENT_SELECT_RANKING_DIALOG_REGIONLITE_BUTTON";
	enum Tag { all, own };

	static Ref<RankingSelectDialogRegionLite> create() { return make<RankingSelectDialogRegionLite>(); }
	bool init() override;
};
