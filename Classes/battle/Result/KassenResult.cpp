/*
 * Works out the points of a guild war battle and plays its result screen. The static methods
 * answer from the battle in progress, while the screen keeps one snapshot in points_ that its
 * labels, counts and buttons share. The stages run through experience, details and totals to the
 * closing; the details form a chain that a tap may break off, and animationStart3 then brings
 * their labels to the final state. Leaving takes one of several requests, depending on whether the
 * battle was endless and whether it was won, and leaving_ is set meanwhile.
 */
#include "Classes/battle/Result/KassenResult.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/RefusedRequest.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Action.h"
#include "engine/ui/Widgets.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

/// After a count, for its effect.
static constexpr float countPause = 2 / 3.f;

Ref<KassenResult> KassenResult::create()
{
	return make<KassenResult>();
}

// --- points ----------------------------------------------------------------------------------------------------------

GuildWarPoints KassenResult::getPointsOf(int allPower, GuildWarPoints::Troops own)
{
	// Power and own troops come from the caller, so the same formula serves for a single unit or
	// the entire side. The outcome, the mode and the enemy's HP are read from the battle as it
	// stands now.
	const screenBattle* const battle = screenBattle::sharedInstance();
	const fieldImage* const field = battle->getFieldImage();
	return {.tuning = getTuning(),
	        .isWon = battle->isWin(),
	        .isEndless = battle->isEndlessGuildWar(),
	        .isAllOut = isZenryokuAttack(),
	        .power = allPower,
	        .own = own,
	        .enemy = {field->getEnemysNowHP(), field->getEnemysMaxHP()}};
}

GuildWarPoints KassenResult::getLivePoints()
{
	const fieldImage* const field = screenBattle::sharedInstance()->getFieldImage();
	return getPointsOf(getBattleInt("total_power"), {field->getUnitsNowHP(), field->getUnitsMaxHP()});
}

// Completes the live points with what counts only for the result, such as boon, streak, combo and
// bonuses. getLivePoints and the two methods for one unit leave these fields at their defaults.
GuildWarPoints KassenResult::getPoints()
{
	GuildWarPoints points = getLivePoints();
	if (points.isEndless) {
		// In an endless war the power is summed anew from the units on the field instead of taken
		// from "total_power". The sum runs in double and is converted once at the end.
		double power = 0;
		for (const Ref<ZKUnit>& unit : screenBattle::sharedInstance()->getFieldImage()->getUnits())
			power += unit->getCardPower();
		points.power = toInt(power);
	}
	// A battle that was not won counts no remaining troops, even if some HP was left when it
	// ended.
	if (!points.isWon)
		points.own.now = 0;
	points.boon = getBattleInt("total_extra_effect_value");
	points.streakBefore = battleDataController::sharedInstance()->getWinStreak();
	points.endlessStreakPoints = getBattleInt("actual_winstreak_rate");
	points.guildCombo = dataPool().getInt("union_battle.ally.combo");
	points.isFirstBattle = getBattleInt("is_first_battle") > 0;
	points.isOvermatch = getBattleInt("is_overmatch") > 0;
	points.isVanguard = getBattleInt("is_vanguard") > 0;
	points.rearGuard = getBattleInt("atozonae_point");
	return points;
}

int KassenResult::getPoint_DamageBaseOne(int allPower, int ownHP, int ownMaxHP)
{
	return getPointsOf(allPower, {ownHP, ownMaxHP}).getPoint_DamageBase();
}

int KassenResult::getPoint_DamageNoTokkouOne(int allPower, int ownHP, int ownMaxHP)
{
	return getPointsOf(allPower, {ownHP, ownMaxHP}).getPoint_DamageNoTokkou();
}

int KassenResult::getPoint_Old_Guild()
{
	return battleDataController::sharedInstance()->getGuildPoint();
}

bool KassenResult::isZenryokuAttack()
{
	return dataPool().getInt("pc.attack_type") == 1;
}

std::int64_t KassenResult::endUnionBattle()
{
	const Dictionary* const war = dataPool().getDictionary("union_battle");
	if (!war)
		LOG_INFO("union_battletmp is noting!");
	return comController::getDictParamLongLongInt(war, "end_time");
}

// --- building --------------------------------------------------------------------------------------------------------

void KassenResult::settingResultView()
{
	const bool isTopLeague = dataPool().getInt("league_type") == 1;
	loadLayout(isTopLeague ? "7_2_1_3_sokko_result/7_2_1_3_tenka_result" : "7_2_1_3_sokko_result/7_2_1_3_sokko_result");
	setText("txt_title", getBattleTitle());
	settingPoints();
	settingButtons();
	addEffects({"img_eff_dummy1", "img_eff_dummy2", "img_eff_dummy3", "img_eff_dummy4", "img_eff_dummy5",
	            "img_eff_dummy6", "img_eff_dummy7", "img_eff_dummy8", "img_eff_dummy9", "img_eff_buun2",
	            "img_eff_engo"});
	settingResultViewCommon();
	buttonsEnabled_ = false;
	checkNeedOpenLevelUpAfterTutorial();
	startListening(touchOrder::behindPopup);
	playAction("anim1", {this, &KassenResult::animationFinish0});
	playJingleAfter(jingle::panel, 1 / 6.f);
}

void KassenResult::settingPoints()
{
	// The other settings depend on this snapshot, as does settingButtons, which must therefore run
	// after this method.
	points_ = getPoints();
	damage_.setTotal(points_.getPoint_Damage());
	private_.setTotal(points_.getPoint_Get_Private());
	guild_.setTotal(points_.getPoint_Get_Guild());
	// The same gain is counted twice: guild_ shows it alone in txt_pts11, and guildTotal_ adds it
	// to the guild's old points in txt_pts12.
	guildTotal_.setTotal(points_.getPoint_Get_Guild());

	setNumber("txt_pts1", points_.getPoint_DamageNoTokkou());
	setNumber("txt_pts81", points_.getPoint_DamageNoTokkou());
	fitLineTo("txt_pts81");
	setText("txt_pts71", points_.getPoint_TokkouEffectText());
	setText("txt_win", points_.getDetail_Rensyou());
	setNumber("txt_pts2", points_.getPoint_Rensyou());
	setText("txt_combo", points_.getDetail_Combo());
	setNumber("txt_pts3", points_.getPoint_Combo());
	setNumber("txt_pts5", points_.getPoint_Bonus_1banyari());
	setNumber("txt_pts7", points_.getPoint_Bonus_KyoutekiGekiha());
	setNumber("txt_pts_engo", points_.rearGuard);
	for (const char* label : {"txt_pts82", "txt_pts9", "txt_pts11"})
		setText(label, "0");
	// Starts at the old points, from which updateGuildTotal counts on.
	setNumber("txt_pts12", getPoint_Old_Guild());

	// The labels are filled but hidden; the stages reveal them one at a time. The icons depend on
	// conditions checked when their line appears.
	setShown({"txt_pts1",   "txt_pts2",   "txt_pts3",   "txt_pts5",   "txt_pts7",     "txt_pts9",   "txt_pts11",
	          "txt_pts12",  "txt_pts71",  "txt_pts81",  "txt_pts82",  "txt_pts_engo", "img_line",   "img_win",
	          "img_combo",  "img_icon11", "img_icon12", "img_icon13", "img_icon21",   "img_icon22", "img_icon31",
	          "img_icon32", "img_icon51", "img_icon52", "img_icon61", "img_icon62",   "img_icon81", "img_icon91"},
	         false);
}

void KassenResult::settingButtons()
{
	setButton("btn_sokko", {this, &KassenResult::button_push_next});
	// In an endless war the picture tells a win from a loss, as the button leads to different
	// places: goNextScene goes on to the next opponent after a win and to the guild war's top page
	// after a loss.
	if (auto* const next = layout_->getByName<Button>("btn_sokko"); next && points_.isEndless)
		next->setNormalPicture(points_.isWon ? "7213_btn_mugen1_def.png" : "7213_btn_mugen2_def.png",
		                       PictureFrom::frame);
	// An endless war bars these two side trips just as the tutorial does; my page stays open in
	// it, with its own handling of the streak.
	const bool mayWander = !isTutorial() && !points_.isEndless;
	setButton("btn_bushomenu", {this, &KassenResult::button_push_kyouka}, mayWander);
	setButton("btn_gacha", {this, &KassenResult::button_push_banner}, mayWander);
	setButton("btn_mypage", {this, &KassenResult::button_push_mypage}, !isTutorial());
	setShown({"btn_mypage"}, false);
	setButton("btn_help1", {this, &KassenResult::button_push_kassenhelp1});
	setButton("btn_help2", {this, &KassenResult::button_push_kassenhelp2});
}

// --- experience and details ------------------------------------------------------------------------------------------

void KassenResult::animationFinish0()
{
	showExpBar();
	playJingle(jingle::allCounted);
	// From here a tap hurries the experience; before this, skip has no stage to act on.
	stage_ = Step::experience;
	schedule({this, &KassenResult::updateAnime1});
}

void KassenResult::updateAnime1()
{
	if (!updateExp())
		return;
	unschedule({this, &KassenResult::updateAnime1});
	animationStart2();
}

void KassenResult::animationStart2()
{
	stage_ = Step::details;
	playAction("anim2", {this, &KassenResult::animationFinish2});
	playJingle(jingle::panel);
}

// The pending step is kept in nextDetail_ so that animationStart3 can cancel it. A detail step
// started by scheduleOnce instead would still fire after a skip and carry on the old chain.
void KassenResult::nextDetail(void (KassenResult::*step)(), float seconds)
{
	nextDetail_ = runAction(sequence(wait(seconds), call({this, step})));
}

void KassenResult::showDamage()
{
	setShown({"txt_pts1"});
	setShown({"img_icon11"}, points_.isAllOut);
	setShown({"img_icon12"}, isGetSPEffect());
	setShown({"img_icon13"}, isGetSP2Effect());
}

// Serves both the normal end of the count and a skip. It therefore stops the update itself and
// writes the full total, whatever the count had reached.
void KassenResult::showDamageTotal()
{
	unschedule({this, &KassenResult::updateTotalBasePoint});
	damage_.finish();
	setNumber("txt_pts82", damage_.getTotal());
	// The line belongs to the points without boon, and shows only when there is a boon to set them
	// apart from the total.
	setShown({"img_line"}, points_.getShownBoon() != 0);
}

void KassenResult::showStreak()
{
	setShown({"img_win", "txt_pts2"});
	setShown({"img_icon22"}, points_.isGetRensyouPointMax());
}

void KassenResult::showCombo()
{
	setShown({"img_combo", "txt_pts3"});
	setShown({"img_icon32"}, points_.isGetComboPointMax());
}

void KassenResult::animationFinish2()
{
	nextDetail(&KassenResult::anim2_1);
}

void KassenResult::anim2_1()
{
	playJingle(jingle::resultLine);
	showDamage();
	playEffect("img_eff_dummy1", "anim_r1");
	nextDetail(&KassenResult::anim_buuneff);
}

void KassenResult::anim_buuneff()
{
	setShown({"txt_pts71"});
	playJingle(jingle::pointsWritten);
	nextDetail(&KassenResult::anim_noTokkouBasePoint);
}

void KassenResult::anim_noTokkouBasePoint()
{
	setShown({"txt_pts81"});
	playJingle(jingle::pointsWritten);
	nextDetail(&KassenResult::anim_TotalBasePointStart);
}

// The last detail that a count delays: the chain pauses here, and updateTotalBasePoint takes it up
// again when the total is reached.
void KassenResult::anim_TotalBasePointStart()
{
	setShown({"txt_pts82"});
	schedule({this, &KassenResult::updateTotalBasePoint});
}

void KassenResult::updateTotalBasePoint()
{
	if (!count(damage_, "txt_pts82"))
		return;
	showDamageTotal();
	playEffect("img_eff_buun2", "anim_r5");
	// This pause is longer than the usual one between details, so that the effect can play out.
	nextDetail(&KassenResult::anim2_2, countPause);
}

void KassenResult::anim2_2()
{
	playJingle(jingle::resultLine);
	showStreak();
	playEffect("img_eff_dummy2", "anim_r1");
	nextDetail(&KassenResult::anim2_3);
}

void KassenResult::anim2_3()
{
	playJingle(jingle::resultLine);
	showCombo();
	playEffect("img_eff_dummy3", "anim_r1");
	nextDetail(&KassenResult::anim2_4);
}

void KassenResult::anim2_4()
{
	playJingle(jingle::resultLine);
	setShown({"txt_pts5", "txt_pts7"});
	playEffect("img_eff_dummy5", "anim_r2");
	playEffect("img_eff_dummy6", "anim_r2");
	nextDetail(&KassenResult::anim_engoeff);
}

void KassenResult::anim_engoeff()
{
	setShown({"txt_pts_engo"});
	playJingle(jingle::pointsWritten);
	playEffect("img_eff_engo", "anim_r5");
	nextDetail(&KassenResult::animationStart3);
}

// --- totals ----------------------------------------------------------------------------------------------------------

void KassenResult::animationStart3()
{
	// Reached at the end of the details or straight from a tap, so it must not assume that a
	// detail has been shown. Setting the stage first also means that a further tap hurries the
	// totals instead of coming back here.
	stage_ = Step::totals;
	// Without this a detail still waiting would run after the skip, and its chain would end by
	// starting this stage a second time.
	stopAction(nextDetail_);
	// Repeats what the details have shown. After a complete run this changes nothing visible;
	// after a skip it fills in the lines that were still to come.
	showDamage();
	showDamageTotal();
	showStreak();
	showCombo();
	setShown({"txt_pts71", "txt_pts81", "txt_pts82", "txt_pts5", "txt_pts7", "txt_pts_engo"});
	// Puts the detail effects back to their resting state, as a skip may have caught some of them
	// in the middle.
	for (const char* effect : {"img_eff_dummy1", "img_eff_dummy2", "img_eff_dummy3", "img_eff_dummy4", "img_eff_dummy5",
	                           "img_eff_dummy6", "img_eff_buun2", "img_eff_engo"})
		playEffect(effect, "ready");
	playAction("anim3", {this, &KassenResult::animationFinish3});
	scheduleOnce({this, &KassenResult::anim3_1}, 1 / 3.f);
}

void KassenResult::anim3_1()
{
	playJingle(jingle::panel);
	setShown({"txt_pts9"});
}

void KassenResult::updatePrivatePoint()
{
	if (!count(private_, "txt_pts9"))
		return;
	unschedule({this, &KassenResult::updatePrivatePoint});
	playEffect("img_eff_dummy7", "anim_r3");
	scheduleOnce({this, &KassenResult::anim3_2}, countPause);
}

void KassenResult::anim3_2()
{
	setShown({"txt_pts11"});
	playJingle(jingle::panel);
	// The icon comes with the guild's points, and only for a vanguard.
	setShown({"img_icon91"}, points_.isVanguard);
	scheduleOnce({this, &KassenResult::anim3_3}, 0.5f);
}

void KassenResult::updateGuildPoint()
{
	if (!count(guild_, "txt_pts11"))
		return;
	unschedule({this, &KassenResult::updateGuildPoint});
	playEffect("img_eff_dummy8", "anim_r3");
	scheduleOnce({this, &KassenResult::anim3_4}, countPause);
}

void KassenResult::anim3_4()
{
	setShown({"txt_pts12"});
	playJingle(jingle::total);
	scheduleOnce({this, &KassenResult::anim3_5}, 0.2f);
}

void KassenResult::updateGuildTotal()
{
	// Steps the counter directly, because the label shows a sum and not the count: with 1000 old
	// points and 30 counted so far it reads 1030. The sum is taken in 64 bits, so two large values
	// cannot overflow an int.
	guildTotal_.step();
	setNumber("txt_pts12", std::int64_t(getPoint_Old_Guild()) + guildTotal_.getShown());
	if (!guildTotal_.isThrough())
		return;
	unschedule({this, &KassenResult::updateGuildTotal});
	playEffect("img_eff_dummy9", "anim_r4");
	scheduleOnce({this, &KassenResult::animationStart4}, countPause);
}

void KassenResult::animationStart4()
{
	stage_ = Step::closing;
	playAction("anim4", {this, &KassenResult::animationFinish4});
	playJingleAfter(jingle::lordsSeal, 1 / 3.f);
	setShown({"btn_mypage"}, !isTutorial());
}

void KassenResult::animationFinish4()
{
	// The buttons come alive in the tutorial too, but there stage_ stays at closing and no helper
	// dialog opens.
	buttonsEnabled_ = true;
	if (isTutorial())
		return;
	stage_ = Step::done;
	openHelperDialog();
}

// The experience and the points are hurried, but the details are cut short as a whole. guildTotal_
// is not touched, so the guild's new total still runs at its own pace.
void KassenResult::skip()
{
	if (stage_ == Step::experience) {
		hurryExp();
	} else if (stage_ == Step::details) {
		animationStart3();
	} else if (stage_ == Step::totals) {
		private_.hurry();
		guild_.hurry();
	}
}

// --- leaving ---------------------------------------------------------------------------------------------------------

void KassenResult::goNextScene()
{
	ui::playTap();
	leaving_ = true; // also when a refused request is sent again
	const Callback<> onError{this, &KassenResult::onKassenHttpFailed};
	if (!points_.isEndless)
		goToGuildWar();
	else if (points_.isWon)
		QVAPIHelper::callUnionBattleConfirm(false, 0, false, {this, &KassenResult::onMugensokkoHttpSuccess}, onError,
		                                    -1);
	else
		endStreak({this, &KassenResult::goToGuildWar}, onError);
}

void KassenResult::goToGuildWar()
{
	// Set again because onKassenHttpFailed clears it just before it calls this.
	leaving_ = true;
	QVAPIHelper::callUnionBattle({this, &KassenResult::onKassenHttpSuccess}, {this, &KassenResult::onHttpError});
}

void KassenResult::onKassenHttpSuccess()
{
	openPage(FooterPageID::guildWarTop);
}

void KassenResult::onMugensokkoHttpSuccess()
{
	openPage(FooterPageID::guildWarOpponent);
}

// Releases the screen first, so that the player can try again. If the war has ended meanwhile, the
// top page is loaded instead; for other errors the explanation is given goNextScene as its way to
// repeat the whole choice.
void KassenResult::onKassenHttpFailed()
{
	static constexpr int warIsOver = 2501;
	leaving_ = false;
	if (dataPool().getErrorCode() == warIsOver)
		goToGuildWar();
	else
		RefusedRequest::explain({this, &KassenResult::goNextScene}); // the request shows no dialog of its own
}

void KassenResult::endStreak(Callback<> onSuccess, Callback<> onError)
{
	// Differs from the request after a win in its third argument, which ends the streak.
	QVAPIHelper::callUnionBattleConfirm(false, 0, true, onSuccess, onError, -1);
}

// After an ordinary battle the base class handles the way home. A lost endless battle first
// reports the streak's end and goes home whether or not that succeeds. After a win the streak is
// still alive, so the player is asked before it is given up.
void KassenResult::button_push_mypage()
{
	const Callback<> home(this, &KassenResult::goHome);
	if (!points_.isEndless)
		return BattleResult::button_push_mypage();
	if (!points_.isWon)
		return endStreak(home, home); // it is over either way
	ui::playTap();
	streakReset_->ask(home, StreakReset::Dialogs::large);
}
