// A special skill from its record to its end. Its targets: SpecialSkillTargets.cpp; its amounts:
// SpecialSkillAmounts.cpp.
#include "Classes/battle/Skill/SpecialSkillOne.h"

#include "Classes/battle/Skill/SpecialManager.h"
#include "Classes/battle/Skill/effectCutin.h"
#include "Classes/battle/Skill/unitEffect_FieldCover.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Notices.h"
#include "util/comController.h"

namespace {

// The two covers number their pieces from 0 alike, and separate names keep their events apart.
constexpr const char *mainPieceEvent = "FIELD_EFFECT", *sameTimePieceEvent = "SAME_EFFECT";
constexpr int leastSpreadFrames = 10;

bool hasPieces(const unitEffect_FieldCover* cover)
{
	return cover && cover->getPieceCount() > 0;
}

bool isPlaying(const unitEffect_FieldCover* cover)
{
	// A cover without pieces doesn't count as playing, since no piece could ever report its end.
	return hasPieces(cover) && !cover->isFinish();
}

void release(Ref<unitEffect_FieldCover>& cover)
{
	if (cover)
		std::exchange(cover, nullptr)->setViewStop();
}

} // namespace

Ref<SpecialSkillOne> SpecialSkillOne::create(Dictionary* record, int level)
{
	const Ref<SpecialSkillOne> skill(new SpecialSkillOne);
	return skill->initWithParam(record, level) ? skill : nullptr;
}

SpecialSkillOne::SpecialSkillOne() = default;
SpecialSkillOne::~SpecialSkillOne() = default;

bool SpecialSkillOne::initWithParam(Dictionary* record, int level)
{
	if (!record)
		return false;
	const auto read = [&](const char* key) { return comController::getDictParamInt(record, key); };
	const auto readText = [&](const char* key) { return comController::getDictParamString(record, key).value_or(" "); };
	level_ = level;
	id_ = read("ID");
	effectID_ = read("use_effect_id");
	useGauge_ = read("use_gauge");
	usesLeft_ = read("use_skill_num");
	impactRange_ = read("impact_range");
	name_ = readText("name");
	description_ = readText("description");
	if (const Array* const times = record->get<Array>("impact_time"))
		impactCountdown_ = impactTime_ = float(doubleOf(times->getFirst()));
	// A record with none of the three keys leaves the skill usable everywhere.
	if (record->has("is_play_quest") || record->has("is_play_sokko") || record->has("is_play_castle")) {
		inQuests_ = read("is_play_quest") != 0;
		inGuildWars_ = read("is_play_sokko") != 0;
		inCastles_ = read("is_play_castle") != 0;
	}

	for (int i = 0; i < slotCount; ++i) {
		const auto readSlot = [&](const char* key) {
			return comController::getArrayParamInt(record->get<Array>(key), i);
		};
		Slot& slot = slots_[std::size_t(i)];
		slot.skillType = readSlot("skill_type");
		// For types 5 and 6 the skill type alone settles the kind, and the record's change_param
		// isn't read.
		slot.kind = slot.skillType == Slot::damagesByShare ? SkillParamKind::skillDamage
		            : slot.skillType == Slot::pushes       ? SkillParamKind::pushUp
		                                                   : SkillParamKind(readSlot("change_param"));
		slot.value = readSlot("impact_value");
		slot.valuePerLevel = readSlot("impact_level_value");
		slot.type = readSlot("impact_type");
		slot.targetLimit = readSlot("target_limit");
		slot.enemyLimit = readSlot("enemy_limit_type");
		// Misses count the first number down, and the second restores it.
		slot.hitCount = slot.fullHitCount = readSlot("impact_num");
		preloadRegeneration(slot);
	}

	const UnitEffectRecord effect(effectID_);
	effect.preload();
	range_ = {effect.rangeFront, effect.rangeSide, effect.rangeBack};
	// An effect without any range of its own falls back on the one for the rule of choice.
	if (range_.front == 0 && range_.side == 0 && range_.back == 0)
		range_ = getDefaultRange(impactRange_);
	return true;
}

void SpecialSkillOne::dealloc()
{
	// The observers go first, so that no piece can call back while its cover is being taken down.
	notices::ignoreAll(this);
	releaseFieldConverEffect();
	releaseSameEffect();
	release(nextCover_);
	targets_.reset();
}

bool SpecialSkillOne::isPlaySkillToBattleType() const
{
	const BattleType type = screenBattle::sharedInstance()->getBattleType();
	if (isGuildWar(type))
		return inGuildWars_;
	if (type == BattleType::castle)
		return inCastles_;
	// Battles other than quests, castles and guild wars always allow the skill.
	return type != BattleType::quest || inQuests_;
}

// --- firing ----------------------------------------------------------------------------------------------------------

bool SpecialSkillOne::playCutin(ZKUnitBase* user)
{
	// The flag is tested first, so the cut-in isn't even asked to play while another special skill
	// is shown.
	return !screenBattle::sharedInstance()->getFieldImage()->getActiveManager()->getIsPlayFlag() &&
	       !effectCutin::sharedInstance()->playCutinStopped(user->getUnitDic(), effectCutin::Mode::special);
}

void SpecialSkillOne::createSkillEffect(int targets)
{
	// Clears what an earlier use left behind, so that its pieces can't land hits for the new one.
	notices::ignoreAll(this);
	releaseFieldConverEffect();
	releaseSameEffect();
	release(nextCover_);

	mainCover_ = unitEffect_FieldCover::create(effectID_, targets);
	// The next effect is just built here. Its view starts in updateFrame, once the targets are
	// known.
	if (const int next = mainCover_->getNextEffectID()) {
		nextCover_ = unitEffect_FieldCover::create(next, targets);
		impactCountdown_ = impactTime_;
	}
	// Exactly one cover carries the hits: the same-time one if the effect names it, else the main
	// one.
	mainCoverHits_ = mainCover_->getSameEffectID() == 0;
	if (!mainCoverHits_) {
		sameTimeCover_ = unitEffect_FieldCover::create(mainCover_->getSameEffectID(), targets);
		staggerSameTimeCover();
	}
	setVisible(false);
}

void SpecialSkillOne::staggerSameTimeCover()
{
	const UnitEffectRecord& main = mainCover_->getParam();
	// With damage on frame 20 and the last frame at 50, the hits get 30 frames to spread over.
	// With the last at 25 that would be 5, and is raised to 10.
	sameTimeCover_->shuffleWaitFrameOne(main.damageFrame,
	                                    std::max(sum(main.lastFrame, negate(main.damageFrame)), leastSpreadFrames));
}

void SpecialSkillOne::activeSkill(const Units& targets, bool isBoss)
{
	// The covers may have been built ahead through createSkillEffect, and are then used as they
	// are.
	if (!mainCover_)
		createSkillEffect(int(targets.size()));
	screenBattle* const battle = screenBattle::sharedInstance();
	setVisible(true);
	hasHitCastle_ = false;
	usesLeft_ = sum(usesLeft_, -1);
	targets_ = targets;
	isBoss_ = isBoss;
	// Becomes part of the event names of a boss's pieces, so it has to be set before they are
	// observed.
	bossFrame_ = battle->getFrameCount();

	if (!isBoss) {
		const ZKUnitBase* const user = battle->getSkillUseUnit();
		if (user)
			battle->createSkillAppear(user->getPosition());
		logUse(user, "active_id", id_);
	}
	activeSkillPost();
}

void SpecialSkillOne::activeSkillPost()
{
	// A copy stays whole even if targets_ is reset while the calls below run.
	const Units targets = *targets_;
	// The skill now ends with its pieces. endWithoutShow turns this round when there are none.
	effectCutin::sharedInstance()->setEndPriority(false);
	mainCover_->setViewStart();
	mainCover_->setChangeParamValue(changeTargets());
	mainCover_->setPositionStart(targets);

	// Settled before the release below: a skill that loses its same-time cover there still plays
	// out its main pieces, if it has some.
	const bool endsAtOnce = targets.empty() && !sameTimeCover_;
	if (targets.empty() && hasPieces(sameTimeCover_)) {
		LOG_DEBUG("sameeffect %p, sameeffect->fieldCovers %p", static_cast<void*>(sameTimeCover_),
		          static_cast<void*>(sameTimeCover_->getPiece(0)));
		releaseSameEffect();
	}
	observePieces(*mainCover_, mainPieceEvent,
	              isBoss_ ? &SpecialSkillOne::actionSkillFieldEffectBOSS : &SpecialSkillOne::actionSkillFieldEffect);
	if (sameTimeCover_) {
		sameTimeCover_->setViewStart();
		sameTimeCover_->setPositionStart(targets);
		staggerSameTimeCover();
		sameTimeCover_->shufflePosFrameOne();
		observePieces(*sameTimeCover_, sameTimePieceEvent,
		              isBoss_ ? &SpecialSkillOne::actionSkillDamageEffectBOSS
		                      : &SpecialSkillOne::actionSkillDamageEffect);
	}
	// Without pieces no event would ever arrive, so the end has to be brought about here.
	if (endsAtOnce || (!hasPieces(mainCover_) && !hasPieces(sameTimeCover_)))
		endWithoutShow();
}

std::vector<int> SpecialSkillOne::changeTargets()
{
	const SkillParamKind kind = slots_.front().kind;
	// The kind of slot 0 decides for both slots. Healing and damage wait for the pieces, and with
	// a same-time cover everything does; hit() then does the work.
	const bool changesNow = !sameTimeCover_ && kind != SkillParamKind::healing && kind != SkillParamKind::damage;
	std::vector<int> changes;
	for (const Units targets = *targets_; ZKUnitBase * target : targets) {
		// One entry for each target, in the order of the targets, with 0 where nothing moved. Slot
		// 1 changes values too, but its difference isn't reported.
		changes.push_back(changesNow && checkActiveEnemy(target, 0) ? changeParametor(target, 0) : 0);
		if (changesNow && checkActiveEnemy(target, 1))
			changeParametor(target, 1);
	}
	return changes;
}

void SpecialSkillOne::endWithoutShow()
{
	if (!isBoss_)
		return effectCutin::sharedInstance()->setEndPriority(true);
	// Nobody steps a boss's attack after its end.
	releaseFieldConverEffect();
	endForBoss();
}

void SpecialSkillOne::endForPlayer()
{
	// Pieces still under way must not end the skill a second time, so they are silenced before the
	// notice goes out.
	notices::ignoreAll(this);
	notices::post("SPECIAL_SKILL_END");
}

void SpecialSkillOne::endForBoss()
{
	// The battle may let go of this skill in the call below, so it holds itself until the end.
	const Ref<SpecialSkillOne> alive(this);
	notices::ignoreAll(this);
	release(nextCover_);
	screenBattle::sharedInstance()->actionEndSkillBOSS(this);
}

void SpecialSkillOne::releaseFieldConverEffect()
{
	release(mainCover_);
}

void SpecialSkillOne::releaseSameEffect()
{
	release(sameTimeCover_);
}

// --- hits, as the pieces end -----------------------------------------------------------------------------------------

std::string SpecialSkillOne::getPieceEvent(const char* name, int piece) const
{
	// A boss's attacks may overlap, so they carry more than the piece's number.
	return isBoss_ ? format("%s_BOSS_%d_%d_%d", name, bossFrame_, piece, id_) : format("%s_%d", name, piece);
}

void SpecialSkillOne::observePieces(const unitEffect_FieldCover& cover, const char* name,
                                    void (SpecialSkillOne::*handler)(Object*))
{
	for (int i = 0; i < cover.getPieceCount(); ++i) {
		const std::string event = getPieceEvent(name, i);
		cover.getPiece(i)->setFinishEventName(event);
		// The piece's number travels with the event, and the handlers read it back with intOf.
		notices::observe(event, {this, handler}, Integer::create(i));
	}
}

ZKUnitBase* SpecialSkillOne::takePieceEvent(const unitEffect_FieldCover* cover, const char* name, int piece)
{
	// Each piece reports once. If its cover has been released meanwhile, there is no target to
	// answer with.
	notices::ignore(this, getPieceEvent(name, piece));
	const BattleEffect* const image = cover ? cover->getPiece(piece) : nullptr;
	return image ? image->getTarget<ZKUnitBase>() : nullptr;
}

bool SpecialSkillOne::landMainPiece(int piece)
{
	ZKUnitBase* const target = takePieceEvent(mainCover_, mainPieceEvent, piece);
	// Does nothing when the same-time cover carries the hits, or when the piece's target isn't one
	// of the skill's.
	if (mainCoverHits_ && targets_ && contains(*targets_, target))
		hit(*target, false);
	// Piece 0 stands for its whole cover: when it ends, the cover is taken as done.
	return piece == 0 && mainCover_;
}

bool SpecialSkillOne::landSameTimePiece(int piece)
{
	ZKUnitBase* const target = takePieceEvent(sameTimeCover_, sameTimePieceEvent, piece);
	// A piece aimed at a unit outside the targets strikes a random one of them. A piece without a
	// target, or a skill without targets, counts as a miss.
	if (target && targets_ && !targets_->empty())
		hit(contains(*targets_, target) ? *target : *pickAtRandom(*targets_), true);
	else
		missWithSameTimePiece();
	// The last miss has already released the cover and ended the skill. The null cover then makes
	// this false, so the caller doesn't end it again.
	return piece == 0 && sameTimeCover_;
}

void SpecialSkillOne::actionSkillFieldEffect(Object* piece)
{
	if (!landMainPiece(intOf(piece)))
		return;
	releaseFieldConverEffect();
	// Whichever cover finishes last ends the skill, and a released one no longer counts as
	// playing.
	if (!isPlaying(sameTimeCover_))
		endForPlayer();
}

void SpecialSkillOne::actionSkillDamageEffect(Object* piece)
{
	if (!landSameTimePiece(intOf(piece)))
		return;
	releaseSameEffect();
	if (!isPlaying(mainCover_))
		endForPlayer();
}

void SpecialSkillOne::actionSkillFieldEffectBOSS(Object* piece)
{
	if (!landMainPiece(intOf(piece)))
		return;
	// The cover stays until the next attack, and its quakes go on for as long as the hits do.
	mainCover_->setFinish();
	if (!isPlaying(sameTimeCover_))
		endForBoss();
}

void SpecialSkillOne::actionSkillDamageEffectBOSS(Object* piece)
{
	if (!landSameTimePiece(intOf(piece)))
		return;
	releaseSameEffect();
	// The main cover may still be on the field here, but once marked as finished it doesn't hold
	// up the end.
	if (!isPlaying(mainCover_))
		endForBoss();
}

void SpecialSkillOne::missWithSameTimePiece()
{
	Slot& slot = slots_.front();
	// At a count of 3 the third miss ends the skill; at 0 or 1 the first one does.
	slot.hitCount = sum(slot.hitCount, -1);
	if (slot.hitCount > 0)
		return;
	// Refilled for the next use, as the slot outlives this one.
	slot.hitCount = slot.fullHitCount;
	targets_.reset();
	releaseSameEffect();
	releaseFieldConverEffect();
	if (isBoss_)
		endForBoss();
	else
		endForPlayer();
}

void SpecialSkillOne::hit(ZKUnitBase& target, bool bySameTimeCover)
{
	// Damage can have wide effects, so both units are held until the two slots are done.
	const Ref<ZKUnitBase> alive(&target), user = user_.get();
	for (int i = 0; i < slotCount; ++i) {
		if (!checkActiveEnemy(&target, i))
			continue;
		const Slot& slot = getSlot(i);
		// From the main cover, both slots land as the kind of slot 0, each with its own amount.
		// From the same-time cover, each lands as its own kind.
		const SkillParamKind kind = getSlot(bySameTimeCover ? i : 0).kind;
		const int amount = spread(getAmount(target, i), i);
		if (slot.skillType == Slot::taunts) {
			target.setInciteUnit(user);
		} else if (kind == SkillParamKind::healing) {
			target.heal(amount, true);
		} else if (kind == SkillParamKind::damage) {
			// A user who is gone deals no damage, for adjustDamage needs the unit itself.
			if (user && !target.isDie())
				target.damage(adjustDamage(amount, *user, impactRange_ == 0), user, slot.getDamageKind(),
				              ZKUnitBase::noDamageType, true);
		} else if (bySameTimeCover) {
			// From the main cover nothing is left to do, as changeTargets has made these changes
			// already and a second call would double them.
			changeParametor(&target, i);
		}
	}
}

// --- frames ----------------------------------------------------------------------------------------------------------

void SpecialSkillOne::updateFrame(float seconds)
{
	setVisible(true);
	if (mainCover_)
		mainCover_->frameUpdate();
	if (sameTimeCover_)
		sameTimeCover_->frameUpdate();
	if (!nextCover_)
		return;

	// Starts the next cover once, in the first frame in which the skill has its targets and its
	// main cover is still there.
	if (mainCover_ && targets_ && !nextCover_->getViewFlag() && impactCountdown_ >= 0) {
		nextCover_->setViewStart();
		nextCover_->setPositionStart(*targets_);
	}
	if (!nextCover_->getViewFlag())
		return;
	nextCover_->frameUpdate();
	impactCountdown_ -= seconds;
	if (impactCountdown_ <= 0) {
		release(nextCover_);
		// Being below 0, this bars another start above and lets updateFrameSkillReset take the
		// changes back.
		impactCountdown_ = -1;
	}
}

void SpecialSkillOne::updateView()
{
	setVisible(true);
	// Any of the three may be null, either because the effect has no such cover or because it has
	// been released.
	for (unitEffect_FieldCover* cover : {mainCover_.get(), sameTimeCover_.get(), nextCover_.get()})
		if (cover)
			cover->viewUpdate();
}
