// What card units, enemies and the castle share: their values, whom they see and reach, damage and healing, and the
// beat of their attacks. Times are logic frames; places are points of the field, on which card units face up.
#pragma once

#include "Classes/battle/Unit/UnitGraphic.h"
#include "Classes/battle/Unit/UnitParameters.h"
#include "Classes/battle/Unit/Units.h"
#include "engine/scene/Sprite.h"

class BattleEffect;
class EffectImage;
class UnitHPBar;

enum class UnitAction { wait = 0, walk = 1, attack = 2, secondAttack = 3, die = 4, victory = 5 };
enum class UnitDirection { upRight = 0, right, downRight, down, downLeft, left, upLeft, up };

/// "enemy_rank"; card units are `plain`.
enum class EnemyRank {
	plain = 0,
	strong = 1,
	boss = 2,
	/// Unseen, and stands in for the castle, which takes its damage.
	castlePart = 3,
	/// Seen from anywhere.
	large = 4,
};

enum class DamageKind {
	/// A tenth of the attack value, weighed against the defence.
	attack = 0,
	/// The amount, weighed by the attacker's attack against the defence.
	skill = 1,
	/// The amount as it is. All other numbers mean this too.
	fixed = 2,
};

class ZKUnitBase : public Node {
public:
	static constexpr int passiveSlots = 3;
	/// For damage that isn't a weapon's.
	static constexpr int noDamageType = -1;

	ZKUnitBase();
	~ZKUnitBase() override;
	using Node::init;
	/// Only the values with which it fights, as the castle has them. The number is the unit's on its side.
	bool init(Dictionary* unit, int number);

	/// The graphic record, which a unit's dictionary carries as "graphic_data"; an empty one for an unknown id.
	static Ref<Dictionary> getGraphicData_BattleUnitOne(int graphicID);
	static void damageEffectPreLoading(int graphicID, int attribute);

	// --- who it is ---------------------------------------------------------------------------------------------------

	/// The dictionary that it was made of.
	Dictionary* getUnitDic() const { return unit_; }
	const UnitGraphic& getGraphic() const { return graphic_; }
	int getUnitID() const { return unitID_; }
	int getUnitNumber() const { return number_; }
	void setUnitNumber(int number) { number_ = number; }
	const std::string& getName() const { return name_; }
	/// None when the dictionary has none.
	const std::optional<std::string>& getCatchPhrase() const { return catchPhrase_; }
	int getFaceGraID() const { return face_; }
	int getEventGraID() const { return portrait_; }
	/// 1 infantry, 2 cavalry, 3 archer, 4 special.
	int getAtrr() const { return attribute_; }
	int getGender() const { return gender_; }
	int getSeekRangeType() const { return seekRangeType_; }
	bool isEnemy() const { return isEnemy_; }
	EnemyRank getEnemyType() const { return rank_; }
	bool isSilentCastleUnit() const { return rank_ == EnemyRank::castlePart; }
	bool isBoss() const { return isBoss_; }
	void setBoss(bool isBoss) { isBoss_ = isBoss; }
	/// The card's index in logs and results; 0 for the helper and for enemies.
	virtual int getCardIndex() const { return 0; }
	virtual int getAttackType() const { return 0; }

	// --- its values --------------------------------------------------------------------------------------------------

	UnitParameters& getParameters() { return parameters_; }
	const UnitParameters& getParameters() const { return parameters_; }
	int getHP() const { return hp_; }
	void setHP(int hp) { hp_ = hp; }
	/// Adds to the HP of a living unit, up to `most`, without numbers or effects. It keeps at least 1.
	void shiftHP(int amount, int most);
	/// Without what skills have added.
	int getMaxHPBase() const { return parameters_.maxHP.base; }
	int getMaxHP() const { return parameters_.maxHP.get(); }
	/// Of `getMaxHP`; 0 when that is.
	float getHpRate() const;
	virtual bool isDie() const { return hp_ <= 0; }
	/// These three are never below 0, whatever skills have taken off.
	int getAttack() const { return std::max(0, parameters_.attack.get()); }
	int getDefense() const { return std::max(0, parameters_.defense.get()); }
	/// In points a frame.
	float getMoveSpeed() const { return std::max(0.f, parameters_.moveSpeed.get()); }
	/// Percent points more damage to a target of that attribute.
	int getDamageRate(int attribute) const { return parameters_.give.get(attribute); }

	/// The share of its base below which no attack interval falls.
	static float getAttackSpeedMaxRate();
	/// In whole frames, unless that limit holds.
	float getAttackInterval() const;
	/// The attack value of 60 frames, of which damaging skills deal a share.
	int getAttackPerInterval() const;

	// --- its skills --------------------------------------------------------------------------------------------------

	/// "special_dat" and "passive_dat"; may be null.
	Dictionary* getActiveDic() const;
	Array* getPassiveDics() const;
	int getActiveLevel() const { return activeLevel_; }
	int getPassiveLevel(int slot) const;
	/// Under which the managers keep them; −1 for none.
	int getActiveID() const { return activeID_; }
	void setActiveID(int id) { activeID_ = id; }
	int getPassiveID(int slot) const;
	void setPassiveID(int slot, int id);
	/// Has its special skill build the effect for so many targets. False without such a skill.
	virtual bool createSkill(int targets);

	// --- its card's experience ---------------------------------------------------------------------------------------

	int getNowLevel() const;
	int getNextLevel() const;
	/// The total at which its level began, and at which it ends.
	int getBeforeZero() const;
	int getBeforeMax() const;
	/// The total before the battle, and after it.
	int getBeforeNow() const;
	int getBeforeAdd() const;
	/// The total at which the level after the battle ends.
	int getAfterMax() const;

	// --- where it stands ---------------------------------------------------------------------------------------------

	/// Puts it on the first point of that line's route, and aims at the route.
	virtual void setGridPosition(int line);
	int getGridNumber() const { return line_; }
	/// The point of its route from which it looks out, and to which it returns.
	virtual void setBasePosition(int index);
	/// Its own position while it has none.
	Point getBasePos() const;
	/// Aims at the point of its route that comes next.
	virtual void setTargetPoint();
	virtual void setTargetPoint(Point point) { targetPoint_ = point; }
	Point getTargetPoint() const { return targetPoint_; }
	/// The step of this frame, by which archers lead their aim.
	Point getMoveVec() const { return moveVector_; }
	/// Turns towards the point.
	virtual void angleCheck(Point) {}
	UnitDirection getDirection() const { return direction_; }

	/// Holds it for so many frames of its own.
	void setPushUpValue(int frames) { pushUpHold_ = frames; }
	/// Throws it back up the field, after a short delay.
	void setPushUpAction();
	/// Moves it on that way; once in every tick of the battle, whatever holds the field.
	void updatePushUpAction();
	virtual void finishPushUpAction() {}

	// --- whom it sees and reaches ------------------------------------------------------------------------------------

	/// How large it is to those who seek it, and to those who strike.
	virtual Rect getHitRect() const { return {}; }
	virtual Rect getActionRect() const;
	/// Where no other card unit may come to stand.
	Rect getNotCross() const;
	virtual Rect getSeekRange() const;
	virtual Rect getAttackRange() const;
	Size getSeekSize() const { return seek_.getSize(); }
	Size getAttackSize() const { return reach_.getSize(); }

	bool isHitSearch(const ZKUnitBase* other) const;
	bool isHitAttack(const ZKUnitBase* other) const;
	/// The living ones of the units, but one, that its area attack on the centre reaches.
	Units isHitRangeAttack(const ZKUnitBase* exclude, const Units& units, Point centre) const;

	ZKUnitBase* getTargetUnit() const { return target_; }
	/// Null makes it search anew.
	void setTargetUnit(ZKUnitBase* unit) { target_ = unit; }
	/// Taunts it: it drops its target, and goes for this unit for as long as that lives.
	void setInciteUnit(ZKUnitBase* unit);
	ZKUnitBase* getInciteUnit();

	// --- damage and healing ------------------------------------------------------------------------------------------

	/// Without an attacker the amount is taken as it is. Without `applyRates` neither defence, rates nor luck count.
	/// A hit may fire passive skills, which may hit in turn: afterwards anybody may be dead.
	virtual void damage(int amount, ZKUnitBase* attacker, DamageKind kind, int damageType, bool applyRates);
	/// The same hit before luck, without dealing it.
	int getRawDamage(int amount, const ZKUnitBase& attacker, DamageKind kind, int damageType, bool applyRates,
	                 bool defenseGrows) const;
	/// Deals its attack to the target and to whoever stands in the attack's area. Answers all that were hit.
	Units strike(ZKUnitBase& target);
	/// 0.6, 1.0 or 1.4.
	static float setDamageFontScale(int amount, float rate, bool isSkill);

	void heal(int amount, bool showNumber);
	/// What a healer does to it, and one beat of its regeneration. Negative amounts hurt.
	void healAttack(int amount);
	void healRegene(int amount);
	/// Whom it heals as a healer.
	Units getHealUnits() const;

	// --- what it shows -----------------------------------------------------------------------------------------------

	/// What `createHpBar` has made, or null. The field holds and places it; it leaves the field with the unit.
	Sprite* getHpBar() const;
	void setViewHPBar(bool shown);
	void setViewAttributeIcon(bool shown);
	/// One frame of the bar, which shows from the first wound on.
	virtual void updateHPBarDamage();
	/// The spark of its weapon, if it has one.
	void showHitEffect(Point where) const;
	void releaseRegeneEffect();
	void releaseAttackHealEffect();

	// --- frames ------------------------------------------------------------------------------------------------------

	virtual void updateFrame() {}
	/// One frame of the march-in.
	virtual void updateFrameMove() {}

protected:
	/// An ellipse: its half-axes, and how far its centre lies ahead of the unit.
	struct Range {
		float side = 0, front = 0, back = 0;

		Size getSize() const { return {2 * side, front + back}; }
	};

	/// `init`, and all else that a soldier's dictionary says.
	void readSoldier(Dictionary* unit, int number);
	int readInt(const char* key) const;

	/// Its HP are gone, or may be; called again by hits on the dead.
	virtual void fallIfDead() {}

	bool isCooledDown(int atMost) const { return cooldown_ <= atMost; }
	/// One frame nearer to the next attack, unless this is an extra step.
	void coolDown();
	/// Restarts the cooldown and draws one of the two motions.
	UnitAction chooseAttack();
	void resetAttack();
	/// A unit that skills have sped up plays its attack faster too: true when another step is due in this frame.
	bool takeExtraStep();
	/// Counts one frame of being held by a push; false when it is free.
	bool isHeldByPushUp();

	/// Aims at the next point of the route once it has come down to this one.
	void followRoute();
	void advanceRoute();
	/// One step of its speed towards the point.
	Point getStepTowards(Point point) const;
	/// Sets the direction in which the point lies.
	void turnTo(Point point, bool isAbove);
	/// Degrees from the right, 0 to 180 up or down alike; 90 for its own place.
	float getAngleTo(Point point) const;

	/// The swing of an attack in the direction that it faces; null for a unit without one.
	Ref<BattleEffect> createSwing(UnitAction motion) const;
	void updateHealEffect();
	void viewHealEffect();
	void updateRegeneration(int mostHP);

	Ref<Dictionary> unit_;
	UnitGraphic graphic_;
	UnitParameters parameters_;
	Range seek_, reach_;
	std::string name_;
	int hp_ = 0, unitID_ = 0, attribute_ = 0;
	bool isEnemy_ = false, isDamaged_ = false;
	EnemyRank rank_ = EnemyRank::plain;

	std::vector<Point> route_;
	int routeIndex_ = 0;
	Point moveVector_;
	UnitDirection direction_ = UnitDirection::up;

	Weak<ZKUnitBase> target_;
	/// Of the attack under way.
	bool hasLaunched_ = false, hasHit_ = false;
	int extraSteps_ = 0; // in this frame

	Ref<UnitHPBar> hpBar_;

private:
	/// A push under way, in seconds and points.
	struct PushUp {
		float delay, duration, distance;
		int ticks = 0;
		float moved = 0;
	};

	Point getCentre(Point from, float ahead) const;
	float readRate(const char* key) const;
	void takeHit(int amount, float fontScale);
	void clearUpAfterDeath();
	void limitHP(int most) { shiftHP(0, most); }

	std::optional<std::string> catchPhrase_;
	int number_ = 0, gender_ = 0, face_ = 0, portrait_ = 0, seekRangeType_ = 0, areaKind_ = 0, line_ = 0;
	bool isBoss_ = false;
	std::array<float, 3> damageTypeRates_{1, 1, 1};

	int activeID_ = -1, activeLevel_ = 1;
	std::array<int, passiveSlots> passiveIDs_{-1, -1, -1}, passiveLevels_{1, 1, 1};

	Point targetPoint_, basePoint_{-1, -1};
	Weak<ZKUnitBase> inciter_;
	int cooldown_ = 0, pushUpHold_ = 0;
	float extraStepShare_ = 0;
	std::vector<PushUp> pushUps_;

	int regenerationCountdown_ = 10, regenerationEffectID_ = 0;
	Ref<EffectImage> regenerationEffect_, healEffect_;
};
