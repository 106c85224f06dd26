// A card of the player's on the field: a squad of up to three soldiers that marches in, fights by itself around its
// place in the formation, and loses soldiers as its HP fall.
//
//     const Ref<ZKUnit> unit = ZKUnit::create(card, number);
//     unit->loading();
//     unit->setGridPosition(line);
//     unit->setBasePosition(1);
#pragma once

#include "Classes/battle/Unit/ZKUnitBase.h"

class BattleEffect;
class SoldierImage;

class ZKUnit final : public ZKUnitBase {
public:
	/// The number is its place in the deck: 1 to 5, and 6 for the helper.
	static Ref<ZKUnit> create(Dictionary* unit, int number);
	ZKUnit();
	~ZKUnit() override;
	using ZKUnitBase::init;
	bool init(Dictionary* unit, int number);

	/// Builds the soldiers, and reads the files of their attacks.
	void loading();
	/// Near the entry of that line, from where it marches in.
	void setGridPosition(int line) override;
	/// Built once.
	Sprite* createHpBar();
	/// Where the bar belongs on the field.
	Point getNowHPBar() const;

	// --- its card ----------------------------------------------------------------------------------------------------

	bool getIsHelper() const { return isHelper_; }
	bool getIsLeader() const { return isLeader_; }
	int getCardIndex() const override { return cardIndex_; }
	int getHaveCardID() const { return haveCardID_; }
	int getCardPower() const { return cardPower_; }
	void setCardPower(int power) { cardPower_ = power; }
	int getCardPowerMugen() const { return cardPowerMugen_; }
	void setCardPowerMugen(int power) { cardPowerMugen_ = power; }

	struct Boon {
		/// "extra_effect_type"
		int type = 0;
		/// 100 + "extra_effect_value"
		int percent = 100;
		bool isNew = false;
		int rarity = 0;
	};
	const Boon& getBoon() const { return boon_; }

	// --- before the fight --------------------------------------------------------------------------------------------

	/// It stands for so many steps before it marches.
	void setMarchDelay(int steps) { marchDelay_ = steps; }
	void updateFrameMove() override;
	/// The march has brought it to its start position.
	bool hasMarchedIn() const { return getPositionY() >= startPosition_.y; }

	// --- in the fight ------------------------------------------------------------------------------------------------

	void updateFrame() override;
	void updateView();
	/// The swings beside its soldiers, which go on while the field is held.
	void updateFrameOnlySlashEffect();
	void updateViewOnlySlashEffect();

	/// That of its first soldier.
	UnitAction getActionType() const;
	/// The other soldiers follow a few frames later. The dead stay dead.
	void changeAction(UnitAction action);
	/// All at once.
	void changeActionAll(UnitAction action);

	void damage(int amount, ZKUnitBase* attacker, DamageKind kind, int damageType, bool applyRates) override;
	void updateHPBarDamage() override;
	void angleCheck(Point point) override;
	Rect getHitRect() const override;
	Rect getSeekRange() const override;
	Rect getAttackRange() const override;

	/// Takes the first free one of the five places at which enemies stand to attack it; −1 when there is none.
	int getSetPosNum();
	void setIsPosNum(int slot, bool isTaken);
	/// From its own position; (0, 0) for −1.
	static Point getSetPos(int slot);

	// --- after the fight ---------------------------------------------------------------------------------------------

	/// One frame of the pose of victory, which it also strikes when it fires its special skill.
	void updateFrameWin();
	/// One frame of walking off and fading.
	void updateFrameMoveForWin();

private:
	struct Soldier {
		Ref<SoldierImage> image;
		Point offset;
		/// Frames until he does what the first one does.
		int followDelay = 0;
		Ref<BattleEffect> swing;

		UnitAction getAction() const;
		bool isDead() const { return getAction() == UnitAction::die; }
		/// Goes there, or onto his offset when that would take him past it.
		void follow(Point to);
		void removeSwing();
	};

	void restartFollowDelays();
	void faceUpAndStep(Soldier& soldier);
	void moveTargetPointForMoveFrame(Point point, UnitAction onArrival);
	void moveSoldierForMoveFrame(Soldier& soldier);

	void updateFrameTypeNormal();
	void updateFrameTypeHeal();
	bool beginStep();
	void endStep();
	void seekAndApproach();
	void approach(ZKUnitBase& target);
	void fight();
	void healAllies();
	void moveTargetPoint(Point point);
	bool isCrowded() const;
	void moveSoldier(Soldier& soldier);
	void attackArrow(ZKUnitBase* target);
	bool isBlowDue() const;

	void attackStart(Object* unit);
	void attackEnd(Object* unit);
	void dieEnd(Object* unit);
	void fallIfDead() override;
	bool hasLost(std::size_t soldier) const;

	int squadSize_ = 1;
	std::vector<Soldier> soldiers_;

	bool isHelper_ = false, isLeader_ = false;
	int cardIndex_ = 0, haveCardID_ = 0, cardPower_ = 0, cardPowerMugen_ = 0;
	Boon boon_;

	Point startPosition_;
	int marchDelay_ = 0, marchFrame_ = 0;
	bool isWalkingOff_ = false, hasFallen_ = false;

	std::array<bool, 5> slotsTaken_{};
	int slotAtTarget_ = -1; // kept for life, whoever the target is
};
