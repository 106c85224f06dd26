/*
 * Plays the result screen as a chain of timed steps. settingResultView takes the points once into
 * points_ and fills the layout from them; from there a finished animation, timer or count starts
 * the next step, through the HP bars, the experience, the points and the closing buttons. stage_
 * records how far the chain has come, which decides what a tap hurries and when the screen counts
 * as done. If the question about who may see the castle is due, it goes ahead of the other popups,
 * and its answer is sent out before they follow.
 */
#include "Classes/battle/Result/CastleResult.h"

#include "Classes/battle/Result/CastleOccerEffect.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/CastleRangeDialogLayer.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "model/DataController.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "util/FileResource.h"

/// Between two lines of points.
static constexpr float linePause = 0.4667f;

Ref<CastleResult> CastleResult::create()
{
	return make<CastleResult>();
}

// Takes a fresh snapshot of the battle at the time of the call. Without a castle unit the three HP
// values are 0, which is why setHPBar has to cope with a most of 0.
SiegePoints CastleResult::getPoints()
{
	const castleUnit* const castle = castleUnit::findInstance();
	return {.tuning = getTuning(),
	        .startHP = castle ? castle->getBattleStartHP() : 0,
	        .endHP = castle ? castle->getHP() : 0,
	        .mostHP = castle ? castle->getMaxHPBase() : 0,
	        .damageRate = getBattleInt("raidboss_data", "damage_rate"),
	        .defeatPoints = getBattleInt("raidboss_data", "point"),
	        .boon = getBattleInt("total_extra_effect_value")};
}

std::int64_t CastleResult::endCastleBattle()
{
	return dataPool().getLongLong("battle.raid_limit_time");
}

// --- building --------------------------------------------------------------------------------------------------------

void CastleResult::settingResultView()
{
	loadLayout("7_2_1_quest_result/7_2_1_2_castle_result");
	// Must come before settingBoss and settingPoints, which read points_ instead of asking the
	// battle again.
	points_ = getPoints();
	settingBoss();
	settingPoints();
	setShown({"btn_mypage", "btn_quest"}, false);
	settingResultViewCommon();
	addEffects({"img_eff_dummy1", "img_eff_dummy2", "img_eff_dummy3", "img_eff_chiun2"});
	// Decided now but asked later: checkAndOpenEtcPopup takes the flag up when its turn comes.
	isDisclosurePending_ = isOpenPublicLimitedDialog();
	checkNeedOpenLevelUpAfterTutorial();
	startListening(touchOrder::behindPopup);
	playAction("anim1", {this, &CastleResult::animBlueBarMove});
	playJingleAfter(jingle::panel, 1 / 6.f);
	// settingBoss has already written the time once, so the label is filled before the first
	// second has passed.
	schedule({this, &CastleResult::updateRemainTime}, 1);
}

void CastleResult::settingBoss()
{
	// Both bars start at the HP from before the battle. bar_castle is later set to the end value
	// in one go, while bar_castle2 and the number trail behind it in updateRedBar.
	shownHP_ = points_.startHP;
	setText("txt_castle1", getBossNameWithLevel());
	setNumber("txt_hp1", shownHP_);
	setNumber("txt_hp2", points_.mostHP);
	setHPBar("bar_castle", shownHP_);
	setHPBar("bar_castle2", shownHP_);
	updateRemainTime();
	setText("txt_info", getBossInfo());
	// With picture number 0 the thumbnail stays as the layout has it.
	if (const int picture = getBattleInt("raidboss_data", "gra_id"))
		UIWidgetUtil::setImage(layout_, "img_castle_thumb", FileResource::getCastleIcon(picture));
	if (const castleUnit* const castle = castleUnit::findInstance())
		UIWidgetUtil::setImage(layout_, "img_heika", FileResource::getAttributeIconS(castle->getAtrr()));
}

void CastleResult::settingPoints()
{
	// The count runs to the damage points with the boon, while txt_pts51 shows them without it.
	total_.setTotal(points_.getDamageWithBoon());
	setText("txt_damage", points_.getDetail_Damage());
	setNumber("txt_pts1", points_.getPoint_Damage());
	setNumber("txt_pts2", points_.getPoint_DefeatPoint());
	setNumber("txt_pts3", points_.getPoint_Get_All());
	setText("txt_pts4", points_.getBairitu_TokkouEffectText());
	setNumber("txt_pts51", points_.getPoint_Damage());
	fitLineTo("txt_pts51");
	setText("txt_pts52", "0");
	showDamage(false);
	setShown({"txt_pts2", "txt_pts3", "txt_pts4", "txt_pts51", "txt_pts52", "img_line"}, false);
}

std::string CastleResult::getBossNameWithLevel()
{
	const std::string name =
	    Records::getText(comController::getDictParamDict(getBattleData(), "raidboss_data"), "name");
	return format("%s Lv.%d", name.c_str(), getBattleInt("raidboss_data", "level"));
}

std::string CastleResult::getBossInfo() const
{
	if (points_.isDefeated())
		return "討伐成功！";
	const int combo = dataPool().getInt("raid.raid_detail.combo_count");
	return combo > 0 ? format("%dコンボでダメージボーナス発生！", combo) : "仲間と連続攻撃でコンボをねらえ！";
}

// Works out the rest from the end time at each call instead of counting down, so a late tick
// causes no drift. A defeated boss gets dashes.
std::string CastleResult::getBossRemainTime() const
{
	if (points_.isDefeated())
		return "--:--:--";
	const double end = comController::getDictParamDouble(getBattleData(), "raid_limit_time");
	return CastleOccerEffect::getTimeText(toInt(end - double(ZKNetConnection::getCurrentTime())));
}

void CastleResult::setHPBar(std::string_view bar, int hp)
{
	// A most of 0 gives an empty bar instead of a division by zero. The casts keep the fraction:
	// 300 of 1200 is 0.25, where integers would give 0.
	UIWidgetUtil::setBar(layout_, bar, points_.mostHP == 0 ? 0 : float(hp) / float(points_.mostHP));
}

void CastleResult::showDamage(bool shown)
{
	setShown({"txt_damage", "txt_pts1"}, shown);
	UIWidgetUtil::setVisible(layout_->getByName("img_itembase1"), "img_base", shown);
}

// --- stages ----------------------------------------------------------------------------------------------------------

void CastleResult::animBlueBarMove()
{
	playJingle(jingle::barGrows);
	setHPBar("bar_castle", points_.endHP);
	scheduleOnce({this, &CastleResult::animRedBarStart}, 0.2f);
}

void CastleResult::animRedBarStart()
{
	schedule({this, &CastleResult::updateRedBar});
}

// Runs until the shown HP meets the end value. With 5003 dealt and a divisor of 10 it takes off
// 500 at a time; after ten calls 3 are left, and the outer max cuts the eleventh step to them.
// With 7 dealt the division gives 0, so the lower bound of 1 keeps the number moving.
void CastleResult::updateRedBar()
{
	const int step = std::max(1, points_.getDealt() / redBarDivisor_);
	shownHP_ = std::max(points_.endHP, toInt(double(shownHP_) - step));
	setNumber("txt_hp1", shownHP_);
	setHPBar("bar_castle2", shownHP_);
	if (shownHP_ != points_.endHP)
		return;
	// Without this the update would run again and start the second animation over.
	unschedule({this, &CastleResult::updateRedBar});
	animationStart2();
}

void CastleResult::animationStart2()
{
	// Set before the animation plays, so a tap during it already goes to the experience.
	stage_ = Step::experience;
	playAction("anim2", {this, &CastleResult::animation2Finish});
	playJingleAfter(jingle::panel, 1 / 6.f);
}

void CastleResult::animation2Finish()
{
	showExpBar();
	playJingle(jingle::allCounted);
	schedule({this, &CastleResult::updateAnime2});
}

void CastleResult::updateAnime2()
{
	if (!updateExp())
		return;
	unschedule({this, &CastleResult::updateAnime2});
	stage_ = Step::points;
	playAction("anim3", {this, &CastleResult::anim3_1Start});
	playJingle(jingle::panel);
}

void CastleResult::anim3_1Start()
{
	showDamage(true);
	playEffect("img_eff_dummy1", "anim_c1");
	scheduleOnce({this, &CastleResult::anim3_multiplier}, 0.5f);
}

void CastleResult::anim3_multiplier()
{
	setShown({"txt_pts4"});
	playJingle(jingle::pointsWritten);
	scheduleOnce({this, &CastleResult::anim3_basePoint}, 0.5f);
}

void CastleResult::anim3_basePoint()
{
	setShown({"txt_pts51"});
	playJingle(jingle::pointsWritten);
	scheduleOnce({this, &CastleResult::anim3_totalStart}, 0.5f);
}

void CastleResult::anim3_totalStart()
{
	setShown({"txt_pts52"});
	schedule({this, &CastleResult::updateTotalPoint});
}

void CastleResult::updateTotalPoint()
{
	if (!count(total_, "txt_pts52"))
		return;
	unschedule({this, &CastleResult::updateTotalPoint});
	playEffect("img_eff_chiun2", "anim_r5");
	// The line fitted to txt_pts51 appears only for a boon other than 0.
	setShown({"img_line"}, points_.boon != 0);
	scheduleOnce({this, &CastleResult::anim3_2Start}, 2 / 3.f);
}

void CastleResult::anim3_2Start()
{
	setShown({"txt_pts2"});
	playEffect("img_eff_dummy2", "anim_c1");
	scheduleOnce({this, &CastleResult::anim3_3Start}, linePause);
}

void CastleResult::anim3_3Start()
{
	setShown({"txt_pts3"});
	playEffect("img_eff_dummy3", "anim_c2");
	scheduleOnce({this, &CastleResult::animationStart4}, linePause);
}

void CastleResult::animationStart4()
{
	// From here isDone answers true and skip has nothing more to hurry. In the tutorial the two
	// buttons stay hidden and no helper dialog opens.
	stage_ = Step::closing;
	playAction("anim4", {this, &CastleResult::animation4Finish});
	if (isTutorial())
		return;
	setShown({"btn_mypage", "btn_quest"});
	openHelperDialog();
}

void CastleResult::animation4Finish()
{
	setButton("btn_castle", {this, &CastleResult::button_push_next});
	setButton("btn_bushomenu", {this, &CastleResult::button_push_kyouka}, !isTutorial());
	setButton("btn_deck", {this, &CastleResult::button_push_banner}, !isTutorial());
	setButton("btn_mypage", {this, &CastleResult::button_push_mypage}, !isTutorial());
	setButton("btn_help1", {this, &CastleResult::button_push_castlehelp1});
	setButton("btn_quest", {this, &CastleResult::button_push_gotoquest});
}

// Shortens the current count instead of jumping over it, so the chain of callbacks stays whole. A
// divisor of 1 makes the red bar's next step the full damage. A tap that comes before a count has
// begun is not lost: the divisor is kept, and the count then ends with its first step.
void CastleResult::skip()
{
	if (stage_ == Step::bars)
		redBarDivisor_ = 1;
	else if (stage_ == Step::experience)
		hurryExp();
	else if (stage_ == Step::points)
		total_.hurry();
}

void CastleResult::goNextScene()
{
	ui::playTap();
	goToCastle();
}

// --- who may see the castle ------------------------------------------------------------------------------------------

bool CastleResult::isOpenPublicLimitedDialog()
{
	return !isWon() && dataPool().getInt("raid.raid_detail.first_attack_flag") == 1;
}

// The flag is cleared as it is read, so the question comes up once. The OK of the dialog in
// onRangeSet leads back here, and this second pass takes the base class's way to the remaining
// popups.
void CastleResult::checkAndOpenEtcPopup()
{
	if (std::exchange(isDisclosurePending_, false))
		openPublicLimitedPopUp();
	else
		BattleResult::checkAndOpenEtcPopup();
}

// The fallback stands in when the message record has no such part; line breaks are converted in
// either case.
static std::string getMessagePart(int message, const char* part, const std::string& otherwise = {})
{
	const Ref<Dictionary> record = DataController::getDialogMessageFromID(message);
	return comController::replaceKaiGyouString(comController::getDictParamString(record, part).value_or(otherwise));
}

void CastleResult::openPublicLimitedPopUp()
{
	static constexpr int question = 51;
	const Ref<PopupViewSpec> spec = PopupViewSpec::create();
	kamostudioBasePopup::setView(
	    {"img_item", "btn_type1", "btn_type2", "btn_type3", "btn_type4", "btn_type6", "btn_close", "txt_attention"},
	    {"btn_type5"}, spec);
	kamostudioBasePopup::setText("txt_title", getMessagePart(question, "title"), spec);
	kamostudioBasePopup::setText("txt_dialog", getMessagePart(question, "message"), spec);
	// The order of these buttons is fixed by onRangeChosen, which receives their position counted
	// from 1.
	openPopup("10_3_1_dialog", spec, {"btn_open", "btn_guild", "btn_close_2"}, {this, &CastleResult::onRangeChosen});
}

void CastleResult::onRangeChosen(int button)
{
	using Range = CastleRangeDialogLayer::Range;
	// In the order of the popup's buttons: button 2 takes ranges[1], the guild. The number must
	// lie between 1 and 3.
	static constexpr Range ranges[] = {Range::everyone, Range::guild, Range::onlyMe};
	range_ = ranges[button - 1];
	// The pool may hold the id as text or as a number; the request takes a string, so a number is
	// converted first.
	const Object* const siege = dataPool().get("raid.raidbattle_id");
	const std::string id = is<Text>(siege) ? comController::getDictObjectString(siege)
	                                       : std::to_string(dataPool().getLongLong("raid.raidbattle_id"));
	QVAPIHelper::callRaidSetDisclosureRange(id, range_, {this, &CastleResult::onRangeSet}, {}, -1);
}

void CastleResult::onRangeSet()
{
	// Both the message number and the name follow from range_, so its values must run 0 for
	// private, 1 for the guild and 2 for everyone, the reverse of the button order. The guild
	// gives message 53 and names[1].
	static constexpr int firstMessage = 52;
	static constexpr const char* names[] = {"非公開", "ギルド", "全体"};
	const int message = firstMessage + range_;
	DialogLayer::createOK(getMessagePart(message, "title", "設定が完了しました"),
	                      getMessagePart(message, "message", format("公開範囲を”%s”に設定しました", names[range_])),
	                      {this, &CastleResult::checkAndOpenEtcPopup})
	    ->show();
}
