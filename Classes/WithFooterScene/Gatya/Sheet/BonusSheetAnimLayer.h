// The sheet after a draw: the stamp falls, and its reward is shown. A sheet that is complete then shows its further
// rewards and makes room for the next one. Until the end it takes all touches.
#pragma once

#include "Classes/WithFooterScene/Gatya/Sheet/BonusSheetLayer.h"
#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Touch.h"
#include "engine/ui/Widget.h"

class BonusSheetAnimLayer : public BonusSheetLayer {
public:
	/// Each is followed by the next, unless `nextMode` says otherwise. Those that wait end with a tap.
	enum Mode {
		opening = 1,
		stamping,
		quaking,
		waitsAfterStamp,
		rewardComes,
		waitsAtReward,
		rewardGoes,
		completionRewardComes,
		waitsAtCompletionReward,
		completionRewardGoes,
		waitsForNextSheet,
		sheetChanges,
		done
	};

	static Ref<BonusSheetAnimLayer> create(int gachaID);
	bool init() override;

	Mode getMode() const { return mode_; }

	bool touchBegan(Touch&) override { return mode_ != done; }
	void touchEnded(Touch&) override;

private:
	void setMode(Mode mode);
	void endMode();
	Mode nextMode();
	bool isWaiting() const;
	void endModeAfter(Node& node, Ref<Action> action);

	void makeStampAnim();
	void onAnimFinish(Armature* stamp, MovementEvent event);
	void makeResultLayer(const ItemWinInfo& reward);
	void removeResultLayer();
	void makeNextSheet();
	static bool isNextSheet();
	void quakeStart();
	void updateQuake();
	void quakeStop();

	Mode mode_ = opening;
	Ref<AnimeLoader> stampFile_, promptFile_;
	Ref<Armature> prompt_;
	Ref<Widget> resultSample_, result_;
	Ref<Widget> nextSheet_; // an unfilled copy
	std::size_t completionIndex_ = 0;
	int quakeFrame_ = 0;
};
