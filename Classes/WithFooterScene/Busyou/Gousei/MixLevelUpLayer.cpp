/*
 * Leads strengthening and evolution from the entrance to the result pages. `phase_` keeps the
 * place: movement ends carry it through the entrance and the fusion steps, the player's touch
 * starts the fusion, and in the counting phase the timer moves the level bar. `LevelCountUp` works
 * out the bar, while this class draws it and plays a level-up whenever a level is reached. Both
 * the natural end and a skip arrive at `endLevelUp`, which asks for the results.
 */
#include "Classes/WithFooterScene/Busyou/Gousei/MixLevelUpLayer.h"

#include "Classes/WithFooterScene/Busyou/Gousei/MixResult.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "util/comController.h"

using namespace busyou;

static float getLevelWithFraction(const CardData& card)
{
	// Level 12 with 30 of 120 points gives 12.25.
	return MixResult::getExp(card.getLvl(), card.getExp(), card.getNextLevelExp());
}

// --- the show --------------------------------------------------------------------------------------------------------

void MixLevelUpLayer::startShow(const char* startButton, const char* results)
{
	startButton_ = startButton;
	results_ = results;
	// Reads the cards before and after, so `initShow` must have run.
	initLevelUp();
	UIWidgetUtil::setButtonSelector(this, startButton_, {this, &MixLevelUpLayer::onStart});
	UIWidgetUtil::setVisible(this, startButton_, false);
	cherry_ = addArmature("6_5_9_cherry", 2);
	cherry_->play("ready");
	// The end of this movement is what sets the chain in `onStepEnd` going.
	playStep("ready", "ready");
}

// In the waiting phase nothing is awaited, so the show stands still until the player acts. While
// fusing, each end asks for the next step: a strengthening has steps 0 to 2, so step 3 returns
// false and the level bar starts.
void MixLevelUpLayer::onStepEnd()
{
	if (phase_ == Phase::ready) {
		phase_ = Phase::entering;
		UIWidgetUtil::setVisible(this, startButton_, true);
		showSkipButton(canSkipEntrance_);
		startSparkles();
		playStep("anim1", "");
	} else if (phase_ == Phase::entering) {
		phase_ = Phase::waiting;
	} else if (phase_ == Phase::fusing && !playFusionStep(++step_)) {
		startLevelUp();
	}
}

void MixLevelUpLayer::onShowTouch(TouchPhase phase)
{
	if (phase_ == Phase::counting && phase == TouchPhase::ended)
		countUp_.hurry();
	Widget* const start = getByName(startButton_);
	if (phase_ != Phase::waiting)
		return;
	// Any phase other than `began` takes the highlight away again, a cancelled touch included.
	if (start)
		start->setFocused(phase == TouchPhase::began);
	if (phase == TouchPhase::ended)
		onStart();
}

void MixLevelUpLayer::onStart()
{
	// The button is visible during the entrance already, so this may come before the waiting
	// phase. Step 0 then plays over the entrance, and its own end is the next one to count.
	phase_ = Phase::fusing;
	UIWidgetUtil::setVisible(this, startButton_, false);
	if (isGreatSuccess_)
		cherry_->play("anim1");
	playFusionStep(step_ = 0);
}

std::string MixLevelUpLayer::getSuccessMovement() const
{
	return results_ + (isGreatSuccess_ ? "_success2" : "_success1");
}

void MixLevelUpLayer::playSuccess()
{
	// A plain success leaves the main armature alone, so the result armature's end is awaited; a
	// great one waits for the main armature.
	playStep(isGreatSuccess_ ? "success2" : "", getSuccessMovement());
	// `onStart` has already played this movement. It starts again only if it has ended or another
	// has replaced it, so a running one is not cut off.
	if (isGreatSuccess_ && (cherry_->getMovement() != "anim1" || cherry_->isComplete()))
		cherry_->play("anim1");
}

void MixLevelUpLayer::skipLevelUp()
{
	UIWidgetUtil::setVisible(this, startButton_, false);
	setBar(countUp_.getLastBar());
	if (countUp_.isLevelUp()) {
		// Goes straight to the last level. The movements this starts are replaced or no longer
		// awaited, as `endLevelUp` clears the wait.
		updateLevelUpAnim(countUp_.getLastLevel());
		showLastFrame(result_, "levelup1");
	} else {
		showLastFrame(main_, "anim3");
		showLastFrame(result_, getSuccessMovement());
		if (isGreatSuccess_)
			showLastFrame(cherry_, "anim1");
	}
	endLevelUp();
}

// --- the level bar ---------------------------------------------------------------------------------------------------

void MixLevelUpLayer::initLevelUp()
{
	isGreatSuccess_ = MixResult::isGreatSuccess();
	countUp_ = {getLevelWithFraction(*before_), getLevelWithFraction(*after_)};
}

void MixLevelUpLayer::startLevelUp()
{
	phase_ = Phase::counting;
	// Shown here even if `canSkipEntrance_` kept it hidden during the entrance.
	showSkipButton(true);
}

void MixLevelUpLayer::anime_update(float seconds)
{
	MixLayerBase::anime_update(seconds);
	if (phase_ != Phase::counting)
		return;
	// One tick for each call, whatever time has passed. Filling takes nine ticks, about 0.3
	// seconds at 30 a second, and a full bar rests for six more.
	const LevelCountUp::Tick tick = countUp_.tick();
	setBar(tick.bar);
	if (tick.reachedLevel > 0)
		updateLevelUpAnim(tick.reachedLevel);
	if (tick.hasEnded)
		endLevelUp();
}

void MixLevelUpLayer::setBar(float fraction)
{
	// `initShow` hides the bar, so the first value also brings it into view.
	UIWidgetUtil::setVisible(this, "img_lv_bar", true);
	UIWidgetUtil::setBar(this, "bar_level", fraction);
}

void MixLevelUpLayer::updateLevelUpAnim(int level)
{
	playStep("levelup", "levelup1");
	// The number is made at the first level reached and keeps the old level on its left. From 12
	// to 14, "Lv.12" stays while the right side shows 13 and then 14.
	if (number_) {
		number_->play("anim2");
	} else {
		number_ = createArmature("6_5_9_lvup_number");
		if (Widget* const bar = getByName("bar_level"))
			bar->addNode(number_);
		number_->play("anim1");
		setLabel(number_, "txt_dummy1", format("Lv.%d", countUp_.getFirstLevel()), 48, white, right);
	}
	setLabel(number_, "txt_dummy2", std::to_string(level), 56, yellow, left);
}

void MixLevelUpLayer::endLevelUp()
{
	// Set first, so that the timer stops counting and cannot end the show twice.
	phase_ = Phase::done;
	setupText1();
}

// --- the results -----------------------------------------------------------------------------------------------------

Ref<Armature> MixLevelUpLayer::createChange(const char* movement, int firstBone, const std::string& before, int after)
{
	Ref<Armature> line = createArmatureLevelUpStatus(movement);
	// With `firstBone` 3, the old value goes to "txt_dummy3" and the new one to "txt_dummy4".
	setLabel(line, format("txt_dummy%d", firstBone), before, plainSize, white, right);
	setLabel(line, format("txt_dummy%d", firstBone + 1), comController::addComma(after), gainSize, yellow, left);
	return line;
}

MixLayerBase::Lines MixLevelUpLayer::makeFirstPage()
{
	Lines lines{createChange(getHeaderMovement(), 1, format("Lv.%d", before_->getLvl()), after_->getLvl())};
	// Compares whole levels: a gain within one level shows no status lines.
	if (countUp_.isLevelUp())
		makeTextStatus(lines);
	makeTextOoban(lines);
	return lines;
}

void MixLevelUpLayer::makeTextStatus(Lines& lines)
{
	lines.push_back(createChange("anim12", 3, comController::addComma(before_->getAtk()), after_->getAtk()));
	lines.push_back(createChange("anim13", 5, comController::addComma(before_->getDef()), after_->getDef()));
	lines.push_back(createChange("anim14", 7, comController::addComma(before_->getHp()), after_->getHp()));
}

MixLayerBase::Lines MixLevelUpLayer::makeTextSkill()
{
	static constexpr const char* passiveMovements[] = {"anim24", "anim25", "anim26"};
	Lines lines;
	if (const int level = before_->getActiveIDLvl(); level < after_->getActiveIDLvl()) {
		lines = {createArmatureLevelUpStatus("anim21"),
		         createChange("anim22", 10, format("Lv.%d", level), after_->getActiveIDLvl())};
		setLabel(lines.back(), "txt_ougi1", after_->getActiveSkillName(), plainSize, white, left);
	}

	// Remembers where the passive lines begin, so that their heading is added once, and only if
	// some slot has risen.
	const std::size_t activeLines = lines.size();
	for (int slot = 0; slot < CardData::passiveSlots; ++slot) {
		const int level = before_->getPassiveIDLvl(slot);
		if (before_->getPassiveID(slot) <= 1 || level >= after_->getPassiveIDLvl(slot))
			continue;
		if (lines.size() == activeLines)
			lines.push_back(createArmatureLevelUpStatus("anim23"));
		// Slots 0, 1 and 2 use the bone pairs 12 and 13, 14 and 15, 16 and 17. A further slot
		// would need its own entry in `passiveMovements`.
		lines.push_back(
		    createChange(passiveMovements[slot], 12 + 2 * slot, format("Lv.%d", level), after_->getPassiveIDLvl(slot)));
		setLabel(lines.back(), format("txt_skill%d", slot + 1), after_->getPassiveSkillName(slot), plainSize, white,
		         left);
	}
	return lines;
}
