// A castle that the player has joined (QVAPIHelper::callCreateRaidDetail): its strength, his deck, those who have
// attacked it, and the sortie. Its finder may call for help here, once he has fought.
#pragma once

#include "Classes/WithFooterScene/Common/Cards/DeckPanels.h"
#include "Classes/WithFooterScene/Common/ContestPage.h"

class RaidDetailData;
class RaidLogData;
class SortieShow;

class CastleEnemyInfoLayer : public ContestPage {
public:
	CastleEnemyInfoLayer();
	~CastleEnemyInfoLayer() override;

	void onEnterTransitionDidFinish() override;
	void update(float seconds) override;

private:
	using Self = CastleEnemyInfoLayer;

	// --- what it shows ---
	void initLayer();
	void initAnime();
	/// All that the pool says of the raid; it can be shown again.
	void showRaid();
	void setCastleLayer();
	void setDeckLayer();
	void setParticipantLayer();
	Ref<Widget> createParticipant(const RaidLogData& player, int place);
	void updateLimitTime();

	// --- buttons ---
	void showPlayer(WidgetTree tree, std::string_view label, const std::string& name, int tag);
	void pushPlayer(Widget* link);
	void changeDeck();

	// --- who may join ---
	void range_change_button_push();
	void onRangeChosen(Object* notice);
	void confirmRange(int range, int message);
	void askRange();
	void onRangeSuccess();

	// --- the sortie ---
	void sortie_button_push();
	void onHelperListError();
	void onHelperListSuccess();
	void showGauge(int points);

	std::array<Ref<CardData>, deckPanels::slots> cards_;
	int leaderPicture_ = 0;

	Ref<RaidDetailData> raid_;
	std::string raidID_;
	std::vector<Ref<Widget>> participants_;
	float loadedHeight_ = 0;
	int wantedRange_ = 0, frames_ = 0;
	std::optional<std::int64_t> shownSeconds_;

	Weak<SortieShow> show_;
	bool isSortieAsked_ = false;
};
