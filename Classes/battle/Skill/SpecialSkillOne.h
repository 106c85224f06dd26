// A warlord's special skill, or one attack of a raid boss. It has two slots, each an effect on the same targets.
//
//     skill->playCutin(user);
//     Units targets = skill->checkSkillImpactUnit(user);   // less the dead and those whom slot 0 doesn't admit
//     user->createSkill(int(targets.size()));
//     skill->setUseSkillUnit(user);
//     skill->activeSkill(targets, false);
//
// Values change at once; healing, damage and taunts land as the pieces of its covers end. A player's skill then posts
// "SPECIAL_SKILL_END", or ends with its cut-in when it has nothing to show; a boss's calls `actionEndSkillBOSS`.
#pragma once

#include "Classes/battle/Skill/SkillBase.h"

class unitEffect_FieldCover;

class SpecialSkillOne final : public SkillBase {
public:
	static constexpr int slotCount = 2;

	static Ref<SpecialSkillOne> create(Dictionary* record, int level);
	SpecialSkillOne();
	~SpecialSkillOne() override;
	bool initWithParam(Dictionary* record, int level);
	/// Takes its covers off the field and forgets its targets.
	void dealloc();

	// --- for the HUD -------------------------------------------------------------------------------------------------

	int getID() const { return id_; }
	/// " " for a text that the record lacks.
	const std::string& getName() const { return name_; }
	const std::string& getDescription() const { return description_; }
	/// In whole skill points.
	int getUseGauge() const { return useGauge_; }
	/// Whether it has uses left.
	bool isPlaySkill() const { return usesLeft_ > 0; }
	bool isPlaySkillToBattleType() const;
	int getSkillType() const override { return slots_[0].skillType; }

	// --- whom it reaches ---------------------------------------------------------------------------------------------

	/// `SkillImpactRange`: the rule by which it chooses.
	int getImpactRange() const { return impactRange_; }
	/// The half-axes of its ellipse along and across the field, and how far ahead the centre lies.
	struct Range {
		int front = 0, side = 0, back = 0;
	};
	Range getSkillRange() const { return range_; }
	/// Where the picture of that ellipse belongs on the field.
	Point getSkillRangeViewPos(const ZKUnitBase* user) const;

	/// The candidates, by most rules dead ones too.
	Units checkSkillImpactUnit(ZKUnitBase* user, int slot = 0) const;
	bool checkActiveEnemy(const ZKUnitBase* unit, int slot = 0) const;
	/// Draws the chance of a taunt; true for all other slots.
	bool checkActiveEnemyForIncite(const ZKUnitBase* unit, int slot = 0) const;
	bool isHitSkill(const ZKUnitBase* centre, const ZKUnitBase* unit) const;
	bool isUnitLimit(const ZKUnitBase* unit, int slot) const;
	/// The living ones in the user's lane.
	static Units getTargetFromLine(const Units& units, const ZKUnitBase* user);

	// --- firing ------------------------------------------------------------------------------------------------------

	/// False while another special skill or any cut-in plays.
	bool playCutin(ZKUnitBase* user);
	void setUseSkillUnit(ZKUnitBase* user) { user_ = user; }
	/// Its covers, for so many targets.
	void createSkillEffect(int targets);
	void activeSkill(const Units& targets, bool isBoss);

	void updateFrame(float seconds) override;
	void updateView() override;
	/// In every frame of the field: counts the impact time down, and after it takes its changes back.
	void updateFrameSkillReset();

	// --- amounts -----------------------------------------------------------------------------------------------------

	int getImpactValue(int slot) const;
	/// The slot's amount as a rate of the unit's value; of the user's for damage.
	int getImpactTypeZeroChange(const ZKUnitBase* unit, int slot) const;
	/// Changes the special layer of a living unit. Answers by how much the value that counts has moved.
	int changeParametor(ZKUnitBase* unit, int slot);
	/// Takes back all that the slot has done to the unit.
	void resetParametor(ZKUnitBase* unit, int slot);

private:
	struct Slot : SkillImpact {
		enum { damagesByShare = 5, pushes = 6, taunts = 7 };
		int skillType = 0;
		/// The number of targets that it is made for: fewer take up to 30 % more each.
		int hitCount = 0, fullHitCount = 0;
	};
	struct Change {
		Weak<ZKUnitBase> unit;
		int slot, amount;
	};

	const Slot& getSlot(int slot) const { return slots_[std::size_t(slot)]; }
	static Range getDefaultRange(int impactRange);
	Units getEllipse(const ZKUnitBase* centre, const Units& opponents, int slot) const;
	Units selectOwnSide(ZKUnitBase& user) const;
	ZKUnitBase* pickOpponent(const Units& opponents, int slot) const;

	int getAmount(const ZKUnitBase& unit, int slot) const;
	int spread(int amount, int slot) const;
	void staggerSameTimeCover();
	void pushUp(ZKUnitBase& unit, int slot) const;

	static std::optional<int> addToSpecialLayer(UnitParameters& values, SkillParamKind kind, int amount);

	void activeSkillPost();
	std::vector<int> changeTargets();
	void observePieces(const unitEffect_FieldCover& cover, const char* name, void (SpecialSkillOne::*handler)(Object*));
	std::string getPieceEvent(const char* name, int piece) const;
	ZKUnitBase* takePieceEvent(const unitEffect_FieldCover* cover, const char* name, int piece);
	void actionSkillFieldEffect(Object* piece);
	void actionSkillDamageEffect(Object* piece);
	void actionSkillFieldEffectBOSS(Object* piece);
	void actionSkillDamageEffectBOSS(Object* piece);
	/// Both answer whether that was the last piece of a cover that still plays.
	bool landMainPiece(int piece);
	bool landSameTimePiece(int piece);
	void missWithSameTimePiece();
	void hit(ZKUnitBase& target, bool bySameTimeCover);
	void endForPlayer();
	void endForBoss();
	void endWithoutShow();
	void releaseFieldConverEffect();
	void releaseSameEffect();

	int id_ = 0, useGauge_ = 0, usesLeft_ = 0, impactRange_ = 0;
	std::string name_, description_;
	std::array<Slot, slotCount> slots_;
	Range range_;
	bool inQuests_ = true, inGuildWars_ = true, inCastles_ = true;
	float impactTime_ = 0, impactCountdown_ = 0;

	Weak<ZKUnitBase> user_;
	std::optional<Units> targets_;
	std::vector<Change> changes_;
	bool isBoss_ = false, hasHitCastle_ = false, mainCoverHits_ = false;
	int bossFrame_ = 0;
	Ref<unitEffect_FieldCover> mainCover_, sameTimeCover_, nextCover_;
};
