// Skill points, and a special skill from the player's touch to its end.
#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Hud/battleUI_CharaManager2.h"
#include "Classes/battle/Hud/battleUI_DropSPHealItemMotion.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Shows/BattleShow.h"
#include "Classes/battle/Skill/PassiveManager.h"
#include "Classes/battle/Skill/SpecialManager.h"
#include "Classes/battle/Skill/effectCutin.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/TouchEffect.h"
#include "engine/base/Notices.h"

namespace {

// Observed when a special skill starts its action, and ignored again in actionEndSkill().
constexpr const char* specialSkillEnd = "SPECIAL_SKILL_END";
constexpr int touchEffectTag = 44, attackRangeTag = 102, skillRangeTag = 103;

constexpr Rect panelRow{0, 0, 640, 130};

// Panels are numbered from 1 and stand 105 apart with a width of 104, which leaves a gap of 1.
// Number 1 covers x from 5 to 109, and number 2 from 110 to 214.
Rect getPanelRect(int number)
{
	return {float(5 + 105 * (number - 1)), 0, 104, 130};
}

} // namespace

// --- skill points ----------------------------------------------------------------------------------------------------

void screenBattle::addSkillNum(int amount, bool)
{
	// Points beyond mostSkillPoints_ are lost. addSkillNumMax() raises that limit but gives no
	// points by itself.
	skillPoints_ = std::min(mostSkillPoints_, sum(skillPoints_, amount));
	updateSkillNum();
	hud_->updateInfoOugiButton();
}

void screenBattle::addSkillNumMax(int amount)
{
	mostSkillPoints_ = sum(mostSkillPoints_, amount);
	hud_->updateSkillNumMax();
}

void screenBattle::updateSkillNum()
{
	// The HUD gets the same quotient that canUseSkill() compares with a skill's gauge, so the
	// number shown tells which skills can be paid for.
	hud_->updateSkillNum(skillPoints_ / skillPointUnit);
}

SpecialSkillOne* screenBattle::getActiveSkillOne(const ZKUnitBase* unit) const
{
	return unit ? field_->getActiveManager()->getSpecialSkillOneForNum(unit->getActiveID()) : nullptr;
}

std::vector<PassiveUnitOne*> screenBattle::getPassiveSkillOne(const ZKUnitBase* unit) const
{
	// A null unit gives an empty list, and slots without a passive skill are left out, so an index
	// in the list need not be the slot number.
	std::vector<PassiveUnitOne*> passives;
	for (int slot = 0; unit && slot < ZKUnitBase::passiveSlots; ++slot)
		if (PassiveUnitOne* const passive =
		        field_->getPassiveManager()->getPassiveSkillOneForNum(unit->getPassiveID(slot)))
			passives.push_back(passive);
	return passives;
}

bool screenBattle::canUseSkill(const ZKUnitBase* unit) const
{
	const SpecialSkillOne* const skill = getActiveSkillOne(unit);
	// A skill is found only for a unit that is not null, so testing the skill first is what makes
	// the call on the unit valid.
	return !isEndRequested_ && skill && !unit->isDie() && skill->isPlaySkill() && skill->isPlaySkillToBattleType() &&
	       skillPoints_ / skillPointUnit >= skill->getUseGauge();
}

// --- touches ---------------------------------------------------------------------------------------------------------

void screenBattle::touchesBegan(Touch& touch)
{
	// The order of these tests decides who gets the touch: start points, outcome, boss intro, a
	// playing skill, and last the field itself. The first that applies takes it alone.
	if (phase_ < BattlePhase::startPoints)
		return;
	TouchEffect::show(touch.getLocation(), touchEffectTag, this);
	LOG_DEBUG("touch_f");
	if (phase_ == BattlePhase::startPoints)
		return endAddPointGameStart();
	if (isOutcomeShown())
		return touchOutcome();
	if (isMarchingOff_ || isResultTouched_)
		return;
	if (isBossIntroPlaying_)
		return touchBossIntro();
	if (field_->isEffectPause())
		return;
	if (isSkillPlaying_)
		return skipNowPassiveSkip();
	if (effectCutin::sharedInstance()->getStopForCutin())
		return;

	// Drops, units and panels are compared in this node's own coordinates, while the touch effect
	// above takes the plain location.
	const Point point = touch.getLocationIn(this);
	touchDrops(point);
	if (!isEndRequested_ && maySelect() && !touchUnits(point))
		touchPanels(point);
}

void screenBattle::touchDrops(Point point)
{
	for (battleUI_DropSPHealItemMotion* const drop : hud_->getDropItems())
		if (drop->isActive() && drop->getTouchRect().contains(point))
			return drop->setTouchFlag(true);
}

// Returns whether a living unit took the touch; touchesBegan() tries the panels only if none did.
bool screenBattle::touchUnits(Point point)
{
	for (ZKUnit* const unit : field_->getUnits()) {
		// Unit positions belong to the field, so its shift is taken off first. A unit at (200,
		// 400) with no shift is hit from x 115 to 245 and from y 368 to 432.
		const Rect squad{unit->getPositionX() - 85, unit->getPositionY() - field_->getShift() - 32, 130, 64};
		if (unit->isDie() || !squad.contains(point))
			continue;
		// A second touch on the selected unit takes the selection back, and in the tutorial the
		// finger returns to the panel.
		if (unit == selected_) {
			dropSelection();
			guideBackToPanel();
		} else {
			selected_ = unit;
			// May open the selection too, but only for a living unit with a special skill and
			// while nothing else is open. selected_ is set before it and stays set even if it
			// declines.
			charaTapEx(unit->getUnitNumber());
			showSelection();
		}
		return true;
	}
	return false;
}

void screenBattle::touchPanels(Point point)
{
	// A touch outside the row closes an open selection. No panel can match then, so the code below
	// the loop clears the rest. A touch inside the row but between two panels leaves the selection
	// as it is.
	if (isSelectionOpen_ && !panelRow.contains(point))
		dropSelection();
	for (ZKUnit* const unit : field_->getUnits()) {
		if (!getPanelRect(getPanelNumber(*unit)).contains(point))
			continue;
		// The panel of a dead unit takes the touch without changing anything; a selection that is
		// open stays open.
		if (unit->isDie())
			return;
		selected_ = unit;
		isSelectionOpen_ = true;
		showSelection();
	}
	if (isSelectionOpen_)
		return;
	guideBackToPanel();
	dropSelection();
	removeSkillAppear();
}

int screenBattle::getPanelNumber(const ZKUnit& unit)
{
	// A helper's panel has the fixed number placeCount, whatever its unit number is.
	return unit.getIsHelper() ? battleUI_CharaManager2::placeCount : unit.getUnitNumber();
}

// --- the selection ---------------------------------------------------------------------------------------------------

ZKUnitBase* screenBattle::getSkillUseUnit() const
{
	return selected_;
}

void screenBattle::charaTapEx(int unitNumber)
{
	if (isEndRequested_ || isSkillPlaying_ || isSelectionOpen_)
		return;
	for (ZKUnit* const unit : field_->getUnits())
		if (unit->getUnitNumber() == unitNumber && !unit->isDie() && getActiveSkillOne(unit)) {
			selected_ = unit;
			isSelectionOpen_ = true;
			return;
		}
}

void screenBattle::showSelection()
{
	selectSkill();
	setSkillRange(selected_);
	guideToButton();
}

void screenBattle::selectSkill()
{
	hud_->createOugiWindow();
}

void screenBattle::unselectSkill()
{
	hud_->releasaeOugiBalloonAndWindow();
}

void screenBattle::dropSelection()
{
	// The unit and the open flag are cleared together, along with the ranges and the window.
	// Whoever still needs the unit must use it before this call.
	selected_ = nullptr;
	isSelectionOpen_ = false;
	hideRanges();
	hud_->releasaeOugiWindow();
}

void screenBattle::setSkillRange(ZKUnitBase* unit)
{
	constexpr Size picture{384, 258};
	// The old picture goes first, so choosing a unit without a special skill also clears the range
	// of the one before.
	unviewSkillRange();
	const SpecialSkillOne* const skill = getActiveSkillOne(unit);
	if (!skill)
		return;
	const Ref<Sprite> range =
	    createBattleSprite("6_img_range_short.png", skill->getSkillRangeViewPos(unit) - Point{0, field_->getShift()});
	// Side and front reach out both ways from the middle, so each is doubled before it is divided
	// by the picture's size. A side of 96 gives 96 * 2 / 384, a scale of 0.5.
	range->setScale(float(skill->getSkillRange().side) * 2 / picture.width,
	                float(skill->getSkillRange().front) * 2 / picture.height);
	addChild(range, depth::skillRange, skillRangeTag);
}

void screenBattle::unviewAttackRange()
{
	removeChildByTag(attackRangeTag);
}

void screenBattle::unviewSkillRange()
{
	removeChildByTag(skillRangeTag);
}

void screenBattle::hideRanges()
{
	unviewAttackRange();
	unviewSkillRange();
}

// --- a special skill -------------------------------------------------------------------------------------------------

void screenBattle::actionStartSkillInstruct()
{
	LOG_INFO("fieldImageObj->getAdventureStartId()=%d", field_->getAdventureStartId());
	// The tutorial holds the battle until the skill is fired. The hold ends here, before it is
	// known whether canUseSkill() allows the skill.
	if (isTutorial_ && field_->getAdventureStartId() == fireSkillEvent)
		isTalkPlaying_ = false;
	actionStartSkillTouch();
}

void screenBattle::actionStartSkillTouch()
{
	if (canUseSkill(selected_))
		actionStartSkillCutIn();
}

void screenBattle::actionStartSkillCutIn()
{
	SpecialSkillOne* const skill = getActiveSkillOne(selected_);
	// If the cut-in does not start, nothing has been paid or changed yet. The cost is taken only
	// after this test.
	if (!skill->playCutin(selected_))
		return;
	skillPoints_ = sum(skillPoints_, scale(skill->getUseGauge(), -skillPointUnit, 1));
	updateSkillNum();
	updateEnemyNum();
	releaseFinger();

	// Two flags with different work: this one blocks selecting, while the manager's play flag
	// holds the field. The play flag must be set before the action starts, because
	// actionEndSkill() ignores an end told without it.
	isSkillPlaying_ = true;
	field_->getActiveManager()->setPlayFlag(true);
	skillShade_->setVisible(true);
	// Kept apart from selected_, so that skillEffectMotion() can go on animating the user even if
	// the selection is dropped.
	posing_ = selected_;
	actionStartSkillAction();
}

void screenBattle::actionStartSkillAction()
{
	// Holds the user for the whole method, even if the selection is cleared while the skill is
	// being set off.
	const Ref<ZKUnit> user = selected_.get();
	SpecialSkillOne* const skill = getActiveSkillOne(user);
	// Observed before activeSkill() runs, so an end told from within that call is heard.
	notices::observe(specialSkillEnd, {this, &screenBattle::actionEndSkill});
	if (const int event = field_->getAdventureStartId();
	    isTutorial_ && (event == selectUnitEvent || event == fireSkillEvent))
		field_->addAdventureStartId();

	// The candidates are walked from last to first, and the targets keep that reversed order. Dead
	// units and those that either check refuses are left out, so the list may be empty.
	const Units candidates = skill->checkSkillImpactUnit(user);
	Units targets;
	for (auto next = candidates.rbegin(); next != candidates.rend(); ++next)
		if (ZKUnitBase* const unit = *next;
		    !unit->isDie() && skill->checkActiveEnemy(unit) && skill->checkActiveEnemyForIncite(unit)) {
			unit->setZOrder(depth::skillTarget);
			targets.push_back(unit);
		}

	user->createSkill(int(targets.size()));
	skill->setUseSkillUnit(user);
	// Set after the loop over the targets, so a user who is also a target ends up at the user's
	// depth.
	user->setZOrder(depth::skillUser);
	skill->activeSkill(targets, false);
}

void screenBattle::skillEffectMotion()
{
	if (posing_)
		posing_->updateFrameWin();
}

void screenBattle::skillEffectMotionStop()
{
	// The pointer is cleared first, so a second call finds nobody. Only a user still in the
	// victory pose goes back to waiting; any other action it has taken up is left alone.
	if (ZKUnit* const user = std::exchange(posing_, nullptr); user && user->getActionType() == UnitAction::victory)
		user->changeActionAll(UnitAction::wait);
}

void screenBattle::actionEndSkill()
{
	// The cut-in and the skill's covers may both tell the end.
	if (!field_->getActiveManager()->getIsPlayFlag())
		return;
	notices::ignore(this, specialSkillEnd);
	// From here on a second message about the same end returns at the test above.
	field_->getActiveManager()->setPlayFlag(false);
	effectCutin::sharedInstance()->resetIsPlayCutinEx();
	skillEffectMotionStop();
	skillShade_->setVisible(false);
	field_->resetDepths();
	unselectSkill();
	endSkillPresentation();
}

// The common ending of special skills and of passive ones that ran on their own.
void screenBattle::endSkillPresentation()
{
	isSkillPlaying_ = false;
	quakeStop();
	// Needs the selected unit, so it must come before dropSelection().
	if (selected_)
		createAddPointPanel(selected_, 0);
	dropSelection();
	shareCastleParameters();
}

void screenBattle::shareCastleParameters()
{
	if (castleUnit* const castle = field_->getCastleUnit()) {
		castle->updateParameterToMainUnit();
		castle->updateParameterToSilentUnit();
	}
}

void screenBattle::actionEndSkillBOSS(SpecialSkillOne* skill)
{
	skill->setVisible(false);
	// Without a castle the skill is only hidden.
	if (castleUnit* const castle = field_->getCastleUnit())
		castle->removeBossAttack(skill);
	shareCastleParameters();
}

// --- passive skills --------------------------------------------------------------------------------------------------

void screenBattle::actionEndPassiveSkill()
{
	actionEndPassiveSkillNotCloseWindow();
	// One that a special skill has set off ends inside it, and the special skill goes on.
	if (field_->getActiveManager()->getIsPlayFlag())
		hud_->releasaeOugiWindow();
	else
		endSkillPresentation();
}

void screenBattle::actionEndPassiveSkillNotCloseWindow()
{
	field_->getPassiveManager()->forgetNowPassiveSkill();
	// The quake and the ranges end with each passive skill, even one inside a special skill, whose
	// own play flag is not touched here.
	quakeStop();
	hideRanges();
	removeSkillAppear();
}

void screenBattle::setPassiveSkipFlag(bool skips)
{
	field_->getPassiveManager()->setPassiveSkipFlag(skips, frameCount_);
}

void screenBattle::skipNowPassiveSkip()
{
	// Any other kind of cut-in is left to run its course.
	if (effectCutin::sharedInstance()->getMode() == effectCutin::Mode::passive)
		field_->getPassiveManager()->skipNowPassiveSkill();
}

void screenBattle::createSkillAppear(Point point)
{
	// At most one such show exists; a new one replaces the one before.
	removeSkillAppear();
	skillAppear_ = BattleShow::create("battle_activate", "Animation1", 29);
	skillAppear_->setPosition(point);
	field_->addChild(skillAppear_, depth::skillUser);
}

void screenBattle::removeSkillAppear()
{
	removeShow(skillAppear_);
}
