// One part of a passive skill: a timing, a condition, targets and an effect. It fires once a battle.
#pragma once

#include "Classes/battle/Skill/SkillBase.h"

class unitEffect_FieldCover;

enum class PassiveTiming { battleStart = 0, everyFrame = 1, cardUnitHit = 2, death = 3, any = 4 };

namespace passive {

/// Whom a part reaches, beside the codes of the formation.
enum PassiveRangeCode {
	anyOpponent = 11,
	allOpponents = 12,
	strongestOpponent = 13,
	weakestOpponent = 14,
	strongestAlly = 15,
	weakestAlly = 16,
	allOpponentsAndMore = 21,
	// These draw lots between equals.
	opponentOfLowestHP = 41,
	opponentOfHighestHP = 42,
	lowestOpponent = 43,
	highestOpponent = 44,
	allyOfLowestRate = 45,
	allyOfHighestRate = 46,
};

} // namespace passive

class PassiveOne final : public SkillBase {
public:
	/// From what `PassiveUnitOne::getDataForNum` cuts out of a record.
	static Ref<PassiveOne> create(ZKUnitBase* owner, Dictionary* part, int passiveID);
	PassiveOne();
	~PassiveOne() override;
	bool initWithParam(ZKUnitBase* owner, Dictionary* part, int passiveID);

	bool isDone() const { return isDone_; }
	/// Its first `PassiveRangeCode`.
	int getCheckRange1() const { return ranges_[0]; }

	// --- whether it fires --------------------------------------------------------------------------------------------

	bool checkActivePassive(PassiveTiming timing, int frame) const;
	/// The units of its owner's side that the condition looks at.
	Units checkPos() const;
	bool isCheckProvisionTrue(const Units& matched, int frame) const;
	bool isCheckTypeTrue(int measure) const;

	// --- what it does ------------------------------------------------------------------------------------------------

	Units getEffectRangeUnit() const;
	bool isUnitLimit(const ZKUnitBase* unit) const { return impact_.excludesEnemy(*unit); }
	/// Heals, damages or changes one target.
	void apply(ZKUnitBase& target);
	/// Into the battle's skill log.
	void log() const;

	// --- how it shows ------------------------------------------------------------------------------------------------

	/// Starts a cut-in that nobody sees, which holds the battle. False while another runs.
	bool playCutin();
	void stopCutin() override;
	/// Logs it and lays its cover on the targets; the battle waits for the cover's end.
	void createSkillEffect(const Units& targets);
	/// Ends the show at once.
	void skipOneSkill();
	void updateFrame(float seconds) override;
	void updateView() override;

private:
	Units select(int range) const;
	Ref<unitEffect_FieldCover> createCover(const Units& targets) const;
	void finishEffect();

	Weak<ZKUnitBase> owner_;
	int passiveID_ = 0;
	PassiveTiming timing_ = PassiveTiming::battleStart;
	std::array<int, 2> areas_{}, ranges_{};
	int provision_ = 0, checkValue_ = 0, checkType_ = 0;
	bool isDone_ = false;
	std::array<Ref<unitEffect_FieldCover>, 2> covers_;
};
