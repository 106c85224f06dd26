// The result of a siege: the castle's HP falls, experience counts up, the points follow line by line. After a first
// attack that has left it standing, the player chooses who may see it.
#pragma once

#include "Classes/battle/Result/BattleResult.h"

class CastleResult : public BattleResult {
public:
	static Ref<CastleResult> create();

	// --- the points of the battle that is on; they need no screen ----------------------------------------------------

	static SiegePoints getPoints();
	static int getPoint_Damage() { return getPoints().getPoint_Damage(); }
	static int getPoint_Get_All() { return getPoints().getPoint_Get_All(); }
	/// When the siege ends, in Unix seconds.
	static std::int64_t endCastleBattle();

private:
	enum class Step { bars, experience, points, closing };

	void settingResultView() override;
	void goNextScene() override;
	void skip() override;
	bool isDone() const override { return stage_ == Step::closing; }
	void checkAndOpenEtcPopup() override;

	void settingBoss();
	void settingPoints();
	static std::string getBossNameWithLevel();
	std::string getBossInfo() const;
	std::string getBossRemainTime() const;
	void updateRemainTime() { setText("txt_time", getBossRemainTime()); }
	void setHPBar(std::string_view bar, int hp);
	void showDamage(bool shown);

	void animBlueBarMove();
	void animRedBarStart();
	void updateRedBar();
	void animationStart2();
	void animation2Finish();
	void updateAnime2();
	void anim3_1Start();
	void anim3_multiplier();
	void anim3_basePoint();
	void anim3_totalStart();
	void updateTotalPoint();
	void anim3_2Start();
	void anim3_3Start();
	void animationStart4();
	void animation4Finish();

	static bool isOpenPublicLimitedDialog();
	void openPublicLimitedPopUp();
	void onRangeChosen(int button);
	void onRangeSet();

	Step stage_ = Step::bars;
	SiegePoints points_;
	int shownHP_ = 0, redBarDivisor_ = 10;
	CountUp total_;
	bool isDisclosurePending_ = false;
	int range_ = 0;
};
