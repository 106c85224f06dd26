// The player's deck against the opponent whom the server has matched (QVAPIHelper::callUnionBattleConfirm), and the
// sortie against him. In the endless league there is one kind of attack and no other opponent, wounds stay, and who
// leaves gives up his streak.
#pragma once

#include "Classes/WithFooterScene/Common/Cards/DeckPanels.h"
#include "Classes/WithFooterScene/Common/Profile/StreakReset.h"
#include "Classes/WithFooterScene/Kassen/KassenPage.h"

class SortieShow;
namespace engine {
class Label;
}

class KassenEnemySelectLayer : public KassenPage {
public:
	void onEnter() override;
	void onEnterTransitionDidFinish() override;
	void update(float seconds) override;

private:
	using Self = KassenEnemySelectLayer;
	using Cards = std::array<Ref<CardData>, deckPanels::slots>;
	static constexpr int normalCost = 10, fullCost = 30;
	/// In action points.
	static constexpr int changeCost = 5;

	int getCost(bool isFull) const;
	bool hasStreak() const;

	// --- what it shows ---
	void initLayer();
	void initAnime();
	void initBalloon();
	void showCombo();
	/// Answers the deck's power.
	int showOwnDeck();
	void showEnemyDeck(int ownPower);
	void showPlayer(Widget* panel, const std::string& name, int level, int rank, Callback<Widget*> onName);
	static void showPowerInTurns(Widget* panel, int power, int corrected, int difference);

	// --- the attack ---
	void attack(Widget* button);
	void askHelpers();
	void onHelperListError();
	void onHelperListSuccess();
	void showGauge(int points);
	void onStrike();
	void onSortieEnd();
	void onRecoveryClosed();

	// --- the other buttons ---
	void changeEnemy();
	void onOpponentError();
	void changeDeck();
	void showHelp();
	void pushOwnName();
	void pushEnemyName();
	void onPushButtonBack();
	void pushReset();
	void goHome();

	Cards ownCards_, enemyCards_;
	int ownLeader_ = 0, enemyLeader_ = 0; // picture ids
	bool isMugen_ = false;

	std::int64_t shownSecond_ = 0, comboEnd_ = 0; // by the server's clock
	int combo_ = 0;
	Weak<Label> comboLabel_; // where it takes turns with the streak's

	Weak<SortieShow> show_;
	bool isAttacking_ = false, isFullAttack_ = false;
	const Ref<StreakReset> streakReset_ = new StreakReset;
};
