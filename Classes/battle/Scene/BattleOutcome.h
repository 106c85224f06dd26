// Victory and defeat: who has won, and how that is shown until the player touches the screen.
#pragma once

#include "Classes/battle/Scene/BattlePart.h"

class BattleShow;

class BattleOutcome final : public BattlePart {
public:
	using BattlePart::BattlePart;
	~BattleOutcome() override;

	/// The battle may be over; the next logic frame decides who has won.
	void requestEnd();
	bool isEndRequested() const { return stage_ > Stage::fighting; }
	/// Nobody is left to fight for the player, which is told in a defeat.
	void setIsUnitAllDie(bool allDead) { areAllUnitsDead_ = allDead; }
	/// After the request, in each logic frame; only the first one counts.
	void checkWinOrLose();

	bool isWin() const { return result_ == Result::won; }
	bool isLose() const { return result_ == Result::lost; }
	/// The raid boss has fallen: it leaves, then the win is shown.
	void setRaidReturnForWin();

	/// The win or the defeat has come to the screen.
	bool hasPresentationStarted() const { return stage_ >= Stage::shown; }
	/// Whether it waits for touches.
	bool isOutcomeShown() const { return static_cast<bool>(show_); }
	void touch();
	/// The player has seen it, or looks on while somebody marches off: touches have nothing to do.
	bool isOver() const { return stage_ == Stage::bossLeaves || stage_ == Stage::seen; }
	bool hasBeenSeen() const { return stage_ == Stage::seen; }
	void removeOutcomeShows();

	void step();
	void updateView();

private:
	/// One after the other; some are skipped. The second part of the show loops.
	enum class Stage { fighting, requested, decided, bossLeaves, shown, looping, seen };
	enum class Result { open, won, lost };

	void winFunction();
	void setWinMotion();
	void updateWinMotion();
	void actionWaveClear();
	void timeupeffect();
	void breakthrough();
	void showOutcome();
	void showPointsInOutcome();
	void clearFieldForEnd();
	void winloseEffectChange();
	void setUpdateMoveForWin();
	void updateMoveForWin();

	Stage stage_ = Stage::fighting;
	Result result_ = Result::open;
	bool areAllUnitsDead_ = false;
	Ref<BattleShow> timeUpShow_, show_, starShow_;
};
