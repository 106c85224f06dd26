// An enemy of a wave. It walks down its lane until it sees a card unit, fights it, and walks on.
//
//     const Ref<ZKEnemy> enemy = ZKEnemy::create(unit, rank);
//     enemy->setUnitNumber(index);
//     enemy->setGridPosition(line);
//     enemy->changeAction(UnitAction::walk);
#pragma once

#include "Classes/battle/Unit/ZKUnitBase.h"

class BattleEffect;
class SoldierImage;

class ZKEnemy final : public ZKUnitBase {
public:
	/// Sounds its arrival.
	static Ref<ZKEnemy> create(Dictionary* unit, EnemyRank rank);
	ZKEnemy();
	~ZKEnemy() override;
	using ZKUnitBase::init;
	bool init(Dictionary* unit, EnemyRank rank);

	/// Built once, with the name plate or the mark of a strong one.
	Sprite* createHpBar();
	/// Where the bar belongs on the field.
	Point getNowHPBar() const;

	/// What it leaves behind: the "get_item_…" of its dictionary.
	struct Drop {
		int id = 0, type = 0, volume = 0, newFlag = 0, extraVolume = 0;
	};
	const Drop& getDrop() const { return drop_; }
	int getDropItemID() const { return drop_.id; }

	/// It has come far enough to look for card units.
	bool isCheckSearchLine() const { return float(attackLineY_) > getPositionY(); }
	/// 1 to 3: the row of the formation that it goes for first; else none.
	int getTargetPriority() const { return targetPriority_; }

	void updateFrame() override;
	void updateView();
	UnitAction getActionType() const { return action_; }
	/// The dead stay dead.
	void changeAction(UnitAction action);

	void damage(int amount, ZKUnitBase* attacker, DamageKind kind, int damageType, bool applyRates) override;
	void angleCheck(Point point) override;
	Rect getHitRect() const override;
	Rect getActionRect() const override;
	Rect getSeekRange() const override;
	Rect getAttackRange() const override;

	/// Takes, for good, the free place nearest to it on its left or its right, at which a card unit stands to attack
	/// it; −1 when that side is full.
	int getSetPosNum(bool onItsLeft);
	/// From its own position; (0, 0) for −1.
	static Point getSetPos(int slot);

private:
	void updateFrameTypeNormal();
	void updateFrameTypeHeal();
	bool beginStep();
	void endStep();
	void move();
	void stand();
	void walk();
	void search();
	/// Within reach of its target. False when it has to go nearer first.
	bool attackOrWait();
	void continueAttack(void (ZKEnemy::*landBlow)(ZKUnitBase&));
	void hit(ZKUnitBase& target);
	void healItself(ZKUnitBase&);
	bool isAttacking() const;
	void moveTargetPoint(Point point);
	void attackArrow(ZKUnitBase* target);
	void updateAlert();
	void dropOrb(const ZKUnitBase* attacker);

	void attackStart(Object* unit);
	void attackEnd(Object* unit);
	void dieEnd(Object* unit);
	void fallIfDead() override;
	void removeSwing();

	UnitAction action_ = UnitAction::wait;
	Ref<SoldierImage> image_; // none for an unseen one
	Ref<BattleEffect> swing_;
	Ref<Sprite> alert_;
	Drop drop_;
	int attackLineY_ = 9999, targetPriority_ = 0;
	std::array<bool, 11> slotsTaken_{};
	int slotAtTarget_ = -1;
	/// From an attack's start until it has stood where its target can see it: nobody strikes from out of sight twice.
	bool isAttackPending_ = false;
	bool isArrivalSounding_ = true;
};
