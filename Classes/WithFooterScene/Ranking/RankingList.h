// The rows of a ranking in their scroll view. A row is made when it first comes near the window, so that a hundred open
// as fast as four.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"
#include "engine/ui/ScrollView.h"

#include <array>

class RankingList : public Node {
public:
	/// As a child of the page with that layout.
	bool init(WidgetTree layout);

	/// Shows these rows, from the top. The suffix follows each score.
	void updateLayerListWindow(RankingLayerBase::PARTS_TYPE kind, std::string suffix, std::vector<Ref<Array>> rows);
	/// One more of the same kind, for the caller to place.
	Ref<Widget> createParts(Array* row);

	void update(float seconds) override;

private:
	Ref<ScrollView> view_;
	Ref<Widget> panel_;
	Point first_;

	RankingLayerBase::PARTS_TYPE kind_{};
	std::string suffix_;
	std::array<Ref<Widget>, 4> models_; // by layout number, from 1
	std::vector<Ref<Array>> rows_;
	std::vector<Ref<Widget>> made_; // null until it is needed
};
