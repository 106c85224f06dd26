// One soldier of a squad, or an enemy, as the rules move him. His frames are the clock of his unit's attacks and death.
#pragma once

#include "Classes/battle/Unit/ZKUnitBase.h"
#include "Classes/kamostudioUtil/BattleUnitImage.h"

class SoldierImage final : public BattleUnitImage {
public:
	/// He waits. His frames are those of the unit's "graphic_data".
	static Ref<SoldierImage> create(int unitID, const Dictionary* unit, UnitDirection direction);
	using BattleUnitImage::init;
	bool init(int unitID, const Dictionary* unit, UnitDirection direction);

	/// Has these hear every soldier, each with the unit that was given to his `setUnitData`.
	static void observe(Callback<Object*> attackStart, Callback<Object*> attackEnd, Callback<Object*> dieEnd);

	UnitAction getUnitAction() const { return UnitAction(getAction()); }
	bool isAttacking() const { return getAction() == attack || getAction() == secondAttack; }
	/// False, and nothing changes, when he does that already or is dead.
	bool act(UnitAction action);
	void face(UnitDirection direction) { setVector(int(direction)); }
	/// A logic and a view step.
	void step();
};
