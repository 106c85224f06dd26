/*
 * Leads from the first look at the field to the fight as a chain of scheduled callbacks on the
 * controller. start() scrolls the field, endScroll() prepares the start show, and
 * updateFrameMove() runs the march until squads and show are done. From there a guild war collects
 * points with flying orbs, a raid brings in its boss and then the show, and other battles go
 * straight on. The branches meet in startFighting(), and phase_ tells others how far the opening
 * has come.
 */
#include "Classes/battle/Scene/BattleOpening.h"

#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Result/KassenResult.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Shows/BattleShow.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Random.h"
#include "engine/scene/Action.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"

namespace {

// start() adds this shift on every map; endScroll() takes it back on tall maps only.
constexpr Point scroll{0, battleDataController::tallMapShift};
constexpr int startShowFrames = 68;
/// Twice what the march takes; only a broken route needs longer, and the battle doesn't wait for that.
constexpr int mostMarchSteps = 130;

} // namespace

BattleOpening::~BattleOpening() = default;

void BattleOpening::start()
{
	// endScroll comes after 2.6 seconds: 1.5 of waiting, 1 of scrolling and 0.1 of rest.
	getField().runAction(
	    sequence(wait(1.5f), easeIn(moveBy(1, scroll), 3), wait(0.1f), call({this, &BattleOpening::endScroll})));
}

void BattleOpening::endScroll()
{
	const BattleType type = battle_.getBattleType();
	const char* const movement = isGuildWar(type)             ? "anim_sokko"
	                             : type == BattleType::castle ? "anim_castle"
	                                                          : "anim_quest";
	// A raid's show is built here too, but updateFrameMove leaves it alone; viewRaidStart steps it
	// after the boss has entered.
	startShow_ = BattleShow::create("7_battle_start_anim", movement, startShowFrames);
	startShow_->setVisible(false);
	battle_.addChild(startShow_, depth::start);
	if (!battle_.isRaid())
		playStartCry();

	phase_ = Phase::marchIn;
	battle_.schedule({this, &BattleOpening::updateFrameMove}, screenBattle::frameSeconds);
	// This scroll back takes 2 seconds and runs alongside the march, which doesn't wait for it.
	if (getField().isTallMap())
		getField().runAction(moveBy(2, -scroll));
}

void BattleOpening::playStartCry() const
{
	static constexpr SoundID voices[] = {3, 4, 82, 83};
	SoundManager::sharedInstance()->playVOICE(voices[Random::get().nextBelow(int(std::size(voices)))]);
	SoundManager::sharedInstance()->playJINGLEforSE(jingle::toArms);
}

bool BattleOpening::stepStartShow()
{
	if (startShow_) {
		stepFrames({startShow_});
		stepViews({startShow_});
		if (startShow_->isChangedAnimation())
			removeShow(startShow_);
	}
	return !startShow_;
}

void BattleOpening::updateFrameMove()
{
	// While the guide holds, neither the march nor the show advances, and the frame doesn't count
	// towards mostMarchSteps.
	if (battle_.getGuide().isHolding())
		return;
	// The counter rises only in frames where the squads are still on their way; the 131st such
	// frame passes for an arrival.
	const bool haveArrived = getField().frameUpdateMove() || ++marchSteps_ > mostMarchSteps;
	// Evaluated even before the squads have arrived, so that the show plays during the march and
	// not after it.
	const bool isShowOver = battle_.isRaid() || stepStartShow(); // a raid's comes after the boss
	if (!haveArrived || !isShowOver)
		return;

	battle_.unschedule({this, &BattleOpening::updateFrameMove});
	battle_.showHud();
	if (isGuildWar(battle_.getBattleType())) {
		phase_ = Phase::startPoints;
		battle_.scheduleOnce({this, &BattleOpening::startAddPointGameStart}, 0.01f);
	} else if (battle_.isRaid()) {
		// phase_ stays marchIn during the boss's entrance and the show that follows; startFighting
		// changes it.
		battle_.getRaidEntrance().enter({this, &BattleOpening::startRaidShow});
	} else {
		startFighting();
	}
}

void BattleOpening::startAddPointGameStart()
{
	constexpr Point pointsPanel{70, 800};
	const fieldImage::Units& units = getField().getUnits();
	// The orbs leave 0.3 seconds apart and fly for 0.2, so those of three squads arrive after 0.2,
	// 0.5 and 0.8 seconds.
	for (float delay = 0; ZKUnit* const unit : units) {
		const Ref<BattleShow> orb = BattleShow::create("points_dama", "ougidama", 31);
		orb->setLoopFlag(true);
		orb->play();
		// The orb becomes a child of the controller, not of the field, so the field's own offset
		// has to be added.
		orb->setPosition(unit->getPosition() + getField().getPosition());
		// The last orb ends the whole step instead of adding its squad, because the end shows the
		// complete number anyway.
		const Ref<Action> arrival = unit == units.back()
		                                ? call({this, &BattleOpening::endAddPointGameStart})
		                                : callWith({this, &BattleOpening::endAddPointGameStartOne}, unit);
		orb->runAction(sequence(wait(delay), moveBy(0.1f, {0, 50}), engine::moveTo(0.1f, pointsPanel), arrival));
		battle_.addChild(orb, depth::startOrb);
		startOrbs_.push_back(orb);
		delay += 0.3f;
	}
	// Without squads no orb would arrive to end the step, and the fight would never begin.
	if (units.empty())
		endAddPointGameStart();
}

void BattleOpening::endAddPointGameStartOne(Object* object)
{
	const ZKUnit* const unit = as<ZKUnit>(object);
	startPower_ = sum(startPower_, unit->getCardPower());
	getHud().updatePointNum(KassenResult::getPoint_DamageNoTokkouOne(startPower_, unit->getHP(), unit->getMaxHP()));
	getHud().setVisiblePoint(true);
}

void BattleOpening::endAddPointGameStart()
{
	// A touch can come before the orbs have been made; left scheduled, they would still fly and
	// start the fight a second time.
	battle_.unschedule({this, &BattleOpening::startAddPointGameStart});
	for (Ref<BattleShow>& orb : startOrbs_)
		removeShow(orb);
	startOrbs_.clear();
	startPower_ = 0;
	// Replaces the running number, which lacks the last squad and, after a touch, perhaps more.
	getHud().updatePointNum(KassenResult::getPoint_DamageNoTokkouUpdate());
	getHud().setVisiblePoint(true);
	startFighting();
}

// --- a raid ----------------------------------------------------------------------------------------------------------

void BattleOpening::startRaidShow()
{
	playStartCry();
	battle_.schedule({this, &BattleOpening::viewRaidStart}, screenBattle::frameSeconds);
}

void BattleOpening::viewRaidStart()
{
	if (!stepStartShow())
		return;
	battle_.unschedule({this, &BattleOpening::viewRaidStart});
	startFighting();
}

void BattleOpening::startFighting()
{
	phase_ = Phase::fighting;
	battle_.startFighting();
}
