// Skills in a battle: the points that pay for them, the unit that the player has selected, and a special skill from his
// touch to its end.
#pragma once

#include "Classes/battle/Scene/BattlePart.h"
#include "engine/scene/Node.h"

#include <vector>

class BattleShow;
class PassiveUnitOne;
class SpecialSkillOne;
class ZKUnit;
class ZKUnitBase;

/// {"card_index", "active_id"} or {"card_index", "passive_id"}, in this order.
using SkillLogEntry = Dictionary;

class SkillStage final : public BattlePart {
public:
	/// Skill points are kept in hundredths of what the gauge shows.
	static constexpr int skillPointUnit = 100;

	using BattlePart::BattlePart;
	~SkillStage() override;

	/// Once the field stands.
	void createShade();

	// --- points, in hundredths ---------------------------------------------------------------------------------------

	/// Up to 100 it counts in whole points.
	void setFirstPoints(int points);
	int getSkillNum() const { return points_; }
	int getSkillNumMax() const { return mostPoints_; }
	void addSkillNum(int amount);
	void addSkillNumMax(int amount);
	void updateSkillNum();

	// --- whose skill -------------------------------------------------------------------------------------------------

	/// Null for a unit without one.
	SpecialSkillOne* getActiveSkillOne(const ZKUnitBase* unit) const;
	/// In the order of their slots, without gaps.
	std::vector<PassiveUnitOne*> getPassiveSkillOne(const ZKUnitBase* unit) const;
	/// The battle goes on, the unit lives, and its skill has uses left, is allowed in this battle and can be paid for.
	bool canUseSkill(const ZKUnitBase* unit) const;

	/// The unit that the player has selected, or null.
	ZKUnitBase* getSkillUseUnit() const;
	void charaTapEx(int unitNumber);
	/// False when no squad lies there.
	bool touchUnits(Point point);
	void touchPanels(Point point);
	/// 1 to 6.
	static int getPanelNumber(const ZKUnit& unit);
	void dropSelection();
	void setSkillRange(ZKUnitBase* unit);
	void unviewAttackRange();
	void unviewSkillRange();
	void hideRanges();

	// --- a skill plays -----------------------------------------------------------------------------------------------

	bool isPlaying() const { return isPlaying_; }
	void setPlaying(bool playing) { isPlaying_ = playing; }
	void setSkillLog(SkillLogEntry* entry) { log_->append(entry); }
	const Array& getSkillLog() const { return *log_; }

	/// Fires the selected unit's special skill, if it can.
	void actionStartSkillInstruct();
	/// Its user cheers until the stop.
	void skillEffectMotion();
	void skillEffectMotionStop();
	void actionEndSkill();
	void actionEndSkillBOSS(SpecialSkillOne* skill);
	void actionEndPassiveSkill();
	void actionEndPassiveSkillNotCloseWindow();

	/// The flash under a unit whose skill fires, at a point of the field.
	void createSkillAppear(Point point);
	void removeSkillAppear();
	void step();
	void updateView();

private:
	void showSelection();
	void actionStartSkillCutIn();
	void actionStartSkillAction();
	void endSkillPresentation();
	void shareCastleParameters();

	int points_ = 0, mostPoints_ = 100 * skillPointUnit;
	Weak<ZKUnit> selected_, posing_;
	bool isSelectionOpen_ = false, isPlaying_ = false;
	const Ref<Array> log_ = Array::create();
	Ref<BattleShow> appear_;
	Weak<Node> shade_;
};
