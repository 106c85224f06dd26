// Victory and defeat: who has won, and how that is shown until the player touches the screen.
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

// Just a lost quest that isn't endless uses the other armature. A lost endless guild war, for
// example, shows anim7 for 112 frames and then loops anim10 for 105.
OutcomeLook getLook(bool hasWon, BattleType type, bool isEndless)
{
	if (hasWon)
		return type == BattleType::quest ? OutcomeLook{"7_result_win", "anim1", 125, "anim2", 105}
		                                 : OutcomeLook{"7_result_win", "anim3", 125, "anim4", 105};
	if (type != BattleType::quest)
		return {"7_result_win", "anim7", 112, isEndless ? "anim10" : "anim8", 105};
	return isEndless ? OutcomeLook{"7_result_win", "anim9", 112, "anim10", 105}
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

// areAllEnemiesDefeated_ stays true once set, even if a later call finds no victory. An endless
// battle can't be won, not even with no enemies left.
bool screenBattle::checkWin()
{
	const bool hasWon = enemyCount_ == 0 && !isEndless_;
	areAllEnemiesDefeated_ |= hasWon;
	return hasWon;
}

// Settles the outcome once; later calls return at the top. Whatever isn't a victory counts as a
// defeat, so it may be called only when the battle is really over.
void screenBattle::checkWinOrLose()
{
	if (outcome_ != Outcome::open)
		return;
	const castleUnit* const castle = field_->getCastleUnit();
	// In a castle battle the castle's fall decides and the number of enemies plays no part.
	// Without a castle unit such a battle is lost.
	const bool hasWon = type_ == BattleType::castle ? castle && castle->isDie() && !isEndless_ : checkWin();
	outcome_ = hasWon ? Outcome::won : Outcome::lost;
	hud_->updateInfoOugiButton(); // nobody fires a skill any more

	if (hasWon && isRaid()) {
		// It leaves first, at the end of its fall. One that has come without HP never falls.
		constexpr float longestFall = 10;
		// A fallback: after ten seconds the boss is sent off even if no fall has done it.
		scheduleOnce({this, &screenBattle::setRaidReturnForWin}, longestFall);
	} else if (hasWon) {
		winFunction();
	} else if (isTimeUp()) {
		timeupeffect();
	} else if (areAllUnitsDead_) {
		// Leaves a second between the last unit's death and the defeat.
		scheduleOnce({this, &screenBattle::breakthrough}, 1);
	} else {
		breakthrough();
	}
}

// --- victory ---------------------------------------------------------------------------------------------------------

void screenBattle::winFunction()
{
	// The flag lets the victory start once, though both checkWinOrLose and a raid boss's leaving
	// lead here.
	if (isEndless_ || std::exchange(hasWinStarted_, true))
		return;
	// The cheer begins at 0.1 seconds, well before the show covers the field.
	scheduleOnce({this, &screenBattle::setWinMotion}, 0.1f);
	scheduleOnce({this, &screenBattle::actionWaveClear}, type_ == BattleType::castle ? 1.5f : 1);
}

void screenBattle::setWinMotion()
{
	// Ends the pose of a skill's user first; a stop that came later could set that unit back to
	// waiting amid the cheer.
	skillEffectMotionStop();
	schedule({this, &screenBattle::updateWinMotion}, frameSeconds);
	SoundManager::sharedInstance()->playSE(se::cheer);
}

void screenBattle::updateWinMotion()
{
	for (ZKUnit* const unit : field_->getUnits())
		unit->updateFrameWin();
}

void screenBattle::actionWaveClear()
{
	battlewin();
	SoundManager::sharedInstance()->playBGM(bgm::warResult);
}

void screenBattle::battlewin()
{
	showOutcome();
	if (type_ == BattleType::quest) {
		// The number of stars picks the animation and indexes starFrames, so it must lie between 0
		// and 3. Two stars play anim2 for 111 frames.
		starShow_ = BattleShow::create("7_1_8_1_star_anim", format("anim%d", getStars()), starFrames[getStars()]);
		starShow_->setNotErase(true);
		addChild(starShow_, depth::stars);
	}
	SoundManager::sharedInstance()->playVOICE(victoryVoices[Random::get().nextBelow(int(std::size(victoryVoices)))]);
}

// --- defeat ----------------------------------------------------------------------------------------------------------

void screenBattle::timeupeffect()
{
	SoundManager::sharedInstance()->playBGM(type_ == BattleType::quest ? bgm::questResult : bgm::warResult);
	// The defeat goes on only when this show tells its end, so breakthrough isn't called directly
	// here.
	notices::observe(timeUpEnd, {this, &screenBattle::breakthrough});
	timeUpShow_ = BattleShow::create("7_1_8_1_timeup_anim", "anim1", 49);
	timeUpShow_->setFinishEventName(timeUpEnd);
	addChild(timeUpShow_, depth::outcome);
	clearFieldForEnd();
}

void screenBattle::breakthrough()
{
	// Also reached without a time-up show, straight from checkWinOrLose or after its delay.
	notices::ignore(this, timeUpEnd);
	// A battle that is neither a quest nor one with points has no show for defeat and goes right
	// to the result.
	if (type_ != BattleType::quest && !hasPoints(type_))
		return changeResult();

	showOutcome();
	const bool isRetreat = type_ == BattleType::quest && !isEndless_;
	SoundManager::sharedInstance()->playBGM(isRetreat ? bgm::questResult : bgm::warResult);
	if (!isRetreat)
		return;
	// Asked in the same order as in checkWinOrLose: time first, then the dead units. What remains
	// is an attack on the headquarters.
	const char* const reason = isTimeUp() ? "時間切れのため、一時撤退\n今こそ軍略を練り直す時！"
	                           : areAllUnitsDead_ ? "部隊全滅のため、一時撤退！\n今こそ軍略を練り直す時！"
	                                              : "本陣を攻撃されたため、一時撤退！\n今こそ軍略を練り直す時！";
	outcomeShow_->setBone("txt_dummy", createWords("一時撤退"));
	outcomeShow_->setBone("txt_dummy2", createWords(reason, 28));
}

// --- both ------------------------------------------------------------------------------------------------------------

void screenBattle::showOutcome()
{
	const OutcomeLook look = getLook(isWin(), type_, isEndless_);
	notices::observe(outcomeEnd, {this, &screenBattle::winloseEffectChange});
	outcomeShow_ = BattleShow::create(look.armature, look.firstMovement, look.firstFrames);
	outcomeShow_->setFinishEventName(outcomeEnd);
	if (const ZKUnit* const leader = getLeader())
		outcomeShow_->setBone("chara1", Sprite::create(FileResource::getCardLWithoutBG(leader->getEventGraID())));
	if (hasPoints(type_))
		showPointsInOutcome();
	addChild(outcomeShow_, depth::outcome);
	clearFieldForEnd();
	hasPresentationStarted_ = true;
}

void screenBattle::showPointsInOutcome()
{
	const bool isWar = isGuildWar(type_);
	// In a guild war the HUD and the show give two different sums: getPoint_DamageNoTokkou goes to
	// the HUD and getPoint_Damage into the words. In a castle battle both show the same.
	const int shown = isWar ? KassenResult::getPoint_DamageNoTokkou() : CastleResult::getPoint_Damage();
	LOG_INFO("testpoint=%d", shown);
	hud_->updatePointNum(shown);
	const std::string points = comController::addComma(isWar ? KassenResult::getPoint_Damage() : shown);
	outcomeShow_->setBone("txt_dummy", createWords(isWar ? format("基本得点 %s", points.c_str())
	                                                     : format("攻城得点 %s", points.c_str())));
}

void screenBattle::clearFieldForEnd()
{
	hud_->releasaeOugiWindow();
	hideRanges();
	quakeStop();
}

// Comes either from the first stage's end or from a touch that skips it. The notice is dropped so
// that the looping stage can't set off the change again.
void screenBattle::winloseEffectChange()
{
	const OutcomeLook look = getLook(isWin(), type_, isEndless_);
	notices::ignore(this, outcomeEnd);
	isSecondStage_ = true;
	outcomeShow_->playFrames(look.secondMovement, 0, look.secondFrames);
	outcomeShow_->setLoopFlag(true);
}

void screenBattle::winloseEffectSkip()
{
	winloseEffectChange();
	// First and last frame are the same, so the stars jump to their finished picture and stay
	// there.
	if (starShow_)
		starShow_->playFrames(format("anim%d", getStars()), starShow_->getEndFrame(), starShow_->getEndFrame());
}

// The first touch during the first stage just skips to the second; a touch in the second stage
// closes the shows and leads to the result half a second later, during which the winners walk off.
void screenBattle::touchOutcome()
{
	if (!isSecondStage_)
		return winloseEffectSkip();
	isResultTouched_ = true;
	removeOutcomeShows();
	if (isWin()) {
		unschedule({this, &screenBattle::updateWinMotion});
		// After a raid the units don't march off; there it was the boss that left.
		if (!isRaid())
			setUpdateMoveForWin();
	}
	scheduleOnce({this, &screenBattle::changeResult}, 0.5f);
}

void screenBattle::removeOutcomeShows()
{
	// The time-up show was never taken away when the outcome came over it, so it is cleared here
	// too.
	removeShow(timeUpShow_);
	removeShow(outcomeShow_);
	removeShow(starShow_);
}

// The units let go of their targets and healing effects before the march, and updateMoveForWin
// then moves them every frame.
void screenBattle::setUpdateMoveForWin()
{
	isMarchingOff_ = true;
	for (ZKUnit* const unit : field_->getUnits()) {
		unit->releaseRegeneEffect();
		unit->changeAction(UnitAction::walk);
		unit->setTargetUnit(nullptr);
	}
	schedule({this, &screenBattle::updateMoveForWin}, frameSeconds);
}

void screenBattle::updateMoveForWin()
{
	field_->frameUpdateMoveForWin();
}
