// Chooses a ranking's type, class or range.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingPicker.h"

class RankingSelectDialog : public RankingPicker {
public:
	static constexpr char notice[] = "EVENT_SELECT_RANKING_DIALOG_BUTTON";
	enum Type { types, classes, ranges, castleTypes, eventTypes };
	/// Where the tags of each kind of choice begin; they go on in the order of the ranking's own enumerations. An event
	/// has the types guild, personal, previous guild, previous personal.
	enum Tag { firstRange = 3, firstType = 5, firstClass = 11, firstEventType = 17, endOfTags = 21 };

	static Ref<RankingSelectDialog> create() { return make<RankingSelectDialog>(); }
	bool init() override;
	/// May be called once only: it empties the panels of all other types.
	void setType(int type);
};
