// From the first look at the field to the fight: the camera, the march onto the field, the cry, the raid boss's
// entrance and, in guild wars, the points that the squads bring along.
#pragma once

#include "Classes/battle/Scene/BattlePart.h"

#include <vector>

class BattleShow;

class BattleOpening final : public BattlePart {
public:
	enum class Phase { built = 1, marchIn = 2, startPoints = 3, fighting = 4 };

	using BattlePart::BattlePart;
	~BattleOpening() override;

	void start();
	Phase getPhase() const { return phase_; }
	/// A touch needn't wait for all squads' points.
	void skipStartPoints() { endAddPointGameStart(); }

private:
	void endScroll();
	void playStartCry() const;
	/// True once the start show is over.
	bool stepStartShow();
	void updateFrameMove();
	void startRaidShow();
	void viewRaidStart();
	void startAddPointGameStart();
	void endAddPointGameStartOne(Object* unit);
	void endAddPointGameStart();
	void startFighting();

	Phase phase_ = Phase::built;
	int marchSteps_ = 0;
	Ref<BattleShow> startShow_;
	std::vector<Ref<BattleShow>> startOrbs_;
	int startPower_ = 0;
};
