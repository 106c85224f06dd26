/*
 * Holds the skill points and the player's selection, and carries a special skill from the touch on
 * a unit to its end. Touches on squads or panels fill selected_ and draw the skill's range;
 * actionStartSkillInstruct then checks the price, plays the cut-in, pays, and hands the targets to
 * the skill. From there the active manager's play flag marks a running skill until actionEndSkill
 * lowers it and puts the view back. Passive skills share the last part of that way, unless they
 * end inside a special skill. createShade has to come before the first skill, because the shade is
 * shown and hidden without a null check.
 */
#include "Classes/battle/Scene/SkillStage.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Hud/battleUI_CharaManager2.h"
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
#include "engine/base/Notices.h"

namespace {

constexpr const char* specialSkillEnd = "SPECIAL_SKILL_END";
constexpr int attackRangeTag = 102, skillRangeTag = 103;

constexpr Rect panelRow{0, 0, 640, 130};

// Panels are counted from 1 and stand 105 apart with a width of 104, so neighbours never overlap.
// Number 1 begins at x 5 and number 6 at 530, ending at 634, still inside panelRow.
Rect getPanelRect(int number)
{
	return {float(5 + 105 * (number - 1)), 0, 104, 130};
}

} // namespace

SkillStage::~SkillStage() = default;

// Hidden from the start; it shows from the paid cut-in until actionEndSkill.
void SkillStage::createShade()
{
	shade_ = battle_.addFieldShade(depth::skillShade);
	shade_->setVisible(false);
}

// --- points ----------------------------------------------------------------------------------------------------------

void SkillStage::setFirstPoints(int points)
{
	// A small number is taken as whole points and turned into hundredths: 30 becomes 3000.
	// Anything above 100 is taken to be in hundredths already, so 500 stays 500 and the gauge
	// shows 5.
	points_ = points <= 100 ? scale(points, skillPointUnit, 1) : points;
}

void SkillStage::addSkillNum(int amount)
{
	// Only the upper end is held here: with 9950 points and a most of 10000, adding 100 gives
	// 10000.
	points_ = std::min(mostPoints_, sum(points_, amount));
	updateSkillNum();
	getHud().updateInfoOugiButton();
}

void SkillStage::addSkillNumMax(int amount)
{
	mostPoints_ = sum(mostPoints_, amount);
	getHud().updateSkillNumMax();
}

void SkillStage::updateSkillNum()
{
	// Whole division drops the rest, so 299 hundredths show as 2. canUseSkill divides in the same
	// way, so what the gauge shows is what can be spent.
	getHud().updateSkillNum(points_ / skillPointUnit);
}

// A null unit gives null, so callers may pass selected_ without asking first whether anyone is
// selected.
SpecialSkillOne* SkillStage::getActiveSkillOne(const ZKUnitBase* unit) const
{
	return unit ? getField().getActiveManager()->getSpecialSkillOneForNum(unit->getActiveID()) : nullptr;
}

std::vector<PassiveUnitOne*> SkillStage::getPassiveSkillOne(const ZKUnitBase* unit) const
{
	std::vector<PassiveUnitOne*> passives;
	// The test of the unit sits in the loop's condition, so a null unit yields an empty list.
	for (int slot = 0; unit && slot < ZKUnitBase::passiveSlots; ++slot)
		if (PassiveUnitOne* const passive =
		        getField().getPassiveManager()->getPassiveSkillOneForNum(unit->getPassiveID(slot)))
			passives.push_back(passive);
	return passives;
}

bool SkillStage::canUseSkill(const ZKUnitBase* unit) const
{
	// A skill that isn't null proves that the unit isn't null either, so the test of the skill
	// must stay ahead of unit->isDie().
	const SpecialSkillOne* const skill = getActiveSkillOne(unit);
	return !battle_.isEndRequested() && skill && !unit->isDie() && skill->isPlaySkill() &&
	       skill->isPlaySkillToBattleType() && points_ / skillPointUnit >= skill->getUseGauge();
}

// --- touches ---------------------------------------------------------------------------------------------------------

bool SkillStage::touchUnits(Point point)
{
	for (ZKUnit* const unit : getField().getUnits()) {
		// The field's shift is taken off to compare with a point on the screen. The box reaches 85
		// to the left of the unit but 45 to the right, and 32 up and down: a unit at x 300 answers
		// from 215 to 345.
		const Rect squad{unit->getPositionX() - 85, unit->getPositionY() - getField().getShift() - 32, 130, 64};
		if (unit->isDie() || !squad.contains(point))
			continue;
		// A second touch on the selected squad takes the selection back.
		if (unit == selected_) {
			dropSelection();
			battle_.getGuide().guideBackToPanel();
		} else {
			// Set before charaTapEx, which may refuse, for instance for a unit without a special
			// skill. The unit is then still selected, but isSelectionOpen_ is not raised.
			selected_ = unit;
			charaTapEx(unit->getUnitNumber());
			showSelection();
		}
		return true;
	}
	return false;
}

// A touch outside the row lowers isSelectionOpen_ at once, matches no panel, and so falls through
// to the full reset at the end. A touch on a dead unit's panel changes nothing, whatever is
// selected.
void SkillStage::touchPanels(Point point)
{
	if (isSelectionOpen_ && !panelRow.contains(point))
		dropSelection();
	for (ZKUnit* const unit : getField().getUnits()) {
		if (!getPanelRect(getPanelNumber(*unit)).contains(point))
			continue;
		if (unit->isDie())
			return;
		selected_ = unit;
		isSelectionOpen_ = true;
		showSelection();
	}
	// Still raised after a hit on a panel, or when the touch fell into the row between panels
	// while a selection was open. Both keep the selection.
	if (isSelectionOpen_)
		return;
	battle_.getGuide().guideBackToPanel();
	dropSelection();
	removeSkillAppear();
}

// The helper has the last place whatever its unit number is; the others sit by their number.
int SkillStage::getPanelNumber(const ZKUnit& unit)
{
	return unit.getIsHelper() ? battleUI_CharaManager2::placeCount : unit.getUnitNumber();
}

// --- the selection ---------------------------------------------------------------------------------------------------

ZKUnitBase* SkillStage::getSkillUseUnit() const
{
	return selected_;
}

// Does nothing while a skill plays or a selection is open. A number that belongs to a dead unit,
// or to one without a special skill, leaves the old selection as it was.
void SkillStage::charaTapEx(int unitNumber)
{
	if (battle_.isEndRequested() || isPlaying_ || isSelectionOpen_)
		return;
	for (ZKUnit* const unit : getField().getUnits())
		if (unit->getUnitNumber() == unitNumber && !unit->isDie() && getActiveSkillOne(unit)) {
			selected_ = unit;
			isSelectionOpen_ = true;
			return;
		}
}

void SkillStage::showSelection()
{
	battle_.selectSkill();
	setSkillRange(selected_);
	battle_.getGuide().guideToButton();
}

// posing_ is left alone here, so the user of a skill can still be brought out of its pose after
// the selection is gone.
void SkillStage::dropSelection()
{
	selected_ = nullptr;
	isSelectionOpen_ = false;
	hideRanges();
	getHud().releasaeOugiWindow();
}

void SkillStage::setSkillRange(ZKUnitBase* unit)
{
	constexpr Size picture{384, 258};
	// The old range goes first, even when the new unit has no skill, so there is at most one on
	// the screen.
	unviewSkillRange();
	const SpecialSkillOne* const skill = getActiveSkillOne(unit);
	if (!skill)
		return;
	const Ref<Sprite> range = createBattleSprite("6_img_range_short.png",
	                                             skill->getSkillRangeViewPos(unit) - Point{0, getField().getShift()});
	// The range's side and front are measured from the middle, hence the doubling. A side of 96
	// makes 192 of the picture's 384, a scale of 0.5.
	range->setScale(float(skill->getSkillRange().side) * 2 / picture.width,
	                float(skill->getSkillRange().front) * 2 / picture.height);
	battle_.addChild(range, depth::skillRange, skillRangeTag);
}

void SkillStage::hideRanges()
{
	unviewAttackRange();
	unviewSkillRange();
}

void SkillStage::unviewAttackRange()
{
	battle_.removeChildByTag(attackRangeTag);
}

void SkillStage::unviewSkillRange()
{
	battle_.removeChildByTag(skillRangeTag);
}

// --- a special skill -------------------------------------------------------------------------------------------------

void SkillStage::actionStartSkillInstruct()
{
	// The guide hears of the press even when the skill can't be fired.
	battle_.getGuide().pressSkillButton();
	if (canUseSkill(selected_))
		actionStartSkillCutIn();
}

void SkillStage::actionStartSkillCutIn()
{
	SpecialSkillOne* const skill = getActiveSkillOne(selected_);
	// When the cut-in doesn't start, nothing has been paid or flagged yet, and the selection stays
	// for another try.
	if (!skill->playCutin(selected_))
		return;
	// The price is in whole points, so the negative unit turns a gauge of 3 into 300 hundredths
	// less.
	points_ = sum(points_, scale(skill->getUseGauge(), -skillPointUnit, 1));
	updateSkillNum();
	battle_.updateEnemyNum();
	battle_.getGuide().releaseFinger();

	isPlaying_ = true;
	getField().getActiveManager()->setPlayFlag(true);
	shade_->setVisible(true);
	posing_ = selected_;
	actionStartSkillAction();
}

void SkillStage::actionStartSkillAction()
{
	// selected_ is weak; this reference keeps the user alive until the skill has been set off.
	const Ref<ZKUnit> user = selected_.get();
	SpecialSkillOne* const skill = getActiveSkillOne(user);
	// Observed before activeSkill, so that an end told during that call is heard too.
	notices::observe(specialSkillEnd, {this, &SkillStage::actionEndSkill});
	battle_.getGuide().startSkill();

	const Units candidates = skill->checkSkillImpactUnit(user);
	Units targets;
	// Runs from back to front, so the targets reach the skill in the reverse of the order in which
	// the candidates came.
	for (auto next = candidates.rbegin(); next != candidates.rend(); ++next)
		if (ZKUnitBase* const unit = *next;
		    !unit->isDie() && skill->checkActiveEnemy(unit) && skill->checkActiveEnemyForIncite(unit)) {
			unit->setZOrder(depth::skillTarget);
			targets.push_back(unit);
		}

	// createSkill needs the final number of targets, so it waits for the loop. The user's depth is
	// set after it as well: a user that is among its own targets ends at skillUser.
	user->createSkill(int(targets.size()));
	skill->setUseSkillUnit(user);
	user->setZOrder(depth::skillUser);
	skill->activeSkill(targets, false);
}

void SkillStage::skillEffectMotion()
{
	if (posing_)
		posing_->updateFrameWin();
}

// posing_ is emptied at once, so a second call has no effect. A unit that has meanwhile left the
// victory pose keeps its new action.
void SkillStage::skillEffectMotionStop()
{
	if (ZKUnit* const user = std::exchange(posing_, nullptr); user && user->getActionType() == UnitAction::victory)
		user->changeActionAll(UnitAction::wait);
}

void SkillStage::actionEndSkill()
{
	// The cut-in and the skill's covers may both tell the end.
	if (!getField().getActiveManager()->getIsPlayFlag())
		return;
	notices::ignore(this, specialSkillEnd);
	getField().getActiveManager()->setPlayFlag(false);
	effectCutin::sharedInstance()->resetIsPlayCutinEx();
	skillEffectMotionStop();
	shade_->setVisible(false);
	getField().resetDepths();
	battle_.unselectSkill();
	endSkillPresentation();
}

void SkillStage::endSkillPresentation()
{
	isPlaying_ = false;
	battle_.quakeStop();
	// The panel needs the selected unit, so it must come before dropSelection.
	if (selected_)
		battle_.createAddPointPanel(selected_, 0);
	dropSelection();
	shareCastleParameters();
}

void SkillStage::shareCastleParameters()
{
	if (castleUnit* const castle = getField().getCastleUnit()) {
		castle->updateParameterToMainUnit();
		castle->updateParameterToSilentUnit();
	}
}

// Ends a boss's skill without touching the play flag, the shade or the player's selection. Without
// a castle unit the skill is just hidden.
void SkillStage::actionEndSkillBOSS(SpecialSkillOne* skill)
{
	skill->setVisible(false);
	if (castleUnit* const castle = getField().getCastleUnit())
		castle->removeBossAttack(skill);
	shareCastleParameters();
}

// --- passive skills --------------------------------------------------------------------------------------------------

void SkillStage::actionEndPassiveSkill()
{
	actionEndPassiveSkillNotCloseWindow();
	// One that a special skill has set off ends inside it, and the special skill goes on.
	if (getField().getActiveManager()->getIsPlayFlag())
		getHud().releasaeOugiWindow();
	else
		endSkillPresentation();
}

void SkillStage::actionEndPassiveSkillNotCloseWindow()
{
	getField().getPassiveManager()->forgetNowPassiveSkill();
	battle_.quakeStop();
	hideRanges();
	removeSkillAppear();
}

void SkillStage::createSkillAppear(Point point)
{
	// Clears a flash that is still playing, so appear_ never loses track of one left on the field.
	removeSkillAppear();
	appear_ = BattleShow::create("battle_activate", "Animation1", 29);
	appear_->setPosition(point);
	getField().addChild(appear_, depth::skillUser);
}

void SkillStage::removeSkillAppear()
{
	removeShow(appear_);
}

void SkillStage::step()
{
	stepFrames({appear_});
}

void SkillStage::updateView()
{
	stepViews({appear_});
	if (appear_ && appear_->isChangedAnimation())
		removeSkillAppear();
}
