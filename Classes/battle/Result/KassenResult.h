// The result of a guild-war battle: experience, then the points line by line, then their sums for the player and for
// his guild. The battle asks it for the same points while it runs, and for its report.
#pragma once

#include "Classes/WithFooterScene/Common/Profile/StreakReset.h"
#include "Classes/battle/Result/BattleResult.h"

class KassenResult : public BattleResult {
public:
	static Ref<KassenResult> create();

	// --- the points of the battle that is on; they need no screen ----------------------------------------------------

	/// With all their parts, for a battle that has ended: the losers' troops count for nothing.
	static GuildWarPoints getPoints();
	static int getPoint_DamageBase() { return getPoints().getPoint_DamageBase(); }
	static int getPoint_DamageNoTokkou() { return getPoints().getPoint_DamageNoTokkou(); }
	static int getPoint_Damage() { return getPoints().getPoint_Damage(); }
	static int getPoint_Get_Private() { return getPoints().getPoint_Get_Private(); }
	static int getPoint_Get_Guild() { return getPoints().getPoint_Get_Guild(); }
	static int getPoint_Old_Guild();

	/// While it runs.
	static int getPoint_DamageBaseUpdate() { return getLivePoints().getPoint_DamageBase(); }
	static int getPoint_DamageNoTokkouUpdate() { return getLivePoints().getPoint_DamageNoTokkou(); }
	/// The same for a part of the player's side.
	static int getPoint_DamageBaseOne(int allPower, int ownHP, int ownMaxHP);
	static int getPoint_DamageNoTokkouOne(int allPower, int ownHP, int ownMaxHP);

	static bool isZenryokuAttack();
	/// When the guild war ends, in Unix seconds.
	static std::int64_t endUnionBattle();

private:
	enum class Step { building, experience, details, totals, closing, done };

	static GuildWarPoints getLivePoints();
	static GuildWarPoints getPointsOf(int allPower, GuildWarPoints::Troops own);
	static bool isGetSPEffect() { return getBattleInt("buun_flag") != 0; }
	static bool isGetSP2Effect() { return getBattleInt("tenun_flag") != 0; }

	void settingResultView() override;
	void goNextScene() override;
	void skip() override;
	bool isDone() const override { return stage_ == Step::done; }
	void button_push_mypage() override;

	void settingPoints();
	void settingButtons();

	/// The next step of the details, unless they are skipped before.
	void nextDetail(void (KassenResult::*step)(), float seconds = 0.5f);
	void showDamage();
	void showDamageTotal();
	void showStreak();
	void showCombo();

	void animationFinish0();
	void updateAnime1();
	void animationStart2();
	void animationFinish2();
	void anim2_1();
	void anim_buuneff();
	void anim_noTokkouBasePoint();
	void anim_TotalBasePointStart();
	void updateTotalBasePoint();
	void anim2_2();
	void anim2_3();
	void anim2_4();
	void anim_engoeff();

	void animationStart3();
	void anim3_1();
	void animationFinish3() { schedule({this, &KassenResult::updatePrivatePoint}); }
	void updatePrivatePoint();
	void anim3_2();
	void anim3_3() { schedule({this, &KassenResult::updateGuildPoint}); }
	void updateGuildPoint();
	void anim3_4();
	void anim3_5() { schedule({this, &KassenResult::updateGuildTotal}); }
	void updateGuildTotal();
	void animationStart4();
	void animationFinish4();

	void goToGuildWar();
	void onKassenHttpSuccess();
	void onKassenHttpFailed();
	void onMugensokkoHttpSuccess();
	void endStreak(Callback<> onSuccess, Callback<> onError);

	Step stage_ = Step::building;
	GuildWarPoints points_;
	CountUp damage_, private_, guild_, guildTotal_;
	Weak<Action> nextDetail_;
	const Ref<StreakReset> streakReset_ = new StreakReset;
};
