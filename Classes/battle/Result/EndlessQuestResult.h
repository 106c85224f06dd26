// The result of an endless quest: waves and defeated enemies count up, records are marked, and the provisional rank
// follows; then the reward for a milestone, if one was reached.
#pragma once

#include "Classes/battle/Result/BattleResult.h"

class EndlessQuestResult : public BattleResult {
public:
	static Ref<EndlessQuestResult> create();

private:
	enum class Step { waiting, counting, closing, done };

	void settingResultView() override;
	void goNextScene() override;
	void skip() override;
	bool isDone() const override { return stage_ == Step::done; }

	static bool isToppaRecord();
	static bool isGekihaRecord();
	static int getTempRank();

	void animationStart1();
	void update_ToppaSu_Start();
	void update_ToppaSu();
	void update_ToppaSu_End();
	void update_GekihaSu();
	void update_GekihaSu_End();
	void markRecord(std::string_view mark);
	void update_TempRank();
	void animationStart2();
	void animationStart2_End();

	void rewardDialog();
	void rewardDialogFinish() { openHelperDialog(); }

	Step stage_ = Step::waiting;
	bool isTouchSkipAble = true;
	CountUp waves_, defeats_;
};
