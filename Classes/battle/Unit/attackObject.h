// An arrow, a bullet or a spell on its way to the place where its target will be.
//
//     const Ref<attackObject> object = attackObject::create(shooter, hits);
//     object->setVector(shooter->getDirection());
//     object->setPosition(from);
//     object->setTargetPoint(target);
#pragma once

#include "Classes/battle/Unit/ZKUnitBase.h"

class BattleEffect;

class attackObject final : public Sprite {
public:
	/// Null for a unit that has nothing to throw. Without `hits` it only flies.
	static Ref<attackObject> create(ZKUnitBase* attacker, bool hits);
	attackObject();
	~attackObject() override;
	using Sprite::init;
	bool init(ZKUnitBase* attacker, bool hits);

	void setVector(UnitDirection direction);
	/// Once it stands at its launch point.
	void setTargetPoint(ZKUnitBase* target);
	/// Frames until it shows.
	void setWait(int frames);

	ZKUnitBase* getTarget() const { return target_; }
	/// It flies on and hits nobody.
	void forgetTarget() { target_ = nullptr; }
	/// 0 when the target is out of reach.
	int getFlightFrames() const { return flightFrames_; }

	void updateFrame();
	void updateView();
	/// It may leave the field.
	bool isFinished() const { return !isVisible(); }

private:
	bool isAnimated() const;
	void findIntercept(const ZKUnitBase& target);
	void hit(ZKUnitBase& target);

	Ref<ZKUnitBase> attacker_; // may leave the field before its arrow lands
	Weak<ZKUnitBase> target_;
	Ref<BattleEffect> effect_;
	bool hits_ = false;
	int frame_ = 0, flightFrames_ = 0;
	Point hitPoint_, step_;
};
