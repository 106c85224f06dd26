// A siege in which the player took part, as a panel: how it went, and who struck last, whom he can thank once.
#pragma once

#include "Classes/WithFooterScene/Castle/CastleParts.h"
#include "model/RaidSlayData.h"

class CastleHistoryParts : public CastleParts {
public:
	/// Somebody has been thanked; a page that shows a record twice calls `updateView` of its panels.
	static constexpr char updateNotice[] = "EVENT_CASTLELAYER_HISTORYPARTS_UPDATE";

	static Ref<CastleHistoryParts> create(Dictionary* record);
	void setParam(Widget* panel, RaidSlayData* record);
	void updateView();

private:
	void setView();
	void showAttacker();
	void button_push_thanks();
	void onThanked();
	void onThanksError() { enableThanks(true); }
	void enableThanks(bool on);

	Ref<RaidSlayData> record_;
};
