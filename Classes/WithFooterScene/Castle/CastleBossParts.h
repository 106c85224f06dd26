// A castle under siege, as a panel: its strength, who found it, what an attack costs and how long it stays.
#pragma once

#include "Classes/WithFooterScene/Castle/CastleParts.h"
#include "model/RaidInfoData.h"

class CastleBossParts : public CastleParts {
public:
	/// The join button posts it, with {"ID"}; the page joins.
	static constexpr char chooseNotice[] = "EVENT_CASTLE_CHOOSE_BUTTON";

	static Ref<CastleBossParts> create(Dictionary* raid, bool rare);
	void setParam(Widget* panel, RaidInfoData* raid);

protected:
	/// What stays true of a castle when its siege is over.
	void showBoss(const RaidInfoData& raid);

private:
	void setView();
	void updateLimitTime();
	void choose_button_push();

	Ref<RaidInfoData> raid_;
	std::int64_t shownSeconds_ = -1;
};
