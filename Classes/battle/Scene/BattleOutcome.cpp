/*
 * Decides a battle once and leads from there to its result. After requestEnd(), checkWinOrLose()
 * sets result_ and chooses the path: a win goes through winFunction(), after the boss has left in
 * a raid, and a defeat through breakthrough(), after a time-up show if time ran out. Both lead to
 * showOutcome(), except that a defeat in a battle without quest or points goes straight to
 * changeResult(). The show plays one stage, then loops until touch() removes it and schedules
 * changeResult(). stage_ records the progress and stops late calls from repeating a step.
 */
#include "Classes/battle/Scene/BattleOutcome.h"

#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Result/CastleResult.h"
#include "Classes/battle/Result/KassenResult.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Shows/BattleShow.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Notices.h"
#include "engine/base/Random.h"
#include "engine/scene/Label.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"
#include "util/comController.h"

namespace {

// Shows send these names when they finish. The name set on a show must be the one observed, and
// the two differ so that ignoring one leaves the other alone.
constexpr const char* outcomeEnd = "winlosefinish";
constexpr const char* timeUpEnd = "timeupfinish";

/// An outcome is shown in two stages; the second one loops.
struct OutcomeLook {
	const char* armature;
	const char* firstMovement;
	int firstFrames;
	const char* secondMovement;
	int secondFrames;
};

// Called once for each stage of the show, so its answer must not change in between. The lost
// armature is for an ordinary quest only: an endless quest that ends plays anim9 and then anim10
// of the win armature.
OutcomeLook getLook(const screenBattle& battle)
{
	const BattleType type = battle.getBattleType();
	if (battle.isWin())
		return type == BattleType::quest ? OutcomeLook{"7_result_win", "anim1", 125, "anim2", 105}
		                                 : OutcomeLook{"7_result_win", "anim3", 125, "anim4", 105};
	if (type != BattleType::quest)
		return {"7_result_win", "anim7", 112, battle.isEndless() ? "anim10" : "anim8", 105};
	return battle.isEndless() ? OutcomeLook{"7_result_win", "anim9", 112, "anim10", 105}
	                          : OutcomeLook{"7_result_lose", "anim1", 53, "anim2", 53};
}

/// By the number of stars.
constexpr int starFrames[] = {111, 110, 111, 112};

constexpr SoundID victoryVoices[] = {7, 8, 9, 10, 11, 12, 45, 46, 47, 48, 49, 50, 51, 52, 53, 86, 87, 88, 89, 90, 91};

Ref<Label> createWords(std::string_view text, float size = 32)
{
	return Label::create(text, {.size = size, .align = Align::center});
}

} // namespace

BattleOutcome::~BattleOutcome() = default;

void BattleOutcome::requestEnd()
{
	// A late request must not set the stage back: decided stays decided, and only fighting becomes
	// requested.
	stage_ = std::max(stage_, Stage::requested);
}

void BattleOutcome::checkWinOrLose()
{
	// Later calls end here, so the paths below are scheduled only once, whatever happens to the
	// castle or the squads afterwards.
	if (result_ != Result::open)
		return;
	const castleUnit* const castle = getField().getCastleUnit();
	const bool isSiege = battle_.getBattleType() == BattleType::castle;
	// A siege is won by the fall of the castle, but an endless one can't be won at all; a missing
	// castle counts as not fallen.
	const bool hasWon = isSiege ? castle && castle->isDie() && !battle_.isEndless() : battle_.checkWin();
	result_ = hasWon ? Result::won : Result::lost;
	stage_ = Stage::decided;
	getHud().updateInfoOugiButton(); // nobody fires a skill any more

	if (hasWon && battle_.isRaid()) {
		// It leaves first, at the end of its fall. One that has come without HP never falls.
		constexpr float longestFall = 10;
		// This is the fallback for a fall that never reports its end. If the boss has left by
		// then, the stage check in setRaidReturnForWin makes the late call do nothing.
		battle_.scheduleOnce({this, &BattleOutcome::setRaidReturnForWin}, longestFall);
	} else if (hasWon) {
		winFunction();
	} else if (battle_.isTimeUp()) {
		// Time comes before dead squads here, in the same order as the reasons in breakthrough.
		timeupeffect();
	} else if (areAllUnitsDead_) {
		battle_.scheduleOnce({this, &BattleOutcome::breakthrough}, 1);
	} else {
		breakthrough();
	}
}

void BattleOutcome::setRaidReturnForWin()
{
	// Without this decision result_ would still be open here. When it has been made already, the
	// call does nothing.
	checkWinOrLose(); // a fall without frames ends in the frame of the death
	// An arrow may still fell it when the battle is lost already.
	if (isLose() || stage_ >= Stage::bossLeaves)
		return;
	stage_ = Stage::bossLeaves;
	battle_.getRaidEntrance().leave({this, &BattleOutcome::winFunction});
}

// --- victory ---------------------------------------------------------------------------------------------------------

void BattleOutcome::winFunction()
{
	// The squads begin to cheer before the outcome covers the field: 0.1 seconds against 1, or 1.5
	// in a siege.
	battle_.scheduleOnce({this, &BattleOutcome::setWinMotion}, 0.1f);
	battle_.scheduleOnce({this, &BattleOutcome::actionWaveClear},
	                     battle_.getBattleType() == BattleType::castle ? 1.5f : 1);
}

void BattleOutcome::setWinMotion()
{
	battle_.getSkills().skillEffectMotionStop();
	// Runs until the touch that closes the outcome, so the squads go on cheering behind the show.
	battle_.schedule({this, &BattleOutcome::updateWinMotion}, screenBattle::frameSeconds);
	SoundManager::sharedInstance()->playSEIgnorePlayableCount(se::cheer);
}

void BattleOutcome::updateWinMotion()
{
	for (ZKUnit* const unit : getField().getUnits())
		unit->updateFrameWin();
}

void BattleOutcome::actionWaveClear()
{
	showOutcome();
	if (battle_.getBattleType() == BattleType::quest) {
		const int stars = battle_.getStars();
		// The number of stars picks both the movement and its length, so it has to be 0 to 3:
		// three stars play anim3 for 112 frames.
		starShow_ = BattleShow::create("7_1_8_1_star_anim", format("anim%d", stars), starFrames[stars]);
		starShow_->setNotErase(true);
		battle_.addChild(starShow_, depth::stars);
	}
	SoundManager::sharedInstance()->playVOICE(victoryVoices[Random::get().nextBelow(int(std::size(victoryVoices)))]);
	SoundManager::sharedInstance()->playBGM(bgm::warResult);
}

// --- defeat ----------------------------------------------------------------------------------------------------------

void BattleOutcome::timeupeffect()
{
	SoundManager::sharedInstance()->playBGM(battle_.getBattleType() == BattleType::quest ? bgm::questResult
	                                                                                     : bgm::warResult);
	// The defeat itself waits for the end of this show; breakthrough is called by its notice.
	notices::observe(timeUpEnd, {this, &BattleOutcome::breakthrough});
	timeUpShow_ = BattleShow::create("7_1_8_1_timeup_anim", "anim1", 49);
	timeUpShow_->setFinishEventName(timeUpEnd);
	battle_.addChild(timeUpShow_, depth::outcome);
	clearFieldForEnd();
}

void BattleOutcome::breakthrough()
{
	// Needed after a time-up, whose notice has done its work; the other defeats come here without
	// having observed it.
	notices::ignore(this, timeUpEnd);
	const BattleType type = battle_.getBattleType();
	// There is nothing to show for such a battle, so the stage stays at decided and the result
	// follows at once.
	if (type != BattleType::quest && !hasPoints(type))
		return battle_.changeResult();

	showOutcome();
	const bool isRetreat = type == BattleType::quest && !battle_.isEndless();
	SoundManager::sharedInstance()->playBGM(isRetreat ? bgm::questResult : bgm::warResult);
	if (!isRetreat)
		return;
	const char* const reason = battle_.isTimeUp() ? "時間切れのため、一時撤退\n今こそ軍略を練り直す時！"
	                           : areAllUnitsDead_ ? "部隊全滅のため、一時撤退！\n今こそ軍略を練り直す時！"
	                                              : "本陣を攻撃されたため、一時撤退！\n今こそ軍略を練り直す時！";
	// showOutcome has to come first, as it creates the show that these texts are hung on.
	show_->setBone("txt_dummy", createWords("一時撤退"));
	show_->setBone("txt_dummy2", createWords(reason, 28));
}

// --- both ------------------------------------------------------------------------------------------------------------

void BattleOutcome::showOutcome()
{
	const OutcomeLook look = getLook(battle_);
	// Observed before the show exists, so its end can't be missed. A touch may be quicker and lead
	// to the same method.
	notices::observe(outcomeEnd, {this, &BattleOutcome::winloseEffectChange});
	show_ = BattleShow::create(look.armature, look.firstMovement, look.firstFrames);
	show_->setFinishEventName(outcomeEnd);
	// Without a leader the show simply keeps its bone as it is.
	if (const ZKUnit* const leader = battle_.getLeader())
		show_->setBone("chara1", Sprite::create(FileResource::getCardLWithoutBG(leader->getEventGraID())));
	if (hasPoints(battle_.getBattleType()))
		showPointsInOutcome();
	battle_.addChild(show_, depth::outcome);
	clearFieldForEnd();
	stage_ = Stage::shown;
}

void BattleOutcome::showPointsInOutcome()
{
	// In a guild war the HUD and the show get different numbers, from getPoint_DamageNoTokkou and
	// getPoint_Damage; otherwise both show the castle's points.
	const bool isWar = isGuildWar(battle_.getBattleType());
	const int shown = isWar ? KassenResult::getPoint_DamageNoTokkou() : CastleResult::getPoint_Damage();
	LOG_INFO("testpoint=%d", shown);
	getHud().updatePointNum(shown);
	const std::string points = comController::addComma(isWar ? KassenResult::getPoint_Damage() : shown);
	show_->setBone("txt_dummy",
	               createWords(isWar ? format("基本得点 %s", points.c_str()) : format("攻城得点 %s", points.c_str())));
}

void BattleOutcome::clearFieldForEnd()
{
	getHud().releasaeOugiWindow();
	battle_.getSkills().hideRanges();
	battle_.quakeStop();
}

void BattleOutcome::winloseEffectChange()
{
	const OutcomeLook look = getLook(battle_);
	// After a touch the first stage's end must not start the loop anew.
	notices::ignore(this, outcomeEnd);
	stage_ = Stage::looping;
	show_->playFrames(look.secondMovement, 0, look.secondFrames);
	show_->setLoopFlag(true);
}

// Needs show_, so isOutcomeShown() has to be true. The first touch during the first stage skips to
// the loop; a touch during the loop closes the outcome.
void BattleOutcome::touch()
{
	if (stage_ != Stage::looping) {
		winloseEffectChange();
		// Start and end are both the last frame, so the stars jump to their final picture.
		if (starShow_)
			starShow_->playFrames(format("anim%d", battle_.getStars()), starShow_->getEndFrame(),
			                      starShow_->getEndFrame());
		return;
	}
	stage_ = Stage::seen;
	removeOutcomeShows();
	if (isWin()) {
		// The cheering has to stop before the squads walk off, or both updates would move the same
		// units in every frame.
		battle_.unschedule({this, &BattleOutcome::updateWinMotion});
		if (!battle_.isRaid())
			setUpdateMoveForWin();
	}
	// Leaves half a second in which the squads can be seen marching off.
	battle_.scheduleOnce({&battle_, &screenBattle::changeResult}, 0.5f);
}

void BattleOutcome::removeOutcomeShows()
{
	// Some of these are empty as a matter of course: a win has no time-up show, and stars come
	// only with a won quest.
	removeShow(timeUpShow_);
	removeShow(show_);
	removeShow(starShow_);
}

void BattleOutcome::setUpdateMoveForWin()
{
	for (ZKUnit* const unit : getField().getUnits()) {
		unit->releaseRegeneEffect();
		unit->changeAction(UnitAction::walk);
		// A squad on its way out has nobody left to fight, so it lets go of its target before the
		// walk begins.
		unit->setTargetUnit(nullptr);
	}
	battle_.schedule({this, &BattleOutcome::updateMoveForWin}, screenBattle::frameSeconds);
}

void BattleOutcome::updateMoveForWin()
{
	getField().frameUpdateMoveForWin();
}

void BattleOutcome::step()
{
	stepFrames({timeUpShow_, show_, starShow_});
}

void BattleOutcome::updateView()
{
	stepViews({timeUpShow_, show_, starShow_});
}
